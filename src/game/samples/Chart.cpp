#include "game/samples/Chart.h"

namespace game {

void Chart::AddChart(const std::string& name, int limit, Colour colour, bool privateScale) {
    charts[name] = {.queue = {}, .size = std::size_t(limit), .colour = colour, .privateScale = privateScale};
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
    points.resize(chart->size);
    return points;
}

void Chart::Gui() {
    if (charts.IsEmpty()) return;
    const gui::Window window("Charts", place);
    float lowest = 0, highest = 0;
    for (const auto& [name, chart] : charts)
        if (!chart.privateScale)
            for (const float value : chart.queue) lowest = std::min(lowest, value), highest = std::max(highest, value);
    for (const auto& [name, chart] : charts)
        gui::Lines(name, Points(name), {.width = 300}, {.colour = chart.colour}, chart.privateScale ? 0 : lowest,
                   chart.privateScale ? 0 : highest);
}

DESCRIBE(Chart, Component) {}

}
