#include "game/character/PerkLook.h"

#include "engine/canvas/Graphics.h"
#include "game/character/CharacterPrefs.h"
#include "game/character/PerkContentData.h"
#include "game/character/PerkSlotsContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/ThingLook.h"

namespace game {

Quality GetPerkQuality(const PerkContentData& perk) {
    const int level = perk.levelId;
    if (perk.cat == PerkCategory::Temporary) return Quality(std::clamp(level, 2, 5));
    return level >= 15 ? Quality::Legendary : level >= 10 ? Quality::Epic : level >= 6 ? Quality::Rare : Quality::Uncommon;
}

std::string GetPerkPicture(const PerkContentData& perk) { return "icons/perk-" + std::to_string(int(perk.type)); }

void ShowPerkSlots(GenericItemList& slots) {
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    const auto& rows = global<GameDataHolder>().characterPerkSlots;
    slots.RefreshList(rows.Count());
    for (int i = 0; i < slots.Count(); ++i) {
        PerkSlotPrefs& slot = character.GetPerkSlotPrefs(i);
        const int needed = rows.Find(i + 1)->equipmentRatingRequired;
        if (!slot.Unlocked && character.maxEquipmentRating >= needed) {
            slot.Unlocked = true;
            PlayerData::Save();
        }
        GenericListItem& place = slots.Item(i);
        if (!slot.Unlocked) {
            ShowLockedSlot(place, GlobalHelper::ToStringCurrency(needed));
            continue;
        }
        const PerkContentData* perk = slot.IsEmpty() ? nullptr : GetPerkContent(slot.category, slot.perkId);
        if (!perk) ShowEmptySlot(place);
        else ShowFilledSlot(place, GetPerkPicture(*perk), GetPerkQuality(*perk));
        if (perk && slot.category == PerkCategory::Temporary)
            place.SetLabel(0, GlobalHelper::FormatSeconds(float(std::max(slot.GetTemporarySecondsLeft(), 0))));
    }
}

}
