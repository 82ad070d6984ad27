/*
 * Counts a mission's time down and reports its end to the progress. Begin sets the limit and wakes
 * the object, Enabled starts the slower loop for text and blinking, and Frame does the exact
 * counting.
 */
#include "game/hud/MissionTimer.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/level/Level.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace game {

void MissionTimer::Begin(float seconds) {
    time = 0;
    missionTime = seconds;
    red = false;
    // Comes after missionTime is set, because Enabled turns the object off again when there is no
    // time.
    Owner().SetActive(true);
    if (timer) timer->SetText(FormatSeconds(seconds));
    if (timerBG) timerBG->SetActive(true);  // the try before may have ended while it blinked
}

void MissionTimer::Enabled() {
    if (missionTime <= 0) Owner().SetActive(false);
    else Start(UpdateMissionTime());
}

void MissionTimer::Frame() {
    if (Phase::Now() == LevelPhase::CloseFight) return;  // it is fought to its end
    const auto scale = [](Timelines timeline) {
        return TimeManager::IsTimeActive(timeline) ? TimeManager::GetTimeScale(timeline) : 0;
    };
    const float before = TimeLeft();
    // The slower timeline counts: with global at 1 and enemies at 0.3, a second costs 0.3, and
    // either one stopped holds the clock.
    time += std::min(scale(Timelines::Global), scale(Timelines::Enemy)) * FrameTime();
    // Ticks when a whole second is crossed, as from 8.01 to 7.99.
    if (TimeLeft() < 10 && std::floor(TimeLeft()) < std::floor(before)) SoundManager::Play("ClockTick");
    if (time <= missionTime) return;
    missionTime = 0;
    Level::Current()->progress->TimeEnded();
    Owner().SetActive(false);
}

Sequence MissionTimer::UpdateMissionTime() {
    while (true) {
        co_await Seconds(0.2f);
        if (timer) timer->SetText(FormatSeconds(std::max(0.f, TimeLeft())));
        Blink();
    }
}

void MissionTimer::Blink() {
    // Near the end each call flips the state, so the background is hidden and shown in turn every
    // 0.2 seconds; red is true while it is hidden.
    const bool isShown = TimeLeft() > 11 || red;
    red = !isShown;
    if (timerBG) timerBG->SetActive(isShown);
}

DESCRIBE(MissionTimer, Component) {
    FIELDS(timer, timerBG);
    UNSAVED(missionTime, time);
}

}
