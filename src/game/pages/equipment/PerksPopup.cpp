/*
 * Lets the player put perk cards into a slot, replace them and take them out. Open checks that the
 * slot is unlocked, makes the popup and fills it; from then on presses change the chosen slot or
 * card, and Refresh redraws everything from the prefs. Equipping and removing act on the slot
 * chosen at that moment. When a perk's state changes, an event clears the chosen card and brings a
 * Refresh. Whoever opened the popup follows its slot through slotSelected.
 */
#include "game/pages/equipment/PerksPopup.h"

#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkSlotsContentData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PerkLook.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/ThingLook.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(PerksPopup, Popup) {
    FIELDS(perkList, perkScroll, equippedPerk, selectedPerk, noPerks, removeButton, actionButton);
    OPERATIONS(EquipPerk, RemovePerkFromSlot);
}

namespace {

// Else tells what opens it.
bool IsUnlocked(int slotID) {
    if (PlayerData::Prefs().characterPrefs.GetPerkSlotPrefs(slotID).Unlocked) return true;
    // Slots count from 0 in the prefs but from 1 in the content: slot 2 finds its rating under 3.
    const int rating = global<GameDataHolder>().characterPerkSlots.Find(slotID + 1)->equipmentRatingRequired;
    PopupFactory::InfoPopup(StringManager::GetData("perk_lock_info", {rating}), {}, "button_ok");
    return false;
}

void ShowSlot(const Object& card, PerkSlotPrefs& slot) {
    if (slot.IsEmpty() || !GetPerkContent(slot.category, slot.perkId)) return ShowNoThing(card);
    const OwnedPerk* owned = PlayerData::Prefs().itemsBackPack.FindPerk(slot);
    // The slot may hold a perk the backpack has no record of; then a blank record with the slot's
    // id and category is enough to draw the card.
    OwnedPerk shown = owned ? *owned : OwnedPerk{};
    shown.id = slot.perkId;
    shown.category = slot.category;
    ShowPerkCard(card, shown, slot.GetTemporarySecondsLeft());
}

// A question about it stands open while its time runs.
Sequence KeepShowing(Ref<Object> card, int slotID) {
    // Looks the slot up anew at each turn by its number, which stays the same even if another slot
    // is selected meanwhile.
    const auto slot = [=]() -> PerkSlotPrefs& { return PlayerData::Prefs().characterPrefs.GetPerkSlotPrefs(slotID); };
    for (; !slot().IsEmpty(); co_await Seconds(1)) ShowSlot(*card, slot());
    // Once the slot is empty the last card stays in view, with its time set to zero.
    card->FindChild("Time/Left")->Get<StringLabelTMP>()->RefreshText(FormatTime(0));
}

std::vector<OwnedPerk> FreeCards() { return PlayerData::Prefs().itemsBackPack.GetNonUsedPerks(); }

}

Ref<PerksPopup> PerksPopup::Open(int slotID) {
    const Ref<Popup> popup = IsUnlocked(slotID) ? PopupManager::Instance()->NewPopup(PopupType::PerksPopup) : nullptr;
    if (!popup) return {};
    PerksPopup& perks = static_cast<PerksPopup&>(*popup);
    // Fills the list through Refresh, so it has to come before the first card is taken for the
    // focus.
    perks.SelectPerkSlot(slotID);
    if (perks.perkList->Count() > 0) perks.firstFocus = perks.perkList->Item(0).button;
    perks.Finish();
    return perks;
}

void PerksPopup::Enabled() {
    Popup::Enabled();
    global<CharacterEvents>().onPerkStateChanged.Add(this, [this](PerkTypes, int, int) {
        // The chosen card may have just gone into a slot, so the choice is dropped before the list
        // is drawn again.
        selectedBackpackPerk = {};
        Refresh();
    });
}

PerkSlotPrefs& PerksPopup::Slot() const {
    return PlayerData::Prefs().characterPrefs.GetPerkSlotPrefs(selectedPerkSlot);
}

void PerksPopup::SelectPerkSlot(int slotID) {
    // A locked slot brings up its info, and the former slot stays chosen.
    if (!IsUnlocked(slotID)) return;
    selectedPerkSlot = slotID;
    Refresh();
    // Raised last, so that listeners already find the new slot in SelectedPerkSlot.
    slotSelected.Raise();
}

