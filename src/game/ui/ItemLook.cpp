/*
 * Finds sprites in named catalogues by the item's number written as text, and its colour in
 * another by the number itself.
 */
#include "game/ui/ItemLook.h"

#include "game/content/Catalogue.h"

namespace game {

engine::Resource<engine::Sprite> ItemIcon(int itemID) {
    return Catalogue<SpriteReferencerSO>("ItemIcons").GetSprite(std::to_string(itemID));
}
engine::Resource<engine::Sprite> ItemPicture(int itemID) {
    return Catalogue<SpriteReferencerSO>("ItemPictures").GetSprite(std::to_string(itemID));
}
engine::Colour ItemColour(int itemID) { return Catalogue<ItemColorsSO>("ItemColors").GetColor(itemID); }

}
