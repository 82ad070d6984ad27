// How far the sun's light reaches: the depth of all that casts shadows into a camera's view. One half of the map is for
// what is near, with fine shadows, the other for the rest. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Card.h"

#include <array>
#include <vector>

namespace engine {

class Renderer;

struct ShadowMap {
    static int Width();                // of each half
    static constexpr float close = 4;  // metres: what lies nearer needs one half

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
    // A half without what moves. It is drawn anew only when the view leaves it, or when something in it has changed.
    struct Kept {
        Quat turn;
        Matrix toSun, toScreen;
        Box area;
        Half half;
        std::vector<Renderer*> still;
        Box covered;  // by what moves, on the map from -1 to 1
        bool isDrawn = false;
        const Camera* camera = nullptr;  // that it was last drawn for
        unsigned frame = 0;              // and when

        bool Holds(Quat newTurn, const Box& newArea) const;
        void LieOver(const Box& newArea);
    };
    struct Layer {
        OnCard depth, frame;
        void Make(int width, GLint comparison);
    };
    void ShowStanding() const;
    static bool HasStoodStill(Renderer& renderer, const Box& bounds);
    void DrawHalf(int number, const Camera& camera, const Sun& sun, float from, float to);

    struct {
        const Camera* camera = nullptr;
        const Sun* sun = nullptr;
        Vec3 eye;
        int mask = 0;
        unsigned frame = 0;
    } drawnFor;
    std::array<Kept, 2> keptHalves;
    int madeWidth = 0;
    Layer shown, standing;
};

}
