// How the running level stands, and how the last one ended: global<GameStatusHolder>().levelCompleted.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Type.h"

namespace game {

using namespace engine;

enum class PostGameType {
    Undefined,
    KillCam,
    CloseWinCam,
    QTEDeath,
    LoseTimeEnded,
    WinTimeEnded,
    EscapeLose,
    QTEWin,
    UserEnd
};

enum class LoseReason { NotDefined, KilledByPredator, PreysEscaped, WrongShoots, UserCancel, TimeEnded };
ENUM_NAMES(LoseReason, NotDefined, KilledByPredator, PreysEscaped, WrongShoots, UserCancel, TimeEnded)

struct GameStatusHolder {
    PostGameType postGameType = PostGameType::Undefined;
    LoseReason loseReason = LoseReason::NotDefined;
    bool levelCompleted = false;
    bool saveProgress = false;         // kills and bonuses survive the next reset
    bool ingameCombatEnabled = false;  // the first shot has been heard
    bool spawningDisabled = false;     // by a stun grenade
    bool crystalBulletActive = false, silentShotActive = false;
    int thisMissionQTEResult = 0;  // 1 won, -1 lost, 0 none

    int GetMissionQTEOccurence() const { return missionQTEOccurence; }
    void SetMissionQTEOccurence(int count);  // 0 to the tuning value "QTEMaxPenalties"

    static void UseSilentShotBuff();      // the next shot is silent and hits harder
    static void DisableSilentShotBuff();  // it was fired

    void Reset();  // at every start and restart of a level

private:
    int missionQTEOccurence = 0;
};

}

extern template game::GameStatusHolder& engine::global<game::GameStatusHolder>();
