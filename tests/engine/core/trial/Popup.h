// Windows that stand above the game, the newest on top.
#pragma once

#include "engine/core/trial/Persistent.h"

namespace game {

class Popup : public Component {
public:
    Event<Ref<Popup>> closed;

    Popup& SetTitle(std::string text);
    Popup& SetAction(int button, Callback<> action);
    void Press(int button);  // runs the button's action, then closes
    void Close();            // once

protected:
    void Enabled() override;
    void Disabled() override;

private:
    Sequence FadeAndGo();

    std::string title;
    bool isClosing = false;
    bool isClosedByButtons = true;
    float fadeTime = 0;
    std::vector<Callback<>> actions;
    DESCRIBED(Popup)
};

class PopupStack : public Persistent<PopupStack> {
public:
    Ref<Popup> Open(const std::string& templateName);
    Ref<Popup> Top() const;
    void PressBack();

    std::vector<Ref<Popup>> popups;
    DESCRIBED(PopupStack)
};

}
