// The time that a mission leaves. It runs by game time: slow motion slows it down, a pause stops it.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Label;
}

namespace game {

class MissionTimer : public Component {
public:
    void Begin(float seconds);  // shows itself
    float TimeLeft() const { return missionTime - time; }
    DESCRIBED(MissionTimer)

protected:
    void Enabled() override;
    void Frame() override;

private:
    Sequence UpdateMissionTime();
    void Blink();

    Ref<Label> timer;
    Ref<Object> timerBG;  // with all that shows the time
    float missionTime = 0, time = 0;
    bool red = false;
};

}
