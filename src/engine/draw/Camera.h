// What sees the scene.
#pragma once

#include "engine/draw/Light.h"

namespace engine {

struct Ray {
    Vec3 origin, direction;  // of length 1
    Vec3 At(float distance) const { return origin + direction * distance; }
};

// Points on the screen are pixels from its lower left corner.
class Camera : public Component {
public:
    enum class Clear { Sky, Colour, DepthOnly, Nothing };

    int order = 0;           // lower ones draw first
    int mask = -1;           // a bit for each layer
    float fieldOfView = 60;  // degrees, up and down
    float nearPlane = 0.1f, farPlane = 3000;
    float flatHeight = 0;     // above 0: no perspective, so many metres high
    bool hasShadows = true;   // the processor waits for their map: without them a small picture takes half as long
    bool isBackdrop = false;  // of a page: where the processor draws, a frame draws one half of its picture
    Clear clear = Clear::Sky;
    Colour colour{0, 0, 0, 1}, edgeColour{0, 0, 0, 0};  // to the corners, when its alpha is above 0
    Resource<Texture> target;                           // the screen when left out
    std::vector<Resource<Material>> passes;             // over the whole picture, after all else
    std::string replacement;                            // a shader that all is drawn with, when not empty

    // Once, now, also when it is switched off; nothing when nobody may look (see Screen). Who does so again until
    // Screen::IsComplete() lets it leave out what would take long.
    void Render(bool comesAgain = false);
    Vec2 Size() const;  // of its picture, in pixels
    Matrix View() const;
    Matrix Projection() const;
    Vec3 ToScreen(Vec3 point) const;  // z: metres in front of the camera, below 0 behind it
    Vec3 ToWorld(Vec3 screen) const;
    Ray ToRay(Vec2 screen) const;
    bool Sees(const Box& box) const;

    static Ref<Camera> Main();  // on the object "MainCamera", else the first that draws on the screen

    // For the engine.
    float Upwards() const;  // half the height of what it sees a metre before it
    void TellRendered() const;

protected:
    void TreeChanged() override;

private:
    bool isListed = false;
    DESCRIBED(Camera)
};
ENUM_NAMES(Camera::Clear, Sky, Colour, DepthOnly, Nothing)

}
