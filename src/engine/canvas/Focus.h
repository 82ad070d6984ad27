// The widget that keys and pad act on. Arrows and the left stick move it to the next one in their direction; enter,
// space and the pad's first button press it. Its frame shows once keys or pad have been used; until then they press
// only what a screen has chosen by itself, not what was touched last. When the widget goes or is covered, the one
// before it has the focus again. The page keys and the right stick scroll the list that the widget stands in, or the
// one in front; arrows scroll where nothing more can be pressed.
#pragma once

#include "engine/canvas/Widgets.h"

namespace engine {

class ScrollView;

struct Focus {
    Ref<Selectable> selected;
    bool isOn = true;  // switch it off while keys and pad play; a captured mouse switches it off by itself

    std::string frame = "parts/rim-chosen";  // a sliced sprite around the selected widget
    Colour colour{0.93f, 0.95f, 0.96f, 1};
    float gap = 6;         // units
    bool isFramed = true;  // switch it off while something else stands round the selected one

    void Select(const Ref<Selectable>& changed, bool isByTouch = false);
    void Remember(const Ref<Selectable>& widget);  // as if it had been selected just now
    void Lose(const Selectable& gone);             // it was switched off
    void Move(Vec2 way);  // to the next widget that can be pressed there; without a way, to the nearest
    bool IsShown() const { return isShown; }  // keys or pad are in use

    // Each frame.
    void FollowKeys();
    void ShowFrame();

private:
    Ref<ScrollView> FindList() const;
    bool ReadsOn(Vec2 to, const Selectable* next) const;
    void Scroll() const;
    bool SelectLast();
    void GoBack();
    void TakeBack();
    bool IsGreyed() const;

    bool isShown = false, isTouched = false;
    bool isForPad = false;                // the frame; else for keys
    bool wantsOne = false;                // a widget shall have the focus, also when the selected one has gone
    std::vector<Ref<Selectable>> before;  // selected before, the latest last
    Vec2 way;                             // the direction that is held, and for how many seconds
    float heldFor = 0;
    float lostFor = 0;  // seconds, since the selected one could be reached
    Ref<Image> shown;
};

}
