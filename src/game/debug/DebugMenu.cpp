#include "game/debug/DebugMenu.h"

#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "game/debug/DebugPages.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/menu/MenuControl.h"

#include <charconv>
#include <map>

namespace game {

namespace {

struct Row {
    bool isNew = true;
    std::map<std::string, std::string> texts;  // of the fields, by their labels
};

class DebugMenuWindow : public Component {
protected:
    void Created() override {
        global<MenuControl::Events>().PaneHiddenEvent.Add(this, [](PaneType) { DebugMenu::ClearCommands(); });
    }
    void Frame() override {
        bool& isOpen = global<DebugMenu>().isOpen;
        if (global<Input>().WentDown("f12")) isOpen = !isOpen;
        const bool needsMouse = isOpen && global<GameStatusHolder>().gameStatus == GameStatus::Ingame;
        if (std::exchange(holdsLevel, needsMouse) == needsMouse) return;
        if (needsMouse) GameController::OnInGamePopupShow();
        else GameController::OnIngamePopupClose();
    }
    void Gui() override {
        if (!global<DebugMenu>().isOpen) return;
        const gui::Window window("Debug menu (F12)", place);
        const std::string shown = lastPane;
        const auto pages = DebugPages();
        for (const DebugPage& page : pages) {
            if (&page != &pages.front()) gui::Beside();
            if (gui::Button(page.name, {}, {.colour = page.name == shown ? chosen : Colour()})) lastPane = page.name;
        }
        for (const DebugPage& page : pages) {
            if (page.name != shown) continue;
            DebugRow();
            page.draw();
        }
    }

private:
    static constexpr Colour chosen{1, 0.75f, 0.3f, 1};

    bool holdsLevel = false;
    std::string lastPane = "Custom";
    gui::Place place{20, 20, 780, 420};
    DESCRIBED(DebugMenuWindow)
};
DESCRIBE(DebugMenuWindow, Component) {}

}

std::span<const DebugPage> DebugPages() {
    static constexpr DebugPage pages[] = {
        {"Levels", &LevelsPage},     {"Game", &GamePage},    {"Menu", &MenuPage},       {"Modes", &ModesPage},
        {"Crates", &CratesPage},     {"Lang", &LangPage},    {"Account", &AccountPage}, {"Scenes", &ScenesPage},
        {"Services", &ServicesPage}, {"Custom", &CustomPage}};
    return pages;
}

void DebugMenu::Show() {
    const Ref<Object> object = NewObject("DebugMenu");
    object->KeepAcrossLoads();
    object->Add<DebugMenuWindow>();
}

void DebugRow() { global<Row>().isNew = true; }

bool DebugButton(const std::string& label, bool isOn) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    constexpr Colour grey{0.5f, 0.5f, 0.5f, 1};
    return gui::Button(label, {}, {.colour = isOn ? Colour() : grey}) && isOn;
}

void DebugLabel(const std::string& text) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    gui::Text(text);
}

std::optional<std::string> DebugInput(const std::string& label) {
    if (!std::exchange(global<Row>().isNew, false)) gui::Beside();
    std::string& text = global<Row>().texts[label];
    gui::Field("##text", text, {.width = 80});
    return DebugButton(label) ? std::optional(text) : std::nullopt;
}

std::optional<int> DebugNumber(const std::string& label, int otherwise) {
    const std::optional<std::string> text = DebugInput(label);
    if (!text) return {};
    int number = 0;
    const auto [end, problem] = std::from_chars(text->data(), text->data() + text->size(), number);
    return problem == std::errc() && end == text->data() + text->size() ? number : otherwise;
}

void CustomPage() {
    if (DebugButton("Clear")) DebugMenu::ClearCommands();
    std::erase_if(global<DebugMenu>().localCommands, [](const DebugMenu::DebugCommand& command) {
        return !command.action.GetKeeper().IsAlive() || !command.inputFieldAction.GetKeeper().IsAlive();
    });
    for (const DebugMenu::DebugCommand& command : std::vector(global<DebugMenu>().localCommands)) {
        if (command.type == DebugMenu::DebugCommand::UIType::Row) DebugRow();
        else if (command.type == DebugMenu::DebugCommand::UIType::Button) {
            if (DebugButton(command.name, command.interactible)) command.action();
        } else if (const auto text = DebugInput(command.name)) command.inputFieldAction(*text);
    }
}

}
