/*
 * Decides whether the player may be asked for a rating, and remembers how he answered. Init has to
 * come first: it reads the parameters and the saved answer into the global VantorRater, and may
 * start a download that replaces those parameters later. Show opens the window when
 * CanShowRaterForTrigger finds no obstacle; NoAction, LowAction and HighAction then change the
 * shared state and save it for the next start.
 */
#include "game/services/VantorRater.h"

#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "engine/web/Web.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/ParameterManager.h"
#include "game/content/TSVData.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/SessionInfo.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

constexpr const char* ratedKey = "Rater";
constexpr const char* skipsKey = "RaterSkips";
// Takes the place of the count in the saved skips, so one number tells both how often he declined
// and that he is no longer asked.
constexpr int disabledBySkips = -1;
const std::string start = "apprater_";

bool IsWebAddress(const std::string& text) { return text.starts_with("https://") || text.starts_with("http://"); }

// The one list of conditions, which the check, the debug text and IsComplete share. A condition
// added here is also demanded of every downloaded set.
std::array<std::pair<const char*, int>, 4> Conditions(const VantorRater::Standing& standing) {
    return {{{"cond_gamesession", standing.sessions},
             {"cond_game_counter", standing.games},
             {"cond_minimum_game_balance", standing.balance},
             {"cond_minimum_win_in_row", standing.wonInARow}}};
}

}

void VantorRater::Init() {
    auto& rater = global<VantorRater>();
    rater.values = ParameterManager::GetAll(start);
    rater.rated = global<Settings>().GetInt(ratedKey) == 1;
    rater.skips = global<Settings>().GetInt(skipsKey);
    // Once he has rated, no newer set is needed, and the parameters stay as they were read above.
    rater.asksForConfig = !rater.rated;
    if (!rater.asksForConfig) return;
    // Get reads rater.values, so they must be filled by now.
    const std::string address = Get("config_url");
    if (IsWebAddress(address) && ConnectionChecker::IsInternet())
        CoroutineManager::LaunchCoroutine(DownloadConfig(address));
    else rater.isConfigThere = false;
}

// The address is taken by value, because the coroutine goes on after Init and its local string are
// gone.
Sequence VantorRater::DownloadConfig(std::string address) {
    auto& rater = global<VantorRater>();
    const WebAnswer answer = co_await Ask({.address = address, .timeLimit = 5});
    rater.isConfigThere = answer.IsGood();
    if (!answer.IsGood()) co_return;
    // Set before parsing, so that each early return below leaves the set marked as invalid.
    rater.isConfigValid = false;
    // Filled apart from the values in use: a broken or incomplete document leaves those untouched.
    Values fresh;
    try {
        const Value document = ParseJson(answer.body);
        for (std::size_t i = 0; i < document.names.size(); ++i) {
            // Numbers have to come as text too: "3" in quotes passes, a bare 3 rejects the whole
            // document.
            if (!document.items[i].isQuoted) throw std::runtime_error(document.names[i] + " is no text");
            fresh[document.names[i]] = document.items[i].text;
        }
    } catch (const std::exception& error) {
        global<Log>().Write("the rater's new parameters: " + std::string(error.what()));
        co_return;
    }
    if (!IsComplete(fresh)) co_return;
    // The mail address is not among what IsComplete demands, so a set without one inherits the
    // present one. This has to happen before the move, while Get still reads the old values.
    if (!fresh.Find(start + "mail")) fresh[start + "mail"] = Get("mail");
    // The set is replaced whole, not merged: an optional parameter that the new one lacks, such as
    // a reward, is gone afterwards.
    rater.values = std::move(fresh);
    rater.isConfigValid = true;
}

// Whether a newer set has all parameters that decide, and names a web page.
bool VantorRater::IsComplete(const Values& values) {
    const auto has = [&](const std::string& key) { return values.Find(key) && !values.Find(key)->empty(); };
    for (const auto& [key, value] : global<VantorRater>().values)
        if (key.find("_cond_") != std::string::npos && !has(key)) return false;
    for (const auto& [condition, value] : Conditions({}))
        if (!has(start + condition)) return false;
    for (const char* name : {"config_id", "trigger", "enabled", "config_url", "link"})
        if (!has(start + name)) return false;
    return IsWebAddress(*values.Find(start + "link"));
}

std::string VantorRater::Get(const std::string& name) {
    const std::string* value = global<VantorRater>().values.Find(start + name);
    return value ? *value : "";
}
int VantorRater::GetInt(const std::string& name) {
    int number = 0;
    ParseCell(Get(name), number);
    return number;
}
std::string VantorRater::GetMail() { return Get("mail"); }
// Kind 0 gives no reward, whatever amounts the parameters name; the same holds for GetHard.
int VantorRater::GetSoft() { return GetInt("kind") == 0 ? 0 : GetInt("reward_soft"); }
int VantorRater::GetHard() { return GetInt("kind") == 0 ? 0 : GetInt("reward_hard"); }

