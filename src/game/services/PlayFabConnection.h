// The player's account, and the copy of his saved state that is kept with it. Calls return at once; who wants the
// outcome awaits it:
//
//     const Outcome login = co_await PlayFabConnection::Login();
//     if (login.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup({});
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct PrefsOutcome : Outcome {
    std::string text = "";                        // of a saved state that can be read; empty when the account has none
    std::string mark = "";                        // of its progress (player/ProgressMark.h)
    std::optional<std::string> marksBefore = {};  // of the states that it goes on from; earlier versions sent none
};

struct PlayFabConnection {
    struct Events {
        Event<> arrived;   // on an account: what belongs to it can be loaded
        Event<> cameBack;  // to his own, as the network did: what waits can be sent
        Event<> renamed;
        Event<> opened;    // on another device: this one has to log in again
        Event<> playedOn;  // on another device, since this one did: it follows, or the player chooses
    };

    // Logs in, at the first start to a new account. Over when the server's time has come, failed, or taken too long.
    static Sequence Init();

    static Answer<Outcome> Login();  // to the account that the player came from, else to the last one
    static Answer<Outcome> ReLoginToCustom();
    static Answer<Outcome> CreateAccount();  // a new one, whatever this device had
    static void Logout();
    static bool IsLogged();
    static bool HasIdentity();      // an address, or who he is elsewhere: by it other devices reach the account
    static bool IsLinkedAccount();  // the same, or the player wants no more than this device

    static std::string GetPlayerName();  // offline the one that his account had, or will have
    static std::string NewName();        // "Hunter" with a number
    static std::string GetPlayerEmail();
    static Answer<Outcome> ChangeName(const std::string& name);
    static Answer<Outcome> SendResetEmail(const std::string& email);
    static std::string GetFacebookName();
    static Answer<Outcome> LinkAccounts(const std::string& email, const std::string& password);  // to this account
    static Answer<Outcome> LinkFacebookAccount(const std::string& accessToken);
    static Answer<Outcome> LinkGoogleAccount(const std::string& serverAuthCode);

    // To another account. Until the player has chosen between its progress and the device's, nothing is uploaded, and
    // ReLoginToCustom or a new start leads back.
    static Answer<Outcome> LoginWithMailData(const std::string& email, const std::string& password);
    static Answer<Outcome> LoginWithFBData(const std::string& accessToken);
    static Answer<Outcome> LoginWithGoogleData(const std::string& serverAuthCode);
    static Answer<Outcome> KeepLocalProgress();
    static void TakeCloudProgress(const PrefsOutcome& copy);

    // The account's copy. Where another device has gone on with it, nothing is sent until the player has chosen. What he
    // does in the menu is sent by itself within some seconds.
    static Answer<Outcome> SendPrefs();
    static void KeepCopy();  // with each hunt, match and purchase, of linked accounts; it may fail
    static Answer<PrefsOutcome> GetPlayerPrefs();
    static PrefsOutcome GetOthersProgress();  // of another device; without a text there is nothing to choose
    static bool FollowOthers();   // takes it when it goes on from just what this device has; false: he has to choose
    static Date GetLastPlayed();  // when this device's progress had its last hunt, match or purchase

    static void GetTime();  // asks the server again
};

}
