// What the graphics card holds of a texture. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Texture.h"

namespace engine {

struct Texture::Card {
    int width = 0, height = 0, samples = 1;
    bool isTarget = false, hasDepth = false;
    Pixels waiting;  // for the next use; without bytes: its content comes in parts
    OnCard texture, frame;

    void Use(int unit, const Texture& owner);  // as picture of a shader
    void DrawInto();                           // what is drawn next goes here
    void DrawOver();                           // the same for flat pictures, which lie on whole pixels

private:
    void Make(const Texture& owner);
    void MakeTarget();
    void MakeManySamples();
    void Resolve();
    void Bind(const OnCard& target) const;

    // What cameras draw into has several samples a pixel, for smooth edges; the texture gets their mean when it is used.
    OnCard many, manyColours, depth;
    bool hasNews = false;
};

}
