// Figures of the program's speed: ./check --bench. Nothing in the ordinary tests depends on time.
//
//     BENCH(TwentyAnimals) {
//         ...
//         Report("20 animals posed", MillisecondsOf([&] { Pose(); }), "ms", 2);
//     }
//
// A unit that contains "/s" marks a figure where more is better.
#pragma once

#include <algorithm>
#include <chrono>
#include <optional>
#include <string>
#include <vector>

namespace bench {

// One line: name, figure, unit, limit, and what a packaged library needed for the same, if there is one.
void Report(const std::string& name, double figure, const std::string& unit, double limit,
            std::optional<double> yardstick = {});

// The median of many rounds, in milliseconds.
template<class Work> double MillisecondsOf(Work work, int rounds = 101) {
    std::vector<double> times;
    for (int i = 0; i < rounds; ++i) {
        const auto start = std::chrono::steady_clock::now();
        work();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::nth_element(times.begin(), times.begin() + rounds / 2, times.end());
    return times[std::size_t(rounds / 2)];
}

struct Entry {
    Entry(const char* name, void (*run)());
    const char* name;
    void (*run)();
    Entry* next;
};

}

#define BENCH(name)                                                                                                    \
    static void Run##name();                                                                                           \
    static const ::bench::Entry entry##name(#name, &Run##name);                                                        \
    static void Run##name()
