// The service through which players meet. This stand-in answers, but nobody else is there.
#pragma once

#include "online/Attempt.h"

namespace online {

struct Realtime {
    Attempt connect;
};

}
