// Counts what happens in a level of the campaign, and decides when it is won or lost.
#pragma once

#include "engine/core/Event.h"
#include "game/Precompiled.h"
#include "game/content/HitBoxType.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/ResetHandler.h"

#include <array>

namespace game {

struct MissionProgress;

class MissionProgressController : public Component, public IReset {
public:
    struct Events {         // global<MissionProgressController::Events>()
        Event<> onChanged;  // what the display tells of the hunt
        Event<> onCounted;  // a kill that the hunt asks for
    };

    int targetsToKill = 0;
    int targetAvailable = 0;  // alive, or still to come
    HitBoxType missionKillType = HitBoxType::Any;

    bool UpdateMissionProgress(int enemyID, HitBoxType killShotType);  // of a killed enemy; whether the level is won
    static void ReportKill(int enemyID);                               // for the player's statistics
    void AddShotBonus(HitBoxType organ, int bonusAmount, bool isKillShot);
    void TimeEnded();
    void AddComboStrike();
    void ResetComboStrike() { comboStrikeCount = 0; }

    void SetObjectives(int targetsToKill, HitBoxType type, int targetAvailable);
    void ResetToDefault() override;
    void ResetProgress();
    void ForgetBonuses();

    // Whether killing this enemy in this organ would end play won.
    bool CompareKillAndMissionTarget(int enemyID, HitBoxType killShotType) const;
    bool IsWinKill(int enemyID) const;
    static bool IsTargetEnemy(int enemyID);
    static bool CanAddNonKillReward();
    bool IsObjectiveReached() const;
    bool CheckEnd();  // ends play when it is won or lost now; whether it is won

    int GetCurrentKills() const { return currentKills; }
    bool HasWrongKills() const { return hasWrongKills; }  // in this try
    void SetCurrentKills(int kills) { currentKills = kills; }
    int GetShotBonus(HitBoxType organ) const { return shotBonus[std::size_t(organ)]; }
    int GetTotalBadges() const { return totalBadges; }
    int GetObjectiveHitsTotal() const;
    int GetSurvivalKills() const;
    int GetSurvivalComboStrikeBonus() const;
    int GetSurvivalPointsBonus() const;
    int GetSurvivalTotal() const;
    int GetExterminationBadgesBonus() const;
    int GetExterminationTotal() const;
    int GetSurvivalCurrentWaveObjective() const;
    MissionProgress GetProgress() const;  // for the texts

    void WaitForWeaponUnzoomed();

    DESCRIBED(MissionProgressController)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    void RecordShot(const NavPointEnemyController::Hit& hit);
    void EnemyDied(NavPointEnemyController& enemy, HitBoxType killShotType);
    void EnemyEscaped(NavPointEnemyController& enemy);
    bool HasTargets() const;
    bool Counts(int enemyID, HitBoxType killShotType) const;
    bool IsWon(int kills, int badges) const;  // with so many: the one rule for the forecast and for the end
    void CheckLoseConditions();
    void EndByTime(bool levelCompleted);
    int SumOfShotBonuses() const;
    Sequence PutWeaponDown();

    int targetAvailableCopy = 0;
    int currentKills = 0;
    bool hasWrongKills = false;
    std::array<int, 6> shotBonus{};  // by HitBoxType
    int totalBadges = 0;
    int comboStrikeCount = 0, comboStrikeBonus = 0;
};

}
