/*
 * Turns the saved counters and the state of a level into analytics events. SendStart counts the
 * attempt and then reports the start; SendEnd builds its event names through the same NamesOf and
 * adds how the level ended. Survival and extermination have no such names and report their results
 * through SendPoints. ResetVariables clears the counters of a story or boss stage, so it has to
 * come after SendEnd has read them. The weekly and daily reports send what has gathered and then
 * set it back to zero.
 */
#include "game/services/ModeAnalytics.h"

#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/foundation/Constants.h"
#include "game/foundation/WrittenDate.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/EquippedGun.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"
#include "game/services/AnalyticsHelper.h"

namespace game {

namespace {

using Parameters = AnalyticsHelper::Parameters;

// Ids count on over all tiers; in reports each tier begins at 1.
std::string IdInTier(int id, int count) { return std::to_string((id + count - 1) % count + 1); }

// Gives the place within the range that holds the id: 16 lies in 15 to 22 and becomes "2". The
// ranges are not equally long, so a plain remainder by 7 wouldn't do. An id outside all of them,
// such as 38, becomes "0".
std::string DailyHuntID(int id) {
    constexpr std::pair<int, int> weeks[] = {{1, 7}, {8, 14}, {15, 22}, {23, 29}, {30, 37}};
    for (const auto [first, last] : weeks)
        if (id >= first && id <= last) return std::to_string(id - first + 1);
    return "0";
}

// Without a gun it is -1, so that the events keep their weapon_id.
int WeaponID() {
    const auto gun = EquippedGun::Get();
    return gun ? gun->gunID : -1;
}

Parameters Common() {
    return {{"weapon_id", WeaponID()},
            {"soft_amount", PlayerItems::Get(Constants::GOLD_ID)},
            {"hard_amount", PlayerItems::Get(Constants::DIAMOND_ID)}};
}

// The three grind amounts by mode count what was played since ResetVariables last ran for a story
// level; the total is not cleared there. The gearscore is the gun's damage, or 0 without a gun.
Parameters StoryParameters() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    const auto gun = EquippedGun::Get();
    return {{"weapon_id", WeaponID()},
            {"weapon_gearscore", gun ? gun->gunStats.damage : 0},
            {"soft_amount_previous_stage", prefs.softSinceLastStory},
            {"soft_amount", PlayerItems::Get(Constants::GOLD_ID)},
            {"hard_amount", PlayerItems::Get(Constants::DIAMOND_ID)},
            {"grind_amount_wanted", prefs.grindStoryWanted},
            {"grind_amount_survival", prefs.grindStorySurvival},
            {"grind_amount_extermination", prefs.grindStoryExtermination},
            {"grind_amount_total", prefs.grindTotal}};
}

// The boss has its own set of counters, because story and boss stages end at different times and
// each clears only its own.
Parameters BossParameters() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    return {{"weapon_id", WeaponID()},
            {"soft_amount_previous_stage", prefs.softSinceLastBoss},
            {"soft_amount", PlayerItems::Get(Constants::GOLD_ID)},
            {"hard_amount", PlayerItems::Get(Constants::DIAMOND_ID)},
            {"grind_amount_wanted", prefs.grindBossWanted},
            {"grind_amount_survival", prefs.grindBossSurvival},
            {"grind_amount_extermination", prefs.grindBossExtermination},
            {"grind_amount_total", prefs.grindTotal}};
}

// Has a meaning only for a level that was won: every type but the three named here, a defeat's
// included, would give "win_qte".
std::string WinCondition() {
    const PostGameType type = global<GameStatusHolder>().postGameType;
    const bool isPreQte =
        type == PostGameType::KillCam || type == PostGameType::CloseWinCam || type == PostGameType::WinTimeEnded;
    return isPreQte ? "win_pre_qte" : "win_qte";
}

std::string LoseCondition() { return NameOf(global<GameStatusHolder>().loseReason); }

