/*
 * Plays the game through the same presses, wheel turns and mouse pushes that a player gives,
 * either at random or in obedience to the tutorial. The random way draws its presses from one
 * generator started by the given seed. The obedient way loops on the global tutorial step: while
 * the player has control it does what that step asks in the hunt, otherwise it presses a button
 * that is free, or escape. Each turn looks at the popups, the phase and the step afresh, since any
 * press may have changed them.
 */
#include "game/journeys/LessonWords.h"

#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/hunt/BaseLoader.h"
#include "game/journeys/HuntWords.h"
#include "game/level/Level.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TutorialPlaces.h"
#include "game/ui/UIButton.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"

namespace game {

namespace {

using enum TutorialStep;

std::string AsText(Vec2 place) { return std::to_string(int(place.x)) + "," + std::to_string(int(place.y)); }

// A word that is missing or doesn't begin with a number counts as 0. So "fidget 7" presses
// nothing, because its TIMES is missing.
int NumberAt(const std::vector<std::string>& words, std::size_t place) {
    return place < words.size() ? std::atoi(words[place].c_str()) : 0;
}

// "Do you want to leave?" Chance must not answer that: the program would end.
bool IsAskedToLeave() {
    // Looks only at the topmost popup and knows the question by the label id of a button, not by
    // its text, so it works in any language. Without a manager or a popup the answer is no.
    const auto popups = PopupManager::Instance();
    const Ref<Popup> popup = popups ? popups->GetTopPopup() : nullptr;
    return popup && std::ranges::any_of(popup->Owner().GetAllBelow<UIButton>(), [](const Ref<UIButton>& button) {
               return button->labelDisplay && button->labelDisplay->id == "button_quit";
           });
}

// Always the same ones for the same seed.
Sequence Fidget(std::vector<std::string> words) {
    constexpr const char* keys[] = {"escape",     "return",      "space",      "left",  "right", "up",       "down",
                                    "a",          "d",           "q",          "r",     "1",     "2",        "3",
                                    "mouse left", "mouse right", "left shift", "pad a", "pad b", "pad start"};
    // One is added so that seed 0, which a missing word gives too, doesn't start the generator
    // from state 0.
    Random chance{.state = (unsigned long long)(NumberAt(words, 0)) + 1};
    const Device& device = global<Device>();
    for (int left = NumberAt(words, 1); left > 0; --left) {
        // Braces fix the order of the two draws, x before y, which a repeatable run needs. The
        // place is drawn even when a key is pressed instead.
        const Vec2 place{chance.Real(0, float(device.width - 1)), chance.Real(0, float(device.height - 1))};
        // Escape takes the place of the random press here. Otherwise half of the turns press a
        // key, as Whole leaves out its upper bound; the index into the keys relies on that too.
        if (IsAskedToLeave()) co_await PressKey("escape");
        else if (chance.Whole(0, 2) == 0) co_await PressKey(keys[chance.Whole(0, int(std::size(keys)))]);
        else co_await PressTarget(AsText(place));
        // About one turn in eight also waits for up to two seconds, so that presses fall into
        // later moments as well.
        if (chance.Whole(0, 8) == 0) co_await Seconds(chance.Real(0, 2));
    }
}

// The one button that the step leaves free.
Ref<Object> FindFree() {
    // Only a lock of the kind Enable lists the buttons that stay free, so with another kind the
    // list must not be read that way. The first name that is seen on the screen wins.
    const TutorialLock& lock = global<TutorialLock>();
    if (!lock.isOn || lock.kind != TutorialLock::Enable) return nullptr;
    for (const std::string& name : lock.buttons)
        if (const Ref<Rectangle> place = global<TutorialPlaces>().FindSeen(name)) return &place->Owner();
    return nullptr;
}

// Picks among the buttons that can be pressed and seen, or gives null when there are none. Because
// the pick is random, a button that leads nowhere isn't tried every time.
Ref<Object> FindSomeButton(const Object& screen) {
    std::vector<Ref<Object>> all;
    for (const Ref<UIButton>& button : screen.GetAllBelow<UIButton>())
        if (button->IsInteractive() && button->Rect().IsSeen()) all.push_back(&button->Owner());
    return all.empty() ? nullptr : GetRandom(all);
}

// The frame at the end lets the game take in the report before the caller goes on.
Sequence TurnWheel(float notches) {
    global<Input>().Tell({.kind = Input::Report::Wheel, .at = {0, notches}});
    co_await NextFrame();
}

Sequence AimAtFirst(HitBoxType organ) {
    const auto& animals = Level::Current()->animals->GetTargetEnemies();
    // Kept to notice that the lesson has moved on, which ends the aiming early.
    const TutorialStep before = global<TutorialManager>().step;
    bool isSeen = !animals.empty();
    try {
        if (isSeen)
            co_await AimAt(animals.front()->body->GetHitBoxTransform(organ), 0,
                           [before] { return global<TutorialManager>().step != before; });
    } catch (const std::runtime_error&) {
        // An animal that can't be aimed at is treated like no animal at all: the view is turned
        // below and the next call tries again.
        isSeen = false;
    }
    if (!isSeen)
        global<Input>().Tell({.kind = Input::Report::MousePush, .at = {RandomReal(-900, 900), 0}});  // behind him
    co_await NextFrame();
}

// Not a coroutine itself: it reads the step at the call and hands back the sequence that fits.
// Steps without an entry here fall to the ordinary hunt.
Sequence ListenInHunt() {
    switch (global<TutorialManager>().step) {
    case TouchZoomBtn:
    case InfraZoomIn: return PressKey("mouse right");
    case TouchZoomKnob:
    case ZoomIn: return TurnWheel(5);
    case ZoomOut: return TurnWheel(-5);
    case TouchToAim:
    case AimAtTarget: return AimAtFirst(HitBoxType::HeartShot);
    case Shoot: return PressKey("mouse left");
    case WaitForQTE: return PressKey("a");
    case InfraAimAtTarget: return AimAtFirst(HitBoxType::LungShot);
    case InfraTurnOn: return PressKey("q");
    default: return HuntOn();
    }
}

// What he can press now: the free button, or any of a popup, a loading screen or a result.
Ref<Object> FindNextButton() {
    // The order matters: the button that the lesson leaves free goes before everything, then a
    // popup, then the loading screen, then the result. An open popup without a usable button gives
    // null, and nothing behind it is looked at.
    if (const Ref<Object> free = FindFree()) return free;
    const auto popups = PopupManager::Instance();
    if (const Ref<Popup> popup = popups ? popups->GetTopPopup() : nullptr) return FindSomeButton(popup->Owner());
    if (const Ref<BaseLoader> loader = BaseLoader::Instance()) return FindSomeButton(loader->Owner());
    if (Phase::Now() == LevelPhase::Result) return FindSomeButton(*FindTarget("PostGame"));
    return nullptr;
}

// Until the lesson stands at that step, or past it.
Sequence Follow(std::vector<std::string> words) {
    const int wanted = NumberAt(words, 0);
    // Set once for the whole way to the wanted step and not renewed when a step is done.
    const double end = global<Clock>().time + 300;
    TutorialStep before = global<TutorialManager>().step;
    for (int tries = 0; global<TutorialManager>().step.Number() < wanted; ++tries) {
        if (global<Clock>().time > end)
            throw std::runtime_error("the lesson stays at step " +
                                     std::to_string(global<TutorialManager>().step.Number()));
        // This branch leaves `before` as it was, so a step that changed during the hunt still gets
        // its pause below when the menus come back.
        if (!PopupManager::HasActivePopups() && (Level::HasControl() || Phase::Now() == LevelPhase::CloseFight)) {
            co_await ListenInHunt();
            continue;
        }
        // True once for each change: with 4 in `before` and the lesson at 5, exchange returns 4
        // and stores 5, so the next pass finds them equal.
        if (std::exchange(before, global<TutorialManager>().step) != global<TutorialManager>().step) {
            co_await Seconds(0.2f);  // until it has locked what leads away from it
            continue;
        }
        // Tries 2, 5, 8 and so on press no button, even if there is one, so that escape can close
        // what the buttons don't lead out of. The question about leaving gets escape as well.
        const bool canPress = global<Global>().InputEnabled() && !IsAskedToLeave() && tries % 3 != 2;
        const Ref<Object> button = canPress ? FindNextButton() : nullptr;
        if (button) co_await PressTarget(AsText(PlaceOnScreen(*button)));
        else if (global<TutorialManager>().step == LootBoxClaimed) co_await PressTarget("300,300");  // the next card
        else co_await PressKey("escape");
        co_await Seconds(0.2f);
    }
}

}

std::vector<JourneyWord> LessonWords() {
    return {{"fidget", "fidget SEED TIMES: presses keys, buttons and anything else on the screen at random", &Fidget},
            {"follow", "follow STEP: does what the lesson says until it stands at that step", &Follow}};
}

}
