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
        const Vec2 behind{Clamp(turn.y * lagByDegree, -maxInclination, maxInclination),
                          Clamp(turn.x * lagByDegree, -maxInclination, maxInclination)};
        const float damp = Blend(slowDamp, fastDamp, Length(behind) / std::max(maxInclination, 0.001f));
        lag = Smooth(lag, Vec3{behind.x + sway.x, behind.y + sway.y, 0}, lagVelocity, damp, FrameTime());
        lightTurn = (aim.GetRotationX() + aim.GetRotationY()) * lightByDegree;
    }
    void Fit() {
        if (!lens) return;  // its file is missing
        lens->values.Set("size", Owner().scale.x);
        lens->values.Set("lag", Vec2{lag.x, lag.y});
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

    static constexpr float glass = 0.92f;             // its radius and a little more, in half heights
    float lagByDegree = 0.02f, swayByDegree = 0.04f;  // half heights of the picture
    float maxInclination = 0.05f;                     // that it lags behind at most
    float slowDamp = 0.12f, fastDamp = 0.12f;         // seconds by which it follows a slow aim, and a fast one
    float lightByDegree = 0.1f, lightTurn = 0;
    Resource<Material> lens;
    Vec3 lag, lagVelocity;
    DESCRIBED(ScopeLens)
};

DESCRIBE(ScopeLens, Component) { FIELDS(lagByDegree, swayByDegree, maxInclination, slowDamp, fastDamp, lightByDegree); }

}
