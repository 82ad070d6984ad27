/*
 * Takes a chosen mission from the press of the hunt button to the loading of its map. Hunt checks
 * energy and rifle and either stops at a popup or goes on to LoadMapLevel, which records the
 * mission in shared player data, takes the energy, saves and starts the loader. SendToArmory
 * offers the way to the weapon upgrades instead. StartWanted goes straight to LoadMapLevel, past
 * the checks of Hunt, and ReturnEnergy later relies on the mission that LoadMapLevel has stored.
 */
#include "game/modes/MissionLaunch.h"

#include "game/ads/AdManager.h"
#include "game/armory/WeaponPart.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/level/BaseLoader.h"
#include "game/level/MapLoader.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/Mode.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringManager.h"
#include "game/weapons/WeaponStats.h"

#include "engine/core/Log.h"

namespace game {

namespace {

void AddEnergy(const GameMissionData& mission, int amount) {
    PlayerData::AddItem(Mode::Of(mission.type).energy, amount);
}

// Whose next level brings the rifle closest to what this hunt asks for.
std::optional<UpgradableParts> FindPartToUpgrade(const WeaponStats& gun, const MissionRequirementsData& needs) {
    // The part of a gap that one upgrade closes, at most 1: 20 damage missing and a gain of 5 give
    // 0.25, a gain of 40 gives 1. A value that already suffices adds nothing, however large the
    // gain.
    const auto share = [](float missing, float gain) {
        return missing > 0 ? std::min(gain / missing, 1.0f) : 0;
    };
    const BaseGunStats& has = gun.gunStats;
    std::optional<UpgradableParts> best;
    float most = 0;
    // The index is cast to the enum, so the upgradable parts must be numbered from 0 without gaps.
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        const UpgradableParts part = UpgradableParts(i);
        const PartState& state = *PlayerData::GetOwnedWeaponData(gun.type, gun.gunID)->GetPartState(part);
        const WeaponPart* next =
            state.IsMaxed() ? nullptr : GameDataHolder::GetCurrentPart(gun.type, gun.gunID, part, state.GetLevel() + 1);
        // A part at its highest level, or one without data for the next level, cannot be
        // suggested.
        if (!next) continue;
        const float help = share(float(needs.damage) - has.damage, next->damageUpgrade) +
                           share(float(needs.stability) - has.stability, next->stabilityUpgrade) +
                           share(float(needs.maxZoom) - has.maxZoom, next->zoomUpgrade) +
                           share(float(needs.magazine) - has.magazineSize, next->magazineSizeUpgrade) +
                           share(needs.reload > 0 ? has.reloadTime - needs.reload : 0, -next->reloadTimeUpgrade) +
                           share(needs.lifeDetection - has.lifeDetectionTime, next->lifeDetectionUpgrade);
        // As most starts at 0, a part that closes no gap is never chosen, and the result stays
        // empty when none does. On a tie the earlier part wins.
        if (help <= most) continue;
        most = help;
        best = part;
    }
    return best;
}

// The rifle is too weak for this hunt, or could be better.
void SendToArmory(const std::shared_ptr<GameMissionData>& mission, bool isRequired) {
    using enum PopupButtonParams::Variant;
    // The part is stored before the upgrades page is opened, so that it is there when the page
    // looks for it. The mission is captured as a shared pointer and stays alive as long as the
    // popup can be answered.
    const Callback<> upgrade{nullptr, [mission, isRequired] {
                                 if (const auto& gun = global<PlayerData>().equippedGun)
                                     global<MenuFlowTrigger>().forcedPartType = FindPartToUpgrade(
                                         *gun, isRequired ? mission->missionRequired : mission->missionRecommended);
                                 if (const auto menu = MenuControl::Instance()) menu->ShowWeaponUpgrades();
                             }};
    Popup& popup = PopupManager::Instance()->NewPopup(PopupType::Normal)->SetHeader("").SetBodyTemplate(24);
    popup.SetBodyLabel(
        0, StringManager::GetData(isRequired ? "popup_warning_challenge_required" : "popup_warning_challenge_new"));
    // An unmet requirement leaves just cancelling or the armory. An unmet recommendation lets the
    // player hunt all the same, and that button calls LoadMapLevel directly, since going through
    // Hunt would bring up this popup again.
    if (isRequired)
        popup.SetButtons(
            {{.variant = BlueButton, .labelId = "button_cancel"}, {.action = upgrade, .labelId = "go_to_armory"}});
    else
        popup.SetButtons(
            {{.variant = OrangeButton, .action = upgrade, .labelId = "go_to_armory"},
             {.action = {nullptr, [mission] { MissionLaunch::LoadMapLevel(mission); }}, .labelId = "button_hunt"}});
    popup.Finish();
}

}

