/*
 * Shows one mission on the window and decides whether its hunt button can be used. ShowMission
 * stores the mission, opens the window and calls Refresh, which sets the button, then the facts
 * and the equipped rifle. Derived windows can replace ShowFacts and CanPlay and reuse the small
 * setters, which read currentMission and therefore need one to be set.
 */
#include "game/modes/GameModeStatsWindow.h"

#include "game/armory/GunStage.h"
#include "game/foundation/GlobalHelper.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/MissionRequirements.h"
#include "game/player/PlayerData.h"
#include "game/player/TierProgress.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "game/weapons/WeaponStats.h"

#include "engine/core/NamedValues.h"

namespace game {

DESCRIBE(GameModeStatsWindow, Window) {}

void GameModeStatsWindow::ShowMission(std::shared_ptr<GameMissionData> mission) {
    currentMission = std::move(mission);
    Show();
    Refresh();
}

void GameModeStatsWindow::Refresh() {
    // Set before the early return, so the button is also switched off when there is no mission.
    // The other parts are then left as they were.
    Part<UIButton>("Hunt")->SetState(currentMission && CanPlay());
    if (!currentMission) return;
    ShowFacts();
    ShowWeapon();
}

bool GameModeStatsWindow::CanPlay() const { return global<PlayerData>().equippedGun != nullptr; }

void GameModeStatsWindow::ShowFacts() {
    const GameMissionData& mission = *currentMission;
    // The title depends on the player's progress in the tier of the mission's map group, so it can
    // change between two calls for the same mission.
    SetText("Header/Title", mission.GetModeProgress(PlayerData::GetTierProgress(mission.mapGroupID)));
    Part<Image>("Header/Icon")->SetSprite(Resource<Sprite>(mission.GetModeIcon()));
    SetText("Body/Description",
            mission.GetLevelDescriptionData(GameMissionData::DescriptionOccurence::MissionPage));
    SetReward(GlobalHelper::ToStringCurrency(mission.RewardAmountSuccess()));
    SetExp();
    SetEnergy();
    SetEnemyIcon();
    // The two lists are refreshed in statements of their own: joined by a short-circuiting and, an
    // unmet requirement would leave the recommended list without its update.
    const bool hasRequired =
        Part<MissionRequirements>("Body/Required")->RefreshMissionRequirements(mission.missionRequired);
    const bool hasRecommended =
        Part<MissionRequirements>("Body/Recommended")->RefreshMissionRequirements(mission.missionRecommended);
    fullfilled = hasRequired && hasRecommended;
}

void GameModeStatsWindow::SetText(const char* part, const StringData& text) {
    Part<StringLabelTMP>(part)->RefreshText(text);
}

void GameModeStatsWindow::SetReward(const std::string& text) { SetText("Body/Pay/Gold/Number", text); }
void GameModeStatsWindow::SetExp() {
    SetText("Body/Pay/Experience/Number", GlobalHelper::ToStringCurrency(currentMission->xpSuccess));
}
void GameModeStatsWindow::SetEnergy() { SetText("Hunt/Content/Cost/Number", currentMission->energyCost); }

void GameModeStatsWindow::SetEnemyIcon() {
    const bool isPredator = currentMission->HasHunterEnemies();
    const Colour colour = isPredator ? NamedColour("danger") : NamedColour("good");
    const Ref<StringLabelTMP> kind = Part<StringLabelTMP>("Body/Pay/Kind/Number");
    kind->RefreshWithId(isPredator ? "menu_stats_predators" : "menu_stats_prey");
    kind->SetColor(colour);
    const Ref<Image> icon = Part<Image>("Body/Pay/Kind/Icon");
    icon->SetSprite(Resource<Sprite>(isPredator ? "icons/predator" : "icons/prey"));
    icon->SetColour(colour);
}

void GameModeStatsWindow::ShowWeapon() {
    const auto& gun = global<PlayerData>().equippedGun;
    // Without an equipped rifle the whole panel is hidden, and the return keeps the lines below
    // from reading a missing gun.
    Owner().FindChild("Weapon")->SetActive(gun != nullptr);
    if (!gun) return;
    SetText("Weapon/Name", gun->GetGunName());
    Part<Image>("Weapon/Picture")->SetSprite(GunStage::TakePicture(gun->gunID));
}

}
