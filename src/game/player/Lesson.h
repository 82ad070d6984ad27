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

    // On the menu's pages.
    MenuOpens,
    MenuOpened,
    MenuGreeted,  // nothing more opens by itself
    MapShown,
    MapRests,  // no loading screen before it
    MapOpened,
    SecondMapShown,
    BossChosen,
    DailyHuntChosen,
    SurvivalBoardAwaited,
    SurvivalBoardShown,
    SurvivalBoardFailed,
    BadgeRewardsShown,  // of an extermination
    BadgeBoardAwaited,
    BadgeBoardShown,
    BadgeBoardFailed,
    SentToArmory,  // for a better rifle
    ArmoryShown,
    ArmoryOpens,
    ShopShown,
    ShopLeft,
    BackPressed,
    BackButtonPressed,  // the same by the top bar, just before

    // Rifles.
    RifleBought,
    PartBought,
    LevelPressed,  // the rifle's own
    LevelOrdered,
    LevelReached,
    LevelArrived,
    LevelSkipped,
    LevelAwaited,  // who was asked to skip it didn't
    AddonsOpened,
    AddonsClosed,
    AddonFitted,

    // Popups and gifts.
    Asked,  // by the popup on top
    GiftTaken,
    CrateOpened,
    CrateEmptied,
    EnergyMissed,  // in the shop
    EnergyGiven,
    EnergyBought,
    CalendarOffered,
    CalendarOpened,
    CalendarEmpty,
    DayClaimed,
    DaySeen,
    CalendarClosed,
    GoalReached,  // its reward can be claimed
    NoGoalReached,
    GoalClaimed,
    GoalsClosed,
    BountyClaimed,
    LevelUpShown,
    PrizeDrawn,
    PrizeDrawnBeforeVideo,  // which brings another one
    VideoWatched,
    LevelUpClosed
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

    // The menu.
    bool hasHunted = true;     // once: its result has been left
    bool leadsToBoss = false;  // the map
    bool offersCalendar = false;
    bool locksCalendar = false;  // until a reward is claimed
    bool sendsToArmory = false;  // before the boss
    bool partsAreFree = false;
    bool locksAddons = false;  // until one is fitted
    bool givesCrate = false;
    bool locksCrate = false;  // it is seen whole
    bool givesEnergy = false;
    bool pointsAtGoal = false;
    bool awaitsBoard = false;     // of survivals: it explains it next
    bool explainsBadges = false;  // of exterminations, once their page is open
    bool pointsAtMap = false;     // the second one
    bool knowsMaps = true;        // and how to get to the next one

    static void Tell(Happened what) { global<Events>().told.Raise(what); }

    struct Events {
        Event<Happened> told;
        Event<> changed;  // something is different now
    };
    bool operator==(const Lesson&) const = default;
};

}
