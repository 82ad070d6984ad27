/*
 * Checks what the player is told about the animal in the aim: the info panel with its found and
 * lost events, the advice cloud after a miss or a poor hit, and the outline and screen colours
 * around a shot. The tests set up a target or a mission, turn the camera with AimAt where aim
 * matters, let frames pass and then read the panel, the cloud's text or the shader values. Where
 * an animal is released, EnemyDetect's Init follows the release. Time has to pass between cases,
 * so that one cloud or effect is gone before the next is judged.
 */
#include "game/hud/EnemyDetect.h"
#include "HuntTest.h"
#include "engine/audio/SoundSource.h"
#include "engine/canvas/Label.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/audiovisual/SceneShaders.h"
#include "game/hud/HitInfoCloud.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/StringManager.h"
#include "game/weapons/WeaponEffects.h"

using namespace tests;

namespace {

using EnemyDetectTest = HuntTest;

TEST_F(EnemyDetectTest, TellsOfTheAimedAnimalAndForgetsItSoonAfter) {
    const auto enemy = Release(3, {0, 0, 40});
    const Ref<Object> panel = FindObject("EnemyInfo")->FindChild("Panel");
    EnemyDetect::Events& events = global<EnemyDetect::Events>();
    events.onDetected.Add(nullptr, [] { Note("found"); });
    events.onFocusLost.Add(nullptr, [] { Note("lost"); });
    EnemyDetect::Instance()->Init();

    AimAt(enemy->dinoCenter->Position());
    Frames(20, 0.02);
    EXPECT_EQ(TakeNotes(), "found");
    EXPECT_TRUE(panel->IsActive());
    EXPECT_TRUE(enemy->properties->IsDetected());

    // Aiming 30 m above the ground misses the animal. After 15 frames, 0.3 s, the loss is noted
    // but the panel still stands; ten more make 0.5 s, which is past the 0.4 s it stays.
    AimAt({0, 30, 40});
    Frames(15, 0.02);
    EXPECT_EQ(TakeNotes(), "lost");
    EXPECT_TRUE(panel->IsActive()) << "for 0.4 s";
    Frames(10, 0.02);
    EXPECT_FALSE(panel->IsActive());
    EXPECT_FALSE(enemy->properties->IsDetected());

    AimAt(enemy->dinoCenter->Position());
    Frames(2, 0.02);
    GameController::Instance()->DisableControl();
    Frames(2, 0.02);
    EXPECT_FALSE(panel->IsActive()) << "nothing is told while a kill cam or the result is shown";
}

TEST_F(EnemyDetectTest, ABeginnerWhoMissesTheAimedAnimalReadsWhatHelps) {
    const auto enemy = Release(3, {0, 0, 40});
    EnemyDetect::Instance()->Init();
    struct Case {
        Vec3 aim;
        int shots;
        bool isTold;
    };
    // The advice needs both an animal in the aim and a player with few shots: 5 shots on target
    // open a cloud, 5 beside it or 500 on it do not.
    for (const Case& one : {Case{enemy->dinoCenter->Position(), 5, true},
                            {{0, 30, 40}, 5, false},
                            {enemy->dinoCenter->Position(), 500, false}}) {
        PlayerData::Prefs().totalShots = one.shots;
        AimAt(one.aim);
        Frames(20, 0.02);
        HitInfoCloud::OpenMissed();
        EXPECT_EQ(FindObject("HitClouds")->GetBelow<HitInfoCloud>().operator bool(), one.isTold) << one.shots;
        // Four seconds let an opened cloud go, or the next case could find it.
        Frames(40, 0.1);
    }
}

TEST_F(EnemyDetectTest, WhoHitsABeastWhereItHardlyMindsReadsWhereToAim) {
    global<TutorialManager>().step = TutorialStep::MainTutorialFinished;
    struct Case {
        MissionModes mode;
        int animal;
        HitBoxType hit;
        std::string advice;  // none: the organ alone
    };
    constexpr int husk = 1, packRunner = 3;
    for (const Case& one : {Case{MissionModes::Boss, packRunner, HitBoxType::BodyShot, "hit_cloud_aim_lungshot"},
                            {MissionModes::Boss, packRunner, HitBoxType::HeadShot, "hit_cloud_aim_lungshot"},
                            {MissionModes::Boss, packRunner, HitBoxType::LungShot, ""},
                            {MissionModes::Mission, husk, HitBoxType::BodyShot, "hit_cloud_aim_headshot"},
                            {MissionModes::Mission, husk, HitBoxType::BrainShot, ""},
                            {MissionModes::Mission, packRunner, HitBoxType::BodyShot, ""}}) {
        Mission().type = one.mode;
        Mission().killType = one.mode == MissionModes::Boss ? HitBoxType::LungShot : HitBoxType::Any;
        Mission().spawns.targetsID = {one.animal};
        HitInfoCloud::Open({0, 0, 40}, one.hit, 0);
        const std::string text = FindObject("HitClouds")->GetBelow<HitInfoCloud>()->Owner().GetBelow<Label>()->text;
        // An empty advice makes end empty, and ends_with is true of an empty end, so the colon
        // check below is what proves that the organ stands alone.
        const std::string end = one.advice.empty() ? "" : StringManager::Get(one.advice, {std::string()});
        EXPECT_TRUE(text.ends_with(end)) << text;
        EXPECT_EQ(text.find(':') != std::string::npos, !end.empty()) << text;
        Frames(40, 0.1);
    }
}

TEST_F(EnemyDetectTest, TheAimedAnimalAndTheShotAtItHaveLooksOfTheirOwn) {
    SceneShaders::Instance()->baseDinoShader = "dissolve";
    Release(3, {-300, 0, 40});
    const auto enemy = Release(3, {0, 0, 40});
    EnemyDetect::Instance()->Init();
    const auto colours = NewObject("Colours")->Add<SceneLUT>();
    const Resource<Texture> shot = Texture::Make(Pixels(1024, 32)), hit = Texture::Make(Pixels(1024, 32));
    colours->shootLutSettings = {shot, {{{0, 1}, {1, 1}}}};
    colours->customsShootLutSettings = {hit, {}};
    const auto effects = NewObject("Effects")->Add<WeaponEffects>();
    effects->shootAS = effects->Owner().Add<SoundSource>();

    const auto skin = enemy->Owner().GetBelow<SkinnedRenderer>();
    EXPECT_EQ(skin->OwnMaterial().shader, "dissolve");
    // First the aim is on the animal, which gives it the outline and the shot the colours of a
    // hit; then it goes past, and the plain shader and colours must be back.
    for (const auto& [point, shader, look] :
         {std::tuple{enemy->dinoCenter->Position(), "outlined", hit}, {Vec3{0, 30, 40}, "dissolve", shot}}) {
        AimAt(point);
        Frames(25, 0.02);
        EXPECT_EQ(skin->OwnMaterial().shader, shader);
        effects->ShootEffect(1, false);
        Frames(2, 0.02);
        EXPECT_EQ(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), look);
    }
    // The curve lasts from 0 to 1 s. With the 2 frames before, 42 frames make 0.84 s, so the
    // colours still hold; 20 more make 1.24 s and they are gone.
    Frames(40, 0.02);
    EXPECT_EQ(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), shot) << "as long as its curve";
    Frames(20, 0.02);
    EXPECT_NE(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), shot);
}

}
