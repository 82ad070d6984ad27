// The privacy policy in a window, which tells what it is for until its start is pressed. Where the text stands is told
// by the parameter "privacy_policy_url"; without one there is nothing to agree to, and nothing leads to the window.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class PrivacyPolicy : public Popup {
public:
    static std::string GetUrl();  // empty when there is none

    void Begin() { Start(Load()); }
    void AcceptAndClose();
    void EscapeButtonAction() override { AcceptAndClose(); }
    DESCRIBED(PrivacyPolicy)

private:
    Sequence Load();
    void ParseData(const std::string& text);

    Ref<StringLabelTMP> paragraphPrefab;  // the first paragraph
    Ref<Object> initialText, errorText, startButton, progress, acceptButton, scrollBar;
};

}
