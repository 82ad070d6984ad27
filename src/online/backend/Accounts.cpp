/*
 * Keeps players' accounts in an SQLite database and answers requests about them. Nearly all
 * statements go through Do, which opens the database on first use and throws on errors, while
 * expected refusals come back as a reply with a code. A login puts a fresh ticket into sessions;
 * the script call SetSessionTicket then makes it the account's one ticket, which the other scripts
 * demand. Changes that must not be left half done run in Together, as one transaction. RunScript
 * finds the account and remembers answers, and RunForAccount picks the function.
 */
#include "online/backend/Accounts.h"

#include "engine/core/Log.h"
#include "engine/text/Letters.h"
#include "online/backend/Boards.h"
#include "online/backend/TOTPSigner.h"

#include <fcntl.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <limits>
#include <stdexcept>

namespace online {

namespace {

constexpr std::string_view idLetters = "0123456789ABCDEF";

// Run at every opening, so each statement must bear being repeated. A UNIQUE column may hold many
// NULLs in SQLite, which lets accounts without an email address or a name stand side by side. An
// identity belongs to one account, and an account has at most one identity per service.
const char* const tables = R"(
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
    CREATE TABLE IF NOT EXISTS accounts (
        id TEXT PRIMARY KEY, customId TEXT UNIQUE, userName TEXT UNIQUE, displayName TEXT UNIQUE COLLATE NOCASE,
        email TEXT UNIQUE COLLATE NOCASE, salt BLOB, password BLOB, ticket TEXT);
    CREATE TABLE IF NOT EXISTS sessions (ticket TEXT PRIMARY KEY, account TEXT);
    CREATE TABLE IF NOT EXISTS identities (
        service TEXT, token TEXT, account TEXT, PRIMARY KEY (service, token), UNIQUE (service, account));
    CREATE TABLE IF NOT EXISTS released (service TEXT, token TEXT, account TEXT, PRIMARY KEY (service, token));
    CREATE TABLE IF NOT EXISTS balances (
        account TEXT, currency TEXT, amount INTEGER, PRIMARY KEY (account, currency));
    CREATE TABLE IF NOT EXISTS scores (
        board TEXT, period INTEGER, account TEXT, score INTEGER, updates INTEGER, claimed INTEGER,
        PRIMARY KEY (board, period, account));
    CREATE TABLE IF NOT EXISTS seasons (
        season INTEGER, account TEXT, region TEXT, score INTEGER, best INTEGER, wins INTEGER, earned INTEGER,
        claimed INTEGER, PRIMARY KEY (season, account));
    CREATE TABLE IF NOT EXISTS data (account TEXT, key TEXT, value TEXT, PRIMARY KEY (account, key));
    CREATE TABLE IF NOT EXISTS receipts (signature TEXT PRIMARY KEY);
    CREATE TABLE IF NOT EXISTS answers (account TEXT, id TEXT, answer TEXT, PRIMARY KEY (account, id));)";

// The scrypt parameters belong to what is stored: with others, the same password and salt give
// another hash, and the stored ones would no longer match. A call needs about 128 × 16384 × 8
// bytes, which is 16 MB of memory.
std::string Hash(const std::string& password, const std::string& salt) {
    std::string hash(32, '\0');
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    if (EVP_PBE_scrypt(password.data(), password.size(), bytes(salt), salt.size(), 1 << 14, 8, 1, 0,
                       reinterpret_cast<unsigned char*>(hash.data()), hash.size()) != 1)
        throw std::runtime_error("a password can't be hashed");
    return hash;
}

bool IsDamaged(int result) { return result == SQLITE_NOTADB || result == SQLITE_CORRUPT; }

bool LooksLikeEmail(const std::string& text) {
    const std::size_t at = text.find('@'), dot = text.rfind('.');
    return at != std::string::npos && at > 0 && dot != std::string::npos && dot > at + 1 && dot + 1 < text.size() &&
           text.find_first_of(" \t\r\n") == std::string::npos;
}

}

Accounts::~Accounts() { sqlite3_close(database); }

