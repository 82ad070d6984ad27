// Diamonds for who watches a video.
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/content/RewardedItem.h"
#include "game/economy/ClaimReward.h"
#include "game/foundation/Constants.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/ItemLook.h"
#include "game/ui/Popup.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class GiftAdPopup : public Popup {
public:
    // The gain sent along comes from the same GetGift as the payment, but nothing is paid until
    // OnVideoWatched hears that the video was seen.
    void Watch() { AdManager::TryPlayVideoAd({this, &GiftAdPopup::OnVideoWatched}, GetGift().GetGain()); }

protected:
    void Created() override {
        // The event tells of changes, so the button follows it while Enabled asks for the present
        // state when the popup opens.
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool isReady) { watchButton->SetState(isReady); });
    }
    void Enabled() override {
        Popup::Enabled();
        ColourRays(*Owner().FindChild("Window/Body/Art/Rays"), ItemColour(Constants::DIAMOND_ID));
        PriceDiamondsTxt->RefreshText(std::to_string(GiftDiamonds));
        watchButton->SetState(AdManager::IsRewardedVideoReady());
    }

private:
    // The amount on the label, in the payment and in the analytics event all rest on GiftDiamonds,
    // so they can't drift apart.
    RewardedItem GetGift() const { return {RewardType::Item, Constants::DIAMOND_ID, GiftDiamonds}; }
    void OnVideoWatched(bool watched) {
        // A video that was not watched to the end pays nothing and leaves the popup open for
        // another try.
        if (!watched) return;
        ClaimForVideo(GetGift());
        AnalyticsHelper::Event("ad_watch_hard", {{"reward_amount", GiftDiamonds}});
        Close();
    }

    int GiftDiamonds = 0;
    Ref<StringLabelTMP> PriceDiamondsTxt;
    Ref<UIButton> watchButton;
    DESCRIBED(GiftAdPopup)
};
DESCRIBE(GiftAdPopup, Popup) {
    FIELDS(GiftDiamonds, PriceDiamondsTxt, watchButton);
    OPERATIONS(Watch);
}

}
