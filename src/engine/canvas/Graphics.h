// The pictures of a canvas: plain areas, sprites and textures.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace engine {

class Brush;

class Graphic : public CanvasPart {
public:
    Colour colour;
    Vec2 effect;  // x: greyness, 0 to 1; y: free for its material
    bool takesTouches = true;
    Resource<Material> material;

    Graphic();
    ~Graphic() override;
    void SetColour(Colour changed);
    void SetGreyness(float changed);
    void SetTint(Colour changed);               // multiplies its colour: shows the state of its widget
    void SetCover(Colour changed, float part);  // replaces this part of its colour
    // Changes an alpha that multiplies the colour's own, over a time that may run on while the game is paused.
    void FadeTo(float alpha, float seconds, bool inRealTime = false);

    virtual void Draw(Brush& brush) = 0;
    DESCRIBED(Graphic)

private:
    Sequence Fade(float alpha, float seconds, bool inRealTime);
    Sequence fading;
    float fadedAlpha = 1;
    Colour tint, cover;
    float covered = 0;
    struct Drawn;
    const std::unique_ptr<Drawn> drawn;
    friend class Canvases;
};

struct Sprite {                                                    // a picture, or a piece of the atlas
    static std::shared_ptr<Sprite> Load(const std::string& name);  // icons/ or parts/<name>.svg, textures/<name>.png
    static std::shared_ptr<Sprite> Make(const Resource<Texture>& texture);

    Vec2 size;                                       // in units
    float left = 0, bottom = 0, right = 0, top = 0;  // borders that a sliced image keeps
    Resource<Texture> texture;                       // none for drawings, which are made at the size they are shown at
    std::shared_ptr<const Pixels> drawing;
};

class Image : public Graphic {
public:
    enum class Kind { Simple, Sliced, Tiled, Filled };
    enum class Fill { ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise };  // round from the top
    Resource<Sprite> sprite;                                                            // a plain area when left out
    Kind kind = Kind::Simple;
    Fill fill = Fill::ToRight;
    float fillAmount = 1;
    bool keepsShape = false;
    bool isMirrored = false, isUpsideDown = false;

    void SetSprite(const Resource<Sprite>& changed);
    void SetFill(float amount);
    void TakeSpriteSize();

    void Draw(Brush& brush) override;
    Wish GetWish(Axis axis) const override;
    DESCRIBED(Image)

private:
    void Mirror(Area& place) const;
    void DrawSliced(Brush& brush, const Area& pixels) const;
    void DrawTiled(Brush& brush, const Area& pixels) const;
    void DrawFilled(Brush& brush, const Area& pixels, const Resource<Texture>& texture, const Area& place) const;
    void DrawRound(Brush& brush, const Area& pixels, const Resource<Texture>& texture, const Area& place,
                   float amount) const;
};
ENUM_NAMES(Image::Kind, Simple, Sliced, Tiled, Filled)
ENUM_NAMES(Image::Fill, ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise)

class RawImage : public Graphic {
public:
    Resource<Texture> texture;
    Area part{{0, 0}, {1, 1}};
    void SetTexture(const Resource<Texture>& changed);

    void Draw(Brush& brush) override;
    DESCRIBED(RawImage)
};

class Mask : public CanvasPart {  // shows what is below it only within its rectangle
    DESCRIBED(Mask)
};

}