// Called by each Do, and returns at once while a connection is there. A connection is kept only if
// the tables could be set up too, so a database that isn't null is ready for use.
void Accounts::Open() {
    if (database) return;
    if (!file.empty()) {  // its owner alone may read it
        // Creates the file before SQLite would do so with its own, wider mode. The mode counts for
        // a new file only; SQLite gives the -wal and -shm files the same rights as the database.
        const int handle = open(file.c_str(), O_RDWR | O_CREAT, 0600);
        if (handle >= 0) close(handle);
    }
    constexpr int patience = 2000;  // milliseconds, while another program writes
    int result = sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &database);
    sqlite3_busy_timeout(database, patience);
    if (result == SQLITE_OK) result = sqlite3_exec(database, tables, nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) return;
    // The message belongs to the connection, so it is copied before closing. SQLite usually hands
    // out a connection even when opening fails, and that one has to be closed as well.
    const std::string problem = sqlite3_errmsg(database);
    sqlite3_close(std::exchange(database, nullptr));
    // Tries again with a new file, but only when the damaged one is out of the way; otherwise this
    // would call itself without end.
    if (IsDamaged(result) && PutAside()) return Open();
    throw std::runtime_error(file + ": " + problem);
}

// A damaged file would keep everybody out for good. Players log in to new accounts by the id that their device has.
bool Accounts::PutAside() {
    std::error_code problem;
    std::filesystem::rename(file, file + ".damaged", problem);
    // An old write-ahead log must not be left beside a new database to which it doesn't belong.
    for (const char* rest : {"-wal", "-shm"}) std::filesystem::remove(file + rest, problem);
    // What counts is whether the name is free now, not what the rename reported.
    const bool isAway = !std::filesystem::exists(file, problem);
    if (isAway)
        engine::global<engine::Log>().Write(file + " is damaged (kept as " + file + ".damaged): accounts begin anew");
    return isAway;
}

// Runs a single statement, with the values bound to its parameters in order, and returns the rows
// with each column as text. A NULL becomes an empty string, so callers can't tell the two apart.
// Numbers go in as text too; the INTEGER columns turn them back. Any failure, a broken UNIQUE rule
// included, is thrown.
std::vector<Accounts::Row> Accounts::Do(const char* statement, const std::vector<std::string>& values) {
    Open();
    sqlite3_stmt* prepared = nullptr;
    int result = sqlite3_prepare_v2(database, statement, -1, &prepared, nullptr);
    // Finalizes the statement on every way out, also when an exception leaves the method. A
    // statement that could not be prepared is null, which sqlite3_finalize accepts.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> closing(prepared, sqlite3_finalize);
    // SQLite counts parameters from 1. The length is passed along because salts and hashes may
    // contain zero bytes, at which a C string would end.
    for (std::size_t i = 0; result == SQLITE_OK && i < values.size(); ++i)
        result = sqlite3_bind_text(prepared, int(i) + 1, values[i].data(), int(values[i].size()), SQLITE_TRANSIENT);
    std::vector<Row> rows;
    // A statement without rows gives SQLITE_DONE at the first step; SQLITE_OK here only means that
    // preparing and binding went well.
    while (result == SQLITE_OK || result == SQLITE_ROW) {
        result = sqlite3_step(prepared);
        if (result != SQLITE_ROW) break;
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
            // The blob is asked for before its size, the order that SQLite wants, since a
            // conversion may change the size.
            const void* bytes = sqlite3_column_blob(prepared, i);
            row.emplace_back(static_cast<const char*>(bytes), bytes ? sqlite3_column_bytes(prepared, i) : 0);
        }
    }
    if (result == SQLITE_DONE) return rows;
    const std::string problem = sqlite3_errmsg(database);
    if (IsDamaged(result)) {
        // The statement above isn't finalized yet, so plain sqlite3_close would refuse; the v2
        // call lets the connection go once the statement has. With database null, the next Do
        // opens a new file, while this call still throws.
        sqlite3_close_v2(std::exchange(database, nullptr));
        PutAside();
    }
    throw std::runtime_error(problem);
}

