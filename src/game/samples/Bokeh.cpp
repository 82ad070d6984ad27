// Spots of light in the lens: particles that shine while the player looks their way, and twinkle by chance.
#include "engine/core/Random.h"
#include "engine/draw/Particles.h"
#include "game/level/Level.h"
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
        if (!update) return;
        const auto view = Level::Current()->aim;
        const auto particles = Owner().Get<Particles>();
        particles->colour = {};  // white
        std::vector<Particles::Particle>& all = particles->Flying();
        const double now = global<Clock>().time;
        while (spots.size() < all.size()) spots.push_back({float(RandomWhole(-90, 90))});
        for (std::size_t i = 0; i < all.size(); ++i) {
            Spot& spot = spots[i];
            const float away = std::abs(spot.range - view->GetRotationY()) / 5;
            if (now >= spot.wiggleEnd && RandomReal(0, 1) > wiggleChance) spot.wiggleEnd = now + double(wiggleTime);
            const float twinkle = now < spot.wiggleEnd ? alphaChange : 1;
            all[i].size = globalSize * size * Blend(1.0f, 0.7f, away);
            all[i].tint = {1, 1, 1, alpha * Blend(1.0f, 0.0f, away) * globalAlpha * twinkle};
        }
    }

private:
    struct Spot {
        float range;  // where the player must look, in degrees
        double wiggleEnd = 0;
    };

    float size = 1, alpha = 1;
    float wiggleChance = 1;   // of each frame, that it goes on as it is
    float wiggleTime = 0.1f;  // seconds of a twinkle
    float alphaChange = 0.3f;
    float globalSize = 1, globalAlpha = 1;
    bool update = false;      // it shines
    std::vector<Spot> spots;  // of each particle
    DESCRIBED(Bokeh)
};
DESCRIBE(Bokeh, Component) {
    FIELDS(size, alpha, wiggleChance, wiggleTime, alphaChange, update);
    UNSAVED(globalSize, globalAlpha);
    OPERATIONS(Enable, Disable, SetSize);
}

}
