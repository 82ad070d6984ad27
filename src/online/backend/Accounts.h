// What the backend's stand-in keeps, and the rules by which it answers. Used by one thread at a time.
#pragma once

#include "online/backend/Backend.h"

#include <mutex>
#include <set>

struct sqlite3;
struct sqlite3_stmt;

namespace online {

class Accounts {
public:
    explicit Accounts(std::string file) : file(std::move(file)) {}
    ~Accounts();

    using Code = PlayFabErrorCode;
    Reply<LoginResult> LogIn(const std::string& customId, bool createAccount);
    Reply<LoginResult> LogInByEmail(const std::string& emailOrUserName, const std::string& password);
    // Here a token is the name that the player has with the other service; one of Google's serves once: "Anna#1".
    Reply<LoginResult> LogInWith(const std::string& service, const std::string& token, bool createAccount);
    Reply<Account> Describe(const std::string& ticket);
    Reply<Nothing> Link(const std::string& ticket, const std::string& service, const std::string& token);
    Reply<Nothing> Unlink(const std::string& ticket, const std::string& service);
    Reply<Nothing> FindByEmail(const std::string& email);
    Reply<Nothing> AddPassword(const std::string& ticket, const std::string& userName, const std::string& email,
                               const std::string& password);
    Reply<std::string> Rename(const std::string& ticket, const std::string& name);
    Reply<Nothing> Update(const std::string& ticket, const Texts& data, const std::vector<std::string>& removed);
    Reply<Texts> Read(const std::string& ticket, const std::vector<std::string>& keys);
    Reply<Balances> Inventory(const std::string& ticket);
    Reply<int> ChangeBalance(const std::string& ticket, const std::string& currency, long long by);
    Reply<Nothing> UseReceipt(const std::string& ticket, const std::string& signature);
    // For the account that has this ticket. `login` is the session that the client now speaks for, mostly the same.
    ScriptResult RunScript(const std::string& name, const std::string& ticket, const std::string& login,
                           const engine::Value& parameters, engine::Date now);
    static ScriptResult ScriptAnswer(int resultType, engine::Value value = {});
    bool IsValid(const std::string& ticket) { return !Owner(ticket).empty(); }
    void TakeOver(const std::string& ticket);  // by another device of the same player

    std::mutex mutex;
    engine::Value leagues;  // of the arena: what the game is told of them, and what a match pays
    std::string region;     // of this device's player
    bool servesRegion = true;

private:
    // Every value is bound, none is ever part of the statement.
    using Row = std::vector<std::string>;
    std::vector<Row> Do(const char* statement, const std::vector<std::string>& values = {});
    void Open();
    bool PutAside();
    // The account of a session: the one that has taken it over, or one that has just logged in. Else empty.
    std::string Owner(const std::string& ticket);
    void SetSession(const std::string& account, const std::string& ticket);      // its other sessions can't come back
    std::string NameFrom(const std::string& service, const std::string& token);  // none when it was used before
    std::string OwnerOf(const std::string& service, const std::string& name);
    Account ReadAccount(const std::string& id);
    Reply<LoginResult> Welcome(const std::string& id, bool isNew);

    // Boards whose best places win prizes. They begin anew each day or week; what was won waits to be claimed.
    ScriptResult SubmitScore(const std::string& account, const std::string& board, int score, engine::Date now);
    ScriptResult GetPlayers(const std::string& account, const std::string& board, engine::Date now);
    ScriptResult GetPrizeLeaderboardData(const std::string& account, engine::Date now);
    ScriptResult GetPrizes(const std::string& account, const engine::Value& boards, engine::Date now);
    ScriptResult ClaimReward(const std::string& account, const std::string& board, engine::Date now);
    std::vector<Row> Ranks(const std::string& board, long long period);  // account, score, name; the best first
    ScriptResult GetUserData(const std::string& account, const engine::Value& keys);
    ScriptResult GetFacebookFriends(const std::string& account);
    engine::Value Reached(const std::string& account);
    ScriptResult GetFacebookFriendsUserData(const engine::Value& accounts);
    ScriptResult OverrideFacebook(const std::string& account, const std::string& old, const engine::Value& keys);
    ScriptResult RunForAccount(const std::string& name, const std::string& account, const std::string& login,
                               const engine::Value& parameters, engine::Date now);
    template<class Work> auto Together(Work work);  // on the disk it is done wholly or not at all
    engine::Value WaitingPrize(const std::string& account, const std::string& board, engine::Date now);

    // The arena's leagues.
    struct Hunter {
        std::string account, name, region;
        int trophies = 0, wins = 0, earned = 0;
    };
    struct Season {
        long long number = 0;
        int trophies = 0;  // at its end
    };
    std::vector<Hunter> Hunters(long long season, engine::Date now);
    std::optional<Season> Unclaimed(const std::string& account, engine::Date now);
    ScriptResult GetLeagueLeaderboardData(const std::string& account, engine::Date now);
    ScriptResult GetLeagueLeaderboardPlayers(const std::string& account, engine::Date now);
    ScriptResult SubmitLeagueLeaderboardScore(const std::string& account, const engine::Value& match, engine::Date now);
    ScriptResult CollectLeagueLeaderboardReward(const std::string& account, engine::Date now);

    const std::string file;
    sqlite3* database = nullptr;
    std::set<std::string> usedCodes;
};

}
