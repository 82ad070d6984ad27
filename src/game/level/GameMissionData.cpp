/*
 * Turns rows of the content tables into the mission being played, and supplies its texts and the
 * progress it earns. Create picks the table by mode, and a constructor copies the shared part of
 * the row and adds what that mode needs. Daily hunts are built on top of another mode's mission
 * and then relabelled. CreateNext wraps this for the menus, turning a missing row into a null
 * result. The text methods branch on the same mode, as does OnMissionComplete, which writes the
 * win into the player's progress.
 */
#include "game/level/GameMissionData.h"

#include "engine/core/Log.h"
#include "game/content/BossMission.h"
#include "game/content/DailyHunting.h"
#include "game/content/DailyMissionData.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/content/WantedMission.h"
#include "game/foundation/Constants.h"
#include "game/level/DailyHunt.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"

#include <limits>
#include <stdexcept>

namespace game {

namespace {

constexpr const char* yellow = "#FFDC18FF";

// Returns a reference into the table, which the constructors copy from. A missing id throws, and
// CreateNext catches exactly this exception type.
template<class Row> const Row& FindRow(const Dictionary<int, Row>& rows, int id) {
    if (const Row* row = rows.Find(id)) return *row;
    throw std::runtime_error("there is no such mission: " + std::to_string(id));
}

// The limit is mentioned just where running out of time loses the hunt. In modes where the clock
// ends it another way, the description stays as it was.
StringData WithTime(StringData description, const GameMissionData& mission) {
    if (mission.timeForKill > 0 && mission.GetMode().timeUp == Mode::TimeUp::Lost)
        description.text += "\n" + StringManager::Get("missionDescription_time", {FormatTime(mission.timeForKill)});
    return description;
}

StringData WithLimits(StringData description, const GameMissionData& mission) {
    // A kill type outside these four leaves organ null and adds no line. The time line comes
    // before the organ line.
    const HitBoxType wanted = mission.killType;
    const char* organ = wanted == HitBoxType::HeadShot    ? "head"
                        : wanted == HitBoxType::LungShot  ? "lung"
                        : wanted == HitBoxType::HeartShot ? "heart"
                        : wanted == HitBoxType::BrainShot ? "brain"
                                                          : nullptr;
    description = WithTime(std::move(description), mission);
    if (organ) description.text += "\n" + StringManager::Get(std::string("missionDescription_only_") + organ);
    return description;
}

}

GameMissionData GameMissionData::Create(MissionModes mode, int id) {
    const auto& content = global<GameDataHolder>();
    switch (mode) {
    case MissionModes::Mission: return GameMissionData(FindRow(content.missions, id));
    case MissionModes::Boss: return GameMissionData(FindRow(content.bosses, id));
    case MissionModes::Extermination: return GameMissionData(FindRow(content.exterminationMissions, id));
    case MissionModes::Survival: return GameMissionData(FindRow(content.survivalMissions, id));
    case MissionModes::Wanted: return GameMissionData(FindRow(content.wantedMissions, id));
    // Comes back into Create with the mode the daily hunt is made from. CreateDailyHunt refuses a
    // daily one there, so the recursion ends after one step.
    case MissionModes::DailyHunting: return CreateDailyHunt(FindRow(content.dailyHuntingMissions, id));
    default: throw std::runtime_error("there are no missions of mode " + std::to_string(int(mode)));
    }
}

// A null result means there is nothing to offer. A missing row is logged as a fault and also gives
// null, so one bad table entry doesn't stop the caller.
std::shared_ptr<GameMissionData> GameMissionData::CreateNext(MissionModes mode, TierProgress& tier) {
    const auto make = [&](int id) { return std::make_shared<GameMissionData>(Create(mode, id)); };
    try {
        switch (mode) {
        case MissionModes::Mission: return tier.IsStoryCompleted() ? nullptr : make(tier.GetMissionID());
        case MissionModes::Boss: return tier.IsBossCompleted() ? nullptr : make(tier.GetBossID());
        case MissionModes::Wanted: {
            const int id = tier.GetWantedMissionID();
            // -1 marks a tier without a wanted mission, as OnMissionComplete leaves it after a
            // win.
            return id == -1 ? nullptr : make(id);
        }
        case MissionModes::DailyHunting: return std::make_shared<GameMissionData>(SelectDailyHunt());
        default: return nullptr;
        }
    } catch (const std::runtime_error& missing) {
        global<Log>().Fault(missing.what());
        return nullptr;
    }
}

std::shared_ptr<GameMissionData>& GameMissionData::Selected() {
    // The local type gives global a slot of its own, apart from any other shared pointer to a
    // mission. The reference returned is the slot itself, so assigning to it changes the
    // selection.
    struct Selection {
        std::shared_ptr<GameMissionData> mission;
    };
    return global<Selection>().mission;
}

// The cast picks the private constructor for the basic row, which also sets levelID from
// mapGroupID. Without it, overload resolution would choose this same constructor again.
GameMissionData::GameMissionData(const Mission& row) : GameMissionData(static_cast<const BasicMission&>(row)) {}
// Who lives under water is hunted there.
GameMissionData::GameMissionData(const WantedMission& row) : GameMissionData(static_cast<const BasicMission&>(row)) {
    // Only levelID moves; mapGroupID stays, so the win is still booked on the tier that offered
    // the hunt. If the water map has no list of animals, the hunt stays on its own map.
    const std::vector<int>* swimmers = global<GameDataHolder>().enemiesOnMap.Find(underwaterLevelID);
    if (swimmers && std::ranges::find(*swimmers, GetMainTargetEnemyID()) != swimmers->end())
        levelID = underwaterLevelID;
}

GameMissionData::GameMissionData(const BossMission& row) : GameMissionData(static_cast<const BasicMission&>(row)) {
    descrLoadingNo = row.descriptionLoaderNo;
    descrPrevNo = row.descriptionPreviewNo;
}

GameMissionData::GameMissionData(const SurvivalMission& row) : GameMissionData(static_cast<const BasicMission&>(row)) {
    survival = row;
}

GameMissionData::GameMissionData(const ExterminationMission& row)
    : GameMissionData(static_cast<const BasicMission&>(row)) {
    maxBadgeReward = row.maxBadgeReward;
    // Puts the kill target out of reach, since an extermination is measured in badges and not in a
    // number of kills.
    targetsToKill = std::numeric_limits<int>::max();
    extermination = row;
}

GameMissionData GameMissionData::CreateInReef(int number) {
    constexpr int longjaw = 14;
    GameMissionData hunt = Create(MissionModes::Mission, number);
    hunt.levelID = underwaterLevelID;
    // Spawn points and rotation belong to the original map, so they are reset along with the move.
    hunt.playerSpawnID = hunt.spawnGroupID = hunt.playerStartRot = 0;
    hunt.spawns.targetsID = {longjaw};
    auto& routes = hunt.spawns.singleSpawn;
    // One route with one animal for each target, so that there are enough to win. Routes 1 and 2
    // take turns: three targets get 1, 2, 1.
    routes.assign(std::size_t(hunt.targetsToKill), {});
    for (std::size_t i = 0; i < routes.size(); ++i) {
        routes[i].routeID = int(i % 2) + 1;
        routes[i].enemies = {{.enemyID = longjaw}};
    }
    return hunt;
}

GameMissionData GameMissionData::CreateDailyHunt(const DailyHunting& hunt) {
    // Create would otherwise call back here and could loop without end on a row that points to
    // itself.
    if (hunt.type == MissionModes::DailyHunting)
        throw std::runtime_error("a daily hunt can't be another one's mission");
    GameMissionData mission = Create(hunt.type, hunt.missionID);
    // The original mode must be kept before the next line overwrites it.
    mission.dailyMissionType = mission.type;
    mission.type = MissionModes::DailyHunting;
    mission.dailyGunID = hunt.gunID;
    mission.gunDiscount = hunt.gunDiscount;
    mission.energyCost = hunt.energyCost;
    mission.rewardID = hunt.rewardID;
    mission.rewardAmountSuccess = hunt.rewardQuant;
    mission.rewardAmountFail = 0;  // that of the other mode is gold
    // In these four fields -1 means that the base mission's value stays. Any other number replaces
    // it, so a timeForKill of 0 removes the limit.
    if (hunt.targetsToKill != -1) mission.targetsToKill = hunt.targetsToKill;
    if (hunt.timeForKill != -1) mission.timeForKill = hunt.timeForKill;
    if (hunt.winXP != -1) mission.xpSuccess = hunt.winXP;
    if (hunt.loseXP != -1) mission.xpFail = hunt.loseXP;
    return mission;
}

bool GameMissionData::HasHunterEnemies() const {
    const auto& enemies = global<GameDataHolder>().enemies;
    // Survival counts as having hunters without a look at its animals. An id missing from the
    // enemy table counts as harmless.
    return type == MissionModes::Survival || std::ranges::any_of(GetMissionUniqueEnemies(), [&](int id) {
               const Enemy* enemy = enemies.Find(id);
               return enemy && enemy->IsHunter();
           });
}

std::string GameMissionData::GetTargetName() const {
    return StringManager::Get("enemyName_" + std::to_string(GetMainTargetEnemyID()));
}

StringData GameMissionData::GetLevelDescriptionData(DescriptionOccurence place, const MissionProgress& progress) const {
    using enum DescriptionOccurence;
    // During the hunt and in its pause popup the short objective with live numbers is shown
    // instead of the description.
    if (place == Ingame || place == PausePopup) return GetObjective(place, progress);
    switch (type) {
    case MissionModes::Boss:
        if (place == Loader)
            return StringManager::GetData("missionDescription_" + descrLoadingNo, {minimalTargetShots});
        if (place == Pregame) return StringManager::GetData("missionDescription_" + descrPrevNo, {minimalTargetShots});
        return StringManager::GetData("missionDescription_" + descriptionNo + "_new",
                                      {GetTargetName(), minimalTargetShots});
    case MissionModes::Extermination:
        if (place == Loader) return StringManager::GetData("mode_extermination_objective");
        // Leaves the switch for the story text below, since before the hunt there are no badges to
        // report.
        if (place == Pregame) break;
        return StringManager::GetData("badges_collected", {progress.totalBadges, maxBadgeReward});
    case MissionModes::DailyHunting:
        return WithLimits(StringManager::GetData("missionDescription_daily", {targetsToKill, timeForKill}), *this);
    case MissionModes::Wanted:
        return WithLimits(StringManager::GetData("missionDescription_wanted", {targetsToKill, GetTargetName()}), *this);
    default: break;
    }
    const StringData story =
        StringManager::GetData("missionDescription_" + descriptionNo, {targetsToKill, GetTargetName()});
    const bool isFirst = type == MissionModes::Mission && id == 1;  // its words leave the organ to the lesson
    // Only the first story hunt names the organ, and only once the lesson is over. The others get
    // the time line at most.
    return isFirst && global<Lesson>().isOver ? WithLimits(story, *this) : WithTime(story, *this);
}

StringData GameMissionData::GetObjective(DescriptionOccurence place, const MissionProgress& progress) const {
    const bool isPaused = place == DescriptionOccurence::PausePopup;
    const int kills = progress.currentKills;
    switch (type) {
    case MissionModes::Boss: {
        // The text shows hits made, not hits left: with 4 needed and 1 left it says 3. The clamp
        // keeps that between 0 and the full number if the reported rest is out of range.
        const int left = std::clamp(progress.bossShotsLeft, 0, minimalTargetShots);
        return StringManager::GetData("gameplay_objective_" + descrLoadingNo,
                                      {minimalTargetShots, yellow, minimalTargetShots - left, GetTargetName()});
    }
    case MissionModes::Extermination:
        // Paused, the badges come in a full sentence; during play just the bare count from
        // GetCount is shown.
        if (isPaused) return StringManager::GetData("badges_collected", {progress.totalBadges, maxBadgeReward});
        return GetCount(progress);
    case MissionModes::DailyHunting:
        return StringManager::GetData("gameplay_objective_default", {kills, targetsToKill});
    case MissionModes::Survival:
        if (isPaused)
            return StringManager::GetData("survival_wave_amount", {progress.survivalWave, int(spawns.waves.size())});
        return ToStringCurrency(progress.survivalPoints) +
               StringManager::GetSpriteFormat(Constants::SURVIVAL_POINTS_ID);
    case MissionModes::Wanted:
        return StringManager::GetData("gameplay_objective_wanted", {kills, targetsToKill, GetTargetName()});
    default:
        return StringManager::GetData("gameplay_objective_" + descriptionNo,
                                      {targetsToKill, GetTargetName(), yellow, kills});
    }
}

std::string GameMissionData::GetModeProgress() const {
    const Mode& mode = GetMode();
    const std::string name = StringManager::Get(mode.name);
    // Modes without a fixed number of hunts per map show the name alone, which also avoids a total
    // of 0.
    if (mode.huntsPerMap == 0) return name;
    return name + " " + std::to_string(mission) + "/" + std::to_string(mode.huntsPerMap);
}

std::string GameMissionData::GetModeIcon() const { return GetMode().icon; }

std::string GameMissionData::GetCount(const MissionProgress& progress) const {
    const auto count = [](int reached, int all) { return std::to_string(reached) + "/" + std::to_string(all); };
    // The mode's row decides what is counted, so the same numbers read differently: wave 2 of 5
    // gives "2/5" whatever the kills are.
    switch (GetMode().counts) {
    case Mode::Counts::Badges: return count(progress.totalBadges, maxBadgeReward);
    case Mode::Counts::Waves: return count(progress.survivalWave, int(spawns.waves.size()));
    case Mode::Counts::Kills: return count(progress.currentKills, targetsToKill);
    }
    return "";
}

// Survival is booked on entering, and OnMissionComplete has no case for it, so an abandoned run
// counts too.
void GameMissionData::OnMissionBegun() const {
    if (type == MissionModes::Survival) PlayerProgress::SurvivalPlayed(mapGroupID);
}

// Goes by the current type, so a daily hunt made from a story mission moves neither the story nor
// the map bounty forward.
void GameMissionData::OnMissionComplete(int badges) const {
    const std::string mapBounty = "complete_map_" + std::to_string(mapGroupID);
    switch (type) {
    case MissionModes::Mission:
        // Stores the number of the next hunt, not of the one just won: winning 7 stores 8.
        PlayerProgress::AddMissionProgress(mapGroupID, mission + 1);
        PlayerGoals::AddBountyProgress(mapBounty, 1);
        break;
    case MissionModes::Boss:
        PlayerProgress::SetBossCompleted(PlayerProgress::GetBossCompleted() + 1);
        PlayerProgress::AddLastBossUnlocked(mapGroupID, mission + 1);
        PlayerGoals::AddBountyProgress(mapBounty, 1);
        break;
    case MissionModes::Extermination:
        // Finishing without a badge earns no daily progress, and the default argument of 0
        // therefore gives none.
        if (badges > 0) PlayerGoals::AddDailyMissionProgress(DailyMissionData::Extermination, 1);
        break;
    case MissionModes::DailyHunting:
        // Clears the current hunt and marks the day's hunt as done, in addition to the daily goal.
        global<PlayerData>().currentDailyHuntID = -1;
        PlayerData::Prefs().dailyHuntCompleted = true;
        PlayerGoals::AddDailyMissionProgress(DailyMissionData::DailyHunt, 1);
        break;
    case MissionModes::Wanted: PlayerProgress::GetTierProgress(mapGroupID).wantedMissionID = -1; break;
    default: break;
    }
}

}
