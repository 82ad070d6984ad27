// The armory: all rifles, the one that is looked at with its numbers and parts, and what can be done with it.
#pragma once

#include "game/armory/UpgradableParts.h"
#include "game/menu/Pane.h"

#include <optional>

namespace game {

class Gun;
class GunStage;
class GenericItemList;
class ScrollRectEnsureVisible;
class StringLabelTMP;
class TimerUpdater;
class UIButton;
class WeaponStatsWindow;
struct OwnedGunData;
struct WeaponPart;

class WeaponUpgradesPane : public Pane {
public:
    void Init() override;
    void WillShow() override;
    void WillHide() override;
    void Refresh() override;

    void EquipButtonAction();
    void SoftButtonAction();  // with gold
    void HardButtonAction();  // with diamonds: at once, also what is on its way
    DESCRIBED(WeaponUpgradesPane)

private:
    void SelectWeapon(int order);
    void ShowViewedCard(bool instant);  // in the middle of the list
    void SelectPart(int part);
    void ShowWeapons();
    void ShowParts();
    void ShowActions();
    void ShowPrices(int gold, int diamonds, int deliveryTime);
    void Buy(int itemID, int price);
    void Upgrade(int itemID, int price);
    void AskToPay(const std::string& header, const std::string& what, int itemID, int price, int deliveryTime,
                  void (WeaponUpgradesPane::*action)(int itemID, int price));
    const Gun& ViewedGun() const;
    OwnedGunData& Owned() const;
    const WeaponPart* NextPart() const;  // the selected one's next level; none at the last

    int viewedGun = 0;
    std::optional<UpgradableParts> selectedPart;

    Ref<GenericItemList> weaponList, partList;
    Ref<ScrollRectEnsureVisible> weaponScroll;
    Ref<WeaponStatsWindow> stats;
    Ref<GunStage> stage;
    Ref<Object> parts, prices;
    Ref<StringLabelTMP> actionTitle, actionNote, softInfo, hardInfo;
    Ref<UIButton> equipButton, softButton, hardButton;
    Ref<TimerUpdater> importTimer;
};

}
