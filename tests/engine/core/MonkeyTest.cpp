// Components that do anything to each other, at any moment. Nothing is expected but that the engine lives on:
// run it with the sanitizers.
#include "EngineTest.h"

#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"

namespace tests {

class Monkey : public Component {
public:
    void Act();
    void Hear(int) { Act(); }

    Ref<Monkey> friendMonkey;
    Sequence walk;
    Callback<> promise;

protected:
    void Created() override { Act(); }
    void Enabled() override { Act(); }
    void Started() override { Act(); }
    void FixedStep() override { Act(); }
    void LateFrame() override { Act(); }
    void Disabled() override { Act(); }
    void Destroyed() override { Act(); }

private:
    Sequence Walk();

    std::string memory = "long enough to be found when it is read after its end";
    DESCRIBED(Monkey)
};
DESCRIBE(Monkey, Component) {
    FIELDS(friendMonkey, memory);
    OPERATIONS(Act, Walk);
}

struct Jungle {
    std::vector<Ref<Monkey>> monkeys;
    std::vector<Run> runs;
    Event<int> cry;
    int actsLeft = 0, birthsLeft = 0, depth = 0;

    void Born(const Ref<Monkey>& monkey) {
        if (monkey) monkeys.push_back(monkey);
    }
};

template<class T> T AnyOf(const std::vector<T>& all) {
    return all.empty() ? T() : all[std::size_t(RandomWhole(0, int(all.size())))];
}

Sequence Monkey::Walk() {
    for (int part = 0; part < 5; ++part) {
        Act();
        const Ref<Monkey> other = AnyOf(global<Jungle>().monkeys);
        switch (RandomWhole(0, 8)) {
        case 0: co_await NextFrame(); break;
        case 1: co_await Seconds(0.05f); break;
        case 2: co_await NextStep(); break;
        case 3: co_await EndOfFrame(); break;
        case 4: co_await AnyOf(global<Jungle>().runs); break;
        case 5: co_await (other ? other->walk : Sequence()); break;
        case 6: co_await InBackground([] { return 1; }); break;
        case 7: co_await Until([this] { return memory.size() % 3 == 0; }); break;
        }
        memory += '.';
    }
}

void Monkey::Act() {
    Jungle& jungle = global<Jungle>();
    if (jungle.depth > 4 || --jungle.actsLeft < 0) return;
    const struct Inside {
        explicit Inside(int& counted) : depth(counted) { ++depth; }
        ~Inside() { --depth; }
        int& depth;
    } inside(jungle.depth);

    const Ref<Monkey> other = AnyOf(jungle.monkeys);
    if (!other) return;
    Object& tree = other->Owner();
    switch (RandomWhole(0, 25)) {
    case 0:
        if (--jungle.birthsLeft > 0) jungle.Born(NewObject("monkey", tree)->Add<Monkey>());
        break;
    case 1:
        if (--jungle.birthsLeft > 0 && tree.ComponentsOfTree(true).size() < 20) jungle.Born(Copy(other));
        break;
    case 2: tree.Destroy(); break;
    case 3: tree.SetActive(!tree.IsActive()); break;
    case 4: other->SetEnabled(!other->IsEnabled()); break;
    case 5: other->Destroy(); break;
    case 6: jungle.runs.push_back(other->Start(other->walk = other->Walk())); break;
    case 7: jungle.runs.push_back(other->Start(walk)); break;
    case 8: other->StopAll(); break;
    case 9: other->Stop(walk); break;
    case 10: jungle.cry.Add(other, &Monkey::Hear); break;
    case 11: jungle.cry.Remove(other, &Monkey::Hear); break;
    case 12: jungle.cry.Raise(1); break;
    case 13: other->CallLater(&Monkey::Act, RandomReal(0, 0.2f), RandomReal(0, 0.1f)); break;
    case 14: other->CancelCalls(); break;
    case 15: Owner().SetParent(tree); break;
    case 16: friendMonkey = other; break;
    case 18:
        if (--jungle.birthsLeft > 0) jungle.Born(Owner().Add<Monkey>());
        break;
    case 19: other->promise = {this, &Monkey::Act}; break;
    case 20:
        if (other->promise) Callback<>(other->promise)();
        break;
    case 21: Engine::HandOver({other, &Monkey::Act}); break;
    case 22: RunInBackground([] {}, {this, &Monkey::Act}); break;
    case 23:
        if (RandomWhole(0, 5) == 0) tree.KeepAcrossLoads();
        else tree.SetPlace(RandomWhole(0, 5));
        break;
    case 24:
        if (RandomWhole(0, 10) > 0) break;
        if (const auto names = global<Scenes>().Names(); !names.empty()) {
            global<Scenes>().Activate(AnyOf(names));
            global<Scenes>().Unload(AnyOf(names));
        }
        break;
    case 17:
        if (RandomWhole(0, 10) == 0) global<Scenes>().Load("Jungle", Scenes::Others(RandomWhole(0, 2)));
        break;
    }
}

class MonkeyTest : public EngineTest {};

TEST_F(MonkeyTest, TheEngineOutlivesAnything) {
    WriteFile("scenes/Jungle", "[{name: a, Monkey: {}}, {name: b, Monkey: {friendMonkey: /a}}]");
    for (unsigned seed = 1; seed <= 40; ++seed) {
        running.reset();
        running.emplace(Engine::Setup{.assets = {folder.string()}, .seed = seed});
        global<Log>().isShown = false;
        Jungle& jungle = global<Jungle>();
        running->At(Engine::Stage::Render,
                    {nullptr, [&] { jungle.actsLeft = 100, jungle.birthsLeft = 10; }});  // for the last hooks
        for (int frame = 0; frame < 100; ++frame) {
            std::erase_if(jungle.monkeys, [](const Ref<Monkey>& monkey) { return !monkey; });
            if (jungle.cry.Count() > 30) jungle.cry.Clear();
            jungle.actsLeft = 300;
            jungle.birthsLeft = 30;
            while (jungle.monkeys.size() < 20) jungle.monkeys.push_back(NewObject("monkey")->Add<Monkey>());
            Frames(1, 0.02);
        }
        const std::vector<std::string> known = {"stand below itself", "waits for itself", "has been destroyed",
                                                "owner was gone"};
        for (const std::string& fault : Faults())
            EXPECT_TRUE(std::any_of(known.begin(), known.end(), [&](const auto& one) { return fault.ends_with(one); }))
                << fault;
    }
}

}
