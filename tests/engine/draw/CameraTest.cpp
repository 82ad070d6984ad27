#include "PictureTest.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"

using namespace engine;

namespace {

constexpr Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

class CameraTest : public tests::PictureTest {};

TEST_F(CameraTest, PointsAndRaysMeetWhatIsDrawn) {
    const auto camera = MakeCamera({3, 1, -4});
    camera->Owner().SetEuler({10, -35, 5});
    for (const float flatHeight : {0.0f, 5.0f}) {
        camera->flatHeight = flatHeight;
        const Vec3 there = camera->ToWorld({50, 30, 6});
        const Vec3 back = camera->ToScreen(there);
        EXPECT_NEAR(back.x, 50, 0.01f);
        EXPECT_NEAR(back.y, 30, 0.01f);
        EXPECT_NEAR(back.z, 6, 0.001f);
        const Ray ray = camera->ToRay({50, 30});
        EXPECT_LT(Distance(ray.At(Distance(ray.origin, there)), there), 0.001f);

        const auto square = Square(green, there, 0.3f);
        square->Owner().SetRotation(camera->Owner().Rotation());
        const Pixels pixels = TakePicture();
        EXPECT_EQ(HueAt(pixels, 50, 35 - 30), "g");
        EXPECT_EQ(HueAt(pixels, 50, 30), "");
        square->Owner().Destroy();
        Frames(1);
    }
    EXPECT_LT(camera->ToScreen(camera->Owner().ToWorld({0, 0, -1})).z, 0);
}

TEST_F(CameraTest, LaterCamerasDrawOverEarlierOnes) {
    Square(red, {0, 0, 0}, 9);
    const auto near = Square(blue, {0, 0, 5}, 2);
    near->Owner().layer = 3;
    const auto over = MakeCamera();
    over->order = 2;
    over->mask = 1 << 3;
    over->clear = Camera::Clear::DepthOnly;
    MakeCamera()->mask = ~(1 << 3);
    const Pixels pixels = TakePicture();
    EXPECT_EQ(HueAt(pixels, 32, 18), "b");
    EXPECT_EQ(HueAt(pixels, 2, 18), "r");
}

TEST_F(CameraTest, APictureShowsWhatThePresentCameraSees) {
    Square(red, {});
    Square(green, {20, 0, 0});
    const auto first = MakeCamera();
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r");
    first->SetEnabled(false);
    MakeCamera({20, 0, -2});
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "g");
}

TEST_F(CameraTest, OnlyWhatAPassLooksAtIsDrawn) {
    Square(red, {}, 0.3f);
    Square(green, {1, 0, 0}, 0.3f);
    const auto camera = MakeCamera();
    TakePicture();
    const int all = global<Screen>().triangles;
    const auto pass = std::make_shared<Material>(Material{.shader = "smooth"});
    pass->values.Set("shown", 0.4f);
    camera->passes.push_back(pass);
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r");
    EXPECT_LT(global<Screen>().triangles, all);
}

TEST_F(CameraTest, AnAnimalThatIsSmallInThePictureTakesFewerTriangles) {
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
    const auto camera = MakeCamera({-1, 1, 0});
    camera->Owner().SetEuler({0, 90, 0});
    TakePicture();
    const int near = global<Screen>().triangles;
    camera->Owner().at.x = -90;
    camera->fieldOfView = 3;
    EXPECT_NE(HueAt(TakePicture(), 32, 18), "");
    EXPECT_LT(global<Screen>().triangles, near / 2);
}

TEST_F(CameraTest, ATextureHoldsWhatACameraSaw) {
    Square(green, {0, 0, 0}, 9);
    const auto camera = MakeCamera();
    camera->target = Texture::MakeTarget(8, 8);
    camera->SetEnabled(false);
    camera->Render();
    EXPECT_EQ(HueAt(camera->target->Read(), 4, 4), "g");

    const auto shown = Square({1, 1, 1, 1}, {20, 0, 0}, 9);
    shown->OwnMaterial().values.Set("picture", camera->target);
    MakeCamera({20, 0, -2});
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "g");
}

TEST_F(CameraTest, OnlyFrontsAreSeenUnlessBothSidesAreWanted) {
    MakeCamera();
    const auto square = Square(red, {}, 9, {0, 180, 0});
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "");
    square->OwnMaterial().values.Set("twoSided", 1.0f);
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r");
}

