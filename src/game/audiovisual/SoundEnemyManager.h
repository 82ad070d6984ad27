// The sounds that animals share, and who of them may be heard: only the nearest few cry and step, so many as the map
// allows.
#pragma once

#include "engine/audio/Sound.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class NavPointEnemyController;

struct SoundTypeGeneral {
    Resource<Sound> sound;
    bool small = false, medium = false, large = false, underwater = false, zombies = false;  // who has it
    DESCRIBED(SoundTypeGeneral)
};

class SoundEnemyManager : public PersistentSingleton<SoundEnemyManager> {
public:
    enum class soundGroup { small, medium, large, underwater, zombies };
    using Sounds = std::vector<Resource<Sound>>;

    float musicMute = 0, bqSoundsMute = 0, enemiesMute = 0;  // decibels, while the scope is up

    void Init() {}  // it stands from the first call on
    bool playGeneral(const Object& enemy) const;
    bool playStep(const Object& enemy) const;
    int MaxGeneral() const;
    int MaxStep() const;
    void UpdateCacheEnemy();  // by distance, every 3 seconds

    static Sounds getAllSoundGeneral(soundGroup group);
    static Sounds getAllSoundHit(soundGroup group);
    static Sounds getAllSoundStep(soundGroup group);
    static Sounds getAllSoundDeath(soundGroup group);
    static Sounds getAllSoundQTEAttack(soundGroup group);

protected:
    void Started() override;

private:
    struct Cap {
        int general = 0, step = 0;
        DESCRIBED(Cap)
    };
    using List = std::vector<SoundTypeGeneral>;
    Cap CapOfMap() const;
    bool IsAmongNearest(const Object& enemy, int count) const;
    static Sounds Choose(List SoundEnemyManager::* list, soundGroup group);

    List SoundGeneral, SoundHit, SoundStep, SoundDeath, SoundQTEAttack;
    Dictionary<std::string, Cap> caps;                // by the map's scene
    std::vector<Ref<NavPointEnemyController>> Enemy;  // the nearest first
    DESCRIBED(SoundEnemyManager)
};
ENUM_NAMES(SoundEnemyManager::soundGroup, small, medium, large, underwater, zombies)

}
