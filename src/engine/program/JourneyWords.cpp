/*
 * Carries out the words of a journey. Each word is a coroutine that gets the rest of its line and
 * either reports made-up input, as if a mouse, pad or finger had sent it, or changes settings,
 * fields, scenes and the device directly. Conditions answer with a text that says what stands
 * against them, empty when they hold; WaitUntilNone asks for it frame by frame until it is empty
 * or time runs out. JourneyState is shared by the words: With sets the hand there, and pressing
 * and dragging follow it. EngineWords ties the names to the functions.
 */
#include "engine/program/JourneyWords.h"

#include "engine/core/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/FrameTimes.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFile.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyFields.h"
#include "engine/program/Window.h"

#include <charconv>
#include <filesystem>

namespace engine {

namespace {

using Words = std::vector<std::string>;

// The whole text must be a number, so "5s" and "-1" are refused.
float ToSeconds(const std::string& text) {
    float number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size() || number < 0)
        throw std::runtime_error("'" + text + "' is no number of seconds");
    return number;
}

// Takes "within 5" or the like off the end.
float TakeSeconds(Words& words, const std::string& before, float otherwise) {
    // Looks only at the last two words: "Play for 2" with before "for" gives 2 and leaves "Play".
    // Otherwise the words stay as they are. Where a line may have several such endings, they must
    // be taken from the last one backwards.
    if (words.size() < 2 || words[words.size() - 2] != before) return otherwise;
    const float seconds = ToSeconds(words.back());
    words.resize(words.size() - 2);
    return seconds;
}

// A name with blanks must stand in quotes to pass as one word. The result refers into words, which
// must outlive it.
const std::string& Only(const Words& words) {
    if (words.size() != 1) throw std::runtime_error("expected one word here");
    return words.front();
}

std::string InFolder(const std::string& file) {  // as seen from the journey
    return (std::filesystem::path(global<JourneyState>().folder) / file).string();
}

// What stands against a condition; empty when it holds.
std::string FindObstacle(const Words& words) {
    // Told apart from the next form by its four words: "setting volume = 0.5" against
    // "Door.Lock.isOpen = true".
    if (words.size() == 4 && words[0] == "setting") {
        const Value value = ReadSettingAt(words[1]);
        return Compares(value, words[2], words[3]) ? "" : "it is " + ToJson(value);
    }
    if (words.size() == 3 && IsSign(words[1])) {
        const Value value = ReadFieldAt(words[0]);
        return Compares(value, words[1], words[2]) ? "" : "it is " + ToJson(value);
    }
    // A logic_error is not a runtime_error, so WaitUntilNone lets it through at once instead of
    // trying again until its time is up.
    if (words.size() != 2) throw std::logic_error("a condition is: shown X, hidden X, log TEXT, or X.Type.field = Y");
    const std::string& subject = words[1];
    if (words[0] == "picture") return ComparePicture(InFolder(subject));
    if (words[0] == "log") {
        const auto& lines = global<Log>().lines;
        const auto has = [&](const std::string& line) { return line.find(subject) != std::string::npos; };
        return std::any_of(lines.begin(), lines.end(), has) ? "" : "no line of the log has this text";
    }
    if (words[0] == "fits") return FindCutText(subject);
    if (words[0] == "reached") return FindLostWidget(subject);
    std::string obstacle;
    // A missing target counts as an obstacle to "shown", not as a failure. That is why "hidden X"
    // also holds when there is no X at all.
    try {
        if (!IsShown(*FindTarget(subject))) obstacle = "'" + subject + "' is not shown";
    } catch (const std::runtime_error& error) {
        obstacle = error.what();
    }
    if (words[0] == "shown") return obstacle;
    if (words[0] == "hidden") return obstacle.empty() ? "'" + subject + "' is shown" : "";
    throw std::logic_error("no condition '" + words[0] + "'");
}

// A faulty condition fails at once, one that does not hold yet (or names what is not there yet) after its time.
template<class Obstacle> Sequence WaitUntilNone(Obstacle findObstacle, float limit) {
    // The limit is counted on the game's clock.
    const double end = global<Clock>().time + limit;
    while (true) {
        std::string obstacle;
        try {
            obstacle = findObstacle();
        } catch (const std::runtime_error& error) {
            // Only kept here, because a coroutine can't wait inside a catch block. What is missing
            // now may appear in a later frame.
            obstacle = error.what();
        }
        if (obstacle.empty()) co_return;
        // Checked after the condition, which is therefore asked at least once, even with a limit
        // of 0. The last obstacle becomes the message of the error.
        if (global<Clock>().time >= end) throw std::runtime_error(obstacle);
        co_await NextFrame();
    }
}

// Returns the obstacle, so an empty text means that the condition holds. It has its own copy of
// the words for as long as the wait lasts.
struct ConditionHolds {
    std::string operator()() const { return FindObstacle(words); }
    Words words;
};

namespace words {

Sequence Wait(Words words) {
    // A single word is a time. "wait shown Play within 5" loses its last two words below and waits
    // up to 5 seconds for "shown Play".
    if (words.size() == 1) {
        co_await Seconds(ToSeconds(words[0]));
        co_return;
    }
    const float limit = TakeSeconds(words, "within", 10);
    co_await WaitUntilNone(ConditionHolds{words}, limit);
}

// Asks once, without waiting, and fails if the condition does not hold now.
Sequence Expect(Words words) {
    if (words.size() == 2 && words[0] == "error") {
        // Only notes the text; nothing is looked up in the log here.
        global<JourneyState>().expectedErrors.push_back(words[1]);
        co_return;
    }
    const std::string obstacle = FindObstacle(words);
    if (!obstacle.empty()) throw std::runtime_error(obstacle);
}

void Tell(Input::Report report) { global<Input>().Tell(std::move(report)); }

// Once it can be touched and stands still.
struct IsReady {
    std::string operator()() {
        std::string obstacle = FindTouchObstacle(target);
        // The place is remembered from one call to the next, and the target is ready when two
        // calls in a row find the same one. As it starts at -1,-1, a target on the screen is not
        // ready at the first call. An obstacle is reported before movement.
        const Vec2 before = std::exchange(place, PlaceOnScreen(target));
        return obstacle.empty() && before != place ? "'" + target + "' does not stand still" : obstacle;
    }
    std::string target;
    Vec2 place{-1, -1};
};
// Waits for the target whatever the hand is, but moves the mouse only at a desk. The place is
// looked up again after the wait, and the frame at the end lets the move arrive before a button
// goes down.
Sequence MouseTo(std::string target) {
    co_await WaitUntilNone(IsReady{target}, 5);
    if (global<JourneyState>().hand == Input::Desk)
        Tell({.kind = Input::Report::MouseMove, .at = PlaceOnScreen(target)});
    co_await NextFrame();
}

bool HasFingers() { return global<JourneyState>().hand == Input::Fingers; }

// Of the mouse's left button, or of a finger.
void PointerDown(Vec2 at) {
    // The report of the mouse button has no place; it counts where the mouse was last moved, so
    // MouseTo must come first.
    if (HasFingers()) Tell({.kind = Input::Report::FingerDown, .at = at});
    else Tell({.kind = Input::Report::KeyDown, .name = "mouse left"});
}
void PointerMove(Vec2 at) {
    Tell({.kind = HasFingers() ? Input::Report::FingerMove : Input::Report::MouseMove, .at = at});
}
Sequence PointerUp(Vec2 at) {
    if (HasFingers()) Tell({.kind = Input::Report::FingerUp, .at = at});
    else Tell({.kind = Input::Report::KeyUp, .name = "mouse left"});
    co_await NextFrame();
    co_await NextFrame();
}

// So that several can be down at a time.
Sequence Hold(Words words) {
    // Nothing lets go of the key here: it stays down over the following lines until "release"
    // names it.
    Tell({.kind = Input::Report::KeyDown, .name = Only(words)});
    co_await NextFrame();
}
Sequence Release(Words words) {
    Tell({.kind = Input::Report::KeyUp, .name = Only(words)});
    co_await NextFrame();
    co_await NextFrame();
}

Sequence PushStick(Words words) {
    const float seconds = TakeSeconds(words, "for", 0.1f);
    if (words.size() != 2) throw std::runtime_error("expected: stick right 0.5,-1");
    // "stick right 0.5,-1" moves "pad right x" to 0.5 and "pad right y" to -1.
    const auto push = [stick = "pad " + words[0]](Vec2 way) {
        Tell({.kind = Input::Report::AxisMove, .name = stick + " x", .value = way.x});
        Tell({.kind = Input::Report::AxisMove, .name = stick + " y", .value = way.y});
    };
    push(PlaceOnScreen(words[1]));
    co_await Seconds(seconds);
    // Back to the middle, or the stick would stay tilted for the lines that follow.
    push({});
    co_await NextFrame();
}

Sequence Press(Words words) {
    // The time has to come off first, so that Only finds nothing but the target.
    const float seconds = TakeSeconds(words, "for", 0.05f);
    co_await PressTarget(Only(words), seconds);
}

Sequence Key(Words words) {
    const float seconds = TakeSeconds(words, "for", 0.05f);
    co_await PressKey(Only(words), seconds);
}

Sequence Drag(Words words) {
    const float seconds = TakeSeconds(words, "in", 0.3f);
    if (words.size() != 3 || (words[1] != "to" && words[1] != "by"))
        throw std::runtime_error("expected: drag X to Y, or drag X by 100,0");
    co_await MouseTo(words[0]);
    // Both places are read before the pointer goes down, so what the drag itself moves does not
    // change its way.
    const Vec2 start = PlaceOnScreen(words[0]), place = PlaceOnScreen(words[2]);
    // From a start at 200,100, "by 100,0" ends at 300,100, while "to 100,0" gives the way
    // -100,-100 and ends at 100,0.
    const Vec2 way = words[1] == "by" ? place : place - start;
    PointerDown(start);
    for (float time = 0; time < seconds;) {
        co_await NextFrame();
        time += FrameTime();
        // The share is held at 1 because the last frame may overshoot: with frames of 0.25 seconds
        // and a drag of 0.3, the shares are about 0.83 and 1, not 1.67.
        PointerMove(start + way * Clamp(time / seconds, 0, 1));
    }
    // Gives the last move a frame of its own before the release.
    co_await NextFrame();
    co_await PointerUp(start + way);
}

Sequence PushMouse(Words words) {
    const float seconds = TakeSeconds(words, "in", 0.3f);
    const Vec2 way = PlaceOnScreen(Only(words));
    for (float time = 0; time < seconds;) {
        // The last step is cut so that the pushes add up to the whole way: 0.3 seconds with frames
        // of 0.125 are steps of 0.125, 0.125 and 0.05.
        const float step = std::min(FrameTime(), seconds - time);
        Tell({.kind = Input::Report::MousePush, .at = way * (step / seconds)});
        time += FrameTime();
        co_await NextFrame();
    }
}

Sequence With(Words words) {
    constexpr std::pair<const char*, Input::Device> hands[] = {
        {"mouse", Input::Desk}, {"pad", Input::Pad}, {"fingers", Input::Fingers}};
    const auto hand = std::ranges::find(hands, Only(words), [](const auto& one) { return std::string(one.first); });
    if (hand == std::end(hands)) throw std::runtime_error("expected: with mouse, with pad, or with fingers");
    global<JourneyState>().hand = hand->second;
    co_return;
}

Sequence Aim(Words words) {
    // The condition is split off before the time is read, as TakeSeconds sees only the end of the
    // line. "aim Gate for 2 until shown Key" becomes the condition "shown Key", the time 2 and the
    // target "Gate". Without "until" the condition is empty and never ends the aiming early.
    const auto until = std::ranges::find(words, "until");
    const Words condition(until == words.end() ? until : until + 1, words.end());
    words.erase(until, words.end());
    const float seconds = TakeSeconds(words, "for", 0);
    // The lambda may refer to condition because this coroutine keeps it while it waits for AimAt.
    co_await AimAt(FindTarget(Only(words)), seconds,
                   [&] { return !condition.empty() && FindObstacle(condition).empty(); });
}

Sequence Turn(Words words) {  // the wheel
    if (words.size() == 2) co_await MouseTo(words[1]);
    // The notches become the upward part of a place: "-2" is read as "0,-2".
    Tell({.kind = Input::Report::Wheel, .at = PlaceOnScreen("0," + words.at(0))});
    co_await NextFrame();
}

Sequence Type(Words words) {
    Tell({.kind = Input::Report::Text, .name = Only(words)});
    co_await NextFrame();
    co_await NextFrame();
}

// Each entry of a saved state is a number or a text; lists and named values become the text of their JSON.
Sequence Saved(Words words) {
    Settings& settings = global<Settings>();
    // The old entries go in either case, so a file replaces the saved state and is not mixed into
    // it.
    settings.Clear();
    if (Only(words) == "empty") co_return;
    const auto text = ReadFile(InFolder(words[0]));
    if (!text) throw std::runtime_error("no file " + InFolder(words[0]));
    const Value state = ParseJson(*text);
    for (std::size_t i = 0; i < state.names.size(); ++i) settings.SetAny(state.names[i], state.items[i]);
}

Sequence Restart(Words) {
    // Must come before the restart, as nothing after it is played: step would otherwise still
    // point at this line.
    ++global<JourneyState>().step;
    global<Device>().Restart();
    co_await NextFrame();  // which never comes
}

Sequence Set(Words words) {
    if (words.size() != 3 || words[1] != "=") throw std::runtime_error("expected: set X.Type.field = value");
    SetFieldAt(words[0], words[2]);
    co_return;
}

Sequence SetDevice(Words words) {
    Device& device = global<Device>();
    if (words.size() != 2)
        throw std::runtime_error("expected: device language de, network none, frames 10, size 640x360 or notch 44");
    if (words[0] == "language") {
        device.language = words[1];
    } else if (words[0] == "network") {
        // Whatever is not "none" counts as a local network.
        device.network = words[1] == "none" ? Device::Network::None : Device::Network::Local;
    } else if (words[0] == "size") {
        // Turns "640x360" into "640,360" so that the reader of places can be used. Without an x
        // the comma lands at the end, and the text is then no place.
        const Vec2 size = PlaceOnScreen(words[1].replace(std::min(words[1].find('x'), words[1].size()), 1, ","));
        device.width = std::max(int(size.x), 16);
        device.height = std::max(int(size.y), 16);
        global<Window>().SetSize(device.width, device.height);
    } else if (words[0] == "notch") {
        device.safeLeft = device.safeRight =
            float(std::atoi(words[1].c_str()));  // a phone may be held either way round
    } else if (words[0] == "frames") {
        // At least 1, as with the sizes above, so that 0 or a text that is no number can't give a
        // frame rate of 0.
        device.frameRate = std::max(std::atoi(words[1].c_str()), 1);
    } else {
        throw std::runtime_error("a journey can't set the device's " + words[0]);
    }
    co_await NextFrame();
}

// As when the player minimises the window and comes back after that time.
Sequence Away(Words words) {
    const double seconds = double(ToSeconds(Only(words)));
    // The world hears of the lost focus, then of the pause, and on return of the same in reverse.
    // No frame is played in between; the clock gets the whole absence in one call.
    Tell({.kind = Input::Report::FocusLost});
    global<World>().TellFocus(false);
    global<World>().TellPause(true);
    global<Clock>().Rest(seconds);
    global<World>().TellPause(false);
    global<World>().TellFocus(true);
    co_await NextFrame();
}

Sequence CallOperation(Words words) {
    const std::string& call = Only(words);
    // Only a colon before the bracket divides object from operation, so values may contain colons.
    // In "Door:Open(1,2)" the bracket is at 9 and the colon at 4, which gives "Open" and the
    // values "1,2".
    const std::size_t bracket = std::min(call.find('('), call.size()), colon = call.rfind(':', bracket);
    if (colon == std::string::npos)
        throw std::runtime_error("expected 'Object:Operation' or 'Object:Operation(values)'");
    const std::string operation = call.substr(colon + 1, bracket - colon - 1);
    // The values are read as one YAML list, here "[1,2]"; the last character of the call is
    // dropped as the closing bracket.
    const Value values =
        ParseYaml(bracket < call.size() ? "[" + call.substr(bracket + 1, call.size() - bracket - 2) + "]" : "[]");
    const Ref<Object> object = FindTarget(call.substr(0, colon));
    // A count below 0 means that the component has no such operation. The first component that has
    // it gets the call, and no other.
    for (const auto& component : object->Components())
        if (component->CountArguments(operation) >= 0) {
            component->Call(operation, values.items);
            co_return;
        }
    throw std::runtime_error("no component of '" + object->Path() + "' has an operation '" + operation + "'");
}

Sequence AddAssets(Words words) {
    auto& folders = global<Assets>().folders;
    folders.insert(folders.begin(), InFolder(Only(words)));
    co_return;
}

Sequence LoadScene(Words words) {
    if (!co_await global<Scenes>().Load(Only(words))) throw std::runtime_error("the scene is faulty");
}

Sequence Times(Words) {
    global<FrameTimes>().BeginAnew();
    co_return;
}

Sequence Picture(Words words) {
    // "for" is taken before "each" because it stands last on the line. "picture View each 0.5 for
    // 2" gives 4 pictures, View-0 to View-3.
    const float end = TakeSeconds(words, "for", 0), step = TakeSeconds(words, "each", 0);
    const std::string& name = Only(words);
    if (step == 0) co_return SaveJourneyPicture(name);
    // Rounded, since a division that comes out just under a whole number would lose a picture.
    const int count = int(end / step + 0.5f);
    for (int i = 0; i < count; ++i) {
        SaveJourneyPicture(name + "-" + std::to_string(i));
        co_await Seconds(step);
    }
}

}

}

