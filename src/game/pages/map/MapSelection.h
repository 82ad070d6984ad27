// The islands behind the map of hunts, one for each map, and the arrows that lead from one to the next. While the map
// or one of its pages is shown they stand in for the menu's camp.
#pragma once

#include "engine/core/Curve.h"
#include "game/menu/PaneType.h"

#include "game/Precompiled.h"

namespace game {

class StringLabelTMP;

class MapSelection : public Component {
public:
    static void Prepare();   // for a menu that loads: reads the island that it will show
    void ShowMap(int map);   // at once
    void ChangeTo(int map);  // slides there
    float GetSlideTime() const { return animTime; }
    bool IsSeen() const { return islands && islands->IsActive(); }  // perhaps behind another page
    DESCRIBED(MapSelection)

protected:
    void Created() override;
    void Frame() override;

private:
    void PaneWillShow(PaneType pane);
    void Choose(int map);
    void RefreshMap();
    void BuildIsland(int map);
    void DrawUnseen(int map);
    void MoveView(float map);
    Sequence Slide(float to);

    Ref<Object> camp, islands;  // of the scene
    Ref<StringLabelTMP> mapName;
    Ref<Object> tierDots;
    std::vector<Colour> lights;  // the sun's, of each map; on the way they blend
    float animTime = 1;          // seconds of a slide
    Curve animCurve{{{0, 0}, {1, 1}}};
    int currentMapNo = -1;
    float viewAt = 1;     // a map's number, or between two
    float usualView = 0;  // degrees: the islands' camera's own
    std::array<Ref<Object>, 5> built;
};

}
