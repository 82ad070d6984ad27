/*
 * Looks through the camera of the result screen at each kind of animal of a map, shot dead, and at
 * the hunter beside it. The fixture builds a small Result scene around a real map and leaves the
 * camera object, Eye, switched off. A test settles the outcome of the hunt, and for a won one the
 * dead animal, before it wakes Eye; then it lets frames pass and projects points of the bodies
 * onto the screen.
 */
#include "engine/canvas/Rectangle.h"
#include "engine/draw/Camera.h"
#include "game/SmallLevel.h"
#include "game/content/BossMission.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/FilmedBody.h"

using namespace tests;
using namespace game;

namespace {

class PostGameMapCamTest : public SmallLevel, public testing::WithParamInterface<std::pair<int, const char*>> {
protected:
    PostGameMapCamTest() {
        GameDataHolder::Init();
        WriteFile("scenes/Result", std::string("- {from: ") + GetParam().second + R"(}
- {from: SmallLevel}
- {name: Pools, MissionEnemyBundles: {}}
- {name: Watcher, Camera: {enabled: no}, CameraHolder: {fpsCloseDistanceCamera: .}}
- {name: Hunter, PostGameHero: {winHero: "template:level/WinHero", loseHero: "template:level/LoseHero", underwaterHero: "template:level/WinHero", heroPos: .}}
- {name: Eye, Camera: {fieldOfView: 40}, PostGameMapCam: {hunter: ../Hunter, notes: ../Notes}}
- {name: Notes, Canvas: {}, Rectangle: fill, children: [{name: Note, active: no, Rectangle: {anchorMin: [0, 0], anchorMax: [1, 0.6], size: [0, 0]}}]}
)");
        global<GameStatusHolder>().levelCompleted = true;
        global<Scenes>().Load("Result");
        Frames(3, 0.02);
        Level::Current()->thisMission = std::make_shared<GameMissionData>();
        eye = FindObject("Eye");
        eye->SetActive(false);
    }

    std::vector<int> FindKinds() const {  // leaders too
        const GameDataHolder& content = global<GameDataHolder>();
        std::vector<int> kinds = *content.enemiesOnMap.Find(GetParam().first);
        for (const auto& [id, boss] : content.bosses)
            if (boss.mapGroupID == GetParam().first) kinds.push_back(boss.GetMainTargetEnemyID());
        return kinds;
    }

    // Fills the pools for a hunt with a single spawn of this kind, takes the animal from them,
    // makes it a target and sets it on the ground at 150 along z.
    Ref<NavPointEnemyController> Release(int kind) {
        GameMissionData hunt;
        hunt.spawns.targetsID = {kind};
        hunt.spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = kind}}}};
        const auto pools = Level::Current()->pools;
        pools->Start(pools->LoadMissionEnemyBundles(hunt));
        Frames(5, 0.02);
        const Ref<NavPointEnemyController> animal = pools->GetEnemy(kind);
        SpawnController::AddTargetEnemy(*animal);
        animal->UpdateStats(kind, false, nullptr, 0, 0, 0, false);
        animal->Owner().SetPosition(PutOnGround({0, 3, 150}));
        Frames(1, 0.02);
        return animal;
    }

    static float HeightOf(const NavPointEnemyController& animal) {  // of its heart, about
        const Vec3 heart = animal.dinoCenter->Position();
        // Measured from the ground right below, so the slope of a map doesn't matter.
        return heart.y - PutOnGround(heart).y;
    }

    void ExpectInPlainView(const FilmedBody& body) const {
        const Ref<Camera> camera = eye->Get<Camera>();
        std::size_t hidden = 0, outside = 0;
        for (const Vec3 place : body.Places()) {
            const Vec3 seen = camera->ToScreen(place);
            // The point looked for lies a fifth of the way in towards the middle, so ground that
            // touches the skin doesn't hide it.
            hidden += IsHidden(Blend(place, body.Middle(), 0.2f), eye->Position());
            // On a screen 1000 wide x may go from 0 to 560; a negative z is behind the camera.
            outside += seen.z < 0 || seen.x < 0 || seen.x > 0.56f * camera->Size().x;  // there stands the reward
        }
        // Whole-number division: of 95 points 9 may be hidden, of fewer than ten none.
        EXPECT_LE(hidden, body.Places().size() / 10);  // by grass, say
        EXPECT_EQ(outside, 0u);
    }

    Ref<Object> eye;
};

}

