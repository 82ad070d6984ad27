// A long list of which only the rows in sight exist: those that leave are filled anew for those that come. It stands
// beside a ScrollView. One row may be pinned: it shows at the foot until its own place is wholly in sight.
//
//     board->RefreshList(int(players.size()), {this, &League::FillRow});
#pragma once

#include "engine/canvas/ScrollView.h"
#include "game/ui/GenericListItem.h"

namespace game {

class PoolScroll : public Component {
public:
    Ref<GenericListItem> prefab;  // template:kit/Row, or one of the scene, which is never seen itself
    float itemHeight = 72, spacing = 0;
    Ref<GenericListItem> followElement;  // the pinned row, outside the content
    Ref<Object> followPlace;             // switched on and off with it; the row itself, when left out

    void RefreshList(int items, Callback<GenericListItem&, int> fill, int followIndex = -1);
    void Refresh();  // fills what is in sight again
    DESCRIBED(PoolScroll)

protected:
    void Created() override;
    void LateFrame() override;

private:
    void ShowVisible();
    float Pitch() const { return itemHeight + spacing; }
    Object& FollowPlace() const { return followPlace ? *followPlace : followElement->Owner(); }

    Callback<GenericListItem&, int> fillRow;
    int rowCount = 0, followIndex = -1;
    float shownHeight = 0;                   // of the window, when its rows were filled
    std::vector<Ref<GenericListItem>> rows;  // the item that each row shows; -1: the row is free
    Ref<ScrollView> scroll;
};

}
