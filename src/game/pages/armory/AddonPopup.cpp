/*
 * Lets the player fit, replace and take out the addons of one rifle. Open sets the rifle and the
 * callbacks, then SetSlot chooses a slot and Refresh draws the slots, the fitted addon and the
 * backpack from the player's data. Pressing an addon or its removal only opens a question; the
 * change is made when that is confirmed, and then runs through Changed, which draws anew and tells
 * whoever opened the popup. Frame watches for slots and addons that arrive from elsewhere. The
 * lesson about addons is told of each stage and can keep the popup from being closed.
 */
#include "game/pages/armory/AddonPopup.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/armory/WeaponDeals.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/AddonLook.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(AddonPopup, Popup) { FIELDS(slots, addonsList, fitted, backpack); }

namespace {

enum { Name, Text, Note };  // in a slot's row; one of the backpack has no note

// The card is the child called New or Old in the popup that asks, so the popup's layout must have
// the one that is named.
void ShowCard(Popup& popup, const char* card, const AddonContentData& addon) {
    const Ref<Object> place = popup.Owner().FindChild(std::string("Window/Body/Things/") + card);
    ShowThingCard(*place, GetAddonLook(addon), addon.quality, addon.GetAddonName(), addon.GetAddonDescription());
    place->FindChild("Name")->Get<StringLabelTMP>()->SetColor(QualityColour(addon.quality));
}

std::string CostOfRemoval(const AddonContentData& addon) {
    return Price{Constants::DIAMOND_ID, addon.diamondCost}.Text();
}

// Told before an addon goes into an empty slot, so that the player knows what taking it out will
// cost.
void ShowCostOfRemoval(Popup& popup, const AddonContentData& addon) {
    const Ref<Object> label = popup.Owner().FindChild("Window/Body/Things/New/Fate/Text");
    label->Get<StringLabelTMP>()->RefreshWithParams("mod_remove_cost", {CostOfRemoval(addon)});
}

// Serves both the fitted addon and the rows of the backpack. It leaves the note alone, because a
// backpack row has none.
void ShowRow(GenericListItem& row, const AddonContentData& addon) {
    ThingLook look = GetAddonLook(addon);
    look.shines = addon.quality >= Quality::Epic;  // in a list only the best
    ShowThingPicture(*row.Owner().FindChild("Picture"), look);
    row.SetLabel(Name, addon.GetAddonName());
    row.SetLabelColor(Name, QualityColour(addon.quality));
    row.SetLabel(Text, addon.GetAddonDescription());
}

}

// The order matters: SetSlot reads the rifle by its type and id and may call askForLevel, so these
// are set before it. The first focus comes after it, since Refresh fills the list; with an empty
// backpack that item is the row of the shop.
Ref<Popup> AddonPopup::Open(WeaponType type, int gunID, int slotID, Callback<> onChanged, Callback<> askForLevel) {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::Addon);
    if (!popup) return nullptr;
    AddonPopup& addons = static_cast<AddonPopup&>(*popup);
    addons.weaponType = type;
    addons.gunID = gunID;
    addons.onChanged = std::move(onChanged);
    addons.askForLevel = std::move(askForLevel);
    addons.SetSlot(slotID);
    addons.firstFocus = addons.addonsList->Item(0).button;
    addons.Finish();
    addons.BeginLesson();
    return popup;
}

// Looked up anew at each call instead of being kept. The player must have data for this rifle, as
// the pointer isn't checked.
OwnedGunData& AddonPopup::Gun() const { return *PlayerWeapons::GetOwnedWeaponData(weaponType, gunID); }

// The player's first addon: it closes when that is in its slot. Who has fitted one by himself needs no lesson.
void AddonPopup::BeginLesson() {
    Lesson::Tell(Happened::AddonsOpened);
    const bool hasFitted = std::ranges::any_of(Gun().addonSlots, &AddonSlotData::GetAddon);
    // With an addon already fitted, or none in the backpack to fit, the lesson's step is reported
    // as done at once. This comes before LockWhileTaught, which reads what the lesson locks.
    if (hasFitted || PlayerData::Prefs().itemsBackPack.GetAllAddons().empty()) Lesson::Tell(Happened::AddonFitted);
    LockWhileTaught();
    SetOnClose({nullptr, [] { Lesson::Tell(Happened::AddonsClosed); }});
}

