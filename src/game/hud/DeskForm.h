// Makes a part of a level's display small and puts it at the edge while no finger plays, so that the view is free. For
// fingers it is as its template has it. Both forms stand in a corner of the screen.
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
    void ShowForFingers(Place changed);  // at once; the next device brings back the form that is meant for it
    DESCRIBED(DeskForm)

protected:
    void Enabled() override;
    void Frame() override;

private:
    void FollowDevice();
    void Show(float newSmallness);

    Vec2 corner, at;
    float scale = 1;
    std::vector<Ref<Object>> readable;  // below it, as large as ever
    Place large;                        // while it is small
    Input::Device shownFor = Input::Fingers;
    float smallness = 0, wanted = 0;  // 0 to 1
};

}
