// The privacy policy in a window. Where its text stands is told by the parameter "privacy_policy_url"; without one
// there is nothing to agree to, and nothing leads to the window.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class PrivacyPolicy : public Popup {
public:
    static std::string GetUrl();  // empty when there is none

    void AcceptAndClose();
    void EscapeButtonAction() override { AcceptAndClose(); }
    DESCRIBED(PrivacyPolicy)

protected:
    void Started() override { Start(Load()); }

private:
    Sequence Load();
    void ParseData(const std::string& text);

    Ref<StringLabelTMP> paragraphPrefab;  // the first paragraph
    Ref<Object> errorText, startButton, progress;
};

}
