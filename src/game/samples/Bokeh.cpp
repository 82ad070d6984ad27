// Spots of light in the lens: particles that shine while the player looks their way, and twinkle by chance.
#include "engine/core/Random.h"
#include "engine/draw/Particles.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"

#include <array>
#include <cmath>

namespace game {

class Bokeh : public Component {
public:
    void Enable() { update = true; }
    void Disable() { update = false; }
    void SetSize(float newSize, float newAlpha) { globalSize = newSize, globalAlpha = newAlpha; }

protected:
    void Created() override {
        for (Spot& spot : spots) spot.range = float(RandomWhole(-90, 90));
    }
    void LateFrame() override {
        if (!update) return;
        const auto view = Level::Current()->aim;
        const auto particles = Owner().Get<Particles>();
        particles->colour = {};  // white
        const double now = global<Clock>().time;
        for (Particles::Particle& particle : particles->Flying()) {
            Spot& spot = spots[particle.kind];
            const float away = std::abs(spot.range - view->GetRotationY()) / 5;
            if (now >= spot.wiggleEnd && RandomReal(0, 1) > wiggleChance) spot.wiggleEnd = now + double(wiggleTime);
            const float twinkle = now < spot.wiggleEnd ? alphaChange : 1;
            particle.size = globalSize * size * Blend(1.0f, 0.7f, away);
            particle.tint = {1, 1, 1, alpha * Blend(1.0f, 0.0f, away) * globalAlpha * twinkle};
        }
    }

private:
    struct Spot {
        float range = 0;  // where the player must look, in degrees
        double wiggleEnd = 0;
    };

    float size = 1, alpha = 1;
    float wiggleChance = 1;   // of each frame, that it goes on as it is
    float wiggleTime = 0.1f;  // seconds of a twinkle
    float alphaChange = 0.3f;
    float globalSize = 1, globalAlpha = 1;
    bool update = false;          // it shines
    std::array<Spot, 256> spots;  // by the kind of a particle, which it keeps
    DESCRIBED(Bokeh)
};
DESCRIBE(Bokeh, Component) {
    FIELDS(size, alpha, wiggleChance, wiggleTime, alphaChange, update);
    UNSAVED(globalSize, globalAlpha);
    OPERATIONS(Enable, Disable, SetSize);
}

}
