// Who is logged in, and all ways to log in and to change the account. One login at a time: a second one waits.
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct TimeOutcome : Outcome {
    Date time = {};
};

struct InventoryOutcome : Outcome {
    online::Balances virtualCurrency = {};
};

struct BalanceOutcome : Outcome {
    int balance = 0;
};

struct FlagOutcome : Outcome {
    bool value = false;
};

struct PlayFabAuthentication {
    static void Init(const std::string& secretKey, int version);
    static bool LoggedIn();
    static void LogOut() { global<PlayFabAuthentication>().loggedIn = false; }
    static std::string Name();  // the display name, or what else names the account

    static std::string CustomId();  // of the account that this device was last logged in to; by it alone it comes back
    static std::string NewCustomId();

    static Answer<Outcome> LoginWithCustomID();  // the kept one
    static Answer<Outcome> LoginWithCustomData(const std::string& customId);
    static Answer<Outcome> CreateAccount();
    static Answer<Outcome> LoginWithEmail(const std::string& email, const std::string& password);
    static Answer<Outcome> LoginWithFB(const std::string& accessToken, bool createAccount);
    static Answer<Outcome> LoginWithGoogle(const std::string& serverAuthCode, bool createAccount);
    static Answer<Outcome> LoginWithIdentity(const std::string& service, const std::string& token,
                                             bool createAccount = false);

    static Answer<Outcome> ResetUserPassword(const std::string& email);
    static Answer<Outcome> LinkUserEmail(const std::string& email, const std::string& password);
    static Answer<Outcome> LinkFacebook(const std::string& accessToken);
    static Answer<Outcome> LinkGoogle(const std::string& serverAuthCode);
    static Answer<Outcome> SetDisplayName(const std::string& newName);
    static Answer<TimeOutcome> GetTime();
    static Answer<InventoryOutcome> GetUserInventory();
    static Answer<BalanceOutcome> AddUserVirtualCurrencyRequest(const std::string& virtualCurrency, int amount);
    static Answer<BalanceOutcome> SubtractUserVirtualCurrency(const std::string& virtualCurrency, int amount);
    static Answer<FlagOutcome> RegionEnable();  // whether the service is open where this device is

    std::string email, displayName, userName, playFabId;
    std::optional<online::FacebookInfo> facebookInfo;  // none when it is not linked
    std::optional<online::GoogleInfo> googleInfo;
    std::string sessionTicket, tokenSecretKey;  // neither is ever written to a log
    int appVersion = 0, TokenValidTime = 60;    // seconds
    online::Texts titleData;
    bool initialized = false, loggedIn = false;
    bool isLoggingIn = false;
};

}
