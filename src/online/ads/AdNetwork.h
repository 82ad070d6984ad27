// The network that sends advertisements. This stand-in starts, but never has one to show.
#pragma once

#include "online/Attempt.h"

namespace online {

struct AdNetwork {
    Attempt start;
};

}