// Runs the work as one transaction: all its changes stay, or none if it throws. IMMEDIATE takes
// the write lock at the start, so no other program can change what the work has read before it
// writes. The work must not call Together itself, as SQLite refuses a BEGIN inside a transaction.
// A refusal that is returned, not thrown, is still committed, so the work should refuse before it
// writes.
template<class Work> auto Accounts::Together(Work work) {
    Do("BEGIN IMMEDIATE");
    try {
        auto result = work();
        Do("COMMIT");
        return result;
    } catch (...) {
        // Not through Do, which could throw in its turn and hide the first exception.
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

// Accepts the account's current ticket as well as those of logins that no script has taken up yet.
// An empty result means that the ticket belongs to nobody.
std::string Accounts::Owner(const std::string& ticket) {
    const auto found =
        Do("SELECT id FROM accounts WHERE ticket = ? UNION SELECT account FROM sessions WHERE ticket = ?",
           {ticket, ticket});
    return found.empty() ? "" : found[0][0];
}

// Leaves the account a single valid ticket. After logins on two devices, T1 and T2 both stand in
// sessions; taking up T2 stores it with the account and deletes both rows, so that T1 no longer
// finds an owner.
void Accounts::SetSession(const std::string& account, const std::string& ticket) {
    Do("UPDATE accounts SET ticket = ? WHERE id = ?", {ticket, account});
    Do("DELETE FROM sessions WHERE account = ?", {account});
}

// Tokens of other services are names already. One from "google" is a name, a '#' and a rest, and
// counts once: "anna#17" gives "anna" the first time and nothing the second. The last '#' divides
// it, so a name may contain one. Asking spends the token, even if the caller then refuses.
std::string Accounts::NameFrom(const std::string& service, const std::string& token) {
    if (service != "google") return token;
    return usedCodes.insert(token).second ? token.substr(0, token.rfind('#')) : "";
}

std::string Accounts::OwnerOf(const std::string& service, const std::string& name) {
    const auto found = Do("SELECT account FROM identities WHERE service = ? AND token = ?", {service, name});
    return found.empty() ? "" : found[0][0];
}

// The id must exist: at(0) throws if there is no such account.
Account Accounts::ReadAccount(const std::string& id) {
    const Row row = Do("SELECT id, customId, userName, displayName, email FROM accounts WHERE id = ?", {id}).at(0);
    Account account = {row[0], row[1], row[2], row[3], row[4], {}, {}, {}};
    for (const Row& identity : Do("SELECT service, token FROM identities WHERE account = ? ORDER BY service", {id})) {
        account.identities[identity[0]] = identity[1];
        if (identity[0] == "facebook") account.facebookInfo = FacebookInfo{identity[1], identity[1]};
        if (identity[0] == "google") account.googleInfo = GoogleInfo{identity[1], ""};
    }
    return account;
}

// The common end of all logins. The ticket goes into sessions only, so it serves Owner at once,
// but RunScript refuses it until SetSessionTicket has been called. Earlier tickets of the account
// stay valid until then.
Reply<LoginResult> Accounts::Welcome(const std::string& id, bool isNew) {
    const std::string ticket = SecureText(32, idLetters);
    Do("INSERT INTO sessions VALUES (?, ?)", {ticket, id});
    return {.value = {ticket, isNew, ReadAccount(id), {}}};
}

Reply<Account> Accounts::Describe(const std::string& ticket) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    return {.value = ReadAccount(id)};
}

Reply<LoginResult> Accounts::LogIn(const std::string& customId, bool createAccount) {
    if (customId.empty()) return {Code::InvalidParams, "The id is missing"};
    const auto find = [&] { return Do("SELECT id FROM accounts WHERE customId = ?", {customId}); };
    if (const auto found = find(); !found.empty()) return Welcome(found[0][0], false);
    if (!createAccount) return {Code::AccountNotFound, "User not found"};
    // If another program has added the same customId since the search, the UNIQUE column makes
    // this insert do nothing. Searching again then finds the account that is there, whoever made
    // it.
    Do("INSERT OR IGNORE INTO accounts (id, customId) VALUES (?, ?)", {SecureText(16, idLetters), customId});
    return Welcome(find().at(0)[0], true);
}

Reply<LoginResult> Accounts::LogInByEmail(const std::string& emailOrUserName, const std::string& password) {
    // ?1 stands twice for the one value. Accounts without a password hold NULL there, for which
    // the comparison isn't true, so they are not found. The email matches in either case of its
    // letters, the user name only exactly.
    const auto found =
        Do("SELECT id, salt, password FROM accounts WHERE password <> '' AND (email = ?1 OR userName = ?1)",
           {emailOrUserName});
    if (found.empty()) return {Code::AccountNotFound, "User not found"};
    const std::string hash = Hash(password, found[0][1]);
    // CRYPTO_memcmp needs two buffers of equal length, so the sizes are compared first. It takes
    // equally long wherever the bytes differ.
    if (hash.size() != found[0][2].size() || CRYPTO_memcmp(hash.data(), found[0][2].data(), hash.size()) != 0)
        return {Code::InvalidEmailOrPassword, "Invalid email address or password"};
    return Welcome(found[0][0], false);
}

Reply<LoginResult> Accounts::LogInWith(const std::string& service, const std::string& token, bool createAccount) {
    const std::string name = NameFrom(service, token);
    if (name.empty()) return {Code::InvalidParams, "The token is missing or used up"};
    // A known identity logs in to its account whether or not createAccount is set; the flag
    // matters for unknown ones only.
    if (const std::string owner = OwnerOf(service, name); !owner.empty()) return Welcome(owner, false);
    if (!createAccount) return {Code::AccountNotFound, "User not found"};
    const std::string id = SecureText(16, idLetters);
    Do("INSERT INTO accounts (id) VALUES (?)", {id});
    Do("INSERT INTO identities VALUES (?, ?, ?)", {service, name, id});
    return Welcome(id, true);
}

Reply<Nothing> Accounts::Link(const std::string& ticket, const std::string& service, const std::string& token) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    const std::string name = NameFrom(service, token);
    if (name.empty()) return {Code::InvalidParams, "The token is missing or used up"};
    // This check and the next mirror the two unique rules of the identities table. Asked
    // beforehand, they give the player a code of their own, where the insert would throw.
    if (!Do("SELECT token FROM identities WHERE service = ? AND account = ?", {service, id}).empty())
        return {Code::AccountAlreadyLinked, "The account is linked to this service"};
    if (!OwnerOf(service, name).empty()) return {Code::LinkedAccountAlreadyClaimed, "It belongs to another account"};
    Do("INSERT INTO identities VALUES (?, ?, ?)", {service, name, id});
    return {};
}

