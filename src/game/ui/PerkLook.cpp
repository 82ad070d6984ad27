/*
 * Turns a perk's category, type and level into picture names, and fills slots, cards and cells
 * with them. The Show functions look up the perk's content, then set the template's parts by child
 * name or by label index. Temporary perks show a time where others show their progress to the next
 * level. Showing the slots also changes the player's state, as it unlocks those whose rating has
 * been reached.
 */
#include "game/ui/PerkLook.h"

#include "engine/canvas/Graphics.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/content/PerkSlotsContentData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

ThingLook GetPerkLook(PerkCategory category, PerkTypes type, int level) {
    // An empty slot has no quality to ask for, so its ground is fixed.
    if (type == PerkTypes::None) return {"slots/any-0", "", "", {}};
    const std::string kind = category == PerkCategory::Permanent   ? "slots/permanent"
                             : category == PerkCategory::Temporary ? "slots/temporary"
                                                                   : "slots/any";
    // The band counts qualities from Uncommon: one step above it gives "-1", so a permanent perk
    // lies on "slots/permanent-1", and type number 7 has the picture "perks/7-1".
    const std::string band = "-" + std::to_string(int(GetPerkQuality(category, level)) - int(Quality::Uncommon));
    const std::string picture = category == PerkCategory::Any ? "" : "perks/" + std::to_string(int(type)) + band;
    return {kind + band, picture, kind, {}};
}

ThingLook GetPerkLook(const PerkContentData& perk) { return GetPerkLook(perk.cat, perk.type, perk.levelId); }

void ShowPerkSlots(GenericItemList& slots, const Callback<int>& onClick) {
    // Places in the slot template's list of labels.
    enum { Note, Level };
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    const auto& rows = global<GameDataHolder>().characterPerkSlots;
    slots.RefreshList(rows.Count(), onClick);
    for (int i = 0; i < slots.Count(); ++i) {
        PerkSlotPrefs& slot = character.GetPerkSlotPrefs(i);
        // Slots count from 0 and rows from 1, so slot 0 reads row 1. The result is used unchecked:
        // the rows must be numbered without gaps.
        const int needed = rows.Find(i + 1)->equipmentRatingRequired;
        // Goes by the highest rating ever kept, and only opens: a slot once unlocked isn't locked
        // again here.
        if (!slot.Unlocked && character.maxEquipmentRating >= needed) slot.Unlocked = true;
        GenericListItem& place = slots.Item(i);
        // Null stands both for an empty slot and for a perk without content; either is drawn as
        // empty.
        const PerkContentData* perk = slot.IsEmpty() ? nullptr : GetPerkContent(slot.category, slot.perkId);
        const ThingLook look = perk ? GetPerkLook(*perk) : GetPerkLook(PerkCategory::Any, PerkTypes::None, 0);
        if (!slot.Unlocked) {
            ShowLockedSlot(place, look.ground, StringManager::Get("pvp_menu_equipment", {needed}));
            continue;
        }
        ShowSlot(place, look);
        if (!perk) continue;
        const bool runsOut = slot.category == PerkCategory::Temporary;
        // A temporary perk needs both labels, its time going into Note; another kind has its level
        // there instead.
        place.SetLabel(runsOut ? Level : Note, StringManager::GetData("other_level", {perk->levelId}));
        if (runsOut) place.SetLabel(Note, FormatTime(slot.GetTemporarySecondsLeft()));
    }
}

namespace {

// How far a card is on its way to the next level. `needed` is 0 at its last level.
struct Progress {
    int xp = 0, needed = 0;
    // 30 of 120 fills a quarter. At the last level nothing is needed, which counts as full and
    // avoids a division by 0; xp beyond the need is held at 1.
    float Part() const { return needed > 0 ? Clamp(float(xp) / float(needed), 0, 1) : 1; }
};
Progress ProgressOf(const OwnedPerk& perk) {
    const auto* level = PerkLevelsContentData::Get(perk.GetLevel());
    // A level without a row, or with a negative need, counts as the last.
    return {perk.xp, level ? std::max(level->levelUpXP, 0) : 0};
}

}

// The perk's category and id must have content, since the result of the lookup is used unchecked.
// The same holds for ShowPerkCell.
void ShowPerkCard(const Object& card, const OwnedPerk& perk, std::optional<int> secondsLeft) {
    const PerkContentData& content = *GetPerkContent(perk.category, perk.id);
    const Quality quality = GetPerkQuality(content.cat, content.levelId);
    ShowThingCard(card, GetPerkLook(content), quality, content.GetNameData(), content.GetDescriptionData());
    const bool runsOut = perk.category == PerkCategory::Temporary;
    card.FindChild("Level")->Get<StringLabelTMP>()->RefreshWithParams("other_level", {content.levelId});
    // Set both ways, so a card may be filled again with a perk of the other kind.
    card.FindChild("Bar")->SetActive(!runsOut);
    card.FindChild("Count")->SetActive(!runsOut);
    card.FindChild("Time")->SetActive(runsOut);
    // A temporary perk is finished within this block; what follows fills the bar and count of the
    // others.
    if (const auto* temporary = runsOut ? TemporaryPerkContentData::Get(perk.id) : nullptr) {
        card.FindChild("Time/Title")
            ->Get<StringLabelTMP>()
            ->RefreshWithId(secondsLeft ? "freelance_time_left" : "duration_id");
        // A perk not yet in a slot has no secondsLeft and shows its full duration.
        return card.FindChild("Time/Left")
            ->Get<StringLabelTMP>()
            ->RefreshText(FormatTime(secondsLeft.value_or(temporary->TemporaryDuration)));
    }
    const Progress progress = ProgressOf(perk);
    const Ref<Image> bar = card.FindChild("Bar/Value")->Get<Image>();
    bar->SetColour(QualityColour(quality));
    bar->SetFill(progress.Part());
    // "30/120", or the text for a perk at its last level.
    card.FindChild("Count")->Get<StringLabelTMP>()->RefreshText(
        progress.needed > 0 ? std::to_string(progress.xp) + "/" + std::to_string(progress.needed)
                            : StringManager::GetData("maxed_id"));
}

void ShowPerkCell(GenericListItem& cell, const OwnedPerk& perk) {
    // Places of the labels; the second enum holds places of the images.
    enum { Level, Time, AmountText };
    enum { Value, Amount };
    const PerkContentData& content = *GetPerkContent(perk.category, perk.id);
    const auto* temporary = perk.category == PerkCategory::Temporary ? TemporaryPerkContentData::Get(perk.id) : nullptr;
    ShowThingPicture(*cell.Owner().FindChild("Thing"), GetPerkLook(content));
    cell.SetLabel(Level, StringManager::GetData("other_level", {content.levelId}));
    // The full duration, not what is left; the empty text clears a label used before for a
    // temporary perk.
    cell.SetLabel(Time, temporary ? FormatTime(temporary->TemporaryDuration) : "");
    cell.SetLabel(AmountText, perk.amount);
    cell.images.at(Amount)->Owner().SetActive(temporary);
    cell.Owner().FindChild("Progress")->SetActive(!temporary);
    cell.SetImageColor(Value, QualityColour(GetPerkQuality(content.cat, content.levelId)));
    cell.images.at(Value)->SetFill(ProgressOf(perk).Part());
}

}
