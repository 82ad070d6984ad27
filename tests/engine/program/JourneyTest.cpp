// Journeys that reach their end, and those that fail with line, expectation and what was found.
#include "WholeEngine.h"

#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "engine/draw/Camera.h"
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/Journey.h"
#include "engine/program/JourneyFields.h"

namespace tests {

struct Plank {
    float length = 1.5f;
    DESCRIBED(Plank)
};

// What the journeys act on. Their steps read and set its fields and call its operations, while
// Frame turns the input that they feign into notes and a sum that the tests can compare.
class Gate : public Component {
public:
    enum class State { Closed, Open };

    void Open(int by) {
        state = State::Open;
        opener = by;
    }
    // Its text has to turn up in what a failed journey says, and among the errors caught from a
    // delayed call.
    void Break() { throw std::runtime_error("the hinge is gone"); }
    void Leave() { global<Device>().Quit(); }

protected:
    void Frame() override {
        const Input& input = global<Input>();
        // The bound on x shows that the mouse was moved before the button went down: the journey
        // presses at 200,50.
        if (input.WentDown("mouse left") && input.mouse.x > 100) Note("pressed");
        if (input.WentUp("mouse left") && input.mouse.x > 100) Note("released");
        // The shift key is looked up in the same frame as the text, which shows whether a held key
        // is still down while something is typed.
        if (!input.typed.empty()) Note((input.IsDown("left shift") ? "typed with shift " : "typed ") + input.typed);
        // Sums up the time for which the stick is fully up: half a second in frames of 0.05 makes
        // ten frames and 0.5.
        if (input.Axis("pad right y") == 1) leaned += FrameTime();
    }

private:
    State state = State::Closed;
    int opener = 0;
    float leaned = 0;
    std::vector<Plank> planks{{}, {}};
    DESCRIBED(Gate)
};
ENUM_NAMES(Gate::State, Closed, Open)
DESCRIBE(Plank) { FIELDS(length); }
DESCRIBE(Gate, Component) {
    FIELDS(state, opener, leaned, planks);
    OPERATIONS(Open, Break, Leave);
}

class JourneyTest : public EngineTest {
protected:
    JourneyTest() : EngineTest({}, &StartInput) {
        const Ref<Object> yard = NewObject("Yard");
        NewObject("Gate", yard)->Add<Gate>();
        // Two objects share a name so that a path has to tell them apart: Plank#2 is the one at
        // height 3, and its position.1 is y, counted from 0.
        for (const float height : {1.0f, 3.0f}) NewObject("Plank", yard)->at.y = height;
    }

    void WriteJourney(const std::string& name, const std::string& text) const {
        std::filesystem::create_directories(folder);
        std::ofstream(folder / name) << text;
    }

    // Its status, a blank, and what it said.
    std::string Play(const std::string& text, double limit = 30) {
        // The name returns in the messages, which is why the expected ones begin with play.txt.
        WriteJourney("play.txt", text);
        // Capturing begins before the start, so complaints about the text itself are caught as
        // well.
        testing::internal::CaptureStderr();
        StartJourney((folder / "play.txt").string(), "", {{"greet", "", &Greet}});
        auto& status = global<Device>().quitStatus;
        // The time is feigned: 30 seconds are some 600 frames of 0.05. The limit stops a journey
        // that hangs, which then reads as "never ends".
        for (double time = 0; time < limit && !status; time += 0.05) Frames(1, 0.05);
        const std::string said = testing::internal::GetCapturedStderr();
        const std::string result = (status ? std::to_string(*status) : "never ends") + " " + said;
        // The status outlives the journey, so it is cleared for the next Play in the same test,
        // after the result has been put together from it.
        status.reset();
        return result;
    }
    // A word of the tests' own. It takes its arguments by value because a coroutine may run on
    // after the caller's strings are gone.
    static Sequence Greet(std::vector<std::string> words) {
        Note("hello " + words.at(0));
        co_await Seconds(1);
    }
};

TEST_F(JourneyTest, TakesItsStepsFromATerminal) {
    WriteJourney("open.txt", "call Gate:Open(7)\n");
    // Eight lines, the second of them blank, and each gets one answer: "done" for the blank one
    // too. A line that fails is answered and the next is read, while in a file it would end the
    // journey.
    std::istringstream typed("press Fence\n\ngreet \"old friend\"\ngreet \"old\ninclude " +
                             (folder / "open.txt").string() +
                             "\nexpect Gate.Gate.opener = 7\nexpect Gate.Gate.opener = 8\npush 30,-10 in 0.5\n");
    // Lets the journey read this text as if it were typed.
    std::streambuf* const usual = std::cin.rdbuf(typed.rdbuf());
    testing::internal::CaptureStdout();
    StartJourney("-", "", {{"greet", "", &Greet}});
    for (double time = 0; time < 30 && !global<Device>().quitStatus; time += 0.05) Frames(1, 0.05);
    // Has to be put back before the stream above is gone, or std::cin would keep a buffer that no
    // longer exists.
    std::cin.rdbuf(usual);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "there is no 'Fence'\ndone\ndone\n:1: a quote has no end\n"
                                                      "done\ndone\nit is 7\ndone\n");
    // The end of the input ends the program with 0 although some steps failed. The exchange also
    // clears the status for the tests that follow.
    EXPECT_EQ(std::exchange(global<Device>().quitStatus, std::nullopt), 0);
    EXPECT_LT(Length(global<Input>().mouse - Vec2(30, -10)), 0.01f);
}

