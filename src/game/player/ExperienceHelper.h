// Experience and the player's level. Experience is one lifetime sum; the level follows it one step at a time, each
// with its own reward, so several steps can be due after a large gain.
#pragma once

namespace game {

struct PrefsContainer;

struct ExperienceHelper {
    static void AddExperience(int value);                  // nothing more at the last level
    static int LevelReached(const PrefsContainer& prefs);  // by its experience, also where steps are still due
    static bool IsLevelUpDue();
    static void LevelUp();  // one step, when it is due

    static bool IsTopLevel();
    static float PercentToLevelUp();    // 0 to 1 within the level; 1 at the last one
    static int GetExperienceOfLevel();  // gained within the present level
    static int LevelUpExpNeeded();      // that it asks for in all
    static int ExpLeftForNextLevel();
};

}
