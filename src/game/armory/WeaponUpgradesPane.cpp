/*
 * Runs the armory pane, where a rifle is picked, bought, equipped and improved part by part. The
 * choice is held in viewedGun and selectedPart: handlers change these or the player's data and
 * then call Refresh, which draws the stage, the numbers, the lists and the buttons anew. The gold
 * and diamond buttons go through AskToPay, whose popup calls Buy or Upgrade once it is confirmed.
 * NextPart tells drawing and buying alike whether a part has a level left to get.
 */
#include "game/armory/WeaponUpgradesPane.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/armory/GunStage.h"
#include "game/armory/WeaponPart.h"
#include "game/armory/WeaponStatsWindow.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(WeaponUpgradesPane, Pane) {
    FIELDS(weaponList, weaponScroll, partList, stats, stage, parts, prices, actionTitle, actionNote, softInfo, hardInfo, equipButton,
           softButton, hardButton, importTimer);
    OPERATIONS(EquipButtonAction, SoftButtonAction, HardButtonAction);
}

namespace {

constexpr WeaponType rifles = WeaponType::SniperRifle;

// A price of 0 reads as free. ShowPrices also passes -1 here, for a button it has just hidden.
std::string PriceText(int itemID, int price) {
    return price == 0 ? StringManager::Get("other_free")
                      : StringManager::GetSpriteFormat(itemID) + " " + GlobalHelper::ToStringCurrency(price);
}

// Premium rifles have no tier lock. Others open with the player's latest tier, counted as at least
// 1: with latestTier 0, tier 1 is open and tier 2 locked.
bool IsLocked(const Gun& gun) {
    return !gun.premiumGun && gun.gunTier > std::max(PlayerData::Prefs().latestTier, 1);
}

}

// Both events end in Refresh, which returns at once while the pane is hidden, so they may come at
// a time when nothing is shown.
void WeaponUpgradesPane::Init() {
    global<LangChangeHandler>().onRefresh.Add(this, &WeaponUpgradesPane::Refresh);
    global<PlayerData>().onPartImported.Add(this, [this](WeaponType, int, UpgradableParts) { Refresh(); });
    stage->SetShown(false);
}

void WeaponUpgradesPane::WillShow() {
    Pane::WillShow();
    MenuFlowTrigger& hints = global<MenuFlowTrigger>();
    const int equipped = PlayerData::GetEquipedWeapon(rifles);
    // Hints are taken out as they are read, so they steer just one opening. Without one the
    // equipped rifle is viewed, or gun 2 when the equipped ID isn't above 0.
    viewedGun = std::exchange(hints.forcedGunID, std::nullopt).value_or(equipped > 0 ? equipped : 2);
    selectedPart = std::exchange(hints.forcedPartType, std::nullopt);
    stage->SetShown(true);
    Refresh();
    // Refresh has to come first: ShowWeapons in it selects the viewed rifle's card, and both the
    // focus and the scrolling go by that selection.
    firstFocus = weaponList->Item(weaponList->currentSelected).button;
    ShowViewedCard(true);
}

void WeaponUpgradesPane::WillHide() {
    Pane::WillHide();
    stage->SetShown(false);
}

const Gun& WeaponUpgradesPane::ViewedGun() const { return *GameDataHolder::GetGun(rifles, viewedGun); }
OwnedGunData& WeaponUpgradesPane::Owned() const { return *PlayerData::GetOwnedWeaponData(rifles, viewedGun); }

// Null when no part is selected, the rifle isn't owned or the part is at its last level. A result
// therefore means that selectedPart holds a value, which Upgrade and the button actions rely on
// when they dereference it. A part at level 2 gives the data of level 3.
const WeaponPart* WeaponUpgradesPane::NextPart() const {
    if (!selectedPart || !Owned().IsOwned()) return nullptr;
    const PartState& state = *Owned().GetPartState(*selectedPart);
    return state.IsMaxed() ? nullptr
                           : GameDataHolder::GetCurrentPart(rifles, viewedGun, *selectedPart, state.GetLevel() + 1);
}

void WeaponUpgradesPane::Refresh() {
    if (!IsVisible()) return;
    stage->ShowGun(Owned());
    stats->Show(ViewedGun(), Owned(), NextPart());
    ShowWeapons();
    ShowParts();
    ShowActions();
}

