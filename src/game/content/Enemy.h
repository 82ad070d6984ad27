// The content row of one kind of enemy. Its id differs from its model's when it is a boss.
#pragma once

#include "game/content/TSVData.h"
#include "game/content/TypesOfEnemies.h"

namespace game {

struct StringData;

struct Enemy {
    int id = 0;
    int prefabID = 0;  // of the model
    TypesOfEnemies type = TypesOfEnemies::Prey;
    int hp = 0;
    float normalSpeed = 0, actionSpeed = 0;
    float acceleration = 0;
    float reactionDelay = 0;  // seconds that it looks around after an alarm
    float qtePart1SuccsessAngleMod = 0, qtePart2SuccsessRadiusMod = 0, qtePart2DropSpeedMod = 0;
    float height = -1, length = -1;  // metres, in a boss's description; -1: not told
    Vec3 presentationPosition, presentationRotation, presentationScale;

    void LoadData(const TSVRow& row);

    std::string GetName() const;
    StringData GetInformations() const;  // how big it is
    bool IsPrey() const { return type == TypesOfEnemies::Prey; }
    bool IsHunter() const { return type == TypesOfEnemies::Hunter; }
};

}
