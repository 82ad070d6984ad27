/*
 * Makes programs for the graphics card from shader files and fills in their values. Shader::Find
 * reads the files with what they include, works out which of the keywords they ask for are on, and
 * gives one shared program for each such combination out of ShaderLibrary, compiling it when it is
 * first needed. The constructor asks the linked program for its uniforms; SetAll, Set and Show
 * then write to these through OpenGL. They act on the program in use, so Use has to come first.
 */
#include "engine/draw/Shader.h"

#include "engine/core/Assets.h"
#include "engine/core/Log.h"
#include "engine/draw/ShadowMap.h"
#include "engine/draw/TextureCard.h"

#include <algorithm>
#include <array>
#include <map>
#include <regex>
#include <set>
#include <sstream>
#include <stdexcept>

namespace engine {

// All programs made so far, and the texts they are made of.
struct ShaderLibrary {
    struct Text {
        std::string text;
        std::vector<std::string> files;  // by the number that the compiler names them by
        std::set<std::string> switches;  // keywords that it asks for
        std::string problem;             // a file is missing
    };
    std::map<std::string, Text> texts;
    std::map<std::string, bool> isThere;                     // by file
    std::map<std::string, std::unique_ptr<Shader>> shaders;  // none when faulty
    Resource<Texture> white;

    bool Has(const std::string& file) {
        const auto [known, isNew] = isThere.try_emplace(file);
        if (isNew) known->second = !global<Assets>().Find("shaders/" + file).empty();
        return known->second;
    }

    // Reads a file once and keeps its problem, so a faulty one throws the same again without
    // another try. The returned reference stays good, as a map doesn't move its entries.
    const Text& Read(const std::string& file) {
        const auto [known, isNew] = texts.try_emplace(file);
        Text& text = known->second;
        if (isNew) {
            try {
                Append(text, file);
            } catch (const std::exception& error) {
                text.problem = error.what();
            }
            // Takes the word after ifdef, ifndef or defined, in included files too: `#ifdef
            // HAS_gloss` gives HAS_gloss. Shader::Find looks only at keywords from this set, so
            // others never cause another program.
            const std::regex asked(R"((?:ifn?def|defined)[\s(]+(\w+))");
            for (std::sregex_iterator found(text.text.begin(), text.text.end(), asked), end; found != end; ++found)
                text.switches.insert((*found)[1]);
        }
        if (!text.problem.empty()) throw std::runtime_error(text.problem);
        return text;
    }

    static void Append(Text& text, const std::string& file) {
        const auto content = global<Assets>().Read("shaders/" + file);
        if (!content) throw std::runtime_error("no shader shaders/" + file);
        const std::size_t number = text.files.size();
        // Listed before its lines are read, so that files that include each other come to an end.
        // The number is kept apart, as the list grows meanwhile.
        text.files.push_back(file);
        text.text += "#line 1 " + std::to_string(number) + "\n";
        std::istringstream lines(*content);
        int count = 0;
        for (std::string line; std::getline(lines, line);) {
            ++count;
            const std::size_t start = line.find("#include \"");
            if (start == std::string::npos) {
                text.text += line + "\n";
                continue;
            }
            // The part up to the first quote has 10 characters: in `#include "air.glsl"` the last
            // quote is at 18, which leaves 8 for the name.
            const std::string other = line.substr(start + 10, line.rfind('"') - start - 10);
            if (std::find(text.files.begin(), text.files.end(), other) == text.files.end()) Append(text, other);
            // Brings the numbering back to this file after the other one, so that problems are
            // reported at the right line.
            text.text += "#line " + std::to_string(count + 1) + " " + std::to_string(number) + "\n";
        }
    }

