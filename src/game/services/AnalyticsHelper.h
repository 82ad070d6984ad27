// The one door through which the game reports what players do, with stop-watches for "step_time" and the like:
//
//     AnalyticsHelper::Event("ad_watch_bonus_gold", {{"reward_amount", amount}});
#pragma once

#include "engine/core/Value.h"
#include "game/foundation/SingleInstances.h"

namespace game {

enum class TimeType { Step, Complete, FromStart };

class AnalyticsHelper : public PersistentComponent<AnalyticsHelper> {
public:
    using Parameters = std::vector<std::pair<std::string, Value>>;

    static void Init();  // at the start, once the saved state is there
    static void Event(std::string name, Parameters parameters = {});
    // Of a tutorial, with the time since the one before.
    static void StepEvent(std::string name, bool timeGoesOn = false);
    static void DelayedEvent(float delayTime, std::string name, Parameters parameters = {});

    static void RestartTimer(TimeType timeType);  // of a step, or of what is to be completed
    static int GetSeconds(TimeType timeType);

protected:
    void Created() override { Owner().name = "Analytics Helper"; }
    void FixedStep() override;
    void FocusChanged(bool isFocused) override;
    void Quitting() override;

private:
    int Total() const { return int(totalTimer); }
    void KeepTimes();
    void SendFirstSession(int timeSpent);

    bool prefsSet = false;
    double totalTimer = 0;  // seconds of this session
    int stepStartTime = 0;
    int completeStartTime = 0, fromStartTime = 0;  // what passed before is in the saved state
    double firstStart = 0;
    DESCRIBED(AnalyticsHelper)
};

}