// The button and the Escape key go together, so that neither is a way round the other.
void AddonPopup::LockWhileTaught() {
    const bool canClose = !global<Lesson>().locksAddons;
    cancelButton->SetStateWaking(canClose);
    SetCloseableViaEscape(canClose);
}

void AddonPopup::SetSlot(int slotID) {
    // The list may already mark the slot that was pressed. The mark goes back to the former slot,
    // which stays the chosen one while the player is told of the level.
    if (!Gun().GetAddonSlot(slotID).unlocked) {
        slots->SelectItem(selectedSlot);
        return askForLevel();
    }
    selectedSlot = slotID;
    Refresh();
}

// A level may arrive meanwhile, or an addon. Opened by its name alone, it has no rifle to show.
void AddonPopup::Frame() {
    if (gunID == 0) return Close();
    const std::size_t spare = PlayerData::Prefs().itemsBackPack.ownedAddons.size();
    // Only the counts are compared, which is cheap enough for each frame. An exchange that leaves
    // both counts equal isn't noticed here; those made in this popup draw anew through Changed.
    if (openSlots != Gun().addonSlots.size() || spareAddons != spare) Refresh();
}

void AddonPopup::Refresh() {
    // Both counts are noted with each drawing, or Frame would find a difference and draw again in
    // every frame.
    openSlots = Gun().addonSlots.size();
    spareAddons = PlayerData::Prefs().itemsBackPack.ownedAddons.size();
    const AddonContentData* holds = Gun().GetAddonSlot(selectedSlot).GetAddon();
    ShowSlots();
    ShowFitted(holds);
    ShowBackpack(holds != nullptr);
}

void AddonPopup::ShowSlots() {
    const game::Gun& gun = *GameDataHolder::GetGun(weaponType, gunID);
    SetHeader("mod_slot", {selectedSlot + 1});
    // One row for each slot that the rifle can ever have, so closed ones are shown as well.
    slots->RefreshList(gun.maxAddonSlots, {this, &AddonPopup::SetSlot});
    for (int i = 0; i < slots->Count(); ++i) {
        GenericListItem& row = slots->Item(i);
        const AddonSlotData slot = Gun().GetAddonSlot(i);
        const AddonContentData* addon = slot.GetAddon();
        ShowAddonSlot(*row.Owner().FindChild("Slot")->Get<GenericListItem>(), slot, i, false);
        row.SetLabel(Note, {});
        row.SetLabel(Name, addon ? addon->GetAddonDescription() : StringManager::GetData("mod_slot", {i + 1}));
        // Slots count from 0 and levels from 1: the closed slot with index 2 names level 3.
        row.SetLabel(Text, addon           ? StringData(addon->AddonQuality())
                           : slot.unlocked ? StringData()
                                           : StringManager::GetData("other_level", {i + 1}));
    }
    slots->SelectItem(selectedSlot);
}

void AddonPopup::ShowFitted(const AddonContentData* addon) {
    fitted->Owner().SetActive(addon != nullptr);
    if (addon) {
        ShowRow(*fitted, *addon);
        fitted->button->SetButtonTextData(StringManager::GetData("mod_remove", {CostOfRemoval(*addon)}));
        fitted->SetOnClickAction({this, [this](int) { RemoveAddon(); }});
    }
    // Without a fitted addon the backpack takes over its room: the height goes from -108 to -12,
    // which is 96 more, and the position from -42 to 6. Moving by half of the growth lets it grow
    // upwards only.
    constexpr float fittedHeight = 96;  // else the backpack's
    backpack->at.y = addon ? -42.0f : -42 + fittedHeight / 2;
    backpack->size.y = addon ? -108.0f : -108 + fittedHeight;
    backpack->Changed();
}

