/*
 * Plans reminders for the time the player is away and leads him to the right page when he comes
 * back through one. Each time the program loses focus, SetNotification clears the old list and
 * builds a new one from the player's state; regaining focus clears it again. A pass gives each
 * reminder a time that is neither at night nor too close to another. The reminder's number is all
 * that returns when it is pressed, so PointMenuAt reads from it where the menu should open.
 */
#include "game/pages/Notifications.h"

#include "engine/core/Settings.h"
#include "engine/program/Notices.h"
#include "game/backend/ServerTime.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/SpecialOffer.h"
#include "game/content/StringManager.h"
#include "game/economy/DailyManager.h"
#include "game/economy/EnergyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/MenuActions.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/AppStateEventDispatcher.h"

namespace game {

namespace {

constexpr const char* wantedKey = "Reminders";

// The reminders' numbers. Deliveries carry the gun, and the part, in theirs.
enum NotificationType {
    // The ranges must not overlap, since PointMenuAt tells the kinds apart by size alone. Rifle 12
    // gets 112 for its level, and its part 3 gets 1000 + 1200 + 3 = 2203. So a rifle's number has
    // to stay below 900 and a part's below 100.
    Extermination = 1,
    Survival = 2,
    FreeCrate = 3,
    FullEnergy = 4,
    DailyReward = 5,
    OfferOfRifle = 10,  // by the kind of its pack
    OfferOfCurrency = 11,
    OfferOfThings = 12,
    DailyHunt = 20,
    WeaponUpgrade = 100,
    PartUpgrade = 1000
};

// One pass over all that may be worth a reminder. Times are the server's: the player's clock may be wrong.
class Pass {
public:
    // The date is taken by value because CheckTimeLimit moves it, and the moved one is scheduled.
    // Who is added first keeps his time, and later ones give way.
    void Add(int id, const std::string& kind, Date date, const TextArguments& inTitle = {},
             const TextArguments& inText = {}) {
        if (Notifications::CheckTimeLimit(date, taken)) Schedule(date, id, kind, inTitle, inText);
    }
    void AddAt(Date date, int id, const std::string& kind, const TextArguments& inText) {  // at any hour
        // The time isn't checked, but it is noted, so that reminders added afterwards keep their
        // distance from it.
        taken.push_back(date);
        Schedule(date, id, kind, {}, inText);
    }
    void AddLevel(const OwnedGunData& gun) {
        const std::string name = GameDataHolder::GetGun(gun.weaponType, gun.gunID)->GetGunName();
        if (gun.levelDelivery.IsOnItsWay() && gun.levelDelivery.date)
            Add(WeaponUpgrade + gun.gunID, "import_gun", *gun.levelDelivery.date, {name}, {name});
    }
    void AddParts(const OwnedGunData& gun) {
        const std::string name = GameDataHolder::GetGun(gun.weaponType, gun.gunID)->GetGunName();
        for (const EnumName& part : EnumNames(UpgradableParts())) {
            const PartState& state = *gun.GetPartState(UpgradableParts(part.number));
            const std::string partName = PartState::GetName(state.partType);
            if (state.delivery.IsOnItsWay() && state.delivery.date)
                Add(PartUpgrade + 100 * gun.gunID + int(part.number), "import_part", *state.delivery.date, {partName},
                    {partName, name});
        }
    }

private:
    static void Schedule(Date date, int id, const std::string& kind, const TextArguments& inTitle,
                         const TextArguments& inText) {
        // The remote configuration picks the wording by a suffix, and without one it is 1: the
        // title for energy is then looked up as notif_energy_title1.
        const std::string& wanted = global<RemoteConfigHelper>().notificationType;
        const auto text = [&](const char* part, const TextArguments& arguments) {
            return StringManager::Get("notif_" + kind + part + (wanted.empty() ? "1" : wanted), arguments);
        };
        // Only the distance from the server's now is used, and it is laid onto the device's clock.
        // If that clock is ten minutes ahead, a date at 14:00 becomes 14:10 there, which is the
        // same moment.
        const Date time = Date::Now() + (date - ServerTime());
        global<Notices>().waiting.push_back({id, time, text("_title", inTitle), text("_desc", inText)});
    }