Reply<Nothing> Accounts::Unlink(const std::string& ticket, const std::string& service) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    if (Do("SELECT token FROM identities WHERE service = ? AND account = ?", {service, id}).empty())
        return {Code::AccountNotLinked, "The account is not linked to this service"};
    return Together([&]() -> Reply<Nothing> {
        // Remembers who gave the identity up; OverrideFacebook later demands this row before it
        // copies data. The * relies on both tables having the same columns in the same order. If
        // the identity was released before, the latest account replaces the earlier one.
        Do("INSERT OR REPLACE INTO released SELECT * FROM identities WHERE service = ? AND account = ?", {service, id});
        Do("DELETE FROM identities WHERE service = ? AND account = ?", {service, id});
        return {};
    });
}

Reply<Nothing> Accounts::FindByEmail(const std::string& email) {
    if (!Do("SELECT id FROM accounts WHERE email = ?", {email}).empty()) return {};
    return {Code::AccountNotFound, "User not found"};
}

Reply<Nothing> Accounts::AddPassword(const std::string& ticket, const std::string& userName, const std::string& email,
                                     const std::string& password) {
    constexpr std::size_t shortest = 6, longest = 100;  // letters
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    if (!LooksLikeEmail(email)) return {Code::InvalidEmailAddress, "Invalid email address"};
    // Counted in letters, not bytes, so that a password in another script isn't taken for a longer
    // one.
    const std::size_t length = engine::ToLetters(password).size();
    if (length < shortest || length > longest) return {Code::InvalidPassword, "Invalid password"};
    // The address is set once; this method doesn't replace it or the password that came with it.
    if (!Do("SELECT email FROM accounts WHERE id = ?", {id}).at(0)[0].empty())
        return {Code::AccountAlreadyLinked, "The account has an email address"};
    if (!Do("SELECT id FROM accounts WHERE email = ?", {email}).empty())
        return {Code::EmailAddressNotAvailable, "Email address not available"};
    // A fresh salt for each account makes equal passwords give different hashes.
    const std::string salt = SecureBytes(16);
    Do("UPDATE accounts SET userName = ?, email = ?, salt = ?, password = ? WHERE id = ?",
       {userName, email, salt, Hash(password, salt), id});
    return {};
}

