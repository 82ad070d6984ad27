// Life and death of objects, the order of hooks, references, delayed calls, scenes and templates.
#include "EngineTest.h"

#include "engine/core/Binding.h"
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"
#include "engine/core/Resource.h"
#include "engine/core/Saved.h"

#include <thread>

namespace tests {

class Speaker {
public:
    virtual ~Speaker() = default;
    virtual void Speak() = 0;
};

enum class Mood { Calm, Angry };
ENUM_NAMES(Mood, Calm, Angry)

struct Palette {
    Curve glow;
    Dictionary<std::string, Colour> colours;
    DESCRIBED(Palette)
};

struct Prize {
    int amount = 7;
    Ref<Object> giver;
    DESCRIBED(Prize)
};

// Notes every hook with its name.
class Probe : public Speaker, public Component {
public:
    void Speak() override { Note(name + ".speak"); }
    void Fail() { throw std::runtime_error("broken"); }
    void Scold(int times, std::string whom) { Note(whom + std::to_string(times)); }
    template<class Wait> Sequence NoteAfter(std::string what) {
        co_await Wait();
        Note(what);
    }
    void CallAgain() {
        Note("again");
        CallLater(&Probe::CallAgain, 0);
    }

    std::string name = "?";
    Mood mood = Mood::Calm;
    float weight = 1;
    Ref<Object> friendObject;
    Ref<Probe> friendProbe;
    Callback<> whenDone;
    std::vector<Prize> prizes;
    std::vector<bool> answers;
    Dictionary<Mood, int> moods;
    std::vector<Binding> pressed;
    Data<Palette> palette;
    int unlisted = 0;
    std::int64_t serial = 0;
    bool isEndingInFrame = false;
    bool isFailing = false, isLeavingWhenCreated = false;

protected:
    void Created() override {
        Note(name + ".created");
        if (isLeavingWhenCreated) Destroy();
    }
    void Enabled() override { Note(name + ".enabled"); }
    void Started() override { Note(name + ".started"); }
    void FixedStep() override { Note(name + ".step"); }
    void Frame() override {
        Note(name + ".frame");
        if (isFailing) Fail();
        if (isEndingInFrame) Owner().Destroy();
    }
    void LateFrame() override { Note(name + ".late"); }
    void Disabled() override { Note(name + ".disabled" + (Owner().Get<Probe>() ? "!" : "")); }
    void Destroyed() override { Note(name + ".destroyed@" + std::to_string(int(Owner().Position().x))); }
    void Quitting() override { Note(name + ".quit"); }
    DESCRIBED(Probe)
};

DESCRIBE(Palette) { FIELDS(glow, colours); }
DESCRIBE(Prize) { FIELDS(amount, giver); }
DESCRIBE(Probe, Component) {
    FIELDS(name, mood, weight, friendObject, friendProbe, prizes, answers, moods, pressed, palette, serial,
           isLeavingWhenCreated);
    OPERATIONS(Speak, Fail, Scold, CallAgain);
}

class LoudProbe : public Probe {
public:
    void Shout() { Note(name + std::to_string(volume)); }

private:
    int volume = 1;
    DESCRIBED(LoudProbe)
};
DESCRIBE(LoudProbe, Probe) {
    FIELDS(volume);
    OPERATIONS(Shout);
}

class ObjectTest : public EngineTest {
protected:
    static Ref<Probe> AddProbe(const std::string& name, const Ref<Object>& parent = nullptr) {
        const Ref<Object> object = NewObject(name, parent);
        object->SetActive(false);
        const Ref<Probe> probe = object->Add<Probe>();
        probe->name = name;
        object->SetActive(true);
        return probe;
    }
};

TEST_F(ObjectTest, HooksComeInTheOrderOfTheFrame) {
    const Ref<Probe> a = AddProbe("a"), b = AddProbe("b");
    EXPECT_EQ(TakeNotes(), "a.created a.enabled b.created b.enabled");
    a->Start(a->NoteAfter<EndOfFrame>("end"));
    a->Start(a->NoteAfter<NextFrame>("sequence"));
    a->Start(a->NoteAfter<NextStep>("stepped"));
    running->At(Engine::Stage::Input, {nullptr, [] { Note("input"); }});
    running->At(Engine::Stage::Triggers, {nullptr, [] { Note("triggers"); }});
    running->At(Engine::Stage::Animation, {nullptr, [] { Note("animation"); }});
    running->At(Engine::Stage::Render, {nullptr, [] { Note("render"); }});
    Engine::HandOver({nullptr, [] { Note("handed"); }});
    a->CallLater(&Probe::Speak, 0);
    Frames(1, 0.021);
    EXPECT_EQ(TakeNotes(), "input a.started b.started a.step b.step triggers stepped a.frame b.frame a.speak sequence "
                           "animation a.late b.late "
                           "render end handed");

    a->SetEnabled(false);
    b->Owner().SetActive(false);
    EXPECT_EQ(TakeNotes(), "a.disabled! b.disabled!");
    a->CallLater(&Probe::Speak, 0);
    b->CallLater(&Probe::Speak, 0);
    Frames(1, 0.01);
    EXPECT_EQ(TakeNotes(), "input a.speak b.speak animation render") << "delayed calls go on while off or inactive";
}

TEST_F(ObjectTest, AThrowEndsItsHookAlone) {
    const Ref<Probe> bad = AddProbe("bad", NewObject("Herd")), good = AddProbe("good");
    bad->isFailing = true;
    Frames(1);
    TakeNotes();
    Frames(2, 0.001);
    EXPECT_EQ(TakeNotes(), "bad.frame good.frame bad.late good.late bad.frame good.frame bad.late good.late");
    ASSERT_EQ(Faults().size(), 1u) << "the same fault is logged once";
    EXPECT_EQ(Faults()[0], "Probe of 'Herd/bad', frame hook: broken");
}

struct Portrait {
    static std::shared_ptr<Portrait> Load(const std::string&) { return nullptr; }
    int width = 1;
};

TEST_F(ObjectTest, WhatATemplateLacksIsNamedWhereItIsUsed) {
    const Ref<LoudProbe> probe = NewObject("Sign")->Add<LoudProbe>();
    probe->prizes.resize(1);
    const struct {
        void (*use)(LoudProbe& probe);
        const char* fault;
    } cases[] = {
        {[](auto& probe) { probe.friendProbe->Speak(); }, "there is no tests::Probe to use (empty: friendProbe)"},
        {[](auto& probe) { probe.weight = probe.palette->glow.At(0); },
         "there is no tests::Palette to use (empty: palette)"},
        {[](auto& probe) { probe.weight = float(Resource<Portrait>("Ada")->width); },
         "there is no tests::Portrait 'Ada' to use"},
        {[](auto& probe) { ++probe.prizes.at(2).amount; }, "a list has 1 items, number 3 is missing"},
    };
    for (const auto& [use, fault] : cases) {
        Event<> used;
        used.Add(probe, [use, probe] { use(*probe); });
        used.Raise();
        EXPECT_EQ(Faults().back(), std::string("LoudProbe of 'Sign', event handler: ") + fault);
    }
    Event<> asked;
    asked.Add(Ref<Object>(probe->Owner()), [probe] { probe->friendProbe->Speak(); });
    asked.Raise();
    EXPECT_EQ(Faults().back(), "Sign, event handler: there is no tests::Probe to use (empty: LoudProbe.friendProbe)");
}

TEST_F(ObjectTest, DestroyedObjectsTestFalseAtOnceAndStayReadable) {
    const Ref<Probe> probe = AddProbe("p");
    const Ref<Speaker> speaker = probe;
    const Ref<Object> object = probe->Owner(), child = NewObject("child", object);
    object->SetPosition({5, 0, 0});
    EXPECT_TRUE(speaker && speaker == Ref<Speaker>(&*probe));
    TakeNotes();

    object->Destroy();
    object->Destroy();
    EXPECT_FALSE(probe || speaker || object || child);
    EXPECT_TRUE(probe == nullptr);
    EXPECT_EQ(probe->name, "p");
    EXPECT_THROW(probe->Owner(), std::runtime_error);
    EXPECT_THROW(object->Position(), std::runtime_error);
    EXPECT_THROW(object->ToWorld({}), std::runtime_error);
    EXPECT_THROW(object->Placement(), std::runtime_error);
    EXPECT_THROW(probe->CallLater(&Probe::Speak, 1), std::runtime_error);
    EXPECT_EQ(TakeNotes(), "");
    Frames(1);
    EXPECT_EQ(TakeNotes(), "p.disabled p.destroyed@5") << "last hooks can still use their object";

    const Ref<Probe> brief = AddProbe("b");
    brief->isEndingInFrame = true;
    Frames(1, 0.001);
    EXPECT_EQ(TakeNotes(), "b.created b.enabled b.started b.frame b.disabled b.destroyed@0") << "no late hook";

    WriteFile("scenes/Next", "[]");
    global<Scenes>().Load("Next");
    Frames(1);
    EXPECT_THROW((void)probe->name, std::runtime_error) << "gone with the scene change";
    {
        const Ref<Probe> window = AddProbe("window"), part = AddProbe("part", window->Owner());
        const Callback<> late(window, &Probe::Speak);
        part->whenDone = {window, &Probe::Speak};
        window->whenDone = {window, &Probe::Speak};  // held until the engine ends
        window->Owner().Destroy();
        global<Scenes>().Load("Next");
        Frames(1);
        global<Scenes>().Load("Next");
        Frames(1);
        TakeNotes();
        late();
        EXPECT_EQ(TakeNotes(), "window.speak") << "a callback that is still to run holds its owner's fields";
        EXPECT_THROW((void)part->name, std::runtime_error);
    }
    EXPECT_THROW(Ref<Probe>()->Speak(), std::runtime_error);
}

TEST_F(ObjectTest, CopyingRunsHooksInsideTheCallAndPointsInwards) {
    const Ref<Object> outer = NewObject("outer"), tree = NewObject("tree");
    const Ref<Probe> a = AddProbe("a", tree), b = AddProbe("b", tree);
    a->friendProbe = b;
    a->friendObject = outer;
    a->prizes = {{3, tree}, {4, outer}};
    a->unlisted = 9;
    TakeNotes();

    const Ref<Object> copy = Copy(tree);
    EXPECT_EQ(TakeNotes(), "a.created b.created a.enabled b.enabled");
    const Ref<Probe> copied = copy->FindChild("a")->Get<Probe>();
    EXPECT_EQ(copied->friendProbe, copy->FindChild("b")->Get<Probe>());
    EXPECT_EQ(copied->friendObject, outer);
    EXPECT_EQ(copied->prizes[0].giver, copy);
    EXPECT_EQ(copied->prizes[1].giver, outer);
    EXPECT_EQ(copied->unlisted, 0);

    tree->SetActive(false);
    TakeNotes();
    const Ref<Object> sleeping = Copy(tree);
    EXPECT_EQ(TakeNotes(), "");
    sleeping->SetActive(true);
    EXPECT_EQ(TakeNotes(), "a.created b.created a.enabled b.enabled");
    Frames(1, 0.001);
    EXPECT_EQ(TakeNotes().substr(0, 19), "a.started b.started");

    a->isLeavingWhenCreated = true;
    tree->SetActive(true);
    TakeNotes();
    EXPECT_FALSE(Copy(a)) << "a component may remove itself in its created hook";
}

TEST_F(ObjectTest, DelayedCallsWaitAtLeastForTheNextPoint) {
    const Ref<Probe> probe = AddProbe("p");
    Frames(1);
    probe->SetEnabled(false);
    TakeNotes();
    probe->CallLater(&Probe::CallAgain, 0);
    EXPECT_EQ(TakeNotes(), "");
    Frames(3);
    EXPECT_EQ(TakeNotes(), "again again again");
    EXPECT_TRUE(probe->IsCallPending(&Probe::CallAgain));
    probe->CancelCalls(&Probe::CallAgain);
    EXPECT_FALSE(probe->IsCallPending(&Probe::CallAgain));

    probe->CallLater(&Probe::Speak, 0.2f, 0.3f);
    Frames(10);
    EXPECT_EQ(TakeNotes(), "p.speak p.speak p.speak");
    probe->CancelCalls();
    probe->CallLater(&Probe::Speak, 0.01f, 0.05f);
    Frames(2);
    EXPECT_EQ(TakeNotes(), "p.speak p.speak p.speak p.speak") << "as often in long frames as in short ones";
    EXPECT_THROW(probe->CallLater("Spaek", 1), std::runtime_error);
    probe->Owner().Destroy();
    Frames(5);
    EXPECT_EQ(TakeNotes(), "p.destroyed@0");
}

TEST_F(ObjectTest, OperationsAreCalledByNameWithValues) {
    const Ref<Probe> probe = AddProbe("p");
    TakeNotes();
    probe->Call("Scold", {3, "fox"});
    EXPECT_EQ(TakeNotes(), "fox3");
    EXPECT_THROW(probe->Call("Scold", {3}), std::runtime_error);
    EXPECT_THROW(probe->Call("Scold", {"fox", 3}), std::runtime_error);
}

TEST_F(ObjectTest, ScenesNameEveryFault) {
    const struct {
        const char* text;
        const char* fault;
    } cases[] = {
        {"- name: A\n  children:\n  - name: B\n    Probe: {wieght: 1}",
         "scenes/S.yaml:4: 'A/B': Probe has no field 'wieght'"},
        {"- name: A\n  Probe: {prizes: {amount: 3000000000}}",
         "scenes/S.yaml:2: 'A': Probe.prizes.amount: the number is out of range"},
        {"- name: A\n  Prode: {}", "scenes/S.yaml:2: 'A': no component type 'Prode'"},
        {"- name: A\n  Probe: {weight: heavy}", "scenes/S.yaml:2: 'A': Probe.weight: expected a number"},
        {"- name: A\n  Probe: {weight: nan}", "scenes/S.yaml:2: 'A': Probe.weight: expected a number"},
        {"- name: A\n  Probe: {mood: Sad}", "scenes/S.yaml:2: 'A': Probe.mood: 'Sad' is none of Calm, Angry"},
        {"- name: A\n  Probe: {mood: 7}", "scenes/S.yaml:2: 'A': Probe.mood: '7' is none of Calm, Angry"},
        {"- name: A\n  Probe: {friendObject: Body/Haed}",
         "scenes/S.yaml:2: 'A': Probe.friendObject: no object 'Body/Haed'"},
        {"- name: A\n  Probe: {pressed: '.:Spaek'}",
         "scenes/S.yaml:2: 'A': Probe.pressed: no component of '.' has an operation 'Spaek'"},
        {"- name: A\n  Probe: {pressed: '.:Scold(1)'}", "scenes/S.yaml:2: 'A': Probe.pressed: 'Scold' takes 2 values"},
        {"- name: A\n  from: Nothing", "scenes/S.yaml:2: 'A': no template 'Nothing'"},
        {"- name: A\n  children: [{name: B}]\n  change: {B: {from: C}}",
         "scenes/S.yaml:3: 'A/B': 'from' can't be changed"},
        {"- name: A\n  Probe:\n    palette: Cold", "scenes/S.yaml:3: 'A': Probe.palette: no data 'Cold'"},
        {"- name: A\n  Probe: {palette: Rusty}", "data/Rusty.yaml:1: Palette.colours: data/Colour.yaml:2 is no colour"},
        {"- name: A\n  Probe: {}\n  Probe: {}", "scenes/S.yaml: line 3: 'Probe' stands twice"},
        {"- name: A\n  Probe: {moods: {Angry: 3, 1: 4}}", "scenes/S.yaml:2: 'A': Probe.moods: '1' stands twice"},
        {"- name: A\n  at: [1, 2", "scenes/S.yaml: line 3: did not find expected ',' or ']'"},
        {"- name: A\n  Probe: {weight: x}\n- name: B\n  Probe: {a: 1}",
         "scenes/S.yaml:2: 'A': Probe.weight: expected a number\nscenes/S.yaml:4: 'B': Probe has no field 'a'"},
    };
    WriteFile("data/Colour", "white: FFFFFF\nrust: rust");
    WriteFile("data/Rusty", "colours: {lid: rust}");
    const Ref<Probe> old = AddProbe("old");
    for (const auto& [text, fault] : cases) {
        WriteFile("scenes/S", text);
        TakeNotes();
        global<Scenes>().Load("S");
        Frames(1, 0.001);
        EXPECT_EQ(Faults().back(), fault);
        EXPECT_EQ(TakeNotes().find("created"), std::string::npos);
        EXPECT_TRUE(old) << "the old scene stays";
    }
}

TEST_F(ObjectTest, ScenesLoadInTheBackgroundWithTemplatesChangedInside) {
    WriteFile(
        "templates/Bird",
        "name: Bird\nProbe: {name: bird, weight: 2}\nchildren:\n- {name: Wing, Probe: {name: wing, friendObject: /}}");
    WriteFile("data/Warm",
              "colours: {light: [1, 0.9, 0.5], shade: [0, 0, 0.2, 0.5]}\nglow: [[0, 0], [2, 1, 0.5, 0.5]]");
    WriteFile("scenes/S", R"(
# Two birds that know each other.
- name: First
  from: Bird
  Probe: {mood: Angry, palette: Warm, friendProbe: /Second, pressed: [Wing:Speak, '/Second:Scold(2, owl)']}
  change:
    Wing: {at: [1, 0, 0], Probe: {name: left}}
- {name: Second, from: Bird, Probe: {name: second, answers: [no, yes], prizes: [{amount: 5, giver: /First}, {}]}}
- {name: Third, LoudProbe: {name: loud, volume: 3, enabled: no}}
)");
    const Ref<Probe> old = AddProbe("old"), lasting = AddProbe("lasting");
    lasting->Owner().KeepAcrossLoads();
    global<Scenes>().loaded.Add(nullptr, [](const std::string& name) { Note("loaded." + name); });
    TakeNotes();
    const SceneLoad load = global<Scenes>().Load("S");
    EXPECT_EQ(load.Progress(), 0);
    Frames(1, 0.001);
    EXPECT_EQ(load.Progress(), 1);
    const std::string notes = TakeNotes();
    EXPECT_EQ(notes.substr(0, notes.find(" second.started")),
              "old.disabled old.destroyed@0 bird.created left.created second.created wing.created loud.created "
              "bird.enabled left.enabled "
              "second.enabled wing.enabled loaded.S lasting.started bird.started left.started");
    const Ref<Probe> bird = FindObject("First")->Get<Probe>();
    const Ref<Probe> loud = FindObject("Third")->Get<Probe>();
    loud->Call("Shout");
    loud->Call("Speak");
    EXPECT_EQ(TakeNotes(), "loud3 loud.speak");
    EXPECT_EQ(bird->weight, 2);
    EXPECT_EQ(bird->mood, Mood::Angry);
    EXPECT_EQ(bird->friendProbe->name, "second");
    EXPECT_TRUE(bird->friendProbe->prizes[0].giver == bird->Owner());
    EXPECT_EQ(bird->friendProbe->prizes[1].amount, 7);
    EXPECT_EQ(Copy(bird->friendProbe)->answers, (std::vector<bool>{false, true}));
    TakeNotes();
    EXPECT_TRUE(bird->Owner().FindChild("Wing")->Get<Probe>()->friendObject == bird->Owner());
    EXPECT_EQ(bird->palette->colours.Find("shade")->a, 0.5f);
    EXPECT_FLOAT_EQ(bird->palette->glow.At(1), 0.375f);
    CallAll(bird->pressed);
    EXPECT_EQ(TakeNotes(), "left.speak owl2");
    EXPECT_TRUE(lasting && !old);
    EXPECT_EQ(old->name, "old") << "readable until the next scene change";
}

TEST_F(ObjectTest, ASecondEngineStartsAfresh) {
    AddProbe("p");
    struct Counter {
        int value = 0;
    };
    global<Counter>().value = 5;
    EXPECT_THROW(Engine(), std::logic_error);
    Restart();
    EXPECT_EQ(global<Counter>().value, 0);
    EXPECT_FALSE(Find<Probe>());
    AddProbe("q");
    EXPECT_EQ(TakeNotes(), "q.created q.enabled");
    running.reset();
    EXPECT_THROW(global<Counter>(), std::logic_error);
}

TEST_F(ObjectTest, TransformsFollowTheirParents) {
    const Ref<Object> parent = NewObject("parent"), child = NewObject("child", parent);
    parent->SetEuler({0, 90, 0});
    parent->scale = {2, 2, 2};
    child->at = {0, 0, 1};
    EXPECT_LT(Distance(child->Position(), {2, 0, 0}), 1e-5f) << "turned right, forward points along x";
    child->SetParent(nullptr);
    EXPECT_LT(Distance(child->Position(), {2, 0, 0}), 1e-5f);
    EXPECT_LT(Distance(child->scale, {2, 2, 2}), 1e-5f);
    EXPECT_THROW(parent->SetParent(parent), std::runtime_error);
    for (const Vec3 degrees : {Vec3{10, 20, 30}, Vec3{350, 200, 5}, Vec3{90, 40, 0}}) {
        child->SetEuler(degrees);
        EXPECT_LT(Distance(child->Euler(), degrees), 0.02f);
        EXPECT_LT(AngleBetween(Quat::Looking(child->Forward(), child->Up()), child->Rotation()), 0.1f);
    }
}

}
