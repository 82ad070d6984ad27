/*
 * Shows what can be done with the garment or pattern that is being looked at: wear it, buy it,
 * upgrade it, hurry its delivery, or learn why it is locked. ShowGarment and ShowPattern begin
 * with Clear and then fill in the one state that applies. What can be bought is kept as an offer
 * in soft or hard beside its button, and Ask hands it on for payment. Wearing or buying something
 * raises onChanged, so that whoever shows this window can bring it up to date.
 */
#include "game/pages/equipment/CharacterActionWindow.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/character/CharacterMenuModel.h"
#include "game/character/EquipmentDeals.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/PatternContent.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(CharacterActionWindow, Component) {
    FIELDS(title, level, note, line, equipButton, softButton, hardButton, lockedButton, buyNow);
    OPERATIONS(EquipButtonAction, SoftButtonAction, HardButtonAction);
}

void CharacterActionWindow::Clear() {
    // The offers go together with their buttons, so nothing of the garment seen before can still
    // be bought.
    soft.reset();
    hard.reset();
    viewed = nullptr;
    for (const Ref<StringLabelTMP>& label : {title, level, note}) label->Clear();
    note->SetColor(NamedColour("quietText"));
    for (const Ref<UIButton>& button : {equipButton, softButton, hardButton, lockedButton}) button->Hide();
    line->SetActive(true);
    buyNow->SetActive(false);
}

bool CharacterActionWindow::LeadKeysOn() const { return UIButton::LeadOn({equipButton, softButton, hardButton}); }

void CharacterActionWindow::ShowNothing() {
    Clear();
    // Clear leaves the line visible for the states that have text, so it is hidden after it.
    line->SetActive(false);
}

void CharacterActionWindow::ShowLocked(int rankRequired) {
    // Rank pictures count from 0, so rank 3 takes ranks/2.
    ShowState("pvp_arena", "ranks/" + std::to_string(rankRequired - 1));
    // Follows ShowState, which writes the text without the rank's number.
    lockedButton->SetButtonText(StringManager::Get("pvp_arena") + " " + std::to_string(rankRequired));
}

void CharacterActionWindow::ShowState(const std::string& textId, const std::string& icon) {
    lockedButton->Show();
    lockedButton->RefreshWithId(textId);
    const Resource<Sprite> picture(icon);
    const Ref<Object> place = lockedButton->Owner().FindChild("Content/Icon");
    // Without a picture its place is hidden, so that no empty square is left.
    place->SetActive(bool(picture));
    place->Get<Image>()->SetSprite(picture);
}

// Fills one button and the offer behind it together. A deal without a price leaves both as Clear
// made them, so callers may try soft and hard in turn and just those that can be paid appear.
void CharacterActionWindow::Show(std::optional<Offer>& offer, UIButton& button, Offer offered) {
    const auto price = offered.deal.Ask();
    if (!price) return;
    button.Show();
    button.SetButtonText(price->Text());
    // Set here for all offers, so that no caller can forget to report a purchase.
    offered.texts.onBought = {this, [this] { onChanged.Raise(); }};
    offer = std::move(offered);
}

void CharacterActionWindow::ShowGarment(const CharacterEquipmentContent& garment) {
    Clear();
    title->RefreshText(garment.GetName());
    const CharacterEqPart part = garment.partType;
    const auto& owned = *PlayerData::Prefs().characterPrefs.GetCharacterEquipment(part, garment.order);
    // Asked before the rank, so a garment that the player owns is not shown as locked.
    if (owned.IsOwned()) return ShowOwned(garment);
    if (!PlayerData::Prefs().pvpRankData.Opens(garment.pvpRankRequired)) return ShowLocked(garment.pvpRankRequired);
    const PurchaseTexts texts{.header = "buy_confirmation",
                              .what = garment.GetName(),
                              .picture = CharacterMenuModel::TakePicture(garment),
                              .headerColour = NamedColour("gold")};
    Show(soft, *softButton, {EquipmentDeals::BuyWithSoft(part, garment.order), texts});
    Show(hard, *hardButton, {EquipmentDeals::BuyWithHard(part, garment.order), texts});
}

