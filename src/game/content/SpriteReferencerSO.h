// Catalogues of pictures, as files in assets/data: found by name, or by their place from 0.
#pragma once

#include "engine/canvas/Graphics.h"

namespace game {

using namespace engine;

struct SpriteReferencerSO {
    Dictionary<std::string, Resource<Sprite>> sprites;
    Resource<Sprite> defaultSprite;  // stands for what is missing; a catalogue of flags has one

    Resource<Sprite> GetSprite(int index) const;
    Resource<Sprite> GetSprite(const std::string& name) const;
    DESCRIBED(SpriteReferencerSO)
};

struct TextureReferencerSO {
    Dictionary<std::string, Resource<Texture>> textures;

    Resource<Texture> GetTexture(int index) const;
    Resource<Texture> GetTexture(const std::string& name) const;
    DESCRIBED(TextureReferencerSO)
};

}
