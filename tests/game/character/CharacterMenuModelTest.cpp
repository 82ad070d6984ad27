// The hunter in what he wears.
#include "game/player/PlayerTest.h"

#include "game/character/CharacterEquipmentContent.h"
#include "game/character/CharacterMenuModel.h"
#include "game/content/GameDataHolder.h"

namespace tests {

class CharacterMenuModelTest : public PlayerTest {};

TEST_F(CharacterMenuModelTest, AGarmentWithoutAModelLeavesItsPartOfTheBodyBare) {
    auto& helmets = global<GameDataHolder>().characterEquipment[CharacterEqPart::Head];
    helmets[1].modelName.clear();
    const Ref<Object> hunter = NewObject("Hunter");
    for (const int order : {0, 2}) NewObject(helmets[order].modelName)->SetParent(hunter);
    const auto model = hunter->Add<CharacterMenuModel>();
    for (const auto& [order, worn] : {std::pair(0, "helmet_0 "), {1, ""}, {2, "helmet_2 "}}) {
        model->LoadPart(helmets[order]);
        EXPECT_TRUE(hunter->IsActive()) << order;
        std::string seen;
        for (const Ref<Object>& garment : hunter->Children())
            if (garment->IsActive()) seen += garment->name + " ";
        EXPECT_EQ(seen, worn);
    }
}

}
