// The rewards of story, boss, wanted and daily hunts, with what can be done next: double them by a video after a win,
// upgrade the rifle after a loss.
#pragma once

#include "game/result/BasePostGameRewards.h"

namespace game {

class UIButton;

class PostGameNormalRewards : public BasePostGameRewards {
public:
    void PrepareItems(PostGameWindow& window) override;
    void Credit() override;
    std::string DescribeDoubleReward() const;
    void AddDoubleReward(PostGameWindow& window);
    void SetOptions(bool areOpen);  // with the way on: a new level must not be told over a video

    DESCRIBED(PostGameNormalRewards)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void SetSpecialButtons();
    void RefreshAdsButton(bool adAvailable);

    bool areOptionsOpen = false;
    Ref<UIButton> videoButton;
    Ref<Object> videoOption, videoCompletedOption, upgradeOption;
};

}
