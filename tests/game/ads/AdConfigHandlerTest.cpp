/*
 * Checks how an advertising configuration is chosen by country and how its counters decide about
 * interstitials. Configurations are read from JSON and handed to an AdConfigHandler by Init(),
 * along with a locale. Counters and the last rating outlive the object that set them, so later
 * handlers and rows build on earlier ones and their order matters.
 */
#include "game/ads/AdConfigHandler.h"

#include "EngineTest.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"

namespace tests {

using namespace game;

class AdConfigHandlerTest : public EngineTest {
protected:
    AdConfigHandlerTest() : EngineTest({"build/assets"}) {}
    static AdConfig Read(const char* json) {
        AdConfig config;
        Restore(config, json);
        return config;
    }
};

TEST_F(AdConfigHandlerTest, TheCountryChoosesByItsWholeNameThenByTheFirstThatFits) {
    const AdConfig config =
        Read(R"({"countryGroups": [{"countries": ["de-DE"]}, {"countries": ["es-BR"]}, {"countries": ["all"]}]})");
    // pt-BR has no entry of its own and takes the group of es-BR, which shares its country; the
    // rest fall through to "all".
    const struct {
        const char* locale;
        std::size_t group;
    } cases[] = {{"de-DE", 0}, {"pt-BR", 1}, {"fr-FR", 2}, {"en", 2}, {"", 2}};
    for (const auto& [locale, group] : cases)
        EXPECT_EQ(config.FindGroup(locale), &config.countryGroups[group]) << locale;
}

TEST_F(AdConfigHandlerTest, ARatingThatNobodyKnowsLeavesTheLastOneInForce) {
    // Each row starts a new configuration, yet an unknown rating gives what the row before left:
    // "X" holds PG after "pg", but nothing after "".
    for (const auto& [told, holds] : {std::pair("pg", "PG"), {"X", "PG"}, {"MA", "MA"}, {"", ""}, {"X", ""}}) {
        AdConfig config;
        config.maxAdContentRating = told;
        EXPECT_EQ(config.GetContentRating(), holds) << told;
    }
}

TEST_F(AdConfigHandlerTest, CountersDecideWhenAnInterstitialMayShow) {
    // While the session counter is below 3 the subconfig applies, which names no triggers and so
    // shows nothing. From the third session on, the default one does.
    const AdConfig config = Read(R"({"countryGroups": [{
        "subconfigs": [{"requiredCounters": [{"counterName": "session", "condition": "<", "value": 3}]}],
        "defaultConfig": {"showTriggers": ["menu"], "counters": [{"name": "plays", "triggers": ["play"],
            "firstCounter": 1, "counter": 2, "resetOnShow": true, "decrementedByRewardedVideo": true},
            {"name": "wins", "enabled": false, "firstCounter": 5, "counter": 5}]}}]})");
    // Counts plays until the menu may show an interstitial; 9 means that it never came.
    const auto playsUntilShown = [](AdConfigHandler& handler) {
        int plays = 0;
        for (; !handler.CanShowIngameInterstitial("menu") && plays < 9; ++plays)
            handler.IncrementCountersForTrigger("play", 1);
        return plays;
    };
    AdConfigHandler first;
    first.Init(config, "en-GB");
    EXPECT_EQ(first.GetCounterValue("session"), 1);
    EXPECT_EQ(playsUntilShown(first), 9) << "none in the first sessions";

    AdConfigHandler later;
    later.Init(config, "en-GB");
    EXPECT_EQ(later.GetCounterValue("session"), 2) << "counted here before";
    AdConfigHandler third;
    third.Init(config, "en-GB");
    EXPECT_FALSE(third.CanShowIngameInterstitial("other"));
    // The first time, one play is enough (firstCounter), and the nine plays of the first session
    // don't count.
    EXPECT_EQ(playsUntilShown(third), 1);
    // Showing sets plays back to 0 and the video takes it to -1. From now on 2 are needed, thus
    // three more plays: 0, 1, 2. The disabled "wins" stays at 0 of 5 without holding anything up.
    third.ResetCountersOnIngameShow();
    third.DecrementCountersOnVideoShow();
    EXPECT_TRUE(third.GetDebugString().ends_with(
        "\n[g][e]plays -1>=2 -> False\n - Triggers: play"
        "\n[g][!e]wins 0>=5 -> False\n - Triggers: \nUnused counters:\n - [g]session 3"));
    EXPECT_EQ(playsUntilShown(third), 3);
}

TEST_F(AdConfigHandlerTest, WhatOnlyVideosCountKeepsTheScopeThatItWasGiven) {
    const AdConfig config = Read(R"({"countryGroups": [{"defaultConfig": {"entryEnabled": true, "counters": [
        {"name": "videos", "enabled": false, "sessionOnly": true, "decrementedByRewardedVideo": true}]}}]})");
    AdConfigHandler handler;
    handler.Init(config, "en-GB");
    handler.DecrementCountersOnVideoShow();
    // The counter goes below zero although it is disabled, and being disabled it doesn't block the
    // entry interstitial.
    EXPECT_EQ(handler.GetCounterValue("videos"), -1);
    EXPECT_TRUE(handler.IsEntryInterstitialEnabled()) << "else nothing would hold any more";
}

TEST_F(AdConfigHandlerTest, WhatCantBeReadGivesWayToTheBuiltIn) {
    // Broken off, of the wrong kind, and well formed but without a group: each is put in place of
    // both the configuration and the counters.
    for (const char* saved : {"{", "[]", "{\"countryGroups\": []}"}) {
        global<Settings>().SetText("AdConfig", saved);
        global<Settings>().SetText("AdM_Counters", saved);
        EXPECT_EQ(AdConfig::Load().id, "built-in") << saved;
        AdConfigHandler handler;
        // No group here fits en-GB, so its entryEnabled must not take effect.
        handler.Init(Read(R"({"countryGroups": [{"countries": ["de-DE"], "defaultConfig": {"entryEnabled": true}}]})"),
                     "en-GB");
        EXPECT_FALSE(handler.IsEntryInterstitialEnabled()) << "the built-in one knows all countries";
        EXPECT_EQ(handler.GetCounterValue("session"), 1);
    }
}

}
