/*
 * Keeps the latest values of each named chart and draws them as lines. Gui finds the largest
 * shared value and sets the scale to aim at, which Frame approaches smoothly for the next drawing.
 */
#include "game/samples/Chart.h"

#include "engine/gui/Gui.h"
#include "engine/program/Device.h"

#include <cmath>

namespace game {

void Chart::AddChart(const std::string& name, Colour colour, int limit, float scale, bool changeScale,
                     bool privateScale) {
    // Adding a name again replaces its chart and empties it.
    charts[name] = {{}, std::size_t(limit), colour, scale, changeScale, privateScale};
}
void Chart::RemoveChart(const std::string& name) { charts.Remove(name); }

void Chart::AddPoint(const std::string& name, float value) {
    ChartData* chart = charts.Find(name);
    if (!chart) return;
    while (!chart->queue.empty() && chart->queue.size() >= chart->size) chart->queue.pop_front();
    chart->queue.push_back(value);
}

std::vector<float> Chart::Points(const std::string& name) const {
    const ChartData* chart = charts.Find(name);
    if (!chart) return {};
    std::vector<float> points(chart->queue.begin(), chart->queue.end());
    // The zeros go behind the values, so a new line grows from the left.
    points.resize(chart->size);
    return points;
}

// At 60 frames a second this covers a thirtieth of the rest; the cap at 1 prevents overshooting
// after a long frame.
void Chart::Frame() { yScale += (desiredYScale - yScale) * std::min(2 * FrameTime(), 1.f); }

void Chart::Gui() {
    const float width = float(global<Device>().width), middle = float(global<Device>().height) / 2;
    float maxPoint = 0;
    for (const auto& [name, chart] : charts) {
        const float scale = chart.privateScale ? chart.yScale : yScale;
        std::vector<Vec2> line;
        for (const float value : Points(name)) {
            line.push_back({width * float(line.size()) / float(chart.size), middle * (1 - scale * value)});
            if (chart.shouldChangeScale && !chart.privateScale) maxPoint = std::max(maxPoint, std::abs(value));
        }
        gui::Line(line, chart.colour);
    }
    // The largest value reaches 90% of the half height: 45 gives 0.02. With nothing but zeros the
    // old aim stays.
    if (maxPoint > 0) desiredYScale = 0.9f / maxPoint;
}

DESCRIBE(Chart, Component) {}

}
