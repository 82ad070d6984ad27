#include "game/content/RewardedItem.h"

#include "game/armory/AddonLook.h"
#include "game/character/PerkLook.h"
#include "game/content/AddonContentData.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/content/ShopItemData.h"
#include "game/content/StringManager.h"
#include "game/content/TSVData.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/ItemLook.h"

namespace game {

namespace {

const PerkContentData* GetPerk(const RewardedItem& reward) {
    switch (reward.type) {
    case RewardType::PermanentPerk: return PermanentPerkContentData::Get(reward.rewardId);
    case RewardType::Perk:
    case RewardType::TemporaryPerk: return TemporaryPerkContentData::Get(reward.rewardId);
    default: return nullptr;
    }
}

const AddonContentData* GetAddon(const RewardedItem& reward) {
    return reward.type == RewardType::Mod ? AddonContentData::Get(reward.rewardId) : nullptr;
}

}

ClaimRewardedItem RewardedItem::ClaimReward() const {
    ClaimRewardedItem claimed(*this);
    const int copies = std::max(amount, 1);
    switch (type) {
    case RewardType::Item: PlayerData::AddItem(rewardId, amount); break;
    case RewardType::PermanentPerk:
        for (int i = 0; i < copies; ++i) PlayerData::AddPermamentPerk(rewardId);
        break;
    case RewardType::TemporaryPerk: PlayerData::AddTemporaryPerk(rewardId, copies); break;
    case RewardType::Mod: PlayerData::AddAddon(rewardId, copies); break;
    case RewardType::Perk: break;  // only shown: which card it is was never drawn
    }
    PlayerPrefsController::ForceSavePrefs();
    return claimed;
}

void RewardedItem::ClaimWithoutAnim() const {
    if (type != RewardType::Item) return void(ClaimReward());
    PlayerData::AddRewardWithoutAnim(rewardId, amount);
    PlayerPrefsController::ForceSavePrefs();
}

void RewardedItem::ClaimForVideo() const {
    ClaimReward();
    CountForVideo();
}

void RewardedItem::CountForVideo() const {
    PrefsContainer& prefs = PlayerData::Prefs();
    const auto count = [this](int& byVideos, int& others) {
        byVideos = GlobalHelper::Sum(byVideos, amount);
        others = GlobalHelper::Sum(others, -amount);
    };
    if (type != RewardType::Item) return;
    if (rewardId == Constants::GOLD_ID) count(prefs.softEarnedOnlyAds, prefs.softEarnedNoAds);
    if (rewardId == Constants::DIAMOND_ID) count(prefs.hardEarnedOnlyAds, prefs.hardEarnedNoAds);
}

bool RewardedItem::IsCrate() const { return type == RewardType::Item && Constants::GetLootboxOfItem(rewardId) != 0; }

StringData RewardedItem::GetName() const {
    if (type == RewardType::Item) return GlobalHelper::GetItemNameData(rewardId, amount);
    if (const AddonContentData* addon = GetAddon(*this)) return addon->GetAddonName();
    if (const PerkContentData* perk = GetPerk(*this)) return perk->GetNameData();
    return {};
}

std::string RewardedItem::GetText() const {
    return type == RewardType::Item
               ? StringManager::GetSpriteFormat(rewardId) + " " + GlobalHelper::ToStringCurrency(amount)
               : GetName().text;
}

std::string RewardedItem::GetGain() const {
    return "+" + (type == RewardType::Item
                      ? GlobalHelper::ToStringCurrency(amount) + StringManager::GetSpriteFormat(rewardId)
                      : GetName().text);
}

std::string RewardedItem::GetPicture() const {
    if (type == RewardType::Item) {  // three stones are no hatful
        const ShopItemData* pack = ShopItemData::FindPack(rewardId, amount);
        const Resource<Sprite> picture = pack ? pack->GetPicture() : nullptr;
        return (picture ? picture : ItemPicture(rewardId)).Name();
    }
    if (const AddonContentData* addon = GetAddon(*this)) return GetAddonLook(*addon).picture;
    const PerkContentData* perk = GetPerk(*this);
    return perk ? GetPerkLook(*perk).picture : "icons/perk";
}

Quality RewardedItem::GetQuality() const {
    if (const AddonContentData* addon = GetAddon(*this)) return addon->quality;
    const PerkContentData* perk = GetPerk(*this);
    return perk ? GetPerkQuality(perk->cat, perk->levelId) : Quality::All;
}

int RewardedItem::GetTypeInt() const {
    if (type == RewardType::Item) return rewardId;
    if (const AddonContentData* addon = GetAddon(*this)) return int(addon->addonType);
    const PerkContentData* perk = type == RewardType::Perk ? nullptr : GetPerk(*this);
    return perk ? int(perk->type) : 0;
}

int RewardedItem::GetLevelInt() const {
    if (const AddonContentData* addon = GetAddon(*this)) return int(addon->quality);
    const PerkContentData* perk = type == RewardType::Perk ? nullptr : GetPerk(*this);
    return perk ? perk->levelId : rewardId;
}

std::optional<RewardedItem> RewardedItem::Create(const std::string& key, const std::string& value) {
    constexpr std::string_view prefix = "item_";
    RewardedItem reward;
    const bool isItem = key.starts_with(prefix) && ParseCell(key.substr(prefix.size()), reward.rewardId) &&
                        ParseCell(value, reward.amount);
    return isItem ? std::optional(reward) : std::nullopt;
}

std::vector<RewardedItem> GetRewardsFromDict(const RewardTexts& pairs) {
    std::vector<RewardedItem> rewards;
    for (const auto& [key, amount] : pairs)
        if (const auto reward = RewardedItem::Create(key, amount)) rewards.push_back(*reward);
    return rewards;
}

ClaimRewardedItem::ClaimRewardedItem(const RewardedItem& reward) : RewardedItem(reward) {
    if (type != RewardType::PermanentPerk) return;
    const OwnedPerk* owned =
        PlayerData::Prefs().itemsBackPack.FindPerk(PerkCategory::Permanent, PerkTypes(GetTypeInt()));
    if (!owned) return;
    const PerkLevelsContentData* level = PerkLevelsContentData::Get(GetLevelInt());
    duplicateInfo = {owned->xp, owned->GetLevel(), level ? level->mergeXP * std::max(amount, 1) : 0};
}

void ClaimRewardedItem::Merge(const ClaimRewardedItem& other) {
    if (!duplicateInfo) duplicateInfo = other.duplicateInfo;
    else if (other.duplicateInfo) duplicateInfo->xpGained += other.duplicateInfo->xpGained;
}

}
