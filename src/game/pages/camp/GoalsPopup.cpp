/*
 * Fills a list with the goals that a derived class supplies and pays out the one whose button is
 * pressed. Refresh asks GetGoals anew and sorts its own copy, so a goal is known by its id and a
 * row by its place. A press leads to Claim, which gives the reward, lets the derived class note it
 * through ClaimGoal, and has ShowClaimed redraw that single row. Shine then plays a short gleam
 * and brings the claim text back if the same goal pays again.
 */
#include "game/pages/camp/GoalsPopup.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/Catalogue.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ClaimReward.h"
#include "game/player/Lesson.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/RowLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(GoalsPopup, Popup) { FIELDS(list, scroll, nothingLeft); }

// Of a row.
enum { Name, Count, Reward };
// Places in a row's images, as the names above are places in its labels; both must match the order
// in the row itself.
enum { Icon, Bar, Ground };

void GoalsPopup::Enabled() {
    Popup::Enabled();
    Refresh();
    // Ready goals are sorted to the top, so if the first button can't be clicked there is no use
    // in trying the others.
    if (list->Count() > 0 && list->Item(0).button->CanClick()) firstFocus = list->Item(0).button;
}

void GoalsPopup::Disabled() {
    Popup::Disabled();
    Lesson::Tell(Happened::GoalsClosed);
}

void GoalsPopup::Refresh() {
    std::vector<Goal> goals = GetGoals();
    // Ready goals get 0, open ones 1 and done ones 2, and a stable sort keeps the given order
    // within each group. Done, open A, ready, open B thus becomes ready, open A, open B, done.
    std::ranges::stable_sort(goals, {}, [](const Goal& goal) { return goal.isReady ? 0 : goal.isDone ? 2 : 1; });
    list->RefreshList(int(goals.size()));
    for (std::size_t i = 0; i < goals.size(); ++i) ShowGoal(int(i), goals[i]);
    nothingLeft->SetActive(goals.empty());
    const bool pays = !goals.empty() && goals.front().isReady;
    Lesson::Tell(pays ? Happened::GoalReached : Happened::NoGoalReached);
    scroll->Get<ScrollView>()->isDown = !global<Lesson>().pointsAtGoal;  // the one that pays stands first
}

void GoalsPopup::ShowGoal(int row, const Goal& goal) {
    GenericListItem& item = list->Item(row);
    item.SetLabel(Name, goal.text);
    item.SetLabel(Count, std::to_string(goal.progress) + "/" + std::to_string(goal.target));
    item.SetLabel(Reward, WithIcon(goal.amount, goal.reward.rewardId));
    for (const int part : {Count, Reward}) item.labels.at(std::size_t(part))->Owner().SetActive(!goal.isDone);
    item.Owner().FindChild("Paid")->SetActive(goal.isDone);
    item.SetImage(Icon, Catalogue<SpriteReferencerSO>("GoalIcons").GetSprite(goal.key));
    item.SetImageColor(Bar, goal.isReady || goal.isDone ? NamedColour("done") : NamedColour("accent"));
    // A target of 0 counts as full, which also keeps the next line from dividing by zero;
    // otherwise 3 of 4 fills the bar to 0.75.
    const bool isFull = goal.isDone || goal.target <= 0;  // also when the days in a row have begun anew since
    item.images.at(Bar)->SetFill(isFull ? 1 : Clamp(float(goal.progress) / float(goal.target), 0, 1));
    item.SetImageColor(Ground, RowColour(row));
    item.Owner().FindChild("Gloss")->SetActive(goal.isReady);
    item.button->SetState(goal.isReady);
    item.button->RefreshWithId(goal.isDone ? "dailyMissionCompleted" : "button_claim");
    item.button->SetButtonName(row == 0 ? GetLessonButton() : "");
    // The id is copied because the goals of Refresh are gone by the time of the press.
    item.SetOnClickAction({this, [this, id = goal.id](int place) { Claim(id, place); }});
    item.Owner().Get<Group>()->SetAlpha(goal.isDone ? 0.5f : 1);
}

void GoalsPopup::Claim(int id, int place) {
    for (const Goal& goal : GetGoals()) {
        // Readiness is read from the fresh goals and not from the row, so a press on an outdated
        // row pays nothing.
        if (goal.id != id || !goal.isReady) continue;
        ClaimReward(goal.reward);
        ClaimGoal(goal);
        Lesson::Tell(Happened::GoalClaimed);
        // Refresh may have switched this off for the lesson, and it does not run again after a
        // claim.
        scroll->Get<ScrollView>()->isDown = true;
        ShowClaimed(goal.id, place);
        return;
    }
}

// The row keeps its place until the list is opened again. What goes on with another level tells of that already.
void GoalsPopup::ShowClaimed(int id, int place) {
    const std::vector<Goal> goals = GetGoals();
    const auto next = std::ranges::find(goals, id, &Goal::id);
    const Ref<GenericListItem> row = &list->Item(place);
    // A goal may be missing from the list once it is claimed; its row then keeps its old look with
    // the button off.
    if (next == goals.end()) row->button->Deactivate();
    else ShowGoal(place, *next);
    // Has to follow ShowGoal, which writes its own text on the button.
    row->button->RefreshWithId("button_claimed");
    LeadToNextReward();
    Start(Shine(row));
}

// Once more, and on when the next level pays at once: unless that was claimed meanwhile, too.
Sequence GoalsPopup::Shine(Ref<GenericListItem> row) {
    const Ref<Object> gloss = row->Owner().FindChild("Gloss");
    gloss->SetActive(true);
    gloss->Get<ClipPlayer>()->Play();
    co_await Seconds(0.6f);
    // Read after the wait and not before, since a second claim within the 0.6 seconds may have
    // turned the button off.
    const bool paysAgain = row->button->IsEnabled();
    gloss->SetActive(paysAgain);
    if (paysAgain) row->button->RefreshWithId("button_claim");
}

void GoalsPopup::LeadToNextReward() const {
    std::vector<Ref<UIButton>> buttons;
    for (int i = 0; i < list->Count(); ++i) buttons.push_back(list->Item(i).button);
    UIButton::LeadOn(buttons);
}

}
