#include "game/tutorial/Moves.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"

#include <span>

namespace game {

namespace {

using enum Happened;

template<class Step> struct Steps {  // one, or all between two
    constexpr Steps(Step only) : first(only), last(only) {}
    constexpr Steps(Step first, Step last) : first(first), last(last) {}
    bool Hold(Step step) const { return first <= step && step <= last; }
    Step first, last;
};

enum Report {
    Timed,          // since the last step
    BeginsPart,     // the same, and a new part of the lesson begins
    WithWholeTime,  // also since that began
    Restarts        // none
};

template<class Step> struct Move {
    Happened what;
    Steps<Step> at;
    Step next;  // the same: it goes on; without a report it is told again
    const char* event = "";
    Report report = Timed;
    bool PrefsContainer::* once = nullptr;  // told already
};

constexpr bool PrefsContainer::* isBossTold = &PrefsContainer::boss2HuntClicked;
using enum TutorialStep;
constexpr Move<TutorialStep> firstRun[] = {
    {MapShown, GoToStageMenu, GoToStageMenu, "tutorial_menu1_play"},
    {ArmoryShown, GoToArmory, GoToArmory, "tutorial_menu1_armory"},
    {ShopShown, GoToCratesShop, OpenLootBox, "tutorial_lootbox_shop"},

    {HuntOrdered, PlayMainContract, WaitForMissionLoad, "tutorial_menu1_hunt", WithWholeTime},
    {HuntOrdered, BossHunt1, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", WithWholeTime, isBossTold},
    {HuntOrdered, BossWeaponInfo, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", WithWholeTime, isBossTold},
    {HuntOrdered, BossHunt2, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", WithWholeTime, isBossTold},
    {HuntPrepared, TutorialStarted, MissionInfo, "", Restarts},
    {HuntPrepared, WaitForMissionLoad, ShowMissionObjective},
    {HuntPrepared, WaitForBossLoad, WaitForBossLoad, "", Restarts},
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
    {Shot, Shoot, WaitForQTE, "tutorial_mission1_shoot"},
    {Attacked, WaitForQTE, ShowQTEInfoPopup},
    {HuntDecided, {ShowLifeDetectionPopup, InfraAimAtLung}, InfraCompleted},
    {HuntOver, {NotStarted, QTEWellDone}, GoToMainMenu},
    {HuntOver, ShowIngameBossInfo, BossCompleted, "", Restarts},
    {HuntFailed, {NotStarted, QTEWellDone}, ShowDailyReward},
    {HuntFailed, {WaitForMissionLoad, InfraAimAtLung}, InfraCompleted},
    {HuntFailed, {WaitForBossLoad, ShowIngameBossInfo}, BossCompleted},
    {ResultLeft, GoToMainMenu, ShowDailyReward, "tutorial_mission1_finish", BeginsPart},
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

constexpr Move<BoostTutStep> crystalBullet[] = {
    {ItemUsed, BoostTutStep::ShowIndicator, BoostTutStep::TutorialCompleted},
    {HuntOver, BoostTutStep::ShowIndicator, BoostTutStep::TutorialCompleted},
    {HuntOver, {BoostTutStep::TutorialStarted, BoostTutStep::InGame}, BoostTutStep::TutorialStarted},  // once more
};

constexpr Move<PowerRechargerTutorialStep> recharger[] = {
    {RechargerUsed, PowerRechargerTutorialStep::NotTrigerred, PowerRechargerTutorialStep::TutorialCompleted},
    {HuntOver, PowerRechargerTutorialStep::ShowArrow, PowerRechargerTutorialStep::TutorialCompleted},
};

constexpr Move<SurvivalIngameTutorialStep> survival[] = {
    {HuntOver, SurvivalIngameTutorialStep::ShowInfoCloud, SurvivalIngameTutorialStep::TutorialCompleted},
};

constexpr Move<ExterminationIngameTutorialStep> extermination[] = {
    {HuntOver, ExterminationIngameTutorialStep::ShowInfoCloud, ExterminationIngameTutorialStep::TutorialCompleted},
};

template<class Step> bool IsReported(const Move<Step>& move) { return *move.event || move.report == Restarts; }

template<class Step> void Send(const Move<Step>& move) {
    if (!IsReported(move) || (move.once && std::exchange(PlayerData::Prefs().*move.once, true))) return;
    AnalyticsHelper::Parameters times{{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)}};
    if (move.report == WithWholeTime)
        times.emplace_back("time_to_complete", AnalyticsHelper::GetSeconds(TimeType::Complete));
    if (move.report == WithWholeTime || move.report == BeginsPart) AnalyticsHelper::RestartTimer(TimeType::Complete);
    if (*move.event) AnalyticsHelper::Event(move.event, std::move(times));
    AnalyticsHelper::RestartTimer(TimeType::Step);
}

void Repeat(Course<TutorialStep>&) { TutorialManager::RefreshStep(); }
template<class Step> void Repeat(Course<Step>&) {}

void GoTo(Course<TutorialStep>&, TutorialStep step) {
    const bool isZoomedIn = step == ZoomIn && global<TutorialManager>().zoomInCompleted;
    TutorialManager::ChangeStep(isZoomedIn ? ZoomOut : step);
}
template<class Step> void GoTo(Course<Step>& course, Step step) { course.Change(step); }

template<class Step> bool Follow(Course<Step>& course, std::span<const Move<Step>> moves, Happened what) {
    const auto move =
        std::ranges::find_if(moves, [&](const Move<Step>& move) { return move.what == what && move.at.Hold(course); });
    if (move == moves.end()) return false;
    Send(*move);
    if (move->next != Step(course)) GoTo(course, move->next);
    else if (!IsReported(*move)) Repeat(course);
    return true;
}

}

bool FollowMoves(Happened what) {
    auto& lessons = global<TutorialManager>();
    Follow<BoostTutStep>(lessons.boostTutStep, crystalBullet, what);
    Follow<PowerRechargerTutorialStep>(lessons.powerRechargerTutorialStep, recharger, what);
    Follow<SurvivalIngameTutorialStep>(lessons.survivalIngameStep, survival, what);
    Follow<ExterminationIngameTutorialStep>(lessons.exterminationIngameStep, extermination, what);
    return Follow<TutorialStep>(lessons.step, firstRun, what);
}

}
