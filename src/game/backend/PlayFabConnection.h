// The backend as the game sees it: the player's account, the copy of the saved state that is kept with it, and the
// clock by which all real time runs. Calls return at once; who wants the outcome awaits it:
//
//     const Outcome login = co_await PlayFabConnection::Login();
//     if (login.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup({});
#pragma once

#include "game/backend/PlayfabPrizeLeaderboard.h"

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
    static void TakeCloudProgress(const std::string& prefsText);

    static Answer<Outcome> SendPrefs();
    static void KeepCopy();  // of a linked account, from time to time; who plays elsewhere is told in the next menu
    static Answer<PrefsOutcome> GetPlayerPrefs();

    static void GetTime();                   // asks the server again
    static Date ServerTime();                // the device's until the server has answered
    static Date ServerPlayerTime();          // the same in the player's time zone
    static Date GetResetDate(int days);      // 00:00 of the server's day so many days from now
    static void SetServerTime(Date answer);  // just received

    // Boards with prizes, as they were last loaded: after each login, and when it is asked for.
    static Answer<Outcome> GetPrizeLeaderboardData();
    static Answer<Outcome> LoadRewards();  // what the player has won and not claimed
    static bool HasRewardsOfToday();
    static Answer<PlayersOutcome> LoadPlayers(const std::string& name);
    static std::optional<PlayerPrizeLeaderboard> GetPlayer(const std::string& name);  // the own line, as last listed
    static Answer<Outcome> SubmitScore(const std::string& name, int totalCollected);
    static Answer<Outcome> ClaimReward(const std::string& name, const std::string& id);  // the same id: a repeat
    static bool IsLeaderboardValid(const std::string& name);                             // it has been loaded
    static void ResetLeaderboard(const std::string& name);  // a new day: forgets what an older one has loaded
    static const std::vector<PrizeData>* GetPrizes(const std::string& name);
    static const PrizeData* GetPrizes(const std::string& name, int position);
    static const PlayerPrize* GetPlayerReward(const std::string& name);
    static const PlayerPrize* GetLeaderboardPlayerPrize(const std::string& name);
    static int ParseReward(std::string_view key);  // the item's id; 0 for an unknown one
};

}
