/*
 * Keeps a fighter's health, his kills in a row and the perks acting on him. Active perks are
 * shared with the listeners of the perk events, who thus see their time run. SetCharacterStats has
 * to come before ResetStats, which fills the health up to the maximum set there.
 */
#include "game/pvp/PlayerStats.h"

#include "game/pvp/GameEvents.h"

namespace game {

void PlayerStats::SetCharacterStats(const CharacterStats& stats) {
    characterStats = stats;
    // At least 1, because HPPercentage divides by it.
    maxHP = std::max(float(stats.eqRating), 1.0f);
}

void PlayerStats::ResetStats() {
    hp = maxHP;
    isAlive = true;
}

void PlayerStats::UpdateHP(float newHP) { hp = std::min(newHP, maxHP); }

bool PlayerStats::ApplyDamage(float amount) {
    // The sign of the amount doesn't matter. Health may fall below 0, and `isAlive` is left to the
    // caller.
    hp -= std::abs(amount);
    return hp <= 0;
}

bool PlayerStats::ReportPvPKill() {
    // Counts 1, 2, 0: the third kill gives true and begins a new row.
    pvpKillStreak = (pvpKillStreak + 1) % streak;
    return pvpKillStreak == 0;
}

void PlayerStats::SetRevengeId(int id) {
    revengeEnemyId = id;
    pvpKillStreak = 0;
}

// Cold doesn't add up; it only lasts longer.
void PlayerStats::AddPerk(int multiId, const RPCPerkStats& perk) {
    const auto same = std::ranges::find(activePerks, perk.type, [](const auto& active) { return active->type; });
    // Whoever sent it, the running one starts again and no event is raised, so listeners don't
    // count it twice.
    if (same != activePerks.end() && perk.type == PerkTypes::FreezingShot) return (*same)->SetTimer();
    const auto& added = activePerks.emplace_back(std::make_shared<RPCPerkStats>(perk));
    added->SetTimer();
    global<GameEvents>().onPerkActivated.Raise(multiId, added);
}

void PlayerStats::RefreshPerk(const RPCPerkStats& perk) {
    for (const auto& active : activePerks)
        if (active->type == perk.type && active->ownerId == perk.ownerId) return active->SetTimer();
}

void PlayerStats::UpdatePerks(int multiId) {
    // A copy, since the loop erases from the list and listeners may change it too.
    const auto standing = activePerks;
    for (const auto& perk : standing)
        if (perk->DecreaseTime(FrameTime())) {
            std::erase(activePerks, perk);
            global<GameEvents>().onPerkEnded.Raise(multiId, perk);
        }
}

void PlayerStats::EndPerks(int multiId) {
    // The list is emptied before the events, so a listener already finds no perks.
    for (const auto& perk : std::exchange(activePerks, {})) {
        perk->timeLeft = 0;
        global<GameEvents>().onPerkEnded.Raise(multiId, perk);
    }
}

}
