// A text on a canvas in the player's language: stands beside a Label.
//
//     StringLabelTMP: {id: menu_hunt}
#pragma once

#include "engine/canvas/Label.h"
#include "game/ui/FontLabel.h"

namespace game {

class StringLabelTMP : public FontLabel {
public:
    Ref<Label> display;            // beside it, when left out
    bool canOverrideColor = true;  // by ApplyColor
    Dictionary<TranslationLanguage, float> languageAltFontSizeOvverides;

    void SetColor(const Colour& colour);
    void ApplyColor(const Colour& colour);
    float GetAlpha();
    std::string GetText();
    void SetFontSize(float size);  // until the next text
    DESCRIBED(StringLabelTMP)

private:
    void ShowText(const StringData& textData) override;
    void CheckFont() override;
    Label& Display();
    float GetFontSize() const;

    float textSizeMod = 0;          // font size that the shown text asks for; 0: none
    std::optional<float> baseSize;  // its own, before any text asked for another one
};

}
