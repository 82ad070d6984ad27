// The hunt that comes next: what it asks for, what it pays, what it costs, and whether the rifle will do.
#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/core/Scenes.h"
#include "game/armory/GunStage.h"
#include "game/armory/WeaponPart.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/Pane.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/MissionLaunch.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "game/weapons/WeaponStats.h"

namespace game {

namespace {

// Whose next level brings the rifle closest to what this hunt asks for.
std::optional<UpgradableParts> FindPartToUpgrade(const WeaponStats& gun, const MissionRequirementsData& needs) {
    const auto share = [](float missing, float gain) {
        return missing > 0 ? std::min(gain / missing, 1.0f) : 0;
    };
    const BaseGunStats& has = gun.gunStats;
    std::optional<UpgradableParts> best;
    float most = 0;
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        const UpgradableParts part = UpgradableParts(i);
        const PartState& state = *PlayerData::GetOwnedWeaponData(gun.type, gun.gunID)->GetPartState(part);
        const WeaponPart* next =
            state.IsMaxed() ? nullptr : GameDataHolder::GetCurrentPart(gun.type, gun.gunID, part, state.GetLevel() + 1);
        if (!next) continue;
        const float help = share(float(needs.damage) - has.damage, next->damageUpgrade) +
                           share(float(needs.stability) - has.stability, next->stabilityUpgrade) +
                           share(float(needs.maxZoom) - has.maxZoom, next->zoomUpgrade) +
                           share(float(needs.magazine) - has.magazineSize, next->magazineSizeUpgrade) +
                           share(needs.reload > 0 ? has.reloadTime - needs.reload : 0, -next->reloadTimeUpgrade) +
                           share(needs.lifeDetection - has.lifeDetectionTime, next->lifeDetectionUpgrade);
        if (help <= most) continue;
        most = help;
        best = part;
    }
    return best;
}

}

class StagePane : public Pane {
public:
    void Hunt() {
        if (!MissionLaunch::CheckEnergy())
            return PopupFactory::ShowNotEnoughResourcePopup(Constants::ENERGY_ID, Mission().energyCost);
        const auto gun = global<PlayerData>().equippedGun;
        if (!gun || !gun->gunStats.CheckStats(Mission().missionRequired)) return SendToArmory(true);
        if (!gun->gunStats.CheckStats(Mission().missionRecommended)) return SendToArmory(false);
        MissionLaunch::LoadMapLevel();
    }

    void Init() override { global<LangChangeHandler>().onRefresh.Add(this, &StagePane::Refresh); }
    void WillShow() override {
        Pane::WillShow();
        Refresh();
    }
    void Refresh() override {
        if (!IsVisible()) return;
        const TierProgress& tier = PlayerData::GetTierProgress(std::max(PlayerData::Prefs().latestTier, 1));
        const game::Mission* row = global<GameDataHolder>().missions.Find(tier.GetMissionID());
        if (!row) return;
        global<PlayerData>().selectedMissionGameData = std::make_shared<GameMissionData>(*row);
        const GameMissionData& mission = Mission();

        header->RefreshText(mission.GetModeProgress(tier));
        description->RefreshText(mission.GetLevelDescriptionData(GameMissionData::DescriptionOccurence::MissionPage));
        reward->RefreshText(GlobalHelper::ToStringCurrency(mission.RewardAmountSuccess()));
        experience->RefreshText(GlobalHelper::ToStringCurrency(mission.xpSuccess));
        energyCost->RefreshText(std::to_string(mission.energyCost));
        const bool isPredator = mission.HasHunterEnemies();
        kind->RefreshWithId(isPredator ? "menu_stats_predators" : "menu_stats_prey");
        kind->SetColor(isPredator ? NamedColour("danger") : NamedColour("good"));
        kindIcon->SetSprite(Resource<Sprite>(isPredator ? "icons/predator" : "icons/prey"));
        kindIcon->SetColour(isPredator ? NamedColour("danger") : NamedColour("good"));
        ShowNeeds(required, mission.missionRequired);
        ShowNeeds(recommended, mission.missionRecommended);
        const auto gun = global<PlayerData>().equippedGun;
        weapon->RefreshText(gun ? gun->GetGunName() : "");
        weaponPicture->Owner().Parent()->SetActive(gun != nullptr);
        if (gun) weaponPicture->SetSprite(GunStage::TakePicture(gun->gunID));
    }

private:
    // The rifle is too weak for this hunt, or could be better.
    void SendToArmory(bool isRequired) {
        using enum PopupButtonParams::Variant;
        const Callback<> upgrade{this, [this, isRequired] {
                                     const auto gun = global<PlayerData>().equippedGun;
                                     if (gun)
                                         global<MenuFlowTrigger>().forcedPartType = FindPartToUpgrade(
                                             *gun, isRequired ? Mission().missionRequired : Mission().missionRecommended);
                                     OpenPane(PaneType::WeaponUpgrades);
                                 }};
        Popup& popup = PopupManager::Instance()->NewPopup(PopupType::Normal)->SetHeader("").SetBodyTemplate(24);
        popup.SetBodyLabel(0, isRequired ? StringManager::GetData("popup_warning_challenge_required")
                                         : StringManager::GetData("popup_warning_challenge_new"));
        if (isRequired)
            popup.SetButtons(
                {{.variant = BlueButton, .labelId = "button_cancel"}, {.action = upgrade, .labelId = "go_to_armory"}});
        else
            popup.SetButtons({{.variant = OrangeButton, .action = upgrade, .labelId = "go_to_armory"},
                              {.action = {nullptr, &MissionLaunch::LoadMapLevel}, .labelId = "button_hunt"}});
        popup.Finish();
    }