bool VantorRater::IsSatisfied(const char* condition, int value) {
    int least = 0;
    // The bound itself suffices: with a least of 3, a value of 3 passes and 2 does not. A bound
    // that ParseCell refuses counts as not met.
    return ParseCell(Get(condition), least) && value >= least;
}

VantorRater::Standing VantorRater::Standing::OfPlayer() {
    const auto& session = global<SessionInfo>();
    return {.sessions = PlayerData::Prefs().sessionCntRater,
            .games = global<PlayerData>().gameCount,
            .balance = session.GameBalance,
            .wonInARow = session.WonInARow,
            .isWindowReady = IsWebAddress(Get("link")) && ConnectionChecker::IsInternet()};
}

// The first obstacle found is the answer, so the order of the checks settles which reason is told
// when several apply.
RaterShowResult VantorRater::CanShowRaterForTrigger(const std::string& trigger, const Standing& standing) {
    using enum RaterShowResult;
    const auto& rater = global<VantorRater>();
    const std::string enabled = Get("enabled");
    if (rater.asksForConfig && !rater.isConfigThere) return ConfigBeingDownloaded;
    if (rater.shownInSession) return AlreadyShown;
    // Compared letter by letter: "True" or "1" leaves the rater off.
    if (enabled != "true" && enabled != "YES") return IsNotEnabled;
    if (Get("trigger") != trigger) return InactiveTrigger;
    if (rater.rated) return AlreadyRated;
    if (rater.skips == disabledBySkips) return SkippedTooManyTimes;
    if (!standing.isWindowReady) return WindowNotReady;
    // Asked again, since the standing may have been taken a while before.
    if (!ConnectionChecker::IsInternet()) return NoConnection;
    for (const auto& [condition, value] : Conditions(standing))
        if (!IsSatisfied(condition, value)) return ConditionsNotSatisfied;
    return Ok;
}

// Tells the state for testing, with a line for each condition such as "apprater_cond_game_counter
// => 5 [GEqualThan] 3 = True". A flag that has no value yet appears as a dash.
std::string VantorRater::GetDebugString(const Standing& standing) {
    const auto tell = [](std::optional<bool> is) { return !is ? "-" : *is ? "True" : "False"; };
    const auto& rater = global<VantorRater>();
    const auto conditions = Conditions(standing);
    std::string text = std::string("Config download attempted: ") + tell(rater.asksForConfig) +
                       "\nReceived config: " + tell(rater.isConfigThere) +
                       "\nConfig valid: " + tell(rater.isConfigValid) + "\nConfig name: " + Get("config_id") +
                       "\nReview url: " + Get("link") + "\nCondition count: " + std::to_string(conditions.size()) +
                       "\nTrigger: " + Get("trigger");
    for (const auto& [condition, value] : conditions)
        text += "\n" + start + condition + " => " + std::to_string(value) + " [GEqualThan] " + Get(condition) + " = " +
                tell(IsSatisfied(condition, value));
    const int most = GetInt("not_now_never_show");
    const std::string limit = std::to_string(most);
    return text + "\nVariant: " + std::to_string(GetInt("kind")) + "\nMail: " + Get("mail") + "\n\nSkips to disable: " +
           (rater.skips == disabledBySkips ? "Disabled (" + limit + ")"
            : most < 1                     ? "Not used"
                                           : std::to_string(rater.skips) + "/" + limit);
}

Ref<Popup> VantorRater::Show(const std::string& trigger, const Standing& standing) {
    if (CanShowRaterForTrigger(trigger, standing) != RaterShowResult::Ok) return nullptr;
    // Kept in memory and left out of Save, so a new start of the game may ask again.
    global<VantorRater>().shownInSession = true;
    return PopupManager::Instance()->NewPopup(PopupType::RaterPopup)->Finish();
}

void VantorRater::Save() {
    auto& settings = global<Settings>();
    settings.SetInt(ratedKey, global<VantorRater>().rated);
    settings.SetInt(skipsKey, global<VantorRater>().skips);
    // Written out at once, so that the answer outlasts a game that is closed right after it, as
    // may happen when HighAction leads away to the page.
    settings.Flush();
}

void VantorRater::NoAction() {
    const int most = GetInt("not_now_never_show");
    // Without a limit of at least 1 refusals are not counted, and he can be asked in any later
    // session.
    if (most < 1) return;
    int& skips = global<VantorRater>().skips;
    skips = GlobalHelper::Sum(skips, 1);
    // With a limit of 3, the first two refusals are saved as 1 and 2, and the third as -1.
    if (skips >= most) skips = disabledBySkips;
    Save();
}

void VantorRater::LowAction() {
    global<VantorRater>().rated = true;
    Save();
}

void VantorRater::HighAction() {
    // Saved before the page opens. Whether he really writes a review there is not known here;
    // going to it counts as having rated.
    LowAction();
    global<Device>().OpenAddress(Get("link"));
}

}
