/*
 * Checks how text with tabs becomes a table, and how its cells are then read into typed fields by
 * column name. Rows come from markers and line positions, and a cell that does not fit leaves its
 * field alone. The expected faults are compared too, so a bad cell must be reported and a good one
 * must not.
 */
#include "game/content/TSVData.h"

#include "EngineTest.h"

namespace tests {

using namespace game;

enum class Metal { Iron = 2, Gold = 5 };
ENUM_NAMES(Metal, Iron, Gold)

class TSVDataTest : public EngineTest {};

// The first line has eight cells and so cuts off the ninth column, beyond. Of the two price
// columns the first counts, giving 1.5 and not 9, and the empty part in 4;;5 is dropped.
TEST_F(TSVDataTest, CellsAreReadByColumnNameIntoTheirFields) {
    const TSVData table = TSVData::GetDataFromTSVText("what this is\t\t\t\t\t\t\t\r\n"
                                                      "id\tprice\tprice\t#IGNORE\tmetal\tat\tparts\tlost\tbeyond\r\n"
                                                      " 7 \t1.5\t9\t9\tGold\t1;2;3\t4;;5\tone\\ntwo\tx\r\n");
    ASSERT_EQ(table.Count(), 1);
    int id = 0, beyond = 3, nothing = 4;
    float price = 0;
    Metal metal{}, byNumber{};
    Vec3 at;
    std::vector<int> parts;
    std::string text;
    table[0].Read({{"id", id}, {"price", price}, {"metal", metal}, {"at", at}, {"parts", parts}, {"lost", text}});
    table[0].Read({{"beyond", beyond}, {"#IGNORE", nothing}});
    EXPECT_EQ(id, 7);
    EXPECT_EQ(price, 1.5f);
    EXPECT_EQ(metal, Metal::Gold);
    EXPECT_EQ(at.z, 3);
    EXPECT_EQ(parts, (std::vector{4, 5}));
    EXPECT_EQ(text, "one\ntwo");
    EXPECT_EQ(beyond, 3) << "line 0 sets the width";
    EXPECT_EQ(nothing, 4);
    EXPECT_TRUE(ParseCell("2", byNumber) && byNumber == Metal::Iron);
    EXPECT_FALSE(ParseCell("3", byNumber));
    EXPECT_TRUE(Faults().empty());
}

TEST_F(TSVDataTest, MarkersAndShortLines) {
    const TSVData table =
        TSVData::GetDataFromTSVText("a\tb\nunread\n1\t2\n#IGNORE\t3\n4\n\n5\t6\n#EOF\t\n7\t8\n", 0, 2);
    std::string all;
    for (const TSVRow& row : table)
        all += std::string(row.GetText("a")) + "," + std::string(row.GetText("b")) + (row.IsEmpty() ? "-" : "") + " ";
    EXPECT_EQ(all, "1,2 4, ,- 5,6 ");
    EXPECT_FALSE(table.isWhole);
    EXPECT_TRUE(TSVData::GetDataFromTSVText("a\tb\n#IGNORE\n1\t2\n#EOF", 0, 1).isWhole);
    EXPECT_EQ(TSVData::GetDataFromTSVText("").Count(), 0);
    EXPECT_EQ(TSVData::GetDataFromTSVText("a\tb", 0, 2).Count(), 0);
}

// In this dialect a backslash and n stay as typed, and the #IGNORE column can be read. Names are
// trimmed, and the blank and the repeated one are dropped.
TEST_F(TSVDataTest, ASheetIsReadAsItsAuthorTypedIt) {
    const TSVData table =
        TSVData::GetDataFromTSVText(" id \t#IGNORE\t\tid\n7\ta\\nb\t8\t9\n", 0, 1, "sheet", TSVData::Dialect::Sheet);
    EXPECT_EQ(table.Keys(), (std::vector<std::string>{"id", "#IGNORE"}));
    EXPECT_EQ(table[0].GetText("#IGNORE"), "a\\nb");
}

TEST_F(TSVDataTest, AFaultyCellKeepsTheFieldAndNamesItsPlace) {
    const TSVData table =
        TSVData::GetDataFromTSVText("\t\t\t\t\na\tb\tc\td\te\n1x\t1,5\tyes\t1;2\t99999\n", 1, 2, "Raw/guns");
    int a = 7;
    float b = 7;
    bool c = true;
    Vec3 d(7, 7, 7);
    short e = 7;
    table[0].Read({{"a", a}, {"b", b}, {"c", c}, {"d", d}, {"e", e}});
    EXPECT_TRUE(a == 7 && b == 7 && c && d.x == 7 && e == 7);
    ASSERT_EQ(Faults().size(), 5u);
    EXPECT_EQ(Faults()[0], "Raw/guns, line 3, column 'a': '1x' does not fit");
}

TEST_F(TSVDataTest, WhatIsNoNumberLeavesTheNumberAsItWas) {  // the league's settings are read without a table
    float seconds = 180;
    // Text that only begins with a number is refused as a whole, and so is 1e99, which is beyond
    // the range of a float.
    for (const char* text : {"3 min", "1,5", "inf", "nan", "1e99", ""}) {
        EXPECT_FALSE(ParseCell(text, seconds)) << text;
        EXPECT_EQ(seconds, 180) << text;
    }
}

}
