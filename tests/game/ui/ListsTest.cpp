#include "../player/PlayerTest.h"
#include "engine/canvas/Canvases.h"
#include "game/ui/ItemList.h"
#include "game/ui/PoolScroll.h"

namespace tests {

class ListsTest : public PlayerTest {
protected:
    void Open(const std::string& scene) {
        WriteFile("templates/Row", "name: Row\nRectangle: {size: [100, 90]}\nListItem: {chosenMark: Mark}\n"
                                   "children: [{name: Mark, active: false}]\n");
        WriteFile("scenes/Lists", scene);
        global<Scenes>().Load("Lists");
        Frames(2);
    }
};

TEST_F(ListsTest, RowsAreUsedAgainAndOneIsSelected) {
    Open("name: List\nRectangle: {}\nCanvas: {}\nItemList: {prefab: \"template:Row\"}\n");
    const Ref<ItemList> list = Find<ItemList>();
    const auto shown = [&] {
        return std::ranges::count_if(list->Owner().Children(), [](const Ref<Object>& row) { return row->IsActive(); });
    };
    list->ShowItems(8);
    const Ref<ListItem> first = list->Item(0);
    list->SelectItem(6);
    list->ShowItems(5);
    EXPECT_EQ(shown(), 5);
    EXPECT_EQ(list->currentSelected, -1);
    list->ShowItems(8);
    EXPECT_EQ(shown(), 8);
    EXPECT_EQ(first, Ref<ListItem>(list->Item(0)));
    list->SelectItem(1);
    list->SelectItem(2);
    EXPECT_FALSE(list->Item(1).chosenMark->IsActive());
    EXPECT_TRUE(list->Item(2).chosenMark->IsActive());
}

TEST_F(ListsTest, OfALongListOnlyTheRowsInSightExist) {
    Open(
        "name: Top\nRectangle: {}\nCanvas: {}\nchildren:\n"
        "- name: View\n  Rectangle: {size: [200, 450]}\n  Mask: {}\n  ScrollView: {content: Rows}\n"
        "  PoolScroll: {prefab: \"template:Row\", itemHeight: 90, spacing: 10, followElement: ../Own}\n"
        "  children: [{name: Rows, Rectangle: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: [0.5, 1], size: [0, 0]}}]\n"
        "- {name: Own, Rectangle: {}, ListItem: {}}\n");
    const Ref<PoolScroll> list = Find<PoolScroll>();
    std::vector<int> filled;
    const auto take = [&] { return std::exchange(filled, {}); };
    list->ShowRows(1000, {nullptr, [&](ListItem&, int index) { filled.push_back(index); }}, 7);
    EXPECT_EQ(take(), (std::vector{7, 0, 1, 2, 3, 4}));  // the pinned one first
    EXPECT_TRUE(list->followElement->Owner().IsActive());

    list->ScrollTo(4);
    EXPECT_EQ(take(), (std::vector{5, 6, 7, 8}));
    EXPECT_FALSE(list->followElement->Owner().IsActive());
    list->ScrollTo(999);
    EXPECT_EQ(take().back(), 999);
    EXPECT_LE(FindObject("Rows")->Children().size(), 6u);
    list->ShowRows(0, {nullptr, [&](ListItem&, int) {}});
    for (const Ref<Object>& row : FindObject("Rows")->Children()) EXPECT_FALSE(row->IsActive());
}

TEST_F(ListsTest, WhatStandsInTheMiddleIsLargest) {
    Open("name: Top\nRectangle: {}\nCanvas: {}\nchildren:\n"
         "- name: View\n  Rectangle: {size: [400, 100]}\n  ScrollView: {content: Cards, isAcross: yes, isDown: no}\n"
         "  CurvedScroll: {}\n  children:\n  - name: Cards\n    Rectangle: {size: [400, 100]}\n    children:\n"
         "    - {name: Left, Rectangle: {at: [-200, 0]}}\n    - {name: Middle, Rectangle: {}}\n");
    EXPECT_FLOAT_EQ(FindObject("Middle")->scale.x, 1);
    EXPECT_NEAR(FindObject("Left")->scale.x, 0.7f, 0.01f);
}

}
