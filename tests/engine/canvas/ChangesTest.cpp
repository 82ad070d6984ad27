// Whatever changes, in whatever order: what the canvas keeps from frame to frame equals what it makes anew.
#include "engine/canvas/CanvasTest.h"
#include "engine/canvas/Layout.h"
#include "engine/core/Random.h"

namespace tests {

// Makes random changes to a tree of canvas objects and compares two looks at it: one after
// ordinary frames, one after everything was marked as changed.
class ChangesTest : public CanvasTest {
protected:
    // The canvas itself is among the results, so the list isn't empty, and callers must expect to
    // get the top. `RandomWhole` leaves out its upper bound, which keeps the index in range.
    static Ref<Object> AnyObject() {
        const auto all = FindObject("Canvas")->GetAllBelow<Rectangle>(true);
        return all[std::size_t(RandomWhole(0, int(all.size())))]->Owner();
    }
    static void AddOne() {
        const Ref<Object> object = NewObject("O" + std::to_string(RandomWhole(0, 1000)), AnyObject());
        const Ref<Rectangle> rectangle = object->Add<Rectangle>();
        rectangle->size = {RandomReal(5, 200), RandomReal(5, 200)};
        rectangle->at = {RandomReal(-200, 200), RandomReal(-200, 200)};
        // One in three stretches with its parent, so a change of the parent's size has to reach
        // it.
        if (RandomWhole(0, 3) == 0) rectangle->anchorMax = {1, 1};
        switch (RandomWhole(0, 12)) {
        case 0: object->Add<Mask>(); break;
        case 1: object->Add<Group>()->alpha = 0.5f; break;
        case 2: object->Add<Line>()->isColumn = RandomWhole(0, 2) == 0; break;
        case 3: object->Add<Grid>(); break;
        case 4: object->Add<Canvas>()->hasOwnOrder = true; break;
        case 5:
            object->Add<Line>();
            object->Add<FitSize>()->width = true;
            break;
        case 6:
        case 7:
        case 8: object->Add<Label>()->SetText("some text " + std::to_string(RandomWhole(0, 100))); break;
        case 9: object->Add<Flow>()->gap = {5, 5}; break;
        // Takes the two numbers left, 10 and 11, so one in six new objects is an image and one in
        // four a label.
        default: object->Add<Image>()->SetColour({RandomReal(0, 1), RandomReal(0, 1), 1, 1});
        }
    }
    static void ChangeSomething() {
        const Ref<Object> object = AnyObject(), other = AnyObject();
        // The canvas at the top is never destroyed, hidden, moved or resized, as all else hangs
        // from it and the test finds it by name.
        const bool isTop = object->name == "Canvas";
        const Ref<Rectangle> rectangle = object->Get<Rectangle>();
        switch (RandomWhole(0, 13)) {
        case 0:
        case 1:
        case 2: AddOne(); break;
        case 3:
            // Destroying is much rarer than adding, as it takes all the children along.
            if (!isTop && RandomWhole(0, 3) == 0) object->Destroy();
            break;
        case 4:
            if (!isTop) object->SetActive(RandomWhole(0, 3) > 0);
            break;
        case 5:
            // An object can't move below itself or its own children. With `other` at A/B and
            // `object` A, the walk up from B meets A and nothing is changed.
            for (Ref<Object> above = other; above; above = above->Parent())
                if (above == object) return;
            if (!isTop) object->SetParent(other, RandomWhole(0, 2) ? Transform::Keep::World : Transform::Keep::Local);
            break;
        case 6: object->SetPlace(RandomWhole(0, 5)); break;
        case 7:
            if (!isTop) object->turn = Quat::FromEuler({0, 0, RandomReal(0, 90)});
            break;
        case 8:
            if (!isTop) object->at = {RandomReal(-100, 100), RandomReal(-100, 100), 0};
            break;
        case 9:
            if (!isTop) rectangle->SetSize({RandomReal(10, 300), RandomReal(10, 300)});
            break;
        case 10:
            // The length is 0 to 29, so a label can also become empty.
            if (const Ref<Label> label = object->Get<Label>())
                label->SetText(std::string(std::size_t(RandomWhole(0, 30)), 'm'));
            break;
        case 11:
            if (const Ref<Graphic> graphic = object->Get<Graphic>()) graphic->SetEnabled(RandomWhole(0, 3) > 0);
            break;
        // A layout asked for between two changes must not hide the later change from the next
        // frame.
        case 12: rectangle->OnScreen(); break;  // lays out at once
        }
    }
    // What is compared: a line of text per node, and the points of all sheets in drawing order.
    struct State {
        std::string places;
        std::vector<PaintPoint> points;
    };
    static State Look() {
        const Canvases& canvases = global<Canvases>();
        State state;
        for (const auto& node : canvases.nodes) {
            const Area& area = node.ground.area;
            char text[300];
            // Rounding to a few decimals lets tiny differences pass. The nodes' order counts too,
            // since the lines are compared as one text.
            std::snprintf(text, sizeof text, "%s %.3f %.3f %.3f %.3f at %.2f %.2f\n", node.object->Path().c_str(),
                          area.low.x, area.low.y, area.high.x, area.high.y, node.ground.toCanvas.m[12],
                          node.ground.toCanvas.m[13]);
            state.places += text;
        }
        for (const auto& layer : canvases.layers)
            for (const auto& sheet : layer.sheets)
                state.points.insert(state.points.end(), sheet->mesh.points.begin(), sheet->mesh.points.end());
        return state;
    }
};

// Each round does one to five changes on top of those before it, so faults that need a history can
// show. An ASSERT ends the test at the first round that differs.
TEST_F(ChangesTest, WhatIsKeptEqualsWhatIsMadeAnew) {
    Show("  - {name: First, Rectangle: {size: [600, 400]}}\n");
    for (int i = 0; i < 60; ++i) AddOne();
    for (int round = 0; round < 150; ++round) {
        for (int i = RandomWhole(1, 6); i > 0; --i) ChangeSomething();
        Frames(3);
        const State kept = Look();
        // Marks the tree and the graphics found below the canvas as changed, so the next frames
        // build anew what they would otherwise have kept.
        global<Canvases>().TreeChanged();
        for (const auto& graphic : FindObject("Canvas")->GetAllBelow<Graphic>()) graphic->Changed();
        Frames(3);
        const State made = Look();
        ASSERT_EQ(kept.places, made.places) << "round " << round;
        // Must come before the loop, which uses one index for both lists.
        ASSERT_EQ(kept.points.size(), made.points.size()) << "round " << round;
        for (std::size_t i = 0; i < kept.points.size(); ++i) {
            // Places may differ by rounding, colours may not.
            ASSERT_LT(Distance(kept.points[i].at, made.points[i].at), 0.01f) << "round " << round;
            ASSERT_EQ(kept.points[i].colour, made.points[i].colour) << "round " << round;
        }
    }
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

}
