/*
 * Loads the shipped content with GameDataHolder::Init and expects that this reports no fault at
 * all.
 */
#include "game/content/GameDataHolder.h"

#include "EngineTest.h"

namespace tests {

using namespace game;

struct ShippedContentTest : EngineTest {
    ShippedContentTest() : EngineTest({"assets", "build/assets"}) {}
};

TEST_F(ShippedContentTest, LoadsWithoutAFault) {
    GameDataHolder::Init();
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

}