Reply<std::string> Accounts::Rename(const std::string& ticket, const std::string& name) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    // displayName ignores case, so "Anna" is taken once "anna" exists. The player's own row is
    // left out, which lets her change the case of her own name.
    if (!Do("SELECT id FROM accounts WHERE displayName = ? AND id <> ?", {name, id}).empty())
        return {Code::NameNotAvailable, "Name not available"};
    Do("UPDATE accounts SET displayName = ? WHERE id = ?", {name, id});
    return {.value = name};
}

Reply<Nothing> Accounts::Update(const std::string& ticket, const Texts& data, const std::vector<std::string>& removed) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    // Removals come after the writes, so a key that stands in both lists ends up removed. If one
    // statement fails, none of the changes stay.
    return Together([&]() -> Reply<Nothing> {
        for (const auto& [key, value] : data) Do("INSERT OR REPLACE INTO data VALUES (?, ?, ?)", {id, key, value});
        for (const std::string& key : removed) Do("DELETE FROM data WHERE account = ? AND key = ?", {id, key});
        return {};
    });
}

Reply<Texts> Accounts::Read(const std::string& ticket, const std::vector<std::string>& keys) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    Reply<Texts> reply;
    // A key without a value is left out of the reply, so the caller can tell it from an empty
    // text.
    for (const std::string& key : keys)
        if (const auto found = Do("SELECT value FROM data WHERE account = ? AND key = ?", {id, key}); !found.empty())
            reply.value[key] = found[0][0];
    return reply;
}

Reply<Balances> Accounts::Inventory(const std::string& ticket) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    Reply<Balances> reply;
    for (const Row& row : Do("SELECT currency, amount FROM balances WHERE account = ?", {id}))
        reply.value[row[0]] = std::stoi(row[1]);
    return reply;
}

Reply<int> Accounts::ChangeBalance(const std::string& ticket, const std::string& currency, long long by) {
    const std::string id = Owner(ticket);
    if (id.empty()) return {Code::InvalidSessionTicket, "The session is over"};
    if (currency.empty()) return {Code::InvalidParams, "The currency is missing"};
    // Reading and writing share a transaction, or two changes at once could start from the same
    // amount and one would be lost.
    return Together([&]() -> Reply<int> {
        const auto found = Do("SELECT amount FROM balances WHERE account = ? AND currency = ?", {id, currency});
        // Summed as long long, so that going past the largest int is noticed instead of wrapping.
        // With 50 there and by = -70, the sum is -20: the change is refused and the balance stays
        // 50.
        const long long now = (found.empty() ? 0 : std::stoll(found[0][0])) + by;
        if (now < 0 || now > std::numeric_limits<int>::max()) return {Code::InvalidParams, "It can't be so much"};
        Do("INSERT OR REPLACE INTO balances VALUES (?, ?, ?)", {id, currency, std::to_string(now)});
        return {.value = int(now)};
    });
}

Reply<Nothing> Accounts::UseReceipt(const std::string& ticket, const std::string& signature) {
    if (!IsValid(ticket)) return {Code::InvalidSessionTicket, "The session is over"};
    // A receipt counts once for all accounts together, not once for each.
    if (!Do("SELECT signature FROM receipts WHERE signature = ?", {signature}).empty())
        return {Code::ReceiptAlreadyUsed, "Receipt already used"};
    Do("INSERT INTO receipts VALUES (?)", {signature});
    return {};
}

ScriptResult Accounts::ScriptAnswer(int resultType, engine::Value value) {
    ScriptResult answer{.result = engine::Value::OfKind(engine::Value::Named), .error = "", .logs = {}};
    answer.result.Add("ResultType", resultType);
    // A missing value leaves the field out altogether instead of writing an empty one.
    if (value.kind != engine::Value::None) answer.result.Add("Value", std::move(value));
    return answer;
}

