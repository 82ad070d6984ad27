/*
 * Loads a shop row, checks that it can be bought, and derives its texts and events from its group
 * and order. LoadData reads the group first, because the later checks depend on it. Crates leave
 * early, as they need a lootbox instead of a price.
 */
#include "game/content/ShopItemData.h"

#include "game/content/LootboxData.h"
#include "game/foundation/Constants.h"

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
              {"no_ads", noAds},
              {"iap_id", iapID}});
    if (type == ShopItemTypes::Boosts) {  // their description stands where others have these signs
        marketingLabelID = 0;
        noAds = false;
    }
    if (type == ShopItemTypes::Crates) {  // their lootboxes hold their prices
        // The lookup happens while loading, so lootboxes must be loaded before shop rows. Free
        // boxes are exempt from it.
        if (!IsFreebox() && !LootboxData::Get(shopItemPurchaseItemID))
            row.Report("iap_item_id", "there is no such lootbox");
        return;
    }
    // The price is read for "$" and video rows as well, but only a row that costs an item must
    // have one. Zero counts as a price; a negative number does not.
    const bool hasPrice = row.Read("cost_quant", shopItemCost) && shopItemCost >= 0;
    if (GetCostItemID() < 0 || hasPrice) return;
    row.Report("cost_quant", "is missing, so nobody can buy this");
    currency.clear();
}

int ShopItemData::GetCostItemID() const {
    int item = -1;
    // Only a currency that parses as a number names an item: "3" gives 3, while "$" gives -1.
    return ParseCell(currency, item) ? item : -1;
}

std::string ShopItemData::GetDescriptionID() const { return "shopDescriptionText_" + std::to_string(id - 1); }

bool ShopItemData::IsInLesson() const {
    if (type == ShopItemTypes::Energy) return order == 0;
    const int firstCrate = Constants::GetLootboxOfItem(Constants::RARE_LOOT_BOX);
    return type == ShopItemTypes::Crates && !IsFreebox() && shopItemPurchaseItemID == firstCrate;
}

std::string ShopItemData::GetEvent() const {
    static constexpr std::string_view boosts[] = {"buy_power_recharger", "buy_crystal_bullet", "buy_time_warp"};
    static constexpr std::string_view energies[] = {"buy_energy", "buy_ex_energy"};
    // As an unsigned number a negative order becomes huge, so the one comparison with the size
    // covers both ends. A boost with order 1 reports "buy_crystal_bullet"; an energy with order 2
    // reports nothing.
    const auto place = std::size_t(order);
    if (type == ShopItemTypes::Boosts && place < std::size(boosts)) return std::string(boosts[place]);
    if (type == ShopItemTypes::Energy && place < std::size(energies)) return std::string(energies[place]);
    return "";
}

}
