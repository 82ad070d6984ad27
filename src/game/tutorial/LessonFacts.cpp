// What is different for all others at each step.
#include "game/tutorial/TutorialManager.h"

namespace game {

namespace {

// Works the facts out afresh on each call and changes nothing itself. The comparisons rest on the
// declared order of TutorialStep, so a step put between two others joins the ranges that span it.
// partsAreFree is the exception in its source: it asks TutorialManager directly and not the
// argument.
Lesson WhatIsDifferent(const TutorialManager& lessons) {
    using enum TutorialStep;
    const TutorialStep step = lessons.step;
    // Both ends belong to the range. At Shoot, isWithin(TouchToAim, Shoot) still holds, so the
    // scope stays locked while locksRifle, which leaves out just that step, lets the shot go.
    const auto isWithin = [step](TutorialStep first, TutorialStep last) { return first <= step && step <= last; };
    return {
        .isOver = step >= MainTutorialFinished,
        .reached = step,
        .isFirstHunt = step <= Shoot,
        .explainsHunt = step <= WaitForMissionLoad,
        .knowsFight = step > WaitForQTE,
        .teachesFight = isWithin(ShowQTEInfoPopup, QTEWellDone),
        .animalsRoam = step > InfraTurnOn,
        .animalsStand = isWithin(ShowMissionObjective, ShowLifeDetectionPopup),
        .locksScope = isWithin(TouchToAim, Shoot),
        .needsScope = step == InfraZoomIn,
        .locksZoom = step <= TouchZoomKnob || isWithin(TouchToAim, GoToMainMenu) ||
                     isWithin(InfraAimAtTarget, InfraTurnOn) ||
                     lessons.powerRechargerTutorialStep == PowerRechargerTutorialStep::ShowArrow,
        .zoomsOnlyIn = step == ZoomIn,
        .zoomsOnlyOut = step == ZoomOut,
        .locksRifle = step <= GoToMainMenu && step != Shoot,
        .locksWayOut =
            step <= QTETapPhase || isWithin(ShowLifeDetectionPopup, InfraAimAtLung) || step == ShowIngameBossInfo,

        .hasHunted = step >= ShowDailyReward,
        .leadsToBoss = step == BossHunt2,
        .offersCalendar = step == ShowDailyReward,
        .locksCalendar = isWithin(ShowDailyReward, ClaimDailyReward),
        .sendsToArmory = step == BossWeaponInfo,
        .partsAreFree = TutorialManager::IsUpgradePart(),
        .locksAddons = isWithin(UseMod, UseModConfirm),
        .givesCrate = isWithin(GoToCratesShop, OpenLootBox),
        .locksCrate = step == LootBoxClaimed,
        .givesEnergy = lessons.energyTutStep == EnergyTutStep::TapEnergyIcon ||
                       lessons.energyTutStep == EnergyTutStep::BuyEnergyRefill,
        .pointsAtGoal = lessons.achievementTutStep == AchievementsTutStep::ClaimAchievements ||
                        lessons.dailyQuestTutStep == DailyQuestTutStep::Claim,
        .awaitsBoard = lessons.survivalMenuStep == SurvivalMenuTutorialStep::WaitForLoad,
        .explainsBadges = lessons.exterminationMenuStep <= ExterminationMenuTutorialStep::ShowRewardsInfo,
        .pointsAtMap = lessons.mapUnlockedStep == MapUnlockedTutorialStep::ShowArrowGlow,
        .knowsMaps = lessons.mapUnlockedStep != MapUnlockedTutorialStep::NotTrigerred,
    };
}

}

void UpdateLesson() {
    const Lesson now = WhatIsDifferent(global<TutorialManager>());
    // exchange stores the new facts before the comparison, so a listener to changed that reads the
    // global Lesson already finds them. Steps that alter no fact stay silent: energyTutStep going
    // from TapEnergyIcon to BuyEnergyRefill leaves givesEnergy true and raises nothing by itself.
    if (std::exchange(global<Lesson>(), now) != now) global<Lesson::Events>().changed.Raise();
}

}
