#include "game/backend/SetLeaderboardNamePopup.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/backend/AccountField.h"
#include "game/ui/UIButton.h"

namespace game {

void SetLeaderboardNamePopup::Started() {
    if (GetName().empty()) SetName("Hunter " + std::to_string(RandomWhole(1, 10000)));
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
    for (const Ref<UIButton>& button : buttons) button->Deactivate();
}

DESCRIBE(SetLeaderboardNamePopup, Popup) { FIELDS(field, loadingGroup, inputGroup); }

}
