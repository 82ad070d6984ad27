// Beside a ScrollView that goes across: what it holds grows towards the middle and stands in front there.
#include "engine/canvas/ScrollView.h"
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"

namespace game {

using namespace engine;

class CurvedScroll : public Component {
protected:
    void LateFrame() override {
        const Ref<ScrollView> scroll = Owner().Get<ScrollView>();
        const Area window = scroll->Rect().OnScreen();
        for (const Ref<Object>& element : scroll->content->Owner().Children()) {
            Rectangle& place = *element->Get<Rectangle>();
            const float middle = place.OnScreen().Centre().x;
            const float away =
                (middle - window.Centre().x) / std::max(window.Size().x, 1.0f);  // -0.5 and 0.5: its edges
            const float size = scaleCurve.At(away) * scaleFactor;
            if (element->scale.x != size) element->scale = {size, size, 1};
            const Vec2 offset{0, yOffset.At(away) * yOffsetPower};
            if (!(place.Shifted() == offset)) place.Shift(offset);
            const Ref<Canvas> canvas = element->Get<Canvas>();
            const int order = 1000 - int(std::abs(away) * float(orderFactor));
            if (!canvas || canvas->order == order) continue;
            canvas->order = order;
            canvas->Changed();
        }
    }

private:
    Curve scaleCurve{{{-0.5f, 0.7f}, {0, 1}, {0.5f, 0.7f}}}, yOffset;  // by the distance from the middle
    float scaleFactor = 1, yOffsetPower = 1;
    int orderFactor = 20;
    DESCRIBED(CurvedScroll)
};
DESCRIBE(CurvedScroll, Component) { FIELDS(scaleCurve, yOffset, scaleFactor, yOffsetPower, orderFactor); }

}
