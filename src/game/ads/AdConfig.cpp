/*
 * Reads the advertisement rules from JSON and finds the group of countries that fits a locale. The
 * asset, the settings and the web all feed TryRead, which logs a failure and leaves its target as
 * it was. Download only puts its result into the settings, so a config in use stays the same until
 * someone calls Load again.
 */
#include "game/ads/AdConfig.h"

#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "engine/web/Web.h"

namespace game {

namespace {

constexpr const char* savedKey = "AdConfig";

// Whole or not at all: a threshold that can't be read would count as 0.
bool TryRead(const std::string& text, AdConfig& config) {
    try {
        AdConfig read;
        Reader reader(Reader::Saved);
        ReadValue(read, ParseJson(text), reader);
        reader.ThrowProblems();
        // Compared as saved text, a document that leaves each field at its default counts as a
        // failure, so Load falls back on the built-in one and Download stores nothing.
        if (Save(read) == Save(AdConfig())) throw std::runtime_error("it tells nothing");
        config = std::move(read);
        return true;
    } catch (const std::exception& error) {
        global<Log>().Write("advertisements' configuration: " + std::string(error.what()));
        return false;
    }
}

}

AdConfig AdConfig::LoadBuiltIn() {
    AdConfig config;
    // When this fails, the config keeps its defaults and has no country groups, so FindGroup gives
    // nullptr.
    TryRead(global<Assets>().Read("AdConfig.txt").value_or(""), config);
    return config;
}

AdConfig AdConfig::Load() {
    AdConfig config;
    const std::string saved = global<Settings>().GetText(savedKey);
    return !saved.empty() && TryRead(saved, config) ? config : LoadBuiltIn();
}

Sequence AdConfig::Download(std::string address) {
    const WebAnswer answer = co_await Ask({.address = address});
    AdConfig fresh;
    if (!answer.IsGood() || !TryRead(answer.body, fresh)) co_return;
    if (fresh.remoteConfigUrl.empty()) fresh.remoteConfigUrl = address;  // or no newer one would ever be found
    global<Settings>().SetText(savedKey, Save(fresh));
}

// By the whole locale, then by its country or for all, whichever comes first.
const AdConfig::CountryGroup* AdConfig::FindGroup(std::string_view locale) const {
    const auto find = [&](const auto& isIt) -> const CountryGroup* {
        for (const CountryGroup& group : countryGroups)
            if (std::ranges::any_of(group.countries, isIt)) return &group;
        return nullptr;
    };
    const bool isWhole = locale.size() == 5 && locale[2] == '-';
    if (isWhole)
        if (const CountryGroup* own = find([&](const std::string& country) { return country == locale; })) return own;
    // From "de-DE" this takes "-DE", so a group that lists "fr-DE" fits too. A locale of another
    // form, such as "de", looks for "all" instead.
    const std::string_view region = isWhole ? locale.substr(2) : "all";
    return find([&](const std::string& country) { return country == "all" || country.ends_with(region); });
}

std::string AdConfig::GetContentRating() const {
    constexpr const char* heldKey = "adContentFiltering";
    // Case doesn't count: "pg" is kept as "PG". An empty text is a known one and clears what was
    // held, whereas "X" matches nothing, writes nothing and gets the earlier rating back.
    for (const std::string known : {"", "G", "PG", "T", "MA"})
        if (std::ranges::equal(known, maxAdContentRating, {}, {}, [](unsigned char c) { return std::toupper(c); }))
            global<Settings>().SetText(heldKey, known);
    return global<Settings>().GetText(heldKey);
}

DESCRIBE(AdConfig::Condition) { FIELDS(counterName, value, condition); }
DESCRIBE(AdConfig::Counter) {
    FIELDS(enabled, name, triggers, firstCounter, counter, resetOnShow, resetOnEntryShow, sessionOnly, comparison,
           decrementedByRewardedVideo);
}
DESCRIBE(AdConfig::SubConfig) { FIELDS(requiredCounters, entryEnabled, showTriggers, counters); }
DESCRIBE(AdConfig::CountryGroup) { FIELDS(countries, subconfigs, defaultConfig); }
DESCRIBE(AdConfig) {
    FIELDS(id, remoteConfigUrl, appVersionNoAds, maxAdContentRating, remoteTimeout, snrTimeout, countryGroups);
}

}
