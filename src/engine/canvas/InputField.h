// A text that the player types: with caret, selection and clipboard. It has one line unless its label wraps.
#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Widgets.h"

#include <functional>

namespace engine {

class InputField : public Selectable, public ClickListener, public DragListener {
public:
    std::string text;
    int longest = 0;  // letters; 0: any length
    enum class Kind { Any, Whole, Name, Password };
    Kind kind = Kind::Any;
    Ref<Label> label;  // shows the text, within a Mask
    Ref<Label> hint;   // shown while there is none
    Colour caretColour{0.95f, 0.66f, 0.23f, 1}, selectionColour{0.29f, 0.56f, 0.85f, 0.5f};

    // Each decides whether a letter may come in at this place; one refusal is enough.
    std::vector<std::function<bool(const std::string& text, int place, char32_t letter)>> validators;
    std::vector<Binding> changes;
    Event<std::string> changed;  // at every letter
    Event<std::string> ended;    // with enter, or when the focus goes
    Event<std::string> begun;
    Event<> entered;  // with enter, after `ended`

    void SetText(const std::string& newText);
    void Focus() { Select(); }
    void SelectAll();  // what is typed next replaces it

    bool UseKeys() override;
    bool UseWay(Vec2 way) override;
    void Press() override {}
    void SelectionChanged(bool isSelected) override;
    void PressedDown(const Touch& touch) override;
    void Clicked(const Touch& touch) override;
    bool WantsDrag(Vec2 way) const override;
    void Dragged(const Touch& touch) override;
    DESCRIBED(InputField)

protected:
    void ShowState() override;
    void Destroyed() override;

private:
    bool Accepts(char32_t letter) const;
    void Edit(std::string_view key, bool selects, bool isCommand);
    void Type(std::u32string_view more);
    void Erase(int from, int to);
    void MoveCaret(int to, bool selects);
    int FindWord(int from, int step) const;
    int LetterAt(const Touch& touch) const;
    std::string Selection() const;
    void Tell();
    void ShowCaret();
    Ref<Rectangle> MakeMark(const char* name, Colour colour) const;

    std::u32string letters;
    std::u32string composed;    // by an input method, which has not finished it yet
    int caret = 0, anchor = 0;  // the selection lies between them
    bool isTyping = false;
    double moved = 0;  // when the caret last moved: it blinks from then on
    std::string heldKey;
    double nextRepeat = 0;
    Ref<Rectangle> caretMark;
    std::vector<Ref<Rectangle>> selectionMarks;  // one for each line
};
ENUM_NAMES(InputField::Kind, Any, Whole, Name, Password)

}
