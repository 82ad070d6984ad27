// The view through the scope, while its object is active: a ring of glass over the picture of the world. The object's
// scale is the ring's size, by which the display opens and closes it. It lags a little behind the aim and trembles with
// the hands that hold it, and a light wanders over it as the view turns.
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "game/level/Level.h"
#include "game/weapons/CamSway.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"

namespace game {

class ScopeLens : public Component {
protected:
    void Created() override {
        if (const Resource<Material> file("scope"); file) lens = std::make_shared<Material>(*file);
    }
    void Enabled() override {  // at once: the rifle has just gone from the picture
        Fit();
        Show(true);
    }
    void Disabled() override { Show(false); }
    void LateFrame() override {
        Follow(*Level::Current()->aim);
        Fit();
    }

private:
    void Follow(const FPSController& aim) {
        const Vec2 turn = aim.GetLastRot();  // up, right
        const Vec2 sway = aim.swayController ? aim.swayController->noise * swayByDegree : Vec2{};
        const auto follow = [&](float Vec2::* side, float turned) {
            const float most = maxInclination.*side;
            const float behind = Clamp(turned * lagByDegree.*side, -most, most);
            const float damp = Blend(slowDamp.*side, fastDamp.*side, std::abs(behind) / std::max(most, 0.001f));
            lag.*side = Smooth(lag.*side, behind + sway.*side, lagVelocity.*side, damp, FrameTime());
        };
        follow(&Vec2::x, turn.y);
        follow(&Vec2::y, turn.x);
        lightTurn = (aim.GetRotationX() + aim.GetRotationY()) * lightByDegree;
    }
    void Fit() {
        if (!lens) return;  // its file is missing
        lens->values.Set("size", Owner().scale.x);
        lens->values.Set("lag", lag);
        lens->values.Set("turn", lightTurn);
        lens->values.Set("shown", glass * Owner().scale.x + std::max(std::abs(lag.x), std::abs(lag.y)));
    }
    void Show(bool isShown) {
        const auto cameras = Level::Current()->cameras;
        if (!lens || !cameras->GetFPSCam()) return;
        auto& passes = cameras->GetFPSCam()->passes;
        const auto found = std::find(passes.begin(), passes.end(), lens);
        if (isShown && found == passes.end()) passes.push_back(lens);
        if (!isShown && found != passes.end()) passes.erase(found);
    }

    static constexpr float glass = 0.92f;  // its radius and a little more, in half heights
    // Sideways, and up and down; in half heights of the picture.
    Vec2 lagByDegree{0.02f, 0.02f};
    Vec2 maxInclination{0.05f, 0.05f};                    // that it lags behind at most
    Vec2 slowDamp{0.12f, 0.12f}, fastDamp{0.12f, 0.12f};  // seconds by which it follows a slow aim, and a fast one
    float swayByDegree = 0.04f;
    float lightByDegree = 0.1f, lightTurn = 0;
    Resource<Material> lens;
    Vec2 lag, lagVelocity;
    DESCRIBED(ScopeLens)
};

DESCRIBE(ScopeLens, Component) { FIELDS(lagByDegree, swayByDegree, maxInclination, slowDamp, fastDamp, lightByDegree); }

}
