/*
 * Makes sprites by name, first from the drawings listed in the sprites index, with their size and
 * borders, then from a plain texture of that name. A name found in neither gives null, while a
 * broken index or picture throws.
 */
#include "engine/canvas/Graphics.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"

#include <stdexcept>

namespace engine {

namespace {

struct Drawing {  // made from an icon or a part by the build: sprites/<name>.png
    Vec2 size;
    std::array<float, 4> borders{};
    DESCRIBED(Drawing)
};
DESCRIBE(Drawing) { FIELDS(size, borders); }

struct Drawings {
    Dictionary<std::string, Drawing> all;
    bool isRead = false;

    const Drawing* Find(const std::string& name) {
        // The flag is set before the reading, so a failed index throws once and is not read again;
        // later calls search what there is.
        const auto index = std::exchange(isRead, true) ? std::nullopt : global<Assets>().ReadYaml("sprites");
        if (index) {
            Reader reader(Reader::Strict, "sprites.yaml");
            ReadValue(all, *index, reader);
            reader.ThrowProblems();
        }
        return all.Find(name);
    }
};

}

std::shared_ptr<Sprite> Sprite::Load(const std::string& name) {
    const Drawing* drawing = global<Drawings>().Find(name);
    const std::string file = "sprites/" + name + ".png";
    const auto picture = drawing ? global<Assets>().Read(file) : std::nullopt;
    if (!picture) {
        const Assets& assets = global<Assets>();
        const std::string textureFile = "textures/" + name;
        // Looked up first, so that an unknown name returns null and no texture is requested for
        // it.
        if (assets.Find(textureFile + ".png").empty() && assets.Find(textureFile + ".jpg").empty()) return {};
        const Resource<Texture> texture(name);
        return texture ? Make(texture) : nullptr;
    }
    auto sprite = std::make_shared<Sprite>();
    sprite->size = drawing->size;
    sprite->left = drawing->borders[0];
    sprite->bottom = drawing->borders[1];
    sprite->right = drawing->borders[2];
    sprite->top = drawing->borders[3];
    try {
        sprite->drawing = std::make_shared<const Pixels>(ReadPicture(*picture));
    } catch (const std::exception& error) {
        // The file name is put in front, since ReadPicture is given only the contents.
        throw std::runtime_error(file + ": " + error.what());
    }
    return sprite;
}

std::shared_ptr<Sprite> Sprite::Make(const Resource<Texture>& texture) {
    auto sprite = std::make_shared<Sprite>();
    sprite->texture = texture;
    sprite->size = {float(texture->Width()), float(texture->Height())};
    return sprite;
}

}
