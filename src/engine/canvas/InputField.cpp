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

constexpr double firstRepeat = 0.4, nextRepeats = 0.035, blink = 0.5;  // seconds
constexpr float caretWidth = 2;

bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }
bool IsHeldBeside(std::string_view key) {
    return key.ends_with(" shift") || key.ends_with(" ctrl") || key.ends_with(" alt");
}
bool IsLatin(char32_t letter) { return (letter | 32) >= 'a' && (letter | 32) <= 'z'; }
bool CanBeDrawn(char32_t letter, const Label& label) {  // else an empty box would stand for it
    const std::string& language = global<TextLanguage>().code;
    const Face* face = Resource<Font>(label.font)->Get(label.isBold, label.isItalic, language).Find(letter);
    return !face || face->Has(letter);
}

}

bool InputField::Accepts(char32_t letter) const {
    if (letter < ' ' || letter == 0x7F) return false;
    if (label && kind != Kind::Password && !CanBeDrawn(letter, *label)) return false;
    constexpr std::u32string_view ofAddresses = U"@.!#$%&'*+-/=?^_`{|}~";
    if (kind == Kind::Whole && !IsDigit(letter) && !(letter == '-' && caret == 0)) return false;
    if (kind == Kind::Name && (letter == '<' || letter == '>')) return false;
    if (kind == Kind::Email && !IsDigit(letter) && !IsLatin(letter) && ofAddresses.find(letter) == ofAddresses.npos)
        return false;
    return std::ranges::all_of(validators, [&](const auto& accepts) { return accepts(text, caret, letter); });
}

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

void InputField::Tell() {
    text = ToUtf8(letters);
    moved = global<Clock>().realTime;
    ShowState();
    CallAll(changes);
    changed.Raise(text);
}

void InputField::Type(std::u32string_view more) {
    Erase(caret, anchor);
    text = ToUtf8(letters);
    for (const char32_t letter : more) {
        if ((longest > 0 && int(letters.size()) >= longest) || !Accepts(letter)) continue;
        letters.insert(letters.begin() + caret, letter);
        anchor = ++caret;
        text = ToUtf8(letters);
    }
    Tell();
}

void InputField::Erase(int from, int to) {
    if (from > to) std::swap(from, to);
    letters.erase(std::size_t(from), std::size_t(to - from));
    caret = anchor = from;
}

void InputField::MoveCaret(int to, bool selects) {
    caret = std::clamp(to, 0, int(letters.size()));
    if (!selects) anchor = caret;
    moved = global<Clock>().realTime;
    ShowCaret();
}

void InputField::SelectAll() {
    anchor = 0;
    MoveCaret(int(letters.size()), true);
}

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
    if (!composed.empty()) return true;  // its keys belong to the input method
    for (const std::string& key : input.KeysThatWentDown()) {
        if (IsHeldBeside(key)) continue;
        heldKey = key;
        nextRepeat = now + firstRepeat;
    }
    const bool isNew = input.WentDown(heldKey), repeats = !isNew && input.IsDown(heldKey) && now >= nextRepeat;
    if (repeats) nextRepeat = now + nextRepeats;
    const bool selects = input.IsDown("left shift") || input.IsDown("right shift");
    const bool isCommand = input.IsDown("left ctrl") || input.IsDown("right ctrl");
    if (isNew && heldKey == "tab") {
        global<engine::Focus>().Move({0, selects ? 1.0f : -1.0f});  // to the next field
        return true;
    }
    const bool isEnter = heldKey == "return" || heldKey == "keypad enter";
    if (isNew && (isEnter || heldKey == "escape")) {
        SelectNone();
        if (isEnter) entered.Raise();
        return true;
    }
    if (isNew || repeats) Edit(heldKey, selects, isCommand);
    if (!isCommand && !input.typed.empty()) Type(ToLetters(input.typed));
    ShowCaret();
    return false;
}