void WeaponUpgradesPane::SelectWeapon(int order) {
    viewedGun = GameDataHolder::GetGunByOrder(rifles, order)->gunID;
    // The selection belonged to the former rifle; without it the new one opens with its equip
    // button, or with its price.
    selectedPart.reset();
    SoundManager::Play("GunSelect");
    Refresh();
    ShowViewedCard(false);
}

void WeaponUpgradesPane::ShowViewedCard(bool instant) {
    weaponScroll->CenterOnItem(weaponList->Item(weaponList->currentSelected).Owner().Get<Rectangle>(), instant);
}

// Pressing the selected part again clears the selection: with part 3 selected, 3 leads to none and
// 4 to part 4. On an owned rifle that brings the equip button back.
void WeaponUpgradesPane::SelectPart(int part) {
    const UpgradableParts pressed = UpgradableParts(part);
    selectedPart = selectedPart == pressed ? std::nullopt : std::optional(pressed);
    Refresh();
}

void WeaponUpgradesPane::ShowWeapons() {
    const int equipped = PlayerData::GetEquipedWeapon(rifles);
    weaponList->RefreshList(Constants::SNIPER_RIFLES_COUNT, {this, &WeaponUpgradesPane::SelectWeapon});
    for (int order = 0; order < weaponList->Count(); ++order) {
        const Gun& gun = *GameDataHolder::GetGunByOrder(rifles, order);
        const bool isOwned = PlayerData::GetOwnedWeaponData(rifles, gun.gunID)->IsOwned();
        const bool isLocked = IsLocked(gun);
        GenericListItem& card = weaponList->Item(order);
        card.SetLabel(0, gun.GetGunName());
        card.SetLabel(1, StringManager::GetData("weapon_tier", {gun.gunTier}));
        // A price stands only on a rifle that can be bought now. Gold goes first, so a rifle with
        // both prices shows gold here, while ShowActions offers both.
        card.SetLabel(2, isOwned || isLocked      ? StringData()
                         : gun.GetSoftPrice() > 0 ? PriceText(Constants::GOLD_ID, gun.GetSoftPrice())
                                                  : PriceText(Constants::DIAMOND_ID, gun.GetHardPrice()));
        card.SetImage(0, stage->TakePicture(gun.gunID));
        card.SetImageColor(1, gun.premiumGun ? NamedColour("premiumPlate") : NamedColour("plate"));
        card.images[2]->Owner().SetActive(isLocked && !isOwned);
        card.images[3]->Owner().SetActive(isOwned && gun.gunID != equipped);
        card.images[4]->Owner().SetActive(gun.gunID == equipped);
        if (gun.gunID == viewedGun) weaponList->SelectItem(order);
    }
}

void WeaponUpgradesPane::ShowParts() {
    // Indexed by the number of an UpgradableParts value, so the order must follow that enum, and
    // PARTS_UPGRADE_COUNT must not go beyond these six.
    static constexpr const char* icons[] = {"part-scope", "part-ammo",   "part-body",
                                            "part-grip",  "part-barrel", "part-magazine"};
    // The rows below are filled for a rifle that isn't owned too, so GetPartState has to give a
    // state for it as well.
    parts->SetActive(Owned().IsOwned());
    partList->RefreshList(Constants::PARTS_UPGRADE_COUNT, {this, &WeaponUpgradesPane::SelectPart});
    for (int i = 0; i < partList->Count(); ++i) {
        const UpgradableParts part = UpgradableParts(i);
        const PartState& state = *Owned().GetPartState(part);
        const bool isOnItsWay = state.importState == ImportState::Importing;
        GenericListItem& row = partList->Item(i);
        row.SetImage(0, Resource<Sprite>(std::string("icons/") + icons[i]));
        row.SetLabel(0, PartState::GetName(part));
        // Levels count from 0 inside and from 1 on the screen, so GetLevel 0 reads as level 1. A
        // part on its way shows the time that was left at this refresh.
        row.SetLabel(1, isOnItsWay ? GlobalHelper::FormatSeconds(float(state.SecondsToImport()))
                                   : StringManager::GetData("other_level", {state.GetLevel() + 1}));
        row.SetLabelColor(1, isOnItsWay ? NamedColour("accent") : NamedColour("quietText"));
    }
    partList->SelectItem(selectedPart ? int(*selectedPart) : -1);
}

