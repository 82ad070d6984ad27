// The picture of each frame: what all cameras see, then what is painted over it. In a window it is drawn each frame;
// without one only when somebody looks.
#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class Camera;
struct Material;

// What share of its pixels' rows and columns a picture keeps, by the time that frames take.
struct Pace {
    float kept = 1;
    void Follow(double taken, float least);  // taken: what the last frame took, in parts of the time that it has

private:
    double lately = 0.9;
};

class Screen {
public:
    // Somebody may look later: Camera::Render draws at once. Off in tests of game logic, which need no graphics card.
    bool isWatched = false;

    bool isPreparing = false;  // nobody sees what cameras draw now: it is for the card to know it

    // Below 1: cameras draw a picture that is so much smaller in width and height, with one sample a pixel and coarser
    // shadows. What is painted over it stays sharp.
    float detail = 1;

    // Where the processor draws such a smaller picture, it gives up some more pixels while frames are late, and takes
    // them back when there is time.
    void KeepPace(double frame);

    // For each pixel of what is drawn every frame: one where the processor draws, since more would take twice the time.
    int Samples() const;

    int drawCalls = 0, triangles = 0;  // of the last frame's cameras, shadows included
    int missingTriangles = 0;          // of these: what the card has yet to prepare

    // Whether all that was to be seen is shown. Where the processor draws, what it first has to prepare comes later.
    bool IsComplete() const;

    const Resource<Texture>& View();  // what cameras draw into
    void DrawInWindow();
    Pixels TakePicture();

private:
    void DrawCameras(bool mayHalve = false);
    void TurnTo(const Camera* camera);
    void ShowView();

    Resource<Texture> view, lastView, taken;
    const Camera* seenBy = nullptr;  // which one fills the view
    double turnedAt = 0;             // to it
    bool isLastShown = false;
    Pace pace;
    bool isViewSeen = false;   // a camera has drawn into it
    bool isHalfDrawn = false;  // its right half; until the left one is there, too, the last view is shown
};
extern template Screen& global<Screen>();

// Fills a target with what a material's shader makes of its values: blurred, mixed or tinted pictures. Like
// Camera::Render, it does nothing when nobody may look.
void FillPicture(const Resource<Texture>& target, const Material& material);

Pixels TakePicture();  // of the frame as it stands now

}
