// Many small pictures that fly and fade: smoke, dust, blood, sparks. The materials "dust", "drop" and "spark" need no
// picture.
#pragma once

#include "engine/core/Curve.h"
#include "engine/draw/Renderer.h"

namespace engine {

class Particles : public FlatRenderer {
public:
    struct Range {  // [low, high], or a single number
        float low = 0, high = 0;
    };
    struct Burst {
        float time = 0;
        int count = 0;
        DESCRIBED(Burst)
    };
    enum class Shape { Point, Cone, Sphere, Box };  // a cone opens around the object's forward direction

    float duration = 1;  // of emitting
    bool isLooping = false, playsAtStart = true;
    bool isInWorld = true;  // particles stay behind when the object moves
    float rate = 10;        // a second
    std::vector<Burst> bursts;
    Range life{1, 1}, speed{1, 1}, size{0.1f, 0.1f}, turn{0, 360}, spin{0, 0};
    Shape shape = Shape::Cone;
    float angle = 25, radius = 0;
    Vec3 extent{1, 1, 1};               // of a box
    Vec3 pull;                          // metres a second squared, in the world's axes: [0, -9.8, 0] falls
    float drag = 0;                     // share of the speed that is lost a second
    Curve sizeOverLife, alphaOverLife;  // factors, by the part of its life that is over; none: 1
    Colour colour;
    std::optional<Colour> endColour;  // at the end of its life, when it changes
    Resource<Texture> picture;
    float stretch = 0;  // along the flight, seconds
    float timeScale = 1;
    int most = 500;
    // For code: its time, and its sizes, speeds, places and pull, against those above.
    float pace = 1, growth = 1;
    bool isHidden = false;  // they fly on; switched off and on again, they would begin anew

    // These three also reach the particle systems below its object.
    void Play();  // from the beginning; what still flies goes on
    void Stop();  // emits no more; what flies ends its life
    void Pause(bool isPaused = true);
    void Clear();
    void Simulate(float seconds);
    bool IsPlaying() const { return isEmitting || !flying.empty(); }
    bool IsPaused() const { return isPaused; }
    int Count() const { return int(flying.size()); }

    struct Particle {
        Vec3 at, velocity;  // in the world, or in the object's axes
        float age = 0, life = 1, size = 0.1f, turn = 0, spin = 0;
        Colour tint{};  // times the system's colour
        unsigned char kind = 0;
    };
    std::vector<Particle>& Flying() { return flying; }  // may be changed

    Box WorldBounds() const override;
    void Draw(DrawList& list) override;

protected:
    void Enabled() override;
    void LateFrame() override;
    std::string MaterialName(int /*part*/) const override { return picture ? "sprite" : "dust"; }

private:
    void Begin();
    void Emit(int count, float passed);
    float Pick(Range range);
    float Chance();
    template<class Work> void ForAllBelow(Work work);

    std::vector<Particle> flying;
    float time = 0, owed = 0;
    bool isEmitting = false, isPaused = false;
    bool isNew = false;  // plays at its start, and has no burst yet
    unsigned seed = 0;
    DESCRIBED(Particles)
};
ENUM_NAMES(Particles::Shape, Point, Cone, Sphere, Box)

void ReadValue(Particles::Range& field, const Value& value, Reader& reader);
void WriteValue(Value& value, Particles::Range field);

}
