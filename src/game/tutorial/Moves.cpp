/*
 * Leads the lessons from step to step: each happening is looked up in one table per lesson, and
 * the first row that fits the lesson's present step says where to go. FollowMoves hands it to the
 * side lessons first and to the first-run lesson last, and only the latter decides the result.
 * Follow sends the row's analytics, then changes the step or, in the first-run lesson, tells it
 * again if the row neither moves nor reports. Two timers, for the step and for a whole part, are
 * restarted only by rows that report, and the side tables have none.
 */
#include "game/tutorial/Moves.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"

#include <span>

namespace game {

namespace {

using enum Happened;

// Both ends belong to the range, and what lies between them follows the order of the enum's
// values: a step inserted there is also covered by each row that spans it. The constructors let a
// row name a bare step or a pair in braces.
template<class Step> struct Steps {  // one, or all between two
    constexpr Steps(Step only) : first(only), last(only) {}
    constexpr Steps(Step first, Step last) : first(first), last(last) {}
    bool Hold(Step step) const { return first <= step && step <= last; }
    Step first, last;
};

// Restarts needs no event text: nothing is sent, but the step timer still starts again, as it does
// after each report. Timed is the default, so a row with neither a text nor a kind isn't reported.
enum Report {
    Timed,          // since the last step
    BeginsPart,     // the same, and a new part of the lesson begins
    WithWholeTime,  // also since that began
    Alone,          // without times
    Later,          // as Timed, after a second
    Restarts        // none
};

// Rows list their values in this order and may leave out those at the end. When the flag that
// `once` points to is already set, the event and the timers are skipped, yet the step still
// changes.
template<class Step> struct Move {
    Happened what;
    Steps<Step> at;
    Step next;  // the same: it goes on; without a report it is told again
    const char* event = "";
    Report report = Timed;
    bool PrefsContainer::* once = nullptr;  // told already
};

// Each is shared by two rows: whichever comes first sets the flag, and the other is then silent.
// If the hunt is ordered at BossHunt1 and later at BossHunt2, only the first order is told.
constexpr bool PrefsContainer::* isBossTold = &PrefsContainer::boss2HuntClicked;
constexpr bool PrefsContainer::* isSkipTold = &PrefsContainer::skipClicked;
using enum TutorialStep;
// A hunt runs through several rows: from PlayMainContract, HuntOrdered leads to
// WaitForMissionLoad, HuntPrepared to ShowMissionObjective, HuntEntered only reports and stays,
// and HuntBegan leads to ShowLifeDetectionPopup. Leaving the scope at TouchZoomKnob, ZoomIn or
// ZoomOut goes back to TouchZoomBtn. Where two rows share a happening and their steps overlap, the
// upper one wins. A happening without a fitting row leaves the step as it is.
constexpr Move<TutorialStep> firstRun[] = {
    {MenuOpens, GoBackToStage, PlayMainContract},
    {MapShown, GoToStageMenu, GoToStageMenu, "tutorial_menu1_play"},
    {MapRests, GoToStageMenu, GoToArmory},
    {MapRests, BuyFirstGun, GoToArmory},  // who left without the rifle
    {MapRests, GoBackToStage, PlayMainContract},
    {MapRests, {InfraCompleted, BossUnlocked}, BossUnlocked, "", Restarts},
    {MapRests, {GoToUpgradeWeapon, UpgradeWeapon}, BossUnlocked},
    {MapRests, {GoBackToStage2, BossHunt2}, BossHunt2, "tutorial_menu2_close_armory"},
    {MapRests, BossCompleted, LootBoxRewardPopup},
    {MapRests, OpenLootBox, GoToCratesShop},
    {BackButtonPressed, GoBackToStage, GoBackToStage, "tutorial_menu1_close_armory"},
    {ArmoryShown, GoToArmory, GoToArmory, "tutorial_menu1_armory"},
    {ShopShown, GoToCratesShop, OpenLootBox, "tutorial_lootbox_shop"},

    {HuntOrdered, PlayMainContract, WaitForMissionLoad, "tutorial_menu1_hunt", WithWholeTime},
    {HuntOrdered, BossHunt1, WaitForBossLoad, "tutorial_menu2_hunt_upgraded", WithWholeTime, isBossTold},
    {HuntOrdered, BossWeaponInfo, WaitForBossLoad, "tutorial_menu2_popup_cancel", Timed,
     &PrefsContainer::bossCancelClicked},  // without the upgrade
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

    {CalendarOffered, ShowDailyReward, ShowDailyReward, "tutorial_menu1_daily_rew_show", Alone},
    {CalendarOpened, ShowDailyReward, ClaimDailyReward},
    {CalendarEmpty, ClaimDailyReward, CloseDailyRewardPopup},
    {DayClaimed, ClaimDailyReward, ClaimDailyReward, "tutorial_menu1_daily_rew_collect", Later},
    {DaySeen, ClaimDailyReward, CloseDailyRewardPopup},
    {CalendarClosed, {ShowDailyReward, CloseDailyRewardPopup}, GoToStageMenu, "tutorial_menu1_daily_rew_close"},
    {BossChosen, BossUnlocked, BossHunt1, "tutorial_menu2_boss_unlock"},
    {SentToArmory, BossWeaponInfo, GoToUpgradeWeapon, "tutorial_menu2_popup_upgrade"},

    {RifleBought, ConfirmWeaponBuy, GoBackToStage, "tutorial_menu1_gun_buy"},
    {PartBought, ConfirmWeaponUpgrade, GoBackToStage2, "tutorial_menu2_upgrade_buy"},
    {LevelPressed, SelectWeaponLevel, LevelUpWeapon, "tutorial_blueprint_weapon_rank"},
    {LevelOrdered, ConfirmWeaponLevelUp, WaitOrSkipImportTime, "tutorial_blueprint_rankup"},
    {LevelReached, ConfirmWeaponLevelUp, WeaponAddonPopup, "tutorial_blueprint_rankup"},
    {LevelReached, WaitOrSkipImportTime, WeaponAddonPopup},
    {LevelArrived, WaitOrSkipImportTime, WaitOrSkipImportTime, "tutorial_blueprint_import_button", Timed, isSkipTold},
    {LevelSkipped, WaitOrSkipImportTime, WaitOrSkipImportTime, "tutorial_blueprint_import_skip", Timed, isSkipTold},
    {LevelAwaited, WaitOrSkipImportTime, WaitOrSkipImportTime, "tutorial_blueprint_import_cancel", Timed,
     &PrefsContainer::skipCanceled},
    {AddonsOpened, OpenAddonMenu, UseMod, "tutorial_mod_open_menu"},
    {AddonsClosed, UseMod, OpenAddonMenu},
    {AddonFitted, {OpenAddonMenu, UseModConfirm}, MainTutorialFinished},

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

// EnergyBought completes the lesson even at NotTrigerred, so whoever has bought before needs none
// of its steps. EnergyGiven goes only as far as GoBack, and from there BackPressed or ShopLeft
// completes it.
constexpr Move<EnergyTutStep> energy[] = {
    {EnergyMissed, {EnergyTutStep::Triggered, EnergyTutStep::TapEnergyIcon}, EnergyTutStep::BuyEnergyRefill},
    {EnergyGiven, {EnergyTutStep::TapEnergyIcon, EnergyTutStep::BuyEnergyRefill}, EnergyTutStep::GoBack},
    {EnergyBought, {EnergyTutStep::NotTrigerred, EnergyTutStep::GoBack}, EnergyTutStep::TutorialCompleted},
    {BackPressed, EnergyTutStep::GoBack, EnergyTutStep::TutorialCompleted},
    {ShopLeft, EnergyTutStep::GoBack, EnergyTutStep::TutorialCompleted},
};

// A video gives another draw: PrizeDrawnBeforeVideo leads to ShowInfoAdClaim, VideoWatched to
// WaitingForAdRoll, and from there the next prize leads to either claim step again. LevelUpClosed
// completes the lesson without asking whether a prize was drawn.
constexpr Move<LevelupTutStep> levelUp[] = {
    {LevelUpShown, LevelupTutStep::NotTrigerred, LevelupTutStep::WaitingForRoll},
    {PrizeDrawn, LevelupTutStep::WaitingForRoll, LevelupTutStep::ShowInfoClaim},
    {PrizeDrawn, LevelupTutStep::WaitingForAdRoll, LevelupTutStep::ShowInfoClaim},
    {PrizeDrawnBeforeVideo, LevelupTutStep::WaitingForRoll, LevelupTutStep::ShowInfoAdClaim},
    {PrizeDrawnBeforeVideo, LevelupTutStep::WaitingForAdRoll, LevelupTutStep::ShowInfoAdClaim},
    {VideoWatched, LevelupTutStep::ShowInfoAdClaim, LevelupTutStep::WaitingForAdRoll},
    {LevelUpClosed,
     {LevelupTutStep::NotTrigerred, LevelupTutStep::WaitingForAdRoll},
     LevelupTutStep::TutorialCompleted},
};

// GoalsClosed at the claim step goes back to OpenAchievemenents, where the next GoalReached leads
// on again. NoGoalReached returns the lesson to NotTrigerred instead of completing it.
constexpr Move<AchievementsTutStep> bounties[] = {
    {GoalReached, AchievementsTutStep::OpenAchievemenents, AchievementsTutStep::ClaimAchievements},
    {GoalClaimed, AchievementsTutStep::ClaimAchievements, AchievementsTutStep::TutorialCompleted},
    {NoGoalReached, AchievementsTutStep::ClaimAchievements, AchievementsTutStep::NotTrigerred},
    {GoalsClosed, AchievementsTutStep::ClaimAchievements, AchievementsTutStep::OpenAchievemenents},
};

constexpr Move<DailyQuestTutStep> dailyMissions[] = {
    {GoalReached, DailyQuestTutStep::OpenDailyQuest, DailyQuestTutStep::Claim},
    {GoalClaimed, DailyQuestTutStep::Claim, DailyQuestTutStep::TutorialCompleted},
    {NoGoalReached, DailyQuestTutStep::Claim, DailyQuestTutStep::NotTrigerred},
    {GoalsClosed, DailyQuestTutStep::Claim, DailyQuestTutStep::OpenDailyQuest},
};

constexpr Move<DailyHuntTutorialStep> dailyHunt[] = {
    {DailyHuntChosen, DailyHuntTutorialStep::NotTrigerred, DailyHuntTutorialStep::ShowInfo},
};

constexpr Move<MapUnlockedTutorialStep> secondMap[] = {
    {SecondMapShown, MapUnlockedTutorialStep::ShowArrowGlow, MapUnlockedTutorialStep::TutorialCompleted},
};

constexpr Move<SurvivalMenuTutorialStep> survivalBoard[] = {
    {SurvivalBoardAwaited, SurvivalMenuTutorialStep::NotTrigerred, SurvivalMenuTutorialStep::WaitForLoad},
    {SurvivalBoardShown, SurvivalMenuTutorialStep::WaitForLoad, SurvivalMenuTutorialStep::ShowInfo},
    {SurvivalBoardFailed, SurvivalMenuTutorialStep::WaitForLoad, SurvivalMenuTutorialStep::NotTrigerred},
};

using Badges = ExterminationMenuTutorialStep;
// Two parts in a row: first the rewards, then the leaderboard. A leaderboard that fails returns
// the lesson to NotTrigerred, from where BadgeRewardsShown goes through both again.
constexpr Move<Badges> badgeBoard[] = {
    {BadgeRewardsShown, {Badges::NotTrigerred, Badges::WaitForLoad}, Badges::ShowRewardsInfo},
    {BadgeBoardAwaited, Badges::ShowRewardsInfo, Badges::WaitForLeaderBoardLoad},
    {BadgeBoardShown, Badges::WaitForLeaderBoardLoad, Badges::ShowLeaderboardsInfo},
    {BadgeBoardFailed, Badges::WaitForLeaderBoardLoad, Badges::NotTrigerred},
};

template<class Step> bool IsReported(const Move<Step>& move) { return *move.event || move.report == Restarts; }

template<class Step> void Send(const Move<Step>& move) {
    // The order matters: the flag is set only for a row that reports. If it was set before, the
    // early return also skips the timers, so the next event counts its time from an earlier
    // restart.
    if (!IsReported(move) || (move.once && std::exchange(PlayerData::Prefs().*move.once, true))) return;
    AnalyticsHelper::Parameters times{{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)}};
    // The whole time must be read before the next statement starts it anew. BeginsPart starts it
    // without sending it: after tutorial_mission1_finish, the next time_to_complete counts from
    // there.
    if (move.report == WithWholeTime)
        times.emplace_back("time_to_complete", AnalyticsHelper::GetSeconds(TimeType::Complete));
    if (move.report == WithWholeTime || move.report == BeginsPart) AnalyticsHelper::RestartTimer(TimeType::Complete);
    if (move.report == Alone) times.clear();
    // The times were taken above, so the delay isn't counted in step_time, and the step timer
    // starts again without waiting for it.
    if (move.report == Later) AnalyticsHelper::DelayedEvent(1, move.event, std::move(times));
    else if (*move.event) AnalyticsHelper::Event(move.event, std::move(times));
    AnalyticsHelper::RestartTimer(TimeType::Step);
}

// For TutorialStep the overloads that aren't templates win: the first-run lesson is repeated and
// changed through TutorialManager, while a side lesson changes by itself and repeats nothing.
void Repeat(Course<TutorialStep>&) { TutorialManager::RefreshStep(); }
template<class Step> void Repeat(Course<Step>&) {}

void GoTo(Course<TutorialStep>&, TutorialStep step) {
    // Whoever has zoomed in and then left the scope goes through TouchZoomBtn and TouchZoomKnob
    // again; when KnobTurned then asks for ZoomIn, zoomInCompleted turns it into ZoomOut.
    const bool isZoomedIn = step == ZoomIn && global<TutorialManager>().zoomInCompleted;
    TutorialManager::ChangeStep(isZoomedIn ? ZoomOut : step);
}
template<class Step> void GoTo(Course<Step>& course, Step step) { course.Change(step); }

template<class Step> bool Follow(Course<Step>& course, std::span<const Move<Step>> moves, Happened what) {
    const auto move =
        std::ranges::find_if(moves, [&](const Move<Step>& move) { return move.what == what && move.at.Hold(course); });
    if (move == moves.end()) return false;
    Send(*move);
    // A row whose next step is the present one doesn't call GoTo. ScopeOpened at InfraAimAtLung
    // has no report either, so it ends in Repeat; MapShown at GoToStageMenu reports and leaves the
    // step untouched.
    if (move->next != Step(course)) GoTo(course, move->next);
    else if (!IsReported(*move)) Repeat(course);
    return true;
}

}

// Each lesson is asked, whatever the others made of the happening: one HuntOver can move the
// boost, survival and first-run lessons in the same call. The step type is named each time, since
// it can't be deduced from an array that has to become a span.
bool FollowMoves(Happened what) {
    auto& lessons = global<TutorialManager>();
    Follow<BoostTutStep>(lessons.boostTutStep, crystalBullet, what);
    Follow<PowerRechargerTutorialStep>(lessons.powerRechargerTutorialStep, recharger, what);
    Follow<EnergyTutStep>(lessons.energyTutStep, energy, what);
    Follow<LevelupTutStep>(lessons.levelUpTutStep, levelUp, what);
    Follow<AchievementsTutStep>(lessons.achievementTutStep, bounties, what);
    Follow<DailyQuestTutStep>(lessons.dailyQuestTutStep, dailyMissions, what);
    Follow<DailyHuntTutorialStep>(lessons.dailyHuntStep, dailyHunt, what);
    Follow<MapUnlockedTutorialStep>(lessons.mapUnlockedStep, secondMap, what);
    Follow<SurvivalMenuTutorialStep>(lessons.survivalMenuStep, survivalBoard, what);
    Follow<Badges>(lessons.exterminationMenuStep, badgeBoard, what);
    Follow<SurvivalIngameTutorialStep>(lessons.survivalIngameStep, survival, what);
    Follow<ExterminationIngameTutorialStep>(lessons.exterminationIngameStep, extermination, what);
    return Follow<TutorialStep>(lessons.step, firstRun, what);
}

}
