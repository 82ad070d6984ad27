/*
 * Keeps the score of the hunt and ends the level by it. The animals' events drive it: a hit pays
 * into shotBonus and totalBadges, while a death or an escape lowers targetAvailable and then tests
 * for the end. IsWon holds the rule for winning and CheckLoseConditions the one for losing by lack
 * of targets; TimeEnded comes in from the clock. SetObjectives has to set the goals before any of
 * this means something, and the survival and extermination totals are worked out from the counters
 * when asked for.
 */
#include "game/enemies/MissionProgressController.h"

#include "game/character/CharacterStats.h"
#include "game/content/DailyMissionData.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Mode.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Weapon.h"

#include "engine/core/Describe.h"

#include <cmath>
#include <numeric>

namespace game {

namespace {

// One kill can move several bounties: a zombie shot in the head adds to kill_head, to the hunter
// or prey count, and to kill_enemy_zombie. An id without a row in the enemy table skips the hunter
// or prey count.
void ReportBounties(int enemyID, HitBoxType organ) {
    switch (organ) {
    case HitBoxType::HeadShot: PlayerGoals::AddBountyProgress("kill_head", 1); break;
    case HitBoxType::BrainShot: PlayerGoals::AddBountyProgress("kill_brain", 1); break;
    case HitBoxType::HeartShot: PlayerGoals::AddBountyProgress("kill_heart", 1); break;
    case HitBoxType::LungShot: PlayerGoals::AddBountyProgress("kill_lung", 1); break;
    default: break;
    }
    const Enemy* enemy = global<GameDataHolder>().enemies.Find(enemyID);
    if (enemy) PlayerGoals::AddBountyProgress(enemy->IsHunter() ? "kill_enemy_hunt" : "kill_enemy_prey", 1);
    if (enemyID == EnemyStats::zombieID) PlayerGoals::AddBountyProgress("kill_enemy_zombie", 1);
}

// Rounds once, at the end: 10 percent of 7 is 0.7 and gives 1.
int Percent(int sum, float percent) { return RoundToInt(float(sum) * (percent / 100)); }

const CharacterStats& Character() {
    // Default stats stand in while no character is in play. They are static because the function
    // returns a reference.
    static const CharacterStats none;
    const CharacterStats* stats = CharacterStats::InPlay();
    return stats ? *stats : none;
}

}

void MissionProgressController::Created() { Level::Current()->progress = this; }

void MissionProgressController::Enabled() {
    // What is registered here must be taken back in Disabled, handler for handler.
    ResetHandler::Register(*this);
    auto& animals = global<NavPointEnemyController::Events>();
    animals.hit.Add(this, &MissionProgressController::RecordShot);
    animals.died.Add(this, &MissionProgressController::EnemyDied);
    animals.escaped.Add(this, &MissionProgressController::EnemyEscaped);
}

void MissionProgressController::Disabled() {
    ResetHandler::Unregister(*this);
    auto& animals = global<NavPointEnemyController::Events>();
    animals.hit.Remove(this, &MissionProgressController::RecordShot);
    animals.died.Remove(this, &MissionProgressController::EnemyDied);
    animals.escaped.Remove(this, &MissionProgressController::EnemyEscaped);
}

void MissionProgressController::SetObjectives(int wantedKills, HitBoxType type, int targets) {
    currentKills = 0;
    targetsToKill = wantedKills;
    missionKillType = type;
    // The copy keeps the full number, from which ResetToDefault refills targetAvailable for
    // another try.
    targetAvailable = targetAvailableCopy = targets;
}

void MissionProgressController::ResetToDefault() {
    StopAll();
    targetAvailable = targetAvailableCopy;
    hasWrongKills = false;
    // With saveProgress set, kills and bonuses carry over into the next try, though the targets
    // are all available again.
    if (!global<GameStatusHolder>().saveProgress) ResetProgress();
}

void MissionProgressController::ResetProgress() {
    currentKills = 0;
    ForgetBonuses();
}

void MissionProgressController::ForgetBonuses() {
    // shotBonus and totalBadges are cleared together, since the badges are the sum of the array.
    shotBonus = {};
    totalBadges = comboStrikeCount = comboStrikeBonus = 0;
}

void MissionProgressController::RecordShot(const NavPointEnemyController::Hit& hit) {
    PrefsContainer& saved = PlayerData::Prefs();
    ++saved.shotsInTarget;
    switch (hit.organ) {
    case HitBoxType::HeadShot: ++saved.headShotsCount; break;
    case HitBoxType::BrainShot: ++saved.brainShotsCount; break;
    case HitBoxType::HeartShot: ++saved.heartShotsCount; break;
    case HitBoxType::LungShot: ++saved.lungShotsCount; break;
    default: break;
    }
    // A hit on Any counts as a shot on target but pays nothing. Whether the animal is dead tells
    // AddShotBonus if this was the killing shot.
    if (hit.organ != HitBoxType::Any) AddShotBonus(hit.organ, hit.bonus, hit.animal.IsDead());
    global<Events>().onChanged.Raise();
}

void MissionProgressController::EnemyDied(NavPointEnemyController& enemy, HitBoxType killShotType) {
    // The statistics are written only here, not in UpdateMissionProgress, so a direct caller of
    // that method has to call ReportKill as well.
    ReportKill(enemy.stats.id);
    UpdateMissionProgress(enemy.stats.id, killShotType);
}

bool MissionProgressController::UpdateMissionProgress(int enemyID, HitBoxType killShotType) {
    ReportBounties(enemyID, killShotType);
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 1);
    if (killShotType == HitBoxType::HeadShot) PlayerGoals::AddDailyMissionProgress(DailyMissionData::HeadShot, 1);
    if (IsTargetEnemy(enemyID)) {
        if (Counts(enemyID, killShotType)) {
            ++currentKills;
            global<Events>().onCounted.Raise();
        } else {
            // A target killed in the wrong organ is used up without counting. With 2 wanted and 2
            // available, one right and one wrong kill leave 0 available and 1 counted, so the
            // reason becomes WrongShoots.
            hasWrongKills = true;
        }
        --targetAvailable;
        auto& reason = global<GameStatusHolder>().loseReason;
        // Has to follow the decrement, as HasTargets reads targetAvailable, and to precede
        // CheckEnd, which acts on the reason. A reason already set is kept.
        if (!HasTargets() && currentKills < targetsToKill && reason == LoseReason::NotDefined)
            reason = LoseReason::WrongShoots;
    }
    global<Events>().onChanged.Raise();
    return CheckEnd();
}

