// Flat coloured triangles with a picture on them: menus, sprites, lines, 3D texts and particles are drawn with these.
// A mesh stays on the graphics card until it changes.
#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Material.h"

#include <array>
#include <optional>

namespace engine {

class Camera;

struct PaintPoint {
    Vec3 at;
    Vec2 place;                                               // on the picture, from its lower left corner
    std::array<unsigned char, 4> colour{255, 255, 255, 255};  // times the picture's
    std::array<unsigned char, 4> effect{};                    // x: greyness; others for shaders of the game
};

std::array<unsigned char, 4> ToBytes(Colour colour);

struct PaintMesh {
    std::vector<PaintPoint> points;
    std::vector<unsigned> corners;  // three a triangle, seen from both sides

    void Clear();
    void AddQuad(const std::array<PaintPoint, 4>& around);
    void Changed() { isChanged = true; }  // call it after changing the lists

    struct Card;
    mutable std::shared_ptr<Card> card;
    mutable bool isChanged = true;
};

// One range of a mesh.
struct Paint {
    struct Clip {  // pixels from the lower left corner of what is drawn into
        int x = 0, y = 0, width = 0, height = 0;
    };
    Matrix toScreen;                     // from the mesh to -1..1 over the whole picture
    const Texture* picture = nullptr;    // white when left out
    const Material* material = nullptr;  // the shader "paint" when left out
    const ShaderValues* values = nullptr;
    std::optional<Clip> clip = {};
    bool isHiddenBySolids = false;          // stands in the world
    int firstCorner = 0, cornerCount = -1;  // -1: to the end

    void Draw(const PaintMesh& mesh) const;
};

Matrix PixelsToScreen(Vec2 size);  // x right, y up, from the lower left corner of a picture of this size

// Who paints beyond the renderers of the scene.
struct Painters {
    Event<const Camera&> inCamera;  // after the camera's surfaces, before its passes
    Event<> onScreen;               // over the pictures of all cameras, into the screen's picture
};

}
