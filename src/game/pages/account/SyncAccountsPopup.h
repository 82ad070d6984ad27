// After a login to another account: its progress and the device's side by side. The player keeps one of them, or goes
// back to the account that he came from.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class ProgressSyncWindow;

class SyncAccountsPopup : public Popup {
public:
    static void KeepCopy();  // of a linked account, from time to time; who plays elsewhere is told in the next menu
    static Sequence Offer(std::string localNick);  // loads the account's progress first; closes the loading popup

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
    std::string cloudText;
};

}
