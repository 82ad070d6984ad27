// What others have to know of the lessons, which stand far above them in `tutorial`: they tell what has happened, and
// ask what is different meanwhile. Which steps there are, only `tutorial` knows.
//
//     Lesson::Tell(Happened::ScopeOpened);
//     if (global<Lesson>().locksScope) return;
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "game/player/TutorialStep.h"

namespace game {

using namespace engine;

enum class Happened {
    // On the way into a hunt.
    HuntOrdered,
    HuntPrepared,  // it can begin
    HuntFailed,    // to load
    HuntEntered,   // by its button
    HuntBegan,
    MatchBegan,
    ControlGiven,

    // In it.
    ScopeOpened,
    ScopeLeft,
    ScopeClosed,  // also after a shot
    KnobTurned,   // the zoom's
    SeenByHeat,
    HeatRanOut,
    Shot,
    FightBegan,
    Attacked,  // and can win the fight
    ItemPressed,
    ItemUsed,
    RechargerUsed,

    // After it.
    HuntDecided,
    ResultShown,
    HuntOver,
    ResultLeft,

    // In the menu.
    MapShown,
    ArmoryShown,
    ShopShown,
    BossChosen,
    SentToArmory,  // for a better rifle
    RifleBought,
    PartBought,
    LevelPressed,  // the rifle's own
    LevelOrdered,
    LevelReached,
    GiftTaken,
    CrateOpened,
    CrateEmptied,
    CalendarClosed
};

// What is different while a lesson lasts. Without any, all is as after the last one.
struct Lesson {
    bool isOver = true;                                     // the first-run lesson
    TutorialStep reached = TutorialStep::TutorialFinished;  // by it: scenes name the step with which something appears

    // Hunts.
    bool isFirstHunt = false;   // with a rifle of its own, a steady hand, and an animal that finds the player
    bool explainsHunt = false;  // while it loads
    bool knowsFight = true;     // before, a hunter comes as soon as it is startled
    bool teachesFight = false;  // which can't be lost
    bool animalsRoam = true;    // else they stay where they are
    bool animalsStand = false;  // in mid-stride
    bool locksScope = false;
    bool needsScope = false;  // though time stands still
    bool locksZoom = false;
    bool zoomsOnlyIn = false, zoomsOnlyOut = false;
    bool locksRifle = false;
    bool locksWayOut = false;  // of the hunt

    static void Tell(Happened what) { global<Events>().told.Raise(what); }

    struct Events {
        Event<Happened> told;
        Event<> changed;  // what is different, or the first-run lesson's step is told again
    };
    bool operator==(const Lesson&) const = default;
};

}
