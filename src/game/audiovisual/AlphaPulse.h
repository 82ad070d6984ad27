// Fades a sign out and in for as long as it is switched on: a sprite, or all below a canvas group. It keeps the game's
// time, so it holds still in a pause.
#pragma once

#include "game/Precompiled.h"

namespace game {

class AlphaPulse : public Component {
protected:
    void Enabled() override { time = 0; }
    void Frame() override;

private:
    void SetRendererAlpha(float alpha);

    float periodTime = 0.5f, breakTime = 0;  // seconds of a fade, and of the rest after it
    float minAlpha = 0, maxAlpha = 1;
    float time = 0;
    DESCRIBED(AlphaPulse)
};

}
