// How a surface is drawn: a shader with its values. The same kind of list also holds the values that all shaders
// see and those of a single renderer; the nearest one wins: renderer, material, global.
#pragma once

#include "engine/draw/Texture.h"

#include <string_view>
#include <variant>

namespace engine {

class ShaderValues {
public:
    using Item = std::variant<float, Vec2, Vec3, Vec4, Matrix, Resource<Texture>>;  // a Colour counts as a Vec4

    void Set(std::string_view name, Item value);
    void Set(std::string_view name, Colour value) { Set(name, Vec4{value.r, value.g, value.b, value.a}); }
    void Remove(std::string_view name);
    template<class T> T Get(std::string_view name, T otherwise = T()) const {
        const Item* found = Find(name);
        if constexpr (std::is_same_v<T, Colour>) {
            const Vec4* value = found ? std::get_if<Vec4>(found) : nullptr;
            return value ? Colour{value->x, value->y, value->z, value->w} : otherwise;
        } else {
            const T* value = found ? std::get_if<T>(found) : nullptr;
            return value ? *value : otherwise;
        }
    }
    const Item* Find(std::string_view name) const;
    void Switch(std::string_view keyword, bool on);  // in the shader: #ifdef keyword
    bool IsOn(std::string_view keyword) const;

    std::vector<std::pair<std::string, Item>> items;
    std::vector<std::string> keywords;  // those that are on
};

// In materials/<name>.yaml:
//
//     shader: surface
//     queue: 3000
//     keywords: [DISSOLVE]
//     gloss: 0.4                      # all else are values: numbers, lists of 2 to 4 numbers, names of textures
//     dissolveTex: effects/noise      # repeats beyond its edges
struct Material {
    static std::shared_ptr<Material> Load(const std::string& name);

    enum Queue { Solid = 2000, CutOut = 2450, SeeThrough = 3000, Overlay = 4000 };
    // shaders/<name>.frag, and <name>.vert when it has one of its own. Where there is also a <name>-behind.frag, it
    // draws the insides of the same mesh: outlines.
    std::string shader = "surface";
    int queue = Solid;
    bool castsShadow = true;
    ShaderValues values;
};

// Seen by every shader.
struct GlobalShaderValues : ShaderValues {};

}
