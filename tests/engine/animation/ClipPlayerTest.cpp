/*
 * Checks the player of single clips: that tracks set objects and fields, that calls are made once
 * and in order, that speed, direction and real time are kept, and that faulty clips are reported
 * with their place. Clips are written as text files, then played on an object with a Lantern,
 * whose fields are the targets and whose operations leave notes. The first frame after Play shows
 * the clip's starting point without moving on, which the expected values count on.
 */
#include "engine/animation/ClipPlayer.h"
#include "EngineTest.h"
#include "engine/core/Describe.h"
#include "engine/program/Areas.h"

namespace tests {

namespace {

class Lantern : public Component {
public:
    Colour colour;
    float power = 0;
    bool isBroken = false;
    int count = 0;
    std::string picture = "dark";
    // Counts the notices of changed fields, to show how often a clip sends one.
    int changes = 0;
    void Click(int times) { Note("click" + std::to_string(times)); }
    void Ended() { Note("ended"); }
    void Begun() { Note("begun"); }

private:
    void FieldsChanged() override { ++changes; }
    DESCRIBED(Lantern)
};
DESCRIBE(Lantern, Component) {
    FIELDS(colour, power, isBroken, count, picture);
    OPERATIONS(Click, Ended, Begun);
}

}

class ClipPlayerTest : public EngineTest {
protected:
    ClipPlayerTest() : EngineTest({}, &StartAnimation) {}

