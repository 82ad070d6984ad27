// Many small pictures that fly and fade: smoke, dust, blood, sparks.
#pragma once

#include "engine/core/Curve.h"
#include "engine/draw/Renderer.h"

namespace engine {

class Particles : public Renderer {
public:
    struct Range {
        float low = 0, high = 0;
        DESCRIBED(Range)
    };
    struct Burst {
        float time = 0;
        int count = 0;
        DESCRIBED(Burst)
    };
    enum class Shape { Point, Cone, Sphere, Box };

    float duration = 1;
    bool isLooping = false, playsAtStart = true, isInWorld = true;
    float rate = 10;  // a second
    std::vector<Burst> bursts;
    Range life{1, 1}, speed{1, 1}, size{0.1f, 0.1f}, turn{0, 360}, spin{0, 0};
    Shape shape = Shape::Cone;
    float angle = 25, radius = 0;
    Vec3 extent{1, 1, 1}, pull;  // metres a second squared
    float drag = 0;
    Curve sizeOverLife, alphaOverLife;  // factors; none: 1
    Colour colour, endColour;
    Resource<Texture> picture;
    float stretch = 0;  // along the flight, seconds
    float timeScale = 1;
    int most = 500;

    void Play();  // with the particle systems below it
    void Stop();  // emits no more; what flies ends its life
    void Pause();
    void Clear();
    void Simulate(float seconds);
    bool IsPlaying() const;  // while any particle lives
    int Count() const;
    Box WorldBounds() const override;
    DESCRIBED(Particles)
};

}
