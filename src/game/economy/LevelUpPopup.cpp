// The player has reached a new level: energy is full again, and a strip of rewards spins and stops on the one that the
// level gives. A video lets it spin once more. Each reward belongs to the player before its spin begins.
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/armory/GunStage.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/LevelUpPrize.h"
#include "game/economy/LevelUpReward.h"
#include "game/foundation/Lists.h"
#include "game/level/TemporaryData.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/GenericListItem.h"
#include "game/ui/Popup.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>

namespace game {

// Boxes run to the left, ever slower, until the wanted one stands on the line.
class LevelUpRewardsSlider : public Component {
public:
    // Lays out the boxes once and then moves only the strip that holds them. With passing 30 and
    // beyond 2 the row is 35 long, and the wanted one is at index 32 with two more on its right.
    // Both parameters are copies, as the coroutine goes on after its caller has moved on.
    Sequence RollAction(LevelUpReward wanted, std::vector<LevelUpReward> others) {
        const int seen = 2 * beyond + 1;
        const Ref<Rectangle> strip = Owner().Get<Rectangle>();
        for (const Ref<Object>& box : Owner().Children()) box->Destroy();
        others.push_back(wanted);
        // The boxes seen last become the first of the new row: indexes 30 to 34 turn into 0 to 4,
        // so the previous reward is on the line again at index 2.
        if (!line.empty()) line.erase(line.begin(), line.end() - seen);  // it goes on from where it stands
        while (int(line.size()) < passing + seen) {
            std::size_t drawn = std::size_t(RandomWhole(0, int(others.size())));
            // With a single candidate the modulo leads back to it, and equal neighbours remain.
            if (!line.empty() && others[drawn].id == line.back().id)
                drawn = (drawn + 1) % others.size();  // another one
            line.push_back(others[drawn]);
        }
        line[std::size_t(passing + beyond)] = wanted;
        Ref<GenericListItem> chosen;
        for (int i = 0; i < int(line.size()); ++i) {
            const Ref<GenericListItem> box = Copy(prefab, Ref<Object>(Owner()));
            Show(*box, line[std::size_t(i)]);
            // The box at index `beyond` starts at 0, on the line; those before it lie to its left.
            box->Owner().Get<Rectangle>()->Shift({float(i - beyond) * boxWidth, 0});
            if (i == passing + beyond) chosen = box;
        }
        int notch = 0;
        for (float t = 0; t < 1; t += FrameTime() / rollTime) {
            // The power makes it slow down towards the end: with slowing 2, half the time covers
            // three quarters of the way.
            const float way = 1 - std::pow(1 - t, slowing);
            const float passed = way * std::min(t * 5, 1.0f) * float(passing);  // it has to get going first
            strip->Shift({-passed * boxWidth, 0});
            // Rounding puts the change halfway between two boxes; several boxes passed in one
            // frame give a single tick.
            if (const int now = int(passed + 0.5f); std::exchange(notch, now) != now) SoundManager::Tick("Notch");
            co_await NextFrame();
        }
        // The last frame of the loop has a t below 1, so the exact place is set here, or the box
        // would stand a little off the line.
        strip->Shift({-boxWidth * float(passing), 0});
        SoundManager::Play("LevelStar");
        // Image 1 of a box is its border, which fades in within a quarter of a second on the
        // chosen box alone.
        const Ref<Group> border = chosen->images[1]->Owner().Get<Group>();
        border->Owner().SetActive(true);
        for (float t = 0; t < 1; t += FrameTime() / 0.25f) {
            border->SetAlpha(t);
            co_await NextFrame();
        }
        border->SetAlpha(1);
    }

private:
    static void Show(GenericListItem& box, const LevelUpReward& reward) {
        box.SetLabel(0, reward.GetRewardAmountText());
        box.SetImage(0, reward.weaponId != 0 ? GunStage::TakePicture(reward.weaponId)
                                             : Resource<Sprite>(reward.item.GetPicture()));
    }

    Ref<GenericListItem> prefab;
    float boxWidth = 0, rollTime = 0;
    float slowing = 0;                // 1: it stops all at once
    int passing = 0, beyond = 0;      // boxes that run through, and that are seen on each side of the line
    std::vector<LevelUpReward> line;  // of the boxes, from left to right
    DESCRIBED(LevelUpRewardsSlider)
};
DESCRIBE(LevelUpRewardsSlider, Component) { FIELDS(prefab, boxWidth, rollTime, passing, beyond, slowing); }

// Starts two sequences side by side when it is created, the rising level and the first roll. A
// watched video leads to a second roll, and adWatched allows that only once.
class LevelUpPopup : public Popup {
public:
    void TryPlayVideo() {
        global<LevelUpReward::Events>().WatchVideoAction.Raise({this, &LevelUpPopup::OnVideoWatched}, "");
    }

protected:
    void Disabled() override {
        Popup::Disabled();
        // Closing ends the lesson at whatever step it was; being hidden without closing leaves it
        // there.
        if (WillClose() && lesson != LevelupTutStep::TutorialCompleted)
            lesson.Change(LevelupTutStep::TutorialCompleted);
    }
    void Created() override {
        // Read before LevelUp, since the prize is that of the level being left, and RiseTo shows
        // the step up from it.
        const int level = PlayerData::Prefs().rank;
        const auto& prizes = global<GameDataHolder>().levelUpPrizes;
        // Levels beyond the table get its last row: with 50 rows, level 60 uses row 50.
        if (const LevelUpPrize* row = prizes.Find(std::min(level, prizes.Count()))) prize = *row;
        ExperienceHelper::LevelUp();
        PlayerData::RefreshEnergy();
        global<TemporaryData>().levelUp = true;
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool) { RefreshAdsButton(); });
        SoundManager::Play("LevelUp");
        Start(RiseTo(level + 1));
        const LevelUpReward normal{.item = prize.normalReward};
        normal.AddReward(false);
        if (lesson == LevelupTutStep::NotTrigerred) lesson.Change(LevelupTutStep::WaitingForRoll);  // saves at once
        Start(Roll(normal));
    }

