// Asks a player who has played for a while how he likes the game, in the menu after a level. Parameters that begin with
// "apprater_" say when and how; they may name an address from which a newer set is loaded. Without an address where the
// game can be rated nobody is asked.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/ui/Popup.h"

#include <optional>

namespace game {

enum class RaterShowResult {
    Ok,
    AlreadyShown,
    InactiveTrigger,
    AlreadyRated,
    IsNotEnabled,
    ConditionsNotSatisfied,
    ConfigBeingDownloaded,
    WindowNotReady,
    SkippedTooManyTimes,
    NoConnection
};
ENUM_NAMES(RaterShowResult, Ok, AlreadyShown, InactiveTrigger, AlreadyRated, IsNotEnabled, ConditionsNotSatisfied,
           ConfigBeingDownloaded, WindowNotReady, SkippedTooManyTimes, NoConnection)

struct VantorRater {
    static constexpr const char* raterTrigger = "show_apprater_1";  // what the game asks with

    struct Standing {  // of the player, or one that a tester tries it with
        int sessions = 0, games = 0, balance = 0, wonInARow = 0;
        bool isWindowReady = true;  // there is a page to rate the game on, and a network

        static Standing OfPlayer();
    };

    static void Init();
    static RaterShowResult CanShowRaterForTrigger(const std::string& trigger,
                                                  const Standing& standing = Standing::OfPlayer());
    static bool CanShow() { return CanShowRaterForTrigger(raterTrigger) == RaterShowResult::Ok; }
    static Ref<Popup> Show(const std::string& trigger = raterTrigger,
                           const Standing& standing = Standing::OfPlayer());  // none when it isn't due

    // The player's answers.
    static void NoAction();    // not now
    static void LowAction();   // by a mail
    static void HighAction();  // on the page that opens

    static std::string GetMail();
    static int GetSoft();  // what an answer pays
    static int GetHard();
    static std::string GetDebugString(const Standing& standing = Standing::OfPlayer());  // the parameters in use

private:
    using Values = Dictionary<std::string, std::string>;
    static bool IsSatisfied(const char* condition, int value);
    static Sequence DownloadConfig(std::string address);
    static bool IsComplete(const Values& values);
    static std::string Get(const std::string& name);  // of a parameter, without the start that all have
    static int GetInt(const std::string& name);
    static void Save();

    Values values;
    bool rated = false;
    int skips = 0;  // how often he said "not now"; -1 once that was often enough
    bool asksForConfig = false;
    std::optional<bool> isConfigThere, isConfigValid;  // none: not yet known
    bool shownInSession = false;
};

}
