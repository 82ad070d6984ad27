/*
 * Averages a ring of recent frame times, then halves the gap between the smoothed value and that
 * mean in LateFrame.
 */
#include "game/foundation/TimeSmoother.h"

#include "engine/core/Describe.h"

#include <numeric>

namespace game {

// A ring full from the start lets the mean divide by the whole size at once.
TimeSmoother::TimeSmoother() { timeList.fill(0.016f); }

void TimeSmoother::LateFrame() {
    timeList[index] = FrameTime();
    index = (index + 1) % timeList.size();
    const float mean = std::reduce(timeList.begin(), timeList.end()) / float(timeList.size());
    smoothDeltaTime = (mean + smoothDeltaTime) / 2;
}

DESCRIBE(TimeSmoother, Component) {}

}
