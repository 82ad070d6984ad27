/*
 * Lets the player enter a name for the leaderboards, with a new one proposed if the field is
 * empty, and switches to a loading view while the name is dealt with.
 */
#include "game/backend/SetLeaderboardNamePopup.h"

#include "engine/core/Describe.h"
#include "game/backend/AccountField.h"
#include "game/backend/PlayFabConnection.h"
#include "game/ui/UIButton.h"

namespace game {

void SetLeaderboardNamePopup::Started() {
    // A name that was put in with SetName before the start is kept.
    if (GetName().empty()) SetName(PlayFabConnection::NewName());
    // The second button is tied to the field; a popup with fewer buttons goes without.
    if (buttons.size() > 1) AccountField::Guard(buttons[1], {field});
}

SetLeaderboardNamePopup& SetLeaderboardNamePopup::SetName(const std::string& name) {
    field->SetText(name);
    return *this;
}

const std::string& SetLeaderboardNamePopup::GetName() const { return field->Text(); }

void SetLeaderboardNamePopup::ShowLoading() {
    inputGroup->SetActive(false);
    loadingGroup->SetActive(true);
    // With the buttons off, the popup can't be answered a second time during the wait. Nothing in
    // this class brings the input back.
    for (const Ref<UIButton>& button : buttons) button->Deactivate();
}

DESCRIBE(SetLeaderboardNamePopup, Popup) { FIELDS(field, loadingGroup, inputGroup); }

}
