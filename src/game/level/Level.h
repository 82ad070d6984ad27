// The level in play: what is hunted there, whether the player has control, and the parts that belong to it.
#pragma once

#include "game/content/Mode.h"
#include "game/foundation/Phase.h"

#include "engine/core/Component.h"

namespace game {

struct ExterminationMission;
struct GameMissionData;
struct SurvivalMission;
class AlertManager;
class CameraHolder;
class EnemyDetect;
class FPSController;
class Fighter;
class GameController;
class GameGUI;
class GunController;
class InfraVisionHelper;
class KillCamManager;
class MissionEnemyBundles;
class MissionGUIController;
class MissionProgressController;
class MissionSpawner;
class NavPointEnemyController;
class PlayerMoveController;
class PlayerSpawnHelper;
class QTEManager;
class SpawnController;
class SurvivalCombo;
class Weapon;

class Level : public Component {
public:
    struct Events {           // global<Level::Events>()
        Event<> onGameStart;  // play begins
        Event<> onKillCam;
        Event<Ref<NavPointEnemyController>> onAttack;  // it has reached the player
        Event<> onDecided;                             // play is won or lost
        Event<> PostGame;                              // the result is shown
    };

    static Ref<Level> Current();  // none in the menu
    static bool IsMatch();

    // Its parts. Each enters itself, and is there as long as the level is.
    Ref<GameController> play;  // from the look-out to the result
    Ref<CameraHolder> cameras;
    Ref<PlayerSpawnHelper> places;  // where fighters stand

    Ref<Fighter> player;
    Ref<FPSController> aim;
    Ref<PlayerMoveController> steps;
    Ref<GunController> hands;
    Ref<Weapon> rifle;  // none until it is loaded

    Ref<GameGUI> display;
    Ref<MissionGUIController> missionDisplay;
    Ref<EnemyDetect> sight;
    Ref<InfraVisionHelper> heatVision;
    Ref<SurvivalCombo> streak;

    Ref<QTEManager> fight;
    Ref<KillCamManager> film;

    Ref<SpawnController> animals;  // none ever comes in a match, and nothing is counted there
    Ref<MissionProgressController> progress;
    Ref<MissionEnemyBundles> pools;
    Ref<MissionSpawner> spawner;  // in hunts only, as the alarm
    Ref<AlertManager> alarm;

    // What is hunted. Safe to ask anywhere: in the menu and in a match there is no mission, and every answer is no or 0.
    std::shared_ptr<GameMissionData> thisMission;
    static const GameMissionData* Mission();
    static MissionModes MissionType();
    static const Mode& GetMode();
    static bool IsBossMission();
    static bool IsUnderwater();
    static int GetTargetEnemyID();
    static const SurvivalMission& Survival();
    static const ExterminationMission& Extermination();

    // The player may aim, zoom, shoot and step aside as soon as he has his rifle, unless the phase, a pause or a lesson
    // keeps him from it.
    static bool HasControl();
    void HoldControl() { isControlHeld = true; }
    void ReturnControl() { isControlHeld = false; }
    void ReturnControlAfterPopup();  // what is pressed in this frame still means the popup

    // The end of play. Only the first one counts: the others answer false.
    static bool TryGoToPostGame(bool levelCompleted, float invokeTime);  // seconds until the result
    static void GoToPostGameDelayed(float delay);                        // the result comes at another time

    DESCRIBED(Level)

protected:
    void Created() override;

private:
    void GoToPostGame() { Phase::Enter(LevelPhase::Result); }

    bool isMatch = false;
    LevelPhase phase = LevelPhase::Menu;  // for journeys, which read fields
    bool isControlHeld = false;
    unsigned backSince = 0;  // the frame in which control came back
};

}