    Ref<ClipPlayer> Make(const std::string& clip) {
        const Ref<Object> object = NewObject("Player");
        object->Add<Lantern>();
        const Ref<ClipPlayer> player = object->Add<ClipPlayer>();
        player->clips = {Resource<Clip>(clip)};
        return player;
    }
};

TEST_F(ClipPlayerTest, MovesObjectsAndEveryKindOfField) {
    // A key is its time and value, optionally followed by the slopes before and after it. Flags
    // and texts cannot be mixed, so they hold a key's value until the next key.
    WriteFile("clips/Show", R"(
tracks:
  .:
    Lantern.colour: [[0, [0, 0, 0, 1]], [1, [1, 0.5, 0, 1]]]
    Lantern.power: [[0, 0, 0, 4], [1, 4, 4, 0]]
    Lantern.isBroken: [[0, no], [0.75, yes]]
    Lantern.count: [[0, 0], [1, 10]]
    Lantern.picture: [[0, small], [0.5, big]]
  Box:
    turn.y: [[0, 0, 0, 360], [1, 360, 360, 0]]
    at: [[0, [0, 0, 0], [0, 0, 0], [2, 0, 0]], [1, [2, 0, 4], [2, 0, 0], [0, 0, 0]]]
  Box/Lid:
    active: [[0, yes], [0.5, no]]
    at.y: [[0, 0], [1, 1]]
)");
    const Ref<ClipPlayer> player = Make("Show");
    const Ref<Object> box = NewObject("Box", player->Owner());
    const Ref<Object> lid = NewObject("Lid", *box);
    // The clip sets only the height of the lid, so x and z must still be 7 afterwards.
    lid->at = {7, 0, 7};
    const Ref<Lantern> lamp = player->Owner().Get<Lantern>();

    player->Sample("Show", 0.5f);
    // Half way between the two keys of each part: red from 0 to 1 gives 0.5, green from 0 to 0.5
    // gives 0.25.
    EXPECT_EQ(lamp->colour, (Colour{0.5f, 0.25f, 0, 1}));
    EXPECT_EQ(lamp->power, 2);
    EXPECT_EQ(lamp->count, 5);
    EXPECT_EQ(lamp->picture, "big");
    // The key that breaks it is at 0.75, so 0.5 still shows the value of the first key.
    EXPECT_FALSE(lamp->isBroken);
    EXPECT_NEAR(AngleBetween(box->turn, Quat::FromEuler({0, 180, 0})), 0, 0.1);
    // x rises evenly with a slope of 2; z starts and ends with slope 0, yet its smooth curve from
    // 0 to 4 also passes 2 in the middle.
    EXPECT_EQ(box->at, (Vec3{1, 0, 2}));
    EXPECT_FALSE(lid->IsActive());
    EXPECT_EQ(lid->at, (Vec3{7, 0.5f, 7}));  // what the clip does not name is left alone
    // Five fields were set but the component was told once; the same sample again changes nothing
    // and tells it nothing.
    EXPECT_EQ(lamp->changes, 1);
    player->Sample("Show", 0.5f);
    EXPECT_EQ(lamp->changes, 1);
    player->Sample("Show", 0.76f);
    EXPECT_TRUE(lamp->isBroken);
}

TEST_F(ClipPlayerTest, MakesEachCallOnceHoweverLongTheFrames) {
    WriteFile("clips/Once", "length: 0.3\ncalls: [[0, Begun], [0.1, Click(1)], [0.2, Click(2)], [0.3, Ended]]");
    WriteFile("clips/Round", "length: 0.05\nloops: yes\ncalls: [[0, Begun], [0.03, Click(3)]]");
    // At speed 10 one frame of 0.1 s runs past the whole clip and must still make every call in
    // order. Backwards the order is reversed, starting from the end. Round at 0.1 s a frame: the
    // first frame makes the call at 0, the second covers two rounds of 0.05 s.
    const struct {
        const char* clip;
        float speed;
        double frame;
        int frames;
        const char* calls;
    } cases[] = {
        {"Once", 1, 0.01, 40, "begun click1 click2 ended"},      {"Once", 1, 0.1, 9, "begun click1 click2 ended"},
        {"Once", 10, 0.1, 3, "begun click1 click2 ended"},       {"Once", -1, 0.07, 9, "ended click2 click1 begun"},
        {"Round", 1, 0.1, 2, "begun click3 begun click3 begun"}, {"Round", -1, 0.02, 4, "click3 begun"},
    };
    for (const auto& one : cases) {
        const Ref<ClipPlayer> player = Make(one.clip);
        player->speed = one.speed;
        player->Play();
        Frames(one.frames, one.frame);
        EXPECT_EQ(TakeNotes(), one.calls) << one.clip << " at " << one.speed << " in frames of " << one.frame;
        // Only the looping clip still plays. The std::string makes this a comparison of texts, not
        // of pointers.
        EXPECT_EQ(player->IsPlaying(), one.clip == std::string("Round"));
        // Without this a looping player would go on leaving notes in the next case.
        player->Owner().Destroy();
    }
    EXPECT_TRUE(Faults().empty());
}

TEST_F(ClipPlayerTest, HoldsNoFrameHoweverFastItGoes) {
    WriteFile("clips/Round", "length: 0.05\nloops: yes\ncalls: [[0.03, Click(3)]]");
    // One frame of 0.1 s then covers 100,000,000 s, or two thousand million rounds of this clip.
    // Going through them one by one would hold the frame, so the test is that the frames return
    // and the clip still plays.
    for (const float speed : {1e9f, -1e9f}) {
        const Ref<ClipPlayer> player = Make("Round");
        player->speed = speed;
        player->Play();
        Frames(3, 0.1);
        EXPECT_TRUE(player->IsPlaying());
        player->Owner().Destroy();
    }
}

TEST_F(ClipPlayerTest, PlaysFromEitherEndAndInRealTime) {
    WriteFile("clips/Down", "tracks: {.: {at.y: [[0, 0, 0, -1], [1, -1, -1, 0]]}}");
    const Ref<ClipPlayer> player = Make("Down");
    Object& object = player->Owner();
    player->AddClip(Resource<Clip>("Down"), "Lower");

    player->Play("Lower");
    EXPECT_EQ(player->Playing(), "Lower");
    // The first frame shows time 0 and five more add 0.1 s each, so y is -0.5.
    Frames(6);
    EXPECT_NEAR(object.at.y, -0.5, 1e-4);
    player->speed = -1;
    player->Play("Lower");
    // Backwards the first frame shows the end, -1, and two more bring it to -0.8.
    Frames(3);
    EXPECT_NEAR(object.at.y, -0.8, 1e-4);
    player->Play("Lower");
    // The time set by hand is what the next frame shows, as that frame is the first after Play.
    player->SetTime(0.25f);
    Frames(1);
    EXPECT_NEAR(object.at.y, -0.25, 1e-4);
    Frames(9);
    // Nine frames are more than the 0.25 s left, so the player stops exactly on the first key.
    EXPECT_EQ(object.at.y, 0);
    EXPECT_FALSE(player->IsPlaying());

    player->speed = 1;
    player->runsInRealTime = true;
    player->Play();
    Frames(1);
    Frames(1, 0.7);  // counts as 0.1 for all else
    EXPECT_NEAR(object.at.y, -0.7, 1e-4);

    // Each time that it is switched on it starts again; a clip may switch its own player off.
    WriteFile("clips/Leaves", "tracks: {.: {active: [[0, yes], [0.1, no]], at.x: [[0, 5], [0.1, 6]]}}");
    player->clips = {Resource<Clip>("Leaves")};
    object.SetActive(false);
    // Switching on is enough to play from the start, without a call of Play.
    object.SetActive(true);
    Frames(1);
    EXPECT_EQ(object.at.x, 5);
    Frames(2);
    EXPECT_FALSE(object.IsActive());
    EXPECT_TRUE(Faults().empty());
}

TEST_F(ClipPlayerTest, GoesOnWithoutAClipThatIsMissing) {
    WriteFile("scenes/Yard", "- {name: Flag, ClipPlayer: {clips: [Waves]}}\n- {name: Tree}");
    global<Scenes>().Load("Yard");
    Frames(2);
    ASSERT_TRUE(FindObject("Tree"));
    // The missing clip is reported once, with its owner's name, and the scene's next object is
    // still made.
    EXPECT_EQ(Faults(), std::vector<std::string>{"ClipPlayer of 'Flag' has no clip 'Waves'"});
    const Ref<ClipPlayer> player = FindObject("Flag")->Get<ClipPlayer>();
    player->Play("Waves");
    player->Sample("Waves", 1);
    EXPECT_EQ(player->Length("Waves"), 0);
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(ClipPlayerTest, FaultsInAClipNameItsPlace) {
    // Each text has one fault, paired with a part of the message it must give. Where the text has
    // several lines, the expected number is the line at fault: ":3:" is that of Lantern.width.
    const std::pair<const char*, const char*> cases[] = {
        {"tracks: {Lid: {spin: [[0, 1]]}}", "'spin' is neither at, turn, scale or active nor a component"},
        {"tracks:\n  Lid:\n    Lantern.width: [[0, 1]]", ":3: Lantern has no field 'width'"},
        {"tracks: {Lid: {at.w: [[0, 1]]}}", "'at.w' has no part 'w'"},
        {"tracks: {Lid: {at.x: [[0, 1], [2]]}}", "a key is [time, value]"},
        {"tracks: {Lid: {at: [[0, 1]]}}", "expected a number for each of its parts"},
        {"tracks: {Lid: {at.x: [[1, 1], [0.5, 2]]}}", "its time comes before"},
        {"calls: [Open]", "a call is [time, Operation]"},
        {"speed: 2", "a clip has no 'speed'"},
        {"tracks: [", "line"},
    };
    for (const auto& [text, problem] : cases) {
        WriteFile("clips/Faulty", text);
        // Every case uses the same clip name, so the engine must start afresh to read the new text
        // and to begin with no faults.
        Restart();
        EXPECT_FALSE(Resource<Clip>("Faulty"));
        ASSERT_EQ(Faults().size(), 1u) << text;
        EXPECT_TRUE(Faults()[0].starts_with("clips/Faulty.yaml:")) << Faults()[0];
        EXPECT_NE(Faults()[0].find(problem), std::string::npos) << Faults()[0];
    }
}

}
