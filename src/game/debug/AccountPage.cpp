/*
 * Draws the account page of the debug menu and runs what its buttons ask of the online service.
 * The page itself shows only what is known at once; a button that needs an answer launches a
 * coroutine, which awaits it and writes one or more lines to the log. So a press changes nothing
 * on the page until the connection's own state changes. Failures are put into words there too, and
 * none of them is thrown on.
 */
#include "game/backend/AccountLinks.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabHelper.h"
#include "game/backend/ServerTime.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/PlayFabConnection.h"

namespace game {

namespace {

// An absent value gets a text of its own, so that the label doesn't vanish from the row.
void ShowOr(const std::string& text, const char* none) { DebugLabel(text.empty() ? none : text); }

// To the account that this device had last, or to a new one; then the server's clock runs.
Sequence Login() {
    // Captures nothing, so it can be used after any of the waits below.
    const auto tell = [](const std::string& what, const Outcome& outcome) {
        global<Log>().Write(what + (outcome.IsGood() ? " is done" : " failed: " + Reason(outcome)));
    };
    const Outcome login = co_await PlayFabAuthentication::LoginWithCustomID();
    tell("The login", login);
    if (login.IsGood()) PlayFabConnection::GetTime();
    // Only this error leads to a new account. Any other failure is just logged, so that a login
    // that fails for another reason doesn't move the device to a different account.
    if (login.error == ErrorType::NoAccountSaved) tell("A new account", co_await PlayFabConnection::CreateAccount());
}

Sequence Describe() {
    // The outcome lives in the coroutine's frame, which keeps the reference to its account valid.
    // The optional parts below are added by what they hold, not by whether the call succeeded.
    const AccountOutcome outcome = co_await AccountLinks::GetAccountInfo();
    const online::Account& account = outcome.account;
    std::string text = outcome.IsGood() ? "account " + account.playFabId + " of " + account.displayName
                                        : "no account: " + Reason(outcome);
    for (const auto& [service, name] : account.identities) text += ", " + service + " " + name;
    if (!account.userName.empty()) text += ", user name " + account.userName;
    if (!account.email.empty()) text += ", e-mail " + account.email;
    global<Log>().Write(text);
}

Sequence ListFriends() {
    const FriendsOutcome outcome = co_await AccountLinks::GetFacebookFriends();
    std::string text = outcome.IsGood() ? "friends:" : "no friends: " + Reason(outcome);
    // Prints the Facebook numbers alone; a good outcome without friends leaves just "friends:".
    for (const auto& one : outcome.userList) text += " " + one.facebookID;
    global<Log>().Write(text);
}

// Serves both games, whose owners need only have a playfabID. The owner is looked at before the
// outcome: if there is one, the Facebook account counts as taken, whatever IsGood() says, and the
// log names the account that has it.
template<class User> void TellLink(const std::string& who, const OwnerOutcome<User>& outcome) {
    std::string text = "Facebook " + who;
    if (outcome.user) text += " belongs to account " + outcome.user->playfabID;
    else text += outcome.IsGood() ? " is linked" : " isn't linked: " + Reason(outcome);
    global<Log>().Write(text);
}

// The stand-in knows everybody by his name alone.
Sequence LinkFacebook(std::string who, bool isForSisterGame) {
    // The name is a parameter by value because the coroutine goes on after the page's own string
    // is gone.
    if (isForSisterGame) TellLink(who, co_await AccountLinks::LinkFacebookAccountForTavro(who));
    else TellLink(who, co_await AccountLinks::LinkFacebook(who, {"prefsKey_0"}));
}

Sequence TakeOverFacebook(std::string who, bool isForSisterGame) {
    // Only the chosen call is made; both give the same kind of outcome, so one line can report
    // either.
    const Outcome outcome = co_await (isForSisterGame ? AccountLinks::OverrideFacebookAccountInTavro(who)
                                                      : AccountLinks::OverrideFacebook(who, {}));
    global<Log>().Write("Facebook " + who + (outcome.IsGood() ? " is taken over" : " stays there: " + Reason(outcome)));
}

Sequence UnlinkAll() {
    std::vector<AccountType> kinds;
    // Takes the kinds from the enum's list of names, so a kind added there is asked for here as
    // well.
    for (const EnumName& kind : EnumNames(AccountType())) kinds.push_back(AccountType(kind.number));
    const LinksOutcome outcome = co_await AccountLinks::UnlinkAccounts(kinds);
    std::string text = outcome.IsGood() ? "unlinked:" : "nothing unlinked: " + Reason(outcome);
    // Names just the kinds that the answer lists as unlinked, which may be fewer than were asked
    // for.
    for (const AccountType kind : outcome.successList) text += " " + NameOf(kind);
    global<Log>().Write(text);
}

// What the service keeps for this account, once some gold was added or taken there.
Sequence ShowInventory(int added) {
    const char* const gold = "GO";
    // The sign picks the call, and the amount sent is positive either way: -10 becomes a
    // subtraction of 10, and 0 only reads. Each change is awaited before the inventory is asked
    // for, so the amounts below come after it. Its own outcome isn't logged.
    if (added > 0) co_await PlayFabAuthentication::AddUserVirtualCurrencyRequest(gold, added);
    if (added < 0) co_await PlayFabAuthentication::SubtractUserVirtualCurrency(gold, -added);
    const FlagOutcome region = co_await PlayFabAuthentication::RegionEnable();
    const InventoryOutcome outcome = co_await PlayFabAuthentication::GetUserInventory();
    std::string text = outcome.IsGood() ? "the service keeps" : "no inventory: " + Reason(outcome);
    for (const auto& [currency, amount] : outcome.virtualCurrency)
        text += " " + std::to_string(amount) + " " + currency;
    // The flag counts only if its call succeeded; otherwise the reason is logged in place of yes
    // or no.
    const char* const served = region.value ? "; the region is served" : "; the region is not served";
    global<Log>().Write(text + (region.IsGood() ? served : "; no word of the region: " + Reason(region)));
}

// Runs straight from the button and not as a coroutine, so unlike Login it doesn't report how the
// new account turned out.
void Logout() {
    PlayerData::Prefs().guestPlayer = false;
    PlayFabConnection::Logout();
    PlayFabConnection::CreateAccount();
}

}

void AccountPage() {
    ShowOr(PlayFabConnection::GetPlayerEmail(), "NO EMAIL");
    ShowOr(PlayFabConnection::GetPlayerName(), "NO Name");
    DebugLabel(PlayFabConnection::IsLogged() ? "Logged" : "Not Logged");
    if (DebugButton("Logout")) Logout();
    // The server's clock as it runs on.
    DebugRow();
    DebugLabel("Server " + ServerTime().Text() + ", here " + ServerPlayerTime().Text() + "; this device is " +
               std::to_string(GlobalHelper::GetSecondsBetweenDates(ServerTime(), Date::Now())) + " s ahead");
    DebugRow();
    if (DebugButton("Login")) CoroutineManager::LaunchCoroutine(Login());
    if (DebugButton("Ask for the time")) PlayFabConnection::GetTime();
    if (DebugButton("Account info")) CoroutineManager::LaunchCoroutine(Describe());
    // The two labels tell the present state, and a press flips it. The second button is there only
    // while scripts are logged; its flag keeps its value while it is hidden.
    auto& gate = global<PlayFabHelper>();
    if (DebugButton(gate.logEnable ? "Scripts are logged" : "Log scripts")) gate.logEnable = !gate.logEnable;
    if (gate.logEnable && DebugButton(gate.serverLogEnable ? "and what they say" : "without what they say"))
        gate.serverLogEnable = !gate.serverLogEnable;
    DebugRow();
    for (const bool isForSisterGame : {false, true}) {
        // The suffix keeps the labels apart. DebugInput stores a field's text under its label, so
        // equal labels would share one text, and a journey could reach only the first.
        const std::string where = isForSisterGame ? " in the sister game" : "";
        if (const auto who = DebugInput("Link Facebook" + where))
            CoroutineManager::LaunchCoroutine(LinkFacebook(*who, isForSisterGame));
        if (const auto who = DebugInput("Take Facebook over" + where))
            CoroutineManager::LaunchCoroutine(TakeOverFacebook(*who, isForSisterGame));
        DebugRow();
    }
    if (DebugButton("Unlink all")) CoroutineManager::LaunchCoroutine(UnlinkAll());
    DebugRow();
    if (DebugButton("Friends")) CoroutineManager::LaunchCoroutine(ListFriends());
    if (DebugButton("Ask for the scripts' revisions")) PlayFabHelper::GetCloudScriptVersions();
    // The explicit pair gives the list its type, which the braces after it follow.
    for (const auto& [label, added] : {std::pair("Inventory", 0), {"+10 gold there", 10}, {"-10 gold there", -10}})
        if (DebugButton(label)) CoroutineManager::LaunchCoroutine(ShowInventory(added));
}

}
