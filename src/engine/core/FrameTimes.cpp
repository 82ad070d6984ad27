/*
 * Measures the parts of each frame and sums them up as a table. BeginNow opens a frame with a zero
 * for each known part, and EndNow adds the time since the previous mark to the named one. Every
 * part thus has one entry per frame, which Report relies on when it adds them up.
 */
#include "engine/core/FrameTimes.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {

double SecondsSinceStart() {
    std::ifstream facts("/proc/self/stat");
    std::string fact;
    std::getline(facts, fact, ')');  // the name may hold spaces
    // Skips fields 3 to 21; field 22 is the start of the process in clock ticks since boot, the
    // same zero point as CLOCK_BOOTTIME.
    for (int i = 0; i < 19; ++i) facts >> fact;
    double started = 0;
    facts >> started;
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9 - started / double(sysconf(_SC_CLK_TCK));
}

}

void FrameTimes::BeginNow() {
    // One frame counted means that the first has just ended. This stands before the reset below,
    // which would hide it.
    if (frameCount == 1 && firstFrame == 0) firstFrame = SecondsSinceStart();
    if (std::exchange(beginsAnew, false)) parts.clear(), frameCount = 0;
    lastEnd = Clock::now();
    ++frameCount;
    for (Part& part : parts) part.frames.resize(frameCount);
}

void FrameTimes::EndNow(std::string_view name) {
    const auto now = Clock::now();
    auto part = std::find_if(parts.begin(), parts.end(), [&](const Part& known) { return known.name == name; });
    // A part first met in a later frame gets zeros for the earlier ones. A frame must have been
    // begun, or back() has no entry.
    if (part == parts.end()) part = parts.insert(part, {std::string(name), std::vector<float>(frameCount)});
    part->frames.back() += std::chrono::duration<float, std::milli>(now - lastEnd).count();
    lastEnd = now;
}

std::string FrameTimes::Report() const {
    Part whole{"whole frame", std::vector<float>(frameCount)};
    for (const Part& part : parts)
        for (std::size_t i = 0; i < frameCount; ++i) whole.frames[i] += part.frames[i];

    auto all = parts;
    all.push_back(std::move(whole));
    std::string report = "milliseconds              median      99 %     worst\n";
    for (Part& part : all) {
        if (part.frames.empty()) continue;
        std::sort(part.frames.begin(), part.frames.end());
        const std::size_t last = part.frames.size() - 1;
        char line[100];
        // With 200 frames last is 199, so the median is entry 99 and the 99 % value entry 197 of
        // the sorted times.
        std::snprintf(line, sizeof line, "%-22s %9.3f %9.3f %9.3f\n", part.name.c_str(), double(part.frames[last / 2]),
                      double(part.frames[last * 99 / 100]), double(part.frames[last]));
        report += line;
    }
    return report + "first frame after " + std::to_string(int(firstFrame * 1000)) + " ms\n";
}

}