TEST_F(JourneyTest, AnswersATerminalOnceTheProgramHasBegunAnew) {
    std::istringstream nothing;
    std::streambuf* const usual = std::cin.rdbuf(nothing.rdbuf());
    testing::internal::CaptureStdout();
    // The last argument makes it say "done" as it starts, though no line was typed.
    StartJourney("-", "", {}, 1);
    std::cin.rdbuf(usual);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "done\n");
    global<Device>().quitStatus.reset();
}

TEST_F(JourneyTest, ReachesItsEnd) {
    WriteJourney("open.txt", "call Gate:Open(7)\n");
    // The steps build on one another: the included file opens the gate with 7, which the next
    // lines read back, and the planks are replaced before their new length is looked for. The
    // press, the typing, the stick and the greeting are seen through the gate's Frame and through
    // Greet, which leave the notes compared below.
    EXPECT_EQ(Play(R"(# A gate opens.
expect Yard/Gate.Gate.state = Closed
wait 1.5
include open.txt
wait Gate.Gate.state = Open within 3
expect Gate.Gate.opener >= 7
expect Gate.Gate.opener != 8     # a remark
expect Gate.Gate.planks.count = 2
expect Gate.Gate.planks.1.length = 1.5
set Gate.Gate.planks = "[{length: 4}]"
expect Gate.Gate.planks contains 4
set Gate.Gate.state = Closed
expect Gate.Gate.state = Closed
expect shown Gate
expect hidden Fence
press 200,50 for 0.5
hold "left shift"
type "two words"
release "left shift"
stick right 0,1 for 0.5
expect Gate.Gate.leaned = 0.5
greet "old friend"
away 86400
expect Yard/Plank#2.position.1 = 3
)"),
              "0 ");
    EXPECT_EQ(TakeNotes(), "pressed released typed with shift two words hello old friend");
    EXPECT_GT(global<Clock>().utc, 1'700'086'400);
}

TEST_F(JourneyTest, RepeatsStepsAndNumbersTheRounds) {
    // The number is filled in inside quotes as well, and an included file gets that of the round
    // it is included in.
    WriteJourney("greet.txt", "greet \"guest {n}\"\n");
    EXPECT_EQ(Play(R"(
repeat 2
    include greet.txt
    repeat 3
        greet {n}
    end
    greet so{n}
end
greet {n}
)"),
              "0 ");
    // The inner repeat counts for itself, and the outer number is back after its end: "so1"
    // follows "hello 3". Outside of a repeat, {n} stays as it was written.
    EXPECT_EQ(TakeNotes(), "hello guest 1 hello 1 hello 2 hello 3 hello so1 "
                           "hello guest 2 hello 1 hello 2 hello 3 hello so2 hello {n}");
}

TEST_F(JourneyTest, FailsWithLineExpectationAndWhatWasFound) {
    // A step that fails gives its line, its text without the indent and with {n} filled in, and
    // then what was found. A mistake in the writing gives one line, at the place of the opening
    // word if an end is missing. An expected error that never came is reported at the last step.
    // The cases share one gate, so those that find its opener at 0 must come before the one that
    // sets 60000.
    const struct {
        const char* text;
        const char* said;
    } cases[] = {
        {"wait 1\n  expect Gate.Gate.opener = 5", "play.txt:2: expect Gate.Gate.opener = 5\n  it is 0\n"},
        {"wait shown Fence within 2", "play.txt:1: wait shown Fence within 2\n  there is no 'Fence'\n"},
        {"expect Gate.Door.state = 1", "play.txt:1: expect Gate.Door.state = 1\n  'Yard/Gate' has no component Door\n"},
        {"expect Gate.Gate.size = 1", "play.txt:1: expect Gate.Gate.size = 1\n  Gate has no field 'size'\n"},
        {"expect log nothing", "play.txt:1: expect log nothing\n  no line of the log has this text\n"},
        {"call Gate:Break", "play.txt:1: call Gate:Break\n  the hinge is gone\n"},
        {"call Gate:Shut(1)", "play.txt:1: call Gate:Shut(1)\n  no component of 'Yard/Gate' has an operation 'Shut'\n"},
        {"wait 1\ngreat friend", "play.txt:2: no word 'great'\n"},
        {"wait \"1", "play.txt:1: a quote has no end\n"},
        {"include play.txt", "play.txt:1: journeys include each other\n"},
        {"repeat 2\nwait 1", "play.txt:1: repeat has no end\n"},
        {"repeat 2\nend\nend", "play.txt:3: nothing is repeated here\n"},
        {"repeat often\nend", "play.txt:1: repeat takes a number, up to 1000\n"},
        {"repeat 2\nexpect Gate.Gate.opener = {n}\nend", "play.txt:2: expect Gate.Gate.opener = 1\n  it is 0\n"},
        {"expect error smoke\nwait 1", "play.txt:2: wait 1\n  no error came with 'smoke'\n"},
        {"call Gate:Open(60000)\nexpect Gate.Gate.opener = 60001",
         "play.txt:2: expect Gate.Gate.opener = 60001\n  it is 60000\n"},
        {"wait 1\ncall Gate:Leave\nwait 1\nwait 2",
         "play.txt:3: wait 1\n  the program was left here, before the journey's end\n"},
    };
    // The expected text begins with the file's name, so joining it to the folder gives the full
    // path that is printed.
    for (const auto& [text, said] : cases) EXPECT_EQ(Play(text), "1 " + (folder / said).string()) << text;
}

// Turns the camera as slowly and softly as a heavy rifle.
class Sight : public Component {
public:
    float speed = 0.05f;

protected:
    void Frame() override {
        const Vec2 moved = global<Input>().mouseMoved;
        // The mouse moves the goal at once, but the view follows it smoothly and goes on turning
        // after the mouse has stopped. Aiming must therefore allow for the delay.
        wanted = wanted + moved * speed;
        shown.x = Smooth(shown.x, wanted.x, velocity.x, 0.15f, FrameTime());
        shown.y = Smooth(shown.y, wanted.y, velocity.y, 0.15f, FrameTime());
        Owner().SetEuler({-shown.y, shown.x, 0});
    }

private:
    Vec2 wanted, shown, velocity;
    DESCRIBED(Sight)
};
DESCRIBE(Sight, Component) { FIELDS(speed); }

TEST_F(JourneyTest, AimsByMovingTheMouseWhateverTurnsTheView) {
    const Ref<Object> eye = NewObject("MainCamera");
    eye->Add<Camera>();
    const Ref<Sight> sight = eye->Add<Sight>();
    const Ref<Object> deer = NewObject("Deer");
    Vec3 side{12, 3, 30};
    // From slow to a hundred times as fast, and once with the directions reversed, so no fixed
    // ratio between mouse and view can be relied on.
    for (const float speed : {0.005f, 0.05f, 0.5f, -0.05f}) {
        sight->speed = speed;
        // The deer changes sides each time, first to (-12, -3, 30), or the view would already
        // point at it from the round before.
        deer->SetPosition(side = {-side.x, -side.y, side.z});
        EXPECT_EQ(Play("aim Deer for 1"), "0 ") << speed;
        const Vec3 place = Camera::Main()->ToScreen(side);
        // The middle of a screen of 1280 by 720, give or take 4 pixels.
        EXPECT_NEAR(place.x, 640, 4) << speed;
        EXPECT_NEAR(place.y, 360, 4) << speed;
    }
}

// Covers the whole screen through the immediate gui and not through the scene's canvas, so presses
// must heed both.
struct Tools : Component {
    void Gui() override { gui::Box("", {0, 0, 1280, 720}); }
    DESCRIBED(Tools)
};
DESCRIBE(Tools, Component) {}

class ScreenJourneyTest : public WholeEngine {};

TEST_F(ScreenJourneyTest, PressesWhatIsShownOnceNothingIsInTheWay) {
    // The curtain is the last child and far larger than the screen, so it lies over both buttons;
    // the panel covers them a second time. The title has tags in it and a capital letter, while
    // the journey looks for plain "play now".
    WriteFile("scenes/Menu", R"yaml(
- name: Menu
  Canvas: {}
  Rectangle: {}
  children:
  - {name: Play, Rectangle: {at: [200, 0], size: [200, 80]}, Image: {}, Button: {clicks: "Gate:Open(1)"},
     children: [{name: Title, Rectangle: {size: [200, 80]}, Label: {text: Play <b>now</b>}}, {name: Gate, Gate: {}}]}
  - {name: Options, Rectangle: {at: [-200, 0], size: [200, 80]}, Image: {}, Button: {isInteractive: no}}
  - {name: Curtain, Rectangle: {size: [2000, 2000]}, Image: {}}
- {name: Panel, Tools: {}}
)yaml");
    std::ofstream(folder / "play.txt") << R"(wait shown Play
expect shown "play now"
expect hidden Quit
press "Play now"
expect Gate.Gate.opener = 1
press Options
)";
    global<Scenes>().Load("Menu");
    testing::internal::CaptureStderr();
    StartJourney((folder / "play.txt").string(), "", {});
    // While either cover is left, the press has to wait: 40 frames of 0.05 are two seconds in
    // which the gate must stay shut. Each cover is removed after its check.
    for (const char* const cover : {"Curtain", "Panel"}) {
        Frames(40, 0.05);
        EXPECT_EQ(ReadFieldAt("Gate.Gate.opener").text, "0") << "it waits for the " << cover;
        FindObject(cover)->Destroy();
    }
    EXPECT_EQ(Find<Gate>()->Owner().Path(), "Menu/Play/Gate");
    // Ten seconds, enough for the press to go through and for the last step to fail on the button
    // that can't be used.
    Frames(200, 0.05);
    const std::string said = testing::internal::GetCapturedStderr();
    EXPECT_EQ(global<Device>().quitStatus, 1);
    EXPECT_EQ(said, (folder / "play.txt:6: press Options\n  'Options' is greyed\n").string());
}

