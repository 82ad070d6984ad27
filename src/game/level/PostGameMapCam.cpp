// The view behind the result of a level: from where the player stood, over the map, drifting slowly.
#include "game/Precompiled.h"
#include "game/level/PlayerMoveController.h"

#include <cmath>

namespace game {

class PostGameMapCam : public Component {
    void Enabled() override {
        const auto player = PlayerMoveController::Instance();
        if (!player) return;
        const Object& standing = player->Owner();
        from = standing.Position() + Vec3{0, height, 0} - standing.Forward() * back;
        ahead = standing.Forward();
        since = global<Clock>().time;
        Frame();
    }
    void Frame() override {
        const float turned = std::sin(float(global<Clock>().time - since) * 0.08f) * 0.18f;
        Owner().SetPosition(from);
        Owner().LookAt(from + Quat::FromEuler({0, turned * 57, 0}) * ahead * 20.f - Vec3{0, down, 0});
    }

    float height = 4.5f, back = 5, down = 3;  // metres; the last one at 20 before it
    Vec3 from, ahead{0, 0, 1};
    double since = 0;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) { FIELDS(height, back, down); }

}
