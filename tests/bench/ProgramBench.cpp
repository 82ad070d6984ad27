/*
 * Measures two things in the whole engine: how soon the real program shows its first frame, and
 * what 200 looping sounds cost in a frame. The first runs the built program as a separate process
 * and reads its printed times; the second works inside this process.
 */
#include "Bench.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"

#include <cstdio>
#include <cstdlib>
#include <memory>

using namespace bench;
using namespace engine;

// The program as players start it, but on a screen that nobody sees.
BENCH(FirstFrame) {
    const char* command = "SDL_VIDEODRIVER=offscreen build/vantor --times --data build/bench-data "
                          "--journey tests/bench/start.txt";
    std::vector<double> times;
    for (int i = 0; i < 5; ++i) {
        // Closing the pipe waits for the program to end, so the five runs do not overlap.
        const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command, "r"), &pclose);
        char line[200];
        int time = 0;
        while (std::fgets(line, sizeof line, output.get()))
            if (std::sscanf(line, "first frame after %d", &time) == 1) times.push_back(time / 1000.0);
    }
    if (times.empty()) return;
    // The median: of five times the third smallest, which one slow start cannot shift far.
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    Report("first frame after the start", times[times.size() / 2], "s", 0.4);
}

BENCH(ManySounds) {
    Engine engine;
    StartAreas(engine);
    TakeHeardSamples();
    for (int i = 0; i < 200; ++i) {
        const auto source = NewObject("Source")->Add<SoundSource>();
        source->Owner().at = {float(i), 0, 3};
        source->sound = Resource<Sound>("CallSmall1");
        source->inSpace = 1;
        source->isLooping = true;
        source->Play();
    }
    // The first frame after starting the sounds stays out of the measurement.
    engine.Frame();
    Report("200 sounds in space, placed and mixed", MillisecondsOf([&] { engine.Frame(); }), "ms a frame", 1);
}
