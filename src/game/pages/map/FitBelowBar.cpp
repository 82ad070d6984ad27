// As high as its content, but never so high that it meets the bar on top: then all of it is smaller.
#include "engine/canvas/Layout.h"

namespace game {

using namespace engine;

class FitBelowBar : public CanvasPart {
public:
    void SetOwnSize(Axis axis) override {
        if (axis != Axis::Down) return;
        constexpr float bar = 104;
        Rectangle& own = Rect();
        const float room = Owner().Parent()->Get<Rectangle>()->Size().y - bar - own.at.y;
        const float wanted = own.GetWish(axis).wanted;
        own.SetSize(axis, fills ? std::max(wanted, room) : wanted);
        const float size = std::min(room / wanted, 1.0f);
        Owner().scale = {size, size, 1};
    }
    bool IsLayout() const override { return true; }

private:
    bool fills = false;  // at least as high as there is room
    DESCRIBED(FitBelowBar)
};
DESCRIBE(FitBelowBar, CanvasPart) { FIELDS(fills); }

}
