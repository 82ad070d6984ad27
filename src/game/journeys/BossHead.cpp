// Shows a boss's head on the image beside it, for pictures.
#include "engine/core/Describe.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/BossLook.h"

namespace game {

class BossHead : public Component {
    void Started() override {
        GameDataHolder::Init();
        Owner().Get<Image>()->SetSprite(BossLook::TakeHead(enemy));
    }
    int enemy = 0;
    DESCRIBED(BossHead)
};
DESCRIBE(BossHead, Component) { FIELDS(enemy); }

}
