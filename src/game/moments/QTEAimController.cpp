/*
 * Reckons how hard a close fight is and keeps the fill of its ring. Setup must come first: it
 * clears the last fight and fixes the mark and the drain for this animal. Then AddProgress raises
 * the raw fill, and Update drains it and lets the smoothed value follow. The result is read from
 * the smoothed value, so a tap counts only as the ring catches up.
 */
#include "game/moments/QTEAimController.h"

#include "game/backend/ServerTime.h"
#include "game/character/CharacterStats.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

#include <cmath>

namespace game {

namespace {

float Tuned(std::string_view key, float otherwise) { return ModificatorsManager::GetFloat(key, otherwise); }

float OrganFactor(const NavPointEnemyController& enemy) {
    const GameMissionData* mission = Level::Mission();
    // The wanted organ matters only for an animal that the mission asks for; all others get the
    // factor without a requirement.
    const HitBoxType organ =
        mission && MissionProgressController::IsTargetEnemy(enemy.stats.id) ? mission->killType : HitBoxType::Any;
    switch (organ) {
    case HitBoxType::HeadShot: return 1 + Tuned("QteOrganModHead", 0);
    case HitBoxType::BrainShot: return 1 + Tuned("QteOrganModBrain", 0);
    case HitBoxType::HeartShot: return 1 + Tuned("QteOrganModHeart", 0);
    case HitBoxType::LungShot: return 1 + Tuned("QteOrganModLung", 0);
    default: return 1 + Tuned("QteOrganModNoReq", 0);
    }
}

// A share, not a factor: at 0.2 the free part of the ring shrinks to 0.8 of itself, and the drain
// grows to 1.2.
float LastTargetModificator(const NavPointEnemyController& enemy) {
    return Level::Current()->progress->IsWinKill(enemy.stats.id) ? Tuned("QteLastRequiredDinoMod", 0) : 0;
}

float StreakFactor(std::string_view won, std::string_view lost) {
    const PrefsContainer& prefs = PlayerData::Prefs();
    // Wins are asked first, so they decide if both counts are reached.
    if (prefs.qteWinCnt >= ModificatorsManager::GetInt("QTEWinsCount", 4)) return Tuned(won, 1);
    if (prefs.qteFailCnt >= ModificatorsManager::GetInt("QTEFailsCount", 2)) return Tuned(lost, 1);
    return 1;
}

// Who comes back after a long time has it easier.
float AbsenceFactor(std::string_view key) {
    const double away = ServerPlayerTime() - PlayerPrefsController::GetLastGame();
    return away > ModificatorsManager::GetInt("QTEDaysInactive", 7) * Date::oneDay ? 1 + Tuned(key, 0) : 1;
}

float Penalty() {
    // Grows with each fight in this mission: a penalty of 0.1 makes 1.1 * 1.1 = 1.21 after two,
    // and 1 before the first.
    return std::pow(1 + Tuned("QTEPenalty", 0), float(global<GameStatusHolder>().GetMissionQTEOccurence()));
}

}

float QTEAimController::GetPart1SuccessAngle(const NavPointEnemyController& enemy) {
    const GameMissionData* mission = Level::Mission();
    // The part of the ring that needn't be filled. With all factors at 1 it is 0.4 and the mark
    // 0.6; a penalty of 1.21 leaves 0.33 and lifts the mark to 0.67. The absence factor works on
    // the mark itself, so it must be below 1 to help.
    const float free = OrganFactor(enemy) * (1 - LastTargetModificator(enemy)) * Tuned("QTEPart1Angle", 0.4f) *
                       (mission ? mission->qtePart1SuccessAngleMod : 1) *
                       StreakFactor("QTEPart1AngleWinInRow", "QTEPart1AngleFailInRow") *
                       enemy.stats.qtePart1SuccsessAngleMod / Penalty();
    return (1 - free) * AbsenceFactor("QTEDaysInactiveAngle");
}

float QTEAimController::GetDecreaseSpeed(const NavPointEnemyController& enemy) {
    const GameMissionData* mission = Level::Mission();
    const CharacterStats* character = CharacterStats::InPlay();
    // At the plain 0.32 a second, a full ring is empty after about 3 seconds.
    return OrganFactor(enemy) * (1 + LastTargetModificator(enemy)) * Tuned("QTEPart1DropSpeed", 0.32f) *
           (mission ? mission->qtePart2DropSpeedMod : 1) * (character ? character->GetQTESpeedPerk() : 1) *
           StreakFactor("QTEPart1DropSpeedWinInRow", "QTEPart1DropSpeedFailInRow") * enemy.stats.qtePart2DropSpeedMod *
           AbsenceFactor("QTEDaysInactiveDropSpeed") * Penalty();
}

void QTEAimController::Setup(const NavPointEnemyController& enemy, bool canItBeWon) {
    *this = {};
    canBeWon = canItBeWon;
    maxProgress = Tuned("QTEPart1MaxProgress", 1);
    constexpr float nearlyFull = 0.95f;  // it drains between two taps
    // GetProgress ends at 1, so the mark is held below the smaller of that and maxProgress: a
    // reckoned 1.2 becomes 0.95.
    passProgress = std::min(GetPart1SuccessAngle(enemy), nearlyFull * std::min(maxProgress, 1.f));
    clickForce = Tuned("QTEPart1ClickForce", 0.055f);
    damp = Tuned("QtePart1Damp", 0.1f);
    descreaseSpeed = GetDecreaseSpeed(enemy);
    // A full ring is past its mark, so GetResult doesn't tell that this fight can't be won.
    if (!canBeWon) progress = smoothValue = maxProgress;
}

void QTEAimController::AddProgress() {
    constexpr float byTap = 100.0f / 60;  // the same at every frame rate
    // With a clickForce of 0.055 a tap adds 0.092, so about 3.5 taps a second hold against a drain
    // of 0.32.
    progress = std::min(progress + clickForce * byTap, maxProgress);
}

void QTEAimController::Update(float seconds, float drain) {
    if (!canBeWon) return;
    progress = std::max(0.f, progress - descreaseSpeed * drain * seconds);
    // Also runs with a drain of 0: the shown value still catches up with the taps.
    smoothValue = Smooth(smoothValue, progress, velocity, damp, seconds);
}

}
