/*
 * Keeps named counters in the settings and uses them twice: to choose one subconfig for the
 * player, and to decide whether an interstitial may show. Init comes first, for without a chosen
 * subconfig no trigger counts and no interstitial is allowed. Later changes go through
 * ChangeCounters, which chooses again and saves, so a counter that passes a limit can put other
 * rules in force at once. The chosen subconfig is a pointer into the config and must be found anew
 * whenever the config is replaced.
 */
#include "game/ads/AdConfigHandler.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/SessionInfo.h"

namespace game {

namespace {

constexpr const char* savedKey = "AdM_Counters";
// To the document this is a counter like the others: conditions and thresholds may name it.
constexpr const char* starts = "session";

void Add(int& counter, int amount) { counter = GlobalHelper::Sum(counter, amount); }
std::string ScopeOf(bool isSessionOnly) { return isSessionOnly ? "[s]" : "[g]"; }
std::string Join(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : ",") + word;
    return text;
}
std::string Marked(const std::string& text) { return "<color=#EE4422>" + text + "</color>"; }

}

void AdConfigHandler::Init(AdConfig newConfig, std::string newLocale) {
    config = std::move(newConfig);
    locale = std::move(newLocale);
    // The saved counters must be there before this start is added to them, and the start must be
    // counted before a subconfig is chosen: a condition "session" >= 3 then holds from the third
    // start on, if nothing has set the counter back.
    LoadAdPrefs();
    // Not for the session only, or LoadAdPrefs would set it to 0 and each start would look like
    // the first.
    if (!status.counters.Find(starts)) status.counters[starts] = {starts, 0, false};
    Add(status.counters[starts].value, 1);
    RefreshSubConfig();
    SaveAdPrefs();  // also counters that it has made
}

void AdConfigHandler::LoadAdPrefs() {
    const std::string text = global<Settings>().GetText(savedKey);
    if (text.empty()) return;
    try {
        Restore(status, text);
    } catch (const std::exception& error) {
        global<Log>().Write("advertisements' counters begin anew: " + std::string(error.what()));
    }
    // Set to 0 but not removed, so that FitsCounters still knows their scope.
    for (auto& [name, counter] : status.counters)
        if (counter.sessionOnly) counter.value = 0;
}

void AdConfigHandler::SaveAdPrefs() const {
    global<Settings>().SetText(savedKey, Save(status));
    global<Settings>().Flush();
    global<SessionInfo>().number = GetCounterValue(starts);  // a configuration may set it back
}

int AdConfigHandler::GetCounterValue(const std::string& name) const {
    const AdCounter* counter = status.counters.Find(name);
    return counter ? counter->value : 0;
}

// An unknown counter counts as 0, so the default condition, "new" >= 0, holds before there is such
// a counter. An unknown comparison never holds: as a condition it rules its subconfig out, and in
// an enabled counter it keeps interstitials back.
bool AdConfigHandler::IsConditionSatisfied(const std::string& counter, const std::string& condition, int value) const {
    const int present = GetCounterValue(counter);
    return condition == ">"    ? present > value
           : condition == ">=" ? present >= value
           : condition == "<=" ? present <= value
           : condition == "==" ? present == value
           : condition == "!=" ? present != value
           : condition == "<"  ? present < value
                               : false;
}

// A counter keeps the scope that it began with.
bool AdConfigHandler::FitsCounters(const AdConfig::SubConfig& candidate) const {
    // If a counter is known as lasting and the candidate wants it for the session only, the
    // candidate is out. Counters not yet known always fit, as RefreshSubConfig makes them with the
    // scope that the document gives.
    return std::ranges::all_of(candidate.counters, [&](const AdConfig::Counter& counter) {
        const AdCounter* known = status.counters.Find(counter.name);
        return !known || known->sessionOnly == counter.sessionOnly;
    });
}

const AdConfig::SubConfig* AdConfigHandler::Choose(const AdConfig::CountryGroup& group) const {
    const auto holds = [&](const AdConfig::Condition& condition) {
        return IsConditionSatisfied(condition.counterName, condition.condition, condition.value);
    };
    // The order in the document decides. A candidate without conditions holds for everyone, so
    // those after it are reached only if its counters don't fit.
    for (const AdConfig::SubConfig& candidate : group.subconfigs)
        if (std::ranges::all_of(candidate.requiredCounters, holds) && FitsCounters(candidate)) return &candidate;
    // The default has no conditions, but its counters must fit as well. Otherwise nothing is
    // chosen, and no interstitial shows.
    return FitsCounters(group.defaultConfig) ? &group.defaultConfig : nullptr;
}

void AdConfigHandler::RefreshSubConfig() {
    const AdConfig::CountryGroup* group = config.FindGroup(locale);
    if (!group) {  // a document that forgot this country
        // This destroys what `chosen` pointed to, so it is assigned again below before anything
        // reads it.
        config = AdConfig::LoadBuiltIn();
        group = config.FindGroup(locale);
    }
    chosen = group ? Choose(*group) : nullptr;
    if (!chosen) return;
    for (const AdConfig::Counter& counter : chosen->counters)  // a video may lower one that isn't enabled
        if (!status.counters.Find(counter.name)) status.counters[counter.name] = {counter.name, 0, counter.sessionOnly};
}

