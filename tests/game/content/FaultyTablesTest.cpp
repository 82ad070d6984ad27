/*
 * Spoils one cell or line of the game's own tables, starts the game with the result and checks
 * that the menu still works and that the log names the place of the fault. Change writes the
 * altered table into the test's folder, where the next start picks it up, and PressAll then starts
 * the game and clicks its way through the menu. A changed table therefore has no effect until
 * StartAgain has run, and it stays in force until the folder's Raw directory is removed. Three
 * smaller tests cover odd tables that are allowed: offers without a place, badge levels that ask
 * nothing more and rifles without a price.
 */
#include "../player/PlayerTest.h"
#include "engine/program/Areas.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/ShopItemData.h"
#include "game/content/TSVData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/Pane.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerWeapons.h"
#include "game/ui/GenericListItem.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

class FaultyTablesTest : public PlayerTest {
protected:
    // The game's own table with another value in one cell; without one the whole line is missing. Lines count from 1.
    void Change(const std::string& table, int line, std::string_view column, const char* value) const {
        // The whole text is in memory before the output file of the same name is opened and
        // emptied.
        std::istringstream lines(global<Assets>().Read("Raw/" + table + ".txt").value());
        std::filesystem::create_directories(folder / "Raw");
        std::ofstream changed(folder / "Raw" / (table + ".txt"));
        std::vector<std::string_view> columns;
        std::string names, text;
        for (int number = 1; std::getline(lines, text); ++number) {
            if (number == 2) columns = SplitCell(names = text, '\t');
            if (number == line && !value) continue;
            auto cells = SplitCell(text, '\t');
            if (number == line) cells.at(std::size_t(std::ranges::find(columns, column) - columns.begin())) = value;
            for (const std::string_view cell : cells) changed << cell << '\t';
            changed << '\n';
        }
    }

    // Whoever looks into every room of the menu and presses all that is there.
    void PressAll() {
        StartAgain();
        StartAreas(*running);
        PassTutorial();
        // Bought in each case, even in the one whose table has no rifle 2.
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
        EquippedGun::TakeBack();
        global<Scenes>().Load("MenuCanvas");
        Frames(6);
        for (const PaneType type : {PaneType::Stage, PaneType::WeaponUpgrades, PaneType::Shop, PaneType::Character}) {
            MenuControl::Instance()->ShowPane(type);
            Frames(6);
            // Goes through the buttons of all the panes, not just those of the pane shown last.
            for (const Ref<Pane>& pane : MenuControl::Instance()->panes)
                for (const Ref<UIButton>& button : pane->Owner().GetAllBelow<UIButton>()) {
                    // The buttons are gathered before the first click, so the test for an empty
                    // Ref has to come before Owner() is asked for a name.
                    if (!button || button->Owner().name == "Hunt" || button->Owner().name == "Back") continue;
                    button->Click();
                    // Closed after each click, so that popups don't pile up over the buttons still
                    // to come.
                    PopupManager::Instance()->CloseAllPopups();
                }
        }
    }
};

