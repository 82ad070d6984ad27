// Stands at each button for a video: who presses it while it is greyed is told why.
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/ui/UIButton.h"

namespace game {

class VideoButton : public Component {
    void Created() override {
        Owner().Get<UIButton>()->refused.Add(this, [] {
            if (!AdManager::IsRewardedVideoReady()) AdManager::TryPlayVideoAd({});
        });
    }
    DESCRIBED(VideoButton)
};
DESCRIBE(VideoButton, Component) {}

}
