// The sign of an animal that hunts or of one that is hunted, and the colour of each.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/TypesOfEnemies.h"

namespace game {

struct EnemyTypeIcon {
    static void SetImage(engine::Image& icon, TypesOfEnemies type);
    static engine::Colour ColourOf(TypesOfEnemies type);
};

}
