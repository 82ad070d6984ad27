// The form that a part of a level's display has while no finger plays: small and at the edge, so that the view is free.
// Its rectangle stands in a corner of the screen: for fingers as its template has it.
#pragma once

#include "engine/input/Input.h"
#include "game/Precompiled.h"

namespace game {

class DeskForm : public Component {
public:
    struct Place {
        Vec2 corner, at;  // of the screen: 0 left or bottom, 1 right or top; and from there
    };
    Place ForFingers() const;
    void ShowForFingers(Place changed);  // at once; another device brings the small form back
    DESCRIBED(DeskForm)

protected:
    void Enabled() override;
    void Frame() override;

private:
    void Show(float newSmallness);

    Vec2 corner, at;
    float scale = 1;
    std::vector<Ref<Object>> readable;  // below it, as large as ever
    Place large;                        // while it is small
    Input::Device shownFor = Input::Fingers;
    float smallness = 0;  // 0 to 1
};

}
