// What the backend's stand-in keeps, and the rules by which it answers. Used by one thread at a time.
#pragma once

#include "online/backend/Backend.h"

#include <mutex>

struct sqlite3;
struct sqlite3_stmt;

namespace online {

class Accounts {
public:
    explicit Accounts(std::string file) : file(std::move(file)) {}
    ~Accounts();

    using Code = PlayFabErrorCode;
    Reply<LoginResult> LogIn(const std::string& customId, bool createAccount);
    Reply<LoginResult> LogInByEmail(const std::string& email, const std::string& password);
    Reply<Nothing> Recover(const std::string& email);
    Reply<Nothing> AddPassword(const std::string& ticket, const std::string& userName, const std::string& email,
                               const std::string& password);
    Reply<std::string> Rename(const std::string& ticket, const std::string& name);
    Reply<Nothing> Update(const std::string& ticket, const Texts& data, const std::vector<std::string>& removed);
    Reply<Texts> Read(const std::string& ticket, const std::vector<std::string>& keys);
    Reply<Nothing> UseReceipt(const std::string& ticket, const std::string& signature);
    Reply<engine::Value> RunScript(const std::string& name, const std::string& ticket);
    bool IsValid(const std::string& ticket) { return !Owner(ticket).empty(); }

    std::mutex mutex;

private:
    // Every value is bound, none is ever part of the statement.
    using Row = std::vector<std::string>;
    std::vector<Row> Do(const char* statement, const std::vector<std::string>& values = {});
    void Open();
    std::string Owner(const std::string& ticket);  // its account while it is the account's last one, else empty
    Reply<LoginResult> Welcome(const std::string& id, bool isNew);

    const std::string file;
    sqlite3* database = nullptr;
};

}
