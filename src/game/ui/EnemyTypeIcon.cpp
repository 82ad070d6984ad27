/*
 * Finds a type's sprite by its name and its colour by its number, so the palette must follow the
 * enum's numbering.
 */
#include "game/ui/EnemyTypeIcon.h"

#include "game/content/Catalogue.h"

namespace game {

void EnemyTypeIcon::SetImage(engine::Image& icon, TypesOfEnemies type) {
    icon.SetSprite(Catalogue<SpriteReferencerSO>("EnemyTypeIcons").GetSprite(NameOf(type)));
    icon.SetColour(ColourOf(type));
}

engine::Colour EnemyTypeIcon::ColourOf(TypesOfEnemies type) {
    return Catalogue<ColorMapSO>("EnemyTypeColors").GetColor(int(type));
}

}
