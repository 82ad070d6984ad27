// Values over time, a line across the whole picture for each name, with 0 in its middle:
//
//     Chart::Instance()->AddPoint("speed", speed);
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Maths.h"
#include "game/foundation/SingleInstances.h"

#include <deque>

namespace game {

class Chart : public PersistentComponent<Chart> {
public:
    // Keeps so many points: the oldest go. A value of 1 stands yScale times half the picture's height over the middle
    // if that scale is the chart's own. All others share one, which those that may change it fit to their values.
    void AddChart(const std::string& name, Colour colour, int limit, float yScale, bool changeScale,
                  bool privateScale = false);
    void RemoveChart(const std::string& name);
    void AddPoint(const std::string& name, float value);       // nothing when there is no such chart
    std::vector<float> Points(const std::string& name) const;  // as they are drawn: what is still missing is 0
    DESCRIBED(Chart)

protected:
    void Frame() override;
    void Gui() override;

private:
    struct ChartData {
        std::deque<float> queue;
        std::size_t size = 0;
        Colour colour;
        float yScale = 0;
        bool shouldChangeScale = false, privateScale = false;
    };
    Dictionary<std::string, ChartData> charts;
    float yScale = 0, desiredYScale = 1;  // shared
};

}
