// Asks who has played for a while how he likes the game, in the menu after a level. When and how is told by the
// parameters that begin with "apprater_"; a newer set of them may be loaded from an address that they name. Without an
// address where the game can be rated nobody is asked.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/ui/Popup.h"

namespace game {

struct VantorRater {
    static void Init();
    static bool CanShow();
    static Ref<Popup> Show();  // none when it isn't due

    // What the player answers.
    static void NoAction();    // not now
    static void LowAction();   // by a mail
    static void HighAction();  // on the page that opens

    static std::string GetMail();
    static int GetSoft();  // what an answer pays
    static int GetHard();

private:
    using Values = Dictionary<std::string, std::string>;
    static bool AreConditionsSatisfied();
    static Sequence DownloadConfig(std::string address);
    static bool IsComplete(const Values& values);
    static std::string Get(const std::string& name);  // of a parameter, without the start that all have
    static int GetInt(const std::string& name);

    Values values;
    bool isLoading = false, shownInSession = false;
};

}
