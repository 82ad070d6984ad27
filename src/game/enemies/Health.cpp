/*
 * Fills a new animal's life from its kind's number and the mission's bonuses.
 */
#include "game/enemies/Health.h"

#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/weapons/Weapon.h"

namespace game {

void Health::Fill(int ofItsKind) {
    hp = float(ofItsKind);
    if (const GameMissionData* mission = Level::Mission()) {
        hp += float(mission->bonusHP);
        const bool isWeak = Level::Current()->rifle->GetDamage() < float(mission->recommendedDamage);
        if (mission->bonusHPgunDMG > 0 && isWeak) hp += float(mission->bonusHPgunDMG);
    }
    // Taken after both bonuses, as Share() divides by it and must begin at 1.
    maxHP = hp;
}

}