void MissionLaunch::Hunt(const std::shared_ptr<GameMissionData>& mission) {
    if (!mission) return;
    // Energy comes first, so a player who cannot pay is not sent to the armory for a hunt that
    // could not start anyway.
    if (!CheckEnergy(*mission))
        return PopupFactory::ShowNotEnoughResourcePopup(Mode::Of(mission->type).energy, mission->energyCost);
    const auto& gun = global<PlayerData>().equippedGun;
    // Daily hunts skip the comparison with the equipped rifle; they name a gun of their own in
    // dailyGunID.
    if (!mission->IsDaily()) {
        if (!gun || !gun->gunStats.CheckStats(mission->missionRequired)) return SendToArmory(mission, true);
        if (!gun->gunStats.CheckStats(mission->missionRecommended)) return SendToArmory(mission, false);
    }
    LoadMapLevel(mission);
}

bool MissionLaunch::CheckEnergy(const GameMissionData& mission) {
    // Until the tutorial reaches its last step, or has it done, a lack of energy does not hold the
    // player back.
    if (!TutorialManager::StepIsDone(TutorialStep::MainTutorialFinished) &&
        !TutorialManager::CurrentStep(TutorialStep::MainTutorialFinished))
        return true;
    return PlayerData::GetItem(Mode::Of(mission.type).energy) >= mission.energyCost;
}

void MissionLaunch::LoadMapLevel(const std::shared_ptr<GameMissionData>& mission) {
    if (!mission || BaseLoader::Instance()) return;  // a second press finds the first one's loading screen
    // ReturnEnergy reads the mission from here, so it has to be stored before the energy is taken.
    global<PlayerData>().selectedMissionGameData = mission;
    global<Global>().levelToLoad = Global::GetMapName(mission->levelID);
    PlayerPrefsController::ForceSavePrefs();
    global<Global>().SetActivePage(Global::MenuPages::Ingame);
    // Taken only after the guard at the top, so a second press does not pay twice.
    AddEnergy(*mission, -mission->energyCost);
    if (mission->IsDaily()) {
        PrefsContainer& prefs = PlayerData::Prefs();
        global<PlayerData>().currentDailyHuntID = -1;
        prefs.dailyLastPlayedGunID = mission->dailyGunID;
        prefs.lastPlayedDailyHuntID = mission->id;
    }
    PlayerData::CalculateCharacterStats();
    ModeAnalytics::SendGameStart(mission->type);
    // Saves once more, because the energy and the daily hunt's records have changed since the save
    // above.
    PlayerPrefsController::QuickSavePrefs();
    PlayFabConnection::KeepCopy();
    AdManager::CountLevelStart();
    MapLoader::Load(false);
}

void MissionLaunch::ReturnEnergy() {
    const auto& mission = global<PlayerData>().selectedMissionGameData;
    // The mission stays selected, so each call pays the cost out again; call it once for a hunt.
    if (mission) AddEnergy(*mission, mission->energyCost);
}

bool MissionLaunch::StartWanted() {
    // Reading the wish also clears it, so it is acted on once, even when the mission turns out not
    // to exist. The value 0 means that nothing is wanted.
    const int id = std::exchange(global<MissionLaunch>().wantedMission, 0);
    if (id == 0) return false;
    const Mission* row = global<GameDataHolder>().missions.Find(id);
    if (!row) {
        global<Log>().Write("there is no story mission " + std::to_string(id));
        return false;
    }
    PlayerData::LoadEquippedGun(WeaponType::SniperRifle);
    LoadMapLevel(std::make_shared<GameMissionData>(*row));
    return true;
}

}
