/*
 * Keeps the step of the main tutorial and those of the side ones, moves them on and turns them
 * into what is saved. Init loads the saved progress once and adds the listeners; from then on Hear
 * hands what happens, other than the beginning of a match, through FollowMoves to the menu and
 * level tutorials. ChangeStep sets the main step, and RefreshStep tells its listeners. Before the
 * prefs are written, Save puts in steps that are fit to start from, which may lie before the
 * running ones. All of this works on the one global TutorialManager.
 */
#include "game/tutorial/TutorialManager.h"

#include "engine/core/Describe.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/DailyManager.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Phase.h"
#include "game/modes/MissionRequirements.h"
#include "game/pages/map/StagePane.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/LevelTutorials.h"
#include "game/tutorial/MenuTutorials.h"
#include "game/tutorial/Moves.h"

// Stands outside both namespaces, because an explicit instantiation must be in a namespace that
// encloses engine.
template game::TutorialManager& engine::global<game::TutorialManager>();

namespace game {

namespace {

// A later start begins each exchange with the player anew: at the first step of its screen or level.
struct Resume {
    int from, to, at;
};
// Both ends belong to a range: 95 is saved as 90, and 176 goes forward to 179. Steps between the
// ranges, such as 77, are saved as they are.
constexpr Resume saveStates[] = {
    {1, 74, 1},      {80, 101, 90},   {110, 130, 110}, {131, 156, 130}, {157, 160, 160}, {161, 172, 161},
    {175, 180, 179}, {181, 182, 182}, {190, 193, 190}, {197, 200, 200}, {201, 206, 201}, {211, 219, 211},
};

constexpr TutorialStep forcedSaveSteps[] = {TutorialStep::InfraAimAtLung, TutorialStep::GoToCratesShop,
                                            TutorialStep::SelectWeaponLevel, TutorialStep::OpenAddonMenu,
                                            TutorialStep::ClaimDailyReward};

// By event.
constexpr CourseRules sideTutorials[] = {
    {TutorialCompleteEvent::AchievementsTutorial, 3, 3, "0003"},
    {TutorialCompleteEvent::WantedTutorial, 2, 2, "012"},
    {TutorialCompleteEvent::UnlockedNewMap, -1, -1, ""},
    {TutorialCompleteEvent::SurvivalMenuTutorial, 3, 3, "0033"},
    {TutorialCompleteEvent::SurvivalIngameTutorial, 4, 4, "00444"},
    {TutorialCompleteEvent::ExterminationMenuTutorial, 6, 6, "0000006"},
    {TutorialCompleteEvent::ExterminationIngameTutorial, 3, 3, "0033"},
    {TutorialCompleteEvent::EnergyTutorial, 5, 5, "011155"},
    {TutorialCompleteEvent::DailyQuestTutorial, 3, 3, "0003"},
    {TutorialCompleteEvent::DailyHuntTutorial, 2, 2, "002"},
    {TutorialCompleteEvent::LeveulUpTutorial, 1, 10, "0AAAAAAAAAA"},
    {TutorialCompleteEvent::BoostTutorial, 4, 4, "0111666"},
    {TutorialCompleteEvent::MapUnlockedTutorial, 1, 1, "022"},
    {TutorialCompleteEvent::PowerRechargerTutorial, 4, 4, "0000666"},
    {TutorialCompleteEvent::Count, -1, -1, ""},
};

// Who has paid for a rifle and begins anew, on another device, say, has learnt it all before.
void SkipForBuyer(int) {
    constexpr int firstRifle = 2;
    if (Phase::Now() != LevelPhase::Starting || TutorialManager::IsMainDone()) return;
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, firstRifle);
    const Mission* first = global<GameDataHolder>().missions.Find(1);
    // Without mission 1, or when nothing fitting is found, the rifle just bought is equipped.
    const auto fitting = first ? MissionRequirements::FindOwnedWeaponsSoftConditionCurrentStats(*first) : std::nullopt;
    PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, fitting.value_or(firstRifle));
    // Comes before the save, so that the saved state has the finished step.
    TutorialManager::ChangeStep(TutorialStep::MainTutorialFinished);
    PlayerPrefsController::ForceSavePrefs();
}

