// Spots of light in the lens: particles that shine while the player looks their way.
#include "engine/core/Random.h"
#include "engine/draw/Particles.h"
#include "game/weapons/FPSController.h"

#include <cmath>

namespace game {

class Bokeh : public Component {
public:
    void Enable() { update = true; }
    void Disable() { update = false; }
    void SetSize(float newSize, float newAlpha) { globalSize = newSize, globalAlpha = newAlpha; }

protected:
    void LateFrame() override {
        const auto view = FPSController::Instance();
        if (!update || !view) return;
        std::vector<Particles::Particle>& all = Owner().Get<Particles>()->Flying();
        while (ranges.size() < all.size()) ranges.push_back(float(RandomWhole(-90, 90)));
        for (std::size_t i = 0; i < all.size(); ++i) {
            const float away = std::abs(ranges[i] - view->GetRotationY()) / 5;
            all[i].size = globalSize * size * Blend(1.0f, 0.7f, away);
            all[i].tint = {1, 1, 1, alpha * Blend(1.0f, 0.0f, away) * globalAlpha};
        }
    }

private:
    float size = 1, alpha = 1;
    float globalSize = 1, globalAlpha = 1;
    bool update = true;
    std::vector<float> ranges;  // of each particle: where the player must look, in degrees
    DESCRIBED(Bokeh)
};
DESCRIBE(Bokeh, Component) {
    FIELDS(size, alpha, update);
    UNSAVED(globalSize, globalAlpha);
    OPERATIONS(Enable, Disable, SetSize);
}

}
