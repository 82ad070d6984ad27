/*
 * Feeds input to Dear ImGui, lets the world's GUI hooks describe their panels and draws the result
 * on the screen. StartGui hooks Build into the layout stage and Draw into the screen's painters:
 * Build makes a frame of draw data, and Draw renders the latest. The widget functions belong
 * inside the hooks, between NewFrame and Render. Button, Text and their like stand within a Part,
 * which sets place and look and notes the area in covered; Covers answers from those areas whether
 * a point lies on the GUI.
 */
#include "engine/gui/Gui.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Assets.h"
#include "engine/core/Engine.h"
#include "engine/core/World.h"
#include "engine/draw/Paint.h"
#include "engine/input/Input.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"
#include "engine/text/Atlas.h"

#include <backends/imgui_impl_opengl3.h>
#include <imgui.h>
#include <imgui_stdlib.h>

namespace engine::gui {

namespace {

// Letters are made at this height and scaled from it: a look of size 36 gives a scale of 2.
constexpr float letterSize = 18;

// Pairs ImGui's keys with the names that Input knows. The letters are there for shortcuts such as
// copy and paste; typed text comes by another way, in Build.
constexpr std::pair<ImGuiKey_, const char*> editingKeys[] = {
    {ImGuiKey_Tab, "tab"},
    {ImGuiKey_LeftArrow, "left"},
    {ImGuiKey_RightArrow, "right"},
    {ImGuiKey_UpArrow, "up"},
    {ImGuiKey_DownArrow, "down"},
    {ImGuiKey_Home, "home"},
    {ImGuiKey_End, "end"},
    {ImGuiKey_Delete, "delete"},
    {ImGuiKey_Backspace, "backspace"},
    {ImGuiKey_Enter, "return"},
    {ImGuiKey_Escape, "escape"},
    {ImGuiKey_A, "a"},
    {ImGuiKey_C, "c"},
    {ImGuiKey_V, "v"},
    {ImGuiKey_X, "x"},
};

// The pictures that <sprite=3> shows are letters of their own, from this one on.
constexpr int firstPicture = 0xE000, pictureCount = 64, pictureSide = 18;

// Works in a fixed order: reserve a place for each picture, let ImGui build the atlas, then copy
// the pixels in, since the places have no position before the build. Numbers without a picture are
// skipped, and the others keep their letter.
void AddPictures(ImFontAtlas& letters, ImFont* font) {
    const Resource<Font> texts("Text");
    std::vector<std::pair<int, Pixels>> pictures;  // by their places among the letters
    for (int i = 0; texts && i < pictureCount; ++i) {
        const std::string* name = texts->FindPicture(std::to_string(i));
        const Resource<Sprite> sprite = name ? Resource<Sprite>(*name) : nullptr;
        if (!sprite || !sprite->drawing) continue;
        const int place = letters.AddCustomRectFontGlyph(font, ImWchar(firstPicture + i), pictureSide, pictureSide,
                                                         float(pictureSide));
        pictures.emplace_back(place, Resized(*sprite->drawing, pictureSide, pictureSide));
    }
    unsigned char* all = nullptr;
    int width = 0;
    // Points at the atlas's own pixels, so what is written here is part of what the card later
    // gets.
    letters.GetTexDataAsRGBA32(&all, &width, nullptr);
    for (const auto& [place, picture] : pictures) {
        const ImFontAtlasCustomRect& at = *letters.GetCustomRectByIndex(place);
        for (int y = 0; y < pictureSide; ++y)
            std::copy_n(picture.At(0, y), 4 * pictureSide, all + 4 * ((at.Y + y) * width + at.X));
    }
    // A coloured glyph keeps its own colours and takes only the alpha from the text colour.
    for (ImFontGlyph& glyph : font->Glyphs)
        if (glyph.Codepoint >= firstPicture) glyph.Colored = true;
}

// Puts one letter in place of each tag, written as three bytes of UTF-8: <sprite=3> becomes
// 0xE003, the bytes EE 80 83. A tag without its closing bracket ends the search, and the rest
// stays as it is.
std::string WithPictures(std::string text) {
    static constexpr std::string_view tag = "<sprite=";
    for (std::size_t start = 0; (start = text.find(tag, start)) != text.npos; ++start) {
        const std::size_t end = text.find('>', start);
        if (end == text.npos) break;
        const int letter = firstPicture + std::atoi(text.c_str() + start + tag.size());
        text.replace(start, end + 1 - start,
                     {char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 0x3F)), char(0x80 | (letter & 0x3F))});
    }
    return text;
}

