/*
 * Loads three store rows of one item and checks that they join into one record whose variants keep
 * the order of the rows.
 */
#include "game/content/IAPData.h"

#include "EngineTest.h"

namespace tests {

using namespace game;

class IAPDataTest : public EngineTest {};

TEST_F(IAPDataTest, AVariantWithoutANameInTheStoreKeepsItsPlace) {
    Dictionary<std::string, IAPData> iaps;
    IAPData::Load(TSVData::GetDataFromTSVText("shop_item_id\tshop_item_id_var\tbundle\tconsumable\n"
                                              "gold\tdefault\thunt.gold\t1\ngold\tv1\t\t\ngold\tv2\thunt.gold.v2\t2\n",
                                              0, 1),
                  iaps);
    const IAPData* gold = iaps.Find("gold");
    ASSERT_TRUE(gold && gold->skuVariants.size() == 3);
    // The id is made of both cells, gold and v1, and doesn't depend on the empty store name.
    EXPECT_EQ(gold->skuVariants[1].varId, "gold_v1");
    EXPECT_EQ(gold->skuVariants[2].sku, "hunt.gold.v2");
    EXPECT_FALSE(gold->consumable) << "the last row that tells it counts, and only a 1 says so";
}

}
