/*
 * Checks what the display tells of an animal in the hunt: the name panel while it is aimed at, its
 * health bar, the cloud over a hit, and the outline and colour table that go with aim and shot.
 * The tests release animals, turn the camera and let frames pass, since the aim is noticed as time
 * runs. Where aiming matters, sight->Init() comes after the release and before the first AimAt.
 * Events, the mission and the shader values are global, so tests set or raise them directly.
 */
#include "game/hud/EnemyDetect.h"
#include "../enemies/HuntTest.h"
#include "engine/audio/SoundSource.h"
#include "engine/canvas/Label.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/audiovisual/SceneShaders.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/hud/HitInfoCloud.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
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
    Level::Current()->sight->Init();

    AimAt(enemy->dinoCenter->Position());
    Frames(20, 0.02);
    // Twenty frames on the animal leave a single note, so the event marks the change and is not
    // raised anew while the aim stays. Taking the notes empties them, which is why the next check
    // reads "lost" alone.
    EXPECT_EQ(TakeNotes(), "found");
    EXPECT_TRUE(panel->IsActive());
    EXPECT_TRUE(enemy->body->IsDetected());

    AimAt({0, 30, 40});
    // 15 frames of 0.02 s make 0.3 s, which is within the 0.4 s the panel lingers; the ten after
    // them make 0.5 s, which is past it.
    Frames(15, 0.02);
    EXPECT_EQ(TakeNotes(), "lost");
    EXPECT_TRUE(panel->IsActive()) << "for 0.4 s";
    Frames(10, 0.02);
    EXPECT_FALSE(panel->IsActive());
    EXPECT_FALSE(enemy->body->IsDetected());

    AimAt(enemy->dinoCenter->Position());
    Frames(2, 0.02);
    Level::Current()->play->DisableControl();
    Frames(2, 0.02);
    EXPECT_FALSE(panel->IsActive()) << "nothing is told while a kill cam or the result is shown";

    Level::Current()->ReturnControl();
    Frames(2, 0.02);
    // The aim leaves the animal just before control is taken away, so the panel is up only because
    // it lingers. Losing control has to end that as well, not just a panel whose animal is still
    // aimed at.
    AimAt({0, 30, 40});
    Frames(2, 0.02);
    EXPECT_TRUE(panel->IsActive());
    Level::Current()->play->DisableControl();
    Frames(2, 0.02);
    EXPECT_FALSE(panel->IsActive()) << "nor of the one before";
}

TEST_F(EnemyDetectTest, WhoFellIsNamedUntilTheAimLeavesHim) {
    const auto enemy = Release(3, {0, 0, 20});
    const Ref<Object> panel = FindObject("EnemyInfo")->FindChild("Panel");
    Level::Current()->sight->Init();
    const auto aim = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // The centre sinks as the animal falls, so the aim is set anew before each frame; one
            // AimAt at the start would lose it.
            AimAt(enemy->dinoCenter->Position());
            Frames(1, 0.02);
        }
    };
    aim(20);
    enemy->ApplyDamage(10000, HitBoxType::HeartShot, 0);
    aim(300);
    ASSERT_TRUE(enemy->IsLying());
    EXPECT_TRUE(panel->IsActive());
    AimAt({0, 30, 40});
    Frames(25, 0.02);
    EXPECT_FALSE(panel->IsActive());
    // The body still lies there, but once the aim has left it, aiming at it again brings no panel
    // back.
    aim(20);
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(EnemyDetectTest, TheLastAnimalIsNamedUntilTheResult) {
    const auto enemy = Release(3, {0, 0, 20});
    const Ref<Object> panel = FindObject("EnemyInfo")->FindChild("Panel");
    Level::Current()->sight->Init();
    AimAt(enemy->dinoCenter->Position());
    Frames(20, 0.02);
    for (const auto& [phase, isNamed] : {std::pair{LevelPhase::Ending, true}, {LevelPhase::Result, false}}) {
        ASSERT_TRUE(Phase::Enter(phase));
        Frames(5, 0.02);
        EXPECT_EQ(panel->IsActive(), isNamed);
    }
}

