// A product of the store. It has a variant for each bundle version that the remote configuration can choose.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/TSVData.h"

namespace game {

struct IAPData {
    struct SKUVariant {
        std::string varId;  // the product's id, "_" and the variant's name
        std::string sku;    // the id in the store
    };

    std::string id;
    bool consumable = false;
    std::vector<SKUVariant> skuVariants;  // the first is the default

    static void Load(const TSVData& table, Dictionary<std::string, IAPData>& iaps);  // a row for each variant

    SKUVariant GetCurrentVariant() const;
    const SKUVariant* GetVariant(std::string_view varId) const;      // none when it has no such
    static const IAPData* FindIAPByVariant(std::string_view varID);  // none when there is no such
};

}
