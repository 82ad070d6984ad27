/*
 * Measures the processor's share of a canvas with 2,000 labels, first when nothing changes, then
 * when 20 texts change before each frame. It calls Canvases::Frame directly, not the engine's
 * frame.
 */
#include "bench/Bench.h"

#include "engine/canvas/Canvases.h"
#include "engine/canvas/Label.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"

namespace bench {

using namespace engine;

// Layout, text and points, without the graphics card.
BENCH(TwoThousandLabels) {
    Engine engine(Engine::Setup{});
    StartAreas(engine);
    const Ref<Object> top = NewObject("Canvas");
    top->Add<Rectangle>();
    top->Add<Canvas>();
    std::vector<Ref<Label>> labels;
    for (int i = 0; i < 2000; ++i) {
        const Ref<Object> object = NewObject("Label", top);
        const Ref<Rectangle> place = object->Add<Rectangle>();
        // 20 columns by 100 rows: x runs from -570 to 570 and y from -346 to 347.
        place->at = {float(i % 20) * 60 - 570, float(i / 20) * 7 - 346};
        place->size = {60, 7};
        labels.push_back(object->Add<Label>());
        labels.back()->size = 7;
        labels.back()->SetText("Label " + std::to_string(i));
    }
    Canvases& canvases = global<Canvases>();
    canvases.Frame();
    Report("2,000 labels: nothing changes", MillisecondsOf([&] { canvases.Frame(); }), "ms", 0.05);
    // The best of some rounds: another program's turn is no part of the frame.
    double worst = 1000;
    for (int round = 0; round < 7; ++round) {
        double slowest = 0;
        for (int frame = 0; frame < 60; ++frame) {
            const auto work = [&] {
                // The step of 97 reaches 19 * 97 = 1843 at most, so the 20 labels of a frame are
                // all different. The number grows with round and frame, so a label gets a text it
                // has not had before.
                for (int i = 0; i < 20; ++i)
                    labels[std::size_t(frame * 37 + i * 97) % 2000]->SetText(
                        "Score " + std::to_string((round * 60 + frame) * 1000 + i));
                canvases.Frame();
            };
            slowest = std::max(slowest, MillisecondsOf(work, 1));
        }
        worst = std::min(worst, slowest);
    }
    Report("2,000 labels: 20 texts change, worst frame", worst, "ms", 1);
}

}
