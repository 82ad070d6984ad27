/*
 * Keeps a time scale for each of six timelines and tells the registered ITime items when one is
 * set, stopped or started. SetTimeScale stores a scale, StopTime zeroes it but keeps the last one
 * set, and StartTime brings that back. The timelines are independent: stopping Global leaves the
 * scales of the others alone. The state sits in global<TimeState>(), from which GetDeltaTime
 * derives what TimeCoroutine adds up frame by frame.
 */
#include "game/foundation/TimeManager.h"

#include "engine/core/Clock.h"
#include "game/foundation/RefList.h"

namespace game {

namespace {

struct TimelineData {
    float timeScale = 1;
    float lastTimeScale = 1;  // without the stops
    bool timeActive = true;
    RefList<ITime> timeObjects;
};

constexpr int timelineCount = 6;

struct TimeState {
    TimelineData timelines[timelineCount];
    bool globalTimeActive = true;
    bool canUnfreeze = false;
};

TimelineData* FindTimeline(Timelines timeline) {
    const int number = int(timeline);
    return number >= 0 && number < timelineCount ? &global<TimeState>().timelines[number] : nullptr;
}

template<class Tell> void TellAll(TimelineData& data, Tell tell) { data.timeObjects.ForEach("change of time", tell); }

void Start(Timelines timeline, TimelineData& data) {
    data.timeActive = true;
    // After SetTimeScale with 0.5 and then StopTime, timeScale is 0 and lastTimeScale still 0.5,
    // so the timeline goes on at 0.5.
    data.timeScale = data.lastTimeScale;
    TimeManager::UpdateTime(timeline);
}

}

float TimeManager::GetDeltaTime(Timelines timeline) { return GetTimeScale(timeline) * FrameTime(); }

float TimeManager::GetTimeScale(Timelines timeline) {
    const TimelineData* data = FindTimeline(timeline);
    // A number outside the table counts as a timeline that stands still, so its delta time is 0
    // too.
    return data ? data->timeScale : 0;
}

bool TimeManager::IsTimeActive(Timelines timeline) {
    const TimelineData* data = FindTimeline(timeline);
    return data && data->timeActive;
}

bool TimeManager::IsGlobalTimeActive() { return global<TimeState>().globalTimeActive; }

void TimeManager::SetTimeScale(Timelines timeline, float time) {
    TimelineData* data = FindTimeline(timeline);
    if (!data) return;
    if (timeline == Timelines::Global) global<TimeState>().globalTimeActive = time != 0;
    data->timeScale = data->lastTimeScale = time;
    // The scale is read anew for each item: if one changes it while being told, those after it
    // hear the new value.
    TellAll(*data, [&](ITime& item) { item.SetTime(timeline, data->timeScale); });
}

void TimeManager::StopTime(Timelines timeline) {
    TimelineData* data = FindTimeline(timeline);
    if (!data) return;
    if (timeline == Timelines::Global) global<TimeState>().globalTimeActive = false;
    // lastTimeScale stays untouched, as Start needs it. The state changes before the items are
    // told, so one that asks back already sees the timeline stopped.
    data->timeScale = 0;
    data->timeActive = false;
    TellAll(*data, [&](ITime& item) { item.StopTime(timeline); });
}

void TimeManager::StartTime(Timelines timeline) {
    TimelineData* data = FindTimeline(timeline);
    if (!data) return;
    if (timeline == Timelines::Global) global<TimeState>().globalTimeActive = true;
    Start(timeline, *data);
}

void TimeManager::UpdateTime(Timelines timeline) {
    if (TimelineData* data = FindTimeline(timeline))
        TellAll(*data, [&](ITime& item) { item.StartTime(timeline, data->timeScale); });
}

void TimeManager::ResetTimelines() {
    for (int i = 0; i < timelineCount; ++i) SetTimeScale(Timelines(i), 1);
}

void TimeManager::RegisterItem(Timelines timeline, ITime& item, bool launchSetTimeEvent) {
    TimelineData* data = FindTimeline(timeline);
    if (!data) return;
    data->timeObjects.Add(item);
    // Lets an item that comes late catch up with the present scale, since the list hears only of
    // later changes.
    if (launchSetTimeEvent) item.SetTime(timeline, data->timeScale);
}

void TimeManager::UnregisterItem(Timelines timeline, ITime& item) {
    if (TimelineData* data = FindTimeline(timeline)) data->timeObjects.Remove(item);
}

bool TimeManager::CanUnfreeze() { return global<TimeState>().canUnfreeze; }
void TimeManager::SetCanUnfreeze(bool canUnfreeze) { global<TimeState>().canUnfreeze = canUnfreeze; }

void TimeManager::ResetToDefault() {
    SetCanUnfreeze(true);
    // Each timeline returns to the scale last set for it, which need not be 1. The index stays
    // below timelineCount, so FindTimeline gives no null here.
    for (int i = 0; i < timelineCount; ++i) Start(Timelines(i), *FindTimeline(Timelines(i)));
}

// Counts the current frame before the first wait: with a time of 2 and deltas of 0.5, onUpdate
// gets 0.25, 0.5, 0.75 and 1, then onEnd runs. The last share can exceed 1, as 2.1 seconds passed
// give 1.05. While the timeline stands still, the same share is reported every frame.
Sequence TimeCoroutine(Timelines timeline, float time, Callback<float> onUpdate, Callback<> onEnd) {
    for (float passed = 0;;) {
        passed += TimeManager::GetDeltaTime(timeline);
        if (onUpdate) onUpdate(time > 0 ? passed / time : 1);
        if (passed >= time) break;
        co_await NextFrame();
    }
    if (onEnd) onEnd();
}

}
