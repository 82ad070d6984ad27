/*
 * Moves, emits and draws small flying pictures. LateFrame starts a new system's first bursts, then
 * hands the frame time to Simulate, which moves what flies, drops what has outlived its life and
 * asks Emit for more; Draw turns what is left into quads facing the camera. Places and velocities
 * are in the world's axes or the object's, as isInWorld says, so Simulate, WorldBounds and Draw
 * make the same choice as Emit.
 */
#include "engine/draw/Particles.h"

#include "engine/core/Describe.h"
#include "engine/draw/DrawList.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float radians = std::numbers::pi_v<float> / 180;
constexpr float longestStep = 0.05f;  // so that slow frames don't change the flight

float FactorAt(const Curve& curve, float t) { return curve.keys.empty() ? 1 : curve.At(t); }

}

// A single number fills both ends: 3 is read as 3 to 3, a range without spread.
void ReadValue(Particles::Range& field, const Value& value, Reader& reader) {
    Vec2 both;
    if (value.kind == Value::List) ReadValue(both, value, reader);
    else ReadValue(both.x, value, reader), both.y = both.x;
    field = {both.x, both.y};
}
void WriteValue(Value& value, Particles::Range field) { WriteValue(value, Vec2{field.low, field.high}); }

DESCRIBE(Particles::Burst) { FIELDS(time, count); }

DESCRIBE(Particles, Renderer) {
    FIELDS(duration, isLooping, playsAtStart, isInWorld, rate, bursts, life, speed, size, turn, spin, shape, angle);
    FIELDS(radius, extent, pull, drag, sizeOverLife, alphaOverLife, colour, endColour, picture, stretch, timeScale,
           most);
    OPERATIONS(Play, Stop, Clear);
}

// Chance of its own: what is seen must not change how the game's chances fall.
float Particles::Chance() {
    // The product wraps around at 32 bits, as unsigned numbers do. The upper 24 bits fit a float
    // exactly, so the result can be 0 but stays below 1.
    seed = seed * 1664525u + 1013904223u;
    return float(seed >> 8) / float(1u << 24);
}
float Particles::Pick(Range range) { return FreeBlend(range.low, range.high, Chance()); }

template<class Work> void Particles::ForAllBelow(Work work) {
    work(*this);
    for (const Ref<Particles>& other : Owner().GetAllBelow<Particles>())
        if (&*other != this) work(*other);
}

void Particles::Enabled() {  // those beside and below it begin by themselves
    Clear();
    time = owed = 0;
    isPaused = false;
    isEmitting = isNew = playsAtStart;  // its first burst waits for LateFrame
}

void Particles::Play() {
    ForAllBelow([](Particles& particles) {
        particles.owed = 0;
        particles.isEmitting = true;
        // With isNew cleared, LateFrame won't call Begin a second time and repeat the bursts.
        particles.isPaused = particles.isNew = false;
        particles.Begin();
    });
}

void Particles::Stop() {
    ForAllBelow([](Particles& particles) { particles.isEmitting = false; });
}

void Particles::Pause(bool pauses) {
    ForAllBelow([pauses](Particles& particles) { particles.isPaused = pauses; });
}

void Particles::Clear() { flying.clear(); }

void Particles::LateFrame() {
    if (std::exchange(isNew, false) && isEmitting) Begin();  // whoever made it has put it in its place by now
    if (!isPaused && IsPlaying()) Simulate(FrameTime() * timeScale * pace);
}

void Particles::Simulate(float seconds) {
    // A frame of 0.12 seconds becomes steps of 0.05, 0.05 and about 0.02.
    for (; seconds > longestStep; seconds -= longestStep) Simulate(longestStep);
    // The power makes drag independent of the step: a drag of 0.5 leaves half the speed after a
    // second, whether that is one step or twenty.
    const float kept = std::pow(1 - Clamp(drag, 0, 0.999f), seconds);
    // Without isInWorld the velocities are in the object's axes, so the world's pull is turned
    // back into them.
    const Vec3 force = (isInWorld ? pull : Owner().Rotation().Inverse() * pull) * growth;
    for (Particle& particle : flying) {
        particle.age += seconds;
        particle.velocity = particle.velocity * kept + force * seconds;
        particle.at += particle.velocity * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!isEmitting) return;

    const float before = time;
    time += seconds;
    // Without looping, only the part of the step before the end counts: at 0.98 of a duration of
    // 1, a step of 0.05 owes for 0.02 seconds.
    owed += rate * (isLooping ? seconds : std::min(seconds, std::max(duration - before, 0.0f)));
    const int due = int(owed + 0.001f);  // sums of short times fall a little short
    // The fraction stays for later steps: a rate of 10 owes 0.5 after 0.05 seconds and emits one
    // after the next such step.
    owed -= float(due);
    Emit(due, seconds);
    // The start of the step is excluded and its end included, so a burst on the border of two
    // steps comes once; those at 0 are left to Begin.
    for (const Burst& burst : bursts)
        if (before < burst.time && burst.time <= time) Emit(burst.count, 0);
    if (time < duration) return;
    if (isLooping) Begin();
    else isEmitting = false;
}

