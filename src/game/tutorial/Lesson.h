// The game tells the first-run lesson what has happened, and knows none of its steps:
// Lesson::Tell(Happened::ScopeOpened). One table says at which step that counts, which step follows, and what is
// reported of it.
#pragma once

namespace game {

enum class Happened {
    MapShown,
    ArmoryShown,
    ShopShown,
    HuntOrdered,
    HuntPrepared,  // it can begin
    HuntEntered,   // by its button
    HuntBegan,
    ControlGiven,
    ScopeOpened,
    ScopeLeft,
    KnobTurned,  // the zoom's
    SeenByHeat,
    Shot,
    Attacked,  // and can win the fight
    BossHuntOver,
    ResultLeft,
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

struct Lesson {
    static bool Tell(Happened what);  // whether it counted at the present step

    // What it gives and forbids meanwhile.
    static bool IsFirstHunt();   // with a rifle of its own, a steady hand, and an animal that finds the player
    static bool KnowsFight();    // before, a hunter comes as soon as it is startled
    static bool AnimalsRoam();   // else they stay where they are
    static bool AnimalsStand();  // in mid-stride
    static bool LocksScope();
    static bool NeedsScope();  // though time stands still
    static bool LocksZoom();
    static float LimitZoom(float change);  // only in, or only out
    static bool LocksRifle();
    static bool LocksWayOut();  // of the hunt
    static bool IsHuntLost();   // the second one: the boss comes all the same, and it can be tried again
};

}
