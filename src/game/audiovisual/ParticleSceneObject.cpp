// Dust, smoke and sparks of a level's scenery, on its object and below: they slow down and hang still with the game's
// time.
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/foundation/TimeManager.h"

namespace game {

class ParticleSceneObject : public Component, public ITime {
public:
    void StopTime(Timelines) override { SetPace(0); }
    void StartTime(Timelines, float time) override { SetPace(time); }
    void SetTime(Timelines, float time) override { SetPace(time); }

private:
    void Enabled() override { TimeManager::RegisterItem(Timelines::Global, *this, true); }
    void Disabled() override { TimeManager::UnregisterItem(Timelines::Global, *this); }
    void SetPace(float pace) {
        for (const auto& particles : Owner().GetAllBelow<Particles>(true)) particles->pace = pace;
    }
    DESCRIBED(ParticleSceneObject)
};
DESCRIBE(ParticleSceneObject, Component) {}

}
