/*
 * Answers what a reward is called, looks like and is worth, whatever its type. GetPerk and
 * GetAddon check the type before they look up rewardId, and return null for other types; the
 * remaining methods try them in turn and fall back when both are null. Create and
 * GetRewardsFromDict build item rewards from texts.
 */
#include "game/content/RewardedItem.h"

#include "game/content/AddonContentData.h"
#include "game/content/ItemNames.h"
#include "game/content/PerkContentData.h"
#include "game/content/StringManager.h"
#include "game/content/TSVData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"

namespace game {

// The same rewardId means a different row in each table, so the type must choose the table. Perk,
// a card not yet drawn, has no row and gives null.
const PerkContentData* RewardedItem::GetPerk() const {
    switch (type) {
    case RewardType::PermanentPerk: return PermanentPerkContentData::Get(rewardId);
    case RewardType::TemporaryPerk: return TemporaryPerkContentData::Get(rewardId);
    default: return nullptr;
    }
}

const AddonContentData* RewardedItem::GetAddon() const {
    return type == RewardType::Mod ? AddonContentData::Get(rewardId) : nullptr;
}

bool RewardedItem::IsCrate() const { return type == RewardType::Item && Constants::GetLootboxOfItem(rewardId) != 0; }

StringData RewardedItem::GetName() const {
    if (type == RewardType::Item) return GetItemNameData(rewardId, amount);
    if (const AddonContentData* addon = GetAddon()) return addon->GetAddonName();
    if (const PerkContentData* perk = GetPerk()) return perk->GetNameData();
    return {};
}

// Addons and perks show no amount, and one whose row is not found gives the text of an empty
// StringData.
std::string RewardedItem::GetText() const {
    return type == RewardType::Item ? ToStringCurrency(amount) + StringManager::GetSpriteFormat(rewardId)
                                    : GetName().text;
}

std::string RewardedItem::GetGain() const { return "+" + GetText(); }

Quality RewardedItem::GetQuality() const {
    if (const AddonContentData* addon = GetAddon()) return addon->quality;
    const PerkContentData* perk = GetPerk();
    return perk ? GetPerkQuality(perk->cat, perk->levelId) : Quality::All;
}

// An id of -1 is handed back before any lookup. For permanent perk row 20, of type 2 and level 5,
// this gives 2 and GetLevelInt gives 5. A row that is not found gives 0 here, but rewardId there.
int RewardedItem::GetTypeInt() const {
    if (type == RewardType::Item || rewardId == -1) return rewardId;
    if (const AddonContentData* addon = GetAddon()) return int(addon->addonType);
    const PerkContentData* perk = GetPerk();
    return perk ? int(perk->type) : 0;
}

int RewardedItem::GetLevelInt() const {
    if (const AddonContentData* addon = GetAddon()) return int(addon->quality);
    const PerkContentData* perk = GetPerk();
    return perk ? perk->levelId : rewardId;
}

// Both numbers must parse, or the half-filled reward is dropped. The type keeps its initial value,
// Item, so perks and addons cannot come from here.
std::optional<RewardedItem> RewardedItem::Create(const std::string& key, const std::string& value) {
    constexpr std::string_view prefix = "item_";
    RewardedItem reward;
    const bool isItem = key.starts_with(prefix) && ParseCell(key.substr(prefix.size()), reward.rewardId) &&
                        ParseCell(value, reward.amount);
    return isItem ? std::optional(reward) : std::nullopt;
}

std::vector<RewardedItem> GetRewardsFromDict(const RewardTexts& pairs) {
    std::vector<RewardedItem> rewards;
    // Entries that are no items are skipped silently, so the result may be shorter than the input.
    for (const auto& [key, amount] : pairs)
        if (const auto reward = RewardedItem::Create(key, amount)) rewards.push_back(*reward);
    return rewards;
}

}