// The key is taken by value because it is needed again after the wait, when a caller's string
// might be gone.
Sequence PressKey(std::string key, float seconds) {
    words::Tell({.kind = Input::Report::KeyDown, .name = key});
    co_await Seconds(seconds);
    words::Tell({.kind = Input::Report::KeyUp, .name = key});
    co_await NextFrame();
    co_await NextFrame();
}

Sequence PressTarget(std::string target, float seconds) {
    co_await words::MouseTo(target);
    if (global<JourneyState>().hand == Input::Pad) {
        const double end = global<Clock>().time + 20;  // lists are long
        // Goes one arrow at a time and works out the way anew after each, since lists scroll and
        // the focus may land elsewhere than expected.
        for (std::string arrow = FindArrowTo(target); !arrow.empty(); arrow = FindArrowTo(target)) {
            if (global<Clock>().time >= end) throw std::runtime_error("the keys never arrive at '" + target + "'");
            co_await PressKey("pad " + arrow);
        }
        co_return co_await PressKey("pad a", seconds);
    }
    // Kept for the release, so that the pointer goes up where it went down even if the target has
    // moved meanwhile.
    const Vec2 place = PlaceOnScreen(target);
    words::PointerDown(place);
    co_await Seconds(seconds);
    co_await words::PointerUp(place);
}

