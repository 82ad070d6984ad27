// Keeps a text in the player's language: it remembers a text id, or shows what it is given. StringLabelTMP stands
// beside a text on a canvas, StringLabel beside one in the world.
#pragma once

#include "engine/core/Object.h"
#include "game/content/StringManager.h"
#include "game/ui/IHideable.h"

namespace game {

class FontLabel : public Component, public ILangUpdatable, public IHideable {
public:
    std::string id;
    bool refreshOnEnable = true;  // else the label keeps its last text

    void RefreshWithId(const std::string& newId);
    void RefreshWithParams(const std::string& newId, const TextArguments& parameters);
    // Shows a text without an id. When the language changes, the text of the last id comes back, if there was one.
    void RefreshText(const std::string& text);
    void RefreshText(const StringData& textData);
    void RefreshText() override;
    void Clear();
    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }
    DESCRIBED(FontLabel)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    virtual void ShowText(const StringData& textData) = 0;
    virtual void CheckFont() {}  // the text stays, the language may have changed

    TextArguments arguments;
    bool refreshed = false;  // has been given a text, maybe before it was first seen
};

}
