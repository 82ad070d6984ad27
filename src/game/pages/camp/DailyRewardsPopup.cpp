// The calendar of daily rewards.
#include "engine/canvas/ScrollView.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/DailyRewardData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/DailyManager.h"
#include "game/pages/ReceivedReward.h"
#include "game/player/Lesson.h"
#include "game/player/Period.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/Popup.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

namespace game {

// Shows a card for each day and lets him claim the one that is due. DailyManager holds the state:
// Refresh reads from it which day is active, with 0 for none, and Claim changes it and draws
// again.
class DailyRewardsPopup : public Popup {
public:
    void Claim() {
        // Looked up before CollectDaily, which changes what is active; afterwards the reward to
        // show could no longer be found this way.
        const DailyRewardData* day = global<GameDataHolder>().dailyRewards.Find(DailyManager::GetActiveDaily());
        if (!day) return;
        DailyManager::CollectDaily();
        Lesson::Tell(Happened::DayClaimed);
        ShowReceived(StringManager::GetData("daily_reward_day_x", {day->id}), day->reward,
                     {nullptr, [] { Lesson::Tell(Happened::DaySeen); }});
        SoundManager::Play("AchievementClaim");
        Refresh();
    }

protected:
    void Created() override { global<PeriodEvents>().onNewDay.Add(this, &DailyRewardsPopup::Refresh); }
    void Enabled() override {
        Popup::Enabled();
        // Fills the list first, because LightWeek takes its cards by their place in it.
        Refresh();
        int place = 0;
        for (const auto& [id, day] : global<GameDataHolder>().dailyRewards) {
            // The place counts every day, while the week comes from the order: day 14 gives 14 / 7
            // - 1 = 1, the second week.
            if (EndsWeek(day)) Start(LightWeek(place, day.order / 7 - 1));
            ++place;
        }
        global<Lesson::Events>().changed.Add(this, &DailyRewardsPopup::LockWhileTaught);
        Lesson::Tell(Happened::CalendarOpened);
        if (!DailyManager::CanCollectDaily()) Lesson::Tell(Happened::CalendarEmpty);
    }
    // Applies the lock once at the start; the subscription in Enabled covers later changes of the
    // lesson.
    void Started() override { LockWhileTaught(); }
    void Disabled() override {
        Popup::Disabled();
        // Being disabled does not have to mean being closed, so the lesson hears of it only when
        // the popup is really going.
        if (WillClose()) Lesson::Tell(Happened::CalendarClosed);
    }

private:
    enum { Day, Icon, Amount };  // of a day's card
    // Positions among the card's images, where the enum above counts its labels.
    enum { Plate, Rim, Tick, Shine };

    // Escape and the cancel button are locked together, or one would remain a way out. The popup
    // may have no cancel button.
    void LockWhileTaught() {  // the first reward is claimed before it closes
        const bool canClose = !global<Lesson>().locksCalendar;
        SetCloseableViaEscape(canClose);
        if (cancelButton) cancelButton->SetStateWaking(canClose);
    }

    void Refresh() override {
        const auto& days = global<GameDataHolder>().dailyRewards;
        const int due = DailyManager::GetActiveDaily();
        list->RefreshList(days.Count());
        int place = 0;
        for (const auto& [id, day] : days) {
            const std::string amount = ToStringCurrency(day.reward.amount);
            const std::string icon = StringManager::GetSpriteFormat(day.reward.rewardId);
            ShowDay(list->Item(place++), day, icon, amount);
        }
        claimButton->SetState(due != 0);
        claimButton->RefreshWithId(due != 0 ? "freebox_claim" : "button_claimed");
        // With nothing due the time to the next day runs. Otherwise the timer is off and the list
        // scrolls to the due card.
        if (due == 0) return timer->Run(DailyManager::GetSecondsToNextDay());
        timer->Disable();
        // Days count from 1 and items from 0: day 8 is item 7.
        scroll->ShowChild(list->Item(due - 1).Owner().Get<Rectangle>());
    }

    // True for 7, 14, 21 and 28; a day 35 would not be marked.
    static bool EndsWeek(const DailyRewardData& day) { return day.order > 0 && day.order <= 28 && day.order % 7 == 0; }

    Sequence LightWeek(int place, int week) {  // its last day, after those of the weeks before
        // The first week's card lights at once and each later one 0.4 seconds after the one
        // before, so the fourth follows after 1.2.
        co_await Seconds(0.4f * float(week));
        list->Item(place).images.at(Shine)->Owner().SetActive(true);
    }

    static void ShowDay(GenericListItem& card, const DailyRewardData& day, const std::string& icon,
                        const std::string& amount) {
        const int due = DailyManager::GetActiveDaily(), last = DailyManager::GetLastDaily();
        // Without this the finished calendar would look untouched, as no id is at or below a last
        // day of 0.
        const bool isFull = due == 0 && last == 0;  // the last day's was claimed: it begins anew tomorrow
        // With day 3 claimed and day 4 due, cards 1 to 3 are faded and ticked, 4 stands out and
        // the rest are plain.
        const bool isDue = day.id == due, isPast = day.id <= last || isFull;
        const bool endsWeek = EndsWeek(day);
        card.SetLabel(Day, StringManager::GetData("daily_reward_day_x", {day.id}));
        card.SetLabelColor(Day, isDue      ? NamedColour("accentText")
                                : endsWeek ? NamedColour("specialText")
                                           : NamedColour("quietText"));
        card.SetLabel(Icon, icon);
        card.SetLabel(Amount, amount);
        // Here the week's end wins over being due, while in the label and the rim it is the other
        // way round: a due day 7 keeps its special plate but gets the accent text and rim.
        card.SetImageColor(Plate, endsWeek ? NamedColour("specialPanel")
                                  : isDue  ? NamedColour("accentPanel")
                                           : NamedColour("panel"));
        card.SetImage(Rim, Resource<Sprite>(isDue ? "parts/rim-chosen" : "parts/rim"));
        card.SetImageColor(Rim, isDue      ? NamedColour("accent")
                                : endsWeek ? NamedColour("special")
                                           : NamedColour("quietFrame"));
        card.images.at(Tick)->Owner().SetActive(isPast);
        card.Owner().Get<Group>()->SetAlpha(isPast ? 0.5f : 1);
    }

    Ref<GenericItemList> list;
    Ref<ScrollView> scroll;
    Ref<UIButton> claimButton;
    Ref<TimerUpdater> timer;
    DESCRIBED(DailyRewardsPopup)
};
// Claim is made known by name here, next to the widgets; no code in the class calls it.
DESCRIBE(DailyRewardsPopup, Popup) {
    FIELDS(list, scroll, claimButton, timer);
    OPERATIONS(Claim);
}

}
