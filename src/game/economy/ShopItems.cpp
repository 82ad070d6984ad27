/*
 * Works out what a row of the shop means for the current player, from the content tables and his
 * saved state. GetReward sets the amount by his tier, and the deal and both searches for a pack
 * build on it, so they agree with one another. Crates go another way: GetLootbox finds the box
 * that tells their cost and picture.
 */
#include "game/economy/ShopItems.h"

#include "game/content/Catalogue.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/ShopItemData.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"

namespace game {

RewardedItem ShopItems::GetReward(const ShopItemData& row) {
    const auto& amounts = row.shopItemPurchaseItemAmount;
    if (amounts.empty()) return {RewardType::Item, row.shopItemPurchaseItemID};
    // Tier 1 and anything below take the first amount, a tier past the end takes the last: with
    // amounts 50, 80 and 120, tier 2 gives 80 and tier 9 gives 120.
    const std::size_t entry = std::size_t(std::max(PlayerData::Prefs().latestTier, 1) - 1);
    return {RewardType::Item, row.shopItemPurchaseItemID, amounts[std::min(entry, amounts.size() - 1)]};
}

float ShopItems::GetCost(const ShopItemData& row) {
    const LootboxData* crate = GetLootbox(row);
    return crate ? float(crate->cost) : row.shopItemCost;
}

Deal ShopItems::GetDeal(const ShopItemData& row) {
    // The price is worked out whenever this is called, so it follows what the player owns by then,
    // while the reward is fixed as the deal is made. The row is held by reference and must outlive
    // the deal.
    const auto ask = [&row]() -> std::optional<Price> {
        if (row.GetCostItemID() < 0 || WouldBeLost(row)) return {};
        return Price{row.GetCostItemID(), int(GetCost(row))};
    };
    return {ask, [reward = GetReward(row)] { ClaimReward(reward); }};
}

bool ShopItems::WouldBeLost(const ShopItemData& row) {
    const bool isCrate = row.type == ShopItemTypes::Crates;  // it has a lootbox's number
    const int item = row.shopItemPurchaseItemID;
    return !isCrate && PlayerItems::Get(item) >= PlayerItems::GetMost(item);
}

const LootboxData* ShopItems::GetLootbox(const ShopItemData& row) {
    if (row.IsFreebox()) return FreeboxController::GetFreebox();
    return row.type == ShopItemTypes::Crates ? LootboxData::Get(row.shopItemPurchaseItemID) : nullptr;
}

Resource<Sprite> ShopItems::GetPicture(const ShopItemData& row) {
    if (row.type == ShopItemTypes::Crates) return GetLootbox(row)->GetPicture();
    const bool isGoldForVideo = row.type == ShopItemTypes::Gold && row.IsForVideo();  // it looks like the smallest pack
    const int number = row.type == ShopItemTypes::Boosts ? row.id - 1 : isGoldForVideo ? 0 : row.order;
    return Catalogue<SpriteReferencerSO>("ShopSprites").GetSprite(NameOf(row.type) + "_" + std::to_string(number));
}

const ShopItemData* ShopItems::FindPack(int itemID, int amount) {
    // While the pack in hand is too large, a smaller one wins; after that only a larger one that
    // still fits. For 100, the packs 500, 80, 200, 95 lead from 500 to 80 to 95.
    const auto isNearer = [amount](int size, int than) {
        return than > amount ? size < than : size > than && size <= amount;
    };
    const ShopItemData* found = nullptr;
    for (const auto& [id, row] : global<GameDataHolder>().shopItems) {
        const bool isPack = row.type != ShopItemTypes::Crates && !row.IsForVideo();
        if (!isPack || row.shopItemPurchaseItemID != itemID) continue;
        if (!found || isNearer(GetReward(row).amount, GetReward(*found).amount)) found = &row;
    }
    return found;
}

const ShopItemData* ShopItems::GetBestPurchase(int itemID, int price) {
    if (itemID != Constants::GOLD_ID && itemID != Constants::DIAMOND_ID) return nullptr;
    const ShopItemTypes group = itemID == Constants::GOLD_ID ? ShopItemTypes::Gold : ShopItemTypes::Diamonds;
    // With a price of 300, 120 owned and 20 to be left over, 200 are needed; of packs with 100,
    // 250 and 600 the loop below picks 250.
    const int needed =
        std::max(price - PlayerItems::Get(itemID), 0) + ModificatorsManager::GetInt("RemainingDiamondsAfterIAP");
    const ShopItemData* best = nullptr;
    for (int order = 0; order < GameDataHolder::GetShopItemCount(group); ++order) {
        const ShopItemData* row = GameDataHolder::GetShopItem(group, order);
        const int amount = GetReward(*row).amount;
        if (amount >= needed && (!best || amount < GetReward(*best).amount)) best = row;
    }
    return best ? best : GameDataHolder::GetShopItem(group, 0);
}

}
