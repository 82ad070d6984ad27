// The player has reached a new level: energy is full again, and a strip of rewards spins and stops on the one that the
// level gives. A video lets it spin once more. Each reward belongs to the player before its spin begins.
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/armory/GunStage.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LevelUpPrize.h"
#include "game/content/LevelUpReward.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/level/TemporaryData.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/GenericListItem.h"
#include "game/ui/Popup.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>

namespace game {

// Boxes speed up, run to the left, and slow down until the wanted one stands on the line.
class LevelUpRewardsSlider : public Component {
public:
    // The line lies at 0 and the boxes move left as first falls. The strip gathers speed, runs
    // evenly, and then covers a distance measured beforehand, so that the wanted box ends on the
    // line whatever the frame rate was. Boxes left from an earlier roll are used again, and the
    // strip is filled up to one more than can be seen: with 2 beyond, 5 are seen and 6 exist.
    Sequence RollAction(LevelUpReward wanted, std::vector<LevelUpReward> others) {
        // Kept in a field because AddBox draws from it; without others, the wanted reward itself
        // fills the strip.
        possible = others.empty() ? std::vector{wanted} : std::move(others);
        while (int(boxes.size()) < 2 * beyond + 2) AddBox();
        float speed = 0;
        for (float t = 0; t < 1; t += FrameTime() / speedUpTime) {
            speed = Blend(speed, rollSpeed, rollSpeedUpCurve.At(t));
            // A box that left on the left is made up for on the right, which keeps the number of
            // boxes level.
            if (Move(speed * FrameTime())) AddBox();
            co_await NextFrame();
        }
        for (float t = 0;; t += FrameTime()) {
            const bool hasLeft = Move(rollSpeed * FrameTime());
            if (hasLeft) AddBox();
            // The run ends in a frame in which a box has just left, even if rollTime is over a
            // little sooner, so the slow-down begins with the boxes close to their resting places.
            if (hasLeft && t >= rollTime) break;
            co_await NextFrame();
        }

        // No box is added during the slow-down, so those that will pass have to stand ready now.
        for (int i = 0; i < slowDownBoxes; ++i) AddBox();
        // Leaves as many boxes to the right of the chosen one as are seen there at the stop. With
        // 2 beyond and 10 added to 6 there are 16, and the chosen one is at place 13, followed by
        // 14 and 15.
        const std::size_t place = boxes.size() - 1 - std::size_t(beyond);
        const Ref<GenericListItem> chosen = boxes[place];
        // Writes over what AddBox drew. For the change to happen out of sight, slowDownBoxes must
        // be no smaller than beyond.
        Show(*chosen, wanted);
        // The distance from the chosen box to the line: with first at -2 widths and place 13, it
        // is 11 widths.
        const float way = first + float(place) * boxWidth;
        float left = way;
        for (float t = 0; t < 1; t += FrameTime() / slotDownTime) {
            // The curve gives the share of the way that is still left, so at 0.5 a way of 11
            // widths has 5.5 to go; the strip moves by the difference from the frame before.
            const float now = way * rollSlowDownCurve.At(t);
            Move(std::exchange(left, now) - now);
            co_await NextFrame();
        }
        // The loop ends without a step for the curve's end, so the rest is covered here; without
        // it the box could stop beside the line.
        Move(left);
        SoundManager::Play("LevelStar");
        // Started and not awaited, so the caller can show the reward's text while the border
        // lights up.
        Start(LightUp(chosen->images.at(1)->Owner().Get<Group>()));
    }

private:
    static Sequence LightUp(Ref<Group> border) {
        border->Owner().SetActive(true);
        for (float t = 0; t < 1; t += FrameTime() / 0.25f) {
            border->SetAlpha(t);
            co_await NextFrame();
        }
        border->SetAlpha(1);
    }

    static void Show(GenericListItem& box, const LevelUpReward& reward) {
        // A weaponId of 0 marks a reward that is an item; any other value is a gun, whose picture
        // is taken from its model's stage.
        box.SetLabel(0, reward.GetRewardAmountText());
        box.SetImage(0, reward.weaponId != 0 ? GunStage::TakePicture(reward.weaponId)
                                             : Resource<Sprite>(PictureOf(reward.item)));
    }

    void AddBox() {
        const int count = int(possible.size());
        const bool hasOther = count > 1 && !boxes.empty();  // than beside it
        // A step from 1 to count - 1, taken around the end, can't land on the entry drawn last, so
        // neighbours differ: with 4 entries, 3 drawn last and a step of 2, the next is 5 % 4 = 1.
        drawn = hasOther ? (drawn + RandomWhole(1, count)) % count : RandomWhole(0, count);
        // The first box of an empty strip stands at the left edge of what is seen.
        if (boxes.empty()) first = -boxWidth * float(beyond);
        boxes.push_back(Copy(prefab, Ref<Object>(Owner())));
        Show(*boxes.back(), possible[std::size_t(drawn)]);
        // Moves nothing, but puts the new box in its place before it is seen.
        Move(0);
    }

