/*
 * Checks where the buttons of the display stand, how large they are and whether they can be
 * pressed. Each test writes a small scene as text on top of SmallLevel, loads it, lets a few
 * frames pass and reads the objects back by name. What the scene depends on when it loads, such as
 * the lesson reached, has to be set before Load.
 */
#include "engine/canvas/Rectangle.h"
#include "engine/input/Input.h"
#include "game/SmallLevel.h"
#include "game/hud/AbstractButton.h"
#include "game/player/Lesson.h"

namespace tests {

using namespace game;

class LayoutsTest : public SmallLevel {};

TEST_F(LayoutsTest, AChosenLayoutStaysThoughTheDisplayWasHiddenAndLacksAnElement) {
    // Places belong to elements by their position in the list. The empty second entry of elements
    // pairs with the empty second place, so Other, the third, must still get the third place, {50,
    // -50}.
    WriteFile("scenes/Level", R"(
name: Level
from: SmallLevel
children:
- name: Display
  Rectangle: fill
  Canvas: {}
  GameGUI: {elements: [Button, ~, Other]}
  GameplayGUISetup:
    gameGUI: .
    settingsGUI: [{guiElements: [{corner: [1, 0], at: [-50, 50]}, {}, {corner: [0, 1], at: [50, -50]}]}]
  children:
  - {name: Button, Rectangle: {at: [10, 20]}, GUIElement: {}, DeskForm: {}}
  - {name: Other, Rectangle: {at: [30, 40]}, GUIElement: {}, DeskForm: {}}
)");
    global<Scenes>().Load("Level");
    Frames(3);
    const Ref<Object> display = FindObject("Display");
    const auto placeOf = [&](const char* name) { return display->FindChild(name)->Get<Rectangle>()->at; };
    // The setup is the last component in the text, hence back(). With one stored layout, the first
    // LoadNext chooses it and the second returns to the places the scene gives.
    display->GetAll<Component>().back()->Call("LoadNext");
    display->SetActive(false);  // as by the menu in which it was chosen
    display->SetActive(true);
    Frames(3);
    EXPECT_EQ(placeOf("Button"), (Vec2{-50, 50}));
    EXPECT_EQ(placeOf("Other"), (Vec2{50, -50}));
    display->GetAll<Component>().back()->Call("LoadNext");
    EXPECT_EQ(placeOf("Other"), (Vec2{30, 40}));
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(LayoutsTest, WhatALessonHasYetToUnlockIsLockedAtOnce) {
    WriteFile("scenes/Level", R"(
name: Level
from: SmallLevel
children:
- {name: Early, GameGUIButton: {}, GUIElementMenuBtn: {unlockStep: 5}}
- {name: Late, GameGUIButton: {}, GUIElementMenuBtn: {unlockStep: 157}}
)");
    // The step reached lies between the two unlock steps, so Early is open and Late is locked.
    global<Lesson>().reached = TutorialStep::Shoot;
    global<Scenes>().Load("Level");
    Frames(3);
    EXPECT_TRUE(FindObject("Early")->Get<GameGUIButton>()->btnEnabled);
    EXPECT_FALSE(FindObject("Late")->Get<GameGUIButton>()->btnEnabled);
}

TEST_F(LayoutsTest, AButtonIsSmallAndAsideUntilAFingerPlays) {
    WriteFile("scenes/Level", R"(
name: Level
from: SmallLevel
children:
- name: Display
  Rectangle: fill
  Canvas: {}
  children:
  - name: Button
    Rectangle: {anchorMin: [1, 0], anchorMax: [1, 0], pivot: [1, 0], at: [-10, 20]}
    DeskForm: {at: [30, 40], scale: 0.5, readable: [Key]}
    children: [{name: Key, Rectangle: {}}]
)");
    global<Scenes>().Load("Level");
    Frames(3);
    const Ref<Object> button = FindObject("Button");
    const auto place = button->Get<Rectangle>();
    // The button is at half size here, and the key on it must look equally large in both forms, so
    // its size on the screen is the measure for all later checks.
    const float keySize = button->FindChild("Key")->Get<Rectangle>()->OnScreen().Size().x;
    const auto expectForm = [&](Vec2 corner, Vec2 at, float size) {
        EXPECT_EQ(place->anchorMin, corner);
        EXPECT_EQ(place->at, at);
        EXPECT_FLOAT_EQ(button->scale.x, size);
        EXPECT_NEAR(button->FindChild("Key")->Get<Rectangle>()->OnScreen().Size().x, keySize, 0.01f);
    };
    expectForm({0, 0}, {30, 40}, 0.5f);
    global<Input>().Tell({.kind = Input::Report::FingerDown, .at = {5, 5}});
    // 0.06 s after the touch the button is still growing; 0.4 s more bring it to its full form. A
    // key of the pad then sends it back.
    Frames(3, 0.02f);
    EXPECT_GT(button->scale.x, 0.5f);
    EXPECT_LT(button->scale.x, 1);  // on its way
    Frames(20, 0.02f);
    expectForm({1, 0}, {-10, 20}, 1);
    global<Input>().Tell({.kind = Input::Report::KeyDown, .name = "pad a"});
    Frames(20, 0.02f);
    expectForm({0, 0}, {30, 40}, 0.5f);
}

}
