#include "WholeEngine.h"
#include "engine/canvas/Rectangle.h"

namespace tests {

class LayoutsTest : public WholeEngine {};

TEST_F(LayoutsTest, ADisplayMayLackSomeOfItsElements) {
    WriteFile("scenes/Level", R"(
name: Level
children:
- name: Display
  Rectangle: fill
  Canvas: {}
  GameGUI: {elements: [Button, ~, Other]}
  GameplayGUISetup:
    gameGUI: .
    settingsGUI: [{guiElements: [{corner: [1, 0], at: [-50, 50]}, {}, {corner: [0, 1], at: [50, -50]}]}]
  children:
  - {name: Button, Rectangle: {at: [10, 20]}, GUIElement: {}}
  - {name: Other, Rectangle: {at: [30, 40]}, GUIElement: {}}
)");
    global<Scenes>().Load("Level");
    Frames(3);
    const Ref<Object> display = FindObject("Display");
    const auto placeOf = [&](const char* name) { return display->FindChild(name)->Get<Rectangle>()->at; };
    display->GetAll<Component>().back()->Call("LoadNext");
    EXPECT_EQ(placeOf("Button"), (Vec2{-50, 50}));
    EXPECT_EQ(placeOf("Other"), (Vec2{50, -50}));
    display->GetAll<Component>().back()->Call("LoadNext");
    EXPECT_EQ(placeOf("Other"), (Vec2{30, 40}));
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

}
