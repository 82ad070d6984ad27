// Who plays, and how well.
#include "engine/core/Describe.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/pages/account/SetLeaderboardNamePopup.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/PrefsContainer.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// Refresh writes every label from the player's data. A change of name takes several steps that may
// each end it: the connection is checked, the player logs in if needed, a second popup asks for
// the name, and ChangeName sends it. These steps run apart from this popup and can outlast it, so
// they look after each wait at what is still there.
class PlayerProfilePopup : public Popup {
public:
    void Refresh() override {
        const PrefsContainer& prefs = PlayerData::Prefs();
        playerNameTMP->RefreshText(PlayFabConnection::GetPlayerName());
        playerLevelTMP->RefreshWithParams("other_level", {prefs.rank});
        // Accuracy is a share, so 0.25 is written as 25 percent.
        shootAccuracyTMP->RefreshText(StringManager::WriteNumber(PlayerProgress::GetAccuracy() * 100, 2) + "%");
        timePlayedTMP->RefreshText(FormatTime(PlaytimeTimer::GetWholeTime()));
        const std::pair<Ref<StringLabelTMP>, int> counts[] = {
            {totalDinoKilledTMP, prefs.totalDinoKilled}, {totalZombieKilledTMP, prefs.totalZombieKilled},
            {brainshotsTMP, prefs.brainShotsCount},      {headshotsTMP, prefs.headShotsCount},
            {heartshotsTMP, prefs.heartShotsCount},      {lungshotsTMP, prefs.lungShotsCount}};
        for (const auto& [label, count] : counts) label->RefreshText(std::to_string(count));
    }

    void TryChangeNamePopup() { CoroutineManager::LaunchCoroutine(TryChangeName()); }
    void OpenAccount() { PlayfabAccounts::Link(); }

protected:
    void Created() override {
        auto& account = global<PlayFabConnection::Events>();
        // Both events lead to a full refresh. The new name reaches its label this way, as
        // ChangeName does not write it there itself.
        account.arrived.Add(this, &PlayerProfilePopup::Refresh);
        account.renamed.Add(this, &PlayerProfilePopup::Refresh);
    }
    void Enabled() override {
        Popup::Enabled();
        Refresh();
    }

private:
    Sequence TryChangeName() {
        if (!ConnectionChecker::IsInternet()) {
            TellNoConnection(Constants::CONNECTION_ERROR_CODE);
            co_return;
        }
        if (!PlayFabConnection::IsLogged()) {
            PopupFactory::ShowLoadingPopup();
            const Outcome login = co_await PlayFabConnection::Login();
            // Closed before the outcome is looked at, so that no early return leaves it on the
            // screen.
            PopupManager::Instance()->CloseLoadingPopup();
            // The player may have closed the profile during the login, and then no name is asked
            // for.
            if (!IsAlive()) co_return;
            if (!login.IsGood()) {
                // A failed login shows its own code, unlike the fixed one for a missing
                // connection.
                TellNoConnection(login.Code());
                co_return;
            }
        }
        const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::SetLeaderboardName);
        auto* const entry = popup->As<SetLeaderboardNamePopup>();
        // The entry begins with the name that the profile shows. Its buttons don't close it by
        // themselves, since it must stay open while the name is being sent; that is why the cancel
        // button closes it in its own action.
        entry->SetName(playerNameTMP->GetText())
            .SetHeader("")
            .SetCloseableViaButtons(false)
            .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton,
                          .action = {popup, [popup] { popup->Close(); }},
                          .labelId = "button_cancel"},
                         {.action = {this, [this, popup] { CoroutineManager::LaunchCoroutine(ChangeName(popup)); }},
                          .labelId = "button_change"}})
            .Finish();
    }
    // Holds the popup by a Ref, which tells after the wait whether the popup still exists; entry
    // is a plain pointer and can't.
    Sequence ChangeName(Ref<Popup> popup) {
        PlayerData::Prefs().playerNameSet = true;
        PlayerPrefsController::ForceSavePrefs();
        auto* const entry = popup->As<SetLeaderboardNamePopup>();
        // Taken before the wait, as the entry field may be gone afterwards.
        const std::string name = entry->GetName();
        // Escape is held back while the request runs. It comes back if the name is taken; in the
        // other cases the popup closes.
        entry->SetCloseableViaEscape(false);
        entry->ShowLoading();
        const Outcome change = co_await PlayFabConnection::ChangeName(name);
        // A name that is not available keeps the popup open for another try, so this case must
        // come before the closing below.
        if (popup && change.error == ErrorType::NameNotAvailable) {
            entry->SetCloseableViaEscape(true);
            entry->AskAgain();
            co_return;
        }
        if (popup) popup->Close();
        // A session that goes on elsewhere has its own message, so it is sorted out before the
        // general failure. Both are told even if the entry popup is gone.
        if (change.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
        else if (!change.IsGood()) TellNoConnection(change.Code());
    }
    static void TellNoConnection(int code) {
        PopupFactory::ErrorPopup(code, "popup_connection_error", "popup_check_network");
    }

    Ref<StringLabelTMP> playerNameTMP, playerLevelTMP, totalDinoKilledTMP, totalZombieKilledTMP, shootAccuracyTMP,
        brainshotsTMP, headshotsTMP, heartshotsTMP, lungshotsTMP, timePlayedTMP;
    DESCRIBED(PlayerProfilePopup)
};
DESCRIBE(PlayerProfilePopup, Popup) {
    FIELDS(playerNameTMP, playerLevelTMP, totalDinoKilledTMP, totalZombieKilledTMP, shootAccuracyTMP, brainshotsTMP,
           headshotsTMP, heartshotsTMP, lungshotsTMP, timePlayedTMP);
    OPERATIONS(TryChangeNamePopup, OpenAccount);
}

}
