/*
 * Runs an offer that slides in from the screen's edge and pays diamonds or gold for a watched
 * video. Show picks the reward and slides the offer in; PlayVideoAd hides it, plays the video and
 * has HandleShowResult claim the reward. The setters store a condition and call Refresh, which
 * takes a visible offer back unless it is locked. Slides and direct placements both go through
 * Place, which keeps the current position in shown.
 */
#include "game/ads/InstantVideo.h"

#include "game/ads/AdManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/ShopItemData.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/RewardLook.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>
#include <limits>

namespace game {

void InstantVideo::CanShowPromo(bool canShow) {
    if (const auto offer = Instance()) offer->SetCanShow(canShow);
}

void InstantVideo::IsReady(bool isReady) {
    const auto offer = Instance();
    if (!offer) return;
    offer->isReady = isReady;
    offer->Refresh();
}

void InstantVideo::Created() {
    global<AdManager>().AdStateChangedEvent.Add(this,
                                                [this](bool isVideoReady) { watchButton->SetState(isVideoReady); });
    watchButton->SetState(AdManager::IsRewardedVideoReady());
    Place(0);
}

// Its slide ends there: hidden meanwhile, it would stand half beyond the edge for good.
void InstantVideo::Disabled() { Place(isVisible ? 1 : 0); }

void InstantVideo::SetCanShow(bool can) {
    canShow = can;
    Refresh();
}
void InstantVideo::SetHasAd(bool has) {
    hasAd = has;
    Refresh();
}
// Refresh did nothing while the offer was locked, so it runs now to act on conditions that changed
// meanwhile.
void InstantVideo::UnlockState() {
    lockState = false;
    Refresh();
}

bool InstantVideo::CanRunAction() const {
    return canShow && isReady && hasAd && isVisible && Phase::Now() == LevelPhase::Menu &&
           AdManager::IsRewardedVideoReady();
}

void InstantVideo::Refresh() {
    // The order matters: TryShowing may pick a new reward, so it is reached only for a visible,
    // unlocked offer that CanRunAction allows.
    if (!lockState && isVisible && !(CanRunAction() && TryShowing())) Hide();
}

// Whether it comes by itself: so far never.
bool InstantVideo::TryShowing() {
    if (global<Global>().dataLoaded) PickReward();
    else CallLater(&InstantVideo::Refresh, 1);
    return false;
}

// Who can't buy the cheapest boost, or has far more gold than diamonds, gets diamonds.
bool InstantVideo::NeedsDiamonds() {
    const int diamonds = PlayerItems::Get(Constants::DIAMOND_ID);
    const auto& groups = global<GameDataHolder>().shopGroups;
    const auto* boosts = groups.Find(ShopItemTypes::Boosts);
    float cheapest = std::numeric_limits<float>::max();
    // Without a Boosts group cheapest stays at the largest float, so the answer is true. With 50
    // diamonds, a cheapest boost at 20 and a DiamondGoldMult of 10, it becomes true from 500 gold
    // on.
    if (boosts)
        for (const auto& [order, boost] : *boosts) cheapest = std::min(cheapest, float(ShopItems::GetCost(boost)));
    return float(diamonds) < cheapest ||
           PlayerItems::Get(Constants::GOLD_ID) >= double(diamonds) * ModificatorsManager::GetInt("DiamondGoldMult");
}

void InstantVideo::PickReward() {
    // A latestTier above TIERS_COUNT is cut to it before it goes into the key. Tier 3 gives
    // SliderGold_Tier3 with an ad and ShareReward_Tier3 without.
    const std::string tier = std::to_string(std::min(PlayerData::Prefs().latestTier, Constants::TIERS_COUNT));
    if (hasAd && NeedsDiamonds())
        videoReward = {RewardType::Item, Constants::DIAMOND_ID, ModificatorsManager::GetInt("SliderDiamonds")};
    else
        videoReward = {RewardType::Item, Constants::GOLD_ID,
                       ModificatorsManager::GetInt((hasAd ? "SliderGold_Tier" : "ShareReward_Tier") + tier)};
    picture->SetSprite(Resource<Sprite>(PictureOf(videoReward)));
    amount->RefreshText(videoReward.GetGain());
}

void InstantVideo::Show() {
    PickReward();
    isVisible = true;
    Slide(1);
}

void InstantVideo::Hide(bool instant) {
    isVisible = false;
    if (!instant) return Slide(0);
    Stop(sliding);
    Place(0);
}

void InstantVideo::PlayVideoAd() {
    if (!AdManager::IsRewardedVideoReady()) return;
    // Hide leaves videoReward as it is, and HandleShowResult claims it once the video has been
    // watched.
    Hide(true);
    AdManager::TryPlayVideoAd({this, &InstantVideo::HandleShowResult}, videoReward.GetGain());
}

void InstantVideo::HandleShowResult(bool result) {
    if (result) ClaimForVideo(videoReward);
}

void InstantVideo::Slide(float to) {
    // The old slide has to stop first, or two coroutines would both move the offer. On an inactive
    // object there is no slide, just the end position.
    Stop(sliding);
    if (Owner().IsActiveInScene()) sliding = Start(SlideTo(to));
    else Place(to);
}

void InstantVideo::Place(float part) {
    shown = part;
    Owner().Get<Rectangle>()->Shift({xLeftMoveOffset * part, yMoveOffset * part});
}

Sequence InstantVideo::SlideTo(float to) {
    constexpr float time = 0.6f;
    // Starting from the present position keeps an offer that turns round midway from jumping.
    const float from = shown;
    for (float t = 0; t < 1; t += FrameTime() / time) {
        // Coming in starts fast and ends slowly, and going out does the reverse. In a full slide
        // either way, the offer is about 0.87 of the way in at half time.
        const float round = to > from ? std::sqrt(1 - (t - 1) * (t - 1)) : 1 - std::sqrt(1 - t * t);
        Place(from + (to - from) * round);
        co_await NextFrame();
    }
    // The loop stops without drawing t = 1, so the exact end is set here.
    Place(to);
}

DESCRIBE(InstantVideo, Component) {
    FIELDS(canShow, hasAd, isReady, xLeftMoveOffset, yMoveOffset, picture, amount, watchButton);
    UNSAVED(isVisible, lockState);
    OPERATIONS(Show, Hide, Refresh, PlayVideoAd, SetCanShow, SetHasAd, LockState, UnlockState);
}

}
