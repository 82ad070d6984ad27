// What the character's perks, camouflages and decals do in play: taken from the saved state when a mission or a match
// begins, and sent to the other players.
#pragma once

#include "game/character/RPCPerkStats.h"

#include <optional>

namespace game {

// A perk that helps by chance.
struct ChancePerk {
    PerkTypes type = PerkTypes::None;
    PerkCategory cat = PerkCategory::Any;
    int levelId = 0;
    float procChance = 0, procEffect = 0;  // percent
    float procDuration = 0;                // seconds

    static constexpr std::string_view streamName = "ChancePerk";
    template<class Visit> void EachMember(Visit visit) {
        visit("type", type);
        visit("cat", cat);
        visit("levelId", levelId);
        visit("procChance", procChance);
        visit("procEffect", procEffect);
        visit("procDuration", procDuration);
    }
};

struct CharacterStats {
    // Percent, of all slots together.
    float exterminationBadgesBonus = 0, survivalPointsBonus = 0, earnedGold = 0;
    float pvpRespawnTime = 0, qteBonus = 0;
    float damageMult = 0, firerateMult = 0;  // of camouflages
    float respawnTime = 0;                   // of decals
    int eqRating = 0;                        // the player's health in a match
    std::optional<ChancePerk> instantReload, freezingShot, headshotHunter, multiShot, damageReduction, bleeding,
        criticalShot;

    static CharacterStats LoadFromPrefs();
    void AddPerk(const PerkContentData& perk);

    float GetCamouflageDamageMod() const { return 1 + damageMult / 100; }
    float GetCamouflageFirerateMod() const { return 1 + firerateMult / 100; }
    float GetRespawnMod() const { return (pvpRespawnTime + respawnTime) / 100; }  // the part that falls away
    float GetQTESpeedPerk() const { return 1 - qteBonus / 100; }

    // Each draws its chance anew, and tells GameEvents when it has fired. Owner and target are players of the match;
    // -1: no target.
    bool ProcInstantReload(int owner, int target) const;
    bool ProcMultiShot(int owner, int target) const;
    bool ProcCriticalHitPerk(int owner, int target) const;
    float ProcHeadshotHunterMultiplier(int owner, int target) const;  // added to 1
    float ApplyPerkDamageReduction(float damage, int owner, int target) const;
    void TryTriggerActivePerks(RPCPerkStatsList& fired, int owner, int target) const;  // those that act on the target

    static constexpr std::string_view streamName = "CharacterStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("exterminationBadgesBonus", exterminationBadgesBonus);
        visit("survivalPointsBonus", survivalPointsBonus);
        visit("earnedGold", earnedGold);
        visit("pvpRespawnTime", pvpRespawnTime);
        visit("qteBonus", qteBonus);
        visit("damageMult", damageMult);
        visit("firerateMult", firerateMult);
        visit("respawnTime", respawnTime);
        visit("eqRating", eqRating);
        visit("instantReload", instantReload);
        visit("freezingShot", freezingShot);
        visit("headshotHunter", headshotHunter);
        visit("multiShot", multiShot);
        visit("damageReduction", damageReduction);
        visit("bleeding", bleeding);
        visit("criticalShot", criticalShot);
    }
};

}
