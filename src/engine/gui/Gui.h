// Quick panels for the developers' tools. The GUI hook of a component draws them anew in each frame:
//
//     void Spawner::Gui() {
//         if (gui::Button("Spawn", {10, 10, 200, 50})) Spawn();
//         gui::Text("Animals: " + std::to_string(count));  // below what came before
//     }
//
// Buttons and texts show pictures as labels do: "+5<sprite=3>".
#pragma once

#include "engine/core/Maths.h"

#include <optional>
#include <string>
#include <vector>

namespace engine::gui {

// Pixels from the upper left corner, of the window when in one. With nothing but a width, or nothing at all: below what
// came before.
struct Place {
    float x = 0, y = 0, width = 0, height = 0;
};
struct Look {
    float size = 18;  // of the letters, in pixels
    Colour colour = {};
    std::optional<Colour> ground = {};  // of a box
    bool isBold = false;
    bool isCentred = false;  // a text, in its window
    bool wraps = false;      // a text, at its window's edge
};

bool Button(const std::string& label, const Place& place = {}, const Look& look = {});
bool HeldButton(const std::string& label, const Place& place = {}, const Look& look = {});  // true while it is held
void Text(const std::string& text, const Place& place = {}, const Look& look = {});
void Box(const std::string& text, const Place& place = {}, const Look& look = {});  // with a ground
bool Toggle(const std::string& label, bool& value, const Place& place = {});
bool Slider(const std::string& label, float& value, float low, float high, const Place& place = {},
            float thumbWidth = 0);
bool Field(const std::string& label, std::string& text, const Place& place = {});
void Line(const std::vector<Vec2>& points, const Colour& colour);  // behind all panels, in pixels of the screen
void Beside();  // the next one stands to the right of the last, while there is room

class Window {  // as long as it lives, all stands in it; the player can drag it, which changes the place
public:
    Window(const std::string& title, Place& place, bool canBeDragged = true);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;
};

class Front {  // as long as it lives, all stands in front of other windows, at its place on the screen
public:
    Front();
    ~Front();
    Front(const Front&) = delete;
    Front& operator=(const Front&) = delete;
};

bool Covers(Vec2 screen);  // something of it lies at this place, in pixels from the lower left corner

}
