// The arrow that floats over a target when it sets off, blinks after a while and fades. Over one that comes for the player
// it stays, in red.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Object.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

using namespace engine;

class AlphaPulse;
class NavPointEnemyController;

class ArrowPointer : public Component {
public:
    static Ref<ArrowPointer> Of(const NavPointEnemyController& animal);  // none for those that don't count
    static void Follow(const NavPointEnemyController& animal);           // shows it, if that is a target

    void Show(const Ref<Object>& newTarget);  // for as long as the mission says; one that still shows gets no more time
    void HideArrow() { isHidden = true; }     // it fades
    bool IsShown() const;

protected:
    void Created() override;
    void Disabled() override;
    void Frame() override;

private:
    bool HasTime() const { return !isHidden && timeElapsed <= baseTime + blinkTime; }

    Ref<SpriteRenderer> arrow;
    Ref<AlphaPulse> blinking;
    Ref<Object> target;
    Ref<const NavPointEnemyController> animal;             // below it
    Curve oscilateCurve{{{0, 0}, {0.5f, 0.05f}, {1, 0}}};  // how it bobs, in metres, again and again; far away more
    float usualSize = 1;                                   // its own, metres
    float baseTime = 0, blinkTime = 0;                     // seconds
    float timeElapsed = 0;
    bool isHidden = false;
    DESCRIBED(ArrowPointer)
};

}
