/*
 * Reads one kind of enemy from its row and builds its texts. Both texts come from StringManager,
 * under keys chosen by the enemy's id or by which of its measures are known.
 */
#include "game/content/Enemy.h"

#include "game/content/StringManager.h"

namespace game {

void Enemy::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"prefab_id", prefabID},
              {"type", type},
              {"hp", hp},
              {"speed_1", normalSpeed},
              {"speed_2", actionSpeed},
              {"acceleration", acceleration},
              {"reaction_time", reactionDelay},
              {"QTEAngleMod", qtePart1SuccsessAngleMod},
              {"QTERadiusMod", qtePart2SuccsessRadiusMod},
              {"QTEDropSpeedMod", qtePart2DropSpeedMod},
              {"height", height},
              {"length", length},
              {"presentation_position", presentationPosition},
              {"presentation_rotation", presentationRotation},
              {"presentation_scale", presentationScale}});
}

// The key uses id and not prefabID, so a boss that shares a model can have its own name: id 12
// gives "enemyName_12".
std::string Enemy::GetName() const { return StringManager::Get("enemyName_" + std::to_string(id)); }

StringData Enemy::GetInformations() const {
    // Comparing floats with == holds here because -1 is the exact default. The order of values in
    // the last case, height before length, is the order in which the text receives them.
    if (height == -1) return StringManager::GetData("missionBossDescription_length", {length});
    if (length == -1) return StringManager::GetData("missionBossDescription_height", {height});
    return StringManager::GetData("missionBossDescription", {height, length});
}

}
