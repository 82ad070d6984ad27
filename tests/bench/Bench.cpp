/*
 * Keeps the benchmarks in a linked list sorted by name, and main runs those whose name contains
 * the argument. Entries link themselves in during static initialisation, before main starts. While
 * they run, Report prints one tab-separated line per figure and clears a shared flag on a missed
 * limit; that flag decides the exit status.
 */
#include "bench/Bench.h"

#include <cstdio>
#include <cstring>

namespace bench {

namespace {

// Constant-initialised, so it is null before the constructor of an Entry in another file can run.
Entry* first = nullptr;
bool areAllWithin = true;

}

Entry::Entry(const char* name, void (*run)()) : name(name), run(run), next(nullptr) {
    Entry** last = &first;
    while (*last && std::strcmp((*last)->name, name) < 0) last = &(*last)->next;
    next = *last;
    *last = this;
}

void Report(const std::string& name, double figure, const std::string& unit, double limit,
            std::optional<double> yardstick) {
    const bool isMoreBetter = unit.find("/s") != std::string::npos;
    areAllWithin &= isMoreBetter ? figure >= limit : figure <= limit;
    std::printf("%s\t%.3g\t%s\t%.3g\t", name.c_str(), figure, unit.c_str(), limit);
    if (yardstick) std::printf("%.3g", *yardstick);
    std::printf("\n");
    std::fflush(stdout);
}

}

// bench [part of a name]: runs those benchmarks. Status 1 when a figure misses its limit.
int main(int argumentCount, char** arguments) {
    for (const bench::Entry* entry = bench::first; entry; entry = entry->next)
        if (argumentCount < 2 || std::strstr(entry->name, arguments[1])) entry->run();
    return bench::areAllWithin ? 0 : 1;
}
