// Tells a service a level's result until it has heard of it. After each failure the player may try again, or leave; who
// can't be logged in can only leave.
//
//     co_await TellResult([] { return RankedScores::Send(board); }, &ForceMenu);
#pragma once

#include "engine/core/Sequence.h"
#include "game/backend/ErrorType.h"

#include <functional>

namespace game {

using namespace engine;

// `explain` shows a popup of its own for what needs one, and says so.
Sequence TellResult(std::function<Answer<Outcome>()> tell, Callback<> leave,
                    std::function<bool(const Outcome&)> explain = {});

}
