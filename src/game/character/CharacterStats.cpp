#include "game/character/CharacterStats.h"

#include "engine/core/Random.h"
#include "game/character/PatternContent.h"
#include "game/character/PerkContentData.h"
#include "game/foundation/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

bool TryTrigger(const std::optional<ChancePerk>& perk, int owner, int target) {
    if (!perk || perk->procChance < float(RandomWhole(0, 100))) return false;
    global<GameEvents>().onPerkTriggered.Raise(owner, target, std::make_shared<RPCPerkStats>(*perk, owner));
    return true;
}

}

RPCPerkStats::RPCPerkStats(const ChancePerk& perk, int ownerId)
    : ownerId(ownerId), type(perk.type), cat(perk.cat), level(perk.levelId), effect(perk.procEffect),
      duration(perk.procDuration) {}

bool RPCPerkStats::DecreaseTime(float delta) {
    timeLeft -= delta;
    if (onUpdade) onUpdade(timeLeft);
    return timeLeft <= 0;
}

CharacterStats CharacterStats::LoadFromPrefs() {
    CharacterStats stats;
    const CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    for (const PerkSlotPrefs& slot : character.perks)
        if (const auto* perk = GetPerkContent(slot.category, slot.perkId); perk && slot.Unlocked) stats.AddPerk(*perk);
    for (const CamouflageSlotPrefs& slot : character.camouflageSlots) {
        const auto* content = PvPCamouflageContent::Get(slot.itemId);
        if (!content) continue;
        using enum PvPCamouflageContent::BuffType;
        if (content->buffType == DmgBoost) stats.damageMult += float(content->buffAmount);
        if (content->buffType == FireRate) stats.firerateMult += float(content->buffAmount);
    }
    for (const DecalSlotPrefs& slot : character.decalSlots)
        if (const auto* content = PvPDecalContent::Get(slot.itemId);
            content && content->buffType == PvPDecalContent::BuffType::RespawnTime)
            stats.respawnTime += float(content->buffAmount);
    stats.eqRating = PlayerData::GetEquipmentRatingWithDecals();
    return stats;
}

void CharacterStats::AddPerk(const PerkContentData& perk) {
    const ChancePerk byChance{perk.type, perk.cat, perk.levelId, perk.procChance, perk.procEffect, perk.procDuration};
    switch (perk.type) {
    case PerkTypes::None: break;
    case PerkTypes::RankedPerk: survivalPointsBonus += perk.passiveEffect; break;
    case PerkTypes::TokenPerk: exterminationBadgesBonus += perk.passiveEffect; break;
    case PerkTypes::GoldDigger: earnedGold += perk.passiveEffect; break;
    case PerkTypes::WakeUp: pvpRespawnTime += perk.passiveEffect; break;
    case PerkTypes::TimeWarp: qteBonus += perk.passiveEffect; break;
    case PerkTypes::FastHands: instantReload = byChance; break;
    case PerkTypes::FreezingShot: freezingShot = byChance; break;
    case PerkTypes::Headhunter: headshotHunter = byChance; break;
    case PerkTypes::MultiShot: multiShot = byChance; break;
    case PerkTypes::ToughSkin: damageReduction = byChance; break;
    case PerkTypes::Hemorrage: bleeding = byChance; break;
    case PerkTypes::BullsEye: criticalShot = byChance; break;
    }
}

bool CharacterStats::ProcInstantReload(int owner, int target) const { return TryTrigger(instantReload, owner, target); }
bool CharacterStats::ProcMultiShot(int owner, int target) const { return TryTrigger(multiShot, owner, target); }
bool CharacterStats::ProcCriticalHitPerk(int owner, int target) const {
    return TryTrigger(criticalShot, owner, target);
}

float CharacterStats::ProcHeadshotHunterMultiplier(int owner, int target) const {
    return TryTrigger(headshotHunter, owner, target) ? headshotHunter->procEffect / 100 : 0;
}

float CharacterStats::ApplyPerkDamageReduction(float damage, int owner, int target) const {
    if (!TryTrigger(damageReduction, owner, target)) return damage;
    return std::max((1 - damageReduction->procEffect / 100) * damage, 0.0f);
}

void CharacterStats::TryTriggerActivePerks(RPCPerkStatsList& fired, int owner, int target) const {
    for (const auto& perk : {bleeding, freezingShot})
        if (TryTrigger(perk, owner, target)) fired.perks.emplace_back(*perk, owner);
}

}
