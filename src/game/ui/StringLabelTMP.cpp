#include "game/ui/StringLabelTMP.h"

#include "engine/core/Describe.h"

#include <cmath>

namespace game {

DESCRIBE(StringLabelTMP, Component) {
    FIELDS(id, display, refreshOnEnable, canOverrideColor, languageAltFontSizeOvverides);
    OPERATIONS(RefreshWithId, Show, Hide);
}

void StringLabelTMP::Created() {
    if (!id.empty()) RefreshText();
}

void StringLabelTMP::Enabled() {
    LangChangeHandler::Register(*this);
    if (refreshOnEnable) RefreshText();
}

void StringLabelTMP::Disabled() { LangChangeHandler::Unregister(*this); }

Label& StringLabelTMP::Display() {
    if (!display) display = Owner().Get<Label>();
    if (!baseSize) baseSize = display->size;
    return *display;
}

float StringLabelTMP::GetFontSize(float textSize) const {
    const float* override = languageAltFontSizeOvverides.Find(StringManager::GetCurrentLang());
    return std::trunc(override && *override != 0 ? *override : textSize != 0 ? textSize : *baseSize);
}

void StringLabelTMP::ShowText(const StringData& textData) {
    Label& label = Display();
    SetFontSize(GetFontSize(textData.sizeMod));
    label.SetText(textData.text);
}

void StringLabelTMP::RefreshText() {
    if (id.empty()) SetFontSize((Display(), GetFontSize(0)));
    else ShowText(arguments.empty() ? StringManager::GetData(id) : StringManager::GetData(id, arguments));
}

void StringLabelTMP::RefreshWithId(const std::string& newId) { RefreshWithParams(newId, {}); }

void StringLabelTMP::RefreshWithParams(const std::string& newId, const TextArguments& parameters) {
    id = newId;
    arguments = parameters;
    RefreshText();
}

void StringLabelTMP::RefreshText(const std::string& text) { ShowText(text); }
void StringLabelTMP::RefreshText(const StringData& textData) { ShowText(textData); }

void StringLabelTMP::Clear() {
    id.clear();
    arguments.clear();
    Display().SetText("");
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
