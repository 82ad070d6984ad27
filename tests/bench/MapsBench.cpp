#include "Bench.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/program/Areas.h"

#include <array>
#include <map>

namespace bench {

using namespace engine;

// A hunt's map with ten animals, seen from each of its three places. No map may cost more than the harbour. They take
// turns, so that a busy computer slows all of them.
BENCH(Maps) {
    constexpr std::array maps{"Harbour", "Valley", "Canyon", "Temple", "Outpost"};
    std::map<std::string, double> drawing, loading;
    for (int round = 0; round < 3; ++round)
        for (const char* map : maps) {
            Engine engine(Engine::Setup{.assets = {"assets", "build/assets"}});
            StartAreas(engine);
            const double load = MillisecondsOf(
                [&] {
                    global<Scenes>().Load("Tour" + std::string(map));
                    for (int i = 0; i < 20; ++i) engine.Frame(1 / 60.0);
                    TakePicture();
                },
                1);
            double all = 0;
            const auto cameras = FindAll<Camera>();
            for (const auto& camera : cameras) {
                for (const auto& other : cameras) other->SetEnabled(other == camera);
                all += MillisecondsOf([] { TakePicture(); }, 5);
            }
            const auto keep = [&](double& best, double time) { best = best == 0 ? time : std::min(best, time); };
            keep(drawing[map], all / double(cameras.size()));
            keep(loading[map], load);
        }
    for (const char* map : maps) {
        Report(std::string(map) + ": a picture", drawing[map], "ms", 1.1 * drawing["Harbour"], drawing["Harbour"]);
        Report(std::string(map) + ": loaded and drawn", loading[map] / 1000, "s", 3);
    }
}

}
