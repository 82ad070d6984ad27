// The sounds of a kill cam: the crack as time slows down, the bullet's flight, and the report that rolls back. The
// first two end when the animal falls.
#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

// Enabled and Disabled list the same three handlers, so one added in the first must be removed in
// the second. InitSound has to run before a kill cam, since only there does weaponSource get the
// shot of the rifle in hand.
class SoundKillCamManager : public Component {
public:
    void PithPlay() { snd_qte_pitch->Play(); }
    void ShotSound() { weaponSource->Play(); }

protected:
    void Enabled() override {
        KillCamManager::Events& events = global<KillCamManager::Events>();
        global<Weapon::Events>().InitEvent.Add(this, &SoundKillCamManager::InitSound);
        events.StartKillCamEvent.Add(this, &SoundKillCamManager::StartKillkam);
        events.EndKillCamEvent.Add(this, &SoundKillCamManager::EndKillCam);
    }
    void Disabled() override {
        KillCamManager::Events& events = global<KillCamManager::Events>();
        global<Weapon::Events>().InitEvent.Remove(this, &SoundKillCamManager::InitSound);
        events.StartKillCamEvent.Remove(this, &SoundKillCamManager::StartKillkam);
        events.EndKillCamEvent.Remove(this, &SoundKillCamManager::EndKillCam);
    }

private:
    void InitSound() {
        // The level, its rifle and the rifle's effects must exist by the time InitEvent fires.
        // This comes before the loop so that the shot is prepared along with the other two sounds.
        weaponSource->sound = Level::Current()->rifle->Effects()->shootAS->sound;
        for (const Ref<SoundSource>& source : {snd_qte_start, snd_qte_pitch, weaponSource}) {
            source->group = SoundManager::GroupHere("Effects");
            if (source->sound) source->sound->Prepare();
        }
    }
    void StartKillkam() {
        snd_qte_start->Play();
        // Both delays count from here: with the defaults the flight is heard at 0.5 s and the
        // report at 1.2 s, and a longer flightTime doesn't push the report back.
        CallLater(&SoundKillCamManager::PithPlay, flightTime);
        CallLater(&SoundKillCamManager::ShotSound, reportTime);
    }
    void EndKillCam() {
        // weaponSource is left alone, so a report that has begun can ring out.
        snd_qte_start->Stop();
        snd_qte_pitch->Stop();
    }

    float flightTime = 0.5f, reportTime = 1.2f;  // seconds from the start
    Ref<SoundSource> snd_qte_start, snd_qte_pitch, weaponSource;
    DESCRIBED(SoundKillCamManager)
};

DESCRIBE(SoundKillCamManager, Component) {
    FIELDS(flightTime, reportTime, snd_qte_start, snd_qte_pitch, weaponSource);
    OPERATIONS(PithPlay, ShotSound);
}

}
