#include "game/ads/AdConfigHandler.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"

namespace game {

namespace {

constexpr const char* savedKey = "AdM_Counters";
constexpr const char* starts = "session";

}

void AdConfigHandler::Init(AdConfig newConfig, std::string newLocale, int earlierStarts) {
    config = std::move(newConfig);
    locale = std::move(newLocale);
    LoadAdPrefs();
    if (!status.counters.Find(starts)) status.counters[starts] = {starts, earlierStarts, false};
    ++status.counters[starts].value;
    SaveAdPrefs();
    RefreshSubConfig();
}

void AdConfigHandler::LoadAdPrefs() {
    const std::string text = global<Settings>().GetText(savedKey);
    if (text.empty()) return;
    try {
        Restore(status, text);
    } catch (const std::exception& error) {
        global<Log>().Write("advertisements' counters begin anew: " + std::string(error.what()));
    }
    for (auto& [name, counter] : status.counters)
        if (counter.sessionOnly) counter.value = 0;
}

void AdConfigHandler::SaveAdPrefs() const { global<Settings>().SetText(savedKey, Save(status)); }

int AdConfigHandler::GetCounterValue(const std::string& name) const {
    const AdCounter* counter = status.counters.Find(name);
    return counter ? counter->value : 0;
}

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
    return std::ranges::all_of(candidate.counters, [&](const AdConfig::Counter& counter) {
        const AdCounter* known = status.counters.Find(counter.name);
        return !known || known->sessionOnly == counter.sessionOnly;
    });
}

const AdConfig::SubConfig* AdConfigHandler::Choose(const AdConfig::CountryGroup& group) const {
    const auto holds = [&](const AdConfig::Condition& condition) {
        return IsConditionSatisfied(condition.counterName, condition.condition, condition.value);
    };
    for (const AdConfig::SubConfig& candidate : group.subconfigs)
        if (std::ranges::all_of(candidate.requiredCounters, holds) && FitsCounters(candidate)) return &candidate;
    return FitsCounters(group.defaultConfig) ? &group.defaultConfig : nullptr;
}

void AdConfigHandler::RefreshSubConfig() {
    const AdConfig::CountryGroup* group = config.FindGroup(locale);
    if (!group) {  // a document that forgot this country
        config = AdConfig::LoadBuiltIn();
        group = config.FindGroup(locale);
    }
    chosen = group ? Choose(*group) : nullptr;
    if (!chosen) return;
    for (const AdConfig::Counter& counter : chosen->counters)  // a video may lower one that isn't enabled
        if (!status.counters.Find(counter.name)) status.counters[counter.name] = {counter.name, 0, counter.sessionOnly};
}

template<class Affected, class Change> void AdConfigHandler::ChangeCounters(Affected isAffected, Change change) {
    if (!chosen) return;
    bool hasChanged = false;
    for (const AdConfig::Counter& counter : chosen->counters) {
        if (!isAffected(counter)) continue;
        change(status.counters[counter.name].value);
        hasChanged = true;
    }
    if (!hasChanged) return;
    SaveAdPrefs();
    RefreshSubConfig();
}

void AdConfigHandler::IncrementCountersForTrigger(std::string_view trigger, int amount) {
    ChangeCounters(
        [&](const AdConfig::Counter& counter) {
            return counter.enabled && std::ranges::find(counter.triggers, trigger) != counter.triggers.end();
        },
        [&](int& value) { value += amount; });
}

void AdConfigHandler::DecrementCountersOnVideoShow() {
    ChangeCounters([](const auto& counter) { return counter.decrementedByRewardedVideo; }, [](int& value) { --value; });
}

void AdConfigHandler::ResetCountersOnEntryShow() {
    ChangeCounters([](const auto& counter) { return counter.resetOnEntryShow; }, [](int& value) { value = 0; });
}

void AdConfigHandler::ResetCountersOnIngameShow() {
    ChangeCounters([](const auto& counter) { return counter.resetOnShow; }, [](int& value) { value = 0; });
    firstGameInterstitialShown = true;
}

int AdConfigHandler::GetThreshold(const AdConfig::Counter& counter) const {
    return firstGameInterstitialShown ? counter.counter : counter.firstCounter;
}
bool AdConfigHandler::IsCounterSatisfied(const AdConfig::Counter& counter) const {
    return !counter.enabled || IsConditionSatisfied(counter.name, counter.comparison, GetThreshold(counter));
}

bool AdConfigHandler::CanShowIngameInterstitial(const std::string& trigger) const {
    if (!chosen || std::ranges::find(chosen->showTriggers, trigger) == chosen->showTriggers.end()) return false;
    return std::ranges::all_of(chosen->counters, [&](const auto& counter) { return IsCounterSatisfied(counter); });
}

std::string AdConfigHandler::GetDebugString() const {
    std::string text = "Config: " + config.id + "\nSession: " + std::to_string(GetCounterValue(starts));
    if (!chosen) return text + "\nNone holds here";
    const AdConfig::CountryGroup& group = *config.FindGroup(locale);
    text += "\nSubconfigs for";
    for (const std::string& country : group.countries) text += " " + country;
    for (const AdConfig::SubConfig& candidate : group.subconfigs) {
        text += std::string("\n -") + (&candidate == chosen ? " [Current]" : "");
        for (const AdConfig::Condition& condition : candidate.requiredCounters)
            text += " " + condition.counterName + condition.condition + std::to_string(condition.value);
    }
    text += std::string("\n -") + (chosen == &group.defaultConfig ? " [Current]" : "") + " Default";
    text += std::string("\nEntry enabled: ") + (chosen->entryEnabled ? "True" : "False");
    text += "\nShow triggers:" + std::string(chosen->showTriggers.empty() ? " None" : "");
    for (const std::string& trigger : chosen->showTriggers) text += " " + trigger;
    Dictionary<std::string, AdCounter> unused = status.counters;
    for (const AdConfig::Counter& counter : chosen->counters) {
        text += "\n" + counter.name + (counter.enabled ? ": " : " (off): ") +
                std::to_string(GetCounterValue(counter.name)) + counter.comparison +
                std::to_string(GetThreshold(counter)) + (IsCounterSatisfied(counter) ? "" : " is False") + ", counts";
        for (const std::string& trigger : counter.triggers) text += " " + trigger;
        unused.Remove(counter.name);
    }
    text += "\nUnused counters:";
    for (const auto& [name, counter] : unused) text += " " + name + " " + std::to_string(counter.value);
    return text;
}

DESCRIBE(AdCounter) { FIELDS(name, value, sessionOnly); }
DESCRIBE(AdCounterStatus) { FIELDS(counters); }

}
