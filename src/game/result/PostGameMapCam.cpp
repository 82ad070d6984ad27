// The view behind the result of a level: from where the player stood, over the map, drifting slowly.
#include "game/Precompiled.h"
#include "game/level/PlayerMoveController.h"

#include "engine/draw/Camera.h"

#include <cmath>

namespace game {

class PostGameMapCam : public Component {
    void LateFrame() override {  // it may have been switched on in this frame
        const auto camera = Owner().Get<Camera>();
        const bool isShown = camera && camera->IsEnabled();
        if (isShown && !wasShown) Place();
        wasShown = isShown;
        if (!isShown) return;
        const float turned = std::sin(float(global<Clock>().time - since) * 0.08f) * 10;
        Owner().SetPosition(from);
        Owner().LookAt(from + Quat::FromEuler({0, turned, 0}) * ahead * 20.f - Vec3{0, down, 0});
    }
    void Place() {
        const auto player = PlayerMoveController::Instance();
        if (!player) return;
        ahead = player->Owner().Forward();
        from = player->Owner().Position() + Vec3{0, height, 0} + ahead * forward;
        since = global<Clock>().time;
    }

    float height = 5, forward = 3, down = 4;  // metres; the last one at 20 before it
    Vec3 from, ahead{0, 0, 1};
    double since = 0;
    bool wasShown = false;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) { FIELDS(height, forward, down); }

}
