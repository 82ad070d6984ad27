// The liar as a program, against whole games: liar <address> guest | master. Lies until it is stopped, five minutes at
// most.
#include "rooms/Liar.h"

#include "engine/core/Engine.h"

#include <chrono>
#include <cstring>
#include <thread>

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) return 2;
    engine::Engine engine;
    tests::Liar liar(std::strcmp(arguments[2], "master") == 0);
    liar.service.address = arguments[1];
    liar.service.Connect("0.0.2");
    constexpr double frame = 0.02;
    constexpr int second = 50, longest = 300 * second;
    for (int i = 0; i < longest; ++i) {
        if (i % second == 0) liar.LookForRoom();
        std::this_thread::sleep_for(std::chrono::duration<double>(frame));
        engine.Frame(frame);
        liar.service.Frame();
        if (liar.step == tests::Liar::StartGame) liar.Lie();
    }
}
