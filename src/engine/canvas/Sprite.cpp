#include "engine/canvas/Graphics.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"

#include <stdexcept>

namespace engine {

namespace {

struct Place {  // on the sheet that the build draws, in pixels
    Vec2 at, pixels, size;
    std::vector<float> borders;
    DESCRIBED(Place)
};
DESCRIBE(Place) { FIELDS(at, pixels, size, borders); }

struct DrawnSprites {
    Dictionary<std::string, Place> places;
    Pixels sheet;
    bool isRead = false;

    void Read() {
        if (std::exchange(isRead, true)) return;
        const auto index = global<Assets>().ReadYaml("sprites");
        const auto picture = global<Assets>().Read("sprites.png");
        if (!index || !picture) return;
        Reader reader(Reader::Strict, "sprites.yaml");
        ReadValue(places, *index, reader);
        reader.ThrowProblems();
        sheet = ReadPicture(*picture);
    }
};

}

std::shared_ptr<Sprite> Sprite::Load(const std::string& name) {
    DrawnSprites& drawn = global<DrawnSprites>();
    drawn.Read();
    const Place* place = drawn.places.Find(name);
    if (!place) {
        const Resource<Texture> texture = Texture::Load(name);
        return texture ? Make(texture) : nullptr;
    }
    const int x = int(place->at.x), y = int(place->at.y);
    Pixels pixels(int(place->pixels.x), int(place->pixels.y));
    if (x < 0 || y < 0 || x + pixels.width > drawn.sheet.width || y + pixels.height > drawn.sheet.height ||
        place->borders.size() != 4)
        throw std::runtime_error("sprites.yaml: '" + name + "' stands beyond its picture");
    for (int row = 0; row < pixels.height; ++row)
        std::copy_n(drawn.sheet.At(x, y + row), pixels.width * 4, pixels.At(0, row));
    auto sprite = std::make_shared<Sprite>();
    sprite->size = place->size;
    sprite->left = place->borders[0];
    sprite->bottom = place->borders[1];
    sprite->right = place->borders[2];
    sprite->top = place->borders[3];
    sprite->drawing = std::make_shared<const Pixels>(std::move(pixels));
    return sprite;
}

std::shared_ptr<Sprite> Sprite::Make(const Resource<Texture>& texture) {
    auto sprite = std::make_shared<Sprite>();
    sprite->texture = texture;
    sprite->size = {float(texture->Width()), float(texture->Height())};
    return sprite;
}

}
