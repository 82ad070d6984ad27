// Stands beside a Label and keeps it in the player's language: it remembers a text id, or shows what it is given.
//
//     StringLabelTMP: {id: menu_hunt}
#pragma once

#include "engine/canvas/Label.h"
#include "game/ui/IHideable.h"
#include "game/ui/StringManager.h"

namespace game {

class StringLabelTMP : public Component, public ILangUpdatable, public IHideable {
public:
    std::string id;
    Ref<Label> display;            // beside it, when left out
    bool refreshOnEnable = true;   // else it keeps what it showed
    bool canOverrideColor = true;  // by ApplyColor
    Dictionary<TranslationLanguage, float> languageAltFontSizeOvverides;

    void RefreshWithId(const std::string& newId);
    void RefreshWithParams(const std::string& newId, const TextArguments& parameters);
    // What has no id of its own. A change of the language brings back the text of the id, if there is one.
    void RefreshText(const std::string& text);
    void RefreshText(const StringData& textData);
    void RefreshText() override;
    void Clear();

    void SetColor(const Colour& colour);
    void ApplyColor(const Colour& colour);
    float GetAlpha();
    std::string GetText();
    void SetFontSize(float size);  // until the next text
    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }
    DESCRIBED(StringLabelTMP)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    Label& Display();
    float GetFontSize(float textSize) const;
    void ShowText(const StringData& textData);

    TextArguments arguments;
    std::optional<float> baseSize;  // its own, before any text asked for another one
};

}
