// A camera's picture as a night-vision device shows it.
#include "engine/draw/Camera.h"

#include <cmath>

namespace game {

// Adds a pass to the camera beside it while enabled. Each enabling makes a new material, and mat
// keeps hold of it so that Disabled takes out just this pass and leaves the camera's others.
class GreenNightVision : public Component {
protected:
    void Enabled() override {
        mat = std::make_shared<Material>();
        mat->shader = shader;
        Owner().Get<Camera>()->passes.push_back(mat);
    }
    void Frame() override { mat->values.Set("time", std::sin(float(global<Clock>().time) * FrameTime())); }
    void Disabled() override { std::erase(Owner().Get<Camera>()->passes, mat); }

private:
    std::string shader = "night-vision";
    Resource<Material> mat;
    DESCRIBED(GreenNightVision)
};
DESCRIBE(GreenNightVision, Component) { FIELDS(shader); }

}
