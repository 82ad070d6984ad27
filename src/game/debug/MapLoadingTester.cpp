/*
 * Begins hunts one after another in coroutines, gives each a set time and writes down the faults
 * that arise meanwhile. A list goes through CustomTest, partly by way of TestAllMissions, down to
 * StartTest, which takes over the log's faults, has LoadHunt begin the hunt and closes with
 * SaveLogs. Meanwhile two events answer: the end of the level's initialization leads to the press
 * that starts the hunt, and the phase Hunt sets hasBegun. The hunt under test lives in members
 * that all these steps share, so only one test may run at a time.
 */
#include "game/debug/MapLoadingTester.h"

#include "engine/core/Assets.h"
#include "engine/core/Data.h"
#include "engine/core/Date.h"
#include "engine/core/Describe.h"
#include "engine/core/FaultTaker.h"
#include "engine/core/Log.h"
#include "game/content/BossMission.h"
#include "game/content/DailyHunting.h"
#include "game/content/GameDataHolder.h"
#include "game/content/WantedMission.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/Global.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/hunt/BaseLoader.h"
#include "game/hunt/MissionInitializer.h"
#include "game/level/GameMissionData.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"
#include "game/tutorial/TutorialManager.h"

#include <filesystem>
#include <fstream>

namespace game {

namespace {

// Pads to two digits: 7 becomes "07", 12 stays "12".
std::string FormatDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

Date::Calendar LocalTime() { return Date::Now().ToLocal().ToCalendar(); }

// The last asset folder is taken as the built one, and the results go beside it. Month 3 and day 7
// give "03-07" under the folder of the year.
std::filesystem::path FolderOfToday() {
    const Date::Calendar day = LocalTime();
    const std::filesystem::path built = global<Assets>().folders.back();
    return built.parent_path() / "test" / std::to_string(day.year) /
           (FormatDigits(day.month) + "-" + FormatDigits(day.day));
}

// Who only starts the game to test has no lessons; who plays already keeps his. The first hunt's would put its animal
// into every other hunt.
Sequence StartGame() {
    // Has to be read before the wait below: once the data is loaded, a fresh start would look the
    // same as a game under way.
    const bool plays = global<Global>().dataLoaded && !global<Lesson>().isFirstHunt;
    while (!global<Global>().dataLoaded) co_await NextFrame();
    if (plays) co_return;
    if (!TutorialManager::IsMainDone()) TutorialManager::DebugSetStep(TutorialStep::MainTutorialFinished);
    TutorialManager::SkipTriggeredTutorials();
}

}

// A mode without a table here gives an empty list, so TestAllMissions runs nothing for it and
// reports no fault.
std::vector<int> FindHunts(MissionModes mode) {
    const auto& content = global<GameDataHolder>();
    switch (mode) {
    case MissionModes::Mission: return KeysOf(content.missions);
    case MissionModes::Boss: return KeysOf(content.bosses);
    case MissionModes::Extermination: return KeysOf(content.exterminationMissions);
    case MissionModes::DailyHunting: return KeysOf(content.dailyHuntingMissions);
    case MissionModes::Survival: return KeysOf(content.survivalMissions);
    case MissionModes::Wanted: return KeysOf(content.wantedMissions);
    default: return {};
    }
}

JourneyWord MapLoadingTester::Word() {
    return {"test", "test LIST: loads the hunts of data/MapTests/LIST one after another; those with faults fail it",
            [](std::vector<std::string> words) {
                if (words.size() != 1) throw std::runtime_error("test LIST");
                return Instance()->CustomTest(words[0]);
            }};
}

void MapLoadingTester::Created() {
    // Only ever switched on here, so a hunt that ends before its time is up still counts as begun.
    // StartTest switches it off.
    global<Phase>().onEntered.Add(this, [this] { hasBegun |= Phase::Now() == LevelPhase::Hunt; });
}

void MapLoadingTester::Begin(const Sequence& test) {
    // The old test must stop first, as both would write to the same mode, number and logs.
    StopAll();
    Start(test);
}

Sequence MapLoadingTester::StartTest(MissionModes mode, int id, float time) {
    co_await StartGame();
    missionModes = mode;
    missionID = id;
    hasBegun = false;
    ++tested;
    logs.clear();
    progress = HuntName();
    global<Log>().Write(progress);
    // Set before LoadHunt, so that faults during loading are taken too, and emptied at the end, so
    // that later ones aren't put down to this hunt.
    global<FaultTaker>().take = {this, &MapLoadingTester::HandleLog};
    const bool isThere = LoadHunt();
    // The full time passes even if the hunt begins early or can't be loaded: three hunts of 15
    // seconds take about 45. Faults in the running hunt are caught this way as well.
    co_await Seconds(time);
    if (isThere && !hasBegun) HandleLog("it has not begun in time");
    SaveLogs();
    global<FaultTaker>().take = {};
}

Sequence MapLoadingTester::TestAllMissions(MissionModes mode, float time) {
    for (const int id : FindHunts(mode)) co_await StartTest(mode, id, time);
}

Sequence MapLoadingTester::CustomTest(std::string list) {
    const Data<MapLoadingTesterSO> wanted("MapTests/" + list);
    if (!wanted) throw std::runtime_error("there is no list of hunts '" + list + "'");
    co_await StartGame();
    // Counts start afresh for each list, as TellResult speaks of this list alone.
    faulty.clear();
    tested = 0;
    for (const LoadingTesterData& part : wanted->loadingData) {
        // With checkAll the range is ignored. Otherwise 3 to 5 tests three hunts, and a start
        // above the finish tests none.
        if (part.checkAll) co_await TestAllMissions(part.missionModes, part.testTime);
        else
            for (int id = part.rangeStart; id <= part.rangeFinish; ++id)
                co_await StartTest(part.missionModes, id, part.testTime);
    }
    TellResult();
}

// True means only that loading has started; whether the hunt really begins is judged by StartTest
// through hasBegun. A failure becomes a log entry, so the list goes on with the next hunt.
bool MapLoadingTester::LoadHunt() {
    try {
        GameMissionData hunt = GameMissionData::Create(missionModes, missionID);
        EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats({WeaponType::SniperRifle, 1}));
        BeginHunt(std::move(hunt));
    } catch (const std::runtime_error& problem) {
        HandleLog(problem.what());
        return false;
    }
    // Must follow BeginHunt, because it remembers the hunt that is selected at this moment.
    PressWhenLoaded();
    return true;
}

