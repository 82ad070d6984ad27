// A picture for the graphics card, and what a camera can draw into.
// Until something is drawn with it, a texture lives without a graphics card.
#pragma once

#include "engine/core/Resource.h"

namespace engine {

struct Pixels {  // rows from the top, 4 bytes each: red, green, blue, alpha
    int width = 0, height = 0;
    std::vector<unsigned char> bytes;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), bytes(std::size_t(width) * std::size_t(height) * 4) {}
    unsigned char* At(int x, int y) { return &bytes[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4]; }
    const unsigned char* At(int x, int y) const { return const_cast<Pixels*>(this)->At(x, y); }
};

Pixels ReadPicture(std::string_view file);                        // png or jpg; throws when it is faulty
void SavePicture(const Pixels& pixels, const std::string& file);  // as png; throws when it can't

// Places on a texture go from its lower left corner, 0, to its upper right one, 1.
class Texture {
public:
    static std::shared_ptr<Texture> Load(const std::string& name);  // textures/<name>.png or .jpg
    static std::shared_ptr<Texture> Make(Pixels pixels);
    static std::shared_ptr<Texture> MakeEmpty(int width, int height);  // to be filled by ReplacePart
    static std::shared_ptr<Texture> MakeTarget(int width, int height, bool hasDepth = true, int samples = 4);
    ~Texture();

    int Width() const;
    int Height() const;
    Pixels Read() const;
    void Replace(Pixels pixels);                           // of any size
    void ReplacePart(int x, int y, const Pixels& pixels);  // from the upper left corner

    bool repeats = false;  // beyond its edges; set before it is drawn
    bool isShrunk = true;  // keeps smaller copies, so that it looks calm when drawn small; set before it is drawn

    struct Card;  // what the graphics card holds
    const std::unique_ptr<Card> card;

private:
    explicit Texture(std::unique_ptr<Card> card);
};

}
