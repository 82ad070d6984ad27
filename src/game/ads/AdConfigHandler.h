// Chooses the configuration for this player's country and history, and keeps the counters that decide about
// interstitials.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/ads/AdConfig.h"

namespace game {

struct AdCounter {
    std::string name;
    int value = 0;
    bool sessionOnly = false;  // begins anew with each start
    DESCRIBED(AdCounter)
};

struct AdCounterStatus {
    Dictionary<std::string, AdCounter> counters;
    DESCRIBED(AdCounterStatus)
};

class AdConfigHandler {
public:
    void Init(AdConfig newConfig, std::string locale);  // counts this start

    int GetCounterValue(const std::string& name) const;  // 0 for an unknown one
    void IncrementCountersForTrigger(std::string_view trigger, int amount);
    void DecrementCountersOnVideoShow();
    void ResetCountersOnEntryShow();
    void ResetCountersOnIngameShow();

    bool IsEntryInterstitialEnabled() const { return chosen && chosen->entryEnabled; }
    bool CanShowIngameInterstitial(const std::string& trigger) const;
    const AdConfig& GetConfig() const { return config; }
    std::string GetDebugString() const;  // what holds for this player, and which counters still keep one back

private:
    std::string GetCounterDebugString(const AdConfig::Counter& counter) const;
    void RefreshSubConfig();
    const AdConfig::SubConfig* Choose(const AdConfig::CountryGroup& group) const;
    bool IsConditionSatisfied(const std::string& counter, const std::string& condition, int value) const;
    bool FitsCounters(const AdConfig::SubConfig& candidate) const;
    bool IsCounterSatisfied(const AdConfig::Counter& counter) const;
    int GetThreshold(const AdConfig::Counter& counter) const;
    template<class Affected, class Change> void ChangeCounters(Affected isAffected, Change change);
    void LoadAdPrefs();
    void SaveAdPrefs() const;

    AdConfig config;
    std::string locale;
    const AdConfig::SubConfig* chosen = nullptr;  // of the config
    AdCounterStatus status;
    bool firstGameInterstitialShown = false;  // in this run
};

}