TEST_F(JourneyTest, CaughtErrorsCountUnlessExpected) {
    // Breaks the gate one second into the wait. The engine catches the error and runs on, yet the
    // journey must fail because of it.
    Find<Gate>()->CallLater(&Gate::Break, 1);
    EXPECT_NE(Play("wait 3").find("an error was caught: Gate of 'Yard/Gate', delayed call: the hinge is gone"),
              std::string::npos);
    // Starts afresh, without the old gate and its error; hence the new gate on the next line.
    Restart();
    NewObject("Gate")->Add<Gate>()->CallLater(&Gate::Break, 1);
    EXPECT_EQ(Play("expect error hinge\nwait 3"), "0 ");
}

TEST_F(JourneyTest, BeginsWithAGivenSavedState) {
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "rich.json") << R"({"coins": 5, "volume": 0.5, "player": {"name": "Ada"}, "id": "7"})";
    // Must be gone in the end: a saved state replaces what was there and isn't merged into it.
    global<Settings>().SetInt("old", 1);
    EXPECT_EQ(Play("saved rich.json"), "0 ");
    EXPECT_EQ(global<Settings>().GetInt("coins"), 5);
    EXPECT_EQ(global<Settings>().GetFloat("volume"), 0.5f);
    // A nested object is kept as its JSON text without blanks, while a plain string, as below,
    // loses its quotes.
    EXPECT_EQ(global<Settings>().GetText("player"), R"({"name":"Ada"})");
    EXPECT_EQ(global<Settings>().GetText("id"), "7");
    EXPECT_FALSE(global<Settings>().Has("old"));
}
}
