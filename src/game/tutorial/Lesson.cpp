/*
 * Moves the first-run lesson on by what happens in the game. Tell finds the table row for the
 * happening and the present step, sends its report through Send, and then changes the step or has
 * it told again. A happening without a row for that step is ignored. The questions after it look
 * at the same step to answer what the player may do, so their answers can differ after Tell.
 */
#include "game/tutorial/Lesson.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

namespace {

using enum Happened;
using enum TutorialStep;

struct Move {
    // Since the last step; the same, and a new part of the lesson begins; also since that began; none.
    enum Report { Timed, BeginsPart, WithWholeTime, Restarts };

    Happened what;
    TutorialStep at, next;  // the same: it goes on; without a report it is told again
    const char* event = "";
    Report report = Timed;
    // Rows that share a flag are reported once among them, though each still moves the step. Null:
    // reported each time.
    bool PrefsContainer::* once = nullptr;  // told already
};

constexpr Move::Report newPart = Move::BeginsPart, whole = Move::WithWholeTime, restarts = Move::Restarts;
constexpr bool PrefsContainer::* isBossTold = &PrefsContainer::boss2HuntClicked;
// The first row that fits is taken, so a second one with the same happening and step would never
// be reached.
constexpr Move moves[] = {
    {MapShown, GoToStageMenu, GoToStageMenu, "tutorial_menu1_play"},
    {ArmoryShown, GoToArmory, GoToArmory, "tutorial_menu1_armory"},
    {ShopShown, GoToCratesShop, OpenLootBox, "tutorial_lootbox_shop"},

    {HuntOrdered, PlayMainContract, WaitForMissionLoad, "tutorial_menu1_hunt", whole},
    {HuntOrdered, BossHunt1, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", whole, isBossTold},
    {HuntOrdered, BossWeaponInfo, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", whole, isBossTold},
    {HuntOrdered, BossHunt2, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", whole, isBossTold},
    {HuntPrepared, TutorialStarted, MissionInfo, "", restarts},
    {HuntPrepared, WaitForMissionLoad, ShowMissionObjective},
    {HuntPrepared, WaitForBossLoad, WaitForBossLoad, "", restarts},
    {HuntEntered, MissionInfo, MissionInfo, "tutorial_mission1_enter"},
    {HuntEntered, ShowMissionObjective, ShowMissionObjective, "tutorial_mission2_enter"},
    {HuntEntered, WaitForBossLoad, WaitForBossLoad, "tutorial_boss_enter"},
    {HuntBegan, ShowMissionObjective, ShowLifeDetectionPopup},
    {HuntBegan, WaitForBossLoad, ShowIngameBossInfo},
    {ControlGiven, MissionInfo, TouchZoomBtn},

    {ScopeOpened, TouchZoomBtn, TouchZoomKnob},
    {ScopeOpened, InfraZoomIn, InfraTurnOn},
    {ScopeOpened, InfraAimAtLung, InfraAimAtLung},
    {ScopeLeft, TouchZoomKnob, TouchZoomBtn},
    {ScopeLeft, ZoomIn, TouchZoomBtn},
    {ScopeLeft, ZoomOut, TouchZoomBtn},
    {KnobTurned, TouchZoomKnob, ZoomIn},
    {SeenByHeat, InfraTurnOn, InfraAimAtLung},
    {Shot, Shoot, WaitForQTE},
    {Attacked, WaitForQTE, ShowQTEInfoPopup},
    {BossHuntOver, ShowIngameBossInfo, BossCompleted, "", restarts},
    {ResultLeft, GoToMainMenu, ShowDailyReward, "tutorial_mission1_finish", newPart},
    {ResultLeft, BossCompleted, BossCompleted, "tutorial_boss_finish"},

    {CalendarClosed, ShowDailyReward, GoToStageMenu, "tutorial_menu1_daily_rew_close"},
    {CalendarClosed, ClaimDailyReward, GoToStageMenu, "tutorial_menu1_daily_rew_close"},
    {CalendarClosed, CloseDailyRewardPopup, GoToStageMenu, "tutorial_menu1_daily_rew_close"},
    {BossChosen, BossUnlocked, BossHunt1, "tutorial_menu2_boss_unlock"},
    {SentToArmory, BossWeaponInfo, GoToUpgradeWeapon, "tutorial_menu2_popup_upgrade"},

    {RifleBought, ConfirmWeaponBuy, GoBackToStage, "tutorial_menu1_gun_buy"},
    {PartBought, ConfirmWeaponUpgrade, GoBackToStage2, "tutorial_menu2_upgrade_buy"},
    {LevelPressed, SelectWeaponLevel, LevelUpWeapon, "tutorial_blueprint_weapon_rank"},
    {LevelOrdered, ConfirmWeaponLevelUp, WaitOrSkipImportTime, "tutorial_blueprint_rankup"},
    {LevelReached, ConfirmWeaponLevelUp, WeaponAddonPopup, "tutorial_blueprint_rankup"},
    {LevelReached, WaitOrSkipImportTime, WeaponAddonPopup},

    {GiftTaken, LootBoxRewardPopup, GoToCratesShop, "tutorial_lootbox_receive"},
    {GiftTaken, WeaponLevelPopup, SelectWeaponLevel, "tutorial_blueprint_receive"},
    {GiftTaken, WeaponAddonPopup, OpenAddonMenu, "tutorial_mod_receive"},
    {CrateOpened, GoToCratesShop, LootBoxClaimed, "tutorial_lootbox_open"},
    {CrateOpened, OpenLootBox, LootBoxClaimed, "tutorial_lootbox_open"},
    {CrateEmptied, LootBoxClaimed, WeaponLevelPopup, "tutorial_lootbox_claim"},
};

// A row without an event still counts if it restarts the clock. So HuntPrepared at WaitForBossLoad
// does not have its step told again, but ScopeOpened at InfraAimAtLung does.
bool IsReported(const Move& move) { return *move.event || move.report == Move::Restarts; }

void Send(const Move& move) {
    // The flag is set and its old value read in one go. If it was set already, the clocks are left
    // running too.
    if (!IsReported(move) || (move.once && std::exchange(PlayerData::Prefs().*move.once, true))) return;
    AnalyticsHelper::Parameters times{{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)}};
    if (move.report == Move::WithWholeTime)
        times.emplace_back("time_to_complete", AnalyticsHelper::GetSeconds(TimeType::Complete));
    // Only after the whole time was read above, or the report would give the time since this
    // restart.
    if (move.report == Move::WithWholeTime || move.report == Move::BeginsPart)
        AnalyticsHelper::RestartTimer(TimeType::Complete);
    if (*move.event) AnalyticsHelper::Event(move.event, std::move(times));
    AnalyticsHelper::RestartTimer(TimeType::Step);
}

}

bool Lesson::Tell(Happened what) {
    const auto move = std::ranges::find_if(
        moves, [&](const Move& move) { return move.what == what && TutorialManager::CurrentStep(move.at); });
    if (move == std::end(moves)) return false;
    // Sent before the step changes, since that raises an event whose handlers report from the same
    // clocks.
    Send(*move);
    // Who left the scope after zooming all the way in comes back through TouchZoomKnob and goes on
    // with ZoomOut.
    const bool isZoomedIn = move->next == ZoomIn && global<TutorialManager>().zoomInCompleted;
    if (move->next != move->at) TutorialManager::ChangeStep(isZoomedIn ? ZoomOut : move->next);
    else if (!IsReported(*move)) TutorialManager::RefreshStep();
    return true;
}

// These answers go by the order of the steps, so the place where a new step is put in decides
// which of them cover it.
bool Lesson::IsFirstHunt() { return !TutorialManager::StepIsDone(Shoot); }
bool Lesson::KnowsFight() { return TutorialManager::StepIsDone(WaitForQTE); }
bool Lesson::AnimalsRoam() { return TutorialManager::StepIsDone(InfraTurnOn); }
bool Lesson::AnimalsStand() { return TutorialManager::IsBetween(ShowMissionObjective, ShowLifeDetectionPopup); }
// The table has no ScopeLeft row for these steps, so the lesson could not follow a player who left
// the scope in them.
bool Lesson::LocksScope() { return TutorialManager::IsBetween(TouchToAim, Shoot); }
bool Lesson::NeedsScope() { return TutorialManager::CurrentStep(InfraZoomIn); }
// ZoomIn and ZoomOut lie in the gap between the two conditions; there LimitZoom lets the zoom move
// one way only.
bool Lesson::LocksZoom() {
    return !TutorialManager::StepIsDone(TouchZoomKnob) || TutorialManager::IsBetween(TouchToAim, GoToMainMenu);
}
// In ZoomIn a change of 0.3 passes and one of -0.3 becomes 0; in ZoomOut it is the other way
// round.
float Lesson::LimitZoom(float change) {
    if (TutorialManager::CurrentStep(ZoomIn)) return std::max(change, 0.f);
    return TutorialManager::CurrentStep(ZoomOut) ? std::min(change, 0.f) : change;
}
// In the first hunt it is free only while the step is Shoot; after that shot, in WaitForQTE, it is
// locked again.
bool Lesson::LocksRifle() { return !TutorialManager::StepIsDone(GoToMainMenu) && !TutorialManager::CurrentStep(Shoot); }
bool Lesson::LocksWayOut() {
    return !TutorialManager::StepIsDone(QTETapPhase) ||
           TutorialManager::IsBetween(ShowLifeDetectionPopup, InfraAimAtLung) ||
           TutorialManager::CurrentStep(ShowIngameBossInfo);
}
bool Lesson::IsHuntLost() {
    return TutorialManager::CurrentStep(BossUnlocked) && PlayerData::GetTierProgress(1).tierStoryMissionNo == 2;
}

}
