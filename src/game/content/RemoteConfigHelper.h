// What the makers can change from afar: tested variants, delays, prices. Read once after the start; until then, and
// where a value is faulty, the constructor's values hold.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Sequence.h"
#include "engine/core/Type.h"

#include <string>

namespace game {

using namespace engine;

enum class IAPVersionType { defaultIap = 0, v1 = 1, v2 = 2, v3 = 3 };
ENUM_NAMES(IAPVersionType, defaultIap, v1, v2, v3)

struct RemoteConfigHelper {
    struct SkipExponent {
        float upgrade = 0.5f, silver_crate = 0.5f, gold_crate = 0.5f, platinum_crate = 0.5f, diamond_crate = 0.5f;
        DESCRIBED(SkipExponent)
    };
    struct TierSoftMultiplier {
        float mission_soft_multiplier = 1, weapon_cost_upgrades = 1;
        DESCRIBED(TierSoftMultiplier)
    };
    struct RemoteSoftMultiplier {
        TierSoftMultiplier tier1, tier2, tier3, tier4, tier5;
        TierSoftMultiplier GetMultiplier(int tier) const;  // 1 beyond the tiers
        DESCRIBED(RemoteSoftMultiplier)
    };

    bool summaryDiamondsAnimated = false, topBarDiamondsAnimated = false;
    bool survivalEnabled = false;
    float tutorialBossDelay = 0, tutorialM2Delay = 0, tutorialM2LifeDetectionDelay = 0;  // seconds
    std::string notificationType;                                                        // ends the ids of their texts
    IAPVersionType iapVersion = IAPVersionType::defaultIap;
    SkipExponent skipExponent;  // of waits for crates
    RemoteSoftMultiplier softMultiplier;
    Event<> valuesRead;

    static Sequence Init();  // waits for the service, but not for long

    static IAPVersionType GetIapVersion();
    static float GetSoftMissionMultiplier(int mapGroupID);
    static float GetSoftWeaponMultiplier(int gunTier);
    static int MultiplyWeaponPrice(int price, int gunTier);  // rounded up; a missing price (-1) stays so

private:
    void SetValues();
};

}
