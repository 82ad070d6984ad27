/*
 * Fills the panel of a rifle's numbers: its name, tier and arena damage, then one row with a bar
 * for each entry of allGunStats. Show works out the stats with the fitted addons and parts, then
 * again with the next part added, and takes the difference as the gain. Both are brought to their
 * shown form first, so that texts and bars agree. Nothing is kept between calls, so Show has to be
 * called again after a change.
 */
#include "game/pages/armory/WeaponStatsWindow.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/AddonContentData.h"
#include "game/content/BaseGunStats.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/WeaponPart.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(WeaponStatsWindow, Component) { FIELDS(weaponName, weaponTier, arenaDamage, list, min, max); }

void WeaponStatsWindow::Show(const Gun& gun, const OwnedGunData& owned, const WeaponPart* next) {
    weaponName->RefreshText(gun.GetGunName());
    weaponTier->RefreshWithParams("weapon_tier", {gun.gunTier});
    float mostDamage = 0;  // of his own and those of the tiers that he has reached: one scale to compare them by
    for (const auto& [id, other] : global<GameDataHolder>().sniperRifles)
        if (other.gunTier <= PlayerData::Prefs().latestTier || PlayerWeapons::IsOwned(WeaponType::SniperRifle, id))
            mostDamage = std::max(mostDamage, float(other.maxedDamage));
    const BaseGunStats stats = BaseGunStats::CalculateGunStats(gun, owned.SumWeaponAddons(), owned.SumParts());
    // Without a next part both sets are equal, so each gain is zero and no addition is written.
    const BaseGunStats upgraded = !next ? stats
                                        : stats + BaseGunStats{.maxZoom = next->zoomUpgrade,
                                                               .damage = next->damageUpgrade,
                                                               .stability = next->stabilityUpgrade,
                                                               .magazineSize = next->magazineSizeUpgrade,
                                                               .reloadTime = next->reloadTimeUpgrade,
                                                               .lifeDetectionTime = next->lifeDetectionUpgrade};
    // The difference is taken between shown values, not raw ones: if 12 and 15 are shown, the gain
    // is 3, whatever was rounded away.
    const BaseGunStats now = stats.AsShown(), gain = upgraded.AsShown() + now * -1;  // so that the two add up
    const auto change = [](const char* sign, const std::string& amount) {
        return StringManager::ColoredText(sign + amount, NamedColour("good"));
    };
    const int arena = int(Gun::CalculatePvPDamage(stats.damage));
    // Both are cut to whole numbers before subtracting: 104.7 and 110.2 give 104 + 6, which makes
    // the 110 that the upgraded rifle will show.
    const int arenaGain = int(Gun::CalculatePvPDamage(upgraded.damage)) - arena;
    arenaDamage->RefreshWithParams(
        "weapon_damage", {std::to_string(arena) + (arenaGain > 0 ? change(" + ", std::to_string(arenaGain)) : "")});

    list->RefreshList(int(std::size(allGunStats)));
    enum { Name, Number };
    enum { Icon, Bar, Gain };
    for (std::size_t i = 0; i < std::size(allGunStats); ++i) {
        const GunStat& stat = allGunStats[i];
        GenericListItem& row = list->Item(int(i));
        row.SetImage(Icon, Resource<Sprite>(stat.icon));
        row.SetLabel(Name, StringManager::GetData(stat.name));
        // The lists min and max need an entry for each stat, as at throws beyond their end.
        const float least = min.at(i), most = max.at(i) > 0 ? max.at(i) : mostDamage;
        // Turns the sign where less is better: a reload that goes from 3 to 2.5 has a gain of
        // -0.5, which becomes 0.5 and is written after a minus.
        const BaseGunStats better = gain * (stat.lessIsBetter ? -1 : 1);
        const bool isBetter = better.*stat.value > 0.05f;  // what an upgrade takes away isn't told
        const std::string more = isBetter ? change(stat.lessIsBetter ? " - " : " + ", stat.WriteGain(better)) : "";
        row.SetLabel(Number, stat.Write(now) + more);
        // From 0 to 200, a value of 50 fills 0.25 of the bar, or 0.75 where less is better. At
        // least 0.02 is filled, so that a bar never vanishes.
        const auto fill = [&](float of) {
            const float part = (of - least) / (most - least);
            return Clamp(stat.lessIsBetter ? 1 - part : part, 0.02f, 1);
        };
        row.images.at(Bar)->SetFill(fill(now.*stat.value));
        // Filled up to the upgraded value, not by the gain alone, so it shows the gain as what
        // reaches beyond the other bar.
        row.images.at(Gain)->SetFill(fill(now.*stat.value + gain.*stat.value));
    }
}

}
