// How a surface is drawn: a shader with its values. The same kind of list also holds the values that all shaders
// see and those of a single renderer; the nearest one wins: renderer, material, global.
#pragma once

#include "engine/draw/Texture.h"

#include <variant>

namespace engine {

class ShaderValues {
public:
    using Item = std::variant<float, Vec2, Vec3, Vec4, Colour, Matrix, Resource<Texture>>;
    void Set(std::string_view name, Item value);
    void Remove(std::string_view name);
    template<class T> T Get(std::string_view name, T otherwise = T()) const {
        const Item* found = Find(name);
        const T* value = found ? std::get_if<T>(found) : nullptr;
        return value ? *value : otherwise;
    }
    const Item* Find(std::string_view name) const;
    void Switch(std::string_view keyword, bool on);
    bool IsOn(std::string_view keyword) const;

    std::vector<std::pair<std::string, Item>> items;
    std::vector<std::string> keywords;
};

struct Material {
    static std::shared_ptr<Material> Load(const std::string& name);  // materials/<name>.yaml

    enum Queue { Solid = 2000, CutOut = 2450, SeeThrough = 3000, Overlay = 4000 };
    std::string shader = "surface";  // shaders/<name>.vert and .frag
    int queue = Solid;
    ShaderValues values;
};

// Seen by every shader.
struct GlobalShaderValues : ShaderValues {};

}