// An empty level means that the mode has no events of this kind; callers test for that before they
// send.
struct Names {
    std::string level, mode;  // "story3_tier1", "story"
    Parameters parameters;
};

// IdInTier brings the id back into its tier without ever giving 0: if a tier held 10, id 20 would
// become (20 + 9) % 10 + 1 = 10 and id 21 would become 1. The parameters are read at the time of
// the call, so counters must be up to date before.
Names NamesOf(const GameMissionData& mission) {
    using namespace Constants;
    const std::string tier = "_tier" + std::to_string(mission.mapGroupID);
    switch (mission.type) {
    case MissionModes::Mission:
        return {"story" + IdInTier(mission.id, MISSIONS_PER_TIER) + tier, "story", StoryParameters()};
    case MissionModes::Boss: return {"boss" + IdInTier(mission.id, BOSSES_PER_TIER) + tier, "boss", BossParameters()};
    case MissionModes::Wanted:
        return {"wanted" + IdInTier(mission.id, WANTED_MISSIONS_PER_TIER) + tier, "wanted", Common()};
    case MissionModes::DailyHunting:
        // Here the tier comes before the number, as in "daily_hunt_tier2_id3".
        return {"daily_hunt" + tier + "_id" + DailyHuntID(mission.id), "daily_hunt", Common()};
    default: return {};
    }
}

// Works on a copy, so SendEnd can extend the same names.parameters for several events without
// one's extras showing up in the next.
Parameters With(Parameters parameters, std::string name, Value value) {
    parameters.emplace_back(std::move(name), std::move(value));
    return parameters;
}

// The first extermination of each week reports the week before.
void TryReportExterminations(PrefsContainer& prefs) {
    const Date monday = ExterminationLeaderboard::GetStartDate();
    // exterminationStart holds the start date of the week that was last dealt with. Later attempts
    // of the same week end here, which keeps the report to one a week.
    if (monday <= prefs.exterminationStart) return;
    prefs.exterminationStart = monday;
    AnalyticsHelper::Event("extermination_reset", {{"ranking_position", prefs.exterminationPosition},
                                                   {"steps_completed", prefs.exterminationSteps},
                                                   {"total_badges", prefs.exterminationBadges},
                                                   {"gameplay_amount", prefs.exterminationGameplays},
                                                   {"energy_refill", prefs.exterminationRefills}});
    // Has to follow the event, which reads these values. From here they gather for the new week.
    prefs.exterminationPosition = prefs.exterminationSteps = prefs.exterminationBadges = 0;
    prefs.exterminationGameplays = prefs.exterminationRefills = 0;
}

void CountAttempt(MissionModes mode) {
    PrefsContainer& prefs = PlayerData::Prefs();
    switch (mode) {
    case MissionModes::Mission: ++prefs.storyAttemptAmount; break;
    case MissionModes::Boss: ++prefs.bossAttemptAmount; break;
    case MissionModes::DailyHunting: ++prefs.dailyAttemptAmount; break;
    case MissionModes::Wanted:
        // One hunt counts for both the story's and the boss's grind, since each is cleared on its
        // own. wantedAmount is for the daily report.
        ++prefs.grindBossWanted, ++prefs.grindStoryWanted, ++prefs.grindTotal, ++prefs.wantedAmount;
        break;
    case MissionModes::Survival: ++prefs.grindBossSurvival, ++prefs.grindStorySurvival, ++prefs.grindTotal; break;
    case MissionModes::Extermination:
        // Must come before the counting: otherwise this attempt would go into the report of the
        // old week and then be cleared with it.
        TryReportExterminations(prefs);
        ++prefs.grindBossExtermination, ++prefs.grindStoryExtermination, ++prefs.grindTotal;
        ++prefs.exterminationGameplays, ++prefs.exterminationAttemptAmount;
        break;
    default: break;
    }
}

}

