/*
 * Fetches remote values at the start and copies them into the global RemoteConfigHelper, from
 * which the static getters answer. Init hands the defaults to the service, fetches if there is a
 * network, and then has SetValues parse everything. valuesRead is raised last, so listeners see
 * the complete set. Getters called earlier return the initial values of the members.
 */
#include "game/content/RemoteConfigHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Fields.h"
#include "engine/core/Log.h"
#include "engine/program/Device.h"
#include "game/content/TSVData.h"
#include "game/foundation/GlobalHelper.h"
#include "online/config/RemoteConfig.h"

#include <stdexcept>

namespace game {

DESCRIBE(RemoteConfigHelper::SkipExponent) { FIELDS(upgrade, silver_crate, gold_crate, platinum_crate, diamond_crate); }
DESCRIBE(RemoteConfigHelper::TierSoftMultiplier) { FIELDS(mission_soft_multiplier, weapon_cost_upgrades); }
DESCRIBE(RemoteConfigHelper::RemoteSoftMultiplier) { FIELDS(tier1, tier2, tier3, tier4, tier5); }

namespace {

const online::RemoteConfig::Values defaults = {
    {"SummaryDiamondsAnimated", "true"},
    {"TopBarDiamondsAnimated", "true"},
    {"SurvivalEnable", "true"},
    {"NotificationTexts", "1"},
    {"ExterminationSurvivalLeaderboardsRewards", ""},
    {"TutorialM2Delay", "5"},
    {"TutorialBossDelay", "5"},
    {"TutorialM2LifeDetectionDelay", "7"},
    {"IAP_Bundle_Version", "default"},
};

// Tries the remote text first, then the default of the same key; if neither parses, value is left
// as it was. Each key passed here needs an entry in defaults, since the result of Find is
// dereferenced unchecked.
template<class T> void Read(const std::string& key, T& value) {
    T read{};
    const std::string text = global<online::RemoteConfig>().Get(key);
    if (!ParseCell(text, read) && !ParseCell(*defaults.Find(key), read)) return;
    value = std::move(read);
}

template<class T> void ReadRecord(const std::string& key, T& record) {
    const std::string text = global<online::RemoteConfig>().Get(key);
    // Parsing goes into a fresh record, so an error halfway cannot leave the target with a mix of
    // old and new numbers. An empty text is no error: the record then gets the initial values of
    // its type.
    T read;
    try {
        Reader reader(Reader::Saved);
        if (!text.empty()) reader.ReadFields(T::StaticType(), &read, ParseJson(text));
        reader.ThrowProblems();  // one faulty number, and none of them counts
        record = read;
    } catch (const std::exception& error) {
        global<Log>().Write("remote value '" + key + "': " + error.what());
    }
}

}

Sequence RemoteConfigHelper::Init() {
    constexpr double keepsFor = 12 * 60 * 60, longestWait = 5;
    auto& service = global<online::RemoteConfig>();
    service.SetDefaults(defaults);
    if (global<Device>().network != Device::Network::None) {
        service.Fetch(keepsFor);
        // Adds up frame times until the fetch is done or the limit of 5 is reached, so a slow
        // service cannot hold up the start for good. Activate follows in both cases.
        for (double waited = 0; !service.IsFetched() && waited < longestWait; waited += FrameTime())
            co_await NextFrame();
        service.Activate();
    }
    // Runs without a network too; otherwise the defaults would not reach the fields and valuesRead
    // would not be raised.
    global<RemoteConfigHelper>().SetValues();
}

void RemoteConfigHelper::SetValues() {
    ReadRecord("SoftMultiplier", softMultiplier);
    ReadRecord("SkipWaitExponent", skipExponent);
    Read("SummaryDiamondsAnimated", summaryDiamondsAnimated);
    Read("TopBarDiamondsAnimated", topBarDiamondsAnimated);
    Read("SurvivalEnable", survivalEnabled);
    Read("NotificationTexts", notificationType);
    Read("TutorialBossDelay", tutorialBossDelay);
    Read("TutorialM2Delay", tutorialM2Delay);
    Read("TutorialM2LifeDetectionDelay", tutorialM2LifeDetectionDelay);
    // Reset first, so that a text matching none of the three names, such as "default", ends as
    // defaultIap.
    iapVersion = IAPVersionType::defaultIap;
    const std::string version = global<online::RemoteConfig>().Get("IAP_Bundle_Version");
    for (const auto known : {IAPVersionType::v1, IAPVersionType::v2, IAPVersionType::v3})
        if (version == NameOf(known)) iapVersion = known;
    valuesRead.Raise();
}

// A tier outside 1 to 5 gets a fresh pair of multipliers, both 1, which leaves amounts unchanged.
RemoteConfigHelper::TierSoftMultiplier RemoteConfigHelper::RemoteSoftMultiplier::GetMultiplier(int tier) const {
    switch (tier) {
    case 1: return tier1;
    case 2: return tier2;
    case 3: return tier3;
    case 4: return tier4;
    case 5: return tier5;
    default: return {};
    }
}

IAPVersionType RemoteConfigHelper::GetIapVersion() { return global<RemoteConfigHelper>().iapVersion; }

float RemoteConfigHelper::GetSoftMissionMultiplier(int mapGroupID) {
    return global<RemoteConfigHelper>().softMultiplier.GetMultiplier(mapGroupID).mission_soft_multiplier;
}

float RemoteConfigHelper::GetSoftWeaponMultiplier(int gunTier) {
    return global<RemoteConfigHelper>().softMultiplier.GetMultiplier(gunTier).weapon_cost_upgrades;
}

// A negative price is a mark and not an amount: doubling -1 would give -2, which no longer reads
// as missing.
int RemoteConfigHelper::MultiplyWeaponPrice(int price, int gunTier) {
    return price < 0 ? price : GlobalHelper::Multiply(price, GetSoftWeaponMultiplier(gunTier));
}

}
