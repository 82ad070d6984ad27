// The sounds of the animals by their size or, where a kind has its own, by its name; and who of them may be heard: only
// the nearest few call and step, so many as the map allows.
#pragma once

#include "engine/audio/Sound.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Random.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class NavPointEnemyController;

struct SoundChance : Random {};  // of its own: what is heard never changes what happens

class SoundEnemyManager : public PersistentSingleton<SoundEnemyManager> {
public:
    enum class soundGroup { small, medium, large, underwater, zombies };
    enum class typeSource { General, Hit, Step, Death, QTEAttack, Alarm, Fall };
    using Sounds = std::vector<Resource<Sound>>;
    struct Cap {
        int general = 0, step = 0;
        DESCRIBED(Cap)
    };

    float musicMute = 0, bqSoundsMute = 0, enemiesMute = 0;  // decibels, while the scope is up

    static Sounds GetSounds(typeSource kind, soundGroup group, const std::string& voice = "");
    bool playGeneral(const Object& enemy) const { return IsAmongNearest(enemy, MaxGeneral()); }
    bool playStep(const Object& enemy) const { return IsAmongNearest(enemy, MaxStep()); }
    int MaxGeneral() const { return CapOfMap().general; }
    int MaxStep() const { return CapOfMap().step; }
    void UpdateCacheEnemy();

protected:
    void Started() override;

private:
    Cap CapOfMap() const;
    bool IsAmongNearest(const Object& enemy, int count) const;

    Dictionary<soundGroup, Dictionary<typeSource, Sounds>> sounds;
    Dictionary<std::string, Dictionary<typeSource, Sounds>> voices;
    Dictionary<std::string, Cap> caps;                // by the map's scene
    std::vector<Ref<NavPointEnemyController>> Enemy;  // the nearest first
    DESCRIBED(SoundEnemyManager)
};
ENUM_NAMES(SoundEnemyManager::soundGroup, small, medium, large, underwater, zombies)
ENUM_NAMES(SoundEnemyManager::typeSource, General, Hit, Step, Death, QTEAttack, Alarm, Fall)

}