private:
    // The old level fills up and becomes the new one.
    Sequence RiseTo(int level) {
        constexpr float fillTime = 0.8f, popTime = 0.3f;
        SetHeader("level_up", {level - 1});
        for (float t = 0; t < 1; t += FrameTime() / fillTime) {
            // Fast at first, then slower: after half the time the bar is three quarters full.
            experience->SetFill(t * (2 - t));
            co_await NextFrame();
        }
        experience->SetFill(1);
        SetHeader("level_up", {level});
        SoundManager::Play("LevelRise");
        for (float t = 0; t < 1; t += FrameTime() / popTime) {
            const float size = 1 + 0.35f * (1 - t) * (1 - t);
            sign->scale = {size, size, 1};
            co_await NextFrame();
        }
        sign->scale = {1, 1, 1};
    }

    // The reward is taken by value, since the local one in Created is gone while the strip still
    // spins. Neither button can be used until `rolling` is false again.
    Sequence Roll(LevelUpReward reward) {
        rolling = true;
        rewardTMP->RefreshText("");
        crateNote->SetActive(false);
        claimButton->Deactivate();
        RefreshAdsButton();
        std::vector<LevelUpReward> others;
        for (const int id : prize.adRewardsId)
            if (const LevelUpReward* row = global<GameDataHolder>().levelUpAds.Find(id)) others.push_back(*row);
        co_await slider->RollAction(reward, others);
        // It was added before the spin, but the top bar is told only now, or it would give the
        // result away.
        reward.TellTopBar();
        rewardTMP->RefreshText(
            (reward.weaponId != 0 ? "" : StringManager::GetSpriteFormat(reward.item.rewardId) + " ") +
            reward.GetRewardAmountText());
        crateNote->SetActive(reward.weaponId == 0 && reward.item.IsCrate());
        co_await Seconds(0.7f);  // it is read, and who still presses as for the result's Skip claims nothing
        rolling = false;
        claimButton->ActivateWithAnim();
        RefreshAdsButton();
        // Read after RefreshAdsButton, so it tells whether a video is on offer at this moment; the
        // lesson then goes on with the video or with the claim.
        const bool hasVideo = adRewardButton->Owner().IsActive() && adRewardButton->IsEnabled();
        if (lesson == LevelupTutStep::WaitingForRoll || lesson == LevelupTutStep::WaitingForAdRoll)
            lesson.Change(hasVideo ? LevelupTutStep::ShowInfoAdClaim : LevelupTutStep::ShowInfoClaim);
    }

    void RefreshAdsButton() {
        adRewardButton->Owner().SetActive(!adWatched);
        adRewardButton->SetStateWithAnim(!rolling && AdManager::IsRewardedVideoReady() && !prize.adRewardsId.empty());
        const Ref<Rectangle> place = claimButton->Owner().Get<Rectangle>();
        place->at.x = adWatched ? 0 : 160;  // beside it
        place->Changed();
    }

    // Paid by the video's own answer, whatever its button shows by then.
    void OnVideoWatched(bool watched) {
        // A second answer, or a draw that finds no row, gives nothing and leaves adWatched as it
        // was.
        const LevelUpReward* reward = watched && !adWatched ? LevelUpReward::Draw(prize.adRewardsId) : nullptr;
        if (!reward) return;
        adWatched = true;
        reward->AddReward(true);
        AnalyticsHelper::Event("ad_watch_level_up");
        if (lesson == LevelupTutStep::ShowInfoAdClaim) lesson.Change(LevelupTutStep::WaitingForAdRoll);
        // The popup may be gone when the video ends: the reward is added all the same, and without
        // a strip to wait for the top bar is told at once.
        if (IsAlive()) Start(Roll(*reward));
        else reward->TellTopBar();
    }

    SideTutorial<LevelupTutStep>& lesson = global<TutorialManager>().levelUpTutStep;
    LevelUpPrize prize;
    bool rolling = false, adWatched = false;
    Ref<LevelUpRewardsSlider> slider;
    Ref<StringLabelTMP> rewardTMP;
    Ref<UIButton> claimButton, adRewardButton;
    Ref<Image> experience;
    Ref<Object> sign, crateNote;
    DESCRIBED(LevelUpPopup)
};
DESCRIBE(LevelUpPopup, Popup) {
    FIELDS(slider, rewardTMP, claimButton, adRewardButton, experience, sign, crateNote);
    OPERATIONS(TryPlayVideo);
}

}
