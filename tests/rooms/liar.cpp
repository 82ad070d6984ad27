// The liar as a program, against whole games: liar <address> <guests>, as the master of so many, or as a guest with 0.
// Lies until it is stopped, five minutes at most.
#include "rooms/Liar.h"

#include "engine/core/Engine.h"
#include "game/pvp/ArenaVersion.h"

#include <chrono>
#include <cstdlib>
#include <thread>

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) return 2;
    engine::Engine engine;
    const int guests = std::atoi(arguments[2]);
    tests::Liar liar(guests > 0);
    liar.guests = guests;
    liar.service.address = arguments[1];
    liar.service.Connect(game::ArenaVersion());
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
