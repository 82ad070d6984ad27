// The sounds of a kill cam: the shot, time that slows down, the bullet's flight, and the report that rolls back. They
// end when the animal falls.
#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/weapons/KillCamManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

// Four kill cam events drive the sources. InitSound readies them and must come before
// StartKillkam, which plays the crack at once and schedules the flight and the report; BulletHit
// ends the flight, and EndKillCam whatever is still waiting.
class SoundKillCamManager : public Component {
public:
    // StartKillkam hands this name to CallLater as text, so a new name must be changed there and
    // in OPERATIONS.
    void PithPlay() { snd_qte_pitch->Play(); }
    void ShotSound() { weaponSource->Play(); }

protected:
    void Enabled() override {
        KillCamManager::Events& events = global<KillCamManager::Events>();
        events.InitEvent.Add(this, &SoundKillCamManager::InitSound);
        events.StartKillCamEvent.Add(this, &SoundKillCamManager::StartKillkam);
        events.BulletHitEvent.Add(this, &SoundKillCamManager::BulletHit);
        events.EndKillCamEvent.Add(this, &SoundKillCamManager::EndKillCam);
    }
    void Disabled() override {
        KillCamManager::Events& events = global<KillCamManager::Events>();
        events.InitEvent.Remove(this, &SoundKillCamManager::InitSound);
        events.StartKillCamEvent.Remove(this, &SoundKillCamManager::StartKillkam);
        events.BulletHitEvent.Remove(this, &SoundKillCamManager::BulletHit);
        events.EndKillCamEvent.Remove(this, &SoundKillCamManager::EndKillCam);
    }

private:
    void InitSound() {
        // The crack and the later report share the rifle's own shot, set before the loop so that
        // it is prepared too.
        crack->sound = weaponSource->sound = Weapon::Instance()->Effects()->shootAS->sound;
        for (const Ref<SoundSource>& source : {crack, snd_qte_start, snd_qte_pitch, weaponSource, bulletHit}) {
            source->group = SoundManager::GroupHere("Effects");
            if (source->sound) source->sound->Prepare();
        }
    }
    void StartKillkam() {
        crack->Play();
        snd_qte_start->Play();
        global<WeaponEffects::Events>().onShot.Raise(Weapon::Instance()->Effects()->echo);
        CallLater("PithPlay", flightTime);
        // With 0.2 and 1.2 the report follows one second after the flight sound begins.
        CallLater("ShotSound", reportTime);
    }
    void BulletHit() {
        // The report may still be on its way, so its call is left standing.
        snd_qte_pitch->Stop();
        bulletHit->Play();
    }
    void EndKillCam() {
        // A report still waiting would otherwise sound after the end. The crack and the hit are
        // left to ring out.
        CancelCalls();
        snd_qte_start->Stop();
        snd_qte_pitch->Stop();
        weaponSource->Stop();
    }

    float flightTime = 0.2f, reportTime = 1.2f;  // seconds from the start
    Ref<SoundSource> crack, snd_qte_start, snd_qte_pitch, weaponSource, bulletHit;
    DESCRIBED(SoundKillCamManager)
};

DESCRIBE(SoundKillCamManager, Component) {
    FIELDS(flightTime, reportTime, crack, snd_qte_start, snd_qte_pitch, weaponSource, bulletHit);
    OPERATIONS(PithPlay, ShotSound);
}

}
