// The frame time without its jitter, for animals on the move.
#pragma once

#include "game/foundation/SingleInstances.h"

#include <array>

namespace game {

class TimeSmoother : public PersistentComponent<TimeSmoother> {
public:
    TimeSmoother();
    float SmoothDeltaTime() const { return smoothDeltaTime; }

protected:
    void Created() override { Owner().name = "Norv.TimeSmoother"; }
    void LateFrame() override;

private:
    std::array<float, 128> timeList;  // of the last frames
    std::size_t index = 0;
    float smoothDeltaTime = 0.008f;  // who sets off at once does it gently
    DESCRIBED(TimeSmoother)
};

}