    // True when the first box has left the strip.
    bool Move(float way) {
        // The number of the nearest whole box, which changes when the strip is half a box off. At
        // a width of 100, going from -240 to -260 turns -2 into -3 and ticks once.
        const auto notch = [this] { return std::floor(first / boxWidth + 0.5f); };
        const float before = notch();
        first -= way;
        // Compared before a leaving box shifts first by a whole width, as that would count as
        // another notch.
        if (notch() != before) SoundManager::Tick("Notch");
        const bool hasLeft = first <= -boxWidth * float(beyond + 1);
        if (hasLeft) {
            boxes.front()->Owner().Destroy();
            boxes.erase(boxes.begin());
            // The second box becomes the first and must stay where it was: with 2 beyond and a
            // width of 100, the front box goes at -300 and first becomes -200.
            first += boxWidth;
        }
        for (std::size_t i = 0; i < boxes.size(); ++i)
            boxes[i]->Owner().Get<Rectangle>()->Shift({first + float(i) * boxWidth, 0});
        return hasLeft;
    }

    Ref<GenericListItem> prefab;
    float boxWidth = 0;
    int beyond = 0;                                         // boxes that are seen on each side of the line
    float speedUpTime = 0, rollTime = 0, slotDownTime = 0;  // one after the other
    float rollSpeed = 0;                                    // a second
    int slowDownBoxes = 0;                                  // that pass while it slows down
    Curve rollSpeedUpCurve, rollSlowDownCurve;              // from 0 to 1; from 1 to 0
    std::vector<Ref<GenericListItem>> boxes;                // from left to right
    float first = 0;                                        // of the boxes, from the line
    std::vector<LevelUpReward> possible;
    int drawn = 0;  // of them, for the last box
    DESCRIBED(LevelUpRewardsSlider)
};
DESCRIBE(LevelUpRewardsSlider, Component) {
    FIELDS(prefab, boxWidth, beyond, speedUpTime, rollTime, slotDownTime, rollSpeed, slowDownBoxes, rollSpeedUpCurve,
           rollSlowDownCurve);
}

namespace {

void Give(const LevelUpReward& reward, bool isForVideo) {  // the top bar is not told
    // A gun is saved at once and the method ends here, so a video is counted for items alone.
    if (reward.weaponId != 0) {
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, reward.weaponId);
        return PlayerPrefsController::ForceSavePrefs();
    }
    ClaimWithoutAnim(reward.item);
    if (isForVideo) CountForVideo(reward.item);
}

// Kept apart from Give so that the bar shows new gold or diamonds when the strip has stopped and
// not while it still spins.
void TellTopBar(const LevelUpReward& reward) {
    if (reward.item.rewardId == Constants::GOLD_ID) PlayerItems::Changed(Constants::GOLD_ID).Raise();
    if (reward.item.rewardId == Constants::DIAMOND_ID) PlayerItems::Changed(Constants::DIAMOND_ID).Raise();
}

}

// Created raises the level and pays the normal reward once; Enabled then plays the rise and the
// spin, which merely show what was given. A watched video goes the same way: OnVideoWatched pays
// first and then starts another Roll. The flag rolling ties them together, as it restarts a hidden
// spin and holds back the video button, while adWatched limits the popup to one video.
class LevelUpPopup : public Popup {
public:
    void TryPlayVideo() { AdManager::TryPlayVideoAd({this, &LevelUpPopup::OnVideoWatched}); }

protected:
    void Disabled() override {
        Popup::Disabled();
        // The popup is also disabled when another one hides it, and that does not count as closed.
        if (WillClose()) Lesson::Tell(Happened::LevelUpClosed);
    }
    void Enabled() override {
        Popup::Enabled();
        if (!rolling) return;  // else it begins, or begins anew: another one may have hidden it
        Start(RiseTo(newLevel));
        // What is in drawn has been given already, so a spin that begins anew pays nothing more.
        Start(Roll(drawn));
    }
    void Created() override {
        // Read before LevelUp is called, because the prize belongs to the level that was just
        // completed.
        const int level = PlayerData::Prefs().rank;
        newLevel = level + 1;
        const auto& prizes = global<GameDataHolder>().levelUpPrizes;
        // Levels past the end of the table take its last row: with 30 rows, level 42 gets row 30.
        if (const LevelUpPrize* row = prizes.Find(std::min(level, prizes.Count()))) prize = *row;
        ExperienceHelper::LevelUp();
        PlayerItems::Refill(Constants::ENERGY_ID);
        global<TemporaryData>().levelUp = true;
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool) { RefreshAdsButton(); });
        SoundManager::Play("LevelUp");
        drawn.item = prize.normalReward;
        Give(drawn, false);
        Lesson::Tell(Happened::LevelUpShown);
    }

