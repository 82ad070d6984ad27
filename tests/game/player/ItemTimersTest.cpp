// What runs by the server clock: deliveries, perks, camouflages and crates, also while the game is off.
#include "PlayerTest.h"

#include "game/backend/ServerTime.h"
#include "game/content/DailyRewardData.h"
#include "game/content/Gun.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PerkContentData.h"
#include "game/economy/DailyManager.h"
#include "game/economy/EnergyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/ShopTimers.h"
#include "game/player/UpgradeTimer.h"

#include <cmath>

namespace tests {

// Checks that things bound to an end date arrive or run out at that date, whether frames run or
// the game is off meanwhile. A test starts a delivery, perk, camouflage, crate or energy wait,
// lets time pass through Frames or StartAgainAfter, and then reads the player's data or the notes
// left by listeners. StartAgainAfter moves the clock and restarts the game, so the data are
// fetched again through Rifle() or Prefs() afterwards, not through references taken before. The
// tests that deal with energy call the EnergyManager's Init themselves.
class ItemTimersTest : public PlayerTest {
protected:
    ItemTimersTest() { PassTutorial(); }

    // The new time must be in setup before StartAgain, since the next run begins with it. Negative
    // seconds set the clock back.
    void StartAgainAfter(double seconds) {
        setup.utc = global<Clock>().utc + seconds;
        StartAgain();
    }
    static OwnedGunData& Rifle() { return *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2); }
    // Looks for a running timer, not at the part's own state, so it also shows whether a skip or
    // MaxGun removed the timer.
    static bool Runs(UpgradableParts part) {
        return GameTimers::Find<UpgradeTimer>(WeaponType::SniperRifle, 2, part) != nullptr;
    }
};

TEST_F(ItemTimersTest, APartComesWhenItsTimeIsOverEvenIfTheGameWasOff) {
    for (const auto part : {UpgradableParts::Ammo, UpgradableParts::Scope, UpgradableParts::Grip})
        Rifle().GetPartState(part)->level = 5;  // the sixth takes five minutes
    // Three ways to the sixth level: Ammo ends while frames run, Scope ends while the game is off,
    // and Grip is skipped by payment.
    Rifle().StartImport(UpgradableParts::Ammo, 2);
    Rifle().StartImport(UpgradableParts::Scope, 300);
    Rifle().StartImport(UpgradableParts::Grip, 300);
    // A frame lasts a tenth of a second unless told otherwise, so these are 3.5 seconds, enough
    // for the two of Ammo.
    Frames(35);
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Ammo), 6);
    EXPECT_FALSE(Runs(UpgradableParts::Ammo));

    EXPECT_TRUE(Rifle().SkipImport(UpgradableParts::Grip));
    EXPECT_FALSE(Rifle().SkipImport(UpgradableParts::Grip)) << "paid once";

    StartAgainAfter(60);
    EXPECT_TRUE(Runs(UpgradableParts::Scope));
    // Of 300 seconds, 3.5 went by in frames and 60 while the game was off, which leaves about 236;
    // the tolerance covers it.
    EXPECT_NEAR(Rifle().scopeUpgradeLvl.SecondsToImport(), 240, 10);
    StartAgainAfter(3600);
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Scope), 6);
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Grip), 6) << "the skipped delivery does not come too";
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Ammo), 6);

    Rifle().StartImport(UpgradableParts::Body, 300);
    // Timers are found by weapon type and number, which this temporary copy shares with the owned
    // rifle. Maxing the copy must not stop the owned rifle's delivery.
    OwnedGunData(WeaponType::SniperRifle, 2).MaxGun();
    EXPECT_TRUE(Runs(UpgradableParts::Body)) << "one like it was lent for a hunt";
    Rifle().MaxGun();
    EXPECT_FALSE(Runs(UpgradableParts::Body)) << "all parts are there";
}

TEST_F(ItemTimersTest, AClockThatWasAheadOnceHoldsNothingUpUntilThen) {
    Rifle().GetPartState(UpgradableParts::Scope)->level = 5;
    // What is started from here on gets dates a year ahead of the time to which the clock returns
    // below.
    setup.utc = global<Clock>().utc + 365 * Date::oneDay;
    StartAgain();
    Rifle().StartImport(UpgradableParts::Scope, 300);
    DailyManager::CollectDaily();
    global<EnergyManager>().Init();
    PlayerItems::Set(Constants::ENERGY_ID, 3);
    // Taken literally, the delivery would now need 365 days and 300 seconds. The wait has to be
    // cut back to its own length, while the daily reward already collected stays collected.
    StartAgainAfter(-365 * Date::oneDay);
    global<EnergyManager>().Init();
    EXPECT_NEAR(Rifle().scopeUpgradeLvl.SecondsToImport(), 300, 10);
    EXPECT_FALSE(DailyManager::CanCollectDaily());
    // Two days of correct time are enough for the part, the next daily reward and full energy, so
    // no date from the wrong year may still hold them up.
    StartAgainAfter(2 * Date::oneDay);
    global<EnergyManager>().Init();
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Scope), 6);
    EXPECT_TRUE(DailyManager::CanCollectDaily());
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), PlayerItems::GetMost(Constants::ENERGY_ID));
}

