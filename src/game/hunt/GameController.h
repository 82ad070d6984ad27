// The hub of one played level: it opens and closes the player's control, moves the level from the look-out page to
// play and to the post-game, ends play exactly once, pauses, and leads back to the menu.
#pragma once

#include "engine/core/Event.h"
#include "game/foundation/ResetHandler.h"
#include "game/ui/EscapeButtonHandler.h"

namespace game {

class MissionTimer;
class NavPointEnemyController;

class GameController : public Component, public IReset, public IEscapeBackable {
public:
    Ref<MissionTimer> missionTimer;

    // Set-up and start.
    void Init();
    void ResetToDefault() override;
    void PreGamePage();
    void StartGame();
    void EnableControl();
    void DisableControl();
    void InitPlayer();

    void LaunchQTE(Ref<NavPointEnemyController> enemy);
    void EndHunt();  // by the player

    // Diamonds buy a second try after a loss: the animals are back, the kills still count.
    static int GetRespawnPrice();
    void UseRespawnItem();

    // Pause and back key.
    void EscapeButtonAction() override;

    void GoToMenu();

    DESCRIBED(GameController)

protected:
    void Created() override;
    void Started() override;
    void Enabled() override;
    void Disabled() override;
    void FocusChanged(bool isFocused) override;

private:
    void SwitchToGameGUI();
    void StartKillCam();
    void GoToPostGame();
    void LoadPostGame();
    static bool HaveMissionTimer();
    bool PauseSupressed() const;
    void ShowIngamePause();
    void PauseWhileAway();  // the window has lost the focus
    void StartCombat();     // the animals have heard a shot
};

}
