#include "game/level/GameStatusHolder.h"

#include "game/content/ModificatorsManager.h"
#include "game/hunt/GameController.h"
#include "game/hunt/MissionProgressController.h"
#include "game/menu/TemporaryData.h"

#include <algorithm>

template game::GameStatusHolder& engine::global<game::GameStatusHolder>();

namespace game {

namespace {

void EndByTime(bool levelCompleted, PostGameType type) {
    const Ref<GameController> controller = GameController::Instance();
    if (!controller || !controller->TryGoToPostGame(levelCompleted, 1)) return;
    auto& status = global<GameStatusHolder>();
    status.postGameType = type;
    if (!levelCompleted) status.loseReason = LoseReason::TimeEnded;
    if (const auto progress = MissionProgressController::Instance()) progress->WaitForWeaponUnzoomed();
}

}

void GameStatusHolder::SetMissionQTEOccurence(int count) {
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

void GameStatusHolder::Reset() {
    postGameType = PostGameType::Undefined;
    thisMissionQTEResult = 0;
    missionQTEOccurence = 0;
    TemporaryData::ResetIngameLoad();
    levelCompleted = false;
    crystalBulletActive = silentShotActive = false;
    ingameCombatEnabled = spawningDisabled = false;
}

void GameStatusHolder::WinWithTimeEnd() { EndByTime(true, PostGameType::WinTimeEnded); }
void GameStatusHolder::LoseWithTimeEnd() { EndByTime(false, PostGameType::LoseTimeEnded); }

}