void Particles::Begin() {
    time = 0;
    for (const Burst& burst : bursts)
        if (burst.time <= 0) Emit(burst.count, 0);
}

// Those that were due within the time passed have flown a part of it.
void Particles::Emit(int count, float passed) {
    const Object& object = Owner();
    count = std::min(count, most - int(flying.size()));
    for (int i = 0; i < count; ++i) {
        // An even height with an even angle spreads directions evenly over the sphere; the cube
        // root does the same for distances within its volume, which would otherwise crowd at the
        // centre.
        const float around = Chance() * 360 * radians, height = Chance() * 2 - 1, out = std::cbrt(Chance());
        const float flat = std::sqrt(1 - height * height);
        const Vec3 anywhere{flat * std::cos(around), flat * std::sin(around), height};  // of length 1
        Vec3 start, way = anywhere;
        if (shape == Shape::Cone) {
            // The root spreads the starts evenly over the disc. Tilt and distance share it, so
            // those at the rim lean outwards most: a chance of 0.25 gives half the angle and half
            // the radius.
            const float opening = std::sqrt(Chance()), tilt = angle * radians * opening;
            way = {std::sin(tilt) * std::cos(around), std::sin(tilt) * std::sin(around), std::cos(tilt)};
            start = Vec3{std::cos(around), std::sin(around), 0} * (radius * opening);
        } else if (shape == Shape::Sphere) {
            start = anywhere * (radius * out);
        } else if (shape == Shape::Box) {
            way = {0, 0, 1};
            start = Vec3{Chance() - 0.5f, Chance() - 0.5f, Chance() - 0.5f} * extent;
        }
        start = start * growth;
        // Life is kept above 0, since Draw divides by it.
        Particle particle{.at = start,
                          .velocity = way * (Pick(speed) * growth),
                          .age = passed * Chance(),
                          .life = std::max(Pick(life), 0.001f),
                          .size = Pick(size) * growth,
                          .turn = Pick(turn),
                          .spin = Pick(spin),
                          .kind = static_cast<unsigned char>(Chance() * 255)};
        if (isInWorld) {
            particle.at = object.ToWorld(start);
            particle.velocity = object.Rotation() * particle.velocity;
        }
        particle.at += particle.velocity * particle.age;
        flying.push_back(particle);
    }
}

Box Particles::WorldBounds() const {
    const Matrix placement = isInWorld ? Matrix() : Owner().Placement();
    const Vec3 here = Owner().Position();
    // With nothing flying, this point at the object is the answer; the first particle replaces it,
    // so an object that has moved far away doesn't stretch the box.
    Box bounds{here, here};
    for (std::size_t i = 0; i < flying.size(); ++i) {
        const Particle& particle = flying[i];
        const float reach = particle.size * 2 + Length(particle.velocity) * stretch;
        const Vec3 at = placement.Point(particle.at), half{reach, reach, reach};
        if (i == 0) bounds = {at, at};
        bounds.Include(at - half);
        bounds.Include(at + half);
    }
    return bounds;
}

void Particles::Draw(DrawList& list) {
    if (isHidden) return;
    flat.Clear();
    const Matrix placement = isInWorld ? Matrix() : Owner().Placement();
    const Vec3 right = list.view.right, up = list.view.up;
    std::vector<std::pair<float, const Particle*>> farFirst;
    // The depth is negated so that sorting puts the farthest first: depth 9 gives -9, which comes
    // before -2 for depth 2. The pointers hold because flying isn't changed here.
    for (const Particle& particle : flying)
        farFirst.emplace_back(-Dot(placement.Point(particle.at) - list.view.eye, list.view.ahead), &particle);
    std::sort(farFirst.begin(), farFirst.end());
    for (const auto& [order, particle] : farFirst) {
        const float t = particle->age / particle->life;
        const float half = particle->size * FactorAt(sizeOverLife, t) / 2;
        const Vec3 middle = placement.Point(particle->at), flight = placement.Direction(particle->velocity) * stretch;
        const float cosine = std::cos(particle->turn * radians), sine = std::sin(particle->turn * radians);
        Vec3 across = (right * cosine + up * sine) * half, along = (up * cosine - right * sine) * half;
        // The quad lies along the flight, with its width at right angles to both the flight and
        // the line of sight, so the particle's turn no longer counts.
        if (stretch > 0 && Length(flight) > 0) {
            along = Normalized(flight) * (half + Length(flight) / 2);
            across = Normalized(Cross(flight, middle - list.view.eye)) * half;
        }
        Colour seen = Blend(colour, endColour.value_or(colour), t);
        const Colour& tint = particle->tint;
        seen = {seen.r * tint.r, seen.g * tint.g, seen.b * tint.b, seen.a * tint.a * FactorAt(alphaOverLife, t)};
        const auto point = [&](float x, float y) {
            return PaintPoint{
                middle + across * x + along * y, {(x + 1) / 2, (y + 1) / 2}, ToBytes(seen), {0, particle->kind, 0, 0}};
        };
        flat.AddQuad({point(-1, -1), point(1, -1), point(1, 1), point(-1, 1)});
    }
    Show(list, picture.Pointer().get());
}

}
