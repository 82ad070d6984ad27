// As high as its content, but never higher than the room that it stands in: then all of it is smaller.
#include "engine/canvas/Layout.h"

namespace game {

using namespace engine;

class FitRoom : public CanvasPart {
public:
    void SetOwnSize(Axis axis) override {
        if (axis != Axis::Down) return;
        Rectangle& own = Rect();
        const float room = Owner().Parent()->Get<Rectangle>()->Size().y;
        const float wanted = own.GetWish(axis).wanted;
        own.SetSize(axis, fills ? std::max(wanted, room) : wanted);
        const float size = std::min(room / wanted, 1.0f);
        Owner().scale = {size, size, 1};
    }
    bool IsLayout() const override { return true; }

private:
    bool fills = false;  // at least as high as there is room
    DESCRIBED(FitRoom)
};
DESCRIBE(FitRoom, CanvasPart) { FIELDS(fills); }

}
