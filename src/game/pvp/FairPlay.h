// What others tell is held within what the game's own tables allow anybody. A cheat may still claim the best of
// everything, and never miss.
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

// Whether a rifle can have been ready again. After a silence all hits arrive at once, so some may come ahead of time.
class ShotClock {
public:
    explicit ShotClock(int ahead) : ahead(ahead) {}
    bool Fire(double now);

private:
    int ahead;
    double readyAt = 0;
};

}
