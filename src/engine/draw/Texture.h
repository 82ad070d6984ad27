// A picture for the graphics card, and what a camera can draw into.
#pragma once

#include "engine/core/Resource.h"

namespace engine {

struct Pixels {  // rows from the top, 4 bytes each: red, green, blue, alpha
    int width = 0, height = 0;
    std::vector<unsigned char> bytes;
};

class Texture {
public:
    static std::shared_ptr<Texture> Load(const std::string& name);  // textures/<name>.png
    static std::shared_ptr<Texture> Make(const Pixels& pixels);
    static std::shared_ptr<Texture> MakeTarget(int width, int height, bool hasDepth = true);
    ~Texture();

    int Width() const;
    int Height() const;
    Pixels Read() const;
    void Replace(const Pixels& pixels);

    struct Card;  // what the graphics card holds
    const std::unique_ptr<Card> card;

private:
    explicit Texture(std::unique_ptr<Card> card);
};

}