TEST_F(EnemyDetectTest, WhoIsWoundedShowsItsHealthUntilTheScopeOpens) {
    const auto wounded = Release(3, {0, 0, 40}), other = Release(3, {20, 0, 40});
    wounded->ApplyDamage(wounded->health.hp / 2, HitBoxType::BodyShot, 0);
    EXPECT_TRUE(wounded->hpBar->IsActive());
    EXPECT_FALSE(other->hpBar->IsActive());

    // Opening the scope hides a bar that is up and also keeps new ones away: the hit on the other
    // animal that follows shows none.
    global<Weapon::Events>().onScopeEnabledStart.Raise();
    EXPECT_FALSE(wounded->hpBar->IsActive());
    other->ApplyDamage(1, HitBoxType::BodyShot, 0);
    EXPECT_FALSE(other->hpBar->IsActive());
}

TEST_F(EnemyDetectTest, AHitNamesItsOrganAndWhereThatPaysItsGold) {
    // The text with a reward needs both a heart shot and the Mission mode; changing either one
    // gives the plain name of the organ.
    for (const auto& [mode, hit, text] :
         {std::tuple{MissionModes::Mission, HitBoxType::HeartShot, "hit_cloud_heartshot_reward"},
          {MissionModes::Mission, HitBoxType::BodyShot, "hit_cloud_bodyshot"},
          {MissionModes::Survival, HitBoxType::HeartShot, "hit_cloud_heartshot"}}) {
        Mission().type = mode;
        HitInfoCloud::Open({0, 0, 40}, hit, 15);
        EXPECT_EQ(FindObject("HitClouds")->GetBelow<HitInfoCloud>()->Owner().GetBelow<Label>()->text,
                  StringManager::Get(text, {std::string(Constants::greenTextColorHash), 15}));
        Frames(40, 0.1);
    }
}

TEST_F(EnemyDetectTest, TheAimedAnimalAndTheShotAtItHaveLooksOfTheirOwn) {
    // Set before the release, so that the animals come with this shader and the skin can be seen
    // to return to it when the aim leaves.
    SceneShaders::Instance()->baseDinoShader = "dissolve";
    Release(3, {-300, 0, 40});
    const auto enemy = Release(3, {0, 0, 40});
    Level::Current()->sight->Init();
    const auto colours = NewObject("Colours")->Add<SceneLUT>();
    const Resource<Texture> shot = Texture::Make(Pixels(1024, 32)), hit = Texture::Make(Pixels(1024, 32));
    // The curve runs from 0 to 1, so this look lasts one second. The last shot is 2 + 40 frames
    // old, 0.84 s, at the first check below and 1.24 s at the second.
    colours->shootLutSettings = {shot, {{{0, 1}, {1, 1}}}};
    colours->customsShootLutSettings = {hit, {}};
    const auto effects = NewObject("Effects")->Add<WeaponEffects>();
    effects->shootAS = effects->Owner().Add<SoundSource>();

    const auto skin = enemy->Owner().GetBelow<SkinnedRenderer>();
    EXPECT_EQ(skin->OwnMaterial().shader, "dissolve");
    for (const auto& [point, shader, look] :
         {std::tuple{enemy->dinoCenter->Position(), "outlined", hit}, {Vec3{0, 30, 40}, "dissolve", shot}}) {
        AimAt(point);
        Frames(25, 0.02);
        EXPECT_EQ(skin->OwnMaterial().shader, shader);
        effects->ShootEffect(1, false);
        Frames(2, 0.02);
        EXPECT_EQ(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), look);
    }
    Frames(40, 0.02);
    EXPECT_EQ(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), shot) << "as long as its curve";
    Frames(20, 0.02);
    EXPECT_NE(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), shot);
}

}
