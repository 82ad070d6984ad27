// Starts the whole engine headless, with the project's own assets below those written by the test. Frames(count,
// seconds) steps it. Restart() starts a second engine after the first.
#pragma once

#include "EngineTest.h"
#include "engine/program/Areas.h"

namespace tests {

class WholeEngine : public EngineTest {
protected:
    WholeEngine() : EngineTest({"assets", "build/assets"}, &StartAreas) {}
};

}
