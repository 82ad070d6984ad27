/*
 * Checks that scenery keeps to the game's time, to heat vision and to the light baked for it, and
 * that a whole map can be heard. The fixture copies one template with mist of its own and a bird
 * that has a clip and particles. Time is changed through TimeManager and heat vision through
 * InfraMatChanger or the global INFRA_ON switch. The tests then read the effect from clips,
 * particles, renderers or the sound samples.
 */
#include "WholeEngine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/audio/SoundSource.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/InfraMatChanger.h"
#include "game/foundation/TimeManager.h"

using namespace tests;
using namespace game;

namespace {

class SceneryTest : public WholeEngine {
protected:
    SceneryTest() {
        WriteFile("templates/Scenery", "name: Scenery\n"
                                       "AnimatedSceneObject: {}\n"
                                       "ParticleSceneObject: {}\n"
                                       "Particles: {isLooping: yes}\n"
                                       "InfraObject: {disableOnInfra: yes}\n"
                                       "children: [{name: Bird, ClipPlayer: {clips: [Circling], speed: 2}, "
                                       "Particles: {isLooping: yes}}]\n");
        scenery = Copy(global<Scenes>().FindTemplate("Scenery"));
        Frames(1);
    }
    float Flown(float seconds) {
        // The result is clip time, not game time: the bird's clip has speed 2, so one second gives
        // 2, and 0.5 at a time scale of 0.25.
        const float before = scenery->GetBelow<ClipPlayer>()->Time();
        Frames(10, seconds / 10);
        return scenery->GetBelow<ClipPlayer>()->Time() - before;
    }
    Ref<Object> scenery;
};

}

TEST_F(SceneryTest, MovesWithTheGamesTime) {
    EXPECT_NEAR(Flown(1), 2, 0.01f);
    TimeManager::SetTimeScale(Timelines::Global, 0.25f);
    EXPECT_NEAR(Flown(1), 0.5f, 0.01f);
    for (const Ref<Particles>& dust : scenery->GetAllBelow<Particles>()) EXPECT_EQ(dust->pace, 0.25f);
    TimeManager::FreezeTime();
    EXPECT_EQ(Flown(1), 0);
    EXPECT_EQ(scenery->Get<Particles>()->pace, 0);
    // The scale is restored while time still stands, so unfreezing has to pick up the new scale
    // and not the 0.25 from before.
    TimeManager::SetTimeScale(Timelines::Global, 1);
    TimeManager::UnFreezeTime();
    EXPECT_NEAR(Flown(1), 2, 0.01f) << "each keeps a speed of its own";
}

TEST_F(SceneryTest, MistIsNotInTheWayOfHeatVision) {
    const auto mist = scenery->Get<Particles>();
    const auto vision = FindAll<InfraMatChanger>();
    ASSERT_EQ(vision.size(), 1u);
    // The mist needs some frames before there is a particle to look at; at(0) would throw on an
    // empty list.
    Frames(10, 0.05);
    vision[0]->InfraOn();
    EXPECT_TRUE(mist->isHidden);
    const float age = mist->Flying().at(0).age;
    Frames(4, 0.05);
    vision[0]->InfraOff();
    EXPECT_FALSE(mist->isHidden);
    // Four frames of 0.05 seconds add 0.2 to its age although it was hidden, so hiding stops the
    // drawing and not the movement.
    EXPECT_NEAR(mist->Flying().at(0).age, age + 0.2f, 0.01f) << "it has drifted on";
    vision[0]->InfraOn();
    for (const bool isHeat : {false, true}) {
        scenery->SetActive(false);
        // The switch is thrown while the mist is inactive and without InfraOn or InfraOff, so the
        // mist has to read it when it becomes active again.
        global<GlobalShaderValues>().Switch("INFRA_ON", isHeat);  // heat vision ends or begins meanwhile
        scenery->SetActive(true);
        EXPECT_EQ(mist->isHidden, isHeat);
    }
}

TEST_F(SceneryTest, AThingThatTakesAnothersPlaceTakesItsBakedLight) {
    WriteFile("templates/Twins",
              "name: Twins\n"
              "children:\n"
              "- {name: First, MeshRenderer: {enabled: no, lightMap: 1, lightPart: [0.5, 0.5, 0, 0.5]}, "
              "InfraObject: {isTemplate: yes, disableOnInfra: yes}}\n"
              "- {name: Second, MeshRenderer: {}, InfraObject: {templateRenderer: ../First}}\n");
    const Ref<Object> twins = Copy(global<Scenes>().FindTemplate("Twins"));
    const auto light = twins->FindChild("Second")->Get<Renderer>();
    EXPECT_EQ(light->lightMap, 1);
    EXPECT_EQ(light->lightPart.w, 0.5f);
    EXPECT_FALSE(twins->FindChild("First")->Get<Renderer>()->IsEnabled()) << "as the scene has it";
    // The first twin lends its light but is itself disabled, and a change of material must not
    // enable it.
    for (const Ref<InfraMatChanger>& twin : twins->GetAllBelow<InfraMatChanger>()) twin->InfraOn();
    EXPECT_FALSE(twins->FindChild("First")->Get<Renderer>()->IsEnabled()) << "heat vision brings nothing to light";
}

TEST_F(WholeEngine, TheHarbourSoundsFromWhereItsThingsAre) {
    Copy(global<Scenes>().FindTemplate("maps/Map1Harbor"));
    const Ref<Object> ear = NewObject("Ear");
    ear->Add<Listener>();
    const auto heardAt = [&](Vec3 place) {
        ear->SetPosition(place);
        Frames(5);
        // What was heard on the way to the new place is thrown away, so that the sum covers just
        // the 40 frames that follow.
        TakeHeardSamples();
        Frames(40);
        double sum = 0;
        for (const float sample : TakeHeardSamples()) sum += double(sample) * double(sample);
        return sum;
    };
    const double quay = heardAt({13, 4, 62}), farAway = heardAt({-1500, 4, 62});
    EXPECT_GT(quay, 0);
    EXPECT_GT(quay, 5 * farAway);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}