// Made with the first GUI hook.
struct Panels {
    ~Panels() {
        if (!context) return;
        // card is set together with the OpenGL backend, so it also tells whether there is one to
        // shut down. That has to happen while the context still exists.
        if (card) ImGui_ImplOpenGL3_Shutdown();
        ImGui::DestroyContext(context);
    }
    void Start();
    void Build();
    void Draw();
    bool Covers(Vec2 point) const;

    ImGuiContext* context = nullptr;
    std::shared_ptr<void> card;
    // Counted from the top of the screen, as ImGui does.
    std::vector<ImVec4> covered;  // corners of what is drawn
    std::string clipboard;        // must outlive the call that reads it
    // The last state told to Input, so that Build writes there only on a change.
    bool wantsText = false;
    int count = 0;  // of what the hooks have drawn: tells equal labels apart
};

void Panels::Start() {
    context = ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Keeps ImGui from writing its window settings to a file.
    io.IniFilename = nullptr;
    // Each key is its own index, so Build can set KeysDown by the same number.
    for (const auto& [key, name] : editingKeys) io.KeyMap[key] = key;
    io.GetClipboardTextFn = [](void*) {
        std::string& text = global<Panels>().clipboard;
        return (text = global<Device>().ReadClipboard()).c_str();
    };
    io.SetClipboardTextFn = [](void*, const char* text) { global<Device>().WriteClipboard(text); };
    // Part takes the first font as regular and the last as bold. A missing file is replaced by
    // ImGui's own font, so there are two in any case.
    for (const std::string name : {"fonts/NotoSans-Regular.ttf", "fonts/NotoSans-Bold.ttf"}) {
        const std::string font = global<Assets>().Find(name);
        if (font.empty()) io.Fonts->AddFontDefault();
        else io.Fonts->AddFontFromFileTTF(font.c_str(), letterSize);
    }
    AddPictures(*io.Fonts, io.Fonts->Fonts.front());
}

// A window that isn't seen itself.
void BeginScreen(const char* name, int flags) {
    // Covers the whole display. The caller has to end the window.
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});  // nothing is cut off at the screen's edge
    ImGui::PushStyleVar(ImGuiStyleVar_WindowBorderSize, 0);
    ImGui::Begin(name, nullptr,
                 flags | ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove);
    // Begin has read the values by now, and windows opened inside should have their usual padding.
    ImGui::PopStyleVar(2);
}

void Panels::Build() {
    World& world = global<World>();
    // Nothing is set up until there is a hook. Afterwards frames go on even without hooks, so the
    // last panels vanish from the screen.
    if (!context && !world.HasGui()) return;
    if (!context) Start();

    const Input& input = global<Input>();
    const Device& device = global<Device>();
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {float(device.width), float(device.height)};
    // ImGui wants a time above 0, even when the frame took none.
    io.DeltaTime = std::max(FrameTime(), 0.001f);
    const Finger* finger = input.fingers.empty() ? nullptr : &input.fingers.front();
    // A finger goes before the mouse. The mouse alone only moves the pointer here; a press needs
    // an entry in fingers, and from the phase Ended on it counts as let go.
    const Vec2 at = finger ? finger->at : input.mouse;
    // Input counts from below, ImGui from above: at a height of 1000, 200 becomes 800.
    io.MousePos = {at.x, io.DisplaySize.y - at.y};
    io.MouseDown[0] = finger && finger->phase < Finger::Ended;
    io.MouseWheel = input.wheel.y;
    io.KeyCtrl = input.IsDown("left ctrl") || input.IsDown("right ctrl");
    io.KeyShift = input.IsDown("left shift") || input.IsDown("right shift");
    for (const auto& [key, name] : editingKeys) io.KeysDown[key] = input.IsDown(name);
    io.AddInputCharactersUTF8(input.typed.c_str());

    ImGui::NewFrame();
    covered.clear();
    // Starting from 0 gives a part the same number in each frame as long as the hooks draw in the
    // same order. ImGui needs that to follow a press over several frames.
    count = 0;
    BeginScreen("screen", ImGuiWindowFlags_NoBringToFrontOnFocus);
    world.CallGui();
    ImGui::End();
    ImGui::Render();
    if (io.WantTextInput != wantsText) global<Input>().wantsText = wantsText = io.WantTextInput;
}

