// Fades a sign out and in for as long as it is switched on, or once: a sprite, a label, a mesh whose material is
// see-through, or all below a canvas group. It keeps the game's time, so it holds still in a pause.
#pragma once

#include "engine/core/Curve.h"
#include "game/Precompiled.h"

namespace game {

class AlphaPulse : public Component {
public:
    Callback<> onVisible, onInvisible;  // once it stands, or is gone

    void StartAnim();                    // its object comes up, then pulses: anew each time
    void Disable();                      // its object fades away; it is switched off at the end
    void ForceFadeIn() { StartAnim(); }  // from how it is seen now
    void ForceFadeOut() { ChangeState(AnimState::FadeOut); }
    // Without pulses it comes up once and stays, or goes again. An alpha of -1 stays as it is.
    void SetParams(bool pulses, bool returns, float period, float rest, float lowest = -1, float highest = -1);

    DESCRIBED(AlphaPulse)

protected:
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    enum class AnimState { FadeIn, FadeInBreak, FadeOut, FadeOutBreak, Disable, Visible, Invisible };
    void ChangeState(AnimState next);
    AnimState NextState() const;
    float GetRendererAlpha() const;
    void SetRendererAlpha(float alpha);

    float periodTime = 0.5f, breakTime = 0;  // seconds of a fade, and of the rest after it
    float minAlpha = 0, maxAlpha = 1;
    bool pulseEnabled = true, returnsToStartValue = false;
    bool startOnEnable = true;
    Curve fadeInCurve, fadeOutCurve;  // slow at both ends when left out
    AnimState state = AnimState::FadeOut;
    float time = 0;   // in this state
    float start = 1;  // its alpha when the state began
};

}
