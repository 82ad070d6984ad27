// The service that keeps accounts, their data and the time, as the game's client speaks with it. This stand-in keeps
// them in a file of its own; two players' folders with the same file are two devices on one service. Every call
// returns at once, and its answer comes later on the main thread:
//
//     const auto reply = co_await global<Backend>().LoginWithCustomID(id, false);
//     if (reply.IsGood()) Welcome(reply.value.account);
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Sequence.h"
#include "online/Attempt.h"

namespace online {

enum class PlayFabErrorCode {
    None = 0,
    InvalidParams = 1000,
    AccountNotFound = 1001,
    InvalidEmailAddress = 1005,
    EmailAddressNotAvailable = 1006,
    InvalidUsername = 1007,
    InvalidPassword = 1008,
    NameNotAvailable = 1009,
    AccountAlreadyLinked = 1011,
    LinkedAccountAlreadyClaimed = 1012,
    AccountNotLinked = 1014,
    ReceiptAlreadyUsed = 1022,
    InvalidSessionTicket = 1100,
    ServiceUnavailable = 1123,
    InvalidEmailOrPassword = 1142,
    RequestRateLimitExceeded = 1199,
    DataUpdateRateExceeded = 1287
};

template<class T> struct Reply {
    PlayFabErrorCode error = PlayFabErrorCode::None;
    std::string message = "";
    T value{};
    bool IsGood() const { return error == PlayFabErrorCode::None; }
};

struct Nothing {};
using Texts = engine::Dictionary<std::string, std::string>;
using Balances = engine::Dictionary<std::string, int>;  // by the currency's code

struct FacebookInfo {
    std::string facebookID, facebookFullName;
};

struct GoogleInfo {
    std::string googleID, mail;
};

struct Account {
    std::string playFabId, customId, userName, displayName, email;
    std::optional<FacebookInfo> facebookInfo;  // who the player is there, once it is linked
    std::optional<GoogleInfo> googleInfo;
    Texts identities;  // all that are linked: service and name there
};

struct LoginResult {
    std::string sessionTicket;  // of the calls that follow; a secret
    bool newlyCreated = false;
    Account account;
    Texts titleData;
};

struct ScriptResult {      // of a function on the server
    engine::Value result;  // {"ResultType": 0, "Value": ...}
    std::string error;     // by which it broke off; empty when it came to its end
    struct Log {
        std::string level;
        engine::Value data;
        std::string message = "";
    };
    std::vector<Log> logs;
};

class Accounts;

class Backend {
public:
    template<class T> using Later = engine::Answer<Reply<T>>;

    // Logging in. The client then speaks for this account.
    Later<LoginResult> LoginWithCustomID(std::string customId, bool createAccount);
    Later<LoginResult> LoginWithEmailAddress(std::string email, std::string password);
    // By what another service gives its client: "facebook", "google", "steam" and others.
    Later<LoginResult> LoginWithIdentity(std::string service, std::string token, bool createAccount);
    Later<Nothing> SendAccountRecoveryEmail(std::string email);

    // For the account that is logged in. One that was logged in elsewhere since gets InvalidSessionTicket.
    Later<engine::Date> GetTime();
    Later<Account> GetAccountInfo();
    Later<Texts> GetTitleData(std::vector<std::string> keys);
    Later<Nothing> AddUsernamePassword(std::string userName, std::string email, std::string password);
    Later<Nothing> LinkIdentity(std::string service, std::string token);  // "facebook", "google" and others
    Later<Nothing> UnlinkIdentity(std::string service);
    Later<std::string> UpdateUserTitleDisplayName(std::string name);  // the name as it is now
    Later<Nothing> UpdateUserData(Texts data, std::vector<std::string> keysToRemove);
    Later<Texts> GetUserData(std::vector<std::string> keys);
    Later<Balances> GetUserInventory();
    Later<int> ChangeUserVirtualCurrency(std::string currency, long long by);  // the balance as it is now
    Later<Nothing> ValidateGooglePlayPurchase(std::string receiptJson, std::string signature);

    // Its parameters carry ticket and token.
    Later<ScriptResult> ExecuteCloudScript(std::string name, engine::Value parameters, std::optional<int> revision);
    void WritePlayerEvent(const std::string& name, engine::Value body);

    // Another device takes over the account that is logged in here.
    void OpenElsewhere();

    Attempt call;               // how every call is answered
    bool losesAnswers = false;  // what is asked for is done, but nobody hears of it
    std::string file;           // of the accounts; in the player's folder when empty
    std::string secretKey;      // with which tokens are signed
    Texts titleData;
    bool servesRegion = true;         // where this device is
    bool sendsMail = false;           // a computer at home has nobody who would carry it
    std::vector<std::string> events;  // names of those that were written

private:
    template<class T, class Work> Later<T> Ask(Work work);
    template<class Work> Later<LoginResult> LogIn(Work work);
    Accounts& Open();
    std::shared_ptr<Accounts> accounts;
    std::string ticket;  // of the last login: for its account the client speaks
};

}
