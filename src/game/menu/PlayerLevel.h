// The player's name and level, and how far the next one is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace game {

using namespace engine;

class BaseSlider;
class StringLabelTMP;

class PlayerLevel : public Component {
public:
    Ref<BaseSlider> slider;
    Ref<StringLabelTMP> nick, rank, expStatus;
    bool mayTellLevels = true;  // false: the popups of new levels wait

    void Refresh();

    // The bar runs from what it shows to the player's experience. For each new level it fills up, opens the level's
    // popup, and begins anew when that has closed. onRecursionEnded: the last stretch has begun. onAnimEnd: the bar
    // stands.
    void UpdateExperience(Callback<> onAnimEnd, Callback<> onRecursionEnded);
    bool IsRunning() const { return running.IsRunning(); }
    DESCRIBED(PlayerLevel)

protected:
    void Created() override;

private:
    void UpdateRankText();
    void UpdateExperienceLabel();
    void SetXPBar(float fill);
    Sequence FollowExperience(Callback<> onAnimEnd, Callback<> onRecursionEnded);
    Sequence Fill(float desired, float time);

    float actualValue = 0;
    Run running;
};

}
