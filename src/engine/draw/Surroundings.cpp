/*
 * Gathers what shaders need to know about a view into one block of values and uploads it as the
 * uniform buffer at binding 0. The constructor reads the first listed air and sun, the camera's
 * placement and the nearest lamps, then lets global shader values of the same name overwrite its
 * own, so that step has to come after the fields are filled. It also sets switches among the
 * global shader values. Use copies the struct byte for byte, so the order of its fields must match
 * the shaders' block.
 */
#include "engine/draw/Surroundings.h"

#include "engine/draw/Card.h"
#include "engine/draw/Drawn.h"
#include "engine/draw/ShadowMap.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <iterator>

namespace engine {

// Negative parts become 0 first, since pow gives NaN for a negative base with a broken exponent. A
// part of 0.5 becomes about 0.22, while 0 and 1 stay as they are; the alpha is dropped.
Vec3 ToLight(Colour seen) {
    const auto light = [](float part) { return std::pow(std::max(part, 0.0f), 2.2f); };
    return {light(seen.r), light(seen.g), light(seen.b)};
}

namespace {

struct Place {
    std::string_view name;
    std::size_t offset;
    int count;  // of numbers
};

// A Vec3 field gets a count of 3 and a float 1, so Replace writes just that field and not its
// neighbour. Fields left out of the list, such as eye or lampCount, can't be replaced by name.
#define PLACE(name) {#name, offsetof(Surroundings, name), int(sizeof(Surroundings::name) / sizeof(float))}
constexpr Place places[] = {PLACE(skyTop),     PLACE(sunStrength), PLACE(horizon),    PLACE(skyStrength),
                            PLACE(sunColour),  PLACE(sunGlow),     PLACE(shade),      PLACE(fogDensity),
                            PLACE(groundDark), PLACE(exposure),    PLACE(towardsSun), PLACE(fade),
                            PLACE(seconds),    PLACE(clouds)};
#undef PLACE

void Replace(Surroundings& values, std::string_view name, const ShaderValues::Item& item) {
    const auto place =
        std::find_if(std::begin(places), std::end(places), [&](const Place& p) { return p.name == name; });
    if (place == std::end(places)) return;
    float numbers[4] = {};
    if (const auto* one = std::get_if<float>(&item)) {
        numbers[0] = *one;
    } else if (const auto* three = std::get_if<Vec3>(&item)) {
        std::memcpy(numbers, three, sizeof *three);
    } else if (const auto* four = std::get_if<Vec4>(&item)) {  // a colour
        // Only a Vec4 goes through ToLight; a Vec3 is taken as it stands.
        const Vec3 light = ToLight({four->x, four->y, four->z, 1});
        std::memcpy(numbers, &light, sizeof light);
    }
    std::memcpy(reinterpret_cast<char*>(&values) + place->offset, numbers, std::size_t(place->count) * sizeof(float));
}

// Shared by all Surroundings: the last one to call Use is what shaders see.
struct SurroundingsBuffer {
    OnCard buffer;
};

}

Surroundings::Surroundings(const Camera& camera, const ShadowMap* shadow) {
    const Drawn& drawn = global<Drawn>();
    const Air clearDay;
    const Air& air = drawn.airs.empty() ? clearDay : *drawn.airs.front();
    skyTop = ToLight(air.skyTop);
    horizon = ToLight(air.horizon);
    shade = ToLight(air.shade);
    groundDark = ToLight(air.groundDark);
    skyStrength = air.skyStrength;
    sunGlow = air.sunGlow;
    fogDensity = air.hasFog ? air.fogDensity : 0;
    exposure = air.exposure;
    fade = air.fade;
    clouds = air.hasClouds;

    const Sun* sun = drawn.suns.empty() ? nullptr : drawn.suns.front();
    sunColour = sun ? ToLight(sun->colour) : Vec3{};
    sunStrength = sun ? sun->strength : 0;
    // Without a sun the direction still has length 1.
    towardsSun = sun ? -sun->Owner().Forward() : Vec3{0, 1, 0};

    const Object& place = camera.Owner();
    const Quat turn = place.Rotation();
    eye = place.Position();
    cameraRight = turn * Vec3{1, 0, 0};
    cameraUp = turn * Vec3{0, 1, 0};
    cameraAhead = turn * Vec3{0, 0, 1};
    aspect = camera.Size().x / camera.Size().y;
    // Starts again each hour, so 3605 becomes 5. Below 3600 a float still tells steps of 1/4096
    // second apart.
    seconds = float(std::fmod(global<Clock>().time, 3600.0));

    for (std::size_t half = 0; half < 2; ++half) {
        toShadow[half] = shadow ? shadow->halves[half].toMap : Matrix::Placed({9, 9, 9}, {}, {});
        shadowEdge[half] = shadow ? shadow->halves[half].edge : Vec4();
    }

    std::vector<Lamp*> lamps;
    std::ranges::copy_if(drawn.lamps, std::back_inserter(lamps),
                         [](const Lamp* lamp) { return lamp->reach > 0 && lamp->strength > 0; });
    // Counts from the edge of a lamp's reach and is negative within it. A lamp 10 away with a
    // reach of 8 gives 2 and goes before one 5 away with a reach of 1, which gives 4.
    const auto distance = [this](const Lamp* lamp) { return Distance(lamp->Owner().Position(), eye) - lamp->reach; };
    std::stable_sort(lamps.begin(), lamps.end(), [&](auto* a, auto* b) { return distance(a) < distance(b); });
    lampCount = int(std::min(lamps.size(), std::size(lampPlace)));
    for (std::size_t i = 0; i < std::size_t(lampCount); ++i) {
        const Vec3 at = lamps[i]->Owner().Position(), colour = ToLight(lamps[i]->colour) * lamps[i]->strength;
        lampPlace[i] = {at.x, at.y, at.z, lamps[i]->reach};
        lampColour[i] = {colour.x, colour.y, colour.z, 0};
    }
    auto& globals = global<GlobalShaderValues>();
    for (const auto& [name, item] : globals.items) Replace(*this, name, item);

    // Shaders leave out what the scene does not have.
    const auto look = globals.Get<Resource<Texture>>("_LutTex");
    globals.Switch("LAMPS", !drawn.lamps.empty());
    globals.Switch("LIGHT_MAPS", !air.lightMaps.empty());
    globals.Switch("LOOK", look && look->Width() == 1024);
}

void Surroundings::Use() const {
    OnCard& buffer = global<SurroundingsBuffer>().buffer;
    if (!buffer) buffer = OnCard(OnCard::Buffer);
    glBindBuffer(GL_UNIFORM_BUFFER, buffer.Id());
    // Gives the buffer new storage each time, so draws already sent keep the values they were
    // given.
    glBufferData(GL_UNIFORM_BUFFER, sizeof *this, this, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Id());
}

}
