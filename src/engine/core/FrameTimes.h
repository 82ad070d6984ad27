// How long each part of the frames took, when somebody wants to know.
#pragma once

#include <chrono>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct FrameTimes {
    bool isWanted = false;

    void Begin() {
        if (isWanted) BeginNow();
    }
    void End(std::string_view part) {  // what ran since the part before it; parts of one name in a frame add up
        if (isWanted) EndNow(part);
    }
    void BeginAnew() { beginsAnew = true; }  // with the next frame: what came before no longer counts
    std::string Report() const;              // a line for each part: median, 99 %, worst, in milliseconds

private:
    struct Part {
        std::string name;
        std::vector<float> frames;  // milliseconds
    };
    using Clock = std::chrono::steady_clock;

    void BeginNow();
    void EndNow(std::string_view name);

    std::vector<Part> parts;
    std::size_t frameCount = 0;
    bool beginsAnew = false;
    double firstFrame = 0;  // seconds from the program's start until it stood
    Clock::time_point lastEnd;
};

}
