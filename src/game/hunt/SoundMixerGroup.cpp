// While the player looks through the scope and after a shot, music and the place step back; after the hunt the place
// does. In a close fight all falls silent for a moment. This lies under the player's own volumes and leaves them alone.
#include "engine/audio/Mixer.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/enemies/SoundEnemyManager.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/level/Level.h"
#include "game/moments/SoundQTEManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

#include <algorithm>

namespace game {

class SoundMixerGroup : public Component {
    void Created() override {
        global<Weapon::Events>().onScopeEnabledStart.Add(this, &SoundMixerGroup::ScopeOn);
        global<Weapon::Events>().onScopeDisabled.Add(this, &SoundMixerGroup::ScopeOff);
        global<Level::Events>().onKillCam.Add(this, &SoundMixerGroup::ScopeOff);
        global<WeaponEffects::Events>().onShot.Add(this, [this](float loud) { shot = std::min(loud, 1.0f); });
        global<SoundQTEManager::Events>().onSilence.Add(this, [this](float delay, float seconds) {
            silenceIn = delay;
            silence = seconds;
        });
    }
    void Destroyed() override {
        SetValues(0, 0);
        global<Mixer>().Set("VolumeWorld", 0);
    }

    void Frame() override {
        if (!TimeManager::IsGlobalTimeActive()) return;
        const bool isOver = Phase::Now() == LevelPhase::Result;
        scope = MoveTowards(scope, isScopeOn && !isOver ? 1 : 0, 2 * FrameTime());
        end = MoveTowards(end, isOver ? 1 : 0, FrameTime() / 1.5f);
        shot = MoveTowards(shot, 0, FrameTime() / 1.5f);
        SetValues(std::max(scope, shot), std::max({scope, end, shot}));
        global<Mixer>().Set("VolumeWorld", silenceIn == 0 && silence > 0 ? -80 : 0);
        float& next = silenceIn > 0 ? silenceIn : silence;
        next = MoveTowards(next, 0, FrameTime());
    }

    static void SetValues(float duck, float placeDuck) {
        const Ref<SoundEnemyManager> depths = SoundEnemyManager::Instance();
        if (!depths) return;
        global<Mixer>().Set("DuckMusic", -duck * depths->musicMute);
        global<Mixer>().Set("VolumeEnemies", -duck * depths->enemiesMute);
        global<Mixer>().Set("VolumeBg", -placeDuck * depths->bqSoundsMute);
    }

    void ScopeOn() { isScopeOn = true; }
    void ScopeOff() { isScopeOn = false; }

    bool isScopeOn = false;
    float scope = 0, end = 0, shot = 0;  // how far each has come: 0 to 1
    float silenceIn = 0, silence = 0;    // seconds left until it comes, and of it
    DESCRIBED(SoundMixerGroup)
};
DESCRIBE(SoundMixerGroup, Component) {}

}
