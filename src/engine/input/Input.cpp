/*
 * Turns a stream of reports into a state that stands still for a whole frame. Tell only queues;
 * StartFrame clears what lasts one frame, applies the queue in order and then works out how far
 * each finger moved. A release that would hide its press, or a press that would hide a release, is
 * put off to the next frame, and later reports of the same key or finger stay behind it. The left
 * mouse button is also a finger and a trigger also a key, so one report can change both.
 */
#include "engine/input/Input.h"

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

template Input& global<Input>();

namespace {

constexpr float stickRest = 0.15f;   // sticks never come quite back to the middle
constexpr float stickPushed = 0.3f;  // by a hand: a worn one may drift
constexpr float triggerRest = 0.05f;
// Two limits keep a trigger held near one of them from chattering: 0.55 presses it, 0.45 leaves it
// pressed, 0.4 lets it go.
constexpr float triggerDown = 0.5f, triggerUp = 0.4f;  // where a trigger counts as a key

// timesDown and wentUp last one frame. isPulled can run ahead of isDown while the press it caused
// still waits in the queue.
struct Key {
    bool isDown = false, wentUp = false;
    bool isPulled = false;  // of a trigger: its last report
    int timesDown = 0;
};

using Report = Input::Report;

// Keys and fingers; none for what is no press.
using Subject = std::pair<std::string, int>;
std::optional<Subject> SubjectOf(const Report& report) {
    switch (report.kind) {
    case Report::KeyDown:
    case Report::KeyUp: return Subject(report.name, 0);
    case Report::FingerDown:
    case Report::FingerUp: return Subject("", report.finger);
    default: return {};
    }
}

// Nothing comes back for what proves no touch, such as a key going up or a stick at 0.2; inUse
// then stays as it is.
std::optional<Input::Device> DeviceOf(const Report& report) {
    switch (report.kind) {
    case Report::KeyDown: return report.name.starts_with("pad ") ? Input::Pad : Input::Desk;
    case Report::AxisMove:
        if (std::abs(report.value) > stickPushed) return Input::Pad;
        return {};
    case Report::MouseMove:
    case Report::MousePush:
    case Report::Wheel: return Input::Desk;
    case Report::FingerDown: return Input::Fingers;
    default: return {};
    }
}

// Stretches what lies beyond the rest to 0..1, so that the value starts from 0 there without a
// jump: with rest 0.15, a length of 0.575 gives (0.575 - 0.15) / 0.85 = 0.5. Lengths above 1, as
// in a stick's corners, are capped. A length of 0 returns before the division.
float WithoutRest(float value, float length, float rest) {
    return length <= rest ? 0 : value / length * std::min((length - rest) / (1 - rest), 1.0f);
}

}

struct Input::Parts {
    Key* Find(std::string_view name) {
        const auto found = keys.find(name);
        return found == keys.end() ? nullptr : &found->second;
    }
    float Raw(const std::string& axis) const {
        const auto found = axes.find(axis);
        return found == axes.end() ? 0 : found->second;
    }

    std::map<std::string, Key, std::less<>> keys;
    std::map<std::string, float, std::less<>> axes;
    std::map<int, Vec2> places;  // of fingers: where they are by now
    std::vector<Report> reports;
    int pads = 0;
    bool isCaptured = false, isNewScreen = false;

    // Takes part in one frame; false when it must wait for the next.
    bool Apply(Input& input, const Report& report);
    bool Press(Input& input, const std::string& name);
    bool Release(Input& input, const std::string& name);
    bool TouchDown(Input& input, int id, Vec2 at);
    bool TouchUp(Input& input, int id, Finger::Phase phase);
    void MoveAxis(Input& input, const Report& report);
    void ReleaseAll(Input& input, std::string_view which);
    bool CountTap(Input& input, const Report& report, std::vector<Report>& later);
    void DropPresses();
};

Input::Input() : parts(std::make_shared<Parts>()) {}

bool Input::IsDown(std::string_view name) const {
    const Key* key = parts->Find(name);
    return key && key->isDown;
}
bool Input::WentDown(std::string_view name) const { return TimesDown(name) > 0; }
int Input::TimesDown(std::string_view name) const {
    const Key* key = parts->Find(name);
    return key ? key->timesDown : 0;
}
bool Input::WentUp(std::string_view name) const {
    const Key* key = parts->Find(name);
    return key && key->wentUp;
}

std::vector<std::string> Input::KeysThatWentDown() const {
    std::vector<std::string> names;
    for (const auto& [name, key] : parts->keys)
        if (key.timesDown > 0) names.push_back(name);
    return names;
}

