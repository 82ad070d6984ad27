// Single instances, sequences that outlive scenes, game time, the level reset and pools.
#include "EngineTest.h"

#include "engine/core/Describe.h"
#include "engine/program/Device.h"
#include "game/foundation/BasePool.h"
#include "game/foundation/BezierCurve3D.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/Global.h"

namespace tests {

using namespace game;

namespace {

// Follows the enemies' timeline and is reset with the level.
class Follower : public Component, public ITime, public IReset {
public:
    void StopTime(Timelines) override { Note(name + ":stop"); }
    // Scales are noted in whole tenths, so 0.5 reads as start5.
    void StartTime(Timelines, float time) override { Note(name + ":start" + std::to_string(int(time * 10))); }
    void SetTime(Timelines, float time) override { Note(name + ":set" + std::to_string(int(time * 10))); }
    void ResetToDefault() override {
        // The note comes before the callback, so an object whose callback throws is still seen to
        // have been reached.
        Note(name);
        if (onReset) onReset();
    }

    std::string name;
    Callback<> onReset;
    DESCRIBED(Follower)
};
DESCRIBE(Follower, Component) { FIELDS(name); }

class Manager : public PersistentComponent<Manager> {
protected:
    // Asks for the instance while it is still being made. The answer must be this very object, or
    // a second one would be created and noted.
    void Created() override { Note(Instance() == this ? "one" : "two"); }
    DESCRIBED(Manager)
};
DESCRIBE(Manager, Component) {}

class NotePool : public BasePool<PoolObject> {
    DESCRIBED(NotePool)
};
DESCRIBE(NotePool, Component) { FIELDS(prefab, poolCount, autoLoad); }

class Music : public PersistentSingleton<Music> {
public:
    int volume = 0;
    DESCRIBED(Music)
};
DESCRIBE(Music, Component) { FIELDS(volume); }

}

class FoundationTest : public EngineTest {
protected:
    static Ref<Follower> NewFollower(const std::string& name) {
        const Ref<Follower> follower = NewObject(name)->Add<Follower>();
        follower->name = name;
        return follower;
    }
    // Replaces the scene, so objects of the old one are destroyed unless they are made to outlive
    // it.
    void ChangeScene() {
        WriteFile("scenes/Other", "name: Other");
        global<Scenes>().Load("Other");
        Frames(3);
    }
};

TEST_F(FoundationTest, SingleInstancesAreMadeOnceAndOutliveScenes) {
    const Ref<Manager> manager = Manager::Instance();
    EXPECT_EQ(TakeNotes(), "one") << "also when asked for while it is made";
    WriteFile("templates/Music", "{name: Anything, Music: {volume: 7}}");
    const Ref<Music> music = Music::Instance();
    EXPECT_EQ(music->volume, 7);
    EXPECT_EQ(music->Owner().name, "Music") << "whatever its template calls it";
    ChangeScene();
    EXPECT_TRUE(manager);
    EXPECT_EQ(Manager::Instance(), manager);
    EXPECT_EQ(Music::Instance(), music);
    // A destroyed instance is not handed out again: the next call makes a new one.
    manager->Owner().Destroy();
    EXPECT_NE(Manager::Instance(), manager);
}

TEST_F(FoundationTest, SequencesOfTheRunnerOutliveTheirSceneAndCanBeStopped) {
    const Ref<Object> target = NewObject("target");
    // The name is taken by value because the sequence goes on after the call that made it has
    // returned. A reference to the temporary string would dangle at the first resumption.
    static const auto steps = [](std::string name) -> Sequence {
        for (int i = 0; i < 5; ++i) {
            Note(name + std::to_string(i));
            co_await NextFrame();
        }
    };
    CoroutineManager::LaunchCoroutine(steps("a"));
    EXPECT_EQ(TakeNotes(), "a0") << "the first part runs inside the call";
    const Sequence stopped = steps("b");
    CoroutineManager::LaunchCoroutine(stopped, target, {nullptr, [] { Note("b ended"); }});
    CoroutineManager::StopC(stopped);
    // The target goes with its scene before c has run, so its steps still appear later but "c
    // ended" does not.
    CoroutineManager::LaunchCoroutine(steps("c"), target, {nullptr, [] { Note("c ended"); }}, 0.35f);
    CoroutineManager::RunDelayed(0.25f, {target, [] { Note("delayed"); }});
    // Drops b0, which was noted inside the launch before the stop. From here on a further step of
    // b would show up in the notes.
    TakeNotes();
    ChangeScene();
    EXPECT_EQ(TakeNotes(), "a1 a2 a3 delayed") << "a delayed call also runs when its owner has gone";
    Frames(9);
    EXPECT_EQ(TakeNotes(), "a4 c0 c1 c2 c3 c4") << "the end is told to living targets only";
    EXPECT_TRUE(Faults().empty());
}

TEST_F(FoundationTest, TimelinesSlowStopAndRememberTheirScale) {
    const Ref<Follower> follower = NewFollower("x");
    TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);
    TimeManager::RegisterItem(Timelines::Enemy, *follower, true);
    TimeManager::StopTime(Timelines::Enemy);
    EXPECT_EQ(TimeManager::GetTimeScale(Timelines::Enemy), 0);
    TimeManager::ResetTimelines();
    // Resetting puts the scale back to 1, but a stopped timeline stays stopped until StartTime.
    EXPECT_FALSE(TimeManager::IsTimeActive(Timelines::Enemy)) << "a scale alone does not start it";
    TimeManager::SetTimeScale(Timelines::Enemy, 0.5f);
    TimeManager::StopTime(Timelines::Enemy);
    TimeManager::StartTime(Timelines::Enemy);
    TimeManager::UnregisterItem(Timelines::Enemy, *follower);
    TimeManager::StopTime(Timelines::Enemy);
    // Registering with true tells the current scale at once (set2). The reset (set10) and the next
    // scale (set5) are heard although time stands still, and the start brings back 5. The stop
    // after unregistering leaves no note.
    EXPECT_EQ(TakeNotes(), "x:set2 x:stop x:set10 x:set5 x:stop x:start5");

