// For who tries many things in one run: faults go to him, as often as they happen, and not to the log's list.
//
//     global<FaultTaker>().take = {this, &Tester::HandleLog};
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"

#include <string>

namespace engine {

struct FaultTaker {
    Callback<std::string> take;
};

}
