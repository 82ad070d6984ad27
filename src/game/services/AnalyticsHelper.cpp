/*
 * Sends the game's events to the analytics service and keeps the play times that some of them
 * carry. Init reads the stored preferences and sets prefsSet; until then the callbacks for steps,
 * focus and quitting leave the preferences alone. Times are differences to one running total, with
 * the part from earlier sessions added from the preferences. When focus is lost or the game quits,
 * KeepTimes moves what has passed into the preferences and saves them.
 */
#include "game/services/AnalyticsHelper.h"

#include "game/content/RemoteConfigHelper.h"
#include "game/player/Lesson.h"
#include "game/services/ModeAnalytics.h"

#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/SessionInfo.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "online/analytics/Analytics.h"

namespace game {

namespace {

// Hung on valuesRead by Init, so it runs when the remote values are there. The variant serves as
// both name and value, such as "SurvivalEnabled_True".
void ReportVariants() {  // that are tested: what this player has
    const auto& remote = global<RemoteConfigHelper>();
    AnalyticsHelper::Parameters variants;
    for (const auto& [name, isOn] : {std::pair("SummaryDiamondsAnimated_", remote.summaryDiamondsAnimated),
                                     std::pair("TopBarDiamondsAnimated_", remote.topBarDiamondsAnimated),
                                     std::pair("SurvivalEnabled_", remote.survivalEnabled)}) {
        const std::string variant = std::string(name) + (isOn ? "True" : "False");
        variants.emplace_back(variant, variant);
    }
    AnalyticsHelper::Event("ab_test_variant", std::move(variants));
}

}

void AnalyticsHelper::Init() {
    global<RemoteConfigHelper>().valuesRead.Add(&ReportVariants);
    const Ref<AnalyticsHelper> helper = Instance();
    helper->completeStartTime = helper->Total();

    PrefsContainer& prefs = PlayerData::Prefs();
    // On a first start this is only held here; KeepTimes writes it to the preferences.
    helper->firstStart = (prefs.firstDateSet ? prefs.firstStartDate : Date::Now()).seconds;
    // The first session was left and never closed: the system ended it.
    if (!prefs.firstSessionSent && prefs.unFocused) helper->SendFirstSession(prefs.firstSessionTime);
    const Date now = Date::Now().ToLocal();
    // Compares calendar days in local time, not 24 hours: from 23:50 to 0:10 is a new day.
    if (prefs.lastDate.Midnight() != now.Midnight()) {
        ModeAnalytics::SendDailyReset();
        prefs.dailyFreeBox = 0;
        prefs.lastDate = now;
    }
    // Comes after firstStart is set, which FixedStep needs to tell whether a day has passed.
    helper->prefsSet = true;
    Event("app_start", {{"time", Date::Now().ToLocal().ToCalendar().hour}});
}

void AnalyticsHelper::Event(std::string name, Parameters parameters) {
    global<online::Analytics>().Send({std::move(name), std::move(parameters)});
}

void AnalyticsHelper::DelayedEvent(float delayTime, std::string name, Parameters parameters) {
    // The call comes after this function has returned, so the lambda takes the name and the
    // parameters with it.
    CoroutineManager::RunDelayed(delayTime, {nullptr, [name = std::move(name), parameters = std::move(parameters)] {
                                                 Event(name, parameters);
                                             }});
}

// The time is sent before the timer starts again, or it would be 0. With timeGoesOn, the next
// event also counts this step's time.
void AnalyticsHelper::StepEvent(std::string name, bool timeGoesOn) {
    Event(std::move(name), {{"step_time", GetSeconds(TimeType::Step)}});
    if (!timeGoesOn) RestartTimer(TimeType::Step);
}

void AnalyticsHelper::RestartTimer(TimeType timeType) {
    const Ref<AnalyticsHelper> helper = Instance();
    if (timeType == TimeType::Step) helper->stepStartTime = helper->Total();
    // Only the step and the complete time can be restarted; FromStart runs on.
    if (timeType != TimeType::Complete) return;
    helper->completeStartTime = helper->Total();
    // The part from earlier saves must go too, as GetSeconds adds it.
    PlayerData::Prefs().timeToComplete = 0;
}

int AnalyticsHelper::GetSeconds(TimeType timeType) {
    const Ref<AnalyticsHelper> helper = Instance();
    const int total = helper->Total();
    switch (timeType) {
    case TimeType::Step: return total - helper->stepStartTime;
    // With 300 seconds stored, a start at 40 and a total of 100, this gives 360.
    case TimeType::Complete: return PlayerData::Prefs().timeToComplete + total - helper->completeStartTime;
    case TimeType::FromStart: return PlayerData::Prefs().fromStartTime + total - helper->fromStartTime;
    }
    return 0;
}

void AnalyticsHelper::FixedStep() {
    totalTimer += Clock::stepTime;
    // prefsSet is asked first, as firstStart means nothing before Init. firstDayDone lets the
    // event go out once, not in each step after the first day.
    if (!prefsSet || PlayerData::Prefs().firstDayDone || Date::Now().seconds - firstStart < Date::oneDay) return;
    Event("sessions_after_24h", {{"session_amount", global<SessionInfo>().number}});
    PlayerData::Prefs().firstDayDone = true;
}

void AnalyticsHelper::FocusChanged(bool isFocused) {
    if (!prefsSet) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    // Stored as a trace for the next Init: if the game is ended while in the background, Quitting
    // may not run, and Init then sends the first session with the time kept below.
    prefs.unFocused = !isFocused;
    if (isFocused) return;
    if (global<SessionInfo>().number == 1) prefs.firstSessionTime = Total();
    // Last, because it saves what was set above.
    KeepTimes();
}

void AnalyticsHelper::Quitting() {
    if (!prefsSet) return;
    // Marks the session as sent, so the next Init does not send it again.
    if (global<SessionInfo>().number == 1) SendFirstSession(Total());
    KeepTimes();
}

void AnalyticsHelper::KeepTimes() {
    PrefsContainer& prefs = PlayerData::Prefs();
    if (!prefs.firstDateSet) prefs.firstStartDate = {firstStart};
    prefs.firstDateSet = true;
    // The start moves up to now as the time is added, so that nothing counts twice: with a start
    // at 40 and a total of 100 it adds 60, and a save at 130 adds only 30.
    prefs.fromStartTime += Total() - std::exchange(fromStartTime, Total());
    prefs.timeToComplete += Total() - std::exchange(completeStartTime, Total());
    ModeAnalytics::KeepExtermination();
    PlayerPrefsController::QuickSavePrefs();
}

void AnalyticsHelper::SendFirstSession(int timeSpent) {
    Event("first_session_data", {{"time_spent", timeSpent}, {"tutorial_completed", global<Lesson>().isOver}});
    PlayerData::Prefs().firstSessionSent = true;
}

DESCRIBE(AnalyticsHelper, Component) {}

}
