// What a tutorial says: a cloud beside the thing that it speaks of, its arrow on that thing. It keeps to the screen.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace game {

using namespace engine;

class KeyHint;
class UIButton;
class StringLabelTMP;

class TutorialElement : public Component {
public:
    enum class Direction { Left, Up, Right, Down, None };  // None: the cloud stands on the thing, without an arrow
    Direction direction = Direction::Down;
    Ref<Rectangle> thing;
    float along = 0.5f;             // where the arrow points on the told side: 0 left or bottom end, 1 right or top end
    float gap = 66;                 // more beside buttons that show their key
    float least = 0;                // width, to hide a neighbour wholly rather than half
    std::vector<std::string> keys;  // that do what it says, where the thing shows none
    Ref<UIButton> button;
    Ref<StringLabelTMP> label;

    void Follow();  // the thing; also before its first own frame

protected:
    void LateFrame() override { Follow(); }

private:
    void Place();
    float FindWidth(float room) const;
    float FindRoomBeside() const;

    Ref<Rectangle> arrow, text;
    Ref<KeyHint> key;                // the one that the thing shows
    float widest = 480;              // of its text
    float edge = 48, edgeAbove = 8;  // that stay free, in units
    Direction side = Direction::Down;
    DESCRIBED(TutorialElement)
};
ENUM_NAMES(TutorialElement::Direction, Left, Up, Right, Down, None)

}
