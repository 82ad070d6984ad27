// A camera that turns around something, for test scenes: the wheel leads away, the right mouse button turns. Buttons
// choose which animal stands there, and from which place one looks at it first.
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "game/foundation/Lists.h"

#include <cmath>
#include <numbers>

namespace game {

// The camera's place is not stored but built anew in LateFrame from x (turn around the vertical,
// in degrees), y (tilt) and distance. To move the view, change these three; a position set
// directly is overwritten as long as there is a target.
class SpawnerTest : public Component {
protected:
    void Started() override {
        const Vec3 turned = Owner().Euler();
        x = turned.y;
        // A tilt of 350 becomes -10, which lies in the range LateFrame allows; left at 350 it
        // would be clamped to 80.
        y = turned.x > 180 ? turned.x - 360 : turned.x;
        if (spawnsAnimals) Restart();
    }
    void LateFrame() override {
        if (!target) return;
        const Input& input = global<Input>();
        distance += input.wheel.y;
        if (input.IsDown("mouse right")) {
            x += input.mouseMoved.x * xSpeed / 1000;
            y -= input.mouseMoved.y * ySpeed / 1000;
        }
        y = Clamp(y, -20, 80);
        // Only the tilt that is shown is rounded to whole degrees. y itself keeps its fraction, so
        // slow mouse movements still add up.
        const Quat rotation = Quat::FromEuler({std::round(y), x, 0});
        Owner().SetRotation(rotation);
        // Steps back along the view from the point at height over the target, which therefore
        // stays in the middle.
        Owner().SetPosition(target->Position() + Vec3{0, height, 0} - rotation * Vec3{0, 0, distance});
    }
    void Gui() override {
        if (!spawnsAnimals) return;
        const gui::Window window("Animals", panel);
        Choose("ENEMY", enemy);
        Choose("PlSpawn", spawnPoint);
        if (gui::Button("RESTART")) Restart();
    }

private:
    static void Choose(const std::string& name, int& number) {
        const int step = global<Input>().IsDown("left shift") ? 5 : 1;
        gui::Text(name + " " + std::to_string(number));
        gui::Beside();
        // The name makes the label differ between the two rows, which would otherwise both have a
        // button "-".
        if (gui::Button("-##" + name)) number -= step;
        gui::Beside();
        if (gui::Button("+##" + name)) number += step;
    }
    void LookFrom(Vec3 place) {
        constexpr float degrees = 180 / std::numbers::pi_v<float>;
        const Vec3 ahead = target->Position() + Vec3{0, height, 0} - place;
        // At least 1, so that the division below has no zero when the place is the target point
        // itself.
        distance = std::max(Length(ahead), 1.f);
        x = std::atan2(ahead.x, ahead.z) * degrees;
        // Looking down is positive: from 5 above at a distance of 10, ahead.y is -5 and the tilt
        // asin(0.5), 30 degrees.
        y = std::asin(-ahead.y / distance) * degrees;
    }
    void Restart() {
        if (const Ref<Object> start = At(spawnPoints, spawnPoint)) LookFrom(start->Position());
        // The number is part of the template's name: 2 looks for "Enemy2".
        const Ref<Object> original = global<Scenes>().FindTemplate("Enemy" + std::to_string(enemy));
        if (creature) creature->Destroy();
        if (original) creature = Copy(original, target);
    }

    Ref<Object> target;
    float distance = 10, height = 0;   // the second over the target
    float xSpeed = 250, ySpeed = 250;  // degrees for 1000 pixels
    bool spawnsAnimals = false;
    int enemy = 2;
    float x = 0, y = 0;
    Ref<Object> creature;
    std::vector<Ref<Object>> spawnPoints;
    int spawnPoint = 0;
    gui::Place panel{20, 20, 260, 150};
    DESCRIBED(SpawnerTest)
};
DESCRIBE(SpawnerTest, Component) {
    FIELDS(target, distance, height, xSpeed, ySpeed, spawnsAnimals, enemy, spawnPoints, spawnPoint);
    OPERATIONS(Restart);
}

}