void Hear(Happened what) {
    if (what == Happened::MatchBegan) {  // who plays those needs no lesson
        TutorialManager::ChangeStep(TutorialStep::TutorialFinished);
        return TutorialManager::SkipTriggeredTutorials();
    }
    if (what == Happened::BountyClaimed) TutorialManager::ReportClaim();
    // HasCompleted is asked first because TutorialEventCompleted saves even when it knows the
    // event already.
    if (what == Happened::MapOpened && !TutorialManager::HasCompleted(TutorialCompleteEvent::UnlockedNewMap))
        TutorialManager::TutorialEventCompleted(TutorialCompleteEvent::UnlockedNewMap);
    // Has to come first, as both calls below take its answer.
    const bool counts = FollowMoves(what);
    MenuTutorials::Hear(what, counts);
    LevelTutorials::Hear(what, counts);
}

// Each side tutorial with its step in the saved state.
template<class Visit> void ForEachSideTutorial(TutorialProgress& saved, Visit visit) {
    // Saving, loading, skipping and resetting all go through these pairs, so a side tutorial
    // without one here would take part in none of them. UnlockedNewMap has no step; Hear completes
    // it directly.
    auto& tutorial = global<TutorialManager>();
    visit(tutorial.achievementTutStep, saved.achievementStep);
    visit(tutorial.dailyHuntStep, saved.dailyHuntTutorialStep);
    visit(tutorial.mapUnlockedStep, saved.mapUnlockedTutorialStep);
    visit(tutorial.boostTutStep, saved.boostTutStep);
    visit(tutorial.powerRechargerTutorialStep, saved.powerRechargerTutorialStep);
    visit(tutorial.wantedStep, saved.wantedStep);
    visit(tutorial.survivalMenuStep, saved.survivalMenuStep);
    visit(tutorial.survivalIngameStep, saved.survivalIngameStep);
    visit(tutorial.exterminationMenuStep, saved.exterminationMenuStep);
    visit(tutorial.exterminationIngameStep, saved.exterminationIngameStep);
    visit(tutorial.energyTutStep, saved.energyTutStep);
    visit(tutorial.levelUpTutStep, saved.levelUpTutStep);
    visit(tutorial.dailyQuestTutStep, saved.dailyQuestTutStep);
}

}

// The text has one character per step: with "011155" step 2 is saved as 1 and step 4 as 5. A
// stands for 10, which has no single digit. A step outside the text starts again at 0.
int CourseRules::GetSavedStep(int step) const {
    if (step < 0 || step >= int(savedSteps.size())) return 0;
    const char saved = savedSteps[std::size_t(step)];
    return saved == 'A' ? 10 : saved - '0';
}

// Indexes by event, so the rows of sideTutorials must keep the order of TutorialCompleteEvent.
const CourseRules& GetRules(TutorialCompleteEvent event) { return sideTutorials[int(event)]; }

// Both bounds count: with 1 to 10 each of these steps completes the event, with 3 to 3 only step
// 3.
void ReportStep(const CourseRules& rules, int step) {
    if (step >= rules.completedFrom && step <= rules.completedTo) TutorialManager::TutorialEventCompleted(rules.event);
}

void TutorialManager::ChangeStep(TutorialStep newStep) {
    // Nobody is told of a step that is there already; RefreshStep can tell it again.
    if (newStep == global<TutorialManager>().step) return;
    global<TutorialManager>().step.Set(newStep);
    RefreshStep();
}

// The present step isn't looked at until the delay is over, so the new one then replaces whatever
// was reached meanwhile, even a later step.
void TutorialManager::ChangeStep(TutorialStep newStep, float delay) {
    CoroutineManager::RunDelayed(delay, {nullptr, [newStep] { ChangeStep(newStep); }});
}

void TutorialManager::RefreshStep() {
    auto& tutorial = global<TutorialManager>();
    // A copy, so a listener that changes the step doesn't alter which one is checked for the
    // forced save.
    const TutorialStep step = tutorial.step;
    tutorial.step.changed.Raise(step);
    if (std::ranges::find(forcedSaveSteps, step) != std::end(forcedSaveSteps)) PlayerPrefsController::ForceSavePrefs();
}