ScriptResult Accounts::RunScript(const std::string& name, const std::string& ticket, const std::string& login,
                                 const engine::Value& parameters, engine::Date now) {
    constexpr int success = 0, wrongSessionTicket = 7;
    if (name == "SetSessionTicket") {
        // Looks in sessions alone, unlike Owner. SetSession deletes the row, so a ticket can be
        // taken up once.
        const auto session = Do("SELECT account FROM sessions WHERE ticket = ?", {ticket});
        if (session.empty()) return ScriptAnswer(wrongSessionTicket);
        SetSession(session[0][0], ticket);
        return ScriptAnswer(success);
    }
    // Only the ticket stored with the account counts here; one fresh from a login has to go
    // through SetSessionTicket first.
    const auto holder = Do("SELECT id FROM accounts WHERE ticket = ?", {ticket});
    if (holder.empty()) return ScriptAnswer(wrongSessionTicket);
    const engine::Value* const id = parameters.Find("Id");
    if (!id || id->text.empty()) return RunForAccount(name, holder[0][0], login, parameters, now);

    // What brings the player something has an id: a repeat gets the same answer, and changes nothing.
    return Together([&]() -> ScriptResult {
        const std::string& account = holder[0][0];
        // Answers are found by account and id, without the function's name, so an id must not be
        // used again for another call. As search, work and storing share a transaction, the same
        // call sent twice at once is done once.
        const auto before = Do("SELECT answer FROM answers WHERE account = ? AND id = ?", {account, id->text});
        if (!before.empty()) return {.result = engine::ParseJson(before[0][0]), .error = "", .logs = {}};
        const ScriptResult answer = RunForAccount(name, account, login, parameters, now);
        const engine::Value* const type = answer.result.Find("ResultType");
        // Only successes are kept, so a call that was refused may be repeated with the same id and
        // is then tried afresh.
        if (type && type->text == std::to_string(success))
            Do("INSERT INTO answers VALUES (?, ?, ?)", {account, id->text, ToJson(answer.result)});
        return answer;
    });
}

ScriptResult Accounts::RunForAccount(const std::string& name, const std::string& account, const std::string& login,
                                     const engine::Value& parameters, engine::Date now) {
    // A missing parameter gives an empty value instead of null, so its text can be read without a
    // check.
    const auto given = [&](std::string_view key) {
        const engine::Value* found = parameters.Find(key);
        return found ? *found : engine::Value();
    };
    const std::string board = given("LeaderboardName").text;
    constexpr int success = 0;
    if (name == "CheckSessionTicket") return ScriptAnswer(success);
    if (name == "GetPrizeLeaderboardData") return GetPrizeLeaderboardData(account, now);
    if (name == "GetPrizes") return GetPrizes(account, given("LeaderboardNames"), now);
    if (name == "GetPlayers") return GetPlayers(account, board, now);
    if (name == "SubmitScore") return SubmitScore(account, board, std::atoi(given("Score").text.c_str()), now);
    // login is a second ticket, for the other account: the data is handed out only if that
    // ticket's owner is the user asked for. Otherwise the call falls through and ends as an
    // unknown function.
    if (name == "GetUserData" && Owner(login) == given("User").text) return GetUserData(Owner(login), given("Keys"));
    if (name == "GetTavroUserData" && Owner(login) == given("User").text) return Document(Reached(Owner(login)));
    if (name == "OverrideFacebook") return OverrideFacebook(account, given("PlayFabId").text, given("Keys"));
    if (name == "GetFacebookFriends") return GetFacebookFriends(account);
    if (name == "GetFacebookFriendsUserData") return GetFacebookFriendsUserData(given("Users"));
    if (name == "RegionEnable") return ScriptAnswer(success, engine::Value(servesRegion ? "True" : "False"));
    if (name == "ClaimReward") return ClaimReward(account, board, now);
    if (name == "StartGame") return ScriptAnswer(success);
    // Without league settings the functions below don't exist for the caller; those above work
    // either way.
    if (leagues.kind == engine::Value::None) return {.result = {}, .error = "There is no function " + name, .logs = {}};
    if (name == "GetLeagueLeaderboardData") return GetLeagueLeaderboardData(account, now);
    if (name == "GetLeagueLeaderboardPlayers") return GetLeagueLeaderboardPlayers(account, now);
    if (name == "SubmitLeagueLeaderboardScore") return SubmitLeagueLeaderboardScore(account, parameters, now);
    if (name == "CollectLeagueLeaderboardReward") return CollectLeagueLeaderboardReward(account, now);
    return {.result = {}, .error = "There is no function " + name, .logs = {}};
}