void PerksPopup::OnPerkSelection(int place) {
    // A second press on the chosen card leads on to the action button, if that is possible.
    if (perkList->currentSelected == place && UIButton::LeadOn({actionButton})) return;
    // The place is valid for FreeCards because Refresh built the list from the same call, in the
    // same order.
    selectedBackpackPerk = FreeCards()[std::size_t(place)];
    Refresh();
    perkScroll->CenterOnItem(perkList->Item(place).Owner().Get<Rectangle>());
}

void PerksPopup::Refresh() {
    SetHeader("perk_slot", {selectedPerkSlot + 1});
    ShowSlot(*equippedPerk, Slot());
    removeButton->Owner().SetActive(!Slot().IsEmpty());

    const auto cards = FreeCards();
    int selected = -1;
    perkList->RefreshList(int(cards.size()), {this, &PerksPopup::OnPerkSelection});
    for (int i = 0; i < perkList->Count(); ++i) {
        const OwnedPerk& card = cards[std::size_t(i)];
        ShowPerkCell(perkList->Item(i), card);
        // The card is found again by id and category, not by place, since places shift when cards
        // come and go. If it is no longer there, selected stays -1 and the action button is
        // hidden.
        if (selectedBackpackPerk.valid && card.id == selectedBackpackPerk.id &&
            card.category == selectedBackpackPerk.category)
            selected = i;
    }
    perkList->SelectItem(selected);
    noPerks->SetActive(cards.empty());
    actionButton->Owner().SetActive(selected >= 0);
    actionButton->RefreshWithId(Slot().IsEmpty() ? "button_equip" : "button_replace");
    if (selected < 0) ShowNoThing(*selectedPerk);
    else ShowPerkCard(*selectedPerk, cards[std::size_t(selected)]);
}

// One kind of perk is never in two slots: the slot that has it already takes the card. Who would lose a card that runs
// out is asked first.
void PerksPopup::EquipPerk() {
    // A copy, because the question below may still be open when an event clears
    // selectedBackpackPerk.
    const OwnedPerk card = selectedBackpackPerk;
    const PerkContentData* content = GetPerkContent(card.category, card.id);
    if (!card.valid || !content) return;
    const PerkSlotPrefs* holder = PlayerData::Prefs().characterPrefs.FindSlotWithPerk(content->type);
    // From here on Slot() means the slot that already holds this kind, provided that it is
    // unlocked.
    if (holder && global<GameDataHolder>().characterPerkSlots.Find(holder->slotId + 1)) SelectPerkSlot(holder->slotId);
    const auto equip = [this, card] {
        SoundManager::Play("AddItem");
        Slot().EquipPerk(card);
    };
    const bool isTemporary = card.category == PerkCategory::Temporary || Slot().category == PerkCategory::Temporary;
    // An empty slot, or an exchange in which neither card is temporary, needs no question.
    if (Slot().IsEmpty() || !isTemporary) return equip();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PerkReplacePopup);
    const Ref<Object> things = popup->Owner().FindChild("Window/Body/Things");
    popup->Start(KeepShowing(things->FindChild("Old"), selectedPerkSlot));
    ShowPerkCard(*things->FindChild("New"), card);
    // The warning concerns the old card, so a temporary new card alone doesn't bring it up.
    things->Parent()->FindChild("DestroyInfo")->SetActive(Slot().category == PerkCategory::Temporary);
    popup->SetHeader(holder ? "perk_replace_same_type" : "perk_replace_sure")
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                     {.action = {this, equip}, .labelId = "button_replace"}})
        .Finish();
}

void PerksPopup::RemovePerkFromSlot() {
    // Only a temporary perk is asked about; any other is taken out at once.
    if (Slot().category != PerkCategory::Temporary) return Slot().RemovePerk();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PerkRemovePopup);
    popup->Start(KeepShowing(popup->Owner().FindChild("Window/Body/Things/Old"), selectedPerkSlot));
    popup->SetHeader("mod_sure")
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                     {.action = {this, [this] { Slot().RemovePerk(); }}, .labelId = "unequip_id"}})
        .Finish();
}

}
