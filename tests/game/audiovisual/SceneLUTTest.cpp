/*
 * Checks which colour table SceneLUT puts into the global _LutTex. The normal table holds until a
 * shot or kill cam replaces it, and blending gives a texture that is neither of the two.
 * Destroying the component clears the global value.
 */
#include "game/audiovisual/SceneLUT.h"

#include "WholeEngine.h"

using namespace tests;
using namespace game;

namespace {

class SceneLUTTest : public WholeEngine {
protected:
    SceneLUTTest() {
        for (Resource<Texture>* cube : {&normal, &shot, &killCam}) *cube = Texture::Make(Pixels(1024, 32));
        colours->defaultLutSettings.lutTex = normal;
        // The curve falls from 1 at time 0 to 0 at time 1. So a shot begins with its own table in
        // full and is an even mix at 0.5.
        colours->shootLutSettings = {shot, {{{0, 1}, {1, 0}}}};
        colours->killCamPart1LutSettings.lutTex = killCam;
        colours->SetNormalLut();
    }
    Resource<Texture> Shown() {
        // The global value is read after a frame has run, so that the component has had its turn
        // to set it.
        Frames(1);
        return global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex");
    }

    Ref<SceneLUT> colours = NewObject("Colours")->Add<SceneLUT>();
    Resource<Texture> normal, shot, killCam;
};

}

TEST_F(SceneLUTTest, AShotBlendsOverAndBack) {
    EXPECT_EQ(Shown(), normal);
    colours->PrepareLut(LutAnimTypes::Shoot);
    colours->ChangeCurrentLut(LutAnimTypes::Shoot);
    colours->SetBlendTime(LutAnimTypes::Shoot, 0);
    EXPECT_EQ(Shown(), shot);
    colours->SetBlendTime(LutAnimTypes::Shoot, 0.5f);
    const Resource<Texture> mix = Shown();
    EXPECT_TRUE(mix && !(mix == normal) && !(mix == shot));
    colours->EndBlendAnimCurrent(0);
    EXPECT_EQ(Shown(), normal) << "a shot passes and leaves the normal colours";
}

TEST_F(SceneLUTTest, TheKillCamHasColoursOfItsOwnUntilTheyAreReset) {
    colours->SetKillCamLut();
    EXPECT_EQ(Shown(), killCam);
    colours->ResetToDefault();
    EXPECT_EQ(Shown(), normal);
}

TEST_F(SceneLUTTest, TheNextSceneStartsUnchanged) {
    EXPECT_EQ(Shown(), normal);
    colours->Owner().Destroy();
    EXPECT_FALSE(Shown());
}
