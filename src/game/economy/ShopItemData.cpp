/*
 * Turns a line of the shop's table into a typed row, and answers what the raw columns don't tell
 * by themselves: which item pays, and a crate's price and sprite, which come from its lootbox.
 */
#include "game/economy/ShopItemData.h"

#include "game/economy/LootboxData.h"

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
}

int ShopItemData::GetCostItemID() const {
    // A currency cell that doesn't parse as a number gives -1, which ShopItems::GetDeal takes as
    // having no price.
    int item = -1;
    return ParseCell(currency, item) ? item : -1;
}

float ShopItemData::GetCost() const {
    if (type != ShopItemTypes::Crates) return shopItemCost;
    // A crate of another type than 0 has no lootbox to ask here, so it costs 0.
    const LootboxData* box = crateType == 0 ? LootboxData::Get(shopItemPurchaseItemID) : nullptr;
    return box ? float(box->cost) : 0;
}

int ShopItemData::GetLootboxSpriteId() const {
    const LootboxData* box =
        crateType == 0 ? LootboxData::Get(shopItemPurchaseItemID) : Freebox::Get(shopItemPurchaseItemID);
    return box ? box->lootboxSpriteId : 0;
}

}
