#include "WholeEngine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/Particles.h"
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
                                       "children: [{name: Bird, ClipPlayer: {clips: [Circling], speed: 2}}]\n");
        scenery = Copy(global<Scenes>().FindTemplate("Scenery"));
        Frames(1);
    }
    float Flown(float seconds) {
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
    EXPECT_EQ(scenery->Get<Particles>()->timeScale, 0.25f);
    TimeManager::FreezeTime();
    EXPECT_EQ(Flown(1), 0);
    EXPECT_EQ(scenery->Get<Particles>()->timeScale, 0);
    TimeManager::SetTimeScale(Timelines::Global, 1);
    TimeManager::UnFreezeTime();
    EXPECT_NEAR(Flown(1), 2, 0.01f) << "each keeps a speed of its own";
}
