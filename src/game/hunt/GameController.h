// The hub of one played level: it opens and closes the player's control, moves the level from the look-out page to
// play and to the post-game, ends play exactly once, pauses, and leads back to the menu.
#pragma once

#include "engine/core/Event.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/SingleInstances.h"
#include "game/ui/EscapeButtonHandler.h"

namespace game {

class MissionTimer;
class NavPointEnemyController;
class PostGameController;

class GameController : public SceneComponent<GameController>, public IReset, public IEscapeBackable {
public:
    Ref<PostGameController> postGameController;
    Ref<MissionTimer> missionTimer;

    // Set-up and start.
    void Init();
    void ResetToDefault() override;
    void PreGamePage();
    void StartGame();
    void EnableControl();
    void DisableControl();
    void InitPlayer();
    static void SetStartHeroRotation();

    // Play and its end. Only the first end counts: the others answer false.
    static void LaunchQTE(const Ref<NavPointEnemyController>& enemy);
    void StartQTE(const Ref<NavPointEnemyController>& enemy);
    bool CheckPostQTEMissionProgress();  // play goes on, unless it ends now; whether it is won
    void StartKillCam();
    void KillCamEnded();  // play goes on unless it has ended
    bool TryGoToPostGame(bool levelCompleted, float invokeTime);
    bool EndGameplay(bool levelCompleted) { return TryGoToPostGame(levelCompleted, 1); }
    void GoToPostGameDelayed(float delay, bool cancelInvoke);
    void GoToPostGame();
    void EndHunt();  // by the player

    // Diamonds buy a second try after a loss: the animals are back, the kills still count.
    static int GetRespawnPrice();
    void UseRespawnItem();

    // Pause and back key.
    void EscapeButtonAction() override;
    static void OnInGamePopupShow();
    static void OnIngamePopupClose();

    void GoToMenu();

    DESCRIBED(GameController)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void FocusChanged(bool isFocused) override;

private:
    void SwitchToGameGUI();
    void LoadPostGame();
    static bool HaveMissionTimer();
    bool PauseSupressed() const;
    void ShowIngamePause();
    void PauseWhileAway();  // the window has lost the focus
    void StartCombat();     // the animals have heard a shot
};

}
