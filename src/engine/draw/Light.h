// The light and the air of a scene. Colours are those of the screen, as in a picture.
#pragma once

#include "engine/draw/Material.h"

namespace engine {

class Sun : public Component {  // shines along its object's forward direction; the first one that is on counts
public:
    Colour colour{1, 0.925f, 0.8f, 1};
    float strength = 2.7f;
    bool castsShadows = true;
    float shadowReach = 250;  // metres from a camera

protected:
    void TreeChanged() override;

private:
    bool isListed = false;
    DESCRIBED(Sun)
};

class Lamp : public Component {  // lights what is near; the four nearest to a camera count
public:
    Colour colour{1, 0.7f, 0.4f, 1};
    float strength = 4;
    float reach = 8;  // metres

protected:
    void TreeChanged() override;

private:
    bool isListed = false;
    DESCRIBED(Lamp)
};

// One a scene; the first one that is on counts. Without any, the light of a clear day.
class Air : public Component {
public:
    Colour skyTop{0.184f, 0.455f, 0.722f, 1}, horizon{0.737f, 0.847f, 0.863f, 1};
    Colour shade{0.525f, 0.682f, 0.871f, 1};       // light from above where no sun comes: never grey
    Colour groundDark{0.435f, 0.541f, 0.345f, 1};  // light that comes back from the ground
    float skyStrength = 1, sunGlow = 0.5f;
    bool hasClouds = true, hasFog = true;
    float fogDensity = 0.0009f;        // a clear valley; 0.007: a forest at dusk
    float exposure = 1, fade = 0.12f;  // towards grey
    std::vector<Resource<Texture>> lightMaps;

protected:
    void TreeChanged() override;

private:
    bool isListed = false;
    DESCRIBED(Air)
};

}
