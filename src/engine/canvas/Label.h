// A text on a canvas.
#pragma once

#include "engine/canvas/Graphics.h"

namespace engine {

class Paragraph;

// Rich text: see text/Paragraph.h for its markup. It lets touches through unless told otherwise.
class Label : public Graphic {
public:
    enum class Across { Left, Centre, Right };
    enum class Down { Top, Middle, Bottom };
    enum class Overflow { Show, Cut, Dots };

    std::string text;
    std::string font = "Text";  // fonts/<name>.yaml names the files for each language
    float size = 28;
    float smallest = 0;  // above 0: shrinks down to this to fit
    bool isBold = false, isItalic = false, wraps = true, isRich = true, isUpperCase = false;
    float lineSpacing = 1, letterSpacing = 0;
    Across across = Across::Centre;
    Down down = Down::Middle;
    Overflow overflow = Overflow::Show;

    Colour outline{0, 0, 0, 1};
    float outlineWidth = 0;
    Colour shadow{0, 0, 0, 0.6f};  // seen when it is moved or blurred
    Vec2 shadowAt;
    float shadowBlur = 0;

    Label();
    ~Label() override;
    void SetText(std::string changed);
    Vec2 WantedSize(float width = 0) const;  // for the whole text; within a width when given
    std::string PlainText() const;
    int LineCount() const;
    bool Fits() const;  // into its rectangle, shrunk if it may

    // Carets: places between the letters of its plain text, measured from its pivot.
    Area CaretAt(int letter) const;
    int LetterAt(Vec2 local) const;
    std::vector<Area> Behind(int from, int to) const;  // these letters: one for each line

    void Draw(Brush& brush) override;
    Wish GetWish(Axis axis) const override;
    DESCRIBED(Label)

private:
    struct Setting;
    const Setting& Set(Vec2 room) const;  // the text into that room
    const Paragraph& Read() const;
    const std::unique_ptr<Setting> setting;
};
ENUM_NAMES(Label::Across, Left, Centre, Right)
ENUM_NAMES(Label::Down, Top, Middle, Bottom)
ENUM_NAMES(Label::Overflow, Show, Cut, Dots)

}
