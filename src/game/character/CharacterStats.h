// What the character's perks, camouflages and decals do in play: taken from the saved state when a mission or a match
// begins, and sent to the other players.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/character/RPCPerkStats.h"
#include "game/content/PerkContentData.h"

#include <optional>

namespace game {

// A perk that helps by chance; none in the slots when it isn't available.
struct Stats {
    Stats() = default;
    Stats(const PerkContentData& perk) : available(true), contentData(perk) {}

    bool available = false;
    std::optional<PerkContentData> contentData;

    static constexpr std::string_view streamName = "Character.Stats";
    template<class Visit> void EachMember(Visit visit) {
        visit("available", available);
        visit("contentData", contentData);
    }
};

struct PerkStats {
    // Percent, of all slots together.
    float exterminationBadgesBonus = 0, survivalPointsBonus = 0, earnedGold = 0;
    float pvpRespawnTime = 0, qteBonus = 0;
    Stats instantReload, freezingShot, headshotHunter, multiShot, damageReduction, bleeding, criticalShot;

    static constexpr std::string_view streamName = "Character.PerkStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("exterminationBadgesBonus", exterminationBadgesBonus);
        visit("survivalPointsBonus", survivalPointsBonus);
        visit("earnedGold", earnedGold);
        visit("pvpRespawnTime", pvpRespawnTime);
        visit("qteBonus", qteBonus);
        visit("instantReload", instantReload);
        visit("freezingShot", freezingShot);
        visit("headshotHunter", headshotHunter);
        visit("multiShot", multiShot);
        visit("damageReduction", damageReduction);
        visit("bleeding", bleeding);
        visit("criticalShot", criticalShot);
    }
};

struct CamouflageStats {  // percent
    float damageMult = 0, firerateMult = 0;

    static constexpr std::string_view streamName = "Character.CamouflageStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("damageMult", damageMult);
        visit("firerateMult", firerateMult);
    }
};

struct DecalStats {  // percent
    float gearRating = 0, respawnTime = 0;

    static constexpr std::string_view streamName = "Character.DecalStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("gearRating", gearRating);
        visit("respawnTime", respawnTime);
    }
};

struct CharacterStats {
    PerkStats perkStats;
    int eqRating = 0;  // with the decals' share; the player's health in a match
    CamouflageStats camouflageStats;
    DecalStats decalStats;

    static CharacterStats LoadFromPrefs();
    static const CharacterStats& Calculate();  // of the player, before each mission and match
    static const CharacterStats* InPlay();     // what was calculated last; none before
    void AddPerk(const PerkContentData& perk);

    float GetCamouflageDamageMod() const { return 1 + camouflageStats.damageMult / 100; }
    float GetCamouflageFirerateMod() const { return 1 + camouflageStats.firerateMult / 100; }
    float GetRespawnMod() const {  // the part that falls away
        return (perkStats.pvpRespawnTime + decalStats.respawnTime) / 100;
    }
    float GetQTESpeedPerk() const { return 1 - perkStats.qteBonus / 100; }

    // Each call draws the perk's chance anew; a perk that fires raises onPerkTriggered. Owner and target are players of
    // the match; -1: no target.
    bool ProcInstantReload(int owner, int target) const;
    bool ProcMultiShot(int owner, int target) const;
    bool ProcCriticalHitPerk(int owner, int target) const;
    float ProcHeadshotHunterMultiplier(int owner, int target) const;  // added to 1
    float ApplyPerkDamageReduction(float damage, int owner, int target) const;
    void TryTriggerActivePerks(RPCPerkStatsList& fired, int owner, int target) const;  // those that act on the target

    struct Events {                                                            // global<CharacterStats::Events>()
        SharedEvent<int, int, std::shared_ptr<RPCPerkStats>> onPerkTriggered;  // owner, target
    };

    static constexpr std::string_view streamName = "Character.CharacterStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("perkStats", perkStats);
        visit("eqRating", eqRating);
        visit("camouflageStats", camouflageStats);
        visit("decalStats", decalStats);
    }
};

}
