// What others tell is held within what the game's own tables allow anybody: what somebody owns is known to his own
// machine alone. So a cheat may still claim the best of everything, and never miss: what would stop him would also stop
// an honest player with the best rifle and a steady hand.
#pragma once

#include "game/character/CharacterStats.h"

namespace game {

struct FairPlay {
    static std::string NameOf(const std::string& told);    // short, without markup, of letters that can be drawn
    static std::string RegionOf(const std::string& told);  // two letters; none when it is something else
    static CharacterStats EffectsOf(const CharacterStats& told);
    static float WeakestHeadShot();
    static float StrongestHit(const CharacterStats& effects);  // of one bullet

    static constexpr int mostTrophies = 999'999;
};

// Whether it can have happened again so soon: for a shot, that the fastest rifle was ready. After a silence all is heard
// of at once, so some may come ahead of time.
class FairClock {
public:
    explicit FairClock(int ahead, double seconds = 0.85) : ahead(ahead), seconds(seconds) {}
    bool Allows(double now);

private:
    int ahead;
    double seconds, readyAt = 0;
};

}
