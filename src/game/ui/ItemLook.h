// How an item looks wherever it is shown.
#pragma once

#include "engine/canvas/Graphics.h"

namespace game {

engine::Resource<engine::Sprite> ItemIcon(int itemID);     // beside an amount
engine::Resource<engine::Sprite> ItemPicture(int itemID);  // on a card
engine::Colour ItemColour(int itemID);

}
