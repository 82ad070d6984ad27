// The player's hunter after a hunt or a match, with his rifle, at the place that each map keeps for him: he stands when
// he has won, else he sits. Under water he floats there without it.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace engine {
class Camera;
}

namespace game {

class PostGameHero : public SceneComponent<PostGameHero> {
public:
    Sequence CreateWinHero() { return CreateHero(true); }
    Sequence CreateLoseHero() { return CreateHero(false); }
    Sequence SamplePlayerPose(int gunGroup);  // stands still, for each group of rifles in another way
    void RemoveHero();
    DESCRIBED(PostGameHero)

private:
    Sequence CreateHero(bool isWon);
    Sequence SpawnGun();

    Ref<Object> winHero, loseHero, underwaterHero;  // templates
    Ref<Object> heroPos;
    Ref<Camera> heroCam;  // none where another camera shows him
    Ref<Object> hero, gun;
    bool isWinPose = false;
};

}
