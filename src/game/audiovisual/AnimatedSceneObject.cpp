// Birds, flags and other moving scenery of a level: they slow down and stand still with the game's time, or with
// another timeline.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "game/foundation/TimeManager.h"

namespace game {

class AnimatedSceneObject : public Component, public ITime {  // all that is animated on its object and below
public:
    void StopTime(Timelines) override { SetPace(0); }
    void StartTime(Timelines, float time) override { SetPace(time); }
    void SetTime(Timelines, float time) override { SetPace(time); }

private:
    void Created() override {
        for (const auto& player : Owner().GetAllBelow<ClipPlayer>(true)) players.emplace_back(player, player->speed);
        for (const auto& animator : Owner().GetAllBelow<Animator>(true))
            animators.emplace_back(animator, animator->speed);
    }
    void Enabled() override { TimeManager::RegisterItem(timeline, *this, true); }
    void Disabled() override { TimeManager::UnregisterItem(timeline, *this); }
    void SetPace(float pace) {
        for (const auto& [player, speed] : players)
            if (player) player->speed = speed * pace;
        for (const auto& [animator, speed] : animators)
            if (animator) animator->speed = speed * pace;
    }

    Timelines timeline = Timelines::Global;
    std::vector<std::pair<Ref<ClipPlayer>, float>> players;  // with the speeds of their own
    std::vector<std::pair<Ref<Animator>, float>> animators;
    DESCRIBED(AnimatedSceneObject)
};
DESCRIBE(AnimatedSceneObject, Component) { FIELDS(timeline); }

}
