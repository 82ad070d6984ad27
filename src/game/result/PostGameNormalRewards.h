// The rewards of story, boss, wanted and daily hunts, with what can be done next: double them by a video after a win,
// upgrade the rifle after a loss.
#pragma once

#include "game/result/BasePostGameRewards.h"

namespace game {

class UIButton;

class PostGameNormalRewards : public BasePostGameRewards {
public:
    bool adWatched = false;

    void PrepareItems(PostGameWindow& window) override;
    void Credit() override;
    void AddDoubleReward(PostGameWindow& window);
    DESCRIBED(PostGameNormalRewards)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void SetSpecialButtons();
    void RefreshAdsButton(bool adAvailable);

    Ref<UIButton> videoButton;
    Ref<Object> videoOption, videoCompletedOption, upgradeOption;
};

}