    TimeManager::FreezeTime();
    EXPECT_FALSE(TimeManager::IsGlobalTimeActive());
    // Unlike the enemies' timeline above, the global one runs again as soon as it gets a scale.
    TimeManager::SetTimeScale(Timelines::Global, 0.5f);
    EXPECT_TRUE(TimeManager::IsGlobalTimeActive());
    // Numbers outside the enumeration must do no harm: the delta is 0, and the stop simply
    // returns.
    EXPECT_EQ(TimeManager::GetDeltaTime(Timelines(17)), 0);
    TimeManager::StopTime(Timelines(-1));
}

TEST_F(FoundationTest, WaitsAndDelaysFollowTheirTimeline) {
    TimeManager::SetTimeScale(Timelines::Enemy, 0.5f);
    Frames(1);
    // At half scale 0.5 seconds of the enemies' time take a full second of the clock, for the wait
    // and the sequence alike.
    CoroutineManager::RunDelayedTimeWait(Timelines::Enemy, 0.5f, {nullptr, [] { Note("over"); }});
    float share = 0;
    CoroutineManager::LaunchCoroutine(TimeCoroutine(Timelines::Enemy, 0.5f, {nullptr, [&](float now) { share = now; }},
                                                    {nullptr, [] { Note("end"); }}));
    Frames(4);
    EXPECT_NEAR(share, 0.5f, 0.01f);
    TimeManager::StopTime(Timelines::Enemy);
    // While the timeline stands still neither may finish, however many frames pass. Both then go
    // on from where they were, with half still to go.
    Frames(50);
    EXPECT_EQ(TakeNotes(), "");
    TimeManager::StartTime(Timelines::Enemy);
    Frames(6);
    EXPECT_EQ(TakeNotes(), "over end");
}

TEST_F(FoundationTest, ALevelResetReachesEachObjectOnceWhileTheListChanges) {
    const Ref<Follower> first = NewFollower("first"), second = NewFollower("second"), third = NewFollower("third"),
                        leaving = NewFollower("leaving"), late = NewFollower("late");
    for (const auto& follower : {first, second, leaving, third}) ResetHandler::Register(*follower);
    // The list changes in the middle of the pass. Leaving, not yet reached, must be skipped, late
    // must still be reached in the same pass, and the exception must not keep third from its turn.
    second->onReset = {second, [&] {
                           ResetHandler::Unregister(*second);
                           ResetHandler::Unregister(*first);
                           ResetHandler::Unregister(*leaving);
                           ResetHandler::Register(*late);
                           throw std::runtime_error("a fault of one object");
                       }};
    TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);
    TimeManager::StopTime(Timelines::Enemy);
    // The enemies' time was stopped just before, so it has to be running again by the time the
    // first object is called.
    first->onReset = {first, [] { EXPECT_TRUE(TimeManager::IsTimeActive(Timelines::Enemy)) << "time comes first"; }};
    ResetHandler::ResetAll();
    EXPECT_EQ(TakeNotes(), "first second third late");
    EXPECT_EQ(Faults().size(), 1u);
    // A destroyed object must drop out by itself, without having been unregistered.
    third->Owner().Destroy();
    ResetHandler::ResetAll();
    EXPECT_EQ(TakeNotes(), "late");
}

