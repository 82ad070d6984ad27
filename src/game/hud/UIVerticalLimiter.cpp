// Where the buttons of a level's display stand. For fingers on a large screen its upper edge comes down to where a thumb
// reaches, and what hangs there with it; but never so far that it meets the buttons below.
#include "engine/canvas/Layout.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"

namespace game {

using namespace engine;

class UIVerticalLimiter : public SafeArea {
public:
    void AdjustYPosition() {  // once, when the level begins: nothing moves away from a finger
        isForFingers = global<Input>().inUse == Input::Fingers;
        Changed();
    }
    void ShowForFingers() {
        isForFingers = true;
        Changed();
    }
    void SetOwnSize(Axis axis) override {
        const float scale = Owner().GetAbove<Canvas>()->Scale();
        const float highest = std::max(maxInchY * global<Device>().dotsPerInch / scale, minY);
        top = isForFingers ? std::max(float(global<Device>().height) / scale - highest, ownTop) : ownTop;
        SafeArea::SetOwnSize(axis);
    }

protected:
    void Created() override {
        ownTop = top;
        AdjustYPosition();
    }

private:
    float maxInchY = 5;
    float minY = 720;  // as high as every canvas is at least
    float ownTop = 0;
    bool isForFingers = false;
    DESCRIBED(UIVerticalLimiter)
};
DESCRIBE(UIVerticalLimiter, SafeArea) {
    FIELDS(maxInchY, minY);
    OPERATIONS(AdjustYPosition, ShowForFingers);
}

}
