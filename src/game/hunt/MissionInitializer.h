// Builds a level of the campaign, one part a frame, while its loading screen is still up.
#pragma once

#include "engine/core/Event.h"
#include "game/foundation/SingleInstances.h"

namespace game {

struct WeaponStats;

class MissionInitializer : public SceneComponent<MissionInitializer> {
public:
    struct Events {  // global<MissionInitializer::Events>()
        // The level stands: the main target's template, and its enemy id. Raised once, then emptied.
        Event<Ref<Object>, int> OnEnd;
    };

    void SwitchToPreGame();         // the level again, from its start
    void SwitchToPreGameRestart();  // the same with what was reached so far

    DESCRIBED(MissionInitializer)

protected:
    void Started() override;

private:
    Sequence SetUp();
    Sequence InitScene();
    Sequence InitMission();
    Sequence InitGun();
    void Restart(bool keepsProgress);
    void SetObjectives();
    std::shared_ptr<WeaponStats> GetDailyGun() const;

    int scopeUpgrade = 1;  // of the rifle on loan: where its scope sits
};

}
