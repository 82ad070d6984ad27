#include "game/content/ShopItemData.h"

#include "game/content/LootboxData.h"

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
              {"iap_id", iapID},
              {"event", event},
              {"lesson", isInLesson}});
    if (type == ShopItemTypes::Boosts) {  // their description stands where others have these signs
        marketingLabelID = 0;
        noAds = false;
    }
    if (type == ShopItemTypes::Crates && !IsFreebox() && !LootboxData::Get(shopItemPurchaseItemID))
        row.Report("iap_item_id", "there is no such lootbox");
    if (type != ShopItemTypes::Crates && GetCostItemID() >= 0 && shopItemCost <= 0)
        row.Report("cost_quant", "is missing, so nobody can buy this");
}

int ShopItemData::GetCostItemID() const {
    int item = -1;
    return ParseCell(currency, item) ? item : -1;
}

std::string ShopItemData::GetDescriptionID() const { return "shopDescriptionText_" + std::to_string(id - 1); }

}
