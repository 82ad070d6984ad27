// Parts of the interface that follow the shape of the screen in ways that anchors don't know. Once, when they start.
#include "engine/canvas/Rectangle.h"
#include "engine/program/Device.h"

namespace game {

using namespace engine;

namespace {

float ScreenRatio() {  // of its longer side to the shorter one
    const auto [shorter, longer] = std::minmax(float(global<Device>().width), float(global<Device>().height));
    return longer / shorter;
}

class AutoScaleResizer : public Component {  // larger by as much as the screen is longer than it was made for
public:
    enum class Way { All, Vertical, Horizontal };
    void Resize() {
        const float by = ScreenRatio() / baseRatio;
        Vec3& scale = Owner().scale;
        scale = {way == Way::Vertical ? scale.x : scale.x * by, way == Way::Horizontal ? scale.y : scale.y * by,
                 scale.z * by};
    }

protected:
    void Started() override { Resize(); }

private:
    Way way = Way::All;
    float baseRatio = 16 / 9.f;
    DESCRIBED(AutoScaleResizer)
};
ENUM_NAMES(AutoScaleResizer::Way, All, Vertical, Horizontal)
DESCRIBE(AutoScaleResizer, Component) {
    FIELDS(way, baseRatio);
    OPERATIONS(Resize);
}

class PinResolution : public Component {  // between two places and sizes, each of which suits one shape
public:
    void SetPositionAndScale(float aspect) {
        const float part = Clamp((aspect - minAspect) / (maxAspect - minAspect), 0, 1);
        const auto blend = [part](Vec2 low, Vec2 high) { return low + (high - low) * part; };
        const Ref<Rectangle> target = Owner().Get<Rectangle>();
        target->size = blend(positionScaleMin->size, positionScaleMax->size);
        target->at = blend(positionScaleMin->at, positionScaleMax->at);
        target->Changed();
    }

protected:
    void Started() override { SetPositionAndScale(ScreenRatio()); }

private:
    float minAspect = 4 / 3.f, maxAspect = 37 / 18.f;
    Ref<Rectangle> positionScaleMin, positionScaleMax;  // with the same anchors
    DESCRIBED(PinResolution)
};
DESCRIBE(PinResolution, Component) {
    FIELDS(minAspect, maxAspect, positionScaleMin, positionScaleMax);
    OPERATIONS(SetPositionAndScale);
}

}

}