float Input::Axis(std::string_view axis) const {
    const std::string name(axis);
    const float value = parts->Raw(name);
    if (value == 0) return 0;
    if (name.ends_with("trigger")) return WithoutRest(value, std::abs(value), triggerRest);
    // The rest is round, so that a stick moves freely along its axes.
    std::string other = name;
    // With x at 0.1 and y at 0.9 the length is about 0.91, so the small x is kept, though alone it
    // would be taken for rest.
    other.back() = name.back() == 'x' ? 'y' : 'x';
    return WithoutRest(value, std::hypot(value, parts->Raw(other)), stickRest);
}

bool Input::HasPad() const { return parts->pads > 0; }
bool Input::IsMouseCaptured() const { return parts->isCaptured; }

void Input::CaptureMouse(bool isWanted) { parts->isCaptured = isWanted; }

void Input::Tell(Report report) { parts->reports.push_back(std::move(report)); }

// Presses told so far go at once. The flag makes the next DropPressesForOldScreen drop those told
// in between as well.
void Input::ScreenChanged() {
    parts->DropPresses();
    parts->isNewScreen = true;
}

void Input::DropPressesForOldScreen() {
    if (std::exchange(parts->isNewScreen, false)) parts->DropPresses();
}

// Releases stay in the queue, or a key held since the old screen would not go up. One whose press
// was dropped finds nothing down and does nothing.
void Input::Parts::DropPresses() {
    std::erase_if(reports, [](const Report& report) {
        return report.kind == Report::KeyDown || report.kind == Report::FingerDown || report.kind == Report::Text;
    });
}

void Input::StartFrame() {
    for (auto& [name, key] : parts->keys) {
        key.timesDown = 0;
        key.wentUp = false;
    }
    // Relies on the order of Phase: Ended and Cancelled come last. Such a finger has stood for its
    // one frame by now.
    std::erase_if(fingers, [](const Finger& finger) { return finger.phase >= Finger::Ended; });
    for (Finger& finger : fingers) {
        finger.phase = Finger::Still;
        finger.moved = {};
    }
    mouseMoved = wheel = {};
    typed.clear();

    if (parts->isCaptured) parts->TouchUp(*this, Finger::Mouse, Finger::Cancelled);

    std::vector<Report> later;                                 // those of one subject keep their order
    for (std::size_t i = 0; i < parts->reports.size(); ++i) {  // grows by what a report causes
        // A copy, since Apply may call Tell, which can move the vector's contents.
        const Report report = parts->reports[i];
        const auto subject = SubjectOf(report);
        const bool mustWait = subject && std::ranges::find(later, subject, &SubjectOf) != later.end();
        if (mustWait && parts->CountTap(*this, report, later)) continue;
        if (mustWait || !parts->Apply(*this, report)) later.push_back(report);
    }
    parts->reports = std::move(later);

    for (Finger& finger : fingers) {
        const Vec2 place = finger.id == Finger::Mouse ? mouse : parts->places[finger.id];
        // A finger that has just begun stays where it came down: down at 100 and on to 130 in one
        // frame gives Began at 100, then a move of 30 in the next.
        if (finger.phase == Finger::Began || finger.phase == Finger::Cancelled || place == finger.at) continue;
        finger.moved = place - finger.at;
        finger.at = place;
        if (finger.phase == Finger::Still) finger.phase = Finger::Moved;
    }
}

// A tap that follows another within one frame makes it count once more, and takes the place of its end.
bool Input::Parts::CountTap(Input& input, const Report& report, std::vector<Report>& later) {
    const bool isKey = report.kind == Report::KeyDown;
    if (!isKey && report.kind != Report::FingerDown) return false;
    const auto isSame = [&](const Report& other) { return SubjectOf(other) == SubjectOf(report); };
    const auto end = std::find_if(later.begin(), later.end(), isSame);
    // StartFrame has found this subject in later, so end is valid. If a press waits there first,
    // this one queues up behind it instead.
    if (end->kind != Report::KeyUp && end->kind != Report::FingerUp) return false;
    // Down, up, down within a frame: the first press is applied and its release waits; the second
    // removes that release and makes timesDown 2, so the key stays down.
    later.erase(end);
    if (isKey) ++keys[report.name].timesDown;
    const int finger = isKey ? Finger::Mouse : report.finger;
    if (!isKey || report.name == "mouse left")
        for (Finger& one : input.fingers) one.taps += one.id == finger;
    return true;
}

