// An offer at the screen's edge: a reward for a video, of what the player lacks. It never comes by itself; Show brings it
// in.
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/content/ModificatorsManager.h"
#include "game/economy/RewardedItem.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>

namespace game {

class InstantVideo : public Component {
public:
    void Show() {
        PickReward();
        Slide(1);
    }
    void Hide() { Slide(0); }
    void PlayVideoAd() {
        Hide();
        AdManager::TryPlayVideoAd({this, &InstantVideo::HandleShowResult}, "+" + videoReward.GetText());
    }

protected:
    void Created() override {
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool isReady) { watchButton->SetState(isReady); });
        watchButton->SetState(AdManager::IsRewardedVideoReady());
        Owner().Get<Rectangle>()->Shift({});
    }

private:
    void PickReward() {
        const int diamonds = PlayerData::GetDiamonds();
        const bool needsDiamonds = diamonds < ModificatorsManager::GetInt("SliderDiamonds") ||
                                   PlayerData::GetGold() >= diamonds * ModificatorsManager::GetInt("DiamondGoldMult");
        const std::string tier = std::to_string(std::min(PlayerData::Prefs().latestTier, Constants::TIERS_COUNT));
        videoReward = needsDiamonds ? RewardedItem{RewardType::Item, Constants::DIAMOND_ID,
                                                   ModificatorsManager::GetInt("SliderDiamonds")}
                                    : RewardedItem{RewardType::Item, Constants::GOLD_ID,
                                                   ModificatorsManager::GetInt("SliderGold_Tier" + tier)};
        picture->SetSprite(Resource<Sprite>(videoReward.GetPicture()));
        amount->RefreshText("+" + videoReward.GetText());
    }
    void HandleShowResult(bool result) {
        if (result) videoReward.ClaimForVideo();
    }

    void Slide(float to) {
        Stop(sliding);
        sliding = Start(SlideTo(to));
    }
    Sequence SlideTo(float to) {
        constexpr float time = 0.6f;
        const Ref<Rectangle> place = Owner().Get<Rectangle>();
        const float from = shown;
        for (float t = 0; t < 1; t += FrameTime() / time) {
            const float round = to > from ? std::sqrt(1 - (t - 1) * (t - 1)) : 1 - std::sqrt(1 - t * t);
            shown = from + (to - from) * round;
            place->Shift({xLeftMoveOffset * shown, yMoveOffset * shown});
            co_await NextFrame();
        }
        shown = to;
        place->Shift({xLeftMoveOffset * to, yMoveOffset * to});
    }

    float xLeftMoveOffset = 0, yMoveOffset = 0;  // from its place beyond the edge
    Ref<Image> picture;
    Ref<StringLabelTMP> amount;
    Ref<UIButton> watchButton;
    RewardedItem videoReward;
    float shown = 0;
    Run sliding;
    DESCRIBED(InstantVideo)
};
DESCRIBE(InstantVideo, Component) {
    FIELDS(xLeftMoveOffset, yMoveOffset, picture, amount, watchButton);
    OPERATIONS(Show, Hide, PlayVideoAd);
}

}
