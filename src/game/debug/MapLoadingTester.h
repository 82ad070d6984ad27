// Loads hunts one after another, as the menu does, and keeps the faults of each: a summary of all, and a file for each
// hunt that has any, in a folder of the day beside the built assets. In a journey: test AllHunts
#pragma once

#include "engine/program/Journey.h"
#include "game/content/MissionModes.h"
#include "game/foundation/SingleInstances.h"

namespace game {

struct GameMissionData;

struct LoadingTesterData {
    MissionModes missionModes = MissionModes::Mission;
    bool checkAll = false;                // of this mode; else these numbers:
    int rangeStart = 0, rangeFinish = 1;  // both included
    float testTime = 15;                  // seconds for each, its loading included
    DESCRIBED(LoadingTesterData)
};

struct MapLoadingTesterSO {  // a file in assets/data/MapTests
    std::vector<LoadingTesterData> loadingData;
    DESCRIBED(MapLoadingTesterSO)
};

class MapLoadingTester : public PersistentComponent<MapLoadingTester> {
public:
    static JourneyWord Word();

    void Begin(const Sequence& test);  // ends the one under way
    Sequence StartTest(MissionModes mode, int id, float time);
    Sequence TestAllMissions(MissionModes mode, float time);
    Sequence CustomTest(std::string list);  // in the end the log gets one fault that names all hunts with faults
    void PressWhenLoaded();                 // the hunt that is being loaded begins without a press

    const std::string& Progress() const { return progress; }
    DESCRIBED(MapLoadingTester)

protected:
    void Created() override;

private:
    bool LoadHunt();
    void Loaded(Ref<Object> target, int enemyID);
    void PressButton();
    void HandleLog(std::string message);
    void SaveLogs();
    void Write(const std::string& file, const std::string& text) const;
    void TellResult();
    std::string HuntName() const;

    MissionModes missionModes = MissionModes::None;
    int missionID = 0;
    bool hasBegun = false;           // also when it is over by now
    std::string logs, logsCombined;  // of this hunt, of all
    std::vector<std::string> faulty;
    int tested = 0;
    std::string progress;
    std::shared_ptr<GameMissionData> awaited;  // another hunt than this isn't begun for the player
};

}
