// Pictures by name, or by their place from 0. Each is read when it is asked for.
#pragma once

#include "engine/canvas/Graphics.h"

namespace game {

using namespace engine;

struct SpriteReferencerSO {
    Dictionary<std::string, std::string> sprites;
    std::string defaultSprite;  // stands for what is missing

    Resource<Sprite> GetSprite(int index) const;
    Resource<Sprite> GetSprite(const std::string& name) const;
    DESCRIBED(SpriteReferencerSO)
};

}