TEST_P(PostGameMapCamTest, EveryAnimalOfTheMapLiesOnTheGroundInPlainViewBesideTheHunter) {
    for (const int kind : FindKinds()) {
        SCOPED_TRACE("kind " + std::to_string(kind));
        Level::Current()->thisMission->id++;  // from hunt to hunt it lies another way
        const auto animal = Release(kind);
        // Taken while it is still alive, as the measure for lying: a heart that stood at 2 must
        // end below 1.5.
        const float stood = HeightOf(*animal);
        // World up, turned into the animal's own axes while it stands. Turned back later by the
        // rotation it then has, it tells where the back points: straight at the camera gives 1,
        // away from it -1, and still upright about 0, which is why the height is checked too.
        const Vec3 back = animal->dinoCenter->Rotation().Inverse() * Vec3{0, 1, 0};
        animal->ApplyDamage(1e6f, HitBoxType::BodyShot, 0);
        eye->SetActive(true);
        // The frames add up, so the looks come after 0.1, 5.1 and 15.1 seconds.
        for (const float seconds : {0.1f, 5.f, 10.f}) {  // the camera swings to and fro
            Frames(10, seconds / 10);
            const FilmedBody body(*animal);
            ExpectInPlainView(body);
            if (!animal->isUnderwater) ExpectInPlainView(FilmedBody(*FindObject("Hunter")));
            // The lowest point has to come near the ground, the heart has to stay above it:
            // together they keep the body from hanging and from sinking in.
            float lowest = 99;
            for (const Vec3 place : body.Places()) lowest = std::min(lowest, place.y - PutOnGround(place).y);
            EXPECT_LT(lowest, 0.1f) << "it hangs in the air";
            EXPECT_GT(HeightOf(*animal), 0) << "it lies in the ground";
            if (animal->isUnderwater) continue;
            EXPECT_LT(HeightOf(*animal), 0.75f * stood) << "it stands";
            const Vec3 toCamera = eye->Position() - animal->dinoCenter->Position();
            const float fromBehind =
                Dot(animal->dinoCenter->Rotation() * back, Normalized({toCamera.x, 0, toCamera.z}));
            // 0.25 is the cosine of about 75 degrees; the back has to point further from the
            // camera than that.
            EXPECT_LT(fromBehind, 0.25f) << "its back hides what it is";  // a sail keeps its owner from lying flat
        }
        eye->SetActive(false);
        Level::Current()->animals->DestroyEnemies();
    }
    // The message is put together only when the check fails, and then there is a first fault to
    // show.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_P(PostGameMapCamTest, WhoHasLostSitsAboveWhatIsNotedAboutTheHunt) {
    // The constructor has set a won hunt, so this has to change before Eye wakes.
    global<GameStatusHolder>().levelCompleted = false;
    const Ref<Object> note = FindObject("Notes")->FindChild("Note");
    eye->SetActive(true);
    Frames(1, 0.02);
    note->SetActive(true);  // it comes late
    Frames(30, 0.1);
    const float top = note->Get<Rectangle>()->OnScreen().high.y;
    EXPECT_GT(top, 0);
    const FilmedBody hunter(*FindObject("Hunter"));
    for (const Vec3 place : hunter.Places()) EXPECT_GT(eye->Get<Camera>()->ToScreen(place).y, top);
}

// Each number must be a key of enemiesOnMap, where FindKinds looks up the animals; it also names
// the case, such as Map100.
INSTANTIATE_TEST_SUITE_P(All, PostGameMapCamTest,
                         testing::Values(std::pair(1, "maps/Map1Harbor"), std::pair(2, "maps/Rev2Edid"),
                                         std::pair(3, "maps/Map3Desert"), std::pair(4, "maps/Map4Temple"),
                                         std::pair(5, "maps/Map5Base"), std::pair(100, "maps/MapUnderwater")),
                         [](const auto& info) { return "Map" + std::to_string(info.param.first); });
