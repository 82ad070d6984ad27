/*
 * Reads the number of the reminder that started the game, reports it and sets the fields of
 * MenuFlowTrigger that say where the menu opens. Numbers from 1000 on carry a gun and a part,
 * those from 100 on a gun, and smaller ones are looked up in a table. A start by a reminder sends
 * "notif_app_start" first, then the event of its kind if there is one.
 */
#include "game/services/Notifications.h"

#include "engine/core/Date.h"
#include "game/content/GameDataHolder.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/services/AnalyticsHelper.h"
#include "online/notifications/LocalNotifications.h"

namespace game {

namespace {

// The reminders' numbers. Deliveries carry the gun, and the part, in theirs.
constexpr int weaponUpgrade = 100, partUpgrade = 1000;

void Report(const char* event) {
    AnalyticsHelper::Event(event, {{"time", Date::Now().ToLocal().ToCalendar().hour}});
}

void ShowDelivery(int gunID, std::optional<UpgradableParts> part) {
    // For a gun that the game data doesn't have, the menu's fields stay as they are; the caller
    // still reports the event.
    if (!GameDataHolder::GetGun(WeaponType::SniperRifle, gunID)) return;
    auto& menu = global<MenuFlowTrigger>();
    menu.forcePane = PaneType::WeaponUpgrades;
    menu.forcedGunID = gunID;
    menu.forcedPartType = part;
}

}

void Notifications::TryReportNotificatonStart() {
    const int id = global<online::LocalNotifications>().startedBy;
    constexpr int none = 999;
    // 999 has to be caught here, else it would pass below as the delivery of gun 899.
    if (id == online::LocalNotifications::none || id == none) return;
    Report("notif_app_start");
    // The higher range is tested first, since its numbers are above 100 too. 1203 leaves 203: gun
    // 2, part 3.
    if (id >= partUpgrade) {
        ShowDelivery((id - partUpgrade) / 100, UpgradableParts((id - partUpgrade) % 100));
        return Report("notif_import_part");
    }
    if (id >= weaponUpgrade) {
        // 105 means gun 5, with no part chosen.
        ShowDelivery(id - weaponUpgrade, {});
        return Report("notif_import_weapon");
    }
    struct Start {
        int id;
        const char* event;
        std::optional<PaneType> pane = {};
    };
    for (const Start& start :
         {Start{1, "notif_extermination_reset", PaneType::ExterminationStage},
          Start{2, "notif_survival_reset", PaneType::SurvivalStage}, Start{3, "notif_freebox", PaneType::Shop},
          Start{4, "notif_full_energy", PaneType::Stage}, Start{5, "notif_daily_rewards"},
          Start{10, "notif_special_offer_weapon"}, Start{11, "notif_special_offer_currency"},
          Start{12, "notif_special_offer_boosts"}, Start{20, "notif_daily_hunt", PaneType::Stage},
          Start{21, "notif_daily_hunt", PaneType::Stage}}) {
        // A number that isn't in the table sends nothing more and leaves the menu alone.
        if (start.id != id) continue;
        auto& menu = global<MenuFlowTrigger>();
        // Reminders without a pane are only reported.
        if (start.pane) menu.forcePane = start.pane;
        if (start.pane == PaneType::Shop) menu.shopSubType = ShopItemTypes::Crates;
        if (id >= 20) menu.forcedMissionMode = MissionModes::DailyHunting;
        Report(start.event);
    }
}

}