void InputField::Edit(std::string_view key, bool selects, bool isCommand) {
    const int end = int(letters.size());
    const bool hasSelection = caret != anchor;
    const auto erase = [&](int to) {
        if (!hasSelection && to == caret) return;
        Erase(caret, hasSelection ? anchor : to);
        Tell();
    };
    if (key == "left" || key == "right") {
        const int step = key == "left" ? -1 : 1;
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
        if (key == "x") erase(caret);
    } else if (isCommand && key == "v") {
        Type(ToLetters(global<Device>().ReadClipboard()));
    }
}

bool InputField::UseWay(Vec2 way) {  // these keys move the caret; up, down and the pad lead on
    const Input& input = global<Input>();
    return isTyping && way.x != 0 && (input.IsDown("left") || input.IsDown("right"));
}

void InputField::Destroyed() {
    if (isTyping) global<Input>().wantsText = false;
}

void InputField::SelectionChanged(bool isSelected) {
    if (isSelected == isTyping) return;
    isTyping = isSelected && IsInteractive();
    global<Input>().wantsText = isTyping;
    global<Input>().composing.clear();
    composed.clear();
    heldKey.clear();
    if (isTyping) {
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
    anchor = touch.clicks == 2 ? FindWord(caret, -1) : 0;
    MoveCaret(touch.clicks == 2 ? FindWord(caret, 1) : int(letters.size()), true);
}

bool InputField::WantsDrag(Vec2 way) const { return isTyping && std::abs(way.x) > std::abs(way.y); }

void InputField::Dragged(const Touch& touch) {
    if (isTyping) MoveCaret(LetterAt(touch), true);
}

void InputField::ShowState() {
    Selectable::ShowState();
    std::u32string shown = isTyping ? letters : ToLetters(text);
    shown.insert(std::size_t(isTyping ? caret : 0), composed);
    if (label) {
        label->isRich = label->wraps = false;
        label->SetText(kind == Kind::Password ? ToUtf8(std::u32string(shown.size(), U'•')) : ToUtf8(shown));
    }
    if (hint) hint->Owner().SetActive(shown.empty());
    ShowCaret();
}

Ref<Rectangle> InputField::MakeMark(const char* name, Colour colour) const {
    const Ref<Object> object = NewObject(name, &label->Owner());
    const Ref<Rectangle> mark = object->Add<Rectangle>();
    const Ref<Image> image = object->Add<Image>();
    image->SetColour(colour);
    image->takesTouches = false;
    return mark;
}

void InputField::ShowCaret() {
    if (!label || (!isTyping && !caretMark)) return;
    if (!caretMark) {
        selectionMark = MakeMark("Selection", selectionColour);
        caretMark = MakeMark("Caret", caretColour);
    }
    const bool isOn = std::fmod(global<Clock>().realTime - moved, 2 * blink) < blink;
    caretMark->Owner().SetActive(isTyping && isOn);
    const int end = caret + int(composed.size()), start = composed.empty() ? anchor : caret;
    selectionMark->Owner().SetActive(isTyping && start != end);
    if (!isTyping) return label->Rect().Shift({});

    const Area now = label->CaretAt(end), other = label->CaretAt(start), area = label->Rect().Local();
    const auto put = [&](const Ref<Rectangle>& mark, float from, float to) {
        const Vec2 size{to - from, now.Size().y}, at = Vec2{(from + to) / 2, now.Centre().y} - area.Centre();
        if (mark->size == size && mark->at == at) return;
        mark->size = size;
        mark->at = at;
        mark->Changed();
    };
    put(caretMark, now.low.x, now.low.x + caretWidth);
    put(selectionMark, std::min(now.low.x, other.low.x), std::max(now.low.x, other.low.x));
    // A long text moves so that the caret can be seen.
    const float left = area.low.x - now.low.x, right = area.high.x - caretWidth - now.low.x;
    const float shift = label->Rect().Shifted().x;
    label->Rect().Shift({std::min(std::clamp(shift, left, right), 0.0f), 0});
    global<Input>().textPlace = label->Rect().ToScreen(now.low);
}

DESCRIBE(InputField, Selectable) { FIELDS(text, longest, kind, label, hint, caretColour, selectionColour, changes); }

}
