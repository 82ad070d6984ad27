// How far the sun's light reaches: the depth of all that casts shadows into a camera's view. One half of the map is for
// what is near, with fine shadows, the other for the rest. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Card.h"

#include <array>

namespace engine {

struct ShadowMap {
    static int Width();                // of each half
    static constexpr float close = 4;    // metres: what lies nearer needs one half

    struct Half {
        Matrix toMap;  // from the world to 0..1
        // xy: softness of a shadow's edge, in parts of the half. z: metres that a surface looks up along its normal,
        // so that it does not shade itself.
        Vec4 edge;
    };
    std::array<Half, 2> halves;

    // `farthest`: metres from the camera to the farthest thing that it sees.
    void Draw(const Camera& camera, const Sun& sun, float farthest);
    // It was drawn for another camera at the same place, a frame ago or in this one: good enough for a small picture.
    bool Serves(const Camera& camera, const Sun& sun) const;
    void Show(int unit);  // as picture of a shader

private:
    void DrawHalf(int number, const Camera& camera, const Sun& sun, float from, float to);
    bool IsFarHalfKept(const Camera& camera, Quat turn, const Box& area);

    struct {
        const Camera* camera = nullptr;
        const Sun* sun = nullptr;
        Vec3 eye;
        int mask = 0;
        unsigned frame = 0;
    } drawnFor;
    struct {
        const Camera* camera = nullptr;
        Quat turn;
        Box area;  // that it holds
        Half half;
        bool isNew = false;
    } farHalf;
    int madeWidth = 0;
    OnCard depth, frame;
};

}