void MapLoadingTester::PressWhenLoaded() {
    awaited = GameMissionData::Selected();
    auto& level = global<MissionInitializer::Events>();
    // Removed before it is added, so that repeated calls leave one listener and one press for each
    // load.
    level.OnEnd.Remove(this, &MapLoadingTester::Loaded);
    level.OnEnd.Add(this, &MapLoadingTester::Loaded);
}

void MapLoadingTester::Loaded(Ref<Object> /*target*/, int /*enemyID*/) {
    // The listener stays after its hunt. The comparison keeps it from starting one that was chosen
    // in some other way.
    if (GameMissionData::Selected() == awaited) CallLater(&MapLoadingTester::PressButton, 1);
}

void MapLoadingTester::PressButton() {
    // Looked up anew, since the loader may have gone during the delay.
    if (const auto loader = BaseLoader::Instance()) loader->Call("StartHunt");
}

std::string MapLoadingTester::HuntName() const { return NameOf(missionModes) + "-" + std::to_string(missionID); }

void MapLoadingTester::HandleLog(std::string message) {
    const Date::Calendar now = LocalTime();
    const std::string entry = FormatDigits(now.hour) + ":" + FormatDigits(now.minute) + " " + NameOf(missionModes) +
                              " " + std::to_string(missionID) + " Error \n" + message + "\n\n";
    // The hunt's own log is emptied after each test, while the combined one keeps growing for the
    // summary.
    logs += entry;
    logsCombined += entry;
    global<Log>().Write(entry);
}

void MapLoadingTester::SaveLogs() {
    // Rewritten whole after each hunt, even one without faults, so the summary is up to date if a
    // long list is cut short.
    Write("Summary.txt", logsCombined);
    progress = HuntName() + (logs.empty() ? " is sound" : " has faults");
    if (logs.empty()) return;
    const Date::Calendar now = LocalTime();
    // The time in the name lets two tests of the same hunt on one day keep separate files.
    Write(HuntName() + "(" + FormatDigits(now.hour) + "-" + FormatDigits(now.minute) + "-" + FormatDigits(now.second) +
              ").txt",
          logs);
    faulty.push_back(HuntName());
    logs.clear();
}

void MapLoadingTester::Write(const std::string& file, const std::string& text) const {
    const std::filesystem::path folder = FolderOfToday();
    std::filesystem::create_directories(folder);
    std::ofstream stream(folder / file, std::ios::binary);
    // Flushed before the check, since a full disk might otherwise show only when the stream
    // closes, where nobody would notice.
    if (!(stream << text).flush()) throw std::runtime_error((folder / file).string() + " can't be written");
}

void MapLoadingTester::TellResult() {
    progress = std::to_string(tested) + " hunts, " + std::to_string(faulty.size()) + " with faults";
    if (faulty.empty()) return global<Log>().Write(progress);
    std::string names;
    for (const std::string& name : faulty) names += " " + name;
    // StartTest has already emptied the fault taker, so this fault goes to no hunt's log.
    global<Log>().Fault(progress + ":" + names + "; see " + FolderOfToday().string());
}

DESCRIBE(MapLoadingTester, Component) { OPERATIONS(PressButton); }
DESCRIBE(LoadingTesterData) { FIELDS(missionModes, checkAll, rangeStart, rangeFinish, testTime); }
DESCRIBE(MapLoadingTesterSO) { FIELDS(loadingData); }

}
