// The backend as the game sees it: the player's account, the copy of the saved state that is kept with it, and the
// clock by which all real time runs. Calls return at once; who wants the outcome awaits it:
//
//     const Outcome login = co_await PlayFabConnection::Login();
//     if (login.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup({});
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct PrefsOutcome : Outcome {
    std::string text = "";  // of a saved state that can be read; empty when the account has none
};

struct PlayFabConnection {
    // Logs in, at the first start to a new account. Over when the server's time has come, failed, or taken too long.
    static Sequence Init();

    static Answer<Outcome> Login();  // to the account that the player came from, else to the last one
    static Answer<Outcome> ReLoginToCustom();
    static void Logout();
    static bool IsLogged();
    static bool IsLinkedAccount();  // it can be reached from another device, or the player wants no more than this one

    static std::string GetPlayerName();
    static std::string GetPlayerEmail();
    static Answer<Outcome> ChangeName(const std::string& name);
    static Answer<Outcome> SendResetEmail(const std::string& email);
    static Answer<Outcome> LinkAccounts(const std::string& email, const std::string& password);  // to this account

    // To another account. Until the player has chosen between its progress and the device's, nothing is uploaded, and
    // ReLoginToCustom or a new start leads back.
    static Answer<Outcome> LoginWithMailData(const std::string& email, const std::string& password);
    static Answer<Outcome> KeepLocalProgress();
    static void TakeCloudProgress(const std::string& prefsText);

    static Answer<Outcome> SendPrefs();
    static Answer<PrefsOutcome> GetPlayerPrefs();

    static void GetTime();                   // asks the server again
    static Date ServerTime();                // the device's until the server has answered
    static Date ServerPlayerTime();          // the same in the player's time zone
    static Date GetResetDate(int days);      // 00:00 of the server's day so many days from now
    static void SetServerTime(Date answer);  // just received
};

}
