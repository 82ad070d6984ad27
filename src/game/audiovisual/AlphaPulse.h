// Fades a sign out and in for as long as it is switched on: a sprite, or all below a canvas group. It keeps the game's
// time, so it holds still in a pause.
#pragma once

#include "game/Precompiled.h"

namespace game {

class AlphaPulse : public Component {
public:
    void StartAnim();  // its object comes up, then pulses
    void Disable();    // its object fades away; it is switched off at the end

    DESCRIBED(AlphaPulse)

protected:
    void Enabled() override;
    void Frame() override;

private:
    enum class AnimState { FadeIn, FadeInBreak, FadeOut, FadeOutBreak, Disable };
    void ChangeState(AnimState next);
    void SetRendererAlpha(float changed);

    float periodTime = 0.5f, breakTime = 0;  // seconds of a fade, and of the rest after it
    float minAlpha = 0, maxAlpha = 1;
    AnimState state = AnimState::FadeOut;
    float time = 0;              // in this state
    float alpha = 1, start = 1;  // now, and when the state began
};

}
