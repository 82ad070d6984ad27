// Asks for the name that other players see. Its second button is active while the name has 4 to 12 letters.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class AccountField;

class SetLeaderboardNamePopup : public Popup {
public:
    SetLeaderboardNamePopup& SetName(const std::string& name);
    const std::string& GetName() const;
    void ShowLoading();
    void AskAgain();  // the name belongs to somebody else

    Ref<AccountField> field;
    Ref<Object> loadingGroup, inputGroup;
    DESCRIBED(SetLeaderboardNamePopup)

protected:
    void Started() override;

private:
    void LetWrite();  // at once, in place of what stands there: who has keys
    std::vector<Ref<UIButton>> ShownButtons() const;
};

}
