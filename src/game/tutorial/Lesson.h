// The game tells the first-run lesson what has happened, and knows none of its steps: Lesson::Tell(Happened::ScopeOpened).
// One table says at which step that counts, which step follows, and what is reported of it.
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
};

}
