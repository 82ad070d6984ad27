// Where a bullet ends that has met no animal: dust, chips or a splash in the colours of the place, and the sound of it
// as soon as that is back at the player. It stands in a pool of the level.
#pragma once

#include "engine/physics/Physics.h"
#include "game/Precompiled.h"

namespace engine {
class Particles;
class SoundSource;
}

namespace game {

class GroundHit : public Component {
public:
    static bool IsWater(const Hit& place);
    static void Show(const Hit& place, float loudness = 1);  // 0.5: as if it were twice as far away

private:
    void Created() override;
    void Play(const Hit& place, float loudness);

    Ref<Particles> dust, chips;  // take the colour of the ground
    Ref<SoundSource> sound;
    float nearDistance = 0;  // the sound's own
    DESCRIBED(GroundHit)
};

}