void Panels::Draw() {
    // There is no draw data before the first Render.
    if (!context || !ImGui::GetDrawData()) return;
    // The backend waits for the first drawing, so Build needs no graphics card.
    if (!card) {
        card = global<engine::Window>().Card();
        ImGui_ImplOpenGL3_Init("#version 330");
        ImGui_ImplOpenGL3_CreateDeviceObjects();
        // This frame was built before its letters stood on the card.
        for (int i = 0; i < ImGui::GetDrawData()->CmdListsCount; ++i)
            for (ImDrawCmd& command : ImGui::GetDrawData()->CmdLists[i]->CmdBuffer)
                command.TextureId = ImGui::GetIO().Fonts->TexID;
    }
    ImGui_ImplOpenGL3_RenderDrawData(ImGui::GetDrawData());
}

bool Panels::Covers(Vec2 point) const {
    // The areas count from the top, the point from below. Right and lower edges don't belong to an
    // area, so neighbours share no point.
    const float y = float(global<Device>().height) - point.y;
    return std::any_of(covered.begin(), covered.end(), [&](const ImVec4& area) {
        return point.x >= area.x && point.x < area.z && y >= area.y && y < area.w;
    });
}

// One part of a panel: stands at its place, with its look.
class Part {
public:
    // The widget must be drawn while the Part lives: the constructor pushes number, font and
    // colour, and the destructor pops them.
    explicit Part(const Place& place, const Look& look = {}) {
        Panels& panels = global<Panels>();
        ImGui::PushID(panels.count++);
        // A place with nothing but a width follows the part before it. To stand at 0, 0 a part
        // needs a height.
        if (place.x > 0 || place.y > 0 || place.height > 0) ImGui::SetCursorPos({place.x, place.y});
        if (place.width > 0) ImGui::SetNextItemWidth(place.width);
        const ImVector<ImFont*>& letters = ImGui::GetIO().Fonts->Fonts;
        ImGui::PushFont(look.isBold ? letters.back() : letters.front());
        // The scale belongs to the window and isn't on a stack, so the destructor sets it back to
        // 1.
        ImGui::SetWindowFontScale(std::max(look.size, 1.f) / letterSize);
        const Colour& colour = look.colour;
        ImGui::PushStyleColor(ImGuiCol_Text, ImVec4{colour.r, colour.g, colour.b, colour.a});
    }
    ~Part() {
        // Asks for the last item drawn, so a Part should hold a single widget.
        const ImVec2 low = ImGui::GetItemRectMin(), high = ImGui::GetItemRectMax();
        global<Panels>().covered.push_back({low.x, low.y, high.x, high.y});
        ImGui::PopStyleColor();
        ImGui::SetWindowFontScale(1);
        ImGui::PopFont();
        ImGui::PopID();
    }
    // A copy would pop everything twice.
    Part(const Part&) = delete;
    Part& operator=(const Part&) = delete;
};

ImVec2 SizeOf(const Place& place) { return {place.width, place.height}; }

class Padding {  // makes fields and sliders as high as their place
public:
    explicit Padding(const Place& place) {
        // Must come after the Part, whose font scale decides GetFontSize. With letters 18 high and
        // a place of 40, (40 - 18) / 2 = 11 goes above and below.
        ImVec2 padding = ImGui::GetStyle().FramePadding;
        if (place.height > 0) padding.y = std::max((place.height - ImGui::GetFontSize()) / 2, 0.f);
        ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, padding);
    }
    ~Padding() { ImGui::PopStyleVar(); }
    Padding(const Padding&) = delete;
    Padding& operator=(const Padding&) = delete;
};

}

bool Button(const std::string& label, const Place& place, const Look& look) {
    const Part part(place, look);
    return ImGui::Button(WithPictures(label).c_str(), SizeOf(place));
}

// True in each frame while it is held down, where Button is true once when it is let go.
bool HeldButton(const std::string& label, const Place& place, const Look& look) {
    const Part part(place, look);
    ImGui::Button(label.c_str(), SizeOf(place));
    return ImGui::IsItemActive();
}

void Text(const std::string& text, const Place& place, const Look& look) {
    const Part part(place, look);
    const std::string shown = WithPictures(text);
    // Centred in the window, whatever the place's x: a text 100 wide in a window of 400 starts at
    // 150.
    if (look.isCentred) ImGui::SetCursorPosX((ImGui::GetWindowWidth() - ImGui::CalcTextSize(shown.c_str()).x) / 2);
    ImGui::AlignTextToFramePadding();  // as high as the text of a button beside it
    // 0 means the right end of the window's content.
    if (look.wraps) ImGui::PushTextWrapPos(0);
    ImGui::TextUnformatted(shown.c_str());
    if (look.wraps) ImGui::PopTextWrapPos();
}

