// The text that rises from a hit: which organ it was, and what it pays. Open() takes one from the level's pools.
#pragma once

#include "game/enemies/HitBoxType.h"
#include "game/foundation/ObjectPool.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}

namespace game {

class HitInfoCloud : public PoolObject {
public:
    static void Open(Vec3 pos, HitBoxType type, int bonus);
    void Show(Vec3 pos, HitBoxType type, int bonus);

protected:
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    std::string TextOf(HitBoxType type, int bonus) const;
    void Refresh();

    static constexpr float cloudTimer = 3;  // seconds
    Ref<TextRenderer> label;
    Ref<SpriteRenderer> bg;
    float textOffset = 0;  // that the background is wider than the text
    float scaleFactor = 0.1f;
    float timer = 0;
    Vec3 hitPosition;
    DESCRIBED(HitInfoCloud)
};

}
