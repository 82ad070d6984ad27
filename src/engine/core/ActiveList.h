// The components of one kind that are on, in the order in which they came. For the engine's areas: each keeps its
// list in a global and tells it in the component's TreeChanged.
//
// T has a field `unsigned listPlace = 0`.
#pragma once

#include "engine/core/Object.h"

#include <algorithm>

namespace engine {

template<class T> class ActiveList {
public:
    bool Note(T& component) {  // true when it is on
        if (component.listPlace == 0) component.listPlace = ++last;
        const auto place = std::lower_bound(all.begin(), all.end(), component.listPlace,
                                            [](const T* other, unsigned mine) { return other->listPlace < mine; });
        const bool isListed = place != all.end() && *place == &component;
        const bool isOn = IsOn(component);
        if (isOn && !isListed) all.insert(place, &component);
        if (!isOn && isListed) all.erase(place);
        return isOn;
    }

    // The work may switch, make and destroy components: it is done for those of now that are still on then.
    template<class Work> void ForEach(Work work) const {
        for (T* component : std::vector<T*>(all))
            if (IsOn(*component)) work(*component);
    }
    const std::vector<T*>& All() const { return all; }

private:
    static bool IsOn(const T& component) {
        return component.IsAlive() && component.IsEnabled() && component.Owner().IsActiveInScene();
    }

    std::vector<T*> all;
    unsigned last = 0;
};

}
