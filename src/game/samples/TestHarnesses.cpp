// Small helpers for test scenes, each with a button on the grid.
#include "engine/animation/Animator.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "game/audiovisual/GameQuality.h"
#include "game/content/StringData.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/BezierCurve3D.h"
#include "game/samples/GUIGrid.h"
#include "game/ui/PoolScroll.h"

#include <cmath>

namespace game {

namespace {

// Fires a trigger of the animals below it, which then move as their animations say, and changes their speed.
class AnimatorTester : public Component {
protected:
    // The controls come before the loop, so they are drawn once, however many animators there are.
    void Gui() override {
        trigger = GUIGrid::TextField(2, 1, trigger);
        const bool isShot = GUIGrid::Button(2, 2, "shoot");
        const bool isHeld = GUIGrid::RepeatButton(2, 3, "freeze");
        speed = GUIGrid::HorizontalSlider(speed, 2, 5, GUIGrid::Cell(2, 5).width, "speed", 0, 2);
        for (const auto& animator : Owner().GetAllBelow<Animator>()) {
            // Freezing does not touch the slider's value, so letting go brings back the speed from
            // before. It is set on each pass, so animators that are added later follow too.
            animator->speed = isHeld ? 0 : speed;
            animator->appliesRootMotion = true;
            if (isShot) animator->Trigger(trigger);
        }
    }

private:
    std::string trigger = "OnHit";
    float speed = 1;
    DESCRIBED(AnimatorTester)
};
DESCRIBE(AnimatorTester, Component) { FIELDS(trigger, speed); }

class InfravisionTester : public Component {  // all is seen by its heat, or as it is
public:
    // Asks for the present state instead of keeping a flag of its own, so the button still turns
    // it over after something else has switched it.
    void Click() {
        auto& values = global<GlobalShaderValues>();
        values.Switch("INFRA_ON", !values.IsOn("INFRA_ON"));
    }

protected:
    void Gui() override {
        if (GUIGrid::Button(7, 2, "heat")) Click();
    }
    // The switch is global and would stay on after this component is gone.
    void Destroyed() override { global<GlobalShaderValues>().Switch("INFRA_ON", false); }
    DESCRIBED(InfravisionTester)
};
DESCRIBE(InfravisionTester, Component) { OPERATIONS(Click); }

class ShadowTester : public Component {  // the kinds that animals can have, one after the other
public:
    void ChooseNext() {
        // The remainder leads from the last kind back to the first: 0, 1, 2, 0.
        GameQuality::SetShadows(GameQuality::Shadows((int(GameQuality::GetShadows()) + 1) % 3));
        // Comes after SetShadows, so that a body that asks for the kind finds the new one.
        for (const auto& animal : FindAll<NavPointEnemyController>()) animal->body->EnableShadows();
    }

protected:
    void Gui() override {
        if (GUIGrid::Button(7, 3, "shadow")) ChooseNext();
    }
    // Goes back to Realtime, whatever was set before the test.
    void Destroyed() override { GameQuality::SetShadows(GameQuality::Shadows::Realtime); }
    DESCRIBED(ShadowTester)
};
DESCRIBE(ShadowTester, Component) { OPERATIONS(ChooseNext); }

class ScrollTester : public Component {  // fills the long list beside it; one row may be pinned
protected:
    // The list gets Fill along with the number of rows and calls on it for their texts, so the
    // rows need not be written here.
    void Started() override { Owner().Get<PoolScroll>()->RefreshList(items, {this, &ScrollTester::Fill}, followed); }

private:
    // The index counts from 0 and the text from 1: row 0 shows "1", row 999 "1000". All labels of
    // a row get the same number.
    void Fill(GenericListItem& row, int index) {
        for (int i = 0; i < int(row.labels.size()); ++i) row.SetLabel(i, std::to_string(index + 1));
    }

