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

private:
    void Make(const Texture& owner);
    void MakeTarget();
    void MakeManySamples();
    void AddBuffer(OnCard& buffer, GLenum format, GLenum place);
    void Resolve();

    // With several samples a pixel, for smooth edges, the texture gets their mean when it is used.
    OnCard many, manyColours, depth;
    bool hasNews = false;
};

// It stays as long as the size is the same.
const Resource<Texture>& FitTarget(Resource<Texture>& target, int width, int height, bool hasDepth, int samples = 1);

}