void MissionProgressController::ReportKill(int enemyID) {
    PrefsContainer& prefs = PlayerData::Prefs();
    // The conditional yields the counter itself, so the increment lands in the saved prefs.
    ++(enemyID == EnemyStats::zombieID ? prefs.totalZombieKilled : prefs.totalDinoKilled);
    const Enemy* enemy = global<GameDataHolder>().enemies.Find(enemyID);
    // An id missing from the table is counted as prey.
    ++(enemy && enemy->IsHunter() ? prefs.totalHunterKilled : prefs.totalPreyKilled);
}

void MissionProgressController::EnemyEscaped(NavPointEnemyController& enemy) {
    if (!enemy.stats.IsTargetEnemy()) return;
    --targetAvailable;
    // The escape is still subtracted when the end is pending, but it no longer changes the reason.
    if (Phase::IsEndPending() || HasTargets()) return;
    auto& reason = global<GameStatusHolder>().loseReason;
    if (reason == LoseReason::NotDefined) reason = LoseReason::PreysEscaped;
    CheckLoseConditions();
}

// On the map, or still to come. Waves may end before as many have come as they could hold: then the hunt is over, unless
// its clock wins it.
bool MissionProgressController::HasTargets() const {
    const GameMissionData* mission = Level::Mission();
    // Say 10 targets were announced but the waves ended after 8, all killed: targetAvailable is
    // still 2, yet with none on the map there is nothing left to hunt. Without this the level
    // would wait for the missing 2.
    const bool endsWithWaves =
        mission && !mission->spawns.waves.empty() && mission->GetMode().timeUp != Mode::TimeUp::Won;
    const bool haveWavesEnded = endsWithWaves && Level::Current()->spawner->IsWaveEnded();
    return targetAvailable >= 1 && !(haveWavesEnded && Level::Current()->animals->TargetCount() == 0);
}

void MissionProgressController::AddShotBonus(HitBoxType organ, int bonusAmount, bool isKillShot) {
    // A hit that doesn't kill pays only in modes whose hitPay is Gold.
    if (!isKillShot && !CanAddNonKillReward()) return;
    int& bonus = shotBonus[std::size_t(organ == HitBoxType::Any ? HitBoxType::BodyShot : organ)];
    bonus += bonusAmount;
    totalBadges += bonusAmount;
    if (Level::GetMode().counts != Mode::Counts::Badges) return;
    // Badges stop at maxBadgeReward. With a limit of 50, a total of 45 and a bonus of 8, the total
    // reaches 53, so 3 are taken off both the total and this organ's bonus. That keeps the array's
    // sum equal to totalBadges.
    const int tooMuch = std::max(0, totalBadges - Level::Extermination().maxBadgeReward);
    bonus -= tooMuch;
    totalBadges -= tooMuch;
}

