/*
 * Measures whole frames of the game's maps in processor time, together with draw calls and
 * triangles. HarbourFrames goes through the cameras of one map with three ways of aiming and sets
 * its limits as multiples of a yardstick, a blur pass timed on the same machine. Maps loads each
 * map in a fresh engine and compares its frame with the harbour's. Both enable one camera at a
 * time and open an offscreen window first, as drawing needs its context.
 */
#include "Bench.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/draw/Screen.h"
#include "engine/program/Areas.h"
#include "engine/program/Window.h"

#include <epoxy/gl.h>

#include <array>
#include <cstdlib>
#include <ctime>
#include <map>

namespace bench {

using namespace engine;

namespace {

constexpr int width = 1280, height = 720;

// Of all threads, the drawing ones too: what others do on the machine hardly counts.
template<class Work> double ProcessorTimeOf(Work work) {
    // glFinish waits until the drawing asked for so far is done. Without it, work from before
    // would count in this measurement, and this one's own work would slip into the next.
    const auto now = [] {
        glFinish();
        timespec time = {};
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    };
    const double start = now();
    work();
    return now() - start;
}

// The value below which the given part of the times lies: 0 gives the fastest, 0.5 the median. For
// 120 times and 0.99 the index is 119 * 0.99 = 117.81, cut to 117. Takes a copy, so sorting leaves
// the caller's order alone. The list must not be empty, as size() - 1 would wrap around.
double PartOf(std::vector<double> times, double part) {
    std::sort(times.begin(), times.end());
    return times[std::size_t(double(times.size() - 1) * part)];
}

struct Sight {
    const char* name;
    bool isZoomed, isOpening;
    double limit;  // in yardsticks
};
constexpr std::array sights{Sight{"beside the scope", false, false, 5}, Sight{"as it opens", false, true, 6},
                            Sight{"through it", true, false, 4.5}};

// Sets every value that differs between sights, since the same camera is used for one sight after
// another.
void Look(const Ref<Camera>& camera, const Sight& sight) {
    camera->fieldOfView = sight.isZoomed ? 10 : 50;
    camera->nearPlane = sight.isZoomed ? 3 : 0.1f;
    camera->passes.clear();
    if (!sight.isZoomed) return;
    // A copy of the material, so that the value set below doesn't change the shared resource.
    const auto lens = std::make_shared<Material>(*Resource<Material>("scope"));
    lens->values.Set("shown", 0.92f);
    camera->passes.push_back(lens);
}

}

// The harbour with ten animals from its three places, as a window without a graphics card shows it.
BENCH(HarbourFrames) {
    // SDL reads this when its video part starts, so it must be set before the window opens.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Engine engine(Engine::Setup{.assets = {"assets", "build/assets"}});
    StartAreas(engine);
    global<Window>().Open("", width, height);
    global<Window>().Card();
    global<Scenes>().Load("TourHarbour");
    for (int i = 0; i < 10; ++i) engine.Frame();

    const auto eyepiece = NewObject("Eyepiece")->Add<Camera>();
    eyepiece->target = Texture::MakeTarget(height / 2, height / 2, true, global<Screen>().Samples());
    // Disabled so that it draws only where Render is called below, and not again as part of the
    // engine's frame.
    eyepiece->SetEnabled(false);
    const Resource<Texture> filled = Texture::MakeTarget(width, height, false);
    Material blur = {.shader = "blur"};
    blur.values.Set("picture", Resource<Texture>(Texture::MakeTarget(width, height, false)));

    // The keys compare as pointers, not as text. That works because both loops take the names from
    // the same sights array.
    std::map<const char*, std::vector<double>> times;
    std::map<const char*, std::pair<int, int>> most;
    std::vector<double> yardsticks;
    const auto places = FindAll<Camera>();
    for (int round = 0; round < 4; ++round)
        for (const auto& place : places) {
            if (place == eyepiece) continue;
            for (const auto& other : places) other->SetEnabled(other == place);
            // Taken anew for each place and round, so that the yardsticks are spread over the same
            // time as the frames they are compared with.
            yardsticks.push_back(ProcessorTimeOf([&] { FillPicture(filled, blur); }));
            for (const Sight& sight : sights) {
                Look(place, sight);
                eyepiece->Owner().SetPosition(place->Owner().Position());
                eyepiece->Owner().SetRotation(place->Owner().Rotation());
                for (int i = 0; i < 12; ++i) {
                    Screen& screen = global<Screen>();
                    std::pair<int, int> before;  // what the eyepiece's picture took; a frame counts anew
                    const double time = ProcessorTimeOf([&] {
                        // Cleared here so that before stays zero when the eyepiece doesn't draw;
                        // otherwise it would hold the counts of the previous frame, and they would
                        // be added twice.
                        screen.drawCalls = screen.triangles = 0;
                        if (sight.isOpening) eyepiece->Render();
                        before = {screen.drawCalls, screen.triangles};
                        engine.Frame();
                    });
                    if (i < 2) continue;  // new shaders and sizes
                    times[sight.name].push_back(time);
                    // Calls and triangles keep their highest value over all places and rounds, as
                    // their limits are for the worst frame.
                    auto& [calls, triangles] = most[sight.name];
                    calls = std::max(calls, before.first + screen.drawCalls);
                    triangles = std::max(triangles, before.second + screen.triangles);
                }
            }
        }

    const double yardstick = PartOf(yardsticks, 0.5);
    for (const Sight& sight : sights) {
        const std::string name = "Harbour " + std::string(sight.name) + ": ";
        // With a yardstick of 2 ms, the opening scope may take 6 * 2 = 12 ms in the median and 1.5
        // times that, 18 ms, in 99 % of frames.
        Report(name + "a frame", PartOf(times[sight.name], 0.5), "ms of processor", sight.limit * yardstick, yardstick);
        Report(name + "99 % of frames", PartOf(times[sight.name], 0.99), "ms of processor",
               1.5 * sight.limit * yardstick, yardstick);
        Report(name + "calls", most[sight.name].first, "", 150);
        Report(name + "triangles", most[sight.name].second / 1000.0, "thousand", 600);
    }
}

// Each hunt's map with ten animals from its three places, and the arena with its hunters, drawn as above. None may cost
// much more than the harbour; they take turns, so that a busy computer slows all of them.
BENCH(Maps) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    constexpr std::array maps{"Harbour", "Valley", "Canyon", "Temple", "Outpost", "Arena"};
    struct Figures {
        std::vector<double> frames, loads;  // milliseconds
        int calls = 0, triangles = 0;
    };
    std::map<std::string, Figures> figures;
    // Rounds are the outer loop, so the three measurements of a map lie apart and a short
    // disturbance hardly hits them all.
    for (int round = 0; round < 3; ++round)
        for (const char* map : maps) {
            Figures& all = figures[map];
            Engine engine(Engine::Setup{.assets = {"assets", "build/assets"}});
            StartAreas(engine);
            global<Window>().Open("", width, height);
            global<Window>().Card();
            const auto load = [&] {
                global<Scenes>().Load("Tour" + std::string(map));
                for (int i = 0; i < 3; ++i) engine.Frame();
            };
            // One round, since loading the map again in the same engine would find resources
            // already there. The time includes the first three frames, but not the start of the
            // engine and the window.
            all.loads.push_back(MillisecondsOf(load, 1));
            double sum = 0;
            const auto places = FindAll<Camera>();
            for (const auto& place : places) {
                for (const auto& other : places) other->SetEnabled(other == place);
                // Runs at least once, because the count tells about the frame just drawn. The
                // camera was changed before it.
                do engine.Frame(1 / 60.0);
                while (global<Screen>().missingTriangles > 0);  // until all new shaders are translated
                engine.Frame(1 / 60.0);
                std::vector<double> times;
                for (int i = 0; i < 3; ++i) times.push_back(ProcessorTimeOf([&] { engine.Frame(1 / 60.0); }));
                // The median of three frames for each place; their mean over the places becomes
                // the figure of this round.
                sum += PartOf(times, 0.5);
                all.calls = std::max(all.calls, global<Screen>().drawCalls);
                all.triangles = std::max(all.triangles, global<Screen>().triangles);
            }
            all.frames.push_back(sum / double(places.size()));
        }
    // Part 0 takes the fastest round, for the harbour as for the others. If it needs 10 ms, a map
    // may need 12.
    const double harbour = PartOf(figures["Harbour"].frames, 0);
    for (const char* map : maps) {
        const Figures& all = figures[map];
        const std::string name = std::string(map) + ": ";
        Report(name + "a frame", PartOf(all.frames, 0), "ms of processor", 1.2 * harbour, harbour);
        Report(name + "calls", all.calls, "", 150);
        Report(name + "triangles", all.triangles / 1000.0, "thousand", 600);
        Report(name + "loaded and drawn", PartOf(all.loads, 0) / 1000, "s", 3);
    }
}

}