TEST_F(FoundationTest, PooledObjectsReturnOnceAndWithEachReset) {
    WriteFile("scenes/Level", R"(
name: Level
children:
- {name: Pool, ObjectPool: {prefab: "template:Blood", startPoolCapacity: 2}}
- {name: Plain, NotePool: {prefab: "template:Blood"}}
- {name: Holder, GamePrefabHolder: {pools: {Blood: /Pool}}})");
    WriteFile("templates/Blood", "{name: Blood, PoolObject: {}}");
    global<Scenes>().Load("Level");
    Frames(2);
    const Ref<ObjectPool> pool = Find<ObjectPool>();
    // The pool begins with two, so the third has to be made on demand.
    const Ref<PoolObject> one = pool->Pop(), two = pool->Pop(), three = pool->Pop();
    EXPECT_TRUE(one->Owner().IsActive());
    EXPECT_NE(two, three);
    two->ReturnToPool();
    two->ReturnToPool();
    EXPECT_EQ(pool->Pop(), two);
    EXPECT_NE(pool->Pop(), two) << "returned twice, it must not serve two";
    // The reset takes back even those still in use, such as one, which was not returned by hand.
    ResetHandler::ResetAll();
    EXPECT_FALSE(one->Owner().IsActive());
    EXPECT_EQ(pool->Pop(), one) << "first in, first out";
    EXPECT_EQ(GamePrefabHolder::GetPoolableObject(PoolableObject::Blood, {1, 2, 3})->Owner().Position().y, 2);
    // The holder lists a pool for Blood alone, so another kind gives an empty reference.
    EXPECT_FALSE(GamePrefabHolder::GetPoolableObject(PoolableObject::GroundHit));

    const Ref<NotePool> plain = Find<NotePool>();
    const Ref<PoolObject> item = plain->Pop();
    // This pool hands its objects out inactive, unlike ObjectPool, but it too must ignore a second
    // return of the same object.
    EXPECT_FALSE(item->Owner().IsActive());
    plain->Push(item);
    plain->Push(item);
    EXPECT_EQ(plain->Pop(), item);
    EXPECT_NE(plain->Pop(), item);
}

TEST_F(FoundationTest, ACurveIsWalkedAlongTheGround) {
    // The control points are evenly spaced in x, so x = 3t. The height swings to about 1.4 either
    // side of 0, which would make the curve longer than 3 if it counted.
    const BezierCurve3D straight({0, 0, 0}, {1, 5, 0}, {2, -5, 0}, {3, 0, 0});
    EXPECT_NEAR(straight.Length(), 3, 0.001f) << "heights are not counted";
    EXPECT_NEAR(straight.GetPointAt(1.5f).x, 1.5f, 0.01f);
    // Distances past the end and parameters before the start are held at the curve's ends.
    EXPECT_EQ(straight.GetPointAt(99), (Vec3{3, 0, 0}));
    EXPECT_EQ(straight.GetPoint(-1), (Vec3{0, 0, 0}));
}

TEST_F(FoundationTest, WhoNeedsTheNetworkHearsWhenItComesAndGoes) {
    Global::Init();
    global<Global>().OnNetworkStateChanged.Add(nullptr, [](bool isThere) { Note(isThere ? "there" : "gone"); });
    Frames(51);
    EXPECT_EQ(TakeNotes(), "there");
    global<Device>().network = Device::Network::None;
    // The change is not told at once: the notice comes between the 291st and the 302nd frame after
    // it.
    Frames(290);
    EXPECT_EQ(TakeNotes(), "");
    Frames(12);
    EXPECT_EQ(TakeNotes(), "gone");
}

}