// Begins by hiding the prices, the note and the timer, since each way out below switches on just
// what it needs. The cases go in order: not owned, no part selected, last level reached, for sale,
// and on its way.
void WeaponUpgradesPane::ShowActions() {
    const Gun& gun = ViewedGun();
    const bool isOwned = Owned().IsOwned();
    equipButton->Owner().SetActive(isOwned && !selectedPart);
    prices->SetActive(false);
    importTimer->Disable();
    const auto tell = [&](const std::string& id, const TextArguments& parameters = {}) {
        actionNote->Owner().SetActive(!id.empty());
        if (!id.empty()) actionNote->RefreshWithParams(id, parameters);
    };
    tell("");
    actionTitle->Owner().SetActive(!isOwned || selectedPart);  // the rifle's own name stands over its numbers
    if (!isOwned) {
        const bool isLocked = IsLocked(gun);
        actionTitle->RefreshText(gun.GetGunName());
        if (isLocked) return tell("weapon_tier_lock_info", {gun.gunTier});
        // A rifle price of 0 means it isn't sold for that currency, and -1 hides the button. A
        // part's cost of 0 goes through unchanged further down and reads as free.
        return ShowPrices(gun.GetSoftPrice() > 0 ? gun.GetSoftPrice() : -1,
                          gun.GetHardPrice() > 0 ? gun.GetHardPrice() : -1, 0);
    }
    if (!selectedPart) {
        const bool isEquipped = PlayerData::GetEquipedWeapon(rifles) == viewedGun;
        equipButton->RefreshWithId(isEquipped ? "gun_equipped" : "button_equip");
        return equipButton->SetState(!isEquipped);
    }
    PartState& state = *Owned().GetPartState(*selectedPart);
    const WeaponPart* next = NextPart();
    if (!next) {
        actionTitle->RefreshText(PartState::GetName(*selectedPart));
        return tell("maxed_id");
    }
    // The button actions read this text back from the label as the popup's description, so it must
    // be set before a price can be pressed.
    actionTitle->RefreshWithParams("armory_to_level", {PartState::GetName(*selectedPart), next->upgradeLvl + 1});
    if (state.importState != ImportState::Importing)
        return ShowPrices(next->GetSoftUpgradeCost(), next->hardUpgradeCost, next->importTime);
    // The price of skipping depends on the time left, so the callback works it out from the count
    // it is given. It holds a copy of skipCost and needs no pointer to the part. Gold can't speed
    // up a delivery, hence the -1.
    importTimer->Run(state.SecondsToImport() + 1, {this, [this, most = next->skipCost](int left) {
                                                       ShowPrices(-1, GlobalHelper::GetSkipCost(left, most), 0);
                                                   }});
}

// A negative price hides the button together with its parent, while 0 keeps it as free. With a
// delivery time, the gold side tells how long it takes and the diamond side that it comes at once.
void WeaponUpgradesPane::ShowPrices(int gold, int diamonds, int deliveryTime) {
    prices->SetActive(true);
    softButton->Owner().Parent()->SetActive(gold >= 0);
    hardButton->Owner().Parent()->SetActive(diamonds >= 0);
    softButton->SetButtonText(PriceText(Constants::GOLD_ID, gold));
    hardButton->SetButtonText(PriceText(Constants::DIAMOND_ID, diamonds));
    softInfo->RefreshText(deliveryTime > 0 ? GlobalHelper::ShortFormatTime(float(deliveryTime)) : "");
    hardInfo->RefreshText(deliveryTime > 0 ? StringManager::Get("upgrade_instant_delivery") : "");
}

void WeaponUpgradesPane::EquipButtonAction() {
    PlayerData::EquipWeapon(rifles, &Owned());
    PlayerData::LoadEquippedGun(rifles);
    SoundManager::Play("SwitchGun");
    Refresh();
}

// Looks into the purse first: with 80 of the 100 needed, the popup about the shortage comes
// instead of the question. Currency and price are fixed here and handed to the action on
// confirmation.
void WeaponUpgradesPane::AskToPay(const std::string& header, const std::string& what, int itemID, int price,
                                  int deliveryTime, void (WeaponUpgradesPane::*action)(int itemID, int price)) {
    if (PlayerData::GetItem(itemID) < price) return PopupFactory::ShowNotEnoughResourcePopup(itemID, price);
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal, 0)
        ->SetHeader(header)
        .SetBodyTemplate(3)
        .SetBodyLabel(0, what)
        .SetBodyLabel(1, PriceText(itemID, price))
        .SetBodyLabel(2, deliveryTime > 0 ? StringManager::GetData("upgrade_to_deliver",
                                                                   {GlobalHelper::ShortFormatTime(float(deliveryTime))})
                                          : StringData())
        .SetBodyImage(0, Resource<Sprite>(selectedPart ? partList->Item(int(*selectedPart)).images[0]->sprite.Name()
                                                       : "icons/armory"))
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                     {.action = {this, [this, action, itemID, price] { (this->*action)(itemID, price); }},
                      .labelId = "button_ok"}})
        .Finish();
}

