// When advertisements may interrupt: a document for each group of countries. The built-in one, assets' "AdConfig.txt",
// names where a newer one may be found. If that comes in time, its `appVersionNoAds` and `maxAdContentRating` hold at
// once; all else does from the next start on.
#pragma once

#include "engine/core/Sequence.h"
#include "engine/core/Type.h"

namespace game {

using namespace engine;

struct AdConfig {
    struct Condition {
        std::string counterName = "new";
        int value = 0;
        std::string condition = ">=";  // between the counter's value and this one
        DESCRIBED(Condition)
    };
    struct Counter {
        bool enabled = true;
        std::string name;
        std::vector<std::string> triggers;  // that increase it
        int firstCounter = 0, counter = 0;  // compared with: until the first interstitial of a run, and from then on
        bool resetOnShow = false, resetOnEntryShow = false, sessionOnly = false;
        std::string comparison = ">=";
        bool decrementedByRewardedVideo = false;
        DESCRIBED(Counter)
    };
    struct SubConfig {
        std::vector<Condition> requiredCounters;
        bool entryEnabled = false;              // an interstitial at the start
        std::vector<std::string> showTriggers;  // at which one may show in the game
        std::vector<Counter> counters;          // that must allow it too
        DESCRIBED(SubConfig)
    };
    struct CountryGroup {
        std::vector<std::string> countries = {"all"};  // "de-DE"
        std::vector<SubConfig> subconfigs;             // the first whose conditions hold
        SubConfig defaultConfig;
        DESCRIBED(CountryGroup)
    };

    std::string id, remoteConfigUrl, maxAdContentRating;
    std::vector<int> appVersionNoAds;       // versions of the game that show none
    int remoteTimeout = 5, snrTimeout = 5;  // seconds that a start waits for the newer one, and for an interstitial
    std::vector<CountryGroup> countryGroups;

    static AdConfig LoadBuiltIn();
    static AdConfig Load();                         // the last one that was downloaded, else the built-in one
    static Sequence Download(std::string address);  // from then on Load gives what was there

    const CountryGroup* FindGroup(std::string_view locale) const;
    std::string GetContentRating() const;  // G, PG, T, MA or none; another text leaves what held before
    DESCRIBED(AdConfig)
};

}
