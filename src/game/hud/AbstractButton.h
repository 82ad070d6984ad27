// What a finger can press in the display of a level. Unlike a menu's button it keeps its finger from the first touch to
// the last, and obeys the state of its element.
#pragma once

#include "engine/core/Binding.h"
#include "engine/core/Event.h"
#include "game/Precompiled.h"

namespace game {

class AbstractButton : public Component {
public:
    // What becomes of the finger that presses it.
    enum class Holding {
        Tap,       // it may go on to aim
        Movement,  // it stays; drags tell how far it went
        Place,     // it stays; drags tell where it is
    };
    Holding holding = Holding::Tap;
    bool btnEnabled = true;
    bool unlockForTutorial = false;  // usable while the player has no control

    virtual void Clicked(Vec2 touchPos, int /*fingerId*/) { OnClick(touchPos); }  // the finger: for who minds which
    virtual void Released(Vec2 touchPos, int /*fingerId*/) { OnRelease(touchPos); }
    virtual void OnClick(Vec2 touchPos) = 0;
    virtual void OnTouchDrag(Vec2 /*pos*/) {}
    virtual void OnRelease(Vec2 /*touchPos*/) {}

    DESCRIBED(AbstractButton)
};
ENUM_NAMES(AbstractButton::Holding, Tap, Movement, Place)

// Fires its actions when it is pressed.
class GameGUIButton : public AbstractButton {
public:
    std::vector<Binding> actionToRun;
    std::vector<std::string> keys;  // that do the same at a desk

    bool CanClick() const;
    bool KeyWentDown() const;
    void OnClick(Vec2 touchPos) override;
    DESCRIBED(GameGUIButton)

protected:
    void Enabled() override { couldClick = false; }
    void Frame() override;
    bool IsKeyDown() const;

private:
    bool couldClick = false;  // in the last frame
};

// Fires them in each frame while it is held. Its place belongs to another button once the scope is open: a tap while the
// scope comes back by itself is meant for that one.
class GameMoveButton : public GameGUIButton {
public:
    std::vector<Binding> releaseAction;
    float stickWay = 0;  // the pad's left stick does the same: -1 pushed to the left, 1 to the right

    void OnClick(Vec2 touchPos) override;
    void OnRelease(Vec2 touchPos) override;
    DESCRIBED(GameMoveButton)

protected:
    void Frame() override;
    void Disabled() override;

private:
    bool IsStickPushed() const;
    bool IsMeant() const;
    void Hold(bool hold);
    bool isTouched = false, isHeld = false;
    float touchedTime = 0;  // seconds
};

}
