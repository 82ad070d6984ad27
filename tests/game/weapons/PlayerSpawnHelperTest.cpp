#include "game/weapons/PlayerSpawnHelper.h"
#include "WholeEngine.h"
#include "game/weapons/PlayerMove.h"

using namespace tests;
using namespace game;

// A hunt's number of a place tells its hour, too; but a map may have more places than fit before the next hour.
TEST_F(WholeEngine, APlaceIsFoundByItsNumberElseByThatOfTheFirstHour) {
    for (const int index : {2, 12}) NewObject("Place")->Add<PlayerMove>()->Index = index;
    for (const auto& [asked, found] : {std::pair(2, 2), {12, 12}, {32, 2}})
        EXPECT_EQ(PlayerSpawnHelper::FindPlace(asked)->Index, found) << asked;
}
