/*
 * Draws the summary beside the lists: rating, possible change, perk slots, and the camouflage and
 * decal that are worn. It holds no state of the game; its owner passes in what is being viewed,
 * and the rest is read from the player's prefs at each call. The methods don't depend on one
 * another's order, and each can be repeated to bring its part up to date.
 */
#include "game/pages/equipment/EquipmentWindow.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/PatternContent.h"
#include "game/content/TimesAndAmounts.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PerkLook.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(EquipmentWindow, Component) { FIELDS(rating, change, perks, perkScroll, camouflage, decal); }

void EquipmentWindow::ShowRating(std::optional<int> viewedDecalShare) {
    // The share of a viewed decal takes the place of the player's own; it isn't added to it.
    const int decalShare = viewedDecalShare.value_or(PlayerData::Prefs().characterPrefs.GetDecalsEquipmentRating());
    const int worn = PlayerData::Prefs().characterPrefs.equipmentRating;
    const std::string large =
        "<br><size=56><b>" + StringManager::ColoredText(std::to_string(worn), NamedColour("text")) + "</b></size>";
    // Without any share the plain text is used. A viewed decal keeps the longer text even at 0, so
    // that its lack of effect can be seen.
    if (decalShare < 1 && !viewedDecalShare) rating->RefreshWithParams("equipment_rating", {large});
    else rating->RefreshWithParams("equipment_rating_decal", {large, decalShare});
}

void EquipmentWindow::ShowChange(std::optional<int> ratingChange) {
    // 12 becomes "+12" and 0 becomes "+0". For -15 the number is negated first, because the minus
    // sign is written out in front of it.
    change->RefreshText(!ratingChange        ? ""
                        : *ratingChange >= 0 ? "+" + std::to_string(*ratingChange)
                                             : "−" + std::to_string(-*ratingChange));
    change->SetColor(NamedColour(ratingChange.value_or(0) >= 0 ? "good" : "danger"));
}

void EquipmentWindow::ShowPerks(const Callback<int>& onPressed, int chosen) {
    // Read before SelectItem overwrites it. The list is centred only when another slot was chosen;
    // otherwise every refresh would pull it back from where the player has scrolled.
    const int before = perks->currentSelected;
    ShowPerkSlots(*perks, onPressed);
    perks->SelectItem(chosen);
    if (chosen >= 0 && chosen != before) perkScroll->CenterOnItem(perks->Item(chosen).Owner().Get<Rectangle>());
}

void EquipmentWindow::ShowPattern(const Object& place, const PatternContent* worn, const TimedSlot& slot,
                                  bool isChosen) {
    place.FindChild("Chosen")->SetActive(isChosen);
    place.FindChild("Empty")->SetActive(!worn);
    const Ref<Object> filled = place.FindChild("Worn");
    filled->SetActive(worn != nullptr);
    // With nothing worn, the part that holds picture, effect and time is hidden and needs no
    // filling.
    if (!worn) return;
    filled->FindChild("Picture")->Get<Image>()->SetSprite(Resource<Sprite>(worn->GetPicture()));
    // A pattern without a description shows no percentage, whatever its buffAmount.
    const bool hasEffect = !worn->GetDesription().text.empty();
    filled->FindChild("Effect")->Get<StringLabelTMP>()->RefreshText(
        hasEffect ? "+" + std::to_string(worn->buffAmount) + "%" : "");
    filled->FindChild("Time")->Get<StringLabelTMP>()->RefreshText(FormatTime(slot.GetTemporarySecondsLeft()));
}

void EquipmentWindow::ShowPatterns(bool isCamouflageChosen, bool isDecalChosen) {
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    const TimedSlot &paint = character.GetCamoSlotPrefs(0), &sign = character.GetDecalSlotPrefs(0);
    // An itemId without content gives null, and the place is then shown as empty.
    ShowPattern(*camouflage, PvPCamouflageContent::Get(paint.itemId), paint, isCamouflageChosen);
    ShowPattern(*decal, PvPDecalContent::Get(sign.itemId), sign, isDecalChosen);
}

}