TEST_F(ItemTimersTest, ACalendarWithoutDaysHasNothingDue) {
    EXPECT_EQ(DailyManager::GetActiveDaily(), 1);
    global<GameDataHolder>().dailyRewards = {};
    // Days count from 1, so 0 stands for no day, and nothing can be collected for it.
    EXPECT_EQ(DailyManager::GetActiveDaily(), 0);
    EXPECT_FALSE(DailyManager::CanCollectDaily());
}

TEST_F(ItemTimersTest, EnergyThatWasFullInAChosenProgressBeginsItsWaitAnew) {
    global<EnergyManager>().Init();
    PlayerItems::Set(Constants::ENERGY_ID, 0);
    // A copy of the present progress, differing in its full energy, takes the place of a progress
    // whose wait began at zero energy.
    auto chosen = PlayerPrefsController::ReadPrefs(PlayerPrefsController::GetPrefsText());
    chosen->SetItem(Constants::ENERGY_ID, PlayerItems::GetMost(Constants::ENERGY_ID));
    PlayerPrefsController::UsePrefs(std::move(chosen));
    // Two whole refill periods pass while energy is full. If the old wait still counted, the drop
    // to 3 would at once be answered with two points.
    Frames(ModificatorsManager::GetInt("EnergyRefillTime") * 2, 1);
    PlayerItems::Set(Constants::ENERGY_ID, 3);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 3);

    StartAgainAfter(60);  // the account brings one before the wait goes on
    // The same rule across a restart: energy is filled before Init sees it, so the wait kept from
    // the last run must not pay out later.
    PlayerItems::Refill(Constants::ENERGY_ID);
    global<EnergyManager>().Init();
    Frames(ModificatorsManager::GetInt("EnergyRefillTime") * 2, 1);
    PlayerItems::Set(Constants::ENERGY_ID, 3);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 3);
}

TEST_F(ItemTimersTest, AnotherTimeZoneBringsNoEnergy) {
    // Init comes last because it must already see the new zone and a clock that is not simulated.
    const auto startIn = [this](const char* zone) {
        StartAgain();
        setenv("TZ", zone, 1);
        global<Clock>().isSimulated = false;  // such clocks know no zones
        global<EnergyManager>().Init();
    };
    // The sign in TZ is reversed: HOME-1 is one hour ahead of UTC, EAST-4 four ahead and WEST+4
    // four behind. From HOME to EAST local time jumps three hours, which must not pass for three
    // hours of waiting.
    startIn("HOME-1");
    PlayerItems::Set(Constants::ENERGY_ID, 0);
    startIn("EAST-4");
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 0);
    startIn("WEST+4");
    global<Settings>().SetText("RefillStartTimePrefs", ServerPlayerTime().Text());  // as older versions kept it
    startIn("WEST+4");
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 0);
    // The variable belongs to the whole process and would otherwise reach the tests that follow.
    unsetenv("TZ");
}

TEST_F(ItemTimersTest, TheWaitForEnergyTellsEachSecond) {
    global<EnergyManager>().Init();
    PlayerItems::Set(Constants::ENERGY_ID, 0);
    std::vector<float> told;
    global<EnergyManager>().onTimeChange.Add(nullptr, [&](float seconds) { told.push_back(seconds); });
    // 40 frames of 0.11 seconds make 4.4 seconds, so four whole seconds are told, though no frame
    // ends exactly on one.
    Frames(40, 0.11f);
    const auto period = float(ModificatorsManager::GetInt("EnergyRefillTime"));
    EXPECT_EQ(told, (std::vector{period - 1, period - 2, period - 3, period - 4}));

    StartAgainAfter(1.5 * period);  // a point has come meanwhile
    global<EnergyManager>().Init();
    int times = 0;
    global<EnergyManager>().onTimeChange.Add(nullptr, [&](float) { ++times; });
    Frames(40, 0.11f);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 1);
    // The restart may fall anywhere within a second, so 4.4 seconds can hold one call more or
    // less.
    EXPECT_NEAR(times, 4, 1);
}

