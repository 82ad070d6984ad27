// What saving and loading the player's state costs.
#include "Bench.h"

#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Saved.h"
#include "game/content/AchievementData.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"

using namespace game;

// Of somebody who has played for a year.
static void Grow(PrefsContainer& prefs) {
    for (const WeaponType type : {WeaponType::SniperRifle, WeaponType::Shotgun, WeaponType::AssaultRifle})
        for (OwnedGunData& gun : *prefs.GetGuns(type)) {
            // The gun is bought first and upgraded through a reference into the list, so the
            // purchase must leave that entry in its place. Upgrading stops at level 5 or when
            // nothing is left to upgrade.
            PlayerWeapons::BuyWeapon(type, gun.gunID);
            while (!gun.IsFullyUpgraded() && gun.weaponLevel < 5) gun.UpgradeWeaponLevel();
            gun.MaxGun();
        }
    // Thirty kinds share 400 additions, so each kind ends with 13 or 14.
    for (int i = 0; i < 400; ++i) PlayerData::Prefs().itemsBackPack.AddAddon(i % 30, 1);
    // The comma makes both calls the loop's body. In 60 rounds the temporary perks fall on 20 ids,
    // 2 to 59, three times each, while the permanent ones are all different.
    for (int i = 1; i < 180; i += 3)
        PlayerData::Prefs().itemsBackPack.AddTemporaryPerk(i % 60 + 1, 2),
            PlayerData::Prefs().itemsBackPack.AddPermanentPerk(i);
    for (const auto& [key, bounty] : global<GameDataHolder>().achievements) PlayerGoals::AddBountyProgress(key, 1000);
    for (int part = 1; part < 8; ++part) prefs.characterPrefs.GetCharacterEquipment(CharacterEqPart(part), 20);
}

BENCH(SavedState) {
    Engine engine;
    global<Log>().isShown = false;
    PlayerPrefsController::LoadPrefsLate();
    TutorialManager::Init();
    GameDataHolder::Init();
    Grow(PlayerData::Prefs());
    bench::Report("player's state written", bench::MillisecondsOf([] {
                      // The counter changes before each save, so no run writes the same state as
                      // the one before.
                      ++PlayerData::Prefs().totalShots;
                      PlayerPrefsController::QuickSavePrefs();
                  }),
                  "ms", 1);
    // Taken after growing and saving, so reading and size are both measured on the full state.
    const std::string text = PlayerPrefsController::GetPrefsText();
    bench::Report("player's state read", bench::MillisecondsOf([&] { PlayerPrefsController::ReadPrefs(text); }), "ms",
                  5);
    bench::Report("its size", double(text.size()) / 1000, "KB", 100);
}
