/*
 * Draws the debug window and gives its pages their buttons, labels and fields. A page is a
 * function called in each frame: it draws a control and learns in the same call whether it was
 * pressed. The controls share a Row, which holds the layout and the typed texts, and an Asked,
 * through which a journey presses a button without a mouse. Apart from drawing, the window holds a
 * running level while it is open and lets it go afterwards.
 */
#include "game/debug/DebugMenu.h"

#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/content/TSVData.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/Phase.h"
#include "game/hud/MissionGUIController.h"
#include "game/menu/MenuControl.h"
#include "game/ui/PopupManager.h"

#include <map>

namespace game {

namespace {

// isNew is used up by the first control after DebugRow(); those that follow are placed beside it.
struct Row {
    bool isNew = true;
    std::map<std::string, std::string> texts;  // of the fields, by their labels
};

struct Asked {  // by a journey: a button, and what stands in its field
    std::string label, text;
};

class DebugMenuWindow : public Component {
protected:
    void Created() override {
        const Device& device = global<Device>();
        // Leaves the same margin on both sides: with x at 20, a screen 640 wide narrows the window
        // from 780 to 600.
        place.width = std::min(place.width, float(device.width) - 2 * place.x);
        place.height = std::min(place.height, float(device.height) - 2 * place.y);
        global<MenuControl::Events>().PaneHiddenEvent.Add(this, [](PaneType) {
            DebugMenu::ClearCommands();
            global<Row>().texts.clear();
        });
    }
    void Frame() override {
        bool& isOpen = global<DebugMenu>().isOpen;
        if (global<Input>().WentDown("f12")) isOpen = !isOpen;
        const bool isAsked = PopupManager::HasActivePopups();  // by what a page of it has opened over a level
        // A popup keeps the level held only if the menu held it already, so closing the menu under
        // a popup doesn't resume play, while a popup of the level's own never starts a hold here.
        const bool needsMouse = (isOpen || (holdsLevel && isAsked)) && Phase::IsPlaying();
        // The controller is told only when the need changes, not in each frame.
        if (std::exchange(holdsLevel, needsMouse) == needsMouse) return;
        // Taken before the level is held, since the hold would change what it tells.
        global<DebugMenu>().heldStatus = needsMouse ? GetDebugString() : "";
        if (needsMouse) MissionGUIController::OnInGamePopupShow();
        else MissionGUIController::OnIngamePopupClose();
    }
    void Gui() override {
        std::string& lastPane = global<DebugMenu>().lastPane;
        // A copy, because a page button below may change lastPane halfway through; the new page is
        // then drawn from the next frame.
        const std::string shown = global<DebugMenu>().isOpen ? lastPane : "";
        // Typed texts go when the page changes or the menu closes, before any field of the new
        // page is drawn.
        if (std::exchange(drawnPane, shown) != shown) global<Row>().texts.clear();
        if (shown.empty()) return;
        const gui::Window window("Debug menu (F12)", place);
        DebugRow();
        // The button of the page in view is greyed.
        for (const DebugPage& page : DebugPages())
            if (DebugButton(page.name, page.name != shown)) lastPane = page.name;
        for (const DebugPage& page : DebugPages()) {
            if (page.name != shown) continue;
            DebugRow();
            page.draw();
        }
    }

private:
    bool holdsLevel = false;
    std::string drawnPane;  // none while it is closed
    gui::Place place{20, 20, 780, 420};
    DESCRIBED(DebugMenuWindow)
};
DESCRIBE(DebugMenuWindow, Component) {}

Sequence PressButton(std::vector<std::string> words) {
    if (words.empty() || words.size() > 3) throw std::runtime_error("debug PAGE BUTTON TEXT");
    // Missing words become empty: without a button the page is just opened.
    words.resize(3);
    if (!Find<DebugMenuWindow>()) DebugMenu::Show();
    auto& asked = global<Asked>();
    asked = {words[1], words[2]};
    global<DebugMenu>().lastPane = words[0];
    global<DebugMenu>().isOpen = true;
    // Waits two frames at least, and up to five while the button hasn't been found. DebugButton
    // empties the request once it is met.
    for (int frames = 0; frames < 2 || (frames < 5 && !asked.label.empty()); ++frames) co_await NextFrame();
    // Takes the request back even when it fails, so that it can't press a button of that name
    // later.
    if (!std::exchange(asked, {}).label.empty()) throw std::runtime_error("there is no such button, or it is greyed");
}

}

std::span<const DebugPage> DebugPages() {
    // Static, so the span stays valid after the return. lastPane and a journey find a page by
    // these names.
    static constexpr DebugPage pages[] = {
        {"Levels", &LevelsPage},   {"Places", &PlacesPage}, {"Match", &MatchPage},       {"Game", &GamePage},
        {"Menu", &MenuPage},       {"Modes", &ModesPage},   {"Crates", &CratesPage},     {"Lang", &LangPage},
        {"Account", &AccountPage}, {"Scenes", &ScenesPage}, {"Services", &ServicesPage}, {"Custom", &CustomPage}};
    return pages;
}

void DebugMenu::Show() {
    const Ref<Object> object = NewObject("DebugMenu");
    // One window serves the whole run, through changes of scene.
    object->KeepAcrossLoads();
    object->Add<DebugMenuWindow>();
}

JourneyWord DebugMenu::Word() {
    return {"debug",
            "debug PAGE BUTTON TEXT: opens a page of the debug menu, presses a button; the text goes into its field",
            &PressButton};
}

void DebugRow() { global<Row>().isNew = true; }

bool DebugButton(const std::string& label, bool isOn) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    constexpr Colour grey{0.5f, 0.5f, 0.5f, 1};
    const bool isPressed = gui::Button(label, {}, {.colour = isOn ? Colour() : grey});
    // A greyed button neither reports a press nor uses up a journey's request. Labels must not be
    // empty, as an empty one would match an Asked that holds nothing.
    if (!isOn || global<Asked>().label != label) return isPressed && isOn;
    global<Asked>() = {};
    return true;
}

void DebugLabel(const std::string& text, const Colour& colour) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    gui::Text(text, {}, {.colour = colour, .wraps = true});
}

std::optional<std::string> DebugInput(const std::string& label) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    std::string& text = global<Row>().texts[label];
    // Has to come before DebugButton, which empties the request.
    if (global<Asked>().label == label) text = global<Asked>().text;
    gui::Field("##text", text, {.width = 80});
    return DebugButton(label) ? std::optional(text) : std::nullopt;
}

void ClearDebugInput(const std::string& label) { global<Row>().texts.erase(label); }

// Nothing means "not pressed"; pressed with text that is no number gives the fallback.
std::optional<int> DebugNumber(const std::string& label, int otherwise) {
    const std::optional<std::string> text = DebugInput(label);
    int number = 0;
    if (!text) return {};
    return ParseCell(*text, number) ? number : otherwise;
}

void CustomPage() {
    if (DebugButton("Clear")) DebugMenu::ClearCommands();
    // Drops commands whose owner is gone before any of them can be called.
    DebugMenu::ForgetTheGone();
    // Walks a copy, since an action may add commands or clear the list.
    for (const DebugMenu::DebugCommand& command : std::vector(global<DebugMenu>().localCommands)) {
        if (command.type == DebugMenu::DebugCommand::UIType::Row) DebugRow();
        else if (command.type == DebugMenu::DebugCommand::UIType::Button) {
            if (DebugButton(command.name, command.interactible)) command.action();
        } else if (const auto text = DebugInput(command.name)) command.inputFieldAction(*text);
    }
}

}
