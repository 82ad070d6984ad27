// Heat vision through the scope: for some seconds in each level animals glow and their organs show.
#pragma once

#include "game/foundation/ResetHandler.h"
#include "game/foundation/TimeManager.h"

namespace engine {
class Image;
class SoundSource;
}

namespace game {

class InfraVisionHelper : public Component, public IReset, public ITime {
public:
    Ref<Image> progress;                   // filled by what is left
    Colour infra{0.24f, 0.44f, 0.66f, 1};  // of all that is cold, in this scene

    void SetInfravisionTimer(float seconds);  // the level's budget
    void ResetInfravision();                  // a full one again, to be heard
    bool IsFull() const { return infravisionTimer == infravisionMaxTime; }
    float GetSecondsLeft() const { return infravisionTimer; }
    bool IsActive() const { return infravisionActive; }

    void Click();  // its button
    bool TurnOnInfravision();
    void TurnOffInravision(bool disableInfraState);  // true: the next look through the scope begins without it

    void ResetToDefault() override { TurnOffInravision(true); }
    void StopTime(Timelines) override { ApplyTime(0); }
    void StartTime(Timelines, float scale) override { ApplyTime(scale); }
    void SetTime(Timelines, float scale) override { ApplyTime(scale); }

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    void ApplyTime(float scale);
    void TryTurnOn();
    void LeaveScope() { TurnOffInravision(false); }
    void StartKillCam() { TurnOffInravision(true); }
    void SwitchLook(bool isHeat);
    void ShowProgress();

    Ref<SoundSource> start, loop, stop, recharge;
    float infravisionMaxTime = 0, infravisionTimer = 0;  // seconds
    bool infravisionActive = false;
    bool infraEnabled = false;  // the player wants it, also after he has left the scope
    float timeScale = 1;
    DESCRIBED(InfraVisionHelper)
};

}
