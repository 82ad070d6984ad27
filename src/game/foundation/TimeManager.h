// Game time. Slow motion and pause change the scale of a timeline, never the engine's clock.
//
//     at += speed * TimeManager::GetDeltaTime(Timelines::Enemy);      // each frame
//     co_await TimeWait(Timelines::Enemy, 2);                         // in a sequence
//     Start(TimeCoroutine(Timelines::Global, 3, {this, &Bar::Fill})); // 0 to 1 in three seconds
#pragma once

#include "engine/core/Sequence.h"
#include "engine/core/Type.h"

namespace game {

using namespace engine;

enum class Timelines { Global, Enemy, Bullet, QTEPart1, QTEPart2, QTEDeath };
ENUM_NAMES(Timelines, Global, Enemy, Bullet, QTEPart1, QTEPart2, QTEDeath)

// What must know when a timeline changes, because it hands its speed on to an animation or a sound.
class ITime {
public:
    virtual ~ITime() = default;
    virtual void StopTime(Timelines from) = 0;
    virtual void StartTime(Timelines from, float time) = 0;
    virtual void SetTime(Timelines from, float time) = 0;
};

// A timeline that does not exist stands still, and changing it does nothing.
struct TimeManager {
    static float GetDeltaTime(Timelines timeline);
    static float GetTimeScale(Timelines timeline);
    static bool IsTimeActive(Timelines timeline);  // false from StopTime until StartTime
    static bool IsGlobalTimeActive();              // also false at scale 0

    static void SetTimeScale(Timelines timeline, float time);
    static void StopTime(Timelines timeline);
    static void StartTime(Timelines timeline);   // at the scale set last
    static void UpdateTime(Timelines timeline);  // tells its objects again
    static void FreezeTime() { StopTime(Timelines::Global); }
    static void UnFreezeTime() { StartTime(Timelines::Global); }
    static void ResetTimelines();  // all scales 1

    static void RegisterItem(Timelines timeline, ITime& item, bool launchSetTimeEvent);
    static void UnregisterItem(Timelines timeline, ITime& item);

    // Whether a popup that closes in a level may let time go on.
    static bool CanUnfreeze();
    static void SetCanUnfreeze(bool canUnfreeze);

    static void ResetToDefault();  // by ResetHandler, before all level objects
};

struct TimeWait : Wait {
    TimeWait(Timelines timeline, float time) : timeline(timeline), waitTime(time) {}
    bool await_ready() { return IsOver(); }  // this frame counts
    bool IsOver() override { return (waitTime -= TimeManager::GetDeltaTime(timeline)) <= 0; }

    const Timelines timeline;
    float waitTime;
};

// Tells each frame which part of the time has passed; the last value can be above 1.
Sequence TimeCoroutine(Timelines timeline, float time, Callback<float> onUpdate, Callback<> onEnd = nullptr);

}
