// Birds, flags and what else moves in a level's scenery: they slow down and stand still with the game's time.
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "game/foundation/TimeManager.h"

namespace game {

class AnimatedSceneObject : public Component, public ITime {  // all clips on its object and below
public:
    void StopTime(Timelines) override { SetPace(0); }
    void StartTime(Timelines, float time) override { SetPace(time); }
    void SetTime(Timelines, float time) override { SetPace(time); }

private:
    void Created() override {
        for (const auto& player : Owner().GetAllBelow<ClipPlayer>(true)) players.emplace_back(player, player->speed);
    }
    void Enabled() override { TimeManager::RegisterItem(Timelines::Global, *this, true); }
    void Disabled() override { TimeManager::UnregisterItem(Timelines::Global, *this); }
    void SetPace(float pace) {
        for (const auto& [player, speed] : players)
            if (player) player->speed = speed * pace;
    }

    std::vector<std::pair<Ref<ClipPlayer>, float>> players;  // with the speeds of their own
    DESCRIBED(AnimatedSceneObject)
};
DESCRIBE(AnimatedSceneObject, Component) {}

}