    int items = 1000, followed = -1;
    DESCRIBED(ScrollTester)
};
DESCRIBE(ScrollTester, Component) { FIELDS(items, followed); }

class AngleTest : public Component {  // tells how much higher its target stands, in radians
public:
    // The height between the two, divided by their distance, is the sine of the angle: 3 higher at
    // a distance of 5 gives asin(0.6), about 0.64. A lower target gives a negative angle.
    static float CalculateAngle(Vec3 origin, Vec3 target) {
        return std::asin((target.y - origin.y) / Distance(origin, target));
    }

protected:
    void Gui() override {
        GUIGrid::Box(8, 0, TextArgument(CalculateAngle(Owner().Position(), target->Position())).text);
    }

private:
    Ref<Object> target;
    DESCRIBED(AngleTest)
};
DESCRIBE(AngleTest, Component) { FIELDS(target); }

// Draws a curve with its four points and the lines across them, and one from here to the peak of the turn.
class PointTestOld : public Component {
protected:
    // The positions are read once, so the lines do not follow points that move later.
    void Started() override {
        const Vec3 a = points[0]->Position(), b = points[1]->Position(), c = points[2]->Position(),
                   d = points[3]->Position(), here = Owner().Position();
        for (const auto& [from, to] : {std::pair(a, c), {b, d}, {a, d}}) Draw({from, to}, {1, 0.92f, 0.016f, 1});
        // The inner call finds where the diagonals a-c and b-d cross. The outer one prolongs the
        // line from here through that crossing until it meets a-d; the peak therefore lies on the
        // line a-d and has its height.
        const Vec3 peak = WhereTheyCross(a, d, here, WhereTheyCross(a, c, b, d));
        Draw({here, peak}, {0, 0, 1, 1});
        const BezierCurve3D curve(a, b, c, d);
        std::vector<Vec3> way;
        // Both ends belong to the curve, so 50 steps give 51 points, from 0 to 1.
        for (int i = 0; i <= steps; ++i) way.push_back(curve.GetPoint(float(i) / steps));
        Draw(std::move(way), {1, 0, 0, 1});
        for (const Vec3 point : {a, b, c, d}) Mark(point, {0, 1, 0, 1});
        Mark(peak, {0, 0, 1, 1});
    }

private:
    static constexpr int steps = 50;
    static Vec3 WhereTheyCross(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {  // lines a-b and c-d, seen from above
        const Vec3 one = b - a, other = d - c, between = c - a;
        // Zero when the lines run parallel seen from above; then there is no single crossing and a
        // is returned. Otherwise the quotient below is the part of the way from a to b. With a (0,
        // 0, 0), b (2, 0, 0), c (1, 0, -1) and d (1, 0, 1), turn is 4 and the part 2 / 4, which
        // gives (1, 0, 0). The part may be below 0 or above 1, as the lines go on beyond their
        // ends. The height is that of a-b.
        const float turn = one.x * other.z - one.z * other.x;
        return turn == 0 ? a : a + one * ((between.x * other.z - between.z * other.x) / turn);
    }
    void Mark(Vec3 point, Colour colour) {
        // A mark is an upright line as long as it is wide, 0.1 each way, and so looks like a
        // square.
        constexpr float half = 0.05f;
        Draw({point - Vec3{0, half, 0}, point + Vec3{0, half, 0}}, colour, 2 * half);
    }
    void Draw(std::vector<Vec3> line, Colour colour, float width = 0.03f) {
        // Each line needs an object of its own, since a renderer holds one list of points with one
        // width and colour.
        const Ref<LineRenderer> drawn = NewObject("Line", Owner())->Add<LineRenderer>();
        drawn->materials = {Resource<Material>("marker")};
        drawn->points = std::move(line);
        drawn->startWidth = drawn->endWidth = width;
        drawn->startColour = drawn->endColour = colour;
    }

    std::array<Ref<Object>, 4> points;
    DESCRIBED(PointTestOld)
};
DESCRIBE(PointTestOld, Component) { FIELDS(points); }

class ReferenceSpawner : public Component {
public:
    // Keeps no hold on the copy: each press adds another one, and none is removed here.
    void Spawn() { Copy(reference); }

protected:
    void Gui() override {
        if (gui::Button("INSTANTIATE", {0, 0, 300, 100})) Spawn();
    }

private:
    Ref<Object> reference;
    DESCRIBED(ReferenceSpawner)
};
DESCRIBE(ReferenceSpawner, Component) {
    FIELDS(reference);
    OPERATIONS(Spawn);
}

class Test1 : public Component {  // Escape switches an object off and on
protected:
    void Frame() override {
        // Acts on the press alone, so holding the key does not switch the object again in each
        // frame.
        if (global<Input>().WentDown("escape")) toggled->SetActive(!toggled->IsActive());
    }

private:
    Ref<Object> toggled;
    DESCRIBED(Test1)
};
DESCRIBE(Test1, Component) { FIELDS(toggled); }

}

}
