// Scenes and their resources load on another thread while the frames go on.
#include "EngineTest.h"

#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Resource.h"

#include <atomic>
#include <semaphore>
#include <thread>

namespace tests {

// A resource that takes as long as the test wants.
struct SlowPicture {
    static std::shared_ptr<SlowPicture> Load(const std::string& name) {
        if (name == "missing") return nullptr;
        begun().release();
        mayEnd().acquire();
        return std::make_shared<SlowPicture>();
    }
    struct Signals {
        std::counting_semaphore<> begun{0}, mayEnd{0};
    };
    static std::counting_semaphore<>& begun() { return global<Signals>().begun; }
    static std::counting_semaphore<>& mayEnd() { return global<Signals>().mayEnd; }
};

class Wall : public Component {
public:
    Resource<SlowPicture> picture;

protected:
    void Created() override { Note(Owner().name); }
    DESCRIBED(Wall)
};
DESCRIBE(Wall, Component) { FIELDS(picture); }

class LoadingTest : public EngineTest {
protected:
    LoadingTest() {
        WriteFile("scenes/House", "[{name: a, Wall: {picture: a}}, {name: b, Wall: {picture: b}},"
                                  " {name: c, Wall: {picture: a}}, {name: d, Wall: {picture: missing}}]");
    }
};

TEST_F(LoadingTest, FramesGoOnAndTheProgressRises) {
    setup.isSimulated = false;
    Restart();
    const SceneLoad load = global<Scenes>().Load("House");
    float before = 0;
    for (int picture = 0; picture < 2; ++picture) {
        SlowPicture::begun().acquire();
        Frames(3);
        EXPECT_GT(load.Progress(), before);
        before = load.Progress();
        EXPECT_LT(before, 1);
        EXPECT_EQ(TakeNotes(), "");
        SlowPicture::mayEnd().release();
    }
    for (int frame = 0; load.Progress() < 1; ++frame) {
        ASSERT_LT(frame, 1'000'000);
        Frames(1);
    }
    EXPECT_EQ(TakeNotes(), "a b c d");
    EXPECT_EQ(FindObject("a")->Get<Wall>()->picture, FindObject("c")->Get<Wall>()->picture);
    EXPECT_EQ(global<Log>().lines.back(), "scenes/House.yaml:1: 'd': Wall.picture: there is no SlowPicture 'missing'");
}

TEST_F(LoadingTest, ScenesAreAddedMadeActiveAndUnloaded) {
    WriteFile("scenes/Ground", "[{name: hill}]");
    WriteFile("scenes/Trees", "[{name: oak}, {name: elm}]");
    Scenes& scenes = global<Scenes>();
    const auto names = [&] {
        std::string all;
        for (const std::string& name : scenes.Names()) all += name + " ";
        return all;
    };
    NewObject("before");
    scenes.Load("Ground");
    scenes.Load("Trees", Scenes::Others::Keep);
    Frames(1);
    EXPECT_EQ(names(), "Ground Trees ");
    EXPECT_FALSE(FindObject("before"));

    NewObject("stone");
    scenes.Activate("Trees");
    NewObject("leaf");
    FindObject("elm")->KeepAcrossLoads();
    scenes.Unload("Trees");
    EXPECT_TRUE(FindObject("oak")) << "at the start of the next frame";
    Frames(1);
    EXPECT_EQ(names(), "Ground ");
    EXPECT_FALSE(FindObject("oak") || FindObject("leaf"));
    EXPECT_TRUE(FindObject("hill") && FindObject("stone") && FindObject("elm"));
    EXPECT_EQ(&scenes.ActiveRoot(), &*scenes.Roots().back()) << "new objects have a place again";
}

TEST_F(LoadingTest, TheEngineEndsInTheMiddleOfALoad) {
    setup.isSimulated = false;
    Restart();
    global<Scenes>().Load("House");
    SlowPicture::begun().acquire();
    SlowPicture::mayEnd().release(2);
    Restart();
    EXPECT_EQ(TakeNotes(), "");
}

class SlowBook : public Component {  // takes a moment to be made
public:
    SlowBook() {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        ++Made();
    }
    static std::atomic<int>& Made() { return global<std::atomic<int>>(); }
    DESCRIBED(SlowBook)
};
DESCRIBE(SlowBook, Component) {}

TEST_F(LoadingTest, TheEngineEndsWhileOneTemplateIsCopiedIntoAnother) {
    constexpr int books = 50;
    std::string shelf = "name: Shelf\nchildren:\n";
    for (int i = 0; i < books; ++i) shelf += "- {name: book, SlowBook: {}}\n";
    WriteFile("templates/Shelf", shelf);
    WriteFile("templates/Room", "name: Room\nchildren: [{from: Shelf}]");
    setup.isSimulated = false;
    for (int round = 0; round < 5; ++round) {
        Restart();
        global<Scenes>().FindTemplate("Shelf");
        RunInBackground([] { EXPECT_EQ(global<Scenes>().FindTemplate("Room")->Children().size(), 1u); });
        while (SlowBook::Made() < books + 5) std::this_thread::yield();
        running.reset();
    }
}

class Asker : public Component {
public:
    Sequence Ask() {
        Note(std::to_string(co_await InBackground([] { return 6 * 7; })));
        try {
            co_await InBackground([]() -> int { throw std::runtime_error("no answer"); });
        } catch (const std::exception& error) {
            Note(error.what());
        }
    }
    DESCRIBED(Asker)
};
DESCRIBE(Asker, Component) {}

TEST_F(LoadingTest, SimulatedTimeWaitsForWorkAndTakesItInOrder) {
    const Ref<Asker> asker = NewObject("asker")->Add<Asker>();
    asker->Start(asker->Ask());
    Frames(3);
    EXPECT_EQ(TakeNotes(), "42 no answer");

    const OutsideWork first, second;
    std::binary_semaphore secondIsOver{0};
    std::thread late([&] {
        secondIsOver.acquire();
        first.Finish({nullptr, [] { Note("first"); }});
    });
    std::thread early([&] {
        second.Finish({nullptr, [] { Note("second"); }});
        secondIsOver.release();
    });
    { const OutsideWork givenUp; }
    Frames(1);
    early.join();
    late.join();
    EXPECT_EQ(TakeNotes(), "first second");
}

}
