/*
 * Fills the window with a rifle's name, tier and arena damage, and with one list row for each
 * stat. Show works out the present numbers from the gun, its addons and its parts, sets them in a
 * table beside the gain of the next part level, and turns each entry into an icon, a text and two
 * bars. It stores no numbers, so a change shows only after another call.
 */
#include "game/armory/WeaponStatsWindow.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/armory/AddonContentData.h"
#include "game/armory/WeaponPart.h"
#include "game/content/Gun.h"
#include "game/player/OwnedGunData.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/StringLabelTMP.h"

#include <cmath>

namespace game {

DESCRIBE(WeaponStatsWindow, Component) { FIELDS(weaponName, weaponTier, arenaDamage, list); }

void WeaponStatsWindow::Show(const Gun& gun, const OwnedGunData& owned, const WeaponPart* next) {
    weaponName->RefreshText(gun.GetGunName());
    weaponTier->RefreshWithParams("weapon_tier", {gun.gunTier});
    const BaseGunStats now = BaseGunStats::CalculateGunStats(gun, owned.SumWeaponAddons(), owned.SumParts());
    arenaDamage->RefreshWithParams("weapon_damage", {now.GetPvPDamageString()});
    // Without a next level a default part stands in, so the rows need no test for null.
    const WeaponPart none, &more = next ? *next : none;
    const struct {
        const char *icon, *name;
        std::string text;
        float value, gain, most;
        bool lessIsBetter = false;
    } rows[] = {
        {"stat-damage", "mod_type_damage", now.GetDamageString(), now.damage, more.damageUpgrade,
         float(gun.maxedDamage)},
        {"stat-stability", "mod_type_stability", now.GetStabilityString(), now.stability, more.stabilityUpgrade, 100},
        {"stat-zoom", "mod_type_zoom", now.GetMaxZoomString(), now.maxZoom, more.zoomUpgrade, 20},
        {"stat-magazine", "mod_type_magazine", now.GetMagazineSizeString(), now.magazineSize, more.magazineSizeUpgrade,
         12},
        {"stat-reload", "mod_type_reload", now.GetReloadTimeString(), now.reloadTime, more.reloadTimeUpgrade, 4, true},
        {"stat-life", "mod_type_life_detection", now.GetLifeDetectionTimeString(), now.lifeDetectionTime,
         more.lifeDetectionUpgrade, 14},
    };
    list->RefreshList(int(std::size(rows)));
    int place = 0;
    for (const auto& [icon, name, text, value, gain, most, lessIsBetter] : rows) {
        GenericListItem& row = list->Item(place++);
        row.SetImage(0, Resource<Sprite>(std::string("icons/") + icon));
        row.SetLabel(0, StringManager::GetData(name));
        // The sign is written apart from the size, which is rounded to tenths: -0.26 reads − 0.3.
        // Changes of up to 0.05 are left out below.
        const std::string change =
            std::string(gain > 0 ? " + " : " − ") + TextArgument(std::round(std::abs(gain) * 10) / 10).text;
        row.SetLabel(1, std::abs(gain) > 0.05f ? text + StringManager::ColoredText(change, NamedColour("good")) : text);
        // Where less is better the bar is turned round: 3 of 4 fills 1 - 0.75 = 0.25, and a gain
        // of -0.5 makes that 0.375. The lower bound keeps a sliver in sight.
        const auto fill = [&](float of) { return Clamp(lessIsBetter ? 1 - of / most : of / most, 0.02f, 1); };
        row.images[1]->SetFill(fill(value));
        row.images[2]->SetFill(fill(value + gain));
    }
}

}