// The one place where a name meets its function: a new word needs an entry here with its name, its
// usage and its coroutine. The list is built at the first call and then stays, so the reference
// remains valid.
const std::vector<JourneyWord>& EngineWords() {
    static const std::vector<JourneyWord> all = {
        {"saved", "saved empty | FILE: the saved state to begin with; before all else", &words::Saved},
        {"restart", "restart: ends the program and starts it again, with what it has kept", &words::Restart},
        {"device", "device language de | network none | frames 10 | size 640x360", &words::SetDevice},
        {"away", "away SECONDS: the window is minimised for so long", &words::Away},
        {"wait", "wait SECONDS | CONDITION [within SECONDS]", &words::Wait},
        {"expect", "expect CONDITION | error TEXT", &words::Expect},
        {"press", "press TARGET [for SECONDS]", &words::Press},
        {"aim", "aim OBJECT [for SECONDS] [until CONDITION]", &words::Aim},
        {"with", "with mouse | pad | fingers: what presses, aims and drags from here on", &words::With},
        {"drag", "drag TARGET to TARGET | by RIGHT,UP [in SECONDS]", &words::Drag},
        {"push", "push RIGHT,UP [in SECONDS]: the mouse, where it turns the view", &words::PushMouse},
        {"wheel", "wheel NOTCHES [TARGET]", &words::Turn},
        {"key", "key NAME [for SECONDS]", &words::Key},
        {"hold", "hold KEY: until it is released", &words::Hold},
        {"release", "release KEY", &words::Release},
        {"stick", "stick left | right RIGHT,UP [for SECONDS]: of the pad, from -1 to 1", &words::PushStick},
        {"type", "type TEXT", &words::Type},
        {"call", "call OBJECT:OPERATION(VALUES)", &words::CallOperation},
        {"set", "set OBJECT.TYPE.FIELD = VALUE", &words::Set},
        {"assets", "assets FOLDER: things of the journey's own; found before all others", &words::AddAssets},
        {"scene", "scene NAME: in place of those that are there", &words::LoadScene},
        {"picture", "picture NAME [each SECONDS for SECONDS]", &words::Picture},
        {"times", "times: those that --times tells begin here", &words::Times},
    };
    return all;
}

}
