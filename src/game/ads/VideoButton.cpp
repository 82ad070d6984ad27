// Beside a button for a video: a press on it while it is greyed tells why there is none.
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/ui/UIButton.h"

namespace game {

class VideoButton : public Component {
    void Created() override {
        const Ref<UIButton> button = Owner().Get<UIButton>();
        button->refused.Add(this, [button] {
            if (!AdManager::IsRewardedVideoReady()) AdManager::TellWhyNoVideo({button, &UIButton::Click});
        });
    }
    DESCRIBED(VideoButton)
};
DESCRIBE(VideoButton, Component) {}

}
