/*
 * A field for typing text, with a caret, a selection, the clipboard and input methods. The same
 * content is held twice: text in UTF-8 for the outside, and letters with one entry per character,
 * into which caret and anchor point; what lies between those two is selected. SelectionChanged
 * begins and ends typing. In between, UseKeys turns keys into calls of Edit and Type, which change
 * letters, and Tell then copies them to text, shows them and calls the listeners. ShowState fills
 * the label and ShowCaret lays the marks over it.
 */
#include "engine/canvas/InputField.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/text/Font.h"
#include "engine/text/Letters.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// A held key acts at once, again after 0.4 seconds and then every 0.035, at most once a frame. The
// caret is on for half a second and off for as long.
constexpr double firstRepeat = 0.4, nextRepeats = 0.035, blink = 0.5;  // seconds
constexpr float caretWidth = 2;

bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }
// These never become the held key, so pressing shift while an arrow repeats doesn't stop it.
bool IsHeldBeside(std::string_view key) {
    return key.ends_with(" shift") || key.ends_with(" ctrl") || key.ends_with(" alt");
}
bool CanBeDrawn(char32_t letter, const Label& label) {  // else an empty box would stand for it
    const std::string& language = global<TextLanguage>().code;
    const Face* face = Resource<Font>(label.font)->Get(label.isBold, label.isItalic, language).Find(letter);
    return !face || face->Has(letter);
}

}

bool InputField::Accepts(char32_t letter) const {
    // Control characters include line breaks and tabs, so pasted lines are joined.
    if (letter < ' ' || letter == 0x7F) return false;
    // A password shows only dots, so its letters needn't be in the font.
    if (label && kind != Kind::Password && !CanBeDrawn(letter, *label)) return false;
    if (kind == Kind::Whole && !IsDigit(letter) && !(letter == '-' && caret == 0)) return false;
    if (kind == Kind::Name && (letter == '<' || letter == '>')) return false;
    // Validators get the text and the caret as they are before this letter goes in. Without
    // validators it is accepted.
    return std::ranges::all_of(validators, [&](const auto& accepts) { return accepts(text, caret, letter); });
}

// Doesn't call the listeners; only Tell does. The caret goes to the end unless the text is the
// same.
void InputField::SetText(const std::string& newText) {
    if (text == newText) return;
    text = newText;
    letters = ToLetters(text);
    caret = anchor = int(letters.size());
    ShowState();
}

std::string InputField::Selection() const {
    const int from = std::min(caret, anchor);
    return ToUtf8(letters.substr(std::size_t(from), std::size_t(std::max(caret, anchor) - from)));
}

// The text is set first, so that listeners find it finished. Setting the time anew keeps the caret
// lit just after a change.
void InputField::Tell() {
    text = ToUtf8(letters);
    moved = global<Clock>().realTime;
    ShowState();
    CallAll(changes);
    changed.Raise(text);
}

void InputField::Type(std::u32string_view more) {
    Erase(caret, anchor);
    // Accepts hands text to the validators, so it must be up to date here, after the selection has
    // gone, and again after each letter.
    text = ToUtf8(letters);
    for (const char32_t letter : more) {
        // A refused letter is left out and the rest goes on. With longest at 5, typing 12345
        // behind abc gives abc12.
        if ((longest > 0 && int(letters.size()) >= longest) || !Accepts(letter)) continue;
        letters.insert(letters.begin() + caret, letter);
        anchor = ++caret;
        text = ToUtf8(letters);
    }
    Tell();
}

// Takes its ends in either order, and both must lie within letters. It leaves text as it was, so
// callers have to bring it up to date, by Tell or by themselves.
void InputField::Erase(int from, int to) {
    if (from > to) std::swap(from, to);
    letters.erase(std::size_t(from), std::size_t(to - from));
    caret = anchor = from;
}

void InputField::MoveCaret(int to, bool selects) {
    // Callers may step past either end, as the caret is held within the letters here.
    caret = std::clamp(to, 0, int(letters.size()));
    if (!selects) anchor = caret;
    moved = global<Clock>().realTime;
    ShowCaret();
}

void InputField::SelectAll() {
    anchor = 0;
    MoveCaret(int(letters.size()), true);
}

// Passes blanks first, then the word. In "one two" it goes from 7 back to 4 and then to 0, or from
// 0 on to 3 and then to 7. Going back, it looks at the letter before the place; the end is tested
// first, so that nothing outside is read.
int InputField::FindWord(int from, int step) const {
    const auto isBlank = [&](int place) { return IsBlank(letters[std::size_t(step > 0 ? place : place - 1)]); };
    const int end = step > 0 ? int(letters.size()) : 0;
    while (from != end && isBlank(from)) from += step;
    while (from != end && !isBlank(from)) from += step;
    return from;
}

