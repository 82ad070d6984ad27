// Objects that register themselves to be told something, in the order in which they came.
#pragma once

#include "engine/core/Event.h"

namespace game {

using namespace engine;

template<class T> class RefList {
public:
    void Add(T& item) { entries.push_back({++last, item}); }
    void Remove(T& item) {  // once, if it was added more than once
        const auto found = std::ranges::find(entries, Ref<T>(item), &Entry::item);
        if (found != entries.end()) entries.erase(found);
    }

    Ref<T> Newest() {
        while (!entries.empty() && !entries.back().item) entries.pop_back();
        return entries.empty() ? nullptr : entries.back().item;
    }

    // The work may add, remove and destroy items, and go through the list itself: who has gone is left out, who has
    // come gets its turn. A throw ends the work on its item only.
    template<class Work> void ForEach(const char* where, Work work) {
        for (unsigned done = 0;;) {
            const auto next = std::ranges::upper_bound(entries, done, {}, &Entry::number);
            if (next == entries.end()) return;
            done = next->number;
            const Ref<T> item = next->item;
            if (!item) {
                entries.erase(next);
                continue;
            }
            try {
                work(*item);
            } catch (...) {
                ReportFault(dynamic_cast<const Target&>(*item).GetKeeper(), where);
            }
        }
    }

private:
    struct Entry {
        unsigned number;  // rises along the list
        Ref<T> item;
    };
    std::vector<Entry> entries;
    unsigned last = 0;
};

}
