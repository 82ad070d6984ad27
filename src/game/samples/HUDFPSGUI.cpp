// How many frames a second are shown, and which tuning values are in force, in a small window that stays across scenes.
#include "engine/core/Clock.h"
#include "engine/gui/Gui.h"
#include "engine/program/Device.h"
#include "game/content/ModificatorsManager.h"
#include "game/samples/Chart.h"

namespace game {

// Frame sums the rates of single frames, Measure turns the sum into a text every half second by
// default, and Gui draws the latest text. Only the first instance lives on; one from a scene
// opened again destroys itself.
class HUDFPSGUI : public PersistentComponent<HUDFPSGUI> {
protected:
    void Started() override {
        if (Instance() != this) return Owner().Destroy();  // the scene was opened before
        Owner().KeepAcrossLoads();
        const auto [x, y, width, height] = startRect;
        // The rectangle's second number counts from the screen's bottom: at a height of 1080, 150
        // puts the top at 930, and a height of 140 ends it at 1070.
        place = {x, float(global<Device>().height) - y, width, height};
    }
    void Enabled() override {
        // Starting from now keeps the time spent disabled from counting as one long frame.
        lastFrame = global<Clock>().realTime;
        // Two measurings at once would empty each other's sums.
        StopAll();
        Start(Measure());
    }
    void Frame() override {
        const double now = global<Clock>().realTime;  // game time leaves out what a slow frame takes too long
        const double taken = now - std::exchange(lastFrame, now);
        if (taken <= 0) return;  // it has begun in this frame
        // The mean is taken of the rates, not of the times: frames of 10 and 30 milliseconds give
        // (100 + 33.3) / 2, about 66.7.
        accum += 1 / float(taken);
        ++frames;
    }
    void Gui() override {
        const gui::Window window("##FPS", place, allowDrag);
        gui::Text(sFPS + " FPS", {}, {.size = textSize, .colour = updateColor ? color : Colour(), .isCentred = true});
        gui::Text("Content " + std::to_string(ModificatorsManager::GetInt("ContentVersion")));
        if (gui::Toggle("Chart", isCharted)) {
            if (isCharted) Chart::Instance()->AddChart(chart, {0, 1, 0, 1}, 60, 0, true);
            else Chart::Instance()->RemoveChart(chart);
        }
        gui::Beside();
        if (!gui::Button("Close")) return;
        Chart::Instance()->RemoveChart(chart);
        Owner().Destroy();
    }

private:
    Sequence Measure() {
        for (;; co_await Seconds(frequency)) {
            // A span in which no frame was counted gives 0 rather than a division by zero.
            const float fps = frames > 0 ? accum / float(frames) : 0;
            char text[32];
            // With one decimal, 59.94 becomes "59.9". The clamp keeps a tuned number of decimals
            // sensible, and snprintf cuts off whatever the buffer cannot hold.
            std::snprintf(text, sizeof text, "%.*f", std::clamp(nbDecimal, 0, 10), double(fps));
            sFPS = text;
            color = fps >= 30 ? Colour{0, 1, 0, 1} : fps > 10 ? Colour{1, 0, 0, 1} : Colour{1, 0.92f, 0.016f, 1};
            if (isCharted) Chart::Instance()->AddPoint(chart, fps);
            // Each reading covers only the frames since the one before.
            accum = 0;
            frames = 0;
        }
    }

    static constexpr const char* chart = "FPS";

    std::array<float, 4> startRect{10, 150, 170, 140};  // its top from below
    gui::Place place;
    bool updateColor = true, allowDrag = true, isCharted = false;
    float frequency = 0.5f, textSize = 30;
    int nbDecimal = 1;
    double lastFrame = 0;
    float accum = 0;
    int frames = 0;
    Colour color;
    std::string sFPS;
    DESCRIBED(HUDFPSGUI)
};
DESCRIBE(HUDFPSGUI, Component) {
    FIELDS(startRect, updateColor, allowDrag, frequency, textSize, nbDecimal);
    UNSAVED(accum, frames, sFPS);
}

}
