// What sees the scene, and what lights it.
#pragma once

#include "engine/draw/Material.h"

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
    float nearPlane = 0.1f, farPlane = 1000;
    float flatHeight = 0;  // above 0: no perspective, so many metres high
    Clear clear = Clear::Sky;
    Colour colour{0, 0, 0, 1};
    Resource<Texture> target;                // the screen when left out
    std::vector<Resource<Material>> passes;  // over the whole picture, after all else
    std::string replacement;                 // a shader that all is drawn with, when not empty

    void Render();      // once, now, also when it is switched off
    Vec2 Size() const;  // of its picture, in pixels
    Matrix View() const;
    Matrix Projection() const;
    Vec3 ToScreen(Vec3 point) const;  // z: metres in front of the camera, below 0 behind it
    Vec3 ToWorld(Vec3 screen) const;
    engine::Ray ToRay(Vec2 screen) const;
    bool Sees(const Box& box) const;

    static Ref<Camera> Main();  // the first active one on an object with the name or tag "MainCamera"
    DESCRIBED(Camera)
};

class Sun : public Component {  // shines along its object's forward direction; one at a time
public:
    Colour colour;
    float strength = 1;
    bool castsShadows = true;
    float shadowRadius = 60;  // metres around the main camera's view
    DESCRIBED(Sun)
};

// Light and air of a scene: the values that materials share.
class Air : public Component {
public:
    Colour skyTop, horizon, shade, groundDark;
    float skyStrength = 1, sunGlow = 1;
    bool hasFog = true;
    float fogDensity = 0.0009f;
    float exposure = 1;
    std::vector<Resource<Texture>> lightMaps;
    DESCRIBED(Air)
};

}
