// Keeps the player's saved state: loads it at the start, writes it when it has changed, and puts another copy in its
// place when the player chooses one. Nearly all code changes the state through PlayerData.
#pragma once

#include "engine/core/Date.h"
#include "game/foundation/SingleInstances.h"

namespace game {

struct PrefsContainer;

class PlayerPrefsController : public PersistentComponent<PlayerPrefsController> {
public:
    struct Events {
        Event<> willWrite;     // whoever keeps a part of the state elsewhere puts it there now
        Event<> wasReplaced;   // by another copy, which hasn't been checked yet
        Event<> prefsChanged;  // another copy took the state's place: whoever took something over from it does so again
    };

    // The marks (ProgressMark.h) of all saved states that this one goes on from stand beside it in the settings, the newest
    // first. Also of those that the account never got: after a sudden end or with a backup a device begins with one again.
    static constexpr const char* marksKey = "CopyMarks";

    // The current state; an empty one before the load. References into it stay readable when it is replaced.
    static PrefsContainer& Prefs();

    static void Init();           // at the start: from now on changes are written
    static void LoadPrefsLate();  // later calls do nothing
    static void LoadGameData();   // once the content is there

    // What has changed is written by itself within about a second, but not during play. Purchases and rewards don't
    // wait.
    static void ForceSavePrefs();  // written at the end of this frame, also during play
    static void QuickSavePrefs();  // written now

    static Date GetLastGame();  // when the player was last here, in his time zone; of a new player the start

    static std::string GetPrefsText();                                        // for the cloud copy
    static std::unique_ptr<PrefsContainer> ReadPrefs(std::string_view text);  // none when it is no such document
    static void UsePrefs(std::unique_ptr<PrefsContainer> chosen);
    static void ResetPrefs();    // a new player's state
    static void RestartPrefs();  // the same, but with the settings, the login and what was reported kept

protected:
    void LateFrame() override;
    void PauseChanged(bool isPaused) override;
    void Destroyed() override;

private:
    void SaveIfDue();
    DESCRIBED(PlayerPrefsController)
};

}