void ModeAnalytics::SendFirstExtermination() {
    PrefsContainer& prefs = PlayerData::Prefs();
    const Date monday = ExterminationLeaderboard::GetStartDate();
    // The order matters: the flag is set only when the date has passed the first test. Once it is
    // set, no later week sends the event again.
    if (monday <= prefs.lastExterminationDate || std::exchange(prefs.firstExterminationStarted, true)) return;
    prefs.lastExterminationDate = monday;
    AnalyticsHelper::Event("extermination_participation", {{"extermination_start_date", WriteDate(monday)}});
}

void ModeAnalytics::SendGameStart(MissionModes mode) {
    AnalyticsHelper::Event("gameplay_start", {{"weapon_id", WeaponID()},
                                              {"story_id", PlayerProgress::GetLastMissionsCompletedGlobal()},
                                              {"game_mode", NameOf(mode)}});
}

void ModeAnalytics::SendStart(const GameMissionData& mission) {
    // Comes first, so the extermination count read below includes the attempt that is starting:
    // the first one is reported as 1.
    CountAttempt(mission.type);
    const int exterminations = PlayerData::Prefs().exterminationAttemptAmount;
    switch (mission.type) {
    case MissionModes::Survival: return AnalyticsHelper::Event("survival_gameplay_start", Common());
    case MissionModes::Extermination:
        return AnalyticsHelper::Event("extermination_gameplay_start",
                                      With(Common(), "daily_attempt_amount", exterminations));
    case MissionModes::DailyHunting: return AnalyticsHelper::Event("daily_hunt_gameplay_start", Common());
    default:
        // Modes that NamesOf doesn't know send nothing here.
        if (const Names names = NamesOf(mission); !names.level.empty())
            AnalyticsHelper::Event(names.level + "_start", names.parameters);
    }
}

void ModeAnalytics::SendPoints(MissionModes mode, int gained, int wavesCompleted) {
    // Waves have no place in this event, so wavesCompleted is ignored. Any mode other than
    // extermination is reported as survival.
    if (mode == MissionModes::Extermination)
        return AnalyticsHelper::Event("extermination_finish", {{"badges_amount", gained}, {"weapon_id", WeaponID()}});
    AnalyticsHelper::Event("survival_gameplay_finish",
                           {{"points_amount", gained}, {"weapon_id", WeaponID()}, {"waves_completed", wavesCompleted}});
}

namespace {

// What the tutorial's second hunt and its boss have taken the player.
void SendTutorialEnd(const GameMissionData& mission, bool isWon) {
    const PrefsContainer& prefs = PlayerData::Prefs();
    const bool isSecond = mission.IsSecondHunt();
    // Silent once the tutorial is over, and for any mission but these two.
    if (global<Lesson>().isOver || (!isSecond && !mission.IsFirstBoss())) return;
    Parameters parameters;
    // Both branches replace the whole list, so they have to stand before the values that are
    // appended. A won second hunt gets no condition.
    if (!isWon) parameters = {{"lose_condition", LoseCondition()}};
    else if (!isSecond) parameters = {{"win_condition", WinCondition() == "win_qte" ? "qte" : "pre_qte"}};
    // The counter is reported less one: 1 becomes 0 restarts, 3 becomes 2.
    if (isWon)
        parameters.emplace_back("restart_amount",
                                (isSecond ? prefs.missionRestartAmount : prefs.bossRestartAmount) - 1);
    parameters.emplace_back("shot_amount", isSecond ? prefs.mission2Shoots : prefs.boss1Shoots);
    parameters.emplace_back("time_to_complete", AnalyticsHelper::GetSeconds(TimeType::Complete));
    AnalyticsHelper::Event(std::string(isSecond ? "tutorial_mission2" : "tutorial_boss") + (isWon ? "_win" : "_lose"),
                           parameters);
}

}

