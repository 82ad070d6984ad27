/*
 * Groups the table's rows into products by shop_item_id, a variant for each row, and finds a
 * variant by the configured version or by its full id.
 */
#include "game/content/IAPData.h"

#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"

#include <algorithm>

namespace game {

void IAPData::Load(const TSVData& table, Dictionary<std::string, IAPData>& iaps) {
    iaps = {};
    for (const TSVRow& row : table) {
        std::string id;
        if (!row.Read("shop_item_id", id) || !row.HasColumn("shop_item_id_var") || !row.HasColumn("bundle")) continue;
        // The first row of an id creates the product and later ones add to it. Their order is the
        // version number: the second row is version 1, so moving rows changes what is sold.
        IAPData& product = iaps[id];
        product.id = id;
        std::string variant, bundle;  // an empty one holds its place, too: versions count them
        row.Read({{"shop_item_id_var", variant}, {"bundle", bundle}});
        product.skuVariants.push_back({id + "_" + variant, bundle});
        if (int consumable = 0; row.Read("consumable", consumable)) product.consumable = consumable == 1;
    }
}

IAPData::SKUVariant IAPData::GetCurrentVariant() const {
    if (skuVariants.empty()) return {};
    const std::size_t index = std::size_t(RemoteConfigHelper::GetIapVersion());
    // A version past the end falls back to the first variant, as would a negative one, which the
    // cast makes huge.
    return skuVariants[index < skuVariants.size() ? index : 0];
}

const IAPData::SKUVariant* IAPData::GetVariant(std::string_view varId) const {
    const auto found = std::ranges::find(skuVariants, varId, &SKUVariant::varId);
    return found == skuVariants.end() ? nullptr : &*found;
}

const IAPData* IAPData::FindIAPByVariant(std::string_view varID) {
    for (const auto& [id, product] : global<GameDataHolder>().iaps)
        if (product.GetVariant(varID)) return &product;
    return nullptr;
}

}