bool Input::Parts::Apply(Input& input, const Report& report) {
    input.inUse = DeviceOf(report).value_or(input.inUse);
    switch (report.kind) {
    case Report::FingerDown: return TouchDown(input, report.finger, report.at);
    case Report::FingerMove: places[report.finger] = report.at; return true;
    case Report::FingerUp: return TouchUp(input, report.finger, Finger::Ended);
    case Report::KeyDown: return Press(input, report.name);
    case Report::KeyUp: return Release(input, report.name);
    case Report::MouseMove:
        input.mouseMoved = input.mouseMoved + (report.at - input.mouse);
        input.mouse = report.at;
        return true;
    case Report::MousePush:
        input.mouseMoved = input.mouseMoved + report.at;
        if (!isCaptured) input.mouse = input.mouse + report.at;
        return true;
    case Report::Wheel: input.wheel = input.wheel + report.at; return true;
    case Report::AxisMove: MoveAxis(input, report); return true;
    case Report::Text:
        input.typed += report.name;
        input.composing.clear();
        return true;
    case Report::Composing: input.composing = report.name; return true;
    case Report::PadAdded: ++pads; return true;
    case Report::PadRemoved:
        pads = std::max(pads - 1, 0);
        axes.clear();
        ReleaseAll(input, "pad ");
        return true;
    case Report::FocusLost:
        axes.clear();
        ReleaseAll(input, "");
        // The releases told by ReleaseAll are still queued at this point. When the left button's
        // turn comes, its finger is already Cancelled and is not turned into Ended.
        for (const Finger& finger : std::vector(input.fingers)) TouchUp(input, finger.id, Finger::Cancelled);
        return true;
    }
    return true;
}

bool Input::Parts::Press(Input& input, const std::string& name) {
    Key& key = keys[name];
    // Going down again at once would hide the release, so the press waits. A repeat for a key that
    // is down is used up without effect.
    if (key.wentUp) return false;
    if (key.isDown) return true;
    if (name == "mouse left" && !isCaptured && !TouchDown(input, Finger::Mouse, input.mouse)) return false;
    key.timesDown = 1;
    return key.isDown = true;
}

bool Input::Parts::Release(Input& input, const std::string& name) {
    Key& key = keys[name];
    // Pressed in this frame: the release waits, so that IsDown is true for at least one frame.
    if (key.timesDown > 0) return false;
    if (!key.isDown) return true;
    key.isDown = false;
    key.wentUp = true;
    if (name == "mouse left") TouchUp(input, Finger::Mouse, Finger::Ended);
    return true;
}

bool Input::Parts::TouchDown(Input& input, int id, Vec2 at) {
    const auto isIt = [id](const Finger& finger) { return finger.id == id; };
    if (const auto old = std::find_if(input.fingers.begin(), input.fingers.end(), isIt); old != input.fingers.end())
        return old->phase < Finger::Ended;  // else it comes down again in the next frame
    places[id] = at;
    input.fingers.push_back({.id = id, .at = at, .moved = {}, .phase = Finger::Began});
    return true;
}

// False only for a finger that began in this frame and is to end; cancelling does not wait. An
// unknown finger, or one already up, changes nothing.
bool Input::Parts::TouchUp(Input& input, int id, Finger::Phase phase) {
    for (Finger& finger : input.fingers) {
        if (finger.id != id || finger.phase >= Finger::Ended) continue;
        if (finger.phase == Finger::Began && phase == Finger::Ended) return false;
        finger.phase = phase;
    }
    return true;
}

void Input::Parts::MoveAxis(Input& input, const Report& report) {
    axes[report.name] = report.value;
    if (!report.name.ends_with("trigger")) return;
    // Compared with the last report, not with isDown, whose press may still wait. The key report
    // joins the list that StartFrame is going through, so its turn comes in this same frame.
    bool& isPulled = keys[report.name].isPulled;
    const bool wasPulled = isPulled;
    isPulled = report.value > (wasPulled ? triggerUp : triggerDown);
    if (isPulled != wasPulled) input.Tell({.kind = isPulled ? Report::KeyDown : Report::KeyUp, .name = report.name});
}

void Input::Parts::ReleaseAll(Input& input, std::string_view which) {
    for (auto& [name, key] : keys) {
        if (!name.starts_with(which)) continue;
        // A trigger that is still pulled past 0.5 then counts as a new press at its next report.
        key.isPulled = false;
        // Told rather than released here, so a key pressed in this very frame still shows as down
        // first.
        if (key.isDown) input.Tell({.kind = Report::KeyUp, .name = name});
    }
}

void StartInput(Engine& engine) {
    engine.At(Engine::Stage::Input, {nullptr, [] { global<Input>().StartFrame(); }});
    global<Scenes>().loaded.Add(nullptr, [](const std::string&) { global<Input>().ScreenChanged(); });
}

}
