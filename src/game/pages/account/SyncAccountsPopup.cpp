/*
 * Lets the player choose between two states of progress, reached in two ways. Offer comes after a
 * login and loads the account's copy; Init listens to the connection's events and leads to
 * FollowOrAsk once the menu is quiet. Both end in Ask, which opens the popup and fills it through
 * Show. There a card has to be chosen before ConfirmSelection can be pressed, and CancelSync keeps
 * things as they were. WaitingNews is shared by all of them.
 */
#include "game/pages/account/SyncAccountsPopup.h"

#include "engine/core/Describe.h"
#include "game/content/StringManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/MenuActions.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/pages/account/ProgressSyncWindow.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"

namespace game {

namespace {

struct WaitingNews {
    Run run;
    std::optional<std::string> leftAside;  // progress that he hasn't chosen: he isn't asked again in this run
};

// Time passes before the menu is quiet, so each tell function looks at the connection again
// instead of relying on the event that began the wait.
Sequence TellOnceQuiet(void (*tell)()) {
    co_await Until(&MenuActions::IsQuiet);
    tell();
}

void TellThatItIsOpenElsewhere() {
    const bool comesBack = !PlayFabConnection::IsLogged();  // he has been told by somebody else
    if (!comesBack) MenuControl::SessionTicketPopup();
}

void ForgetNews() { CoroutineManager::StopC(global<WaitingNews>().run); }

// Stops the run that still waits, so at most one piece of news is pending and the latest wins.
void TellLater(void (*tell)()) {
    ForgetNews();
    global<WaitingNews>().run = CoroutineManager::LaunchCoroutine(TellOnceQuiet(tell));
}

void TellThatNothingChanged() { PopupFactory::InfoPopup("account_sync_cancelled", "account_info7", "button_ok"); }

Sequence GoBack() {
    PopupFactory::ShowLoadingPopup();
    const Outcome login = co_await PlayFabConnection::ReLoginToCustom();
    PopupManager::Instance()->CloseLoadingPopup();
    if (login.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
    else TellThatNothingChanged();
}

void Ask(const ProgressSnapshot& local, const PrefsOutcome& copy) {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::SyncAcountPopup);
    // With the usual ways out shut, the popup is left by confirming or cancelling, and both settle
    // which account the device goes on with.
    popup->SetHeader("account_choose").SetCloseableViaEscape(false).SetCloseableViaButtons(false).Finish();
    popup->As<SyncAccountsPopup>()->Show(local, copy);
}

// He has seen the older progress by now.
void TellThatItGoesOn() {
    PopupFactory::InfoPopup(StringManager::GetData("account_transfer_complete"),
                            StringManager::GetData("other_level", {PlayerPrefsController::Prefs().rank}), "button_ok");
}

void FollowOrAsk() {
    if (!PlayFabConnection::IsLogged()) return;  // the login that is on its way looks anew
    if (PlayFabConnection::FollowOthers()) return TellThatItGoesOn();
    const PrefsOutcome others = PlayFabConnection::GetOthersProgress();
    // leftAside begins without a value, which equals no text, so the first question gets through.
    // Once the player has cancelled on one text, the same text returns here silently, while a
    // different one asks again.
    if (others.text == global<WaitingNews>().leftAside) return;
    ProgressSnapshot local = ProgressSnapshot::CreateLocalSnapshot(PlayFabConnection::GetPlayerName());
    local.lastLogin = PlayFabConnection::GetLastPlayed();  // by now most often the only difference
    // Listeners left from an earlier offer would otherwise go off when the player answers this
    // question, which nobody there asked for.
    global<PlayfabAccounts>().onSuccess.Clear();
    Ask(local, others);
}

}

void SyncAccountsPopup::Init() {
    auto& account = global<PlayFabConnection::Events>();
    account.arrived.Add(&ForgetNews);  // of the login before
    account.opened.Add(nullptr, [] { TellLater(&TellThatItIsOpenElsewhere); });
    account.playedOn.Add(nullptr, [] { TellLater(&FollowOrAsk); });
}

// Takes the nick by value, as a coroutine may outlive what its caller passed. If the progress
// can't be loaded, the device first returns to its own login, and only then is the failure told.
Sequence SyncAccountsPopup::Offer(std::string localNick) {
    const PrefsOutcome copy = co_await PlayFabConnection::GetPlayerPrefs();
    if (!copy.IsGood()) co_await PlayFabConnection::ReLoginToCustom();
    const Ref<PopupManager> popups = PopupManager::Instance();
    popups->CloseLoadingPopup();
    if (copy.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
    else if (!copy.IsGood()) PopupFactory::InfoPopup("error", "error_loading_progress", "button_ok");
    else Ask(ProgressSnapshot::CreateLocalSnapshot(localNick), copy);
}

void SyncAccountsPopup::Show(const ProgressSnapshot& here, const PrefsOutcome& accounts) {
    copy = accounts;
    // Hidden until Keep has run, so the default of useLocal is never taken for a choice.
    confirmButton->Hide();
    local->RefreshData(here);
    // When nothing can be read from the text, the server's card shows as empty and its button is
    // off, which leaves only the local one to choose.
    const auto prefs = PlayerPrefsController::ReadPrefs(copy.text);
    server->RefreshData(
        prefs ? std::optional(ProgressSnapshot::CreateServerSnapshot(PlayFabConnection::GetPlayerName(), *prefs))
              : std::nullopt);
}

void SyncAccountsPopup::SelectLocal() { Keep(*local, *server); }
void SyncAccountsPopup::SelectServer() { Keep(*server, *local); }

void SyncAccountsPopup::Keep(ProgressSyncWindow& kept, ProgressSyncWindow& other) {
    // Compares the cards themselves, not their contents: SelectServer passes the server's as kept,
    // so useLocal becomes false.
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
    global<WaitingNews>().leftAside = copy.text;
    // Without others' progress the question came from a login to another account, which has to be
    // undone. With it the device is still on its own account, and a message is enough.
    if (PlayFabConnection::GetOthersProgress().text.empty()) CoroutineManager::LaunchCoroutine(GoBack());
    else TellThatNothingChanged();  // he is asked again at the next start
}

Sequence SyncAccountsPopup::UseLocalProgress() {
    PopupFactory::ShowLoadingPopup();
    const Outcome upload = co_await PlayFabConnection::KeepLocalProgress();
    // A failed upload would leave the device logged in to an account that hasn't got its progress,
    // so it goes back first.
    if (!upload.IsGood()) co_await PlayFabConnection::ReLoginToCustom();
    PlayfabAccounts::ClosePopups();
    if (upload.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
    else if (!upload.IsGood()) PopupFactory::GenericErrorPopup(upload.Code());
    else global<PlayfabAccounts>().onSuccess.Raise();
}

void SyncAccountsPopup::UseDrivePrefs() {
    PlayFabConnection::TakeCloudProgress(copy);
    PlayfabAccounts::ClosePopups();
    // onSuccess is handed to the message here, while the local path raises it at once. The
    // function captures nothing, since this popup may be gone by then.
    PopupFactory::InfoPopup("account_transfer_complete", "account_info9", "button_ok",
                            {nullptr, [] { global<PlayfabAccounts>().onSuccess.Raise(); }});
}

DESCRIBE(SyncAccountsPopup, Popup) {
    FIELDS(local, server, confirmButton);
    OPERATIONS(SelectLocal, SelectServer, ConfirmSelection, CancelSync);
}

}