// Of an account that the player has just come to by another way.
ScriptResult Accounts::GetUserData(const std::string& account, const engine::Value& keys) {
    // The second value is a copy of the first while that is still empty, a short way to get two of
    // the same kind.
    engine::Value answer = engine::Value::OfKind(engine::Value::Named), data = answer;
    for (const engine::Value& key : keys.items)
        if (const auto found = Do("SELECT value FROM data WHERE account = ? AND key = ?", {account, key.text});
            !found.empty())
            data.Add(key.text, found[0][0]);
    answer.Add("playfabID", account);
    answer.Add("data", data);
    // The whole answer travels as JSON text inside the value, so the receiver has to parse it a
    // second time.
    return ScriptAnswer(0, engine::Value(ToJson(answer)));
}

// All others here who are known there. What they have reached is asked for separately, some at a time.
ScriptResult Accounts::GetFacebookFriends(const std::string& account) {
    engine::Value users = engine::Value::OfKind(engine::Value::List), ids = users;
    for (const Row& row : Do("SELECT account, token FROM identities WHERE service = 'facebook' AND account <> ? "
                             "ORDER BY token",
                             {account})) {
        users.items.push_back(Record({{"playfabID", row[0]}, {"facebookID", row[1]}}));
        // Each id goes into both lists, because no user's progress is included yet; the second
        // list is what GetFacebookFriendsUserData can be asked for.
        ids.items.emplace_back(row[0]);
    }
    return Document(Record({{"userList", users}, {"userWithoutDataList", ids}}));
}

// How far a player has come in the sister game; of who isn't known to the network, no more than his id.
engine::Value Accounts::Reached(const std::string& account) {
    // The join with identities is what keeps others private: an account without a "facebook"
    // identity gives no rows, and the record stays with its id alone. Of the values, "lv" becomes
    // a number and the others stay text.
    engine::Value user = Record({{"playfabID", account}});
    for (const Row& row : Do("SELECT key, value FROM data JOIN identities USING (account) WHERE service = 'facebook' "
                             "AND account = ? AND key IN ('soft', 'hard', 'avatarId', 'bestTrophie', 'lv')",
                             {account}))
        user.Add(row[0], row[0] == "lv" ? engine::Value(std::atoi(row[1].c_str())) : engine::Value(row[1]));
    return user;
}

ScriptResult Accounts::GetFacebookFriendsUserData(const engine::Value& accounts) {
    constexpr std::size_t most = 50;
    engine::Value users = engine::Value::OfKind(engine::Value::List), rest = users;
    for (const engine::Value& id : accounts.items) {
        // Those beyond the limit are handed back for the next call. Of 120 ids, the first call
        // answers 50 and returns 70, the second returns 20, and the third returns none.
        if (users.items.size() == most) {
            rest.items.push_back(id);
            continue;
        }
        users.items.push_back(Reached(id.text));
    }
    return Document(Record({{"userList", users}, {"userWithoutDataList", rest}}));
}

// Copies data of the account from which this one has just taken its identity over: nobody else's, and once.
ScriptResult Accounts::OverrideFacebook(const std::string& account, const std::string& old, const engine::Value& keys) {
    constexpr int success = 0, wrongUser = 2;
    // Deleting is the proof and the use of it in one step. Say the old account unlinks token F,
    // which puts F into released, and this account links F. Then the row of the old account
    // matches this one's identity, is deleted and returned, and the copy may go on. A second call
    // finds no row and gets wrongUser.
    if (Do("DELETE FROM released WHERE account = ? AND (service, token) IN "
           "(SELECT service, token FROM identities WHERE service = 'facebook' AND account = ?) RETURNING token",
           {old, account})
            .empty())
        return ScriptAnswer(wrongUser, engine::Value("It is another player's"));
    // A key that the old account lacks selects nothing, so this account keeps its own value for
    // it. The old account's data stays as it is.
    for (const engine::Value& key : keys.items)
        Do("INSERT OR REPLACE INTO data SELECT ?, key, value FROM data WHERE account = ? AND key = ?",
           {account, old, key.text});
    return ScriptAnswer(success);
}

// The new ticket is given to nobody, so every ticket of the account stops working, the one passed
// in included. An unknown ticket has no owner, and then nothing changes.
void Accounts::TakeOver(const std::string& ticket) { SetSession(Owner(ticket), SecureText(32, idLetters)); }

}