TEST_F(ItemTimersTest, TheWaitForAFreeCrateOutlivesTablesWithoutOne) {
    FreeboxController::SetFreeboxClaimed();
    // A copy, because the date is to be compared after two calls of Init that could change it.
    const std::string end = PlayerData::Prefs().freeboxTimerDate;
    const auto crates = std::exchange(global<GameDataHolder>().freebox, {});
    FreeboxController::Init();
    EXPECT_FALSE(FreeboxController::IsAvailable());
    global<GameDataHolder>().freebox = crates;
    FreeboxController::Init();
    EXPECT_EQ(PlayerData::Prefs().freeboxTimerDate, end);
}

TEST_F(ItemTimersTest, AWeaponLevelOpensASlotUpToTheLast) {
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
    EXPECT_EQ(Rifle().weaponLevel, 1) << "bought once";
    Rifle().StartLevelImport(100);
    GameTimers::Find<WeaponLevelTimer>(WeaponType::SniperRifle, 2)->onTimerEnded.Add(nullptr, [](WeaponType, int) {
        Note("popup closes");
    });
    // Skipping ends the timer the normal way, so its listeners hear of it and the level rises from
    // 1 to 2.
    EXPECT_TRUE(Rifle().SkipLevelImport());
    EXPECT_EQ(TakeNotes(), "popup closes");
    EXPECT_EQ(Rifle().weaponLevel, 2);
    EXPECT_FALSE(Rifle().SkipLevelImport());
    // More upgrades than there are levels: the surplus must stop at the last slot, as level and
    // number of slots stay equal.
    for (int i = 0; i < 9; ++i) Rifle().UpgradeWeaponLevel();
    EXPECT_TRUE(Rifle().IsFullyUpgraded());
    EXPECT_EQ(int(Rifle().addonSlots.size()), Rifle().weaponLevel);
    EXPECT_TRUE(Rifle().addonSlots.back().unlocked);
    // A number beyond the slots gives a locked slot instead of reading past the end.
    EXPECT_FALSE(Rifle().GetAddonSlot(99).unlocked);

    const int last = Rifle().weaponLevel;
    ++global<GameDataHolder>().sniperRifles.Find(2)->maxAddonSlots;
    Rifle().UpgradeWeaponLevel();
    EXPECT_EQ(Rifle().weaponLevel, last + 1) << "newer tables have one more: it was paid for";
}

TEST_F(ItemTimersTest, DamagedDeliveriesAreDueAtOnce) {
    Rifle().magazineUpgradeLvl.delivery.state = ImportState::Importing;  // without a date
    Rifle().levelDelivery.state = ImportState::Importing;
    EXPECT_TRUE(Rifle().SkipLevelImport()) << "paid for, though no timer runs";
    EXPECT_EQ(Rifle().weaponLevel, 1);
    // A delivery without a date counts as overdue, so the restart hands the magazine over.
    StartAgain();
    EXPECT_EQ(Rifle().GetUpgradePartLvl(UpgradableParts::Magazine), 1);
}

TEST_F(ItemTimersTest, ATemporaryPerkIsUsedUpAndLeavesItsSlot) {
    const int perk = 3;
    const int duration = TemporaryPerkContentData::Get(perk)->TemporaryDuration;
    PlayerData::Prefs().itemsBackPack.AddTemporaryPerk(perk, 2);
    PerkSlotPrefs& slot = Prefs().characterPrefs.GetPerkSlotPrefs(1);
    // A locked slot refuses the perk and takes none from the backpack. That is why the amount
    // below goes from 2 to 1 and not to 0.
    slot.EquipPerk(Prefs().itemsBackPack.perks[0]);
    EXPECT_TRUE(slot.IsEmpty()) << "the slot is locked";
    slot.Unlocked = true;
    slot.EquipPerk(Prefs().itemsBackPack.perks[0]);
    EXPECT_EQ(Prefs().itemsBackPack.perks[0].amount, 1);
    EXPECT_EQ(Prefs().characterPrefs.FindSlotWithPerk(PerkTypes::RankedPerk), &slot);

    StartAgainAfter(duration / 2);
    EXPECT_FALSE(Prefs().characterPrefs.perks[1].IsEmpty());
    global<CharacterEvents>().onPerkStateChanged.Add(
        nullptr, [](PerkTypes, int id, int slotId) { Note(std::to_string(id) + "@" + std::to_string(slotId)); });
    // The halves are whole numbers and may lose a second together; the 12 extra seconds cover that
    // and the timer's last step.
    Frames(duration / 2 + 12, 1);
    EXPECT_EQ(TakeNotes(), "3@1");
    EXPECT_TRUE(Prefs().characterPrefs.perks[1].IsEmpty());
}

