/*
 * Checks how animals and bosses are kept in pools: how many wait for each id, when a used body
 * comes back, and how those of one kind differ in looks. A test writes ids into the mission's
 * spawns, has the pools loaded from them and lets some frames pass until they are filled. GetEnemy
 * then takes an animal out and ReturnToPool gives it back, while a dead body returns by itself
 * once it is needed and out of sight.
 */
#include "HuntTest.h"
#include "engine/draw/Renderer.h"
#include "game/enemies/BossLook.h"
#include "game/hud/ArrowPointer.h"

#include <set>

using namespace tests;

namespace {

class MissionEnemyBundlesTest : public HuntTest {
protected:
    void Load(MissionModes mode, const std::vector<int>& enemies) const {
        Mission().type = mode;
        // One empty spawn replaces what the fixture had entered, so the ids given here are the
        // only ones. An id given twice is entered twice.
        Mission().spawns.singleSpawn = {{}};
        for (const int id : enemies) Mission().spawns.singleSpawn[0].enemies.push_back({.enemyID = id});
        pools->Start(pools->LoadMissionEnemyBundles(Mission()));
    }
    std::size_t Waiting(const char* pool) const { return pools->Owner().FindChild(pool)->Children().size(); }

    // Members are set after the base constructor has run, so the level is already loaded here.
    const Ref<MissionEnemyBundles> pools = Level::Current()->pools;
};

TEST_F(MissionEnemyBundlesTest, EachKindWaitsInAPoolOfItsOwn) {
    // Enemy 3 is listed twice and still gets one pool, with three bodies like that of enemy 2.
    Load(MissionModes::Mission, {3, 2, 3});
    Frames(4);
    EXPECT_EQ(Waiting("Enemy3 pool"), 3u);
    EXPECT_EQ(Waiting("Enemy2 pool"), 3u);
    EXPECT_FALSE(pools->GetEnemy(4));

    std::vector<Ref<NavPointEnemyController>> out;
    for (int i = 0; i < 4; ++i) out.push_back(pools->GetEnemy(3));  // one more than waited
    EXPECT_TRUE(out[3]->Owner().IsActiveInScene());
    EXPECT_NE(out[3], out[0]);
    // Giving one back switches it off. That the next call hands out the same pointer shows that it
    // was used again and not made anew.
    out[0]->ReturnToPool();
    EXPECT_FALSE(out[0]->Owner().IsActiveInScene());
    EXPECT_EQ(pools->GetEnemy(3), out[0]);
    EXPECT_TRUE(Faults().empty());
}

TEST_F(MissionEnemyBundlesTest, WhenAPoolIsEmptyTheBodiesThatNobodySeesAreUsedAgain) {
    AimAt({0, 0, 50});
    // Three is as many as the first test finds waiting in this pool. One lies where the camera
    // looks, the other two behind it.
    const auto seen = Release(3, {0, 0, 50}), first = Release(3, {0, 0, -50}), second = Release(3, {20, 0, -50});
    for (const auto& animal : {seen, first, second}) animal->ApplyDamage(10000, HitBoxType::HeartShot, 0);
    // Six seconds for the falls to end, since the test is about bodies that already lie.
    Frames(300, 0.02);
    for (const auto& animal : {seen, first, second}) ASSERT_TRUE(animal->IsLying());
    // Visibility is told by hand, so the outcome doesn't hang on what gets drawn.
    seen->body->BecameVisible();
    first->body->BecameInvisible();
    second->body->BecameInvisible();

    const auto isThere = [](const auto& animal) { return animal->Owner().IsActiveInScene(); };
    // The release gets its animal at once. Within the next four seconds one unseen body goes, and
    // only one: the second is still there.
    Release(3, {0, 0, -80});
    Frames(200, 0.02);
    EXPECT_FALSE(isThere(first));
    EXPECT_TRUE(isThere(second));
    // The body that went is handed out again, alive.
    const auto next = Release(3, {0, 0, -80});
    EXPECT_EQ(next, first);
    EXPECT_FALSE(next->IsDead());
    Release(3, {20, 0, -80});  // before the second body has gone
    Frames(200, 0.02);
    EXPECT_FALSE(isThere(second));
    EXPECT_TRUE(isThere(seen));
    EXPECT_TRUE(Faults().empty());
}

// Its body may go while the next one is fought, when time nearly stands.
TEST_F(MissionEnemyBundlesTest, WhoWasBeatenInACloseFightFallsAtItsOwnPaceInItsNextLife) {
    using enum NavPointEnemyController::EnemyState;
    const auto animal = Release(3, {0, 0, 50});
    animal->ChangeEnemyState(QTEPart1);
    animal->ChangeEnemyState(Death);
    // The animal goes back to its pool while the time of the close fight stands at 0. That is set
    // to 1 again before the next life, so a 0 at the end could only have been carried over by the
    // animal itself.
    TimeManager::SetTimeScale(Timelines::QTEPart1, 0);
    animal->ReturnToPool();
    TimeManager::SetTimeScale(Timelines::QTEPart1, 1);

    animal->Owner().SetActive(true);
    // The second life is begun by hand and ends without a close fight.
    animal->Reset();
    animal->ChangeEnemyState(Death);
    EXPECT_EQ(animal->GetTimeScale(), 1);
}

TEST_F(MissionEnemyBundlesTest, HusksDifferAndComeInCrowds) {
    Load(MissionModes::Extermination, {1});
    Frames(4);
    ASSERT_EQ(Waiting("Enemy1 pool"), 12u);
    EXPECT_EQ(pools->GetEnemyPrefab(1)->name, "Enemy1_5") << "who is presented is always the same";
    std::set<const Mesh*> forms;
    // Forty are more than the twelve that wait, so the pool has to grow, and all five forms must
    // turn up among them.
    for (int i = 0; i < 40; ++i)
        forms.insert(pools->GetEnemy(1)->Owner().GetBelow<SkinnedRenderer>()->mesh.Pointer().get());
    EXPECT_EQ(forms.size(), 5u);
    EXPECT_TRUE(Faults().empty());
}

// Three bosses lead pack runners. Nobody takes one for the other, nor for one of the pack.
TEST_F(MissionEnemyBundlesTest, BossesOfOneKindLookDifferent) {
    std::set<std::pair<float, float>> looks;
    for (const int id : {101, 104, 109}) {
        // Each id is shown on a copy, so the look of one boss doesn't carry over to the next.
        const Ref<Object> boss = Copy(global<Scenes>().FindTemplate("Enemy3Boss"));
        boss->Get<BossLook>()->Show(id);
        const auto skin = boss->GetBelow<SkinnedRenderer>();
        // Two bosses alike in both width and the first part of their colour would fall together in
        // the set and leave fewer than three.
        looks.emplace(skin->Owner().Scale().x, skin->values.Get<Vec4>("_Color").x);
    }
    EXPECT_EQ(looks.size(), 3u);
}

TEST_F(MissionEnemyBundlesTest, ABossHasTheModelOfItsHerdAndComesAlone) {
    // With a template of 2 the boss must come out at 2.4, which is 1.2 times as large. A fixed
    // size that ignored the template would show here.
    global<Scenes>().FindTemplate("Enemy3Boss")->scale = {2, 2, 2};
    Load(MissionModes::Boss, {101});
    Frames(4);
    EXPECT_EQ(Waiting("Enemy101 pool"), 1u);
    EXPECT_EQ(pools->GetEnemyPrefab(101)->name, "Enemy3Boss");
    EXPECT_EQ(pools->GetEnemy(101)->Owner().scale.x, 2.4f) << "larger than its template has it";
    EXPECT_TRUE(pools->GetEnemy(101)->body->GetBodyHitBox());
    EXPECT_TRUE(Faults().empty());
}

TEST_F(MissionEnemyBundlesTest, ABossThatIsTheDaysPreyHasAnArrowAndHisHerdHasNone) {
    // The boss replaces the pack runner as the only target, so the arrow has to go by the id and
    // not by the kind that both belong to.
    Mission().spawns.targetsID = {101};
    Load(MissionModes::DailyHunting, {101, 3});
    Frames(4);
    EXPECT_TRUE(ArrowPointer::Of(*pools->GetEnemy(101)));
    EXPECT_FALSE(ArrowPointer::Of(*pools->GetEnemy(3)));
}

}
