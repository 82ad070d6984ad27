// A program of the graphics card, made of shaders/<name>.vert and <name>.frag. A line `#include "air.glsl"` brings
// another file. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Material.h"

#include <array>
#include <initializer_list>

namespace engine {

class Shader {
public:
    using Lists = std::initializer_list<const ShaderValues*>;  // the nearest first; entries may be none

    // With the keywords that are on in these lists or for all shaders. A name without a .vert of its own takes the
    // other one. None when a file is missing or faulty: the log says why, once.
    static Shader* Find(const std::string& name, const std::string& otherVertex, Lists values);

    static bool IsThere(const std::string& name);

    void Use();
    void Set(std::string_view name, const ShaderValues::Item& value);
    void Show(std::string_view name, const Texture& texture);
    void SetAll(Lists values);  // each from the first list that has it, else the global one, else as in its file

private:
    struct Uniform {
        std::string name;
        GLint place = -1;
        GLenum type = 0;
        int unit = 0;                     // of a texture
        std::array<float, 16> initial{};  // of numbers: `uniform float wrap = 0.2;`
    };
    Shader(const std::string& vertex, const std::string& fragment, const std::vector<std::string>& keywords);
    static void Put(const Uniform& uniform, const ShaderValues::Item* value);

    OnCard program;
    std::vector<Uniform> uniforms;
    friend struct ShaderLibrary;
};

}
