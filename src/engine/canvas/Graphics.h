// What a canvas shows.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace engine {

class Graphic : public Component {
public:
    Colour colour;
    bool takesTouches = true;
    Resource<Material> material;
    void Changed();  // after setting fields by code
    DESCRIBED(Graphic)
};

struct Sprite {                                                    // a picture, or a piece of the atlas
    static std::shared_ptr<Sprite> Load(const std::string& name);  // icons/<name>.svg or textures/<name>.png
    Resource<Texture> texture;
    Area area;                                       // on the texture, 0 to 1
    Vec2 size;                                       // in units
    float left = 0, bottom = 0, right = 0, top = 0;  // borders that a sliced image keeps
};

class Image : public Graphic {
public:
    enum class Kind { Simple, Sliced, Tiled, Filled };
    enum class Fill { ToRight, ToLeft, ToTop, ToBottom, Clockwise, CounterClockwise };
    Resource<Sprite> sprite;  // a plain area when left out
    Kind kind = Kind::Simple;
    Fill fill = Fill::ToRight;
    float fillAmount = 1;
    bool keepsShape = false;
    void SetSprite(const Resource<Sprite>& changed);
    void SetFill(float amount);
    void TakeSpriteSize();
    DESCRIBED(Image)
};

class RawImage : public Graphic {
public:
    Resource<Texture> texture;
    Area part{{0, 0}, {1, 1}};
    DESCRIBED(RawImage)
};

// Rich text: <b> <i> <color=#F2A83B> <size=28> or <size=80%> <sprite=3> <link=name>.
class Label : public Graphic {
public:
    enum class Across { Left, Centre, Right };
    enum class Down { Top, Middle, Bottom };
    enum class Overflow { Show, Cut, Dots };

    std::string text;
    std::string font = "Text";  // fonts/<name>.yaml names the files for each language
    float size = 28;
    float smallest = 0;  // above 0: shrinks down to this to fit
    bool isBold = false, wraps = true, isRich = true, isUpperCase = false;
    float lineSpacing = 1, letterSpacing = 0;
    Across across = Across::Centre;
    Down down = Down::Middle;
    Overflow overflow = Overflow::Show;

    void SetText(std::string changed);
    Vec2 WantedSize(float width = 0) const;  // for the whole text; within a width when given
    std::string PlainText() const;
    int LineCount() const;
    std::string LinkAt(Vec2 screen) const;
    DESCRIBED(Label)
};

class Mask : public Component {  // shows what is below it only within its rectangle
    DESCRIBED(Mask)
};

}