void MissionProgressController::TimeEnded() {
    switch (Level::GetMode().timeUp) {
    case Mode::TimeUp::Ignored: return;
    case Mode::TimeUp::Lost: return EndByTime(false);
    case Mode::TimeUp::Won: return EndByTime(true);
    }
}

void MissionProgressController::EndByTime(bool levelCompleted) {
    // The status is written only once the change to the post-game is accepted, so a clock that
    // runs out too late can't overwrite an earlier result.
    if (!Level::TryGoToPostGame(levelCompleted, 1)) return;
    auto& status = global<GameStatusHolder>();
    status.postGameType = levelCompleted ? PostGameType::WinTimeEnded : PostGameType::LoseTimeEnded;
    // Replaces a reason set during play, such as WrongShoots.
    if (!levelCompleted) status.loseReason = LoseReason::TimeEnded;
    WaitForWeaponUnzoomed();
}

void MissionProgressController::AddComboStrike() {
    ++comboStrikeCount;
    // The first strike of a series adds nothing, the next ones 1, 2, 3: four in a row make 6.
    // ResetComboStrike clears only the count, so a later pair raises the bonus to 7.
    if (comboStrikeCount > 1) comboStrikeBonus += comboStrikeCount - 1;
}

bool MissionProgressController::IsTargetEnemy(int enemyID) {
    const GameMissionData* mission = Level::Mission();
    return mission && mission->IsTarget(enemyID);
}

bool MissionProgressController::CanAddNonKillReward() { return Level::GetMode().hitPay == Mode::HitPay::Gold; }

// Whether killing it there is one of the kills that the mission asks for.
bool MissionProgressController::Counts(int enemyID, HitBoxType organ) const {
    // A brain shot passes for a head shot, but not the other way round. In a boss mission the
    // organ doesn't matter.
    const bool isWantedOrgan = organ == missionKillType || missionKillType == HitBoxType::Any ||
                               (organ == HitBoxType::BrainShot && missionKillType == HitBoxType::HeadShot) ||
                               Level::IsBossMission();
    return IsTargetEnemy(enemyID) && isWantedOrgan;
}

bool MissionProgressController::CompareKillAndMissionTarget(int enemyID, HitBoxType organ) const {
    if (Phase::IsEndPending() || Phase::Now() == LevelPhase::CloseFight) return false;
    // Adds the kill and its badges to the present score without storing them: with 4 of 5 kills,
    // one more that counts gives true in a mode that counts kills.
    return IsWon(currentKills + (Counts(enemyID, organ) ? 1 : 0),
                 totalBadges + Level::Extermination().BadgesFor(organ));
}

bool MissionProgressController::IsWinKill(int enemyID) const {
    return Level::GetMode().counts != Mode::Counts::Badges && IsTargetEnemy(enemyID) &&
           targetsToKill - currentKills < 2;
}

bool MissionProgressController::IsObjectiveReached() const { return IsWon(currentKills, totalBadges); }

bool MissionProgressController::IsWon(int kills, int badges) const {
    switch (Level::GetMode().counts) {
    case Mode::Counts::Badges: return badges >= Level::Extermination().maxBadgeReward;
    // Enough kills don't win before the last wave has ended.
    case Mode::Counts::Waves: return Level::Current()->spawner->IsWaveEnded() && kills >= targetsToKill;
    case Mode::Counts::Kills: return kills >= targetsToKill;
    }
    return false;
}

bool MissionProgressController::CheckEnd() {
    // TryGoToPostGame is called only when the objective is reached. If it refuses, the result is
    // false although the objective stands.
    const bool isWon = IsObjectiveReached() && Level::TryGoToPostGame(true, 1);
    if (!isWon) CheckLoseConditions();
    return isWon;
}

