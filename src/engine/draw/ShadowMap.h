// How far the sun's light reaches: the depth of all that casts shadows into a camera's view. One half of the map is for
// what is near, with fine shadows, the other for the rest. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Card.h"
#include "engine/draw/DrawList.h"

#include <array>
#include <limits>
#include <vector>

namespace engine {

class Renderer;

struct ShadowMap {
    static int Width();                // of each half
    static constexpr float close = 4;  // metres: what lies nearer needs one half

    struct Half {
        Matrix toMap;  // from the world to 0..1
        // xy: softness of a shadow's edge, in parts of the half. z: metres that a surface looks up along its normal,
        // so that it does not shade itself. w: of the near half, what a pixel takes of its neighbour's light.
        Vec4 edge;
    };
    std::array<Half, 2> halves;

    // `farthest`: metres from the camera to the farthest thing that it sees.
    void Draw(const Camera& camera, const Sun& sun, float farthest);
    // It was drawn for another camera at the same place, a frame ago or in this one: good enough for a small picture.
    // For one that nobody sees, any will do.
    bool Serves(const Camera& camera, const Sun& sun) const;
    bool WasDrawnFor(const Camera& camera) const;  // in this frame or the one before
    const Camera* readyFor = nullptr;              // it was drawn beforehand
    void Use();                                    // for all that is drawn from here on
    static void ShowUsed(int unit);                // as picture of a shader

private:
    struct Layer {
        OnCard depth, frame;
        void Make(int width, int height, GLint comparison);
    };
    struct Caster {
        Renderer* renderer;
        unsigned appeared;  // another may come to lie at its address
        auto operator<=>(const Caster&) const = default;
    };
    // A half without what moves. It is drawn anew when the view leaves it or when something in it has moved. It may be
    // wider than the view needs, so that a camera far away finds its shadows ready.
    struct Kept : Layer {
        Vec3 light, up;  // how the sun looks at it
        Matrix toSun, toScreen;
        Box area;
        int width = 0;              // in pixels
        std::vector<Caster> still;  // in order
        bool isDrawn = false;

        // What the view needs of it.
        int left = 0, below = 0;  // where that begins
        Box shownArea;
        Matrix toShown;
        Half half;
        Vec3 eye;
        float reach = 0;  // metres around the eye

        void Begin(Vec3 newLight, Vec3 newUp);
        void LieOver(const Box& needed, int newWidth);
        void Show(int newLeft, int newBelow);
        bool MoveTo(Vec3 newEye, float newReach);  // false: it ends before
        bool Holds(const Box& newArea) const;
        bool HoldsMost(const Box& newArea) const;
    };
    struct Part {  // of the camera's view, that a half is for
        bool isFar = false;
        float from, to;        // metres from the camera
        bool isAhead;          // only what it sees, the finer for it; else all around it, and it may turn
        bool canWait = false;  // a coarser one will do for this frame

        bool ShowsWind() const;  // the shadows of leaves sway with them
    };
    struct Casters {
        std::vector<Caster> still;  // in order
        std::vector<Renderer*> moving;
        float farthestMove = 0;  // metres, of one that stands in the map, since the frame before
    };
    static constexpr int all = std::numeric_limits<int>::max();
    static Casters FindCasters(const Kept& kept, const Camera& camera, Part part);
    static void DrawStill(Kept& kept, const std::vector<Caster>& still, Part part, int most);
    Kept& FindKept(const Camera& camera, const Sun& sun, Part part);
    bool MayWait(float farthestMove, const Kept& kept, Part part) const;
    bool DrawHalf(const Camera& camera, const Sun& sun, Part part);
    void Show(int unit);
    static void ShowKept(const Kept& kept, const DrawList::Squares& where, int left);
    static bool Moves(Renderer& renderer, const Box& bounds);

    struct {
        const Camera* camera = nullptr;
        const Sun* sun = nullptr;
        Vec3 eye;
        int mask = 0;
        unsigned frame = 0;
        float fieldOfView = 0;
        int zooming = 0;  // for so many frames more
    } drawnFor;
    struct {  // a rifle moves with the eye, and so do its shadows: where the processor draws, they last two frames
        Matrix eye, toMap;
        bool isLate = false;
    } atHand;
    std::array<Kept, 2> allAround, ahead;  // for each half
    Kept nextAhead;                        // takes the far one's place once it is complete
    struct {
        const Camera* camera = nullptr;
        const Kept* kept = nullptr;
        unsigned frame = 0;
    } shownFar;
    struct Moving {  // shadows of what moves; only there the standing ones must be shown anew
        const Kept* over = nullptr;
        DrawList::Squares covered;
        bool isLate = false;  // by a frame
    };
    std::array<Moving, 2> shownMoving;  // for each half
    int madeWidth = 0;
    Layer shown;
};

}
