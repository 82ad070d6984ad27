// Panels on a grid of 9 by 10 cells over the whole screen, for test scenes:
//
//     if (GUIGrid::Button(2, 2, "shoot")) animator->Trigger("OnHit");
#pragma once

#include "engine/gui/Gui.h"

namespace game {

struct GUIGrid {
    static constexpr int Columns = 9, Rows = 10;

    static engine::gui::Place Cell(int column, int row, int width = 1, int height = 1);
    static engine::gui::Look GetLabelStyle() { return {.size = 14}; }                       // of buttons
    static engine::gui::Look LabelStyle() { return {.size = 30, .colour = {0, 0, 0, 1}}; }  // large and black
    static bool Button(int column, int row, const std::string& label, const engine::gui::Look& style = GetLabelStyle());
    static bool Button(int column, int row, int width, int height, const std::string& label);
    static bool RepeatButton(int column, int row, const std::string& label);  // true while it is held
    static void Box(int column, int row, const std::string& label);
    static void Box(int column, int row, int width, int height, const std::string& label);
    static std::string TextField(int column, int row, std::string text);
    static float HorizontalSlider(float value, int column, int row, float width, float min, float max);  // in pixels
    static float HorizontalSlider(float value, int column, int row, float width, const std::string& label, float min,
                                  float max);
};

}
