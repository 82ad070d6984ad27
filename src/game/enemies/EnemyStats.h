// What an animal is.
#pragma once

#include "game/content/TypesOfEnemies.h"

#include <string>

namespace game {

enum class EnemyType { Ground, Underwater, Zombie };

struct EnemyStats {
    static constexpr int zombieID = 1;

    int id = 0;  // of its row
    std::string name;
    TypesOfEnemies type = TypesOfEnemies::Prey;
    bool isBoss = false;
    float normalSpeed = 0, actionSpeed = 0;  // walking and running, as its animator counts
    float alertCooldown = 0;                 // seconds that it looks around after an alarm
    float qtePart1SuccsessAngleMod = 0, qtePart2SuccsessRadiusMod = 0, qtePart2DropSpeedMod = 0;

    bool IsTargetEnemy() const;
    bool IsZombie() const { return id == zombieID; }
};

}
