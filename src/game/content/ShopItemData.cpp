#include "game/content/ShopItemData.h"

#include "game/content/Catalogue.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <limits>

namespace game {

void ShopItemData::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"group", type},
              {"orderID", order},
              {"name_text_id", nameTextID},
              {"label_id", marketingLabelID},
              {"iap_item_id", shopItemPurchaseItemID},
              {"iap_type", crateType},
              {"iap_item_quant", shopItemPurchaseItemAmount},
              {"cost_currency", currency},
              {"cost_quant", shopItemCost},
              {"no_ads", noAds},
              {"iap_id", iapID}});
    if (type == ShopItemTypes::Crates && !IsFreebox() && !GetLootbox())
        row.Report("iap_item_id", "there is no such lootbox");
}

int ShopItemData::GetCostItemID() const {
    int item = -1;
    return ParseCell(currency, item) ? item : -1;
}

float ShopItemData::GetCost() const {
    const LootboxData* crate = GetLootbox();
    return crate ? float(crate->cost) : shopItemCost;
}

RewardedItem ShopItemData::GetReward() const {
    const auto& amounts = shopItemPurchaseItemAmount;
    if (amounts.empty()) return {RewardType::Item, shopItemPurchaseItemID};
    const std::size_t entry = std::size_t(std::max(PlayerData::Prefs().latestTier, 1) - 1);
    return {RewardType::Item, shopItemPurchaseItemID, amounts[std::min(entry, amounts.size() - 1)]};
}

std::string ShopItemData::GetDescriptionID() const { return "shopDescriptionText_" + std::to_string(id - 1); }

int ShopItemData::GetLimit() const {
    switch (shopItemPurchaseItemID) {
    case Constants::ENERGY_ID: return Global::MaximumEnergy();
    case Constants::EXTERMINATION_ENERGY_ID: return Global::MaximumExterminationEnergy();
    default: return std::numeric_limits<int>::max();
    }
}

bool ShopItemData::WouldBeLost() const { return PlayerData::GetItem(shopItemPurchaseItemID) >= GetLimit(); }

Deal ShopItemData::GetDeal() const {
    const auto ask = [this]() -> std::optional<Price> {
        if (GetCostItemID() < 0 || WouldBeLost()) return {};
        return Price{GetCostItemID(), int(GetCost())};
    };
    return {ask, [reward = GetReward()] { reward.ClaimReward(); }};
}

Resource<Sprite> ShopItemData::GetPicture() const {
    if (type == ShopItemTypes::Crates) return GetLootbox()->GetPicture();
    const std::string place = IsForVideo() ? "Video" : std::to_string(order);
    return Catalogue<SpriteReferencerSO>("ShopSprites").GetSprite(NameOf(type) + "_" + place);
}

const ShopItemData* ShopItemData::FindPack(int itemID, int amount) {
    const ShopItemData* found = nullptr;
    for (const auto& [id, row] : global<GameDataHolder>().shopItems) {
        const bool isPack = row.type != ShopItemTypes::Crates && !row.IsForVideo();
        if (!isPack || row.shopItemPurchaseItemID != itemID) continue;
        if (!found || row.GetReward().amount <= amount) found = &row;
    }
    return found;
}

const ShopItemData* ShopItemData::GetBestPurchase(int itemID, int price) {
    if (itemID != Constants::GOLD_ID && itemID != Constants::DIAMOND_ID) return nullptr;
    const ShopItemTypes group = itemID == Constants::GOLD_ID ? ShopItemTypes::Gold : ShopItemTypes::Diamonds;
    const int needed =
        std::max(price - PlayerData::GetItem(itemID), 0) + ModificatorsManager::GetInt("RemainingDiamondsAfterIAP");
    const ShopItemData* best = nullptr;
    for (int order = 0; order < GameDataHolder::GetShopItemCount(group); ++order) {
        const ShopItemData* row = GameDataHolder::GetShopItem(group, order);
        const int amount = row->GetReward().amount;
        if (amount >= needed && (!best || amount < best->GetReward().amount)) best = row;
    }
    return best ? best : GameDataHolder::GetShopItem(group, 0);
}

const LootboxData* ShopItemData::GetLootbox() const {
    if (IsFreebox()) return FreeboxController::GetFreebox();
    return type == ShopItemTypes::Crates ? LootboxData::Get(shopItemPurchaseItemID) : nullptr;
}

}
