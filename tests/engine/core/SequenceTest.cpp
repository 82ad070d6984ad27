// When sequences run, wait, stop and fail; and what happens to events that change while they are raised.
#include "EngineTest.h"

#include "engine/core/Describe.h"
#include "engine/core/SharedEvent.h"

#include <thread>

namespace tests {

class Walker : public Component {
public:
    Sequence Count(std::string what, int times) {
        for (int i = 1; i <= times; ++i) {
            Note(what + std::to_string(i));
            co_await NextFrame();
        }
        Note(what + ".end");
    }
    Sequence StopInside() {
        Note("stopping");
        StopAll();
        Note("still here");
        co_await NextFrame();
        Note("never");
    }
    Sequence StopInsideInner() {
        co_await StopInside();
        Note("never");
    }
    Sequence RestartInside() {
        co_await NextFrame();
        Note("restart");
        Start(own);
        Note("same part");
        co_await NextFrame();
        Note("next part");
    }
    Sequence DestroyInside() {
        Owner().Destroy();
        Note("field " + std::to_string(value));
        co_await NextFrame();
        Note("never");
    }
    Sequence WaitForFive() {
        co_await Until([this] { return value == 5; });
        Note("five");
    }
    Sequence Take(Sequence other) {
        co_await other;
        Note("taken");
    }
    Sequence AwaitItself() { co_await Sequence(own); }
    Sequence Fail() {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
    Sequence Outer() {
        try {
            co_await Fail();
        } catch (const std::exception& error) {
            Note(std::string("caught ") + error.what());
        }
        co_await Count("inner", 1);
        Note("outer.end");
    }
    Sequence WaitFor(Run run) {
        co_await run;
        Note("waited");
    }
    Sequence Answered(Answer<std::string> answer) { Note(co_await answer); }
    Sequence Timed() {
        co_await Seconds(0.3f);
        Note("0.3s");
        co_await RealSeconds(1);
        Note("real");
        co_await Until([this] { return value == 5; });
        Note("five");
        co_await NextStep();
        Note("step");
        co_await EndOfFrame();
        Note("end");
    }
    static Sequence After(float seconds, Callback<> work) {
        co_await Seconds(seconds);
        work();
    }
    void NoteValue() { Note("value " + std::to_string(value)); }
    void NoteAndMove() {
        NoteValue();
        Owner().SetPosition({1, 0, 0});
    }

    int value = 3;
    Sequence own;

private:
    DESCRIBED(Walker)
};
DESCRIBE(Walker, Component) { OPERATIONS(StopInside, Outer, Timed, NoteValue); }

class SequenceTest : public EngineTest {
protected:
    SequenceTest() : walker(NewObject("walker")->Add<Walker>()), other(NewObject("other")->Add<Walker>()) {}
    Ref<Walker> walker, other;
};

TEST_F(SequenceTest, TheFirstPartRunsInsideTheStartThenOnePartPerFrame) {
    const engine::Run run = walker->Start(walker->Count("a", 2));
    EXPECT_EQ(TakeNotes(), "a1");
    Frames(1);
    EXPECT_EQ(TakeNotes(), "a2");
    EXPECT_TRUE(run.IsRunning());
    Frames(2);
    EXPECT_EQ(TakeNotes(), "a.end");
    EXPECT_FALSE(run.IsRunning());
}

TEST_F(SequenceTest, StartedAgainItGoesOnFromWhereItStood) {
    const Sequence count = walker->Count("a", 3);
    const engine::Run first = walker->Start(count);
    const engine::Run second = other->Start(count);
    EXPECT_EQ(TakeNotes(), "a1 a2");
    EXPECT_FALSE(first.IsRunning());
    walker->StopAll();
    Frames(1);
    EXPECT_EQ(TakeNotes(), "a3") << "only the second run goes on";
    other->Stop(second);
    Frames(1);
    EXPECT_EQ(TakeNotes(), "");
    walker->Start(count);
    EXPECT_EQ(TakeNotes(), "a.end");

    walker->own = walker->RestartInside();
    walker->Start(walker->own);
    Frames(3);
    EXPECT_EQ(TakeNotes(), "restart same part next part");
}

TEST_F(SequenceTest, NoConditionIsCutByStartingOrAwaitingAgain) {
    const Sequence waiting = walker->WaitForFive();
    walker->Start(waiting);
    walker->Start(waiting);
    const engine::Run taker = other->Start(other->Take(waiting));
    Frames(2);
    EXPECT_EQ(TakeNotes(), "");
    EXPECT_TRUE(taker.IsRunning());
    walker->value = 5;
    Frames(1);
    EXPECT_EQ(TakeNotes(), "five taken");
}

TEST_F(SequenceTest, StoppingLetsTheRunningPartFinish) {
    walker->Start(walker->Count("a", 9));
    other->Start(other->Count("b", 2));
    const engine::Run run = walker->Start("StopInside");
    Frames(1);
    EXPECT_EQ(TakeNotes(), "a1 b1 stopping still here b2");
    EXPECT_FALSE(run.IsRunning());
    walker->Start("Timed");
    walker->Stop("Timed");
    walker->Start(walker->StopInsideInner());
    Frames(9);
    EXPECT_EQ(TakeNotes(), "stopping still here b.end");
}

TEST_F(SequenceTest, AnOwnerThatGoesTakesItsSequencesAlong) {
    walker->Start(walker->Count("a", 9));
    other->Start(other->Count("b", 9));
    other->SetEnabled(false);
    walker->Owner().SetActive(false);
    Frames(1);
    EXPECT_EQ(TakeNotes(), "a1 b1 b2") << "a component's own switch does not stop them";
    EXPECT_FALSE(walker->Start(walker->Count("a", 9)).IsRunning());
    EXPECT_NE(global<Log>().lines.back().find("inactive"), std::string::npos);
    other->Start(other->DestroyInside());
    Frames(2);
    EXPECT_EQ(TakeNotes(), "field 3");
}

TEST_F(SequenceTest, WaitingForOthers) {
    struct Case {
        const char* name;
        engine::Run run;
        const char* notes;
    };
    const engine::Run stopped = other->Start(other->Count("", 9));
    other->Stop(stopped);
    TakeNotes();
    const Case cases[] = {
        {"stopped", stopped, ""}, {"failed", other->Start(other->Fail()), "waited"}, {"none", engine::Run(), "waited"}};
    for (const Case& one : cases) {
        walker->Start(walker->WaitFor(one.run));
        Frames(3);
        EXPECT_EQ(TakeNotes(), one.notes) << one.name;
    }
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_EQ(Faults()[0], "Walker of 'other', sequence: broken");

    walker->own = walker->AwaitItself();
    walker->Start(walker->own);
    EXPECT_EQ(Faults().back(), "Walker of 'walker', sequence: a sequence waits for itself");

    walker->Start("Outer");
    Frames(2);
    EXPECT_EQ(TakeNotes(), "caught broken inner1 inner.end outer.end") << "no frame is lost between nested sequences";

    const Answer<std::string> ready, late;
    ready.Give("ready");
    walker->Start(walker->Answered(ready));
    walker->Start(walker->Answered(late));
    EXPECT_EQ(TakeNotes(), "ready");
    late.Give("late");
    Frames(1);
    EXPECT_EQ(TakeNotes(), "late");
}

TEST_F(SequenceTest, EveryKindOfWait) {
    walker->Start("Timed");
    Frames(2);
    EXPECT_EQ(TakeNotes(), "");
    Frames(1);
    EXPECT_EQ(TakeNotes(), "0.3s");
    Frames(1, 1.0);
    EXPECT_EQ(TakeNotes(), "real") << "a long frame counts as 0.1 s, but real time goes on";
    walker->value = 5;
    Frames(1);
    EXPECT_EQ(TakeNotes(), "five");
    Frames(1, 0.019);
    EXPECT_EQ(TakeNotes(), "");
    Frames(1, 0.01);
    EXPECT_EQ(TakeNotes(), "step end");
}

TEST_F(SequenceTest, APendingRunKeepsTheMemoryOfItsCallback) {
    WriteFile("scenes/Next", "[]");
    other->Owner().KeepAcrossLoads();
    const Ref<Object> herd = NewObject("herd");
    walker->Owner().SetParent(herd);
    other->Start(Walker::After(0.5f, {walker, &Walker::NoteAndMove}));
    walker->own = walker->Count("", 2);  // holds its owner only while it runs
    walker->Owner().Destroy();
    herd->Destroy();
    for (int change = 0; change < 2; ++change) {
        global<Scenes>().Load("Next");
        Frames(2);
        EXPECT_EQ(walker->value, 3);
    }
    Frames(1);
    EXPECT_EQ(TakeNotes(), "value 3") << "not skipped, though its object died";
    EXPECT_EQ(Faults().at(0), "Walker of 'other', sequence: Walker of 'walker' has been destroyed");
    EXPECT_THROW((void)walker->value, std::runtime_error);
}

TEST_F(SequenceTest, EventsMayChangeWhileTheyAreRaised) {
    struct Listener : std::enable_shared_from_this<Listener> {
        void Hear(int) { Note(name); }
        void HearOnce(int) { Note(name + "once"), event->Remove(this, &Listener::HearOnce); }
        void AddMore(int) { Note(name + "more"), event->Add(this, &Listener::Hear); }
        void Close(int) { Note(name + "clear"), event->Clear(); }
        void Fail(int) { throw std::runtime_error("broken"); }
        std::string name;
        Event<int>* event = nullptr;
    };
    Event<int> event;
    const auto a = std::make_shared<Listener>(), b = std::make_shared<Listener>();
    a->name = "a", b->name = "b";
    a->event = b->event = &event;

    event.Add(a, &Listener::HearOnce);
    event.Add(a, &Listener::AddMore);
    event.Add(a, &Listener::Fail);
    event.Add(b, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(TakeNotes(), "aonce amore b");
    event.Raise(1);
    EXPECT_EQ(TakeNotes(), "amore b a");
    event.Remove(a, &Listener::AddMore);
    event.Remove(a, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(TakeNotes(), "b a") << "the last equal one went";
    event.Add(b, &Listener::Close);
    event.Add(b, &Listener::Hear);
    event.Raise(1);
    event.Raise(1);
    EXPECT_EQ(TakeNotes(), "b a bclear b");

    Event<> dying;
    dying.Add(walker, &Walker::NoteValue);
    dying.Add(other, [this] { walker->Owner().Destroy(); });
    dying.Add(walker, &Walker::NoteValue);
    dying.Raise();
    EXPECT_EQ(TakeNotes(), "value 3") << "dead owners are skipped";

    SharedEvent<int> shared;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int k = 0; k < 100; ++k) shared.Add(nullptr, [](int) { Note("x"); });
        });
    for (auto& thread : threads) thread.join();
    shared.Raise(1);
    EXPECT_EQ(TakeNotes().size(), 799u);
}

}
