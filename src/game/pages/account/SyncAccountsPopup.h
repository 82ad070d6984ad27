// The account's progress and the device's side by side: after a login to another account, and where another device has
// gone on with this one. The player keeps one of them, or neither is touched.
#pragma once

#include "game/services/PlayFabConnection.h"
#include "game/ui/Popup.h"

namespace game {

class ProgressSyncWindow;
struct ProgressSnapshot;

class SyncAccountsPopup : public Popup {
public:
    static void Init();  // who plays elsewhere, too, is told or asked in the next quiet moment of the menu
    static Sequence Offer(std::string localNick);  // loads the account's progress first; closes the loading popup

    void Show(const ProgressSnapshot& here, const PrefsOutcome& accounts);
    void SelectLocal();
    void SelectServer();
    void ConfirmSelection();
    void CancelSync();

    Ref<ProgressSyncWindow> local, server;
    Ref<UIButton> confirmButton;
    DESCRIBED(SyncAccountsPopup)

private:
    void Keep(ProgressSyncWindow& kept, ProgressSyncWindow& other);
    Sequence UseLocalProgress();
    void UseDrivePrefs();

    bool useLocal = true;
    PrefsOutcome copy;  // the account's
};

}