    static const GameMissionData& Mission() { return *global<PlayerData>().selectedMissionGameData; }

    // One after the other: the sign of what is asked for, how much, and whether the rifle has it.
    static void ShowNeeds(const Ref<Object>& row, const MissionRequirementsData& needs) {
        const auto gun = global<PlayerData>().equippedGun;
        const BaseGunStats has = gun ? gun->gunStats : BaseGunStats();
        const struct {
            const char* icon;
            float needed, owned;
            std::string text;
        } all[] = {
            {"stat-damage", float(needs.damage), has.damage, std::to_string(needs.damage)},
            {"stat-stability", float(needs.stability), has.stability, std::to_string(needs.stability) + "%"},
            {"stat-zoom", float(needs.maxZoom), has.maxZoom, "x" + std::to_string(needs.maxZoom)},
            {"stat-magazine", float(needs.magazine), has.magazineSize, std::to_string(needs.magazine)},
            {"stat-reload", needs.reload, 0, TextArgument(needs.reload).text + " s"},
            {"stat-life", needs.lifeDetection, has.lifeDetectionTime, TextArgument(needs.lifeDetection).text + " s"},
        };
        const Ref<Object> list = row->FindChild("List");
        for (const Ref<Object>& old : list->Children()) old->Destroy();
        bool isAnythingNeeded = false;
        for (const auto& [icon, needed, owned, text] : all) {
            if (needed <= 0) continue;
            isAnythingNeeded = true;
            const bool isReload = std::string_view(icon) == "stat-reload";
            const bool isMet = gun && (isReload ? has.reloadTime <= needed : owned >= needed);
            const Colour colour = isMet ? NamedColour("good") : NamedColour("danger");
            const Ref<Object> need = Copy(global<Scenes>().FindTemplate("kit/Need"), list);
            need->FindChild("Icon")->Get<Image>()->SetSprite(Resource<Sprite>("icons/" + std::string(icon)));
            need->FindChild("Icon")->Get<Image>()->SetColour(colour);
            need->FindChild("Number")->Get<StringLabelTMP>()->RefreshText(text);
            need->FindChild("Number")->Get<StringLabelTMP>()->SetColor(colour);
            need->FindChild("Mark")->Get<Image>()->SetSprite(Resource<Sprite>(isMet ? "icons/check" : "icons/close"));
            need->FindChild("Mark")->Get<Image>()->SetColour(colour);
        }
        row->SetActive(isAnythingNeeded);
    }

    Ref<StringLabelTMP> header, description, reward, experience, kind, energyCost, weapon;
    Ref<Image> kindIcon, weaponPicture;
    Ref<Object> required, recommended;
    DESCRIBED(StagePane)
};
DESCRIBE(StagePane, Pane) {
    FIELDS(header, description, reward, experience, kind, energyCost, weapon, kindIcon, weaponPicture, required,
           recommended);
    OPERATIONS(Hunt);
}

}