// A button with one colour for all its states, so it looks still under the pointer.
void Box(const std::string& text, const Place& place, const Look& look) {
    const Part part(place, look);
    const ImVec4 ground = look.ground ? ImVec4(look.ground->r, look.ground->g, look.ground->b, look.ground->a)
                                      : ImGui::GetStyle().Colors[ImGuiCol_WindowBg];
    ImGui::PushStyleColor(ImGuiCol_Button, ground);
    ImGui::PushStyleColor(ImGuiCol_ButtonHovered, ground);
    ImGui::PushStyleColor(ImGuiCol_ButtonActive, ground);
    ImGui::Button(text.c_str(), SizeOf(place));
    ImGui::SetItemAllowOverlap();  // what is drawn over it can be pressed
    ImGui::PopStyleColor(3);
}

bool Toggle(const std::string& label, bool& value, const Place& place) {
    const Part part(place);
    return ImGui::Checkbox(label.c_str(), &value);
}

bool Slider(const std::string& label, float& value, float low, float high, const Place& place, float thumbWidth) {
    const Part part(place);
    const Padding padding(place);
    ImGui::PushStyleVar(ImGuiStyleVar_GrabMinSize, std::max(thumbWidth, ImGui::GetStyle().GrabMinSize));
    // The empty format leaves out the number on the slider.
    const bool isChanged = ImGui::SliderFloat(label.c_str(), &value, low, high, "");
    ImGui::PopStyleVar();
    return isChanged;
}

bool Field(const std::string& label, std::string& text, const Place& place) {
    const Part part(place);
    const Padding padding(place);
    return ImGui::InputText(label.c_str(), &text);
}

// Lies behind all windows and isn't noted in covered. The points go to ImGui unchanged, so their y
// counts from the top.
void Line(const std::vector<Vec2>& points, const Colour& colour) {
    std::vector<ImVec2> line;
    for (const Vec2 point : points) line.emplace_back(point.x, point.y);
    ImGui::GetBackgroundDrawList()->AddPolyline(
        line.data(), int(line.size()), ImGui::ColorConvertFloat4ToU32({colour.r, colour.g, colour.b, colour.a}), 0, 2);
}

void Beside() {
    // An item from 100 to 180 gives 260. When that is beyond the content, the next part simply
    // starts a new line.
    const float next = 2 * ImGui::GetItemRectMax().x - ImGui::GetItemRectMin().x;  // if it is as wide as the last
    if (next < ImGui::GetWindowPos().x + ImGui::GetWindowContentRegionMax().x) ImGui::SameLine();
}

// place goes both ways: its position counts only when the window appears, its size only once, and
// then it receives where the window really is. A caller who keeps it thus follows the dragging.
// Without a width ImGui chooses the size.
Window::Window(const std::string& title, Place& place, bool canBeDragged) {
    ImGui::SetNextWindowPos({place.x, place.y}, ImGuiCond_Appearing);
    if (place.width > 0) ImGui::SetNextWindowSize(SizeOf(place), ImGuiCond_Once);
    ImGui::Begin(title.c_str(), nullptr, canBeDragged ? 0 : ImGuiWindowFlags_NoMove);
    const ImVec2 at = ImGui::GetWindowPos(), size = ImGui::GetWindowSize();
    place = {at.x, at.y, size.x, size.y};
    global<Panels>().covered.push_back({at.x, at.y, at.x + size.x, at.y + size.y});
}

// ImGui wants an End for each Begin, even if the window is folded up.
Window::~Window() { ImGui::End(); }

// Opens a second window over the whole display and gives it the focus, which brings it before the
// others for as long as it is drawn.
Front::Front() {
    ImGui::SetNextWindowFocus();
    BeginScreen("front", 0);
}

Front::~Front() { ImGui::End(); }

bool Covers(Vec2 screen) { return global<Panels>().Covers(screen); }

}

namespace engine {

// Both hooks look up Panels only when they run.
void StartGui(Engine& engine) {
    engine.At(Engine::Stage::Layout, {nullptr, [] { global<gui::Panels>().Build(); }});
    global<Painters>().onScreen.Add(nullptr, [] { global<gui::Panels>().Draw(); });
}

}
