/*
 * Holds a name field and switches between writing and waiting. Started fills the field and ties
 * the second button to it, ShowLoading locks all buttons, and AskAgain undoes that and tells that
 * the name is taken.
 */
#include "game/pages/account/SetLeaderboardNamePopup.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/pages/account/AccountField.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/UIButton.h"

namespace game {

void SetLeaderboardNamePopup::Started() {
    // A name given through SetName before the start stays; only an empty field gets a new one.
    if (GetName().empty()) SetName(PlayFabConnection::NewName());
    const auto shown = ShownButtons();
    // Buttons count in the order of their parent's children, so shown[1] is the second. With a
    // single button there is nothing to guard.
    if (shown.size() > 1) AccountField::Guard(shown[1], {field});
    LetWrite();
}

void SetLeaderboardNamePopup::LetWrite() {
    if (global<Input>().inUse != Input::Desk) return;
    field->field->Focus();
    field->field->SelectAll();
}

std::vector<Ref<UIButton>> SetLeaderboardNamePopup::ShownButtons() const {
    std::vector<Ref<UIButton>> all;
    for (const Ref<Object>& button : buttonListParent->Children()) all.push_back(button->Get<UIButton>());
    return all;
}

SetLeaderboardNamePopup& SetLeaderboardNamePopup::SetName(const std::string& name) {
    field->SetText(name);
    return *this;
}

const std::string& SetLeaderboardNamePopup::GetName() const { return field->Text(); }

void SetLeaderboardNamePopup::ShowLoading() {
    inputGroup->SetActive(false);
    loadingGroup->SetActive(true);
    for (const Ref<UIButton>& button : ShownButtons()) button->Deactivate();
}

void SetLeaderboardNamePopup::AskAgain() {
    inputGroup->SetActive(true);
    loadingGroup->SetActive(false);
    for (const Ref<UIButton>& button : ShownButtons()) button->Activate();
    LetWrite();
    field->Tell("account_error_name_taken");
}

DESCRIBE(SetLeaderboardNamePopup, Popup) { FIELDS(field, loadingGroup, inputGroup); }

}
