// What every shader knows: the camera, the light, the air. The same as the block in shaders/air.glsl. A global shader
// value of the same name takes the place of the scene's own. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"

namespace engine {

struct ShadowMap;

struct Surroundings {
    Matrix toShadow[2];
    Vec3 skyTop;
    float sunStrength;
    Vec3 horizon;
    float skyStrength;
    Vec3 sunColour;
    float sunGlow;
    Vec3 shade;
    float fogDensity;
    Vec3 groundDark;
    float exposure;
    Vec3 towardsSun;
    float fade;
    Vec3 eye;
    float seconds;
    Vec3 cameraRight;
    float clouds;
    Vec3 cameraUp;
    float aspect;
    Vec3 cameraAhead;
    int lampCount = 0;
    Vec4 shadowEdge[2];
    Vec4 lampPlace[4];  // w: reach in metres
    Vec4 lampColour[4];

    Surroundings(const Camera& camera, const ShadowMap* shadow);
    void Use() const;
};

Vec3 ToLight(Colour seen);  // from a colour of the screen to the amount of light

}
