// The health of a match's fighter, the perks that act on him, and what he owes the others.
#pragma once

#include "game/character/CharacterStats.h"

namespace game {

class PlayerStats {
public:
    CharacterStats characterStats;
    float maxHP = 1, hp = 0;
    bool isAlive = false;
    int revengeEnemyId = -1;  // who took him down last; -1: nobody to pay back

    void SetCharacterStats(const CharacterStats& stats);  // his rating is the most that he can take
    void ResetStats();
    void UpdateHP(float newHP);      // as his own machine has it
    bool ApplyDamage(float amount);  // true when it kills
    float HPPercentage() const { return std::clamp(hp / maxHP, 0.0f, 1.0f); }

    static constexpr int streak = 3;  // kills in a row
    bool ReportPvPKill();             // true for the last of them
    void SetRevengeId(int id);        // he was taken down

    void AddPerk(int multiId, const RPCPerkStats& perk);
    void RefreshPerk(const RPCPerkStats& perk);  // of the same owner: begins anew
    void UpdatePerks(int multiId);
    void EndPerks(int multiId);

private:
    int pvpKillStreak = 0;
    std::vector<std::shared_ptr<RPCPerkStats>> activePerks;
};

}