void WeaponUpgradesPane::SoftButtonAction() {
    if (!Owned().IsOwned())
        return AskToPay("buy_confirmation", ViewedGun().GetGunName(), Constants::GOLD_ID, ViewedGun().GetSoftPrice(), 0,
                        &WeaponUpgradesPane::Buy);
    if (const WeaponPart* next = NextPart())
        AskToPay("upgrade_confirmation", actionTitle->GetText(), Constants::GOLD_ID, next->GetSoftUpgradeCost(),
                 next->importTime, &WeaponUpgradesPane::Upgrade);
}

void WeaponUpgradesPane::HardButtonAction() {
    if (!Owned().IsOwned())
        return AskToPay("buy_confirmation", ViewedGun().GetGunName(), Constants::DIAMOND_ID, ViewedGun().GetHardPrice(),
                        0, &WeaponUpgradesPane::Buy);
    const WeaponPart* next = NextPart();
    if (!next) return;
    const PartState& state = *Owned().GetPartState(*selectedPart);
    // A delivery is priced by the seconds left at the moment of the tap, an order that hasn't
    // begun by the full diamond cost.
    const bool isOnItsWay = state.importState == ImportState::Importing;
    AskToPay(isOnItsWay ? "skip_import" : "upgrade_confirmation", actionTitle->GetText(), Constants::DIAMOND_ID,
             isOnItsWay ? GlobalHelper::GetSkipCost(state.SecondsToImport(), next->skipCost) : next->hardUpgradeCost, 0,
             &WeaponUpgradesPane::Upgrade);
}

void WeaponUpgradesPane::Buy(int itemID, int price) {
    // Checked again, as the popup stood open in between; nothing is spent if either check fails.
    if (Owned().IsOwned() || PlayerData::GetItem(itemID) < price) return;
    PlayerData::SpendItem(itemID, price);
    PlayerData::BuyWeapon(rifles, viewedGun);
    const Gun* equipped = GameDataHolder::GetGun(rifles, PlayerData::GetEquipedWeapon(rifles));
    // The place in the rifle order decides which is better: buying place 4 with 2 equipped puts
    // the new one in hand, buying place 1 leaves 2 there. If no equipped rifle is found, the new
    // one is taken.
    if (!equipped || equipped->gunOrder < ViewedGun().gunOrder) {
        PlayerData::EquipWeapon(rifles, &Owned());
        PlayerData::LoadEquippedGun(rifles);
    }
    // Purchases during the main tutorial aren't reported. Event names count from 1, so gunOrder 0
    // gives buy_weapon1.
    if (TutorialManager::IsMainDone())
        AnalyticsHelper::Event("buy_weapon" + std::to_string(ViewedGun().gunOrder + 1),
                               {{"currency_type", itemID == Constants::GOLD_ID ? "soft" : "hard"}});
    SoundManager::Play("GunUpgrade");
    Refresh();
}

// Gold orders a part, which may take its time; diamonds bring it at once.
void WeaponUpgradesPane::Upgrade(int itemID, int price) {
    const WeaponPart* next = NextPart();
    if (!next || PlayerData::GetItem(itemID) < price) return;
    PartState& state = *Owned().GetPartState(*selectedPart);
    const bool isOnItsWay = state.importState == ImportState::Importing;
    // Gold is ruled out before SkipImport is tried, and if that refuses, the pane is drawn again
    // before anything is spent.
    if (isOnItsWay && (itemID == Constants::GOLD_ID || !Owned().SkipImport(*selectedPart))) return Refresh();
    PlayerData::SpendItem(itemID, price);
    // Only gold with a delivery time starts an import; diamonds, or a time of 0, raise the level
    // right here.
    if (itemID == Constants::GOLD_ID && next->importTime > 0) {
        state.TrySetImport();
        Owned().StartImport(*selectedPart, next->importTime);
    } else Owned().UpgradePart(*selectedPart);
    PlayerData::TryUpdateEquippedGun();
    PlayerData::Save();
    SoundManager::Play("GunStatsUpgrade");
    Refresh();
}

}