private:
    // The old level fills up and becomes the new one.
    Sequence RiseTo(int level) {
        constexpr float fillTime = 1, popTime = 0.3f;
        SetHeader("level_up", {level - 1});
        for (float t = 0; t < 1; t += FrameTime() / fillTime) {
            experience->SetFill(t);
            co_await NextFrame();
        }
        experience->SetFill(1);
        SetHeader("level_up", {level});
        SoundManager::Play("LevelRise");
        for (float t = 0; t < 1; t += FrameTime() / popTime) {
            // The sign jumps to 1.35 and shrinks fast at first, then gently: halfway it is 1 +
            // 0.35 * 0.25 = 1.0875.
            const float size = 1 + 0.35f * (1 - t) * (1 - t);
            sign->scale = {size, size, 1};
            co_await NextFrame();
        }
        // The loop may end a little above 1, so the exact size is set here.
        sign->scale = {1, 1, 1};
    }

    Sequence Roll(LevelUpReward reward) {
        rolling = true;
        // Remembered so that Enabled can repeat this very spin if the popup is hidden before it
        // ends.
        drawn = reward;
        rewardTMP->RefreshText("");
        crateNote->SetActive(false);
        for (const Ref<UIButton>& button : {claimButton, adRewardButton})
            adWatched ? button->DeactivateWithAnim() : button->Deactivate();
        RefreshAdsButton();
        std::vector<LevelUpReward> others;
        // An id without a row is passed over; if none is left, the strip shows the won reward
        // throughout.
        for (const int id : prize.adRewardsId)
            if (const LevelUpReward* row = global<GameDataHolder>().levelUpAds.Find(id)) others.push_back(*row);
        co_await slider->RollAction(reward, others);
        TellTopBar(reward);
        rewardTMP->RefreshText(
            (reward.weaponId != 0 ? "" : StringManager::GetSpriteFormat(reward.item.rewardId) + " ") +
            reward.GetRewardAmountText().text);
        crateNote->SetActive(reward.weaponId == 0 && reward.item.IsCrate());
        co_await Seconds(1);  // it is read, and who still presses as for the result's Skip claims nothing
        // Has to change before RefreshAdsButton, which keeps the video button off while the strip
        // rolls.
        rolling = false;
        claimButton->ActivateWithAnim();
        RefreshAdsButton();
        // Asked after the refresh, so the lesson is told of the video button as it now stands.
        const bool hasVideo = adRewardButton->Owner().IsActive() && adRewardButton->IsEnabled();
        Lesson::Tell(hasVideo ? Happened::PrizeDrawnBeforeVideo : Happened::PrizeDrawn);
    }

    void RefreshAdsButton() {
        adRewardButton->Owner().SetActive(!adWatched);
        // Without ids there would be nothing to draw, so a ready video alone does not switch the
        // button on.
        adRewardButton->SetStateWithAnim(!rolling && AdManager::IsRewardedVideoReady() && !prize.adRewardsId.empty());
        const Ref<Rectangle> place = claimButton->Owner().Get<Rectangle>();
        place->at.x = adWatched ? 0 : 160;  // beside it
        // The position was written straight into the field, so the rectangle has to be told.
        place->Changed();
    }

    // Paid by the video's own answer, whatever its button shows by then.
    void OnVideoWatched(bool watched) {
        // The check of adWatched makes a second answer worthless, so one level can't pay for two
        // videos.
        const LevelUpReward* reward = watched && !adWatched ? LevelUpReward::Draw(prize.adRewardsId) : nullptr;
        if (!reward) return;
        // Set before Roll starts, since Roll and RefreshAdsButton choose the look of the buttons
        // by it.
        adWatched = true;
        Give(*reward, true);
        AnalyticsHelper::Event("ad_watch_level_up");
        Lesson::Tell(Happened::VideoWatched);
        // The answer may come after the popup is gone: the reward has been given all the same, but
        // with no spin to wait for, the top bar is told at once.
        if (IsAlive()) Start(Roll(*reward));
        else TellTopBar(*reward);
    }

    LevelUpPrize prize;
    LevelUpReward drawn;
    int newLevel = 0;
    // True from the start, so that the first Enabled begins the spin.
    bool rolling = true, adWatched = false;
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
