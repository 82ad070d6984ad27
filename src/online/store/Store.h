// The platform's store. This stand-in opens, but takes no money.
#pragma once

#include "online/Attempt.h"

namespace online {

struct Store {
    Attempt open;
};

}