// A garment that is not worn can just be put on. One that is worn shows that it is at its highest
// level, offers to skip a delivery under way, or offers the next level, in this order.
void CharacterActionWindow::ShowOwned(const CharacterEquipmentContent& garment) {
    const CharacterEqPart part = garment.partType;
    const auto& owned = *PlayerData::Prefs().characterPrefs.GetCharacterEquipment(part, garment.order);
    if (owned.upgradeLevel > 0) level->RefreshWithParams("other_level", {owned.upgradeLevel});
    if (!owned.equipped) {
        // Keeps a pointer to the caller's garment, which must live until the next Clear.
        viewed = &garment;
        return equipButton->Show();
    }
    // No entry for the level after the present one means that the garment can't go higher.
    const EquipmentUpgrade* next = EquipmentUpgradeContent::Get(garment.upgradeRouteId, owned.upgradeLevel + 1);
    if (!next) return ShowState("maxed_id", "icons/check");
    // The title names the level to come, so one at level 2 is announced with 3, and the label for
    // the present level is emptied.
    title->RefreshWithParams("armory_to_level", {garment.GetName().text, owned.upgradeLevel + 1});
    level->Clear();
    PurchaseTexts texts{.header = "upgrade_confirmation",
                        .what = garment.GetName(),
                        .picture = CharacterMenuModel::TakePicture(garment),
                        .headerColour = NamedColour("gold")};
    if (owned.delivery.IsOnItsWay()) {
        note->RefreshWithParams("upgrade_to_deliver", {FormatTime(owned.SecondsToImport())});
        note->SetColor(NamedColour("accent"));
        texts.header = "skip_import";
        texts.priceColour = NamedColour("text");
        // Returns here so that no further upgrade is offered while one is on its way.
        return Show(hard, *hardButton, {EquipmentDeals::SkipUpgrade(part, garment.order), texts});
    }
    if (next->UpgradeTime > 0) {
        texts.note = StringManager::GetData("upgrade_to_deliver", {FormatTime(next->UpgradeTime)});
        // The purchase text gets the delivery time in any case, while the window itself shows it
        // for upgrades with a price in soft money.
        if (next->price > 0) note->RefreshText(texts.note);
    }
    Show(soft, *softButton, {EquipmentDeals::Upgrade(part, garment.order), texts});
}

void CharacterActionWindow::ShowPattern(const PatternContent& pattern, const TimedSlot& slot, bool isDecal) {
    Clear();
    title->RefreshText(pattern.GetDesription());
    if (!PlayerData::Prefs().pvpRankData.Opens(pattern.pvpRankRequired)) return ShowLocked(pattern.pvpRankRequired);
    // The pattern in use shows its time left. The button is there as a sign: Clear has emptied
    // hard, so no offer stands behind it.
    if (slot.itemId == pattern.id) {
        note->RefreshText(StringManager::Get("freelance_time_left") + ": " +
                          FormatTime(slot.GetTemporarySecondsLeft()));
        note->SetColor(NamedColour("accent"));
        hardButton->Show();
        return hardButton->SetButtonTextData(StringManager::GetData("gun_equipped"));  // a press does nothing
    }
    const std::string duration = StringManager::Get("lasts_id", {FormatTime(pattern.Duration)});
    note->RefreshText(duration);
    PurchaseTexts texts{.header = isDecal ? "emblem_buy" : "camouflage_buy",
                        .what = pattern.GetDesription(),
                        .picture = Resource<Sprite>(pattern.GetPicture()),
                        .headerColour = NamedColour("gold"),
                        .note = duration,
                        .button = "button_buy"};
    if (!slot.IsEmpty())
        texts = {.what = StringManager::GetData(isDecal ? "emblem_replace" : "camouflage_replace"),
                 .button = "button_replace"};
    const bool isForDiamonds = pattern.costId == Constants::DIAMOND_ID;
    const Deal deal = isDecal ? EquipmentDeals::Decal(pattern.id) : EquipmentDeals::Camouflage(pattern.id);
    // A pattern has one currency, and the same test picks both the offer and its button so that
    // they belong together.
    Show(isForDiamonds ? hard : soft, isForDiamonds ? *hardButton : *softButton, {deal, texts});
    // Follows the same question as Show, so it appears together with the button and not without a
    // price.
    buyNow->SetActive(deal.Ask().has_value());
}

void CharacterActionWindow::EquipButtonAction() {
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // Filled by ShowOwned for a garment that is not worn; in other states a press changes nothing.
    if (!viewed) return;
    character.Equip(*character.GetCharacterEquipment(viewed->partType, viewed->order));
    PlayerData::Prefs().characterPrefs.UpdateEquipmentRating();
    SoundManager::Play("AddItem");
    // Raised last, so that listeners find the garment worn and the rating worked out.
    onChanged.Raise();
}

void CharacterActionWindow::Ask(const std::optional<Offer>& offer) {
    if (offer) AskToPay(offer->deal, offer->texts);
}

}