TEST_F(CameraTest, AMirroredThingIsSeenFromOutsideToo) {
    MakeCamera();
    const auto square = Square(red, {-0.6f, 0, 0});
    const auto mirrored = Copy(square);  // of the same mesh and material
    mirrored->Owner().at.x = 0.6f;
    mirrored->Owner().scale.x = -1;
    const Pixels pixels = TakePicture();
    EXPECT_EQ(HueAt(pixels, 21, 18), "r");
    EXPECT_EQ(HueAt(pixels, 43, 18), "r");
    mirrored->Owner().SetEuler({0, 180, 0});
    EXPECT_EQ(HueAt(TakePicture(), 43, 18), "") << "its inside stays unseen";
}

TEST_F(CameraTest, NearerValuesWin) {
    MakeCamera();
    const auto square = Square({1, 1, 1, 1}, {}, 9);
    const auto hue = [&] { return HueAt(TakePicture(), 32, 18); };
    global<GlobalShaderValues>().Set("tint", red);
    EXPECT_EQ(hue(), "r");
    square->OwnMaterial().values.Set("tint", green);
    EXPECT_EQ(hue(), "g");
    square->values.Set("tint", blue);
    EXPECT_EQ(hue(), "b");
    square->values.Remove("tint");
    EXPECT_EQ(hue(), "g");
}

TEST_F(CameraTest, OneShaderCanStandForAllAndAnotherEndsThePicture) {
    std::filesystem::create_directories(folder / "shaders");
    std::ofstream(folder / "shaders/blue.frag") << "out vec4 screen;\nvoid main() { screen = vec4(0, 0, 1, 1); }\n";
    std::ofstream(folder / "shaders/turned.frag") << "uniform sampler2D picture;\nin vec2 place;\nout vec4 screen;\n"
                                                     "void main() { screen = texture(picture, place).brga; }\n";
    const auto camera = MakeCamera();
    Square(red, {}, 9);
    camera->replacement = "blue";
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "b");
    const auto pass = std::make_shared<Material>();
    pass->shader = "turned";
    camera->passes.emplace_back(pass);
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r");
}

TEST_F(CameraTest, OfALongMeshThePartInSightIsDrawn) {
    constexpr int length = 400;
    const auto row = Square(red, {}, 1);
    const auto mesh = std::make_shared<Mesh>(*row->mesh);
    const Mesh one = *mesh;
    mesh->card = nullptr;
    mesh->indices.clear();
    mesh->positions.clear();
    mesh->colours.clear();
    for (int i = 0; i < length; ++i) {
        for (const unsigned index : one.indices) mesh->indices.push_back(index + unsigned(i) * 4);
        for (const Vec3 at : one.positions) mesh->positions.push_back(at + Vec3{float(i), 0, 0});
        mesh->colours.insert(mesh->colours.end(), 4, i % 2 ? green : blue);
    }
    mesh->normals.assign(mesh->positions.size(), {0, 0, -1});
    mesh->places.clear();
    mesh->parts = {{0, int(mesh->indices.size()), "plain"}};
    mesh->Changed();
    row->mesh = mesh;
    const auto camera = MakeCamera();
    for (const int place : {0, 63, 64, 201, length - 1}) {
        camera->Owner().at = {float(place), 0, -2};
        EXPECT_EQ(HueAt(TakePicture(), 32, 18), place % 2 ? "g" : "b") << place;
    }
}

struct Watcher : Component {
    void VisibilityChanged(bool isVisible) override { tests::Note(isVisible ? "seen" : "unseen"); }
    DESCRIBED(Watcher)
};
DESCRIBE(Watcher, Component) {}

TEST_F(CameraTest, ObjectsLearnWhetherACameraSeesThem) {
    const auto camera = MakeCamera();
    const auto square = Square(red, {});
    square->Owner().Add<Watcher>();
    Frames(2);
    EXPECT_EQ(tests::TakeNotes(), "seen");
    EXPECT_TRUE(square->IsVisible());
    square->Owner().at = {0, 0, -9};
    Frames(2);
    EXPECT_EQ(tests::TakeNotes(), "unseen");
    EXPECT_FALSE(square->IsVisible());

    square->Owner().at = {};
    for (const bool isOn : {true, false, true}) {
        square->SetEnabled(isOn);
        Frames(2);
        EXPECT_EQ(tests::TakeNotes(), isOn ? "seen" : "unseen") << "also by being switched";
        EXPECT_EQ(square->IsVisible(), isOn);
    }
}

