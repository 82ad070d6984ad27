// What the graphics card holds of a texture. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Texture.h"

namespace engine {

struct Texture::Card {
    int width = 0, height = 0;
    bool isTarget = false, hasDepth = false;
    Pixels waiting;  // for the first use
    OnCard texture, frame, depth;

    void Use(int unit, const Texture& owner);  // as picture of a shader
    void DrawInto();                           // what is drawn next goes here

private:
    void Make(const Texture& owner);
    void MakeTarget();
};

}
