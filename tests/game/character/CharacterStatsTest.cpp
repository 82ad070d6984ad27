// What the character's slots do in play, and how it travels to other players.

#include "game/character/CharacterStats.h"
#include "game/content/PatternContent.h"
#include "game/content/PerkContentData.h"
#include "game/foundation/ObjectStream.h"
#include "game/player/PlayerTest.h"

namespace tests {

class CharacterStatsTest : public PlayerTest {
protected:
    // Writes a permanent perk straight into the preferences. Calculate works from these, so a test
    // fills its slots first and asks for the stats afterwards.
    static void Slot(int slotNo, int permanentPerk, bool isUnlocked = true) {
        PerkSlotPrefs& slot = Prefs().characterPrefs.GetPerkSlotPrefs(slotNo);
        slot.Unlocked = isUnlocked;
        slot.category = PerkCategory::Permanent;
        slot.perkId = permanentPerk;
    }
};

TEST_F(CharacterStatsTest, SlotsAddUpAndLockedOnesDoNotCount) {
    // Permanent perks are numbered in runs of 15 levels: 31 and 32 are the first two levels of one
    // type, and 90 closes another.
    const int gold = 31, goldNext = 32, reload = 75 + 15;  // the last level of its type
    Slot(0, gold);
    Slot(1, goldNext);
    Slot(2, reload);
    // Perk 1 sits behind a lock, which is why survivalPointsBonus has to stay 0 below.
    Slot(3, 1, false);
    Prefs().characterPrefs.GetCamoSlotPrefs(0).Put(1, 100);
    const CharacterStats& stats = CharacterStats::Calculate();
    EXPECT_FLOAT_EQ(stats.perkStats.earnedGold, PermanentPerkContentData::Get(gold)->passiveEffect +
                                                    PermanentPerkContentData::Get(goldNext)->passiveEffect);
    EXPECT_EQ(stats.perkStats.survivalPointsBonus, 0);
    EXPECT_GT(stats.eqRating, 0);
    EXPECT_GT(stats.GetCamouflageDamageMod() * stats.GetCamouflageFirerateMod(), 1);

    // A trigger leaves the note "3>-1", made of the two arguments given to ProcInstantReload, so
    // the notes can be held against the number of successes.
    global<CharacterStats::Events>().onPerkTriggered.Add(nullptr,
                                                         [](int owner, int target, std::shared_ptr<RPCPerkStats> perk) {
                                                             EXPECT_EQ(perk->type, PerkTypes::FastHands);
                                                             Note(std::to_string(owner) + ">" + std::to_string(target));
                                                         });
    int fired = 0;
    for (int i = 0; i < 1000; ++i) fired += stats.ProcInstantReload(3, -1);
    // 1000 rolls divided by 10 give a percentage. The 6 points of play absorb the luck of the
    // draw.
    EXPECT_NEAR(fired / 10.0, PermanentPerkContentData::Get(reload)->procChance, 6);
    // A note has 4 characters and one more parts it from the next, so n triggers make 5n - 1: 600
    // of them give 2999. With no trigger at all the unsigned result would wrap round and the check
    // would fail.
    EXPECT_EQ(TakeNotes().size(), std::size_t(fired) * 5 - 1);
    EXPECT_FALSE(stats.ProcMultiShot(3, -1)) << "no such perk";
}

TEST_F(CharacterStatsTest, OnlyWholeStreamsOfTheRightKindAreRead) {
    CharacterStats stats;
    stats.eqRating = 740;
    stats.perkStats.earnedGold = 12.5f;
    for (const auto& [type, effect] : {std::pair(PerkTypes::Hemorrage, 30.f), {PerkTypes::FreezingShot, 20.f}}) {
        PerkContentData perk;
        perk.type = type;
        // Certain to fire, so TryTriggerActivePerks below yields both perks and the one at index 1
        // can be named.
        perk.procChance = 100;
        perk.procEffect = effect;
        perk.procDuration = 3;
        stats.AddPerk(perk);
    }
    const std::string bytes = ObjectStream::Serialize(stats);
    const auto received = ObjectStream::Deserialize<CharacterStats>(bytes);
    ASSERT_TRUE(received);
    EXPECT_EQ(received->eqRating, 740);
    EXPECT_EQ(received->perkStats.earnedGold, 12.5f);
    EXPECT_EQ(received->perkStats.freezingShot.contentData->procDuration, 3);
    EXPECT_FALSE(received->perkStats.multiShot.available);
    EXPECT_TRUE(ObjectStream::Deserialize<CharacterStats>(bytes + std::string(9, 0))) << "what follows is ignored";

    RPCPerkStatsList fired;
    received->TryTriggerActivePerks(fired, 1, 2);
    const std::string list = ObjectStream::Serialize(fired);
    // \x1a is 26, the length of the type name behind it. The literal is split because a C directly
    // after the escape would be read as one more hex digit.
    EXPECT_EQ(list.find("\x1a"
                        "Character.RPCPerkStatsList"),
              34)
        << "the form is agreed between the players";
    EXPECT_EQ(ObjectStream::Deserialize<RPCPerkStatsList>(list)->perks.at(1).effect, 20);
    EXPECT_FALSE(ObjectStream::Deserialize<RPCPerkStatsList>(bytes));
    EXPECT_FALSE(ObjectStream::Deserialize<CharacterStats>(""));

    // Each cut is refused, from no bytes at all up to a single one missing.
    for (std::size_t i = 0; i < list.size(); ++i) {
        EXPECT_FALSE(ObjectStream::Deserialize<RPCPerkStatsList>(list.substr(0, i)));
        for (const char byte : {'\0', '\x7f', '\xff'}) {  // no fault, no endless list, whatever stands there
            std::string changed = list;
            changed[i] = byte;
            const auto read = ObjectStream::Deserialize<RPCPerkStatsList>(changed);
            // A changed byte may land in a value and leave the list readable, or may have stood
            // there already. So a refusal and two perks are both right, while another count would
            // mean that a damaged length was believed.
            EXPECT_TRUE(!read || read->perks.size() == 2);
        }
    }
}

}
