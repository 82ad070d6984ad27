// Parts that answer to touches, mouse, keys and pad. Any component on a canvas can listen by deriving from an interface
// of Touching.h.
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Touching.h"
#include "engine/core/Binding.h"
#include "engine/core/Event.h"

namespace engine {

class Selectable : public CanvasPart, public PressListener, public HoverListener {
public:
    bool isInteractive = true;
    Ref<Graphic> face;  // tinted by its state
    Colour normal, hovered{0.94f, 0.94f, 0.94f, 1}, pressed{0.82f, 0.82f, 0.82f, 1}, greyed{1, 1, 1, 0.5f};
    float sinks = 0;                            // units, while it is pressed
    Ref<Selectable> left, right, above, below;  // where the focus goes from here; if empty, to what stands there
    Ref<Rectangle> seen;                        // framed by the focus in place of the whole widget

    virtual bool IsInteractive() const;                       // itself, and all groups that it stands in
    virtual bool Answers() const { return IsInteractive(); }  // right now
    void SetInteractive(bool changed);
    void Changed() override;
    void Select();  // keys and pad act on it
    static Ref<Selectable> Selected();
    static void SelectNone();

    // While this widget has the focus. True: it has used the key or direction, which then does not move the focus.
    virtual bool UseKeys() { return false; }
    virtual bool UseWay(Vec2 way);
    virtual void Press() {}  // by key or pad
    virtual void SelectionChanged(bool /*isSelected*/) {}

    void PressedDown(const Touch& touch) override;
    void Released(const Touch& touch) override;
    void HoverChanged(bool isInside) override;
    DESCRIBED(Selectable)

protected:
    void TreeChanged() override;
    virtual void ShowState();  // after its state has changed in any way

private:
    bool isHeld = false, isHovered = false;
};

class Button : public Selectable, public ClickListener {
public:
    std::vector<Binding> clicks;  // from the scene
    Event<> clicked;              // by code
    void Click();                 // as if pressed; nothing when not interactive
    void Press() override { Click(); }
    void Clicked(const Touch& /*touch*/) override { Click(); }
    DESCRIBED(Button)
};

class Toggle : public Selectable, public ClickListener {
public:
    bool isOn = false;
    Ref<Object> onMark, offMark;  // each active in its state
    std::vector<Binding> changes;
    Event<bool> changed;
    void Set(bool on, bool tells = true);
    void Press() override;
    void Clicked(const Touch& /*touch*/) override { Press(); }
    DESCRIBED(Toggle)

protected:
    void ShowState() override;
};

class Slider : public Selectable, public ClickListener, public DragListener {
public:
    float lowest = 0, highest = 1, value = 0;
    bool isWhole = false, isUpright = false;
    float step = 0.1f;            // of the whole length, by key or pad
    Ref<Rectangle> filled, knob;  // their anchors follow the value
    std::vector<Binding> changes;
    Event<float> changed;
    void Set(float newValue, bool tells = true);
    void SetRange(float newLowest, float newHighest);

    bool UseWay(Vec2 way) override;
    void Clicked(const Touch& touch) override { Dragged(touch); }
    bool WantsDrag(Vec2 way) const override;
    void Dragged(const Touch& touch) override;
    DESCRIBED(Slider)

protected:
    void ShowState() override;
};

}