// The present step isn't done yet, only those before it, unless everything is.
bool TutorialManager::StepIsDone(TutorialStep wanted) { return IsAllDone() || wanted < global<TutorialManager>().step; }
bool TutorialManager::CurrentStep(TutorialStep wanted) {
    return !IsAllDone() && global<TutorialManager>().step == wanted;
}
bool TutorialManager::IsBetween(TutorialStep start, TutorialStep end) {
    const TutorialStep step = global<TutorialManager>().step;
    return start <= step && step <= end;
}
bool TutorialManager::IsMainDone() { return global<TutorialManager>().step >= TutorialStep::MainTutorialFinished; }
// Compares the number of events, which works because TutorialEventCompleted adds none twice.
bool TutorialManager::IsAllDone() {
    const auto& tutorial = global<TutorialManager>();
    return tutorial.completedEvents.size() >= std::size_t(TutorialCompleteEvent::Count) &&
           tutorial.step >= TutorialStep::TutorialFinished;
}
bool TutorialManager::IsUpgradePart() {
    return IsBetween(TutorialStep::GoToUpgradeWeapon, TutorialStep::ConfirmWeaponUpgrade);
}
bool TutorialManager::NewMapTutorialCondition() {
    return global<TutorialManager>().mapUnlockedStep == MapUnlockedTutorialStep::NotTrigerred &&
           StagePane::IsSecondMapNew();
}
bool TutorialManager::HasCompleted(TutorialCompleteEvent event) {
    const auto& events = global<TutorialManager>().completedEvents;
    return std::ranges::find(events, event) != events.end();
}

void TutorialManager::TutorialEventCompleted(TutorialCompleteEvent event) {
    auto& tutorial = global<TutorialManager>();
    if (!HasCompleted(event)) tutorial.completedEvents.push_back(event);
    // The last event ends the main tutorial too, whatever its step, and does so before the save
    // below.
    if (tutorial.completedEvents.size() >= std::size_t(TutorialCompleteEvent::Count))
        tutorial.step.Set(TutorialStep::TutorialFinished);
    PlayerPrefsController::QuickSavePrefs();
}

// Goes straight into the prefs, as Save leaves this field alone unless it empties the whole
// progress.
void TutorialManager::ReportClaim() { PlayerPrefsController::Prefs().tutorialProgress.achievementsClaimed = true; }

TutorialStep TutorialManager::GetSavedStep() {
    const int step = global<TutorialManager>().step.Number();
    if (TutorialStep(step) == TutorialStep::ClaimDailyReward && DailyManager::CanCollectDaily())
        return TutorialStep::ShowDailyReward;  // what he hasn't taken is offered again
    for (const Resume& resume : saveStates)
        if (step >= resume.from && step <= resume.to) return TutorialStep(resume.at);
    return TutorialStep(step);
}

void TutorialManager::Save(TutorialProgress& progress) {
    auto& tutorial = global<TutorialManager>();
    // While beginsAnew is set, an empty progress is written instead of the running steps; Load and
    // DebugSetStep clear it.
    if (tutorial.beginsAnew) {
        progress = {};
        return;
    }
    progress.completedEvents = tutorial.completedEvents;
    progress.step = GetSavedStep();
    ForEachSideTutorial(progress, [](const auto& side, auto& saved) { saved = side.GetSavedStep(); });
}

void TutorialManager::Load(TutorialProgress progress) {
    auto& tutorial = global<TutorialManager>();
    tutorial.beginsAnew = false;
    tutorial.completedEvents = progress.completedEvents;
    const bool wasResultLeft = progress.step == TutorialStep::GoToMainMenu;  // by closing the game
    tutorial.step.Set(wasResultLeft ? TutorialStep::ShowDailyReward : progress.step);
    ForEachSideTutorial(progress, [](auto& side, auto saved) { side.Set(saved); });
}

