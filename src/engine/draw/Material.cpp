/*
 * Keeps the named values and keywords of shaders, and reads materials from their yaml. The lists
 * are searched from the front, and setting goes through a search first, so a name stays single.
 * Load takes the settings of the material itself and leaves other keys to ReadItem, which chooses
 * the type of a value by how it is written.
 */
#include "engine/draw/Material.h"

#include "engine/core/Asking.h"
#include "engine/core/Assets.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

void ShaderValues::Set(std::string_view name, Item value) {
    for (auto& [known, item] : items)
        if (known == name) {
            // The new value may be of another type than the old one.
            item = std::move(value);
            return;
        }
    items.emplace_back(name, std::move(value));
}

void ShaderValues::Remove(std::string_view name) {
    std::erase_if(items, [&](const auto& item) { return item.first == name; });
}

// The pointer holds only until the items change, since Set can move them in memory.
const ShaderValues::Item* ShaderValues::Find(std::string_view name) const {
    for (const auto& [known, item] : items)
        if (known == name) return &item;
    return nullptr;
}

void ShaderValues::Switch(std::string_view keyword, bool on) {
    // Switching on twice must not add the keyword twice.
    if (IsOn(keyword) == on) return;
    if (on) keywords.emplace_back(keyword);
    else std::erase(keywords, keyword);
}

bool ShaderValues::IsOn(std::string_view keyword) const {
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}

namespace {

// A number, a list of numbers, or the name of a texture.
ShaderValues::Item ReadItem(const Value& value, Reader& reader) {
    const auto number = [&](const Value& text) {
        float read = 0;
        ReadValue(read, text, reader);
        return read;
    };
    if (value.kind == Value::List) {
        std::vector<float> parts;
        for (const Value& part : value.items) parts.push_back(number(part));
        if (parts.size() == 2) return Vec2{parts[0], parts[1]};
        if (parts.size() == 3) return Vec3{parts[0], parts[1], parts[2]};
        if (parts.size() == 4) return Vec4{parts[0], parts[1], parts[2], parts[3]};
        reader.Fail(value, "expected 2, 3 or 4 numbers");
        // The zero only lets the reading go on; Load throws at its end.
        return 0.0f;
    }
    // Quotes make a texture of a name that looks like a number, such as "12". Unquoted, 0.4 and
    // -1e3 are numbers, and so is anything else made only of these characters.
    const bool isNumber = !value.isQuoted && value.text.find_first_not_of("+-.0123456789e") == std::string::npos;
    if (isNumber || value.kind != Value::Text) return number(value);
    const Resource<Texture> texture(value.text);
    if (texture) texture->repeats = true;
    return texture;
}

}

std::shared_ptr<Material> Material::Load(const std::string& name) {
    const auto text = global<Assets>().ReadYaml("materials/" + name);
    if (!text) return {};
    auto material = std::make_shared<Material>();
    Reader reader(Reader::Strict, Assets::FileOf("materials/" + name));
    for (std::size_t i = 0; i < text->names.size(); ++i) {
        const std::string& key = text->names[i];
        const Value& value = text->items[i];
        const Asking asking([&] { return reader.file + ":" + std::to_string(value.line) + ": "; });
        // A new setting needs a branch before the last one, which takes every other key as a value
        // for the shader.
        if (key == "shader") ReadValue(material->shader, value, reader);
        else if (key == "queue") ReadValue(material->queue, value, reader);
        else if (key == "castsShadow") ReadValue(material->castsShadow, value, reader);
        else if (key == "keywords") ReadValue(material->values.keywords, value, reader);
        else material->values.Set(key, ReadItem(value, reader));
    }
    reader.ThrowProblems();
    return material;
}

}
