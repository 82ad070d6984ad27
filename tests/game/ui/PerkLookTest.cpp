/*
 * Checks how GetPerkLook turns a perk's kind, type and level into the names of a slot's ground,
 * picture and frame. Each row of the table puts the wanted names beside their input, and one loop
 * compares the three results.
 */
#include "game/ui/PerkLook.h"

#include <gtest/gtest.h>

using namespace game;

// The digit after the dash is the band of the level, and its borders differ by kind: permanent 14
// still gives 2 and 15 gives 3, while temporary is at 1 from level 3 and at 3 by level 6.
TEST(PerkLook, IsOfItsKindAndOfTheBandOfItsLevel) {
    const struct {
        PerkCategory category;
        PerkTypes type;
        int level;
        const char *ground, *picture, *frame;
    } cases[] = {
        {PerkCategory::Permanent, PerkTypes::RankedPerk, 5, "slots/permanent-0", "perks/1-0", "slots/permanent"},
        {PerkCategory::Permanent, PerkTypes::FastHands, 7, "slots/permanent-1", "perks/6-1", "slots/permanent"},
        {PerkCategory::Permanent, PerkTypes::BullsEye, 14, "slots/permanent-2", "perks/12-2", "slots/permanent"},
        {PerkCategory::Permanent, PerkTypes::BullsEye, 15, "slots/permanent-3", "perks/12-3", "slots/permanent"},
        {PerkCategory::Temporary, PerkTypes::WakeUp, 2, "slots/temporary-0", "perks/4-0", "slots/temporary"},
        {PerkCategory::Temporary, PerkTypes::WakeUp, 3, "slots/temporary-1", "perks/4-1", "slots/temporary"},
        {PerkCategory::Temporary, PerkTypes::WakeUp, 6, "slots/temporary-3", "perks/4-3", "slots/temporary"},
        {PerkCategory::Any, PerkTypes::WakeUp, 4, "slots/any-2", "", "slots/any"},
        {PerkCategory::Any, PerkTypes::None, 9, "slots/any-0", "", ""},
    };
    for (const auto& [category, type, level, ground, picture, frame] : cases) {
        const ThingLook look = GetPerkLook(category, type, level);
        EXPECT_EQ(look.ground, ground);
        EXPECT_EQ(look.picture, picture);
        EXPECT_EQ(look.frame, frame);
    }
}