void TutorialManager::SkipTriggeredTutorials() {
    auto& tutorial = global<TutorialManager>();
    // Clearing first keeps each event in the list just once. The main step isn't changed here;
    // Hear sets it beforehand.
    tutorial.completedEvents.clear();
    for (int event = 0; event < int(TutorialCompleteEvent::Count); ++event)
        tutorial.completedEvents.push_back(TutorialCompleteEvent(event));
    TutorialProgress unused;
    ForEachSideTutorial(unused, [](auto& side, auto) { side.SetCompleted(); });
}

void TutorialManager::ResetTriggerProgress() {
    global<TutorialManager>().completedEvents.clear();
    TutorialProgress unused;
    // saved comes by value, so decltype gives the plain type and {} its default; with auto& it
    // would be a reference.
    ForEachSideTutorial(unused, [](auto& side, auto saved) { side.Set(decltype(saved){}); });
}

void TutorialManager::DebugSetStep(TutorialStep newStep) {
    constexpr WeaponType rifles = WeaponType::SniperRifle;
    constexpr int firstRifle = 2;
    global<TutorialManager>().beginsAnew = false;
    global<TutorialManager>().step.Set(newStep);
    if (newStep >= TutorialStep::GoBackToStage) {
        // The reset stands before the purchase, which it could otherwise undo.
        PlayerWeapons::ResetOwnedGuns();
        PlayerWeapons::BuyWeapon(rifles, firstRifle);
        PlayerWeapons::EquipWeapon(rifles, firstRifle);
    }
    // This step and BossCompleted move on by themselves after 0.3 seconds.
    if (newStep == TutorialStep::InfraCompleted) ChangeStep(TutorialStep::BossUnlocked, 0.3f);
    if (newStep == TutorialStep::BossCompleted) ChangeStep(TutorialStep::LootBoxRewardPopup, 0.3f);
}

void TutorialManager::Init() {
    auto& tutorial = global<TutorialManager>();
    if (tutorial.loaded) return;
    // Set at once, so that a second Init adds no listener twice.
    tutorial.loaded = true;
    global<SpecialOffers::Events>().rifleBought.Add(&SkipForBuyer);
    global<Lesson::Events>().told.Add(&Hear);
    LevelTutorials::Init();
    MenuTutorials::Init();
    auto& state = global<PlayerPrefsController::Events>();
    state.willWrite.Add(nullptr, [] { Save(PlayerPrefsController::Prefs().tutorialProgress); });
    state.wasReplaced.Add(nullptr, [] { TakeOver(PlayerPrefsController::Prefs().tutorialProgress); });
    const PrefsContainer& prefs = PlayerPrefsController::Prefs();
    Load(prefs.tutorialProgress);
    if (tutorial.step > TutorialStep::QTEWellDone) return;

    // What was won counts, whatever the step says: a restart would take it away.
    const TierProgress& tier = prefs.tierProgress[0];
    // With tier 1, story 2 and boss 1 it goes on at ShowDailyReward; story 4 counts as finished;
    // with 1 in all three it begins anew.
    if (prefs.latestTier > 1 || tier.tierStoryMissionNo > 3 || tier.tierBossMissionNo > 2)
        tutorial.step.Set(TutorialStep::MainTutorialFinished);
    else if (tier.tierStoryMissionNo > 1) tutorial.step.Set(TutorialStep::ShowDailyReward);
    else RestartTutorial();
}

void TutorialManager::TakeOver(const TutorialProgress& progress) {
    // An early progress is passed over as a whole, its events too, and the running one goes on.
    if (progress.step > TutorialStep::QTEWellDone) Load(progress);
}

void TutorialManager::RestartTutorial() {
    PlayerPrefsController::RestartPrefs();
    // Tells nobody when the step is TutorialStarted already.
    ChangeStep(TutorialStep::TutorialStarted);
}

DESCRIBE(TutorialProgress) {
    FIELDS(achievementsClaimed, completedEvents, step, achievementStep, dailyHuntTutorialStep, mapUnlockedTutorialStep,
           boostTutStep, powerRechargerTutorialStep, wantedStep, survivalMenuStep, survivalIngameStep,
           exterminationMenuStep, exterminationIngameStep, energyTutStep, levelUpTutStep, dailyQuestTutStep);
}

}
