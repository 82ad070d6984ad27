// The sounds under a hunt: the place itself, what it answers to a shot, and a calm bed that gives way to an uneasy one
// with the first shot.
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Dictionary.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

class SoundInGameManager : public Component {
    void Created() override {
        global<Weapon::Events>().ShootAlertEvent.Add(this, [this] { isAlarmed = true; });
        global<WeaponEffects::Events>().onShot.Add(this, [this](float loud) {
            if (const Resource<Sound>* answer = echoes.Find(Map())) echo->PlayOnce(*answer, loud);
        });
        global<KillCamManager::Events>().StartKillCamEvent.Add(this, [this] { isKillCam = true; });
        global<KillCamManager::Events>().EndKillCamEvent.Add(this, [this] {
            if (std::exchange(isKillCam, false) && !isAlarmed) audio1->Play();  // anew, as the music
        });
    }

    void Prepare() {  // in a hunt once its mission is known
        if (const Sounds* found = maps.Find(Map())) thisMapClip = *found;
        if (const Resource<Sound>* answer = echoes.Find(Map()); answer && *answer) (*answer)->Prepare();
        audio1->group = audio2->group = SoundManager::GroupHere("Music");
        mapGeneral->group = SoundManager::GroupHere("Background");
        echo->group = SoundManager::GroupHere("Weapon");
        bedVolume = std::exchange(audio1->volume, 0);
        audio2->volume = 0;
        placeVolume = std::exchange(mapGeneral->volume, 0);
        nextClip = RandomReal(minTimeRandom, maxTimeRandom);
        isPrepared = true;
    }

    // What is heard follows from how the level stands, so nothing starts anew that was not silent.
    void Frame() override {
        if (Level::Current() && !Level::IsMatch() && !Level::Mission()) return;
        if (!isPrepared) Prepare();
        const bool isHunt = Phase::IsPlaying();
        const bool isHeld = isHunt && isAlarmed && !TimeManager::IsGlobalTimeActive();  // in a pause
        const float change = isHeld ? 0 : bedVolume / speed;
        Fade(*audio1, isHunt && !isAlarmed ? bedVolume : 0, change);
        Fade(*audio2, isHunt && isAlarmed ? bedVolume : 0, change, isKillCam || QTEManager::IsActive());

        if (thisMapClip.empty()) return;
        nextClip -= FrameTime();
        if (nextClip <= 0) {
            mapGeneral->sound = GetRandom(thisMapClip);
            mapGeneral->volume = 0;
            mapGeneral->Play();
            nextClip = RandomReal(minTimeRandom, maxTimeRandom);
            clipEnd = std::min(fadeTime + 0.5f, ClipLeft() / 2);
        }
        const bool isHeard = ClipLeft() > clipEnd && !BaseLoader::LeadsToMenu();
        Fade(*mapGeneral, isHeard ? placeVolume : 0, placeVolume / fadeTime);
    }

    float ClipLeft() const {  // seconds; it also goes on while the window is away
        if (!mapGeneral->IsPlaying()) return 0;
        return std::min((mapGeneral->sound->length - mapGeneral->Time()) / mapGeneral->pitch, nextClip);
    }

    static const std::string& Map() { return global<Scenes>().ActiveRoot().name; }

    // One that is interrupted begins anew afterwards, but not quietly.
    static void Fade(SoundSource& source, float volume, float changeOfSecond, bool isInterrupted = false) {
        if (volume > 0 && !isInterrupted && !source.IsPlaying()) source.Play();
        source.volume = MoveTowards(source.volume, volume, changeOfSecond * FrameTime());
        if ((isInterrupted || (source.volume == 0 && volume == 0)) && source.IsPlaying()) source.Stop();
    }

    static constexpr float fadeTime = 1.5f;  // of the place's sounds, in and out
    using Sounds = std::vector<Resource<Sound>>;
    Ref<SoundSource> audio1, audio2, mapGeneral, echo;  // calm, uneasy, the place
    float speed = 2;                                    // seconds from calm to uneasy
    float minTimeRandom = 20, maxTimeRandom = 40;       // seconds until the place is heard, and again
    Dictionary<std::string, Sounds> maps;               // by the map's scene
    Dictionary<std::string, Resource<Sound>> echoes;
    Sounds thisMapClip;
    float bedVolume = 1, placeVolume = 1;  // as audio1, also for audio2, and mapGeneral have them
    float nextClip = 0, clipEnd = 0;       // seconds; the second is how long it fades out
    bool isPrepared = false, isKillCam = false;
    bool isAlarmed = false;  // for as long as the level stands
    DESCRIBED(SoundInGameManager)
};
DESCRIBE(SoundInGameManager, Component) {
    FIELDS(audio1, audio2, mapGeneral, echo, speed, minTimeRandom, maxTimeRandom, maps, echoes);
}

}
