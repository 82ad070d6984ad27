#include "game/player/Delivery.h"

#include "game/backend/PlayFabConnection.h"
#include "game/foundation/GlobalHelper.h"

namespace game {

int Delivery::SecondsLeft() const { return GlobalHelper::GetSecondsUntil(date); }
Date Delivery::DateIn(double seconds) { return PlayFabConnection::ServerTime() + seconds; }

}