void ModeAnalytics::SendEnd(const GameMissionData& mission) {
    // Runs before the test of the names, and doesn't replace the ordinary events: a tutorial level
    // can send both kinds.
    SendTutorialEnd(mission, global<GameStatusHolder>().levelCompleted);
    const Names names = NamesOf(mission);
    // Survival and extermination leave here.
    if (names.level.empty()) return;
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    const bool isStory = mission.type == MissionModes::Mission;
    PrefsContainer& prefs = PlayerData::Prefs();
    if (isWon && mission.type == MissionModes::Wanted) ++prefs.wantedDailyWins;
    if (isWon && (isStory || mission.IsBoss())) {
        // SendStart has counted the winning try too, so a win at the third try reports 3. After
        // ResetVariables it would be 0.
        const int attempts = isStory ? prefs.storyAttemptAmount : prefs.bossAttemptAmount;
        AnalyticsHelper::Event(names.level + "_win", With(With(names.parameters, "attempts_amount", attempts),
                                                          "win_condition", WinCondition()));
    } else if (isWon) {
        AnalyticsHelper::Event(names.level + "_win", names.parameters);
    } else if (!mission.IsDaily()) {
        AnalyticsHelper::Event(names.level + "_lose", With(names.parameters, "lose_condition", LoseCondition()));
    }
    // Named by mode and not by level, as in "story_gameplay_finish", so all levels of a mode share
    // one event. It is sent for wins and losses alike.
    AnalyticsHelper::Event(names.mode + "_gameplay_finish",
                           With(names.parameters, "finish_condition", isWon ? WinCondition() : LoseCondition()));
}

void ModeAnalytics::KeepExtermination() {
    const auto player = PlayfabPrizeLeaderboard::GetPlayer(ExterminationLeaderboard::EXTERMINATION_LEADERBOARD);
    // Without an entry on the board the values kept earlier stay, and TryReportExterminations will
    // send those.
    if (!player) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    prefs.exterminationPosition = player->position;
    prefs.exterminationBadges = player->score;
    prefs.exterminationSteps = prefs.exterminationLeaderboard.currentLevel;
}

void ModeAnalytics::SendDailyReset() {
    PrefsContainer& prefs = PlayerData::Prefs();
    AnalyticsHelper::Event("wanted_reset",
                           {{"attempt_amount", prefs.wantedAmount}, {"wins_amount", prefs.wantedDailyWins}});
    AnalyticsHelper::Event("daily_hunt_reset", {{"attempt_amount", prefs.dailyAttemptAmount}});
    // Only after both events, which read these counters.
    prefs.wantedAmount = prefs.wantedDailyWins = prefs.dailyAttemptAmount = 0;
}

void ModeAnalytics::CountTutorialRestart(const GameMissionData& mission) {
    // Restarts count only while the tutorial lasts, as SendTutorialEnd reports nothing later.
    if (global<Lesson>().isOver) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    if (mission.IsSecondHunt()) ++prefs.missionRestartAmount;
    if (mission.IsFirstBoss()) ++prefs.bossRestartAmount;
}

void ModeAnalytics::ShootEvent() {
    const GameMissionData* mission = Level::Mission();
    // There may be no mission at all, so this stands before the pointer is used.
    if (Level::IsMatch() || !mission) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    if (mission->IsSecondHunt()) ++prefs.mission2Shoots;
    if (mission->IsFirstBoss()) ++prefs.boss1Shoots;
}

// Modes other than story and boss change nothing. After two wanted hunts and a story level,
// grindStoryWanted goes back to 0 while grindBossWanted stays at 2 until a boss is paid.
// softAmount is kept for the next stage's "soft_amount_previous_stage".
void ModeAnalytics::ResetVariables(MissionModes mode, int softAmount) {
    PrefsContainer& prefs = PlayerData::Prefs();
    if (mode == MissionModes::Mission) {
        prefs.grindStoryWanted = prefs.grindStorySurvival = prefs.grindStoryExtermination = 0;
        prefs.storyAttemptAmount = 0;
        prefs.softSinceLastStory = softAmount;
    } else if (mode == MissionModes::Boss) {
        prefs.grindBossWanted = prefs.grindBossSurvival = prefs.grindBossExtermination = 0;
        prefs.bossAttemptAmount = 0;
        prefs.softSinceLastBoss = softAmount;
    }
}

}