// Applies a change to those counters of the chosen subconfig that the first function picks.
// RefreshSubConfig has already made an entry for each of them. If none is picked, nothing is
// chosen again or saved.
template<class Affected, class Change> void AdConfigHandler::ChangeCounters(Affected isAffected, Change change) {
    if (!chosen) return;
    bool hasChanged = false;
    for (const AdConfig::Counter& counter : chosen->counters) {
        if (!isAffected(counter)) continue;
        change(status.counters[counter.name].value);
        hasChanged = true;
    }
    if (!hasChanged) return;
    // Only after the loop, since this may replace the config whose counters the loop walks
    // through.
    RefreshSubConfig();
    SaveAdPrefs();
}

void AdConfigHandler::IncrementCountersForTrigger(std::string_view trigger, int amount) {
    ChangeCounters(
        [&](const AdConfig::Counter& counter) {
            return counter.enabled && std::ranges::find(counter.triggers, trigger) != counter.triggers.end();
        },
        [&](int& value) { Add(value, amount); });
}

// Whether the counter is enabled doesn't matter here. With a threshold of >= 3, a video takes a
// counter from 3 to 2, and the interstitial has to wait for another trigger.
void AdConfigHandler::DecrementCountersOnVideoShow() {
    ChangeCounters([](const auto& counter) { return counter.decrementedByRewardedVideo; },
                   [](int& value) { Add(value, -1); });
}

void AdConfigHandler::ResetCountersOnEntryShow() {
    ChangeCounters([](const auto& counter) { return counter.resetOnEntryShow; }, [](int& value) { value = 0; });
}

void AdConfigHandler::ResetCountersOnIngameShow() {
    ChangeCounters([](const auto& counter) { return counter.resetOnShow; }, [](int& value) { value = 0; });
    // Set even when no counter was reset. It isn't saved, so each run begins with the first
    // thresholds again, and an interstitial at the start doesn't change it.
    firstGameInterstitialShown = true;
}

int AdConfigHandler::GetThreshold(const AdConfig::Counter& counter) const {
    // With firstCounter 2, counter 4 and ">=", the first interstitial of a run may come at 2. If
    // showing it resets the counter, the next one needs 4.
    return firstGameInterstitialShown ? counter.counter : counter.firstCounter;
}
bool AdConfigHandler::IsCounterSatisfied(const AdConfig::Counter& counter) const {
    return IsConditionSatisfied(counter.name, counter.comparison, GetThreshold(counter));
}

bool AdConfigHandler::CanShowIngameInterstitial(const std::string& trigger) const {
    if (!chosen || std::ranges::find(chosen->showTriggers, trigger) == chosen->showTriggers.end()) return false;
    // Counters that aren't enabled have no say. If none is enabled, the trigger alone is enough.
    return std::ranges::all_of(chosen->counters,
                               [&](const auto& counter) { return !counter.enabled || IsCounterSatisfied(counter); });
}

std::string AdConfigHandler::GetCounterDebugString(const AdConfig::Counter& counter) const {
    // Gives, for example, "[g][e]games 2>=3 -> False": a lasting, enabled counter at 2 that needs
    // 3.
    return ScopeOf(counter.sessionOnly) + (counter.enabled ? "[e]" : "[!e]") + counter.name + " " +
           std::to_string(GetCounterValue(counter.name)) + counter.comparison + std::to_string(GetThreshold(counter)) +
           " -> " + (IsCounterSatisfied(counter) ? "True" : "False");
}

std::string AdConfigHandler::GetDebugString() const {
    std::string text;
    if (const AdConfig::CountryGroup* group = config.FindGroup(locale)) {
        text = "Subconfig locale: " + Join(group->countries);
        for (std::size_t i = 0; i < group->subconfigs.size(); ++i) {
            const AdConfig::SubConfig& candidate = group->subconfigs[i];
            // Compared by address, as two subconfigs may have the same content.
            std::string block = "Subconfig " + std::to_string(i) + (&candidate == chosen ? " [Current]" : "");
            for (const AdConfig::Condition& condition : candidate.requiredCounters)
                block += "\n- " + condition.counterName + condition.condition + std::to_string(condition.value);
            if (candidate.requiredCounters.empty()) block += "\n(No counters)";
            text += "\n" + (&candidate == chosen ? Marked(block) : block);
        }
        if (chosen == &group->defaultConfig) text += "\n" + Marked("Default [Current]");
        text += "\n--------\n";
    }
    // A copy, from which the loop below strikes the chosen subconfig's counters. What is left is
    // listed as unused, even a counter that only the conditions of subconfigs ask for.
    Dictionary<std::string, AdCounter> unused = status.counters;
    if (chosen) {
        text += std::string("Entry enabled: ") + (chosen->entryEnabled ? "True" : "False");
        text += std::string("\nShow triggers: ") + (chosen->showTriggers.empty() ? "None" : "");
        for (const std::string& trigger : chosen->showTriggers) text += "\n - " + trigger;
        text += "\n\nCurrent ingame conditions:";
        for (const AdConfig::Counter& counter : chosen->counters) {
            text += "\n" + GetCounterDebugString(counter) + "\n - Triggers: " + Join(counter.triggers);
            unused.Remove(counter.name);
        }
    }
    if (unused.Count() > 0) text += "\nUnused counters:";
    for (const auto& [name, counter] : unused)
        text += "\n - " + ScopeOf(counter.sessionOnly) + name + " " + std::to_string(counter.value);
    return text;
}

DESCRIBE(AdCounter) { FIELDS(name, value, sessionOnly); }
DESCRIBE(AdCounterStatus) { FIELDS(counters); }

}
