/*
 * Adds up the time of the frames and carries it over into the saved state. GetWholeTime is the
 * saved time plus what this run has added since the last Keep. The time stamps are kept in memory
 * only, so they last for one run.
 */
#include "game/player/PlaytimeTimer.h"

#include "engine/core/Describe.h"
#include "engine/core/Dictionary.h"
#include "game/foundation/TimeManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <cstdio>

namespace game {

namespace {

struct PlayedTime {
    float seconds = 0, kept = 0;
    Dictionary<std::string, float> timeStamps;
};

}

void PlaytimeTimer::Frame() { global<PlayedTime>().seconds += TimeManager::GetDeltaTime(Timelines::Global); }

// The order matters, as GetWholeTime still needs the old mark. With 100 saved, 30 seconds run and
// 20 of them kept, it stores 110 and moves the mark to 30; a second call at once adds nothing.
void PlaytimeTimer::Keep() {
    PlayerData::Prefs().timeSpentInGame = GetWholeTime();
    global<PlayedTime>().kept = GetTime();
}

float PlaytimeTimer::GetTime() { return global<PlayedTime>().seconds; }
float PlaytimeTimer::GetWholeTime() {
    return PlayerData::Prefs().timeSpentInGame + (GetTime() - global<PlayedTime>().kept);
}

bool PlaytimeTimer::AddTimeStamp(const std::string& name) {
    auto& stamps = global<PlayedTime>().timeStamps;
    if (stamps.Has(name)) return false;
    stamps[name] = GetTime();
    return true;
}

float PlaytimeTimer::GetTimeStamp(const std::string& name) {
    const float* const stamp = global<PlayedTime>().timeStamps.Find(name);
    return stamp ? *stamp : -1;
}

// Doesn't make a missing stamp: that takes AddTimeStamp first.
float PlaytimeTimer::GetTimeStampAndUpdate(const std::string& name) {
    float* const stamp = global<PlayedTime>().timeStamps.Find(name);
    return stamp ? std::exchange(*stamp, GetTime()) : -1;
}

void PlaytimeTimer::RemoveTimeStamp(const std::string& name) { global<PlayedTime>().timeStamps.Remove(name); }

// Seconds are cut off, not rounded: 3725 gives 62 minutes and so 01H 02M. Negative time shows as
// zero.
std::string PlaytimeTimer::FormatTimeWithLetter(float seconds) {
    const int minutes = int(std::max(seconds, 0.f)) / 60;
    char text[24];
    std::snprintf(text, sizeof text, "%02dH %02dM", minutes / 60, minutes % 60);
    return text;
}

DESCRIBE(PlaytimeTimer, Component) {}

}
