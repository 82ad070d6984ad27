// What answers to touches, mouse, keys and pad. Any component on a canvas can listen by deriving from an interface
// of Touching.h.
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Touching.h"
#include "engine/core/Binding.h"
#include "engine/core/Event.h"

namespace engine {

class Selectable : public Component, public PressListener, public HoverListener {
public:
    bool isInteractive = true;
    Ref<Graphic> face;  // tinted by its state
    Colour normal, hovered, pressed{0.82f, 0.82f, 0.82f, 1}, greyed{1, 1, 1, 0.5f};

    bool IsInteractive() const;  // also by its groups
    void Select();               // keys and pad act on it
    static Ref<Selectable> Selected();

    void PressedDown(const Touch& touch) override;
    void Released(const Touch& touch) override;
    void HoverChanged(bool isInside) override;
    DESCRIBED(Selectable)
};

class Button : public Selectable, public ClickListener {
public:
    std::vector<Binding> clicks;  // from the scene
    Event<> clicked;              // by code
    void Click();                 // as if pressed; nothing when not interactive
    void Clicked(const Touch& touch) override;
    DESCRIBED(Button)
};

class Toggle : public Selectable, public ClickListener {
public:
    bool isOn = false;
    Ref<Graphic> mark;
    std::vector<Binding> changes;
    Event<bool> changed;
    void Set(bool on, bool tells = true);
    void Clicked(const Touch& touch) override;
    DESCRIBED(Toggle)
};

class Slider : public Selectable, public DragListener {
public:
    float lowest = 0, highest = 1, value = 0;
    bool isWhole = false;
    Ref<Rectangle> filled, knob;
    std::vector<Binding> changes;
    Event<float> changed;
    void Set(float newValue, bool tells = true);
    void DragBegan(const Touch& touch) override;
    void Dragged(const Touch& touch) override;
    void DragEnded(const Touch& touch) override;
    DESCRIBED(Slider)
};

class InputField : public Selectable, public ClickListener {
public:
    std::string text;
    int longest = 0;  // 0: any length
    enum class Kind { Any, Whole, Name, Email, Password };
    Kind kind = Kind::Any;
    Ref<Label> label, hint;
    Event<std::string> changed, ended;
    void SetText(std::string newText);
    void Focus();
    void Clicked(const Touch& touch) override;
    DESCRIBED(InputField)
};

class ScrollView : public Component, public DragListener, public WheelListener {
public:
    Ref<Rectangle> content, window;  // its own rectangle when left out
    bool isAcross = false, isDown = true, springsBack = true, glides = true;
    Ref<Slider> bar;
    Event<Vec2> moved;
    Vec2 Position() const;  // 0 to 1, from the lower left
    void SetPosition(Vec2 position);
    void ShowChild(const Ref<Rectangle>& child);
    void DragBegan(const Touch& touch) override;
    void Dragged(const Touch& touch) override;
    void DragEnded(const Touch& touch) override;
    void Turned(const Touch& touch, Vec2 wheel) override;
    DESCRIBED(ScrollView)
};

}
