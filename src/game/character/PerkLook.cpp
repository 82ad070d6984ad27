/*
 * Fills slots, cards and list cells with what is known of a perk. The quality derived from its
 * level colours all three, and ProgressOf() feeds the bars of cards and cells. Temporary perks
 * show a time where the others show their progress. Drawing the slots also changes the player's
 * state, since it opens those whose required rating has been reached.
 */
#include "game/character/PerkLook.h"

#include "engine/canvas/Graphics.h"
#include "game/character/CharacterPrefs.h"
#include "game/character/PerkContentData.h"
#include "game/character/PerkLevelsContentData.h"
#include "game/character/PerkSlotsContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/ThingLook.h"

namespace game {

Quality GetPerkQuality(const PerkContentData& perk) {
    const int level = perk.levelId;
    // For temporary perks the level itself serves as the number of the quality, held within 2 to
    // 5: level 1 gives 2, level 4 gives 4 and level 7 gives 5. Other perks go by the thresholds
    // below, so level 9 is still Rare and level 10 is Epic.
    if (perk.cat == PerkCategory::Temporary) return Quality(std::clamp(level, 2, 5));
    return level >= 15   ? Quality::Legendary
           : level >= 10 ? Quality::Epic
           : level >= 6  ? Quality::Rare
                         : Quality::Uncommon;
}

std::string GetPerkPicture(const PerkContentData& perk) { return "icons/perk-" + std::to_string(int(perk.type)); }

void ShowPerkSlots(GenericItemList& slots, const Callback<int>& onClick) {
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    const auto& rows = global<GameDataHolder>().characterPerkSlots;
    slots.RefreshList(rows.Count(), onClick);
    for (int i = 0; i < slots.Count(); ++i) {
        PerkSlotPrefs& slot = character.GetPerkSlotPrefs(i);
        // Places count from 0 but the rows are found by ids from 1. The ids must run without a gap
        // up to the number of rows, as the result is dereferenced unchecked.
        const int needed = rows.Find(i + 1)->equipmentRatingRequired;
        // Written into the prefs through the reference, and not taken back here if the required
        // rating is raised later.
        if (!slot.Unlocked && character.maxEquipmentRating >= needed) slot.Unlocked = true;
        GenericListItem& place = slots.Item(i);
        if (!slot.Unlocked) {
            ShowLockedSlot(place, StringManager::Get("pvp_menu_equipment", {GlobalHelper::ToStringCurrency(needed)}));
            continue;
        }
        // An empty slot and a perk without content both end as null here, and both are drawn as an
        // empty slot.
        const PerkContentData* perk = slot.IsEmpty() ? nullptr : GetPerkContent(slot.category, slot.perkId);
        if (!perk) ShowEmptySlot(place);
        else ShowFilledSlot(place, GetPerkPicture(*perk), GetPerkQuality(*perk));
        const bool runsOut = perk && slot.category == PerkCategory::Temporary;
        place.Owner().FindChild("Filled/Pips")->SetActive(!runsOut);  // the time stands there
        // Set in both cases, so that a place which showed a temporary perk before gets its icon
        // back to the normal height.
        place.Owner().FindChild("Filled/Icon")->Get<Rectangle>()->Shift({0, runsOut ? 6.f : 0.f});
        if (runsOut) place.SetLabel(0, GlobalHelper::FormatSeconds(float(std::max(slot.GetTemporarySecondsLeft(), 0))));
    }
}

namespace {

// What the card has of what the next level asks for; nothing asked for: it is at its last level.
struct Progress {
    int xp = 0, needed = 0;
    // 30 of 40 gives 0.75, and more than is needed stays at 1. Checking for 0 first avoids a
    // division by zero and shows a full bar at the last level.
    float Part() const { return needed > 0 ? Clamp(float(xp) / float(needed), 0, 1) : 1; }
};
Progress ProgressOf(const OwnedPerk& perk) {
    const auto* level = PerkLevelsContentData::Get(perk.GetLevel());
    // A missing row and a levelUpXP below 0 both become 0, which the callers read as the last
    // level.
    return {perk.xp, level ? std::max(level->levelUpXP, 0) : 0};
}

}

void ShowPerkCard(const Object& card, const OwnedPerk& perk, int secondsLeft) {
    // The perk must have content, since the pointer is dereferenced without a check.
    const PerkContentData& content = *GetPerkContent(perk.category, perk.id);
    const Quality quality = GetPerkQuality(content);
    ShowThingCard(card, GetPerkPicture(content), quality, content.GetNameData(), content.GetDescriptionData());
    const bool runsOut = perk.category == PerkCategory::Temporary;
    card.FindChild("Level")->Get<StringLabelTMP>()->RefreshWithParams("other_level", {content.levelId});
    card.FindChild("Bar")->SetActive(!runsOut);
    card.FindChild("Count")->SetActive(!runsOut);
    card.FindChild("Time")->SetActive(runsOut);
    if (const auto* temporary = runsOut ? TemporaryPerkContentData::Get(perk.id) : nullptr) {
        // With no seconds left, which is also the default, the card tells how long the perk lasts
        // in full instead of a remaining time.
        const bool isRunning = secondsLeft > 0;
        card.FindChild("Time/Title")
            ->Get<StringLabelTMP>()
            ->RefreshWithId(isRunning ? "freelance_time_left" : "duration_id");
        // Leaves early, because the bar and the count filled in below are hidden for a temporary
        // perk.
        return card.FindChild("Time/Left")
            ->Get<StringLabelTMP>()
            ->RefreshText(isRunning ? GlobalHelper::FormatSeconds(float(secondsLeft))
                                    : GlobalHelper::FormatLength(temporary->TemporaryDuration));
    }
    const Progress progress = ProgressOf(perk);
    const Ref<Image> bar = card.FindChild("Bar/Value")->Get<Image>();
    bar->SetColour(QualityColour(quality));
    bar->SetFill(progress.Part());
    // The numbers are not capped as the bar is: 50 xp of 40 reads "50/40" beside a full bar.
    card.FindChild("Count")->Get<StringLabelTMP>()->RefreshText(
        progress.needed > 0 ? std::to_string(progress.xp) + "/" + std::to_string(progress.needed)
                            : StringManager::Get("maxed_id"));
}

void ShowPerkCell(GenericListItem& cell, const OwnedPerk& perk) {
    // Positions in the cell's lists of labels and images. They must follow the order in which the
    // cell holds them, or texts and colours land in the wrong place.
    enum { Level, Time, AmountText };
    enum { Icon, Ground, Rim, Pips, Value, Amount };
    const PerkContentData& content = *GetPerkContent(perk.category, perk.id);
    const Quality quality = GetPerkQuality(content);
    const auto* temporary = perk.category == PerkCategory::Temporary ? TemporaryPerkContentData::Get(perk.id) : nullptr;
    ShowThingPicture(cell.Owner(), GetPerkPicture(content), quality);
    cell.SetLabel(Level, StringManager::GetData("other_level", {content.levelId}));
    // The empty text clears a time left over from another perk shown in the same cell.
    cell.SetLabel(Time, temporary ? GlobalHelper::FormatTime(float(temporary->TemporaryDuration)) : "");
    cell.labels[Level]->Owner().Get<Rectangle>()->Shift({0, temporary ? -5.f : 0});
    cell.SetLabel(AmountText, perk.amount);
    cell.images[Pips]->Owner().SetActive(!temporary);  // the time stands there
    cell.images[Amount]->Owner().SetActive(temporary);
    cell.Owner().FindChild("Progress")->SetActive(!temporary);
    cell.SetImageColor(Value, QualityColour(quality));
    cell.images[Value]->SetFill(ProgressOf(perk).Part());
}

}
