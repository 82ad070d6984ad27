/*
 * Tries each sniper rifle of the content with each weapon addon and checks that its hit stays
 * within the limit that FairPlay sets for a match.
 */
#include "game/pvp/FairPlay.h"

#include "../player/PlayerTest.h"
#include "game/content/AddonContentData.h"
#include "game/content/Gun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"

namespace tests {

using FairPlayTest = PlayerTest;

TEST_F(FairPlayTest, NoRifleHitsHarderThanOthersBelieve) {
    const auto& content = std::as_const(global<GameDataHolder>());
    for (const auto& [id, gun] : content.sniperRifles)
        for (const auto& [addon, row] : content.weaponAddons) {
            OwnedGunData rifle(WeaponType::SniperRifle, id);
            rifle.MaxGun();
            // The assignment replaces the whole list, so it has to come after MaxGun for the addon
            // to stay.
            rifle.addonSlots = {{.slotID = 0, .unlocked = true, .addonPlaced = addon}};
            const float damage = WeaponStats::GetOwnedWeaponStats(rifle).gunStats.damage;
            EXPECT_LT(1.5f * Gun::CalculatePvPDamage(damage), FairPlay::StrongestHit({}) + 0.1f) << id << " " << addon;
        }
}

}
