// A camera that turns around something, for test scenes: the wheel leads nearer, the right mouse button turns. Buttons
// choose which animal stands there.
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"

namespace game {

class SpawnerTest : public Component {
protected:
    void Started() override {
        const Vec3 turned = Owner().Euler();
        x = turned.y;
        y = turned.x > 180 ? turned.x - 360 : turned.x;
        if (spawnsAnimals) Restart();
    }
    void LateFrame() override {
        if (!target) return;
        const Input& input = global<Input>();
        distance = std::max(distance - input.wheel.y, 1.f);
        if (input.IsDown("mouse right")) {
            x += input.mouseMoved.x * speed;
            y = Clamp(y - input.mouseMoved.y * speed, -20, 80);
        }
        const Quat rotation = Quat::FromEuler({y, x, 0});
        Owner().SetRotation(rotation);
        Owner().SetPosition(target->Position() + Vec3{0, height, 0} - rotation * Vec3{0, 0, distance});
    }
    void Gui() override {
        if (!spawnsAnimals) return;
        const gui::Window window("Animals", place);
        gui::Text("ENEMY " + std::to_string(enemy));
        gui::Beside();
        const int step = global<Input>().IsDown("left shift") ? 5 : 1;
        if (gui::Button("-")) enemy = std::max(enemy - step, 2);
        gui::Beside();
        if (gui::Button("+")) enemy += step;
        if (gui::Button("RESTART")) Restart();
    }

private:
    void Restart() {
        const Ref<Object> original = global<Scenes>().FindTemplate("Enemy" + std::to_string(enemy));
        if (!original) return;
        if (creature) creature->Destroy();
        creature = Copy(original, target);
    }

    Ref<Object> target;
    float distance = 10, height = 1;
    float speed = 0.25f;  // degrees a pixel
    bool spawnsAnimals = false;
    int enemy = 2;
    float x = 0, y = 0;
    Ref<Object> creature;
    gui::Place place{20, 20, 260, 120};
    DESCRIBED(SpawnerTest)
};
DESCRIBE(SpawnerTest, Component) {
    FIELDS(target, distance, height, speed, spawnsAnimals, enemy);
    OPERATIONS(Restart);
}

}