TEST_F(ItemTimersTest, ACamouflageReplacedByHandDoesNotTakeTheNewOneWithIt) {
    CamouflageSlotPrefs& slot = Prefs().characterPrefs.GetCamoSlotPrefs(0);
    slot.Put(1, 10);
    slot.Put(2, 3600);
    // 15 seconds go past the end of the first camouflage at 10. Its timer must not empty the slot,
    // which now holds the second.
    Frames(15, 1);
    EXPECT_EQ(slot.itemId, 2);
    DecalSlotPrefs& decal = Prefs().characterPrefs.GetDecalSlotPrefs(2);
    EXPECT_EQ(decal.slotId, 2);
    decal.Put(1, 100);
    EXPECT_GT(Prefs().characterPrefs.decalEquipmentMod, 0);
    StartAgainAfter(200);
    EXPECT_TRUE(Prefs().characterPrefs.decalSlots[2].IsEmpty());
    // The decal's share must leave the sum together with the decal, also when it ran out while the
    // game was off.
    EXPECT_EQ(Prefs().characterPrefs.decalEquipmentMod, 0);
    EXPECT_EQ(Prefs().characterPrefs.camouflageSlots[0].itemId, 2);
}

TEST_F(ItemTimersTest, CratesFillFreePlacesAndUnlock) {
    using enum LootboxSlot::SlotState;
    auto& crates = Prefs().pvpLootboxes;
    const int hours = LootboxData::Get(3)->lootboxTime;
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(crates.AddLootbox(3));
    EXPECT_FALSE(crates.AddLootbox(3));
    // A crate that is not being unlocked yet shows its full time.
    EXPECT_EQ(crates.Get(1)->GetSecondsLeft(), hours * 3600);
    crates.Get(1)->StartUnlocking();
    EXPECT_TRUE(crates.IsOpeningAny());
    // The price is the square root of the seconds left: four hours are 14400 seconds and would
    // cost 120.
    EXPECT_EQ(crates.Get(1)->GetSkipCost(), RoundToInt(std::sqrt(float(hours * 3600))));
    crates.Get(1)->OnTimeVideoWatched();
    // The video takes off a percentage of the crate's time: at 25 percent, 14400 seconds would
    // become 10800.
    EXPECT_NEAR(crates.Get(1)->GetSecondsLeft(), hours * 3600 * (1 - LootboxData::Get(3)->videoTimeReduction / 100.0),
                2);
    crates.Get(2)->EndUnlocking();  // diamonds
    crates.Get(2)->OpenLootbox();
    EXPECT_TRUE(crates.AddLootbox(5));
    EXPECT_EQ(crates.Get(2)->lootboxId, 5);
    crates.Get(3)->lootboxId = 999;  // only a newer version knows it
    // The end is written by hand, since the tables have no time for this number. It lies an hour
    // beyond the restart below, so the crate must still be unlocking then.
    crates.Get(3)->endEpochDate = static_cast<long long>(global<Clock>().utc) + (hours + 1) * 3600;
    crates.Get(3)->SetState(Unlocking);
    StartAgainAfter(hours * 3600);
    Frames(40);
    EXPECT_EQ(Prefs().pvpLootboxes.Get(3)->state, Unlocking);
    EXPECT_EQ(Prefs().pvpLootboxes.Get(1)->state, ReadyToOpen);
    EXPECT_EQ(Prefs().pvpLootboxes.Get(2)->state, Full);
    EXPECT_EQ(Prefs().pvpLootboxes.Get(2)->slotId, 2);
}

TEST_F(ItemTimersTest, OneTimersFaultLeavesTheOthersRunning) {
    struct Faulty : BaseItemTimer {
        using BaseItemTimer::BaseItemTimer;
        void EndTimer() override { throw std::runtime_error("a fault"); }
    };
    // The faulty timer is started first and is due at the same time as the other, so its exception
    // could keep the free box from ending.
    GameTimers::Start(std::make_shared<Faulty>(BaseItemTimer::Kind::UpgradePart, Date::Now() + 1));
    GameTimers::Start(std::make_shared<FreeBoxTimer>(Date::Now() + 1));
    global<ShopTimerEvents>().freeBoxEnded.Add(nullptr, [] { Note("free box"); });
    Frames(40);
    EXPECT_EQ(TakeNotes(), "free box");
    // One fault in 40 frames: a timer that threw is not ended again in the next frame.
    EXPECT_EQ(Faults().size(), 1u);
}

}
