// The rewards of story, boss, wanted and daily hunts, with what can be done next: double them by a video after a win,
// upgrade the rifle after a loss.
#pragma once

#include "game/level/PostGameRewards.h"

namespace game {

class PostGameNormalRewards : public PostGameRewards {
public:
    bool adWatched = false;

    void Prepare();
    void WatchAd();
    void AddDoubleReward();
    DESCRIBED(PostGameNormalRewards)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void SetSpecialButtons();
    void RefreshAdsButton(bool adAvailable);

    Ref<Button> videoButton;
    Ref<Object> videoOption, videoCompletedOption, upgradeOption;
};

}
