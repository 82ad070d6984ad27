/*
 * Checks the scrolling and repeating lists: rows that are reused, a long list that keeps only rows
 * in sight, a scroll that glides to a chosen item, and one that shrinks and shifts items away from
 * its middle. Open writes the common Row template and the scene, loads it and waits two frames for
 * the layout, so a template of a test's own must be written before it is called. The lists report
 * through callbacks which row was filled or pressed, and the tests collect these to compare order
 * and number.
 */
#include "../player/PlayerTest.h"
#include "engine/canvas/Canvases.h"
#include "engine/canvas/Touching.h"
#include "game/ui/CurvedScroll.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PoolScroll.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/UIButton.h"

namespace tests {

class ListsTest : public PlayerTest {
protected:
    void Open(const std::string& scene) {
        WriteFile("templates/Row", "name: Row\nRectangle: {size: [100, 90]}\nGenericListItem: {chosenMark: Mark}\n"
                                   "children: [{name: Mark, active: false}]\n");
        WriteFile("scenes/Lists", scene);
        global<Scenes>().Load("Lists");
        Frames(2);
    }
};

TEST_F(ListsTest, RowsAreUsedAgainAndOneIsSelected) {
    Open("name: List\nRectangle: {}\nCanvas: {}\nGenericItemList: {prefab: Row}\nchildren: [{from: Row}]\n");
    const Ref<GenericItemList> list = Find<GenericItemList>();
    // Counts active rows only, since a shorter list hides its surplus rows and keeps them for
    // later.
    const auto shown = [&] {
        return std::ranges::count_if(list->Owner().Children(), [](const Ref<Object>& row) { return row->IsActive(); });
    };
    list->RefreshList(8);
    const Ref<GenericListItem> first = list->Item(0);
    list->SelectItem(6);
    // Row 6 no longer exists in a list of five, so the selection is dropped to -1.
    list->RefreshList(5);
    EXPECT_EQ(shown(), 5);
    EXPECT_EQ(list->currentSelected, -1);
    list->RefreshList(8);
    EXPECT_EQ(shown(), 8);
    // The very same object serves again as the first row.
    EXPECT_EQ(first, Ref<GenericListItem>(list->Item(0)));
    list->SelectItem(1);
    list->SelectItem(2);
    // Choosing another row must take the mark off the one before.
    EXPECT_FALSE(list->Item(1).chosenMark->IsActive());
    EXPECT_TRUE(list->Item(2).chosenMark->IsActive());
}

TEST_F(ListsTest, OfALongListOnlyTheRowsInSightExist) {
    // A row takes 90 plus 10 of spacing, so row n begins at 100 times n, and a view of 450 shows
    // rows 0 to 4 at first.
    Open("name: Top\nRectangle: {}\nCanvas: {}\nchildren:\n"
         "- name: View\n  Rectangle: {size: [200, 450]}\n  Mask: {}\n  ScrollView: {content: Rows}\n"
         "  PoolScroll: {prefab: Rows/Row, itemHeight: 90, spacing: 10, followElement: ../Own}\n"
         "  children: [{name: Rows, Rectangle: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: [0.5, 1], size: [0, 0]}, "
         "children: [{from: Row}]}]\n"
         "- {name: Own, Rectangle: {}, GenericListItem: {}}\n");
    const Ref<PoolScroll> list = Find<PoolScroll>();
    std::vector<int> filled;
    // Hands over the indices filled since the last call and empties the list, so each check sees
    // only new ones.
    const auto take = [&] { return std::exchange(filled, {}); };
    const auto scrollTo = [&](int index) {
        const Ref<ScrollView> scroll = list->Owner().Get<ScrollView>();
        // The part of the content that does not fit. A position of 1 is the top and 0 the bottom,
        // so row 3 at offset 300 gives 1 - 300 / hidden; the min keeps the last rows from going
        // past the end.
        const float hidden = scroll->content->Size().y - scroll->Rect().Size().y;
        scroll->SetPosition({0, 1 - std::min(100 * float(index) / hidden, 1.0f)});
    };
    list->RefreshList(1000, {nullptr, [&](GenericListItem&, int index) { filled.push_back(index); }}, 7);
    EXPECT_EQ(take(), (std::vector{7, 0, 1, 2, 3, 4}));  // the pinned one first
    EXPECT_TRUE(list->followElement->Owner().IsActive());

    scrollTo(3);
    // Now 300 to 750 is in sight. Rows 3 and 4 are kept and not filled again. Row 7 lies at 700 to
    // 790 and is cut off, so its pinned copy stays.
    EXPECT_EQ(take(), (std::vector{5, 6, 7}));
    EXPECT_TRUE(list->followElement->Owner().IsActive()) << "half of its own place is cut off";
    scrollTo(4);
    EXPECT_EQ(take(), (std::vector{8}));
    // With 400 to 850 in sight, row 7 is wholly visible at its own place and the pinned copy goes.
    EXPECT_FALSE(list->followElement->Owner().IsActive());
    FindObject("View")->Get<Rectangle>()->SetSize(Axis::Down, 650);
    Frames(1);
    EXPECT_EQ(take(), (std::vector{9, 10}));  // a larger window shows more at once
    FindObject("View")->Get<Rectangle>()->SetSize(Axis::Down, 450);
    scrollTo(999);
    EXPECT_EQ(take().back(), 999);
    // Seven rows were needed at most, 4 to 10 in the larger window, and with the hidden one they
    // are copied from that makes eight.
    EXPECT_LE(FindObject("Rows")->Children().size(), 8u);
    EXPECT_FALSE(FindObject("Rows")->Children().front()->IsActive()) << "the row that the others are copied from";
    // An empty list must hide the rows left from the longer one.
    list->RefreshList(0, {nullptr, [&](GenericListItem&, int) {}});
    for (const Ref<Object>& row : FindObject("Rows")->Children()) EXPECT_FALSE(row->IsActive());
}

TEST_F(ListsTest, APressTellsTheRowsPlaceOnceHoweverOftenTheListWasFilled) {
    WriteFile("templates/Pressed", "name: Pressed\nRectangle: {}\nUIButton: {}\nGenericListItem: {button: .}\n");
    Open("name: List\nRectangle: {}\nCanvas: {}\nGenericItemList: {prefab: \"template:Pressed\"}\n");
    const Ref<GenericItemList> list = Find<GenericItemList>();
    const Callback<int> press{nullptr, [](int place) { Note(std::to_string(place)); }};
    list->RefreshList(3, press);
    // Filling the reused rows again must replace their press action. If it were added, one click
    // would note 2 twice.
    list->RefreshList(3, press);
    list->Item(2).button->Click();
    EXPECT_EQ(TakeNotes(), "2");
}

TEST_F(ListsTest, AChosenRowGlidesToTheMiddleUnlessThePlayerTakesHold) {
    // The content is 1400 wide in a view of 400, so 1000 is hidden. Fourth lies 800 from the left
    // edge; centred, the view begins at 600, which is position 0.6. First lies at 50 and would
    // need a start of -150, so the scroll stops at 0.
    Open("name: Top\nRectangle: {}\nCanvas: {}\nchildren:\n"
         "- name: View\n  Rectangle: {size: [400, 100]}\n  ScrollView: {content: Cards, isAcross: yes, isDown: no}\n"
         "  ScrollRectEnsureVisible: {animTime: 0.4}\n  children:\n  - name: Cards\n"
         "    Rectangle: {size: [1400, 100]}\n"
         "    children: [{name: First, Rectangle: {at: [-650, 0]}}, {name: Fourth, Rectangle: {at: [100, 0]}}]\n");
    const Ref<ScrollRectEnsureVisible> scroll = Find<ScrollRectEnsureVisible>();
    const Ref<Rectangle> first = FindObject("First")->Get<Rectangle>(), fourth = FindObject("Fourth")->Get<Rectangle>();
    const float middle = FindObject("View")->Get<Rectangle>()->OnScreen().Centre().x;
    // The second argument asks for the move at once, so no frames are needed before the check.
    scroll->CenterOnItem(fourth, true);
    EXPECT_NEAR(fourth->OnScreen().Centre().x, middle, 1);
    scroll->CenterOnItem(first);
    Frames(10);
    EXPECT_EQ(Find<ScrollView>()->Position().x, 0);  // as near as it goes
    scroll->CenterOnItem(fourth);
    Frames(2);
    // Moving the scroll by other means during the glide ends it, and the position set here stays.
    Find<ScrollView>()->SetPosition({0.1f, 1});
    Frames(10);
    EXPECT_NEAR(Find<ScrollView>()->Position().x, 0.1f, 0.01f);
    scroll->CenterOnItem(fourth);
    Frames(2);
    // The touch alone must end the glide, even though it does not move the content.
    scroll->TouchBegan({});
    const float held = Find<ScrollView>()->Position().x;
    Frames(10);
    EXPECT_EQ(Find<ScrollView>()->Position().x, held) << "a finger that rests on it holds it too";
}

TEST_F(ListsTest, WhatStandsInTheMiddleIsLargestAndTheFirstReachesIt) {
    // The curve runs from 0 in the middle to 1 at a window's width away, where the full
    // xOffsetPower applies.
    Open("name: Top\nRectangle: {}\nCanvas: {}\nchildren:\n"
         "- name: View\n  Rectangle: {size: [200, 100]}\n  Image: {}\n"
         "  ScrollView: {content: Cards, isAcross: yes, isDown: no}\n"
         "  CurvedScroll: {xOffset: [[0, 0], [1, 1]], xOffsetPower: 80, xOffsetClampedPower: 40}\n"
         "  children:\n  - name: Cards\n"
         "    Rectangle: {anchorMin: [0, 0], anchorMax: [0, 1], pivot: [0, 0.5], size: [0, 0]}\n"
         "    Line: {setsWidth: no, setsHeight: no}\n    FitSize: {width: yes}\n"
         "    children: [{name: First, Rectangle: {}}, {name: Second, Rectangle: {}}, {name: Third, Rectangle: {}}]\n");
    Frames(2);
    // First stands at the start of the content and still reaches the middle, so the list must
    // leave room before it.
    EXPECT_NEAR(FindObject("First")->Get<Rectangle>()->OnScreen().Centre().x,
                FindObject("View")->Get<Rectangle>()->OnScreen().Centre().x, 1);
    EXPECT_FLOAT_EQ(FindObject("First")->scale.x, 1);
    EXPECT_NEAR(FindObject("Third")->scale.x, 0.7f, 0.01f);
    const float aspect = 16 / 9.0f;  // Third stands a window's width away
    // At 16:9 this is (80 + 0.78 * 40) / 1.78, or 62.5.
    EXPECT_NEAR(FindObject("Third")->Get<Rectangle>()->Shifted().x, (80 + (aspect - 1) * 40) / aspect, 0.01f);

    for (const bool isOn : {false, true}) {
        // Switched off, the CurvedScroll also takes the view out of reach of touches; switched on,
        // it must give it back.
        Find<CurvedScroll>()->SetEnabled(isOn);
        const Ref<Object> touched = ObjectUnder(Find<ScrollView>()->Rect().OnScreen().Centre());
        EXPECT_EQ(bool(touched), isOn) << "while something else moves them, no finger does";
    }
}

}
