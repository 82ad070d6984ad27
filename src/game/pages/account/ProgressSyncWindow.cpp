/*
 * Fills one card with a saved state and marks it as kept or given up. Both Select methods end in
 * Mark, which sets frame, text, warning and button together. RefreshData has to come first, since
 * SelectToDiscard reads from dataFound whether there is anything to lose.
 */
#include "game/pages/account/ProgressSyncWindow.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/WrittenDate.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

void ProgressSyncWindow::RefreshData(const std::optional<ProgressSnapshot>& data) {
    dataFound->SetActive(data.has_value());
    dataNotFound->SetActive(!data);
    button->SetState(data.has_value());
    if (!data) return;
    nickNameTMP->RefreshText(data->nick);
    levelTMP->RefreshWithParams("other_level", {data->level});
    ownedDiamondsTMP->RefreshText(WithIcon(ToStringCurrency(data->diamonds), Constants::DIAMOND_ID));
    lastLoginTMP->RefreshText(WriteDateAndTime(data->lastLogin));
}

void ProgressSyncWindow::SelectToSync() { Mark("account_update_data", NamedColour("done"), false); }
void ProgressSyncWindow::SelectToDiscard() {
    if (dataFound->IsActive()) Mark("account_delete_data", NamedColour("danger"), true);  // else nothing is lost
}

// The card given up keeps its button and gets the warning; the kept one loses both. After a switch
// the two cards therefore trade places without any state of their own.
void ProgressSyncWindow::Mark(const char* markId, const Colour& colour, bool isLost) {
    diamondWarning->SetActive(isLost);
    button->Owner().SetActive(isLost);  // he may still change his mind
    border->SetColour(colour);
    markTMP->RefreshWithId(markId);
    markTMP->SetColor(colour);
}

DESCRIBE(ProgressSyncWindow, Component) {
    FIELDS(markTMP, nickNameTMP, levelTMP, ownedDiamondsTMP, lastLoginTMP, border, button, dataFound, dataNotFound,
           diamondWarning);
}

}
