/*
 * Lays test controls out by column and row instead of pixels. Cell turns grid places into pixels
 * from the present screen size, and the controls hand the result to the gui functions on every
 * call. Nothing is kept between calls: text and slider values come back as results, and the caller
 * has to store them for the next one.
 */
#include "game/samples/GUIGrid.h"

#include "engine/program/Device.h"
#include "game/content/StringData.h"

namespace game {

gui::Place GUIGrid::Cell(int column, int row, int width, int height) {
    // Whole-number division: a screen of 1920 by 1080 has cells of 213 by 108, so Cell(2, 2)
    // begins at 426, 216 and 3 pixels stay free on the right.
    const int cellWidth = global<Device>().width / Columns, cellHeight = global<Device>().height / Rows;
    return {float(column * cellWidth), float(row * cellHeight), float(width * cellWidth), float(height * cellHeight)};
}

bool GUIGrid::Button(int column, int row, const std::string& label, const gui::Look& style) {
    return gui::Button(label, Cell(column, row), style);
}
bool GUIGrid::Button(int column, int row, int width, int height, const std::string& label) {
    return gui::Button(label, Cell(column, row, width, height), GetLabelStyle());
}
bool GUIGrid::RepeatButton(int column, int row, const std::string& label) {
    return gui::HeldButton(label, Cell(column, row), GetLabelStyle());
}
void GUIGrid::Box(int column, int row, const std::string& label) { Box(column, row, 1, 1, label); }
void GUIGrid::Box(int column, int row, int width, int height, const std::string& label) {
    gui::Box(label, Cell(column, row, width, height));
}
std::string GUIGrid::TextField(int column, int row, std::string text) {
    // The field edits this function's own copy, which is why it is returned.
    gui::Field("##text", text, Cell(column, row));
    return text;
}

namespace {

float Slide(float value, const gui::Place& cell, float width, float min, float max) {
    const Device& screen = global<Device>();
    // A twentieth of the screen's height is about half a cell: 54 of 108 pixels at a height of
    // 1080.
    gui::Slider("##value", value, min, max, {cell.x, cell.y, width, float(screen.height) / 20},
                float(screen.width) / 25);
    return value;
}

}

float GUIGrid::HorizontalSlider(float value, int column, int row, float width, float min, float max) {
    const gui::Place cell = Cell(column, row);
    gui::Text(TextArgument(value).text, {cell.x + width / 2, cell.y + cell.height / 2, width, cell.height / 3});
    return Slide(value, cell, width, min, max);
}
float GUIGrid::HorizontalSlider(float value, int column, int row, float width, const std::string& label, float min,
                                float max) {
    const gui::Place cell = Cell(column, row);
    // The label stands half a cell above the cell's top, so in row 0 it would begin at a negative
    // height.
    gui::Text(label + ":  " + TextArgument(value).text,
              {cell.x + width / 2, cell.y - cell.height / 2, width, cell.height / 3}, LabelStyle());
    return Slide(value, cell, width, min, max);
}

}