TEST_F(CameraTest, TheSunCastsShadows) {
    const auto camera = MakeCamera({6, 8, 0});
    camera->Owner().LookAt({});
    const auto ground = Square({1, 1, 1, 1}, {}, 30, {90, 0, 0});
    ground->materials[0] = Resource<Material>("plain");
    const Ref<Object> sun = NewObject("sun");
    sun->SetEuler({60, 0, 0});
    sun->Add<Sun>();
    const auto brightness = [](const Pixels& pixels) { return int(pixels.At(32, 18)[0]); };
    const int lit = brightness(TakePicture());
    const auto roof = Square(red, {0, 5, -3}, 2, {90, 0, 0});  // on the way from the sun to the ground's middle
    const int shaded = brightness(TakePicture());
    EXPECT_GT(lit, shaded + 40);
    Frames(40);  // long enough to be taken for something that never moves
    EXPECT_EQ(brightness(TakePicture()), shaded);
    roof->Owner().at.z += 8;
    EXPECT_EQ(brightness(TakePicture()), lit);
    roof->Owner().at.z -= 8;
    EXPECT_EQ(brightness(TakePicture()), shaded);
    Frames(40);
    EXPECT_EQ(brightness(TakePicture()), shaded);
    roof->castsShadow = false;
    EXPECT_EQ(brightness(TakePicture()), lit);
}

TEST_F(CameraTest, ANarrowerViewShowsFinerShadows) {
    const auto camera = MakeCamera({0, 30, -30});
    camera->Owner().LookAt({});
    Square({1, 1, 1, 1}, {}, 90, {90, 0, 0})->materials[0] = Resource<Material>("plain");
    Square(red, {0, 1, 0}, 1, {90, 20, 0});
    const Ref<Object> sun = NewObject("sun");
    sun->SetEuler({80, 0, 0});
    sun->Add<Sun>();
    camera->fieldOfView = 28;
    TakePicture();
    camera->fieldOfView = 4;
    const Pixels zoomed = TakePicture();
    sun->SetEuler({70, 0, 0});
    TakePicture();
    sun->SetEuler({80, 0, 0});
    EXPECT_EQ(zoomed.bytes, TakePicture().bytes);  // now the shadows are drawn anew
}

TEST_F(CameraTest, AShadowHasNoGapsThroughAScope) {
    const auto camera = MakeCamera({0, 20, 0});
    camera->Owner().SetEuler({10, 0, 0});
    camera->fieldOfView = 10;  // the ground from 80 to 230 metres
    Square({1, 1, 1, 1}, {}, 900, {90, 0, 0})->materials[0] = Resource<Material>("plain");
    Square(red, {0, 60, 0}, 900, {90, 0, 0});  // a roof over all
    const Ref<Object> sun = NewObject("sun");
    sun->SetEuler({80, 0, 0});
    sun->Add<Sun>();
    Frames(10);
    const Pixels pixels = TakePicture();
    for (int y = 1; y < 36; ++y) EXPECT_NEAR(pixels.At(32, y)[0], pixels.At(32, y - 1)[0], 2) << y;
}

TEST_F(CameraTest, ACameraThatJumpsFarAwaySeesTheSameShadows) {
    global<Screen>().detail = 0.5f;
    const auto camera = MakeCamera({-150, 30, -60});
    camera->Owner().SetEuler({25, 0, 0});
    Square({1, 1, 1, 1}, {}, 900, {90, 0, 0})->materials[0] = Resource<Material>("plain");
    for (const float x : {-150.0f, 20.0f, 35.0f}) Square(red, {x, 8, 10}, 12, {90, 20, 0});
    const Ref<Object> sun = NewObject("sun");
    sun->SetEuler({60, 30, 0});
    sun->Add<Sun>();
    TakePicture();
    camera->Owner().SetPosition({30, 35, -50});
    const Pixels jumped = TakePicture();
    sun->SetEuler({70, 0, 0});
    EXPECT_NE(jumped.bytes, TakePicture().bytes);
    sun->SetEuler({60, 30, 0});
    EXPECT_EQ(jumped.bytes, TakePicture().bytes);  // now the shadows are drawn anew
}

}
