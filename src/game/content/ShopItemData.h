// A row of the shop.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/RewardedItem.h"
#include "game/content/ShopItemTypes.h"
#include "game/content/TSVData.h"
#include "game/economy/Deal.h"

namespace game {

struct LootboxData;

struct ShopItemData {
    int id = 0;  // boosts: their icon, text and animation have this number - 1
    ShopItemTypes type = ShopItemTypes::Boosts;
    int order = 0;  // its place within its group, from 0
    std::string nameTextID;
    int marketingLabelID = 0;                     // text "shopMarketingText_…"; 0: none
    int shopItemPurchaseItemID = 0;               // the item that it gives, or the lootbox
    int crateType = 0;                            // of crates; 0: a lootbox, else a free box
    std::vector<int> shopItemPurchaseItemAmount;  // the first is given; the gold for a video has one for each tier
    std::string currency;                         // "$", "Watch Movie" or the item that it costs
    float shopItemCost = 0;
    bool noAds = false;
    std::string iapID;  // the product, for "$"

    void LoadData(const TSVRow& row);

    bool IsForMoney() const { return currency == "$"; }
    bool IsForVideo() const { return currency == "Watch Movie"; }
    int GetCostItemID() const;             // -1: it costs no item
    float GetCost() const;                 // a lootbox tells its own
    RewardedItem GetReward() const;        // as its card shows it; the gold for a video grows with the player's tier
    std::string GetDescriptionID() const;  // the text that tells what a boost does
    int GetLimit() const;                  // of energy: so much can be had
    bool WouldBeLost() const;              // energy that is full
    Deal GetDeal() const;                  // for an item
    bool IsFreebox() const { return type == ShopItemTypes::Crates && crateType != 0; }
    const LootboxData* GetLootbox() const;  // of a crate
    Resource<Sprite> GetPicture() const;    // its own; none: it looks like what it gives

    // The largest pack of this item that holds no more than so many, or the smallest one.
    static const ShopItemData* FindPack(int itemID, int amount);
    // The smallest pack that brings what the player lacks for this price, with some left over; the first when none does.
    // For gold and diamonds.
    static const ShopItemData* GetBestPurchase(int itemID, int price);
};

}
