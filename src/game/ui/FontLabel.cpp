/*
 * Brings texts from an id or from the caller to ShowText, which derived labels implement, and
 * listens for language changes only while enabled.
 */
#include "game/ui/FontLabel.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(FontLabel, Component) {
    FIELDS(id, refreshOnEnable);
    OPERATIONS(RefreshWithId, Show, Hide);
}

void FontLabel::Created() {
    // A text given earlier has set refreshed, so the id does not replace it here.
    if (!id.empty() && !refreshed) RefreshText();
}

void FontLabel::Enabled() {
    LangChangeHandler::Register(*this);
    refreshOnEnable ? RefreshText() : CheckFont();
}

void FontLabel::Disabled() { LangChangeHandler::Unregister(*this); }

void FontLabel::RefreshText() {
    // Without an id there is nothing to look up, so the text stays.
    if (id.empty()) CheckFont();
    else ShowText(arguments.empty() ? StringManager::GetData(id) : StringManager::GetData(id, arguments));
}

void FontLabel::RefreshWithId(const std::string& newId) { RefreshWithParams(newId, {}); }

void FontLabel::RefreshWithParams(const std::string& newId, const TextArguments& parameters) {
    id = newId;
    arguments = parameters;
    RefreshText();
}

void FontLabel::RefreshText(const std::string& text) { RefreshText(StringData(text)); }
void FontLabel::RefreshText(const StringData& textData) {
    // The id is kept, so a later refresh brings its text back.
    refreshed = true;
    ShowText(textData);
}

void FontLabel::Clear() {
    id.clear();
    arguments.clear();
    ShowText({});
}

}