TEST_F(FaultyTablesTest, WhateverAnAuthorWritesTheMenuOpensAndTellsWhere) {
    const struct {
        const char* table;
        int line;
        const char *column, *value, *fault;
    } cases[] = {
        {"guns", 3, "gun_order", "1", "line 4, column 'gun_order': '1' stands here a second time or leaves a gap"},
        {"guns", 3, "gun_id", "999", "line 3, column 'gun_id': must be 1 to 15"},
        {"guns", 3, "", nullptr, "there is no rifle 2"},
        {"guns", 3, "slot_size", "2147483647", "line 3, column 'slot_size': is more than a weapon can have"},
        {"pvpequipment", 23, "eq_order", "9",
         "line 23, column 'eq_order': '9' stands here a second time or leaves a gap"},
        {"pvpequipment", 23, "equipment_type", "", "line 23, column 'equipment_type': is missing"},
        {"pvpequipmentupgrades", 17, "upgrade_level", "16", "line 17, column 'upgrade_level': must be 1 to 15"},
        {"pvpdecals", 5, "", nullptr, "column 'id': '8' stands here a second time or leaves a gap"},
        {"pvpdecals", 5, "cost_amount", "", "line 5, column 'cost_amount': is missing, so nobody can buy this"},
        {"pvpcamouflage", 5, "buff_duration", "", "line 5, column 'buff_duration': is missing, so nobody can buy this"},
        {"pvpcamouflage", 5, "id", "-1", "line 5, column 'id': '-1' stands here a second time or leaves a gap"},
        {"pvpperkslots", 5, "id", "0", "line 5, column 'id': '0' stands here a second time or leaves a gap"},
        {"pvpperklevels", 5, "level_id", "0", "line 5, column 'level_id': '0' stands here a second time"},
        {"pvpai", 4, "ai_id", "1", "line 4, column 'ai_id': stands here a second time"},
        {"bounties", 5, "id", "kill_head", "line 5, column 'id': stands here a second time"},
        {"bounties", 5, "quantity", "", "line 5, column 'quantity': is missing"},
        {"bossmissions", 4, "descr_preview_no", "", "line 4, column 'descr_preview_no': is missing"},
        {"freebox", 3, "id", "7", "line 3, column 'id': '7' stands here a second time or leaves a gap"},
        {"shopitems", 30, "iap_item_id", "999", "line 30, column 'iap_item_id': there is no such lootbox"},
        {"shopitems", 3, "cost_quant", "", "line 3, column 'cost_quant': is missing, so nobody can buy this"},
        {"exterminationmissions", 3, "map_group_id", "999", "line 3, column 'map_group_id': there is no such map"},
    };
    for (const auto& [table, line, column, value, fault] : cases) {
        SCOPED_TRACE(std::string(table) + " " + column);
        Change(table, line, column, value);
        PressAll();
        // One message must hold both the table's name and the fault. Further messages are allowed,
        // since one bad cell can lead to several.
        EXPECT_TRUE(std::ranges::any_of(Faults(), [&](const std::string& told) {
            return told.find(table) != told.npos && told.find(fault) != told.npos;
        })) << testing::PrintToString(Faults());
        // Takes the change away and starts afresh, so that the next case differs from the game's
        // tables in its own cell alone.
        std::filesystem::remove_all(folder / "Raw");
        Restart();
    }
}

TEST_F(FaultyTablesTest, SpecialOffersNeedNoPlaceInTheShop) {
    const std::string shop = global<Assets>().Read("Raw/shopitems.txt").value();
    std::filesystem::create_directories(folder / "Raw");
    std::ofstream(folder / "Raw/shopitems.txt") << shop << "901\tSpecialOffer\n902\tSpecialOffer\n";
    StartAgain();
    // The text after << is evaluated only when the check fails, so front() is not called on an
    // empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
    EXPECT_TRUE(global<GameDataHolder>().shopItems.Has(902));
    // The offers can be found by their id, but they take no place among the items that are counted
    // by type and index.
    EXPECT_FALSE(GameDataHolder::GetShopItem(ShopItemTypes::SpecialOffer, 0));
}

TEST_F(FaultyTablesTest, ABadgeLevelThatAsksForNothingMoreDoesNotEndTheWeek) {
    for (const char* asked : {"", "95"}) {  // no badges; as many as the level before
        Change("exterminationmoderewards", 5, "badge_requirement", asked);
        StartAgain();
        const auto& levels = global<GameDataHolder>().exterminationModeRewards;
        ExterminationLeaderboardData week;
        EXPECT_EQ(week.AddBadges(95), (std::vector{1, 2}));
        EXPECT_EQ(week.AddBadges(1), std::vector{3});
        // 96 badges are in hand, so this adds exactly what is lacking for level 4.
        EXPECT_EQ(week.AddBadges(levels.Find(4)->totalBadgeRequirement - 96), std::vector{4});
        // Far more than the week can use: the levels behind the fourth come all at once, and the
        // total stops at what the last one requires.
        EXPECT_EQ(int(week.AddBadges(10000).size()), levels.Count() - 4);
        EXPECT_EQ(week.totalBadges, levels.Find(levels.Count())->totalBadgeRequirement);
    }
}

TEST_F(FaultyTablesTest, ARifleThatOnlyPacksBringTellsNoPrice) {
    Change("guns", 4, "cost_quant1", "");
    PressAll();
    MenuControl::Instance()->ShowPane(PaneType::WeaponUpgrades);
    Frames(6);
    constexpr int price = 2;
    const auto cards = FindObject("Cards")->GetAllBelow<GenericListItem>();
    EXPECT_EQ(cards.at(1)->labels.at(price)->GetText(), "");
    EXPECT_TRUE(cards.at(2)->labels.at(price)->GetText().starts_with("360"));
}

}
