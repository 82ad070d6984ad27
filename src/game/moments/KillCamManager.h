// Shows a winning shot from afar: the hero fires, the view rides on the bullet, then stands beside the animal as it is
// hit and falls.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/foundation/ResetHandler.h"

namespace game {

class KillCamSequence;

class KillCamManager : public Component, public IReset {
public:
    struct Events {  // global<KillCamManager::Events>()
        SharedEvent<> StartKillCamEvent;
        SharedEvent<> BulletHitEvent;
        SharedEvent<> EndKillCamEvent;  // for the sounds: an animal begins to die, also without a kill cam
    };

    static bool IsThirdPersonEnd();  // the camera beside the animal has taken over

    void Init();
    void StartKillCam();  // of the shot in BulletHelper
    void TryDisableKillCam();
    void ResetToDefault() override;

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    Ref<Object> MakeBullet() const;
    static void ShowSurroundings(bool areShown);
    void KillDino();
    Sequence SlowFall();
    void HitAtOnce();   // when there is nothing to show
    void ShowFppEnd();  // back to the player's eyes: play goes on, or a scene shows its end so
    void EndBeforeHisEyes();
    void ShowResult();
    void GoOn();

    Ref<KillCamSequence> killCam;
    Ref<Object> wound;  // where the bullet will go in; it moves with the animal
    bool tppKillCam = false;
    DESCRIBED(KillCamManager)
};

}
