// The objects of a level, which every start and restart brings back to their first state without loading the
// scene again. They register while they are enabled.
#pragma once

#include "engine/core/Ref.h"

namespace game {

using namespace engine;

class IReset {
public:
    virtual ~IReset() = default;
    virtual void ResetToDefault() = 0;
};

struct ResetHandler {
    static void Register(IReset& item);
    static void Unregister(IReset& item);

    // The timelines first, then each item once, in the order registered; also those that register meanwhile.
    static void ResetAll();
};

}