    std::vector<Date> taken;
};

void Report(const char* event) { AnalyticsHelper::Event(event, {{"time", Date::Now().ToLocal().ToCalendar().hour}}); }

void ShowDelivery(int gunID, std::optional<UpgradableParts> part) {
    // A number that leads to no known rifle leaves the menu as it is.
    if (!GameDataHolder::GetGun(WeaponType::SniperRifle, gunID)) return;
    auto& menu = global<MenuFlowTrigger>();
    menu.forcePane = PaneType::WeaponUpgrades;
    menu.forcedGunID = gunID;
    menu.forcedPartType = part;
}

void PointMenuAt(int id) {
    // The highest range is asked first, since a part's number would also pass the test for a
    // rifle. 2203 gives 1203, and from that rifle 12 and part 3.
    if (id >= PartUpgrade) {
        ShowDelivery((id - PartUpgrade) / 100, UpgradableParts((id - PartUpgrade) % 100));
        return Report("notif_import_part");
    }
    if (id >= WeaponUpgrade) {
        ShowDelivery(id - WeaponUpgrade, {});
        return Report("notif_import_weapon");
    }
    struct Start {
        int id;
        const char* event;
        std::optional<PaneType> pane = {};
    };
    for (const Start& start :
         {Start{Extermination, "notif_extermination_reset", PaneType::ExterminationStage},
          Start{Survival, "notif_survival_reset", PaneType::SurvivalStage},
          Start{FreeCrate, "notif_freebox", PaneType::Shop}, Start{FullEnergy, "notif_full_energy", PaneType::Stage},
          Start{DailyReward, "notif_daily_rewards"}, Start{OfferOfRifle, "notif_special_offer_weapon"},
          Start{OfferOfCurrency, "notif_special_offer_currency"}, Start{OfferOfThings, "notif_special_offer_boosts"},
          Start{DailyHunt, "notif_daily_hunt", PaneType::Stage},
          Start{DailyHunt + 1, "notif_daily_hunt", PaneType::Stage}}) {
        if (start.id != id) continue;
        auto& menu = global<MenuFlowTrigger>();
        // A kind without a page leaves the menu's choice alone and is only reported.
        if (start.pane) menu.forcePane = start.pane;
        if (start.pane == PaneType::Shop) menu.shopSubType = ShopItemTypes::Crates;
        // Numbers from 100 up have returned above, so this means the two reminders of the daily
        // hunt.
        if (id >= DailyHunt) menu.forcedMissionMode = MissionModes::DailyHunting;
        Report(start.event);
    }
}

// Once no popup lies before the menu. To who hunts the next menu opens there.
Sequence OpenPage() {
    // A reference, so that the wait sees when someone else takes the wish; then there is nothing
    // left to open.
    std::optional<PaneType>& wanted = global<MenuFlowTrigger>().forcePane;
    co_await Until([&wanted] { return !wanted || MenuActions::IsQuiet(); });
    // Taken out before it is used, so that the page is forced only once. If the wish was still
    // there, IsQuiet has made sure that the menu exists.
    const auto pane = std::exchange(wanted, std::nullopt);
    if (pane == PaneType::WeaponUpgrades) MenuControl::Instance()->ForceArmoryPane();  // it may show another rifle
    else if (pane) MenuControl::Instance()->ShowPane(*pane);
}

void OnPressed(int id) {
    PointMenuAt(id);
    CoroutineManager::LaunchCoroutine(OpenPage());
}

}

void Notifications::Init() {
    auto& app = global<AppStateEventDispatcher>();
    app.WillLoseFocus.Add(&Notifications::SetNotification);
    app.WillRegainFocus.Add(&Notifications::ClearNotifications);
    global<Notices>().pressed.Add(&OnPressed);
}

// Reminders are on until the player switches them off.
bool Notifications::AreWanted() { return global<Settings>().GetInt(wantedKey, true); }

void Notifications::SetWanted(bool areWanted) { global<Settings>().SetInt(wantedKey, areWanted); }

void Notifications::ClearNotifications() { global<Notices>().Clear(); }

void Notifications::SetNotification() {
    // Cleared first, so that losing focus repeatedly doesn't pile up the same reminders.
    ClearNotifications();
    if (!global<Global>().dataLoaded) return;
    // Set before the next check, so it also holds when the player wants no reminders and none are
    // planned.
    global<Notices>().areSet = true;
    if (!AreWanted() || !global<Lesson>().isOver) return;
    constexpr int lowEnergy = 4, badge = Constants::EXTERMINATION_TOKEN_ID;
    const PrefsContainer& prefs = PlayerData::Prefs();
    Pass pass;
    if (const SpecialOffer* offer = SpecialOffers::GetCurrentOffer()) {  // an hour before it ends
        // With three hours left the reminder comes in two; in the last hour there is none.
        const double left = SpecialOffers::GetSecondsLeft() - Date::oneHour;
        const int id = OfferOfRifle + offer->popupType;
        if (left > 0) pass.AddAt(ServerTime() + left, id, "special_offer", {offer->GetOfferName()});
    }
    if (PlayerItems::Get(badge) > 0)
        pass.Add(Extermination, "extermination_reset", ExterminationLeaderboard::GetEndDateUTC());
    // Points in one tier are enough, and the loop stops there, so that there is a single reminder
    // however many tiers he has played.
    for (int tier = 0; tier < Constants::TIERS_COUNT; ++tier) {
        if (SurvivalLeaderboard::GetSurvivalPoints(tier) <= 0) continue;
        pass.Add(Survival, "survival_reset", GetResetDate(1));
        break;
    }
    if (const double wait = FreeboxController::GetSecondsToFreeBox(); wait > 0)
        pass.Add(FreeCrate, "freebox", ServerTime() + wait);
    if (PlayerItems::Get(Constants::ENERGY_ID) <= lowEnergy)
        pass.Add(FullEnergy, "energy", global<EnergyManager>().GetRefillDate());
    for (const OwnedGunData* rifle : prefs.OwnedRifles()) pass.AddLevel(*rifle);
    // A loop of its own, so that the levels of all rifles get their times before any part does.
    for (const OwnedGunData* rifle : prefs.OwnedRifles()) pass.AddParts(*rifle);
    const Date noon = ServerTime().Midnight() + Date::oneDay / 2;
    // After noon this one is dropped, because CheckTimeLimit refuses a date that has passed.
    if (DailyManager::NewDaily()) pass.Add(DailyReward, "daily_reward", noon);
    for (int day = 1; day <= 2; ++day) pass.Add(DailyReward + day, "daily_reward", noon + day * Date::oneDay);
    if (!prefs.dailyHuntCompleted) pass.Add(DailyHunt, "daily_hunt", noon);
    // Falls on the same noon as a daily reward above and so gives way: if nothing else is near, it
    // comes at 12:15.
    pass.Add(DailyHunt + 1, "daily_hunt", noon + Date::oneDay);
}

// Moves the date until it fits, notes it in taken and returns true. On false nothing is noted, and
// the date, which may have been moved, must not be used.
bool Notifications::CheckTimeLimit(Date& date, std::vector<Date>& taken) {
    constexpr double minRestrictedHour = 1, maxRestrictedHour = 8, apart = 15 * Date::oneMinute;
    constexpr int mostMoves = 8;
    if (date <= ServerTime()) return false;
    // Each move may lead into the night or up to another reminder, so both are checked again: 0:50
    // put off to 1:05 ends up at 8:00. After nine rounds the reminder is given up.
    for (int move = 0; move <= mostMoves; ++move) {
        const Date local = date.ToLocal(), midnight = local.Midnight();
        const double hour = (local - midnight) / Date::oneHour;
        if (hour >= minRestrictedHour && hour <= maxRestrictedHour)
            for (int step = 0; step < 2; ++step)  // the first may lead over the hour that summer time takes or gives
                date = date + (midnight + maxRestrictedHour * Date::oneHour - date.ToLocal());
        std::optional<Date> latest;
        for (const Date& other : taken)
            if (std::abs(other - date) < apart) latest = std::max(latest.value_or(other), other);
        if (!latest) {
            taken.push_back(date);
            return true;
        }
        date = *latest + apart;
    }
    return false;
}

void Notifications::TryReportNotificatonStart() {
    constexpr int none = 999;
    const int id = global<Notices>().startedBy;
    // Negative numbers and 999 mean that no reminder started the program.
    if (id < 0 || id == none) return;
    Report("notif_app_start");
    // Unlike OnPressed this doesn't launch OpenPage; it only leaves the wish in MenuFlowTrigger.
    PointMenuAt(id);
}

}
