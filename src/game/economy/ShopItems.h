// What the rows of the shop hold for this player: how much he gets, what he pays, and whether he can have it.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/RewardedItem.h"
#include "game/economy/Deal.h"

namespace game {

struct LootboxData;
struct ShopItemData;

struct ShopItems {
    static RewardedItem GetReward(const ShopItemData& row);         // as its card shows it; the gold for a video grows
    static float GetCost(const ShopItemData& row);                  // a lootbox tells its own
    static Deal GetDeal(const ShopItemData& row);                   // for an item
    static bool WouldBeLost(const ShopItemData& row);               // true for energy that is full
    static const LootboxData* GetLootbox(const ShopItemData& row);  // of a crate
    static Resource<Sprite> GetPicture(const ShopItemData& row);    // none: the row looks like the item that it gives

    // The largest pack of this item that holds no more than so many, or the smallest one.
    static const ShopItemData* FindPack(int itemID, int amount);
    // The smallest pack that brings what the player lacks for this price, with some left over; the first when none
    // does. For gold and diamonds.
    static const ShopItemData* GetBestPurchase(int itemID, int price);
};

}