void MissionProgressController::CheckLoseConditions() {
    auto& status = global<GameStatusHolder>();
    const bool haveEscaped = status.loseReason == LoseReason::PreysEscaped;
    // Enough kills protect from losing, except when the last targets escaped. That matters where
    // kills alone don't win, as in a mode that counts badges.
    if (HasTargets() || (currentKills >= targetsToKill && !haveEscaped)) return;
    if (Level::GetMode().timeUp == Mode::TimeUp::Won && !haveEscaped) return;  // it runs on to its clock
    if (!Level::TryGoToPostGame(false, haveEscaped ? 1 : 1.5f)) return;
    if (haveEscaped) status.postGameType = PostGameType::EscapeLose;
    WaitForWeaponUnzoomed();
}

int MissionProgressController::SumOfShotBonuses() const {
    return std::accumulate(shotBonus.begin(), shotBonus.end(), 0);
}

int MissionProgressController::GetObjectiveHitsTotal() const {
    const GameMissionData* mission = Level::Mission();
    if (!mission) return 0;
    // Bonuses for hits are paid on top of either reward, so a lost hunt still earns them.
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    return (isWon ? mission->RewardAmountSuccess() : mission->rewardAmountFail) + SumOfShotBonuses();
}

int MissionProgressController::GetSurvivalKills() const { return currentKills * Level::Survival().pointForKill; }
int MissionProgressController::GetSurvivalComboStrikeBonus() const {
    return comboStrikeBonus * Level::Survival().comboPoints;
}
int MissionProgressController::GetSurvivalPointsBonus() const {
    // The perk's percentage is taken from the sum before the bonus itself: 100 for shots, 60 for
    // kills and 40 for combos make 200, so 15 percent adds 30 and the total is 230.
    return Percent(SumOfShotBonuses() + GetSurvivalKills() + GetSurvivalComboStrikeBonus(),
                   Character().perkStats.survivalPointsBonus);
}
int MissionProgressController::GetSurvivalTotal() const {
    return SumOfShotBonuses() + GetSurvivalKills() + GetSurvivalComboStrikeBonus() + GetSurvivalPointsBonus();
}
int MissionProgressController::GetExterminationBadgesBonus() const {
    // Comes on top of the limited badges: 50 with 10 percent pay 55. IsWon looks at totalBadges,
    // so the perk doesn't bring the win nearer.
    return Percent(SumOfShotBonuses(), Character().perkStats.exterminationBadgesBonus);
}
int MissionProgressController::GetExterminationTotal() const {
    return SumOfShotBonuses() + GetExterminationBadgesBonus();
}

int MissionProgressController::GetSurvivalCurrentWaveObjective() const {
    // The spawner counts waves from 0, the display from 1.
    return Level::Current()->spawner->GetCurrentPlayedWave() + 1;
}

MissionProgress MissionProgressController::GetProgress() const {
    MissionProgress progress{.currentKills = currentKills,
                             .totalBadges = totalBadges,
                             .survivalPoints = GetSurvivalTotal(),
                             .survivalWave = GetSurvivalCurrentWaveObjective()};
    const auto animals = Level::Current()->animals;
    if (Level::IsBossMission() && animals->TargetCount() == 1) {
        // Damage is rounded down, so the forecast doesn't promise too few shots: 250 health at
        // 99.7 damage is divided by 99 and rounded up to 3. The lower limit of 1 prevents a
        // division by zero.
        const float damage = std::max(1.f, std::floor(Level::Current()->rifle->GetDamage()));
        progress.bossShotsLeft = int(std::ceil(animals->GetTargetEnemies().front()->health.hp / damage));
    }
    return progress;
}

void MissionProgressController::WaitForWeaponUnzoomed() {
    Level::Current()->rifle->BreakOffZoom();
    // A zoomed weapon keeps the camera on for now; PutWeaponDown turns it off when the weapon has
    // come to rest.
    if (!Level::Current()->rifle->IsZoomed()) Level::Current()->cameras->DisableGUICam();
    Start(PutWeaponDown());
}

Sequence MissionProgressController::PutWeaponDown() {
    const auto weapon = Level::Current()->rifle;
    // The put-down animation waits until the weapon is in Idle or Bolt, so that it doesn't cut
    // into another state. ResetToDefault ends this wait through StopAll.
    while (!weapon->IsInState(Weapon::WeaponState::Idle) && !weapon->IsInState(Weapon::WeaponState::Bolt))
        co_await NextFrame();
    Level::Current()->cameras->DisableGUICam();
    weapon->PlayPutDownAnim();
}

DESCRIBE(MissionProgressController, Component) {
    UNSAVED(targetsToKill, targetAvailable, currentKills, missionKillType);
}

}
