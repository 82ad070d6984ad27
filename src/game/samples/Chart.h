// Values over time, one line for each name: Chart::Instance()->AddPoint("speed", speed)
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/gui/Gui.h"
#include "game/foundation/SingleInstances.h"

#include <deque>

namespace game {

class Chart : public PersistentComponent<Chart> {
public:
    // Keeps so many points: the oldest go. All lines share one scale but those that have their own.
    void AddChart(const std::string& name, int limit, Colour colour = {}, bool privateScale = false);
    void RemoveChart(const std::string& name);
    void AddPoint(const std::string& name, float value);       // nothing when there is no such chart
    std::vector<float> Points(const std::string& name) const;  // as they are drawn: what is still missing is 0
    DESCRIBED(Chart)

protected:
    void Gui() override;

private:
    struct ChartData {
        std::deque<float> queue;
        std::size_t size = 0;
        Colour colour;
        bool privateScale = false;
    };
    Dictionary<std::string, ChartData> charts;
    gui::Place place{10, 500, 420, 70};
};

}
