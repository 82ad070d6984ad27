// Letters and small drawings, made at the size at which they are shown and packed onto few textures.
#pragma once

#include "engine/draw/Texture.h"
#include "engine/text/Font.h"

#include <unordered_map>

namespace engine {

class Atlas {
public:
    struct Piece {
        Resource<Texture> page;
        Vec2 low, high;             // on the page, as places on a texture
        int width = 0, height = 0;  // pixels
        int left = 0, top = 0;      // of a letter: from its place on the base line
    };
    const Piece& GetLetter(const Face& face, unsigned glyph, const Face::Look& look);  // white
    const Piece& GetDrawing(const std::shared_ptr<const Pixels>& drawing, int width, int height);
    const Piece& White();

    bool IsFull() const;  // pieces are added all the same; time to begin anew
    void Clear();         // all pieces are gone
    void Upload();        // what is new, before anything is drawn with it

    static constexpr int pageWidth = 2048, pageHeight = 1024, mostPages = 4;

private:
    struct Key {
        const void* of;
        unsigned long long how;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    struct Shelf {
        int y, height, x;
    };
    struct Page {
        Resource<Texture> texture;
        std::vector<Shelf> shelves;
        int used = 0;  // rows
    };
    struct Fresh {  // what a page's texture still lacks
        Resource<Texture> page;
        int x, y;
        Pixels pixels;
    };
    static bool FindPlace(Page& page, int width, int height, int& x, int& y);
    Piece Add(Pixels pixels);

    std::vector<Page> pages;
    std::vector<Fresh> fresh;
    std::unordered_map<Key, Piece, Hash> pieces;
    std::vector<std::shared_ptr<const Pixels>> drawings;  // whose addresses stand in the keys
};

Pixels Resized(const Pixels& pixels, int width, int height);  // each pixel is the mean of what it covers

}
