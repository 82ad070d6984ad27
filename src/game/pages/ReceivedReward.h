// Shows what the player has just received, in its light. It goes by itself after a moment, or by any press.
#pragma once

#include "game/content/RewardedItem.h"

namespace game {

void ShowReceived(const StringData& title, const RewardedItem& reward, Callback<> onClose = {});

}
