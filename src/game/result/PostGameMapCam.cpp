// The view behind the result of a level: from where the player stood, over the map, drifting slowly.
#include "game/Precompiled.h"
#include "game/level/PlayerMoveController.h"

#include <cmath>

namespace game {

class PostGameMapCam : public Component {
    void Enabled() override {  // perhaps late in a frame: it is drawn from here at once
        const auto player = PlayerMoveController::Instance();
        if (!player) return;
        ahead = player->Owner().Forward();
        from = player->Owner().Position() + Vec3{0, height, 0} + ahead * forward;
        since = global<Clock>().time;
        Look();
    }
    void Frame() override { Look(); }
    void Look() {
        const float turned = std::sin(float(global<Clock>().time - since) * 0.08f) * 10;
        Owner().SetPosition(from);
        Owner().LookAt(from + Quat::FromEuler({0, turned, 0}) * ahead * 20.f - Vec3{0, down, 0});
    }

    float height = 5, forward = 3, down = 4;  // metres; the last one at 20 before it
    Vec3 from, ahead{0, 0, 1};
    double since = 0;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) { FIELDS(height, forward, down); }

}