bool InputField::UseKeys() {
    if (!isTyping) return false;
    const Input& input = global<Input>();
    const double now = global<Clock>().realTime;
    if (const std::u32string composing = ToLetters(input.composing); composing != composed) {
        composed = composing;
        ShowState();
    }
    // Otherwise backspace would erase finished letters while it is meant for the composition.
    if (!composed.empty()) return true;  // its keys belong to the input method
    // One key is held at a time: the last that went down takes over from the one before.
    for (const std::string& key : input.KeysThatWentDown()) {
        if (IsHeldBeside(key)) continue;
        heldKey = key;
        nextRepeat = now + firstRepeat;
    }
    const bool isNew = input.WentDown(heldKey), repeats = !isNew && input.IsDown(heldKey) && now >= nextRepeat;
    // Counted from now, not from the time that was due, so a long frame isn't followed by a burst
    // of repeats.
    if (repeats) nextRepeat = now + nextRepeats;
    const bool selects = input.IsDown("left shift") || input.IsDown("right shift");
    const bool isCommand = input.IsDown("left ctrl") || input.IsDown("right ctrl");
    if (isNew && heldKey == "tab") {
        global<engine::Focus>().Move({0, selects ? 1.0f : -1.0f});  // to the next field
        return true;
    }
    const bool isEnter = heldKey == "return" || heldKey == "keypad enter";
    // Escape leaves the field as enter does, but without raising entered; what has been typed
    // stays.
    if (isNew && (isEnter || heldKey == "escape")) {
        SelectNone();
        if (isEnter) entered.Raise();
        return true;
    }
    if (isNew || repeats) Edit(heldKey, selects, isCommand);
    // With ctrl held, typed letters are dropped, so that a shortcut doesn't also write its letter.
    if (!isCommand && !input.typed.empty()) Type(ToLetters(input.typed));
    // Needed each frame, as the caret blinks by the clock.
    ShowCaret();
    return false;
}

void InputField::Edit(std::string_view key, bool selects, bool isCommand) {
    const int end = int(letters.size());
    const bool hasSelection = caret != anchor;
    // A selection is erased whatever the key would have reached. At either end of the text there
    // is nothing to erase, and no change is told.
    const auto erase = [&](int to) {
        if (!hasSelection && to == caret) return;
        Erase(caret, hasSelection ? anchor : to);
        Tell();
    };
    if (key == "left" || key == "right") {
        const int step = key == "left" ? -1 : 1;
        // Without shift, an arrow leaves a selection at its edge instead of taking a step: with 2
        // to 5 selected, left goes to 2 and right to 5.
        const int edge = step < 0 ? std::min(caret, anchor) : std::max(caret, anchor);
        MoveCaret(isCommand ? FindWord(caret, step) : hasSelection && !selects ? edge : caret + step, selects);
    } else if (key == "home") {
        MoveCaret(0, selects);
    } else if (key == "end") {
        MoveCaret(end, selects);
    } else if (key == "backspace") {
        erase(isCommand ? FindWord(caret, -1) : std::max(caret - 1, 0));
    } else if (key == "delete") {
        erase(isCommand ? FindWord(caret, 1) : std::min(caret + 1, end));
    } else if (isCommand && key == "a") {
        SelectAll();
    } else if (isCommand && (key == "c" || key == "x") && hasSelection && kind != Kind::Password) {
        global<Device>().WriteClipboard(Selection());
        // The caret alone would be nothing to erase, but there is a selection here, and that goes.
        if (key == "x") erase(caret);
    } else if (isCommand && key == "v") {
        // Pasted letters pass the same checks as typed ones.
        Type(ToLetters(global<Device>().ReadClipboard()));
    }
}

bool InputField::UseWay(Vec2 way) {  // these keys move the caret; from its last line, and by pad, the way leads on
    const Input& input = global<Input>();
    // Sideways, the way is used up only while an arrow key is down; from the pad it isn't.
    if (!isTyping || way.x != 0) return isTyping && (input.IsDown("left") || input.IsDown("right"));
    if (!label || !label->wraps || !(input.IsDown("up") || input.IsDown("down"))) return false;
    const Area now = label->CaretAt(caret);
    // Looks one line's height above or below the middle of the caret. With a caret 20 high around
    // 50, a way of -1 looks at 30.
    const int to = label->LetterAt({now.low.x, now.Centre().y + way.y * now.Size().y});
    if (to == caret) return false;
    MoveCaret(to, input.IsDown("left shift") || input.IsDown("right shift"));
    return true;
}

void InputField::Destroyed() {
    // Only while typing, since otherwise another field may have asked for text.
    if (isTyping) global<Input>().wantsText = false;
}

void InputField::SelectionChanged(bool isSelected) {
    if (isSelected == isTyping) return;
    isTyping = isSelected && IsInteractive();
    global<Input>().wantsText = isTyping;
    // An unfinished composition is dropped on both sides, and so is the held key, so that neither
    // carries over.
    global<Input>().composing.clear();
    composed.clear();
    heldKey.clear();
    if (isTyping) {
        // Read afresh, because text can be set without SetText.
        letters = ToLetters(text);
        MoveCaret(int(letters.size()), false);
        begun.Raise(text);
    } else {
        anchor = caret;
        ended.Raise(text);
    }
    ShowState();
}

int InputField::LetterAt(const Touch& touch) const {
    return label ? label->LetterAt(label->Rect().ToLocal(touch.at)) : 0;
}

