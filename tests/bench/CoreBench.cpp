/*
 * Times the core of the engine: empty frames, searches, sequences, copying and destroying objects,
 * and saving. Each benchmark builds its own Engine without asset folders, so objects of one don't
 * slow down the next. The small components and structs here exist only as material for these
 * measurements.
 */
#include "bench/Bench.h"

#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "engine/core/Saved.h"
#include "engine/core/Scenes.h"

#include <nlohmann/json.hpp>

namespace bench {

using namespace engine;

class Idle : public Component {
protected:
    void Frame() override {}
    DESCRIBED(Idle)
};
DESCRIBE(Idle, Component) {}

class Wanted : public Component {
    DESCRIBED(Wanted)
};
DESCRIBE(Wanted, Component) {}

BENCH(Frame) {
    Engine engine(Engine::Setup{.assets = {}});
    for (int i = 0; i < 10'000; ++i) NewObject("idle")->Add<Idle>();
    // One frame ahead of the rounds keeps work that is done only once out of them.
    engine.Frame();
    Report("10,000 components with an empty frame hook", MillisecondsOf([&] { engine.Frame(); }), "ms a frame", 0.5);
}

BENCH(Finding) {
    Engine engine(Engine::Setup{.assets = {}});
    for (int i = 0; i < 10'000; ++i) NewObject("idle")->Add<Idle>();
    // Created after the 10,000 others, so a search that goes through objects in order of creation
    // meets it last.
    NewObject("wanted")->Add<Wanted>();
    const auto find = [] {
        for (int i = 0; i < 100; ++i)
            if (!Find<Wanted>()) std::abort();
    };
    const auto findByName = [] {
        if (!FindObject("wanted")) std::abort();
    };
    // One round makes 100 searches: milliseconds * 1000 / 100 gives microseconds for one, hence
    // the 10. The search by name runs once a round, hence 1000 below.
    Report("find a component among 10,000", MillisecondsOf(find) * 10, "us", 1);
    Report("find an object by name among 10,000", MillisecondsOf(findByName) * 1000, "us", 100);
}

class Walker : public Component {
public:
    // Does nothing but wait, so the figures show the cost of resuming a sequence and not of work
    // inside it.
    Sequence Walk() {
        while (true) co_await NextFrame();
    }
    DESCRIBED(Walker)
};
DESCRIBE(Walker, Component) {}

BENCH(Living) {
    Engine engine(Engine::Setup{.assets = {}});
    const Ref<Object> herd = NewObject("herd");
    // Inactive while it is filled; the animals become active together afterwards.
    herd->SetActive(false);
    for (int i = 0; i < 1000; ++i) NewObject("animal", herd)->Add<Walker>();
    herd->SetActive(true);
    const auto liveAndDie = [&] {
        const Ref<Object> copy = Copy(herd);
        for (const Ref<Walker>& walker : copy->GetAllBelow<Walker>()) walker->Start(walker->Walk());
        engine.Frame();
        // Destroys the animals one at a time before their parent, the dearer way compared with
        // destroying only the copy. The frame afterwards belongs to the measured time, and the
        // next round starts with a new copy.
        for (const Ref<Object>& animal : copy->Children()) animal->Destroy();
        copy->Destroy();
        engine.Frame();
    };
    Report("copy 1,000 objects, start their sequences, destroy them singly", MillisecondsOf(liveAndDie, 21), "ms", 10);
    herd->SetActive(true);
    for (const Ref<Walker>& walker : herd->GetAllBelow<Walker>()) walker->Start(walker->Walk());
    Report("1,000 sequences, one part each", MillisecondsOf([&] { engine.Frame(); }), "ms a frame", 0.2);
}

struct Item {
    int id = 0, count = 3;
    float wear = 0.1f;
    std::string name = "a rifle";
    bool isOwned = true;
    DESCRIBED(Item)
};
struct Document {
    std::vector<Item> items;
    DESCRIBED(Document)
};
DESCRIBE(Item) { FIELDS(id, count, wear, name, isOwned); }
DESCRIBE(Document) { FIELDS(items); }

BENCH(Saving) {
    Engine engine(Engine::Setup{.assets = {}});
    Document document;
    std::string text;
    // Grows by 50 items until the text has at least 200,000 bytes. The condition saves anew each
    // time, so text matches the final document when the loop ends.
    while ((text = Save(document)).size() < 200'000) {
        document.items.resize(document.items.size() + 50);
        for (std::size_t i = 0; i < document.items.size(); ++i) document.items[i].id = int(i);
    }
    const nlohmann::json tree = nlohmann::json::parse(text);
    std::string other;
    // The yardstick writes the same content from a tree that was parsed beforehand, so it holds no
    // parsing time.
    Report("write a document of 200 KB", MillisecondsOf([&] { text = Save(document); }), "ms", 1,
           MillisecondsOf([&] { other = tree.dump(); }));
    Report("read a document of 200 KB", MillisecondsOf([&] { Restore(document, text); }), "ms", 1,
           MillisecondsOf([&] { other = nlohmann::json::parse(text).begin().key(); }));
}

}