void AddonPopup::ShowBackpack(bool isSlotTaken) {
    const auto owned = PlayerData::Prefs().itemsBackPack.GetAllAddons();
    // One row more than there are addons, for the shop: with three addons the rows are 0 to 3 and
    // row 3 leads to the shop. With none, row 0 does.
    addonsList->RefreshList(int(owned.size()) + 1, {this, &AddonPopup::UseAddon});
    for (int i = 0; i < addonsList->Count(); ++i) {
        GenericListItem& row = addonsList->Item(i);
        // Only the first row bears the name. The others are cleared, since a row may be used again
        // for another place.
        row.button->SetButtonName(i == 0 ? "UseAddon" : "");
        const bool isShop = i == int(owned.size());
        if (isShop) {
            ShowThingPicture(*row.Owner().FindChild("Picture"), {"", "slots/empty", "", {}});
            row.SetLabel(Name, StringManager::GetData("mod_not_anymore"));
            row.SetLabelColor(Name, NamedColour("text"));
            row.SetLabel(Text, StringManager::GetData("mod_buy"));
            row.button->RefreshWithId("button_go_to_shop");
        } else {
            ShowRow(row, *AddonContentData::Get(owned[std::size_t(i)].id));
            row.button->RefreshWithId(isSlotTaken ? "button_replace" : "button_use");
        }
    }
}

// The popup is drawn before the callback runs, so it already shows the new state when its opener
// reacts.
void AddonPopup::Changed() {
    SoundManager::Play("AddItem");
    Refresh();
    if (onChanged.CanBeRaised()) onChanged();
}

void AddonPopup::PutAddonInSlot(int addonID, int slotID) {
    PlayerWeapons::GetOwnedWeaponData(weaponType, gunID)->PutAddonInSlot(slotID, addonID);
    // The addon may have gone to another slot than the chosen one, so the choice follows it.
    selectedSlot = slotID;
    // Told before LockWhileTaught, so that the popup can be closed as soon as the lesson's lock is
    // gone.
    Lesson::Tell(Happened::AddonFitted);
    LockWhileTaught();
    Changed();
}

// A rifle carries one addon of each kind: another one takes its place.
void AddonPopup::UseAddon(int place) {
    const auto owned = PlayerData::Prefs().itemsBackPack.GetAllAddons();
    // The last row isn't an addon but the way to the shop. For the others the place is an index
    // into the same list that ShowBackpack drew.
    if (place >= int(owned.size())) return OpenCrateShop();
    const AddonContentData& addon = *AddonContentData::Get(owned[std::size_t(place)].id);
    // If slot 0 holds an addon of this kind and slot 1 is chosen, the new one goes to slot 0. Only
    // without such an addon is the chosen slot used.
    const AddonSlotData* same = Gun().FindInstalledAddon(addon.addonType);
    const AddonSlotData slot = same ? *same : Gun().GetAddonSlot(selectedSlot);
    const AddonContentData* old = slot.GetAddon();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(old ? PopupType::AddonReplace : PopupType::AddonUse);
    ShowCard(*popup, "New", addon);
    if (old) ShowCard(*popup, "Old", *old);
    else ShowCostOfRemoval(*popup, addon);
    // An addon of the same kind may sit in a slot that the player didn't choose, so the question
    // names it.
    if (same) popup->SetHeader("mod_replace_equipped_sure", {old->GetAddonName().text});
    else popup->SetHeader(old ? "mod_replace_sure" : "mod_use_sure");
    popup
        ->SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                      {.action = {this, [this, id = addon.id, to = slot.slotID] { PutAddonInSlot(id, to); }},
                       .labelId = old ? "button_replace" : "button_ok"}})
        .Finish();
    if (!old) Lesson::Tell(Happened::Asked);
}

void AddonPopup::RemoveAddon() {
    const Deal deal = WeaponDeals::TakeOutAddon(weaponType, gunID, selectedSlot);
    const auto price = deal.Ask();
    // No price means that there is nothing to take out now.
    if (!price) return;
    if (!price->IsCovered()) return PopupFactory::ShowNotEnoughResourcePopup(price->itemID, price->amount);
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::AddonRemove);
    ShowCard(*popup, "Old", *Gun().GetAddonSlot(selectedSlot).GetAddon());
    // The deal is copied, as it is done only after the question is answered. If it fails then,
    // nothing is drawn and no one is told.
    const auto takeOut = [this, deal] {
        if (deal.Do()) Changed();
    };
    popup->SetHeader("mod_remove_sure")
        .SetButtonsExplicitTexts(
            {{.variant = PopupButtonParams::Variant::BlueButton, .labelId = StringManager::Get("button_cancel")},
             {.variant = PopupButtonParams::Variant::VioletButton,
              .action = {this, takeOut},
              .labelId = StringManager::Get("mod_remove", {price->Text()})}})
        .Finish();
}

void AddonPopup::OpenCrateShop() { MenuControl::Instance()->ShowCrateShop(); }

}