void InputField::PressedDown(const Touch& touch) {
    Selectable::PressedDown(touch);
    if (isTyping) MoveCaret(letters.empty() ? 0 : LetterAt(touch), false);
}

void InputField::Clicked(const Touch& touch) {
    if (!isTyping || touch.clicks < 2) return;
    // The anchor must be found before the caret moves. With the caret at 5 in "one two", two
    // clicks select 4 to 7; more clicks select everything.
    anchor = touch.clicks == 2 ? FindWord(caret, -1) : 0;
    MoveCaret(touch.clicks == 2 ? FindWord(caret, 1) : int(letters.size()), true);
}

bool InputField::WantsDrag(Vec2 way) const {
    // A field of one line takes only sideways drags; one that wraps takes those up and down too.
    return isTyping && (std::abs(way.x) > std::abs(way.y) || (label && label->wraps));
}

void InputField::Dragged(const Touch& touch) {
    // The anchor stays where the press put it, so dragging selects from there.
    if (isTyping) MoveCaret(LetterAt(touch), true);
}

void InputField::ShowState() {
    Selectable::ShowState();
    std::u32string shown = isTyping ? letters : ToLetters(text);
    // The composition is only shown at the caret; it isn't part of letters until it arrives as
    // typed text.
    shown.insert(std::size_t(isTyping ? caret : 0), composed);
    if (label) {
        label->isRich = false;
        // One dot for each letter, so places in the label still match those in letters.
        label->SetText(kind == Kind::Password ? ToUtf8(std::u32string(shown.size(), U'•')) : ToUtf8(shown));
    }
    // A composition hides the hint too, before any letter is in the text.
    if (hint) hint->Owner().SetActive(shown.empty());
    ShowCaret();
}

Ref<Rectangle> InputField::MakeMark(const char* name, Colour colour) const {
    const Ref<Object> object = NewObject(name, &label->Owner());
    const Ref<Rectangle> mark = object->Add<Rectangle>();
    const Ref<Image> image = object->Add<Image>();
    image->SetColour(colour);
    // Otherwise the mark would take presses meant for the field below it.
    image->takesTouches = false;
    return mark;
}

void InputField::ShowCaret() {
    // A field that has never been typed in gets no marks.
    if (!label || (!isTyping && !caretMark)) return;
    if (!caretMark) caretMark = MakeMark("Caret", caretColour);
    const bool isOn = std::fmod(global<Clock>().realTime - moved, 2 * blink) < blink;
    caretMark->Owner().SetActive(isTyping && isOn);
    // While composing, the caret stands behind the composition, which is marked like a selection:
    // with the caret at 3 and two letters composed, 3 to 5.
    const int end = caret + int(composed.size()), start = composed.empty() ? anchor : caret;
    const Area area = label->Rect().Local();
    const auto put = [&](const Ref<Rectangle>& mark, const Area& there) {
        const Vec2 at = there.Centre() - area.Centre();
        // This runs each frame, so Changed() is called only when the mark has really moved.
        if (mark->size == there.Size() && mark->at == at) return;
        mark->size = there.Size();
        mark->at = at;
        mark->Changed();
    };
    const std::vector<Area> chosen =
        isTyping ? label->Behind(std::min(start, end), std::max(start, end)) : std::vector<Area>();
    while (selectionMarks.size() < chosen.size()) selectionMarks.push_back(MakeMark("Selection", selectionColour));
    // Marks are kept for later and the surplus is switched off; once typing has ended, that is all
    // of them.
    for (std::size_t i = 0; i < selectionMarks.size(); ++i) {
        selectionMarks[i]->Owner().SetActive(i < chosen.size());
        if (i < chosen.size()) put(selectionMarks[i], chosen[i]);
    }
    // The start of the text is shown again when typing ends.
    if (!isTyping) return label->Rect().Shift({});

    Area now = label->CaretAt(end);
    if (label->wraps) now.low.x = std::min(now.low.x, area.high.x - caretWidth);  // behind a line's last blank
    now.high.x = now.low.x + caretWidth;
    put(caretMark, now);
    // A long text moves so that the caret can be seen.
    const Vec2 shift = label->Rect().Shifted();
    // Moves no further than needed. In an area from 0 to 100, a caret at 130 to 132 gives a shift
    // of -32 and stands at 98 to 100. The limit of 0 below keeps the text from leaving a gap
    // before its start.
    const float across = std::clamp(shift.x, area.low.x - now.low.x, area.high.x - now.high.x);
    // The lower edge is applied last and wins when a line is higher than the area. A caret from
    // -20 to 0 in an area from 0 to 40 moves the text up by 20.
    const float up = std::max(std::min(shift.y, area.high.y - now.high.y), area.low.y - now.low.y);
    label->Rect().Shift({std::min(across, 0.0f), label->wraps ? std::max(up, 0.0f) : 0.0f});
    global<Input>().textPlace = label->Rect().ToScreen(now.low);
}

DESCRIBE(InputField, Selectable) { FIELDS(text, longest, kind, label, hint, caretColour, selectionColour, changes); }

}
