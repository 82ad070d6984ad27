/*
 * Sums up what the player's perks, camouflages and decals do, and draws the chances of the perks
 * that work by luck. Calculate builds the one shared set from the saved state and InPlay hands it
 * out, so a change of slots counts only after the next Calculate. Every perk of chance passes
 * through TryTrigger, which both decides and raises the event. Asking whether a perk fires is
 * therefore an act with effects, not a mere query.
 */
#include "game/character/CharacterStats.h"

#include "engine/core/Random.h"
#include "game/content/PatternContent.h"
#include "game/content/PerkContentData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

struct OwnStats {
    std::optional<CharacterStats> inPlay;
};

bool TryTrigger(const Stats& perk, int owner, int target) {
    const auto& data = perk.contentData;
    // With a chance of 30, a draw of 30 or less fires and 31 doesn't. A perk that isn't in the
    // slots ends here without a draw or an event; after true, contentData is sure to be there, and
    // callers rely on that.
    if (!perk.available || !data || data->procChance < float(RandomWhole(0, 100))) return false;
    global<CharacterStats::Events>().onPerkTriggered.Raise(owner, target, std::make_shared<RPCPerkStats>(*data, owner));
    return true;
}

}

RPCPerkStats::RPCPerkStats(const PerkContentData& perk, int ownerId)
    : ownerId(ownerId), type(perk.type), cat(perk.cat), level(perk.levelId), effect(perk.procEffect),
      duration(perk.procDuration) {}

bool RPCPerkStats::DecreaseTime(float delta) {
    timeLeft -= delta;
    // Listeners also hear the last step, when the time may be below 0: 0.1 left and a delta of
    // 0.25 give -0.15, and the result is true for run out.
    if (onUpdade) onUpdade(timeLeft);
    return timeLeft <= 0;
}

const CharacterStats& CharacterStats::Calculate() { return global<OwnStats>().inPlay.emplace(LoadFromPrefs()); }

// Null until the first Calculate, so callers must check.
const CharacterStats* CharacterStats::InPlay() {
    const auto& own = global<OwnStats>().inPlay;
    return own ? &*own : nullptr;
}

CharacterStats CharacterStats::LoadFromPrefs() {
    CharacterStats stats;
    const CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // A perk counts only if its content is known and its slot is unlocked; for camouflages and
    // decals known content is enough.
    for (const PerkSlotPrefs& slot : character.perks)
        if (const auto* perk = GetPerkContent(slot.category, slot.perkId); perk && slot.Unlocked) stats.AddPerk(*perk);
    for (const CamouflageSlotPrefs& slot : character.camouflageSlots) {
        const auto* content = PvPCamouflageContent::Get(slot.itemId);
        if (!content) continue;
        using enum PvPCamouflageContent::BuffType;
        // Slots add up before the factor is formed: two boosts of 5 make 10, which
        // GetCamouflageDamageMod turns into 1.1.
        if (content->buffType == DmgBoost) stats.camouflageStats.damageMult += float(content->buffAmount);
        if (content->buffType == FireRate) stats.camouflageStats.firerateMult += float(content->buffAmount);
    }
    for (const DecalSlotPrefs& slot : character.decalSlots)
        if (const auto* content = PvPDecalContent::Get(slot.itemId)) {
            // Every buff other than respawn time is counted as gear rating, so a new type would
            // land there unless it is told apart here.
            const bool isRespawn = content->buffType == PvPDecalContent::BuffType::RespawnTime;
            (isRespawn ? stats.decalStats.respawnTime : stats.decalStats.gearRating) += float(content->buffAmount);
        }
    stats.eqRating = PlayerData::Prefs().characterPrefs.GetEquipmentRatingWithDecals();
    return stats;
}

void CharacterStats::AddPerk(const PerkContentData& perk) {
    // Passive perks add their effect, so several slots of one type pile up. A perk of chance is
    // stored whole, which also marks it available, and a later slot of the same type replaces the
    // earlier one instead of adding to it.
    PerkStats& all = perkStats;
    switch (perk.type) {
    case PerkTypes::None: break;
    case PerkTypes::RankedPerk: all.survivalPointsBonus += perk.passiveEffect; break;
    case PerkTypes::TokenPerk: all.exterminationBadgesBonus += perk.passiveEffect; break;
    case PerkTypes::GoldDigger: all.earnedGold += perk.passiveEffect; break;
    case PerkTypes::WakeUp: all.pvpRespawnTime += perk.passiveEffect; break;
    case PerkTypes::TimeWarp: all.qteBonus += perk.passiveEffect; break;
    case PerkTypes::FastHands: all.instantReload = perk; break;
    case PerkTypes::FreezingShot: all.freezingShot = perk; break;
    case PerkTypes::Headhunter: all.headshotHunter = perk; break;
    case PerkTypes::MultiShot: all.multiShot = perk; break;
    case PerkTypes::ToughSkin: all.damageReduction = perk; break;
    case PerkTypes::Hemorrage: all.bleeding = perk; break;
    case PerkTypes::BullsEye: all.criticalShot = perk; break;
    }
}

bool CharacterStats::ProcInstantReload(int owner, int target) const {
    return TryTrigger(perkStats.instantReload, owner, target);
}
bool CharacterStats::ProcMultiShot(int owner, int target) const {
    return TryTrigger(perkStats.multiShot, owner, target);
}
bool CharacterStats::ProcCriticalHitPerk(int owner, int target) const {
    return TryTrigger(perkStats.criticalShot, owner, target);
}

float CharacterStats::ProcHeadshotHunterMultiplier(int owner, int target) const {
    // An effect of 50 gives 0.5, and 0 when the perk doesn't fire. The content is read only after
    // TryTrigger has returned true.
    return TryTrigger(perkStats.headshotHunter, owner, target) ? perkStats.headshotHunter.contentData->procEffect / 100
                                                               : 0;
}

float CharacterStats::ApplyPerkDamageReduction(float damage, int owner, int target) const {
    const Stats& perk = perkStats.damageReduction;
    if (!TryTrigger(perk, owner, target)) return damage;
    // A damage of 200 with an effect of 25 becomes 150. The lower limit keeps an effect above 100
    // from turning damage into healing.
    return std::max((1 - perk.contentData->procEffect / 100) * damage, 0.0f);
}

void CharacterStats::TryTriggerActivePerks(RPCPerkStatsList& fired, int owner, int target) const {
    // Each of the two has its own draw, so one hit can set off both, one or neither. Those that
    // fire are appended; what the list held before stays.
    for (const Stats& perk : {perkStats.bleeding, perkStats.freezingShot})
        if (TryTrigger(perk, owner, target)) fired.perks.emplace_back(*perk.contentData, owner);
}

}
