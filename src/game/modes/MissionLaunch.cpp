#include "game/modes/MissionLaunch.h"

#include "game/ads/AdManager.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/level/BaseLoader.h"
#include "game/level/MapLoader.h"
#include "game/modes/GameMissionData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/tutorial/TutorialManager.h"

#include "engine/core/Log.h"

namespace game {

namespace {

void AddEnergy(const GameMissionData& mission, int amount) {
    if (mission.type == MissionModes::Extermination)
        PlayerData::SetExterminationEnergy(PlayerData::GetExterminationEnergy() + amount);
    else PlayerData::SetEnergy(PlayerData::GetEnergy() + amount);
}

}

bool MissionLaunch::CheckEnergy() {
    const auto& mission = global<PlayerData>().selectedMissionGameData;
    if (!mission) return false;
    if (!TutorialManager::StepIsDone(TutorialStep::MainTutorialFinished) &&
        !TutorialManager::CurrentStep(TutorialStep::MainTutorialFinished))
        return true;
    const bool isExtermination = mission->type == MissionModes::Extermination;
    return (isExtermination ? PlayerData::GetExterminationEnergy() : PlayerData::GetEnergy()) >= mission->energyCost;
}

void MissionLaunch::LoadMapLevel() {
    const auto mission = global<PlayerData>().selectedMissionGameData;
    if (!mission || BaseLoader::Instance()) return;  // a second press finds the first one's loading screen
    global<Global>().levelToLoad = Global::GetMapName(mission->levelID);
    PlayerPrefsController::ForceSavePrefs();
    global<Global>().SetActivePage(Global::MenuPages::Ingame);
    AddEnergy(*mission, -mission->energyCost);
    if (mission->IsDaily()) {
        PrefsContainer& prefs = PlayerData::Prefs();
        global<PlayerData>().currentDailyHuntID = -1;
        prefs.dailyLastPlayedGunID = mission->dailyGunID;
        prefs.lastPlayedDailyHuntID = mission->id;
    }
    PlayerData::CalculateCharacterStats();
    ModeAnalytics::SendGameStart(mission->type);
    PlayerPrefsController::QuickSavePrefs();
    PlayFabConnection::KeepCopy();
    AdManager::CountLevelStart();
    MapLoader::Load(false);
}

void MissionLaunch::ReturnEnergy() {
    const auto& mission = global<PlayerData>().selectedMissionGameData;
    if (mission) AddEnergy(*mission, mission->energyCost);
}

bool MissionLaunch::StartWanted() {
    const int id = std::exchange(global<MissionLaunch>().wantedMission, 0);
    if (id == 0) return false;
    const Mission* row = global<GameDataHolder>().missions.Find(id);
    if (!row) {
        global<Log>().Write("there is no story mission " + std::to_string(id));
        return false;
    }
    global<PlayerData>().selectedMissionGameData = std::make_shared<GameMissionData>(*row);
    PlayerData::LoadEquippedGun(WeaponType::SniperRifle);
    LoadMapLevel();
    return true;
}

}
