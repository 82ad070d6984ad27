// The armory: all rifles, the one that is looked at with its numbers and parts, and what can be done with it.
#pragma once

#include "game/content/UpgradableParts.h"
#include "game/foundation/Constants.h"
#include "game/menu/Pane.h"

#include <optional>

namespace game {

class Deal;
class Gun;
class GunStage;
class GenericItemList;
class GenericListItem;
class ScrollRectEnsureVisible;
class Popup;
class StringLabelTMP;
class TimerUpdater;
class UIButton;
class WeaponStatsWindow;
struct MissionRequirementsData;
struct OwnedGunData;
struct WeaponPart;

class WeaponUpgradesPane : public Pane {
public:
    void Init() override;
    void WillShow() override;
    void WillHide() override;
    void Refresh() override;

    void EquipButtonAction();
    void SoftButtonAction();      // with gold
    void HardButtonAction();      // with diamonds: at once, also what is on its way
    OwnedGunData& Owned() const;  // the rifle that is looked at
    DESCRIBED(WeaponUpgradesPane)

private:
    void ViewEquipped();
    void Deselect();  // part and level
    void ShowAll();
    void LevelBought();
    void SelectWeapon(int order);
    void SelectPart(int part);
    void SelectLevel();
    void SelectAddonSlot(int slotID);
    void ShowWeapons();
    void ShowParts();
    void ShowLevel();
    void ShowAddons();
    void ShowLevelActions();
    void ShowMaxed(const std::string& name);
    void ShowActions();
    void ShowPrices(int deliveryTime);  // of what can be bought now
    void ShowPrice(UIButton& button, int itemID);
    Deal GetDeal(int itemID) const;  // of the rifle, or of the selected part
    void Ask(int itemID);
    void ShowNoBlueprints(int needed);
    void AskForLevel();  // or for the end of its delivery
    void OnBought(int itemID);
    const Gun& ViewedGun() const;
    const WeaponPart* NextPart() const;  // the selected one's next level; none at the last

    int viewedGun = 0;
    std::optional<UpgradableParts> selectedPart;
    bool isLevelSelected = false;  // the rifle's own, instead of a part

    struct Levels {  // as they were last seen: what has risen since glows
        int gunID = 0, weapon = 0;
        std::array<int, Constants::PARTS_UPGRADE_COUNT> parts{};
    };
    void ShowGains();
    Levels seenLevels;

    Ref<Popup> addons;  // their window
    Ref<GenericItemList> weaponList, partList, addonList;
    Ref<GenericListItem> levelEntry;
    Ref<ScrollRectEnsureVisible> weaponScroll;
    Ref<WeaponStatsWindow> stats;
    Ref<GunStage> stage;
    Ref<Object> parts, prices;
    Ref<StringLabelTMP> actionTitle, actionNote, softInfo, hardInfo;
    Ref<UIButton> equipButton, softButton, hardButton;
    Ref<TimerUpdater> importTimer;
};

}
