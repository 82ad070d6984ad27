// The mission in play, made when the player picks one of any mode.
#pragma once

#include "game/content/ExterminationMission.h"
#include "game/content/SurvivalMission.h"

namespace game {

struct BossMission;
struct DailyHunting;
struct StringData;
struct TierProgress;
struct WantedMission;

// How far the level has come, for the texts that tell it.
struct MissionProgress {
    int currentKills = 0;
    int totalBadges = 0;
    int survivalPoints = 0, survivalWave = 1;
    int bossShotsLeft = 0;  // that the boss needs
};

struct GameMissionData : BasicMission {
    enum class DescriptionOccurence { Ingame, MissionPage, Loader, Pregame, Postgame, PausePopup };

    GameMissionData() = default;
    explicit GameMissionData(const Mission& row);
    explicit GameMissionData(const BossMission& row);
    explicit GameMissionData(const WantedMission& row);
    explicit GameMissionData(const SurvivalMission& row);
    explicit GameMissionData(const ExterminationMission& row);
    static GameMissionData CreateDailyHunt(const DailyHunting& hunt);  // throws when its mission does not exist
    static GameMissionData Create(MissionModes mode, int id);          // throws when it does not exist
    static GameMissionData CreateInReef(int storyHunt);                // moved there, to try that map
    // What the tier offers next of a mode. None once all are won, where the tables lack it, for a closed map, and for
    // modes with a screen of their own.
    static std::shared_ptr<GameMissionData> CreateNext(MissionModes mode, TierProgress& tier);

    static std::shared_ptr<GameMissionData>& Selected();  // for the next level; none before one was chosen

    static constexpr int underwaterLevelID = 100;
    int levelID = 0;  // the map whose scene and routes it uses
    int maxBadgeReward = 0;
    SurvivalMission survival;            // what a survival gives, all 0 in other modes
    ExterminationMission extermination;  // the same for an extermination
    int minimalTargetShots = 1;          // that a target takes
    std::string descrLoadingNo, descrPrevNo;
    MissionModes dailyMissionType = MissionModes::None;  // of a daily hunt: what it is made from
    int dailyGunID = 0;
    int gunDiscount = 0;  // percent

    bool IsBoss() const { return GetMode().animals == Mode::Animals::Boss; }
    bool IsFirstBoss() const { return IsBoss() && id == 1; }
    bool IsSecondHunt() const { return type == MissionModes::Mission && id == 2; }
    bool IsDaily() const { return type == MissionModes::DailyHunting; }
    bool IsUnderwater() const { return levelID == underwaterLevelID; }
    bool HasHunterEnemies() const;
    std::string GetTargetName() const;

    StringData GetLevelDescriptionData(DescriptionOccurence place, const MissionProgress& progress = {}) const;
    std::string GetModeProgress() const;  // "Story 7/30"
    std::string GetModeIcon() const;
    std::string GetCount(const MissionProgress& progress) const;  // "1/4": kills, badges or waves

    void OnMissionBegun() const;                   // the player has entered it
    void OnMissionComplete(int badges = 0) const;  // won: his progress goes on

private:
    explicit GameMissionData(const BasicMission& row) : BasicMission(row), levelID(row.mapGroupID) {}
    StringData GetObjective(DescriptionOccurence place, const MissionProgress& progress) const;
};

}
