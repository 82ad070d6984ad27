// A row of the shop. economy/ShopItems.h tells what it holds for the player.
#pragma once

#include "game/content/ShopItemTypes.h"
#include "game/content/TSVData.h"

namespace game {

struct ShopItemData {
    int id = 0;  // boosts: their picture, if any, and text have this number - 1
    ShopItemTypes type = ShopItemTypes::Boosts;
    int order = 0;  // its place within its group, from 0
    std::string nameTextID;
    int marketingLabelID = 0;                     // text "shopMarketingText_…"; 0: none
    int shopItemPurchaseItemID = 0;               // the item that it gives, or the lootbox
    int crateType = 0;                            // of crates; 0: a lootbox, else a free box
    std::vector<int> shopItemPurchaseItemAmount;  // one, or one for each tier, as the gold for a video
    std::string currency;                         // "$", "Watch Movie" or the item that it costs
    float shopItemCost = 0;
    bool noAds = false;
    std::string iapID;  // the product, for "$"

    void LoadData(const TSVRow& row);

    bool IsMostPopular() const { return marketingLabelID == 1; }
    bool IsForMoney() const { return currency == "$"; }
    bool IsForVideo() const { return currency == "Watch Movie"; }
    int GetCostItemID() const;             // -1: it costs no item
    std::string GetDescriptionID() const;  // the text that tells what a boost does
    bool IsFreebox() const { return type == ShopItemTypes::Crates && crateType != 0; }
    bool IsInLesson() const;       // a new player is led to it: the energy that is a gift, the first crate
    std::string GetEvent() const;  // reported when it is bought for an item; empty: nothing is
};

}
