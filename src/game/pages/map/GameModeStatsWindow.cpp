/*
 * Fills the window of one hunt from the mission it is given, and leaves the facts that differ
 * between modes to its subclasses. ShowMission stores the mission and calls Refresh, which sets
 * the button, the rifle and the common texts and then hands over to ShowFacts. The small setters
 * below serve ShowFacts and read currentMission without a test, so they may only run while there
 * is a mission.
 */
#include "game/pages/map/GameModeStatsWindow.h"

#include "game/armory/GunStage.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/level/GameMissionData.h"
#include "game/modes/MissionRequirements.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/TierProgress.h"
#include "game/player/WeaponStats.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/canvas/Layout.h"
#include "engine/core/NamedValues.h"

namespace game {

DESCRIBE(GameModeStatsWindow, Window) { FIELDS(requiredOffset); }

// Null is allowed: the window still opens, with its hunt button off.
void GameModeStatsWindow::ShowMission(std::shared_ptr<GameMissionData> mission) {
    currentMission = std::move(mission);
    Show();
    Refresh();
}

Ref<UIButton> GameModeStatsWindow::GetHuntButton() const { return Part<UIButton>("Hunt"); }

void GameModeStatsWindow::Refresh() {
    // Button and rifle come before the test for a mission, since both must be right without one.
    // The remaining parts then keep what they showed last.
    SetHuntButton(currentMission && CanPlay());
    SetWeapon();
    if (!currentMission) return;
    const GameMissionData& mission = *currentMission;
    SetText("Header/Title", mission.GetModeProgress());
    Part<Image>("Header/Icon")->SetSprite(Resource<Sprite>(mission.GetModeIcon()));
    SetText("Body/Description", mission.GetLevelDescriptionData(GameMissionData::DescriptionOccurence::MissionPage));
    // Comes last, so that a mode can overwrite what was written above, such as the description.
    ShowFacts();
}

void GameModeStatsWindow::SetHuntButton(bool canHunt) { GetHuntButton()->SetStateWithAnim(canHunt); }

// By default any equipped rifle will do. Unmet requirements don't close the button, they only show
// in IsRequirementsFullfilled.
bool GameModeStatsWindow::CanPlay() const { return EquippedGun::Get() != nullptr; }

void GameModeStatsWindow::SetText(const char* part, const StringData& text) {
    Part<StringLabelTMP>(part)->RefreshText(text);
}
void GameModeStatsWindow::SetShown(const char* part, bool isShown) { Owner().FindChild(part)->SetActive(isShown); }

void GameModeStatsWindow::SetReward(const StringData& text, int itemID) {
    SetText("Body/Pay/Gold/Number", text);
    Part<Image>("Body/Pay/Gold/Icon")->SetSprite(ItemIcon(itemID));
}
void GameModeStatsWindow::SetExp() {
    SetText("Body/Pay/Experience/Number", StringManager::GetData("xp_amount", {currentMission->xpSuccess}));
}
void GameModeStatsWindow::SetEnergy(bool isFreeToo) {
    // A cost of 0 hides the price unless isFreeToo is set. The number is written in both cases.
    SetShown("Hunt/Content/Cost", isFreeToo || currentMission->energyCost > 0);
    SetText("Hunt/Content/Cost/Number", currentMission->energyCost);
}

void GameModeStatsWindow::SetEnemyIcon() {
    const Enemy* target = global<GameDataHolder>().enemies.Find(currentMission->GetMainTargetEnemyID());
    // A target that isn't in the enemy table counts as prey.
    const TypesOfEnemies type = target ? target->type : TypesOfEnemies::Prey;
    const Ref<StringLabelTMP> kind = Part<StringLabelTMP>("Body/Pay/Kind/Number");
    kind->RefreshWithId(type == TypesOfEnemies::Hunter ? "menu_stats_predators" : "menu_stats_prey");
    kind->SetColor(EnemyTypeIcon::ColourOf(type));
    EnemyTypeIcon::SetImage(*Part<Image>("Body/Pay/Kind/Icon"), type);
}

// Difficulties count from 1 and must stay within the five names. Difficulty 3 takes names[2],
// "survive_hard", and lights pips 0 to 2, leaving the others faint.
void GameModeStatsWindow::SetDifficulty(Difficulty difficulty) {
    static constexpr const char* names[] = {"survive_easy", "survive_medium", "survive_hard", "extermination_very_hard",
                                            "extermination_extreme"};
    Part<StringLabelTMP>("Body/Difficulty/Name")->RefreshWithId(names[int(difficulty) - 1]);
    const auto& pips = Owner().FindChild("Body/Difficulty/Pips")->Children();
    for (int i = 0; i < int(pips.size()); ++i)
        pips[std::size_t(i)]->Get<Image>()->SetColour(i < int(difficulty) ? NamedColour("accent")
                                                                          : Colour{1, 1, 1, 0.19f});
}

void GameModeStatsWindow::SetRequirements() {
    const bool isBoss = currentMission->IsBoss(), isExtermination = currentMission->type == MissionModes::Extermination;
    const auto required = Part<MissionRequirements>("Body/Required"),
               recommended = Part<MissionRequirements>("Body/Recommended");
    // Starts as true and is only lowered by a list that is checked, so a cleared list can't fail.
    // The &= still runs the second check after the first has failed, where && would leave that
    // list without its refresh.
    fullfilled = true;
    if (isExtermination) required->Clear();
    else fullfilled &= required->RefreshMissionRequirements(currentMission->missionRequired);
    if (isBoss) recommended->Clear();
    else fullfilled &= recommended->RefreshMissionRequirements(currentMission->missionRecommended);
    // A boss has only the required list and extermination only the recommended one, and the list
    // that stands alone is moved in. Other missions show both without an offset.
    Part<Flow>("Body/Required/List")->left = isBoss ? requiredOffset : 0;
    Part<Flow>("Body/Recommended/List")->left = isExtermination ? requiredOffset : 0;
}

void GameModeStatsWindow::SetWeapon() {
    const auto gun = EquippedGun::Get();
    SetText("Weapon/Name", gun ? gun->GetGunName() : StringManager::GetData("go_to_armory"));
    SetText("Weapon/Note", StringManager::GetData(gun ? "gun_equipped" : "gun_none"));
    // The equipped rifle must be among the owned ones, as its data is dereferenced for the
    // picture. Without a rifle the armory's icon stands there.
    Part<Image>("Weapon/Picture")
        ->SetSprite(gun ? GunStage::TakePicture(*PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, gun->gunID))
                        : Resource<Sprite>("icons/armory"));
}

}
