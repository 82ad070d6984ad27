// The arrow that floats over a target when it enters play, blinks after a while and fades. When the target has been
// out of sight for some seconds, also behind a thing, it comes back. Over one that comes for the player it stays, red
// and large, and over one that will soon have escaped it blinks in red.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Object.h"

namespace engine {
class Camera;
class SpriteRenderer;
}

namespace game {

using namespace engine;

class AlphaPulse;

class ArrowPointer : public Component {
public:
    void SetupArrow(const Ref<Object>& newTarget);      // over which it stands
    void StartTimer();                                  // for as long as the mission says
    void HideArrow() { isHidden = true; }               // it fades, and doesn't come back
    void SetStaying(bool stays) { isStaying = stays; }  // it comes for the player
    void SetReplaced(bool is) { isReplaced = is; }      // by an arrow on the display
    void SetLeaving(bool isSoon) { isLeaving = isSoon; }
    bool IsLeaving() const { return isLeaving; }
    Colour GetColour() const;
    bool IsShown() const { return Owner().IsActive() && !isHidden && timeElapsed <= baseTime + blinkTime; }

protected:
    void Created() override;
    void Frame() override;

private:
    void NoticeSight(const Camera& camera);

    Ref<SpriteRenderer> arrow;
    Ref<AlphaPulse> blinking;
    Ref<Object> target;
    Curve oscilateCurve{{{0, 0}, {0.5f, 0.5f}, {1, 0}}};  // how it bobs, in its own heights, over two seconds
    float baseTime = 0, blinkTime = 0;                    // seconds
    float timeElapsed = 0;
    float unseenTime = 0, nextLook = 0;
    bool isStaying = false, isLeaving = false, isReplaced = false, isHidden = false;
    DESCRIBED(ArrowPointer)
};

}
