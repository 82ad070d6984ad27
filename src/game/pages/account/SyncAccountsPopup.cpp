#include "game/pages/account/SyncAccountsPopup.h"

#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/MenuActions.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/pages/account/ProgressSyncWindow.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"

namespace game {

namespace {

struct RunningCopy {
    Run run;
};

Sequence SendCopy() {
    if (!(co_await PlayFabConnection::SendPrefs()).IsPlayedElsewhere()) co_return;
    co_await Until(&MenuActions::IsQuiet);
    PopupFactory::SessionTicketPopup(&MenuControl::GoToStageMenu);
}

Sequence GoBack() {
    PopupFactory::ShowLoadingPopup();
    const Outcome login = co_await PlayFabConnection::ReLoginToCustom();
    PopupManager::Instance()->CloseLoadingPopup();
    if (login.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup(&MenuControl::GoToStageMenu);
    else PopupFactory::InfoPopup("account_sync_cancelled", "account_info7", "button_ok");
}

}

void SyncAccountsPopup::KeepCopy() {
    Run& run = global<RunningCopy>().run;
    if (PlayFabConnection::IsLinkedAccount() && !run.IsRunning()) run = CoroutineManager::LaunchCoroutine(SendCopy());
}

Sequence SyncAccountsPopup::Offer(std::string localNick) {
    const PrefsOutcome copy = co_await PlayFabConnection::GetPlayerPrefs();
    if (!copy.IsGood()) co_await PlayFabConnection::ReLoginToCustom();
    const Ref<PopupManager> popups = PopupManager::Instance();
    popups->CloseLoadingPopup();
    if (copy.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup(&MenuControl::GoToStageMenu);
    else if (!copy.IsGood()) PopupFactory::InfoPopup("error", "error_loading_progress", "button_ok");
    if (!copy.IsGood()) co_return;

    const Ref<Popup> popup = popups->NewPopup(PopupType::SyncAcountPopup);
    auto& choice = *popup->As<SyncAccountsPopup>();
    choice.cloudText = copy.text;
    choice.SetHeader("account_choose").SetCloseableViaEscape(false).SetCloseableViaButtons(false).Finish();
    choice.confirmButton->Hide();
    choice.local->RefreshData(ProgressSnapshot::CreateLocalSnapshot(localNick));
    const auto prefs = PlayerPrefsController::ReadPrefs(copy.text);
    choice.server->RefreshData(
        prefs ? std::optional(ProgressSnapshot::CreateServerSnapshot(PlayFabConnection::GetPlayerName(), *prefs))
              : std::nullopt);
}

void SyncAccountsPopup::SelectLocal() { Keep(*local, *server); }
void SyncAccountsPopup::SelectServer() { Keep(*server, *local); }

void SyncAccountsPopup::Keep(ProgressSyncWindow& kept, ProgressSyncWindow& other) {
    useLocal = &kept == &*local;
    other.SelectToDiscard();
    kept.SelectToSync();
    confirmButton->Show();
    UIButton::LeadOn({confirmButton});  // the pressed one has gone, and beside it stands the one that cancels
}

void SyncAccountsPopup::ConfirmSelection() {
    if (useLocal) CoroutineManager::LaunchCoroutine(UseLocalProgress());
    else UseDrivePrefs();
}

void SyncAccountsPopup::CancelSync() {
    ForceClose();  // alone: he may choose another way to an account
    CoroutineManager::LaunchCoroutine(GoBack());
}

Sequence SyncAccountsPopup::UseLocalProgress() {
    PopupFactory::ShowLoadingPopup();
    const Outcome upload = co_await PlayFabConnection::KeepLocalProgress();
    if (!upload.IsGood()) co_await PlayFabConnection::ReLoginToCustom();
    PlayfabAccounts::ClosePopups();
    if (upload.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup(&MenuControl::GoToStageMenu);
    else if (!upload.IsGood()) PopupFactory::GenericErrorPopup(upload.Code());
    else global<PlayfabAccounts>().onSuccess.Raise();
}

void SyncAccountsPopup::UseDrivePrefs() {
    PlayFabConnection::TakeCloudProgress(cloudText);
    PlayfabAccounts::ClosePopups();
    PopupFactory::InfoPopup("account_transfer_complete", "account_info9", "button_ok",
                            {nullptr, [] { global<PlayfabAccounts>().onSuccess.Raise(); }});
}

DESCRIBE(SyncAccountsPopup, Popup) {
    FIELDS(local, server, confirmButton);
    OPERATIONS(SelectLocal, SelectServer, ConfirmSelection, CancelSync);
}

}
