/*
 * Counts down by a call repeated each second, checked against the real clock so that late ticks or
 * an absence don't stretch the time. Run starts afresh, SetTimer sets a value that stands still,
 * and Resume goes on from the value that is left. Every change passes through RefreshDisplay,
 * which tells the listeners first and then writes the label.
 */
#include "game/ui/TimerUpdater.h"

#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "game/content/TimesAndAmounts.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(TimerUpdater, Component) {
    FIELDS(display, format, allowNegative, hideWhenNegative);
    OPERATIONS(TickDown, SetTimer, Resume, Stop, Disable, Show, Hide);
}

void TimerUpdater::Created() {
    if (!display) display = Owner().Get<StringLabelTMP>();
}

void TimerUpdater::Run(int seconds, Callback<int> onChanged) {
    // Stops the old count and drops its listeners, so the new listener must be added after it.
    SetTimer(seconds);
    endsAt = global<Clock>().realTime + seconds;
    if (onChanged) onTimerChanged.Add(std::move(onChanged));
    CallLater(&TimerUpdater::TickDown, 1, 1);
    // The first tick comes at once: Run(10) tells 9 first.
    TickDown();
}

void TimerUpdater::SetTimer(int seconds) {
    Stop();
    Owner().SetActive(true);
    secondsRemaining = seconds;
    RefreshDisplay();
}

void TimerUpdater::Resume() {
    if (secondsRemaining <= 0 && !allowNegative) return;
    // With 5 left and a tick after 1.02 s, int(4.98) gives 4; without the added second it would be
    // 3, and 4 would be skipped.
    endsAt = global<Clock>().realTime + secondsRemaining + 1;  // ticks come a little late
    CancelCalls(&TimerUpdater::TickDown);
    CallLater(&TimerUpdater::TickDown, 1, 1);
}

// Forgets the listeners too: after Resume they have to register again.
void TimerUpdater::Stop() {
    onTimerChanged.Clear();
    CancelCalls(&TimerUpdater::TickDown);
}

void TimerUpdater::Disable() {
    Stop();
    Owner().SetActive(false);
}

void TimerUpdater::TickDown() {
    const bool isOver = secondsRemaining <= 0;
    --secondsRemaining;
    if (IsCallPending(&TimerUpdater::TickDown))  // else it stands still, and a scene takes one off
        secondsRemaining = std::min(secondsRemaining, int(endsAt - global<Clock>().realTime));  // after an absence
    // From above 0 the count lands on 0 even after a long absence: 30 left and 60 s away tell 0,
    // not -31. The tick after that falls below 0 and ends the count.
    if (!isOver && !allowNegative) secondsRemaining = std::max(secondsRemaining, 0);            // the end is told
    if (secondsRemaining < 0 && !allowNegative) {
        secondsRemaining = 0;
        hideWhenNegative ? Disable() : Stop();
    }
    // When the count has just ended, Stop has emptied the listeners, so this only redraws the
    // label.
    RefreshDisplay();
}

std::string TimerUpdater::GetTimeFormat() const {
    return format == Format::DH_HM_MS_S ? ShortFormatTime(secondsRemaining) : FormatTime(secondsRemaining);
}

void TimerUpdater::RefreshDisplay() {
    onTimerChanged.Raise(secondsRemaining);
    if (!display) return;
    // A label with a text id gets the time as that text's parameter, one without shows the bare
    // time.
    if (display->id.empty()) display->RefreshText(GetTimeFormat());
    else display->RefreshWithParams(display->id, {GetTimeFormat()});
}

void TimerUpdater::Show() {
    if (display) display->Show();
}

// Ends the count as well; Show alone does not start it again.
void TimerUpdater::Hide() {
    Stop();
    if (display) display->Hide();
}

}
