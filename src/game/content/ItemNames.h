#pragma once

#include "game/content/StringData.h"

namespace game {

StringData GetItemNameData(int itemId, int amount = 0);     // the kind's name when no amount is given
StringData GetNameData(const std::string& id, int amount);  // the text "…_many" names more than one

}
