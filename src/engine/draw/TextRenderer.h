// A text that stands in the world. Rich text as on a canvas, in one or more lines around its object's place.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

class TextRenderer : public FlatRenderer {
public:
    std::string text, font = "Text";
    float height = 1;  // of a line, in metres
    bool isBold = false, facesCamera = false;
    Colour colour;
    Box WorldBounds() const override;
    void Draw(DrawList& list) override;

    TextRenderer();
    ~TextRenderer() override;

private:
    struct Setting;
    const Setting& Set() const;
    const std::unique_ptr<Setting> setting;
    DESCRIBED(TextRenderer)
};

}
