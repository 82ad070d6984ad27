/*
 * Chooses what an animal sounds like and which animals may be heard. A timer started in Started
 * refreshes a list of animals sorted by distance, and the questions about calls and steps read
 * only that list, so an answer is as old as the last refresh.
 */
#include "game/enemies/SoundEnemyManager.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/level/Level.h"

namespace game {

DESCRIBE(SoundEnemyManager::Cap) { FIELDS(general, step); }
DESCRIBE(SoundEnemyManager, Component) {
    FIELDS(musicMute, bqSoundsMute, enemiesMute, sounds, voices, caps);
    OPERATIONS(UpdateCacheEnemy);
}

void SoundEnemyManager::Started() {
    PersistentSingleton::Started();
    CallLater(&SoundEnemyManager::UpdateCacheEnemy, 1, 3);
}

void SoundEnemyManager::UpdateCacheEnemy() {
    const auto level = Level::Current();  // none in the menu, where this goes on
    const auto animals = level ? level->animals : nullptr;
    if (!animals || animals->EnemyCount() == 0) return;
    Enemy = animals->OrderEnemies(std::numeric_limits<float>::max());
    // OrderEnemies lists the dying too; a body on the ground would otherwise use up a place among
    // the nearest.
    std::erase_if(Enemy, [](const auto& enemy) { return enemy->IsLying(); });
}

bool SoundEnemyManager::IsAmongNearest(const Object& enemy, int count) const {
    for (const Ref<NavPointEnemyController>& near : Enemy) {
        if (!near) continue;  // those that are gone take nobody's place
        // With a count of 2 and the list A, gone, B, C, the answer is yes for A and B and no for
        // C. A map without a cap has a count of 0, so nobody passes.
        if (count-- <= 0) return false;
        if (&near->Owner() == &enemy) return true;
    }
    return false;
}

SoundEnemyManager::Cap SoundEnemyManager::CapOfMap() const {
    const Cap* cap = caps.Find(global<Scenes>().ActiveRoot().name);
    return cap ? *cap : Cap();
}

SoundEnemyManager::Sounds SoundEnemyManager::GetSounds(typeSource kind, soundGroup group, const std::string& voice) {
    const Ref<SoundEnemyManager> manager = Instance();
    if (!manager) return {};
    const auto find = [kind](const auto* all) { return all ? all->Find(kind) : nullptr; };
    const Sounds* own = find(manager->voices.Find(voice));
    // The fallback goes kind by kind: a voice with only its own Death still takes its Step from
    // the size group.
    const Sounds* found = own ? own : find(manager->sounds.Find(group));
    return found ? *found : Sounds();
}

}
