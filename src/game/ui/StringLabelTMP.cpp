/*
 * Shows a translated text on a Label in a size that suits language and text. Each new text first
 * sets the size, then the words; both go through Display, which finds the label on first use.
 */
#include "game/ui/StringLabelTMP.h"

#include "engine/core/Describe.h"

#include <cmath>

namespace game {

DESCRIBE(StringLabelTMP, FontLabel) { FIELDS(display, canOverrideColor, languageAltFontSizeOvverides); }

Label& StringLabelTMP::Display() {
    if (!display) display = Owner().Get<Label>();
    // Taken once, before SetFontSize can overwrite it.
    if (!baseSize) baseSize = display->size;
    return *display;
}

// The language's size wins, then the text's, then the label's own; 0 counts as none. Fractions are
// cut: 23.7 gives 23. Needs baseSize, so Display must have run.
float StringLabelTMP::GetFontSize() const {
    const float* override = languageAltFontSizeOvverides.Find(StringManager::GetCurrentLang());
    return std::trunc(override && *override != 0 ? *override : textSizeMod != 0 ? textSizeMod : *baseSize);
}

void StringLabelTMP::ShowText(const StringData& textData) {
    textSizeMod = textData.sizeMod;
    CheckFont();
    Display().SetText(textData.text);
}

void StringLabelTMP::CheckFont() {
    Display();  // from now on baseSize is known
    SetFontSize(GetFontSize());
}

void StringLabelTMP::SetColor(const Colour& colour) { Display().SetColour(colour); }

void StringLabelTMP::ApplyColor(const Colour& colour) {
    if (canOverrideColor) SetColor(colour);
}

float StringLabelTMP::GetAlpha() { return Display().colour.a; }
std::string StringLabelTMP::GetText() { return Display().text; }

void StringLabelTMP::SetFontSize(float size) {
    Label& label = Display();
    if (std::exchange(label.size, size) != size) label.Changed();
}

}