    // The constructor is private and ShaderLibrary its friend, which std::make_unique isn't, hence
    // `new` here.
    static std::unique_ptr<Shader> Make(const std::string& vertex, const std::string& fragment,
                                        const std::vector<std::string>& keywords) {
        return std::unique_ptr<Shader>(new Shader(vertex, fragment, keywords));
    }
};

namespace {

// "0:12(3): error: ..." becomes "shaders/surface.frag:12: ...".
std::string Readable(const std::string& problem, const std::vector<std::string>& files) {
    std::smatch found;
    // Other compilers may write it differently; such a text is passed on as it is.
    if (!std::regex_search(problem, found, std::regex(R"((\d+):(\d+)\(\d+\): (.*))"))) return problem;
    const std::size_t number = std::size_t(std::stoi(found[1]));
    return "shaders/" + (number < files.size() ? files[number] : files[0]) + ":" + found[2].str() + ": " +
           found[3].str();
}

void Compile(GLuint program, GLenum stage, const std::string& file, const std::vector<std::string>& keywords) {
    const auto& text = global<ShaderLibrary>().Read(file);
    // #version has to come first. The added lines don't upset the numbering, as the text itself
    // starts with a #line.
    std::string source = "#version 330 core\n";
    for (const std::string& keyword : keywords) source += "#define " + keyword + "\n";
    source += text.text;
    const GLuint shader = glCreateShader(stage);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // when the program goes
    const char* start = source.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (isFine) return;
    std::array<char, 4000> problem{};
    glGetShaderInfoLog(shader, GLsizei(problem.size()), nullptr, problem.data());
    throw std::runtime_error(Readable(problem.data(), text.files));
}

// HAS_gloss is on where a list has a value `gloss`: without it, the shader leaves out what it would do.
bool Asks(const ShaderValues& list, const std::string& keyword) {
    return list.IsOn(keyword) || (keyword.starts_with("HAS_") && list.Find(std::string_view(keyword).substr(4)));
}

bool IsTexture(GLenum type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW; }

}

bool Shader::IsThere(const std::string& name) { return global<ShaderLibrary>().Has(name + ".frag"); }

Shader* Shader::Find(const std::string& name, const std::string& otherVertex, Lists values) {
    ShaderLibrary& library = global<ShaderLibrary>();
    const std::string fragment = name + ".frag";
    const std::string vertex = (library.Has(name + ".vert") ? name : otherVertex) + ".vert";
    std::string key = name + " " + vertex;
    try {
        std::vector<std::string> keywords;
        const auto& globals = global<GlobalShaderValues>();
        // Keywords join the key in the sorted order of each file's set, not in that of the lists,
        // so equal choices share a program, such as "surface surface.vert HAS_gloss".
        for (const std::string& file : {vertex, fragment})
            for (const std::string& keyword : library.Read(file).switches) {
                const bool isOn = Asks(globals, keyword) || std::any_of(values.begin(), values.end(), [&](auto* list) {
                                      return list && Asks(*list, keyword);
                                  });
                if (isOn && std::find(keywords.begin(), keywords.end(), keyword) == keywords.end()) {
                    keywords.push_back(keyword);
                    key += " " + keyword;
                }
            }
        if (const auto known = library.shaders.find(key); known != library.shaders.end()) return known->second.get();
        library.shaders[key] = nullptr;
        return (library.shaders[key] = ShaderLibrary::Make(vertex, fragment, keywords)).get();
    } catch (const std::exception& error) {
        // A program that didn't compile or link stays as none under its key, so later calls end at
        // the search above without compiling again.
        library.shaders[key] = nullptr;
        global<Log>().Fault(error.what());
        return nullptr;
    }
}

Shader::Shader(const std::string& vertex, const std::string& fragment, const std::vector<std::string>& keywords)
    : program(OnCard::Program) {
    const GLuint id = program.Id();
    Compile(id, GL_VERTEX_SHADER, vertex, keywords);
    Compile(id, GL_FRAGMENT_SHADER, fragment, keywords);
    glLinkProgram(id);
    GLint isFine = 0, count = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &isFine);
    if (!isFine) {
        std::array<char, 4000> problem{};
        glGetProgramInfoLog(id, GLsizei(problem.size()), nullptr, problem.data());
        throw std::runtime_error("shaders/" + vertex + " and " + fragment + " don't fit: " + problem.data());
    }
    // glUniform1i below acts on the program in use. This one stays in use afterwards, so a call of
    // Find can change which one is.
    glUseProgram(id);
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    int units = 0;
    for (GLint i = 0; i < count; ++i) {
        std::array<char, 100> name{};
        GLint size = 0;
        Uniform uniform;
        glGetActiveUniform(id, GLuint(i), GLsizei(name.size()), nullptr, &size, &uniform.type, name.data());
        uniform.name = name.data();
        uniform.place = glGetUniformLocation(id, name.data());
        if (uniform.place < 0) continue;  // part of a block
        if (IsTexture(uniform.type)) {
            uniform.unit = units++;
            glUniform1i(uniform.place, uniform.unit);
        } else {
            // Nothing has been set yet, so this reads what the file gives the uniform; Put goes
            // back to it where there is no value.
            glGetUniformfv(id, uniform.place, uniform.initial.data());
        }
        uniforms.push_back(uniform);
    }
    // The buffer with the values of this block has to be bound at 0 as well.
    if (const GLuint block = glGetUniformBlockIndex(id, "Surroundings"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(id, block, 0);
}

void Shader::Use() { glUseProgram(program.Id()); }

void Shader::Show(std::string_view name, const Texture& texture) {
    for (const Uniform& uniform : uniforms)
        if (uniform.name == name) return texture.card->Use(uniform.unit, texture);
}

// A name that the program doesn't have is passed over, as compilers drop uniforms that aren't
// used. SetAll writes over what was set here, so it has to come before.
void Shader::Set(std::string_view name, const ShaderValues::Item& value) {
    for (const Uniform& uniform : uniforms)
        if (uniform.name == name) return Put(uniform, &value);
}

void Shader::SetAll(Lists values) {
    // The program is shared, so uniforms without a value are written too; otherwise they would
    // keep what another user left.
    for (const Uniform& uniform : uniforms) {
        const ShaderValues::Item* value = nullptr;
        for (const ShaderValues* list : values)
            if (list && !value) value = list->Find(uniform.name);
        Put(uniform, value ? value : global<GlobalShaderValues>().Find(uniform.name));
    }
}

void Shader::Put(const Uniform& uniform, const ShaderValues::Item* value) {
    if (uniform.type == GL_SAMPLER_2D_SHADOW) return ShadowMap::ShowUsed(uniform.unit);
    if (IsTexture(uniform.type)) {
        const auto* texture = value ? std::get_if<Resource<Texture>>(value) : nullptr;
        const Texture* shown = texture && *texture ? &**texture : nullptr;
        // White multiplies as 1, so a shader that tints by a texture needs no special case. It is
        // one pixel, made at the first need and kept for all programs.
        if (!shown) {
            auto& white = global<ShaderLibrary>().white;
            if (!white) {
                Pixels one(1, 1);
                one.bytes.assign(4, 255);
                white = Texture::Make(one);
            }
            shown = &*white;
        }
        return shown->card->Use(uniform.unit, *shown);
    }
    std::array<float, 16> numbers = uniform.initial;
    // The value's kind needn't match the uniform's. A single number fills all places, so 0.5 gives
    // a vec3 (0.5, 0.5, 0.5); a Vec3 for a vec4 gets 1 as the fourth; a Vec2 has 0 behind it.
    // Without a value, the one from the file stays.
    if (value) {
        if (const auto* one = std::get_if<float>(value)) numbers.fill(*one);
        else if (const auto* two = std::get_if<Vec2>(value)) numbers = {two->x, two->y};
        else if (const auto* three = std::get_if<Vec3>(value)) numbers = {three->x, three->y, three->z, 1};
        else if (const auto* four = std::get_if<Vec4>(value)) numbers = {four->x, four->y, four->z, four->w};
        else if (const auto* matrix = std::get_if<Matrix>(value)) std::copy_n(matrix->m, 16, numbers.data());
    }
    switch (uniform.type) {
    case GL_FLOAT: return glUniform1fv(uniform.place, 1, numbers.data());
    case GL_FLOAT_VEC2: return glUniform2fv(uniform.place, 1, numbers.data());
    case GL_FLOAT_VEC3: return glUniform3fv(uniform.place, 1, numbers.data());
    case GL_FLOAT_VEC4: return glUniform4fv(uniform.place, 1, numbers.data());
    case GL_FLOAT_MAT4: return glUniformMatrix4fv(uniform.place, 1, GL_FALSE, numbers.data());
    case GL_INT:
    // Parts are cut off: 0.9 becomes 0.
    case GL_BOOL: return glUniform1i(uniform.place, GLint(numbers[0]));
    default: break;
    }
}

}
