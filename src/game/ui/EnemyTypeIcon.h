// Whether an animal hunts or is hunted: a sign, and the colour of both.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/TypesOfEnemies.h"

namespace game {

struct EnemyTypeIcon {
    static void SetImage(engine::Image& icon, TypesOfEnemies type);
    static engine::Colour ColourOf(TypesOfEnemies type);
};

}
