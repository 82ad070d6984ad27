// Builds a level of the campaign, one part a frame, while its loading screen is still up; then answers what the mission
// in play is.
#pragma once

#include "engine/core/Event.h"
#include "game/foundation/SingleInstances.h"
#include "game/modes/GameMissionData.h"

namespace game {

struct WeaponStats;

class MissionInitializer : public SceneComponent<MissionInitializer> {
public:
    struct Events {  // global<MissionInitializer::Events>()
        // The level stands: the main target's template, and its enemy id. Raised once, then emptied.
        Event<Ref<Object>, int> OnEnd;
    };

    std::shared_ptr<GameMissionData> thisMission;

    // Safe to ask where no level is: then there is no mission, and every answer is no.
    static const GameMissionData* Mission();
    static MissionModes MissionType();
    static bool IsMode(MissionModes mode) { return MissionType() == mode; }
    static bool IsUnderwater();
    static bool IsBossMission() { return IsMode(MissionModes::Boss); }
    static bool IsFreelanceMechanic();
    static bool IsFreelanceHunter() { return IsMode(MissionModes::Survival); }
    static int GetTargetEnemyID();

    void SwitchToPreGame();         // the level again, from its start
    void SwitchToPreGameRestart();  // the same with what was reached so far

    DESCRIBED(MissionInitializer)

protected:
    void Created() override;
    void Started() override;

private:
    Sequence SetUp();
    Sequence InitScene();
    Sequence InitMission();
    Sequence InitGun();
    void Restart(bool keepsProgress);
    void SetObjectives();
    std::shared_ptr<WeaponStats> GetDailyGun() const;
};

}
