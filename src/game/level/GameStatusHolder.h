// The status of the running level, for the whole game: global<GameStatusHolder>().gameStatus.
#pragma once

#include "engine/core/Global.h"
#include "game/level/GameStatus.h"

namespace game {

using namespace engine;

struct GameStatusHolder {
    GameplayType gameplayType = GameplayType::Campaign;
    GameStatus gameStatus = GameStatus::MainLoader;  // in a level GameController::Enter sets it
    PostGameType postGameType = PostGameType::Undefined;
    LoseReason loseReason = LoseReason::NotDefined;
    bool levelCompleted = false;
    bool saveProgress = false;         // kills and bonuses survive the next reset
    bool ingameCombatEnabled = false;  // the first shot has been heard
    bool spawningDisabled = false;     // by a stun grenade
    bool crystalBulletActive = false, silentShotActive = false;
    int thisMissionQTEResult = 0;  // 1 won, -1 lost, 0 none

    static bool IsCampaign() { return global<GameStatusHolder>().gameplayType == GameplayType::Campaign; }

    int GetMissionQTEOccurence() const { return missionQTEOccurence; }
    void SetMissionQTEOccurence(int count);  // 0 to the tuning value "QTEMaxPenalties"

    static void UseSilentShotBuff();      // the next shot is silent and hits harder
    static void DisableSilentShotBuff();  // it was fired

    void Reset();  // at every start and restart of a level

    // The clock has run out. Nothing changes when play had already ended.
    static void WinWithTimeEnd();
    static void LoseWithTimeEnd();

private:
    int missionQTEOccurence = 0;
};

}

extern template game::GameStatusHolder& engine::global<game::GameStatusHolder>();
