#include "PictureTest.h"
#include "engine/draw/Particles.h"
#include "engine/draw/TextRenderer.h"

using namespace engine;

namespace {

class FlatRendererTest : public tests::PictureTest {
protected:
    // The whole screen shows 6.4 x 3.6 m, ten pixels a metre, from its middle.
    FlatRendererTest() {
        const auto camera = MakeCamera({0, 0, -5});
        camera->flatHeight = 3.6f;
        WriteFile("scenes/Air", "name: Air\nAir: {hasFog: no}\n");
        global<Scenes>().Load("Air", Scenes::Others::Keep);
        Frames(1);
    }
    template<class T> static Ref<T> Make(Vec3 at = {}) {
        const Ref<Object> object = NewObject("flat");
        object->at = at;
        return object->Add<T>();
    }
};

TEST_F(FlatRendererTest, SpritesTurnToTheCameraOrStandStill) {
    const auto sprite = Make<SpriteRenderer>();
    sprite->colour = {1, 0, 0, 1};
    sprite->size = {2, 1};
    sprite->Owner().SetEuler({0, 90, 0});
    EXPECT_EQ(HueAt(TakePicture(), 40, 18), "");
    sprite->facesCamera = true;
    EXPECT_EQ(HueAt(TakePicture(), 40, 18), "r");
}

TEST_F(FlatRendererTest, LinesRunThroughTheirPoints) {
    const auto line = Make<LineRenderer>({0, 1, 0});
    line->points = {{-2, -1, 0}, {2, -1, 0}, {2, 0, 0}};
    line->startWidth = line->endWidth = 0.4f;
    line->startColour = line->endColour = {0, 1, 0, 1};
    Pixels pixels = TakePicture();
    EXPECT_EQ(HueAt(pixels, 32, 28), "g");
    EXPECT_EQ(HueAt(pixels, 52, 23), "g");
    EXPECT_EQ(HueAt(pixels, 32, 18), "");
    line->isInWorld = false;
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "g");
}

TEST_F(FlatRendererTest, TextsStandInTheWorld) {
    const auto text = Make<TextRenderer>();
    text->text = "III";
    text->height = 2;
    text->colour = {0, 0, 1, 1};
    const Pixels pixels = TakePicture();
    const Vec3 size = text->WorldBounds().Size();
    int inked = 0;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) inked += HueAt(pixels, x, y) == "b";
    EXPECT_GT(inked, 20);
    EXPECT_LT(float(inked), size.x * size.y * 100);
}

TEST_F(FlatRendererTest, ParticlesFlyForTheirTime) {
    const auto particles = Make<Particles>();
    particles->Stop();
    particles->Clear();
    particles->rate = 10;
    particles->duration = 1;
    particles->bursts.resize(2);
    particles->bursts[0].count = 5;
    particles->bursts[1].count = 7;
    particles->bursts[1].time = 0.5f;
    particles->life = {2, 2};
    particles->speed = {1, 1};
    particles->angle = 0;
    particles->pull = {0, -1, 0};
    particles->Play();
    EXPECT_EQ(particles->Count(), 5);
    Frames(11);
    EXPECT_EQ(particles->Count(), 22);
    const auto& first = particles->Flying()[0];
    EXPECT_NEAR(first.at.z, 1.1f, 0.001f);
    EXPECT_NEAR(first.at.y, -1.1f * 1.1f / 2, 0.05f);
    EXPECT_TRUE(particles->WorldBounds().Holds(first.at));
    particles->Pause();
    Frames(30);
    EXPECT_EQ(particles->Count(), 22);
    particles->Pause(false);
    Frames(10);
    EXPECT_LE(particles->Count(), 17);  // the first burst is over
    EXPECT_TRUE(particles->IsPlaying());
    Frames(12);
    EXPECT_FALSE(particles->IsPlaying());
}

TEST_F(FlatRendererTest, ACopyBurstsWhereItIsPut) {
    WriteFile("templates/Burst", "{name: Burst, Particles: {rate: 0, bursts: [{count: 5}]}}");
    const Ref<Object> copy = Copy(global<Scenes>().FindTemplate("Burst"));
    copy->SetPosition({0, 9, 0});
    Frames(1);
    ASSERT_EQ(copy->Get<Particles>()->Count(), 5);
    EXPECT_GT(copy->Get<Particles>()->Flying()[0].at.y, 8);
}

TEST_F(FlatRendererTest, ParticlesBesideAndBelowOthersBeginByThemselves) {
    const std::string burst = "{rate: 0, speed: 0, life: 9, bursts: {count: 5}}";
    const std::string waiting = "{rate: 0, playsAtStart: no, bursts: {count: 5}}";
    WriteFile("templates/Fire", "{name: Fire, Particles: [" + waiting + ", " + burst + ", " + burst +
                                    "], children: [{name: Sparks, Particles: " + waiting + "}]}");
    const Ref<Object> fire = Copy(global<Scenes>().FindTemplate("Fire"));
    const auto all = fire->GetAllBelow<Particles>();
    fire->at = {0, 9, 0};  // its maker puts it in its place only now
    const auto look = [&] {
        Frames(1);
        for (std::size_t i = 0; i < all.size(); ++i) {
            EXPECT_EQ(all[i]->Count(), i == 1 || i == 2 ? 5 : 0) << i;
            for (const Particles::Particle& particle : all[i]->Flying()) EXPECT_EQ(particle.at.y, 9) << i;
        }
    };
    look();
    all[1]->SetEnabled(false);
    all[1]->SetEnabled(true);
    look();
}

}
