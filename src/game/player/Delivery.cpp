/*
 * Sets and measures the date of a delivery by the server clock.
 */
#include "game/player/Delivery.h"

#include "game/backend/ServerTime.h"

namespace game {

int Delivery::SecondsLeft() const { return GetSecondsUntil(date); }
Date Delivery::DateIn(double seconds) { return ServerTime() + seconds; }

}
