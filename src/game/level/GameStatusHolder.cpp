/*
 * Changes the shared state of a level: the penalty count, the silent shot buff and the reset
 * before a new run.
 */
#include "game/level/GameStatusHolder.h"

#include "game/content/ModificatorsManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/TemporaryData.h"

#include <algorithm>

template game::GameStatusHolder& engine::global<game::GameStatusHolder>();

namespace game {

void GameStatusHolder::SetMissionQTEOccurence(int count) {
    // With a maximum of 3, a count of 5 becomes 3. The inner max keeps the upper bound from
    // falling below 0, which clamp requires.
    missionQTEOccurence = std::clamp(count, 0, std::max(0, ModificatorsManager::GetInt("QTEMaxPenalties")));
}

void GameStatusHolder::UseSilentShotBuff() {
    GameStatusHolder& status = global<GameStatusHolder>();
    status.silentShotActive = status.crystalBulletActive = true;
}
void GameStatusHolder::DisableSilentShotBuff() {
    GameStatusHolder& status = global<GameStatusHolder>();
    status.silentShotActive = status.crystalBulletActive = false;
}

// Leaves gameStatus, loseReason and saveProgress alone; whoever changes the stage sets those.
void GameStatusHolder::Reset() {
    postGameType = PostGameType::Undefined;
    thisMissionQTEResult = 0;
    missionQTEOccurence = 0;
    TemporaryData::ResetIngameLoad();
    levelCompleted = false;
    crystalBulletActive = silentShotActive = false;
    ingameCombatEnabled = spawningDisabled = false;
}

}
