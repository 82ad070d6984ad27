// A window for who works on the game: it begins any hunt, fills the purse, opens the scenes that show single things.
// Started with --debug-menu; F12 opens and closes it. Screens may add commands of their own to its last page:
//
//     DebugMenu::AddButtonCommand("Finish upgrade", {this, &Upgrade::Finish});
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "engine/program/Journey.h"

#include <string>
#include <vector>

namespace game {

using namespace engine;

struct DebugMenu {
    struct DebugCommand {
        enum class UIType { Row, Button, InputField };
        UIType type = UIType::Row;
        std::string name;
        Callback<> action;
        Callback<std::string> inputFieldAction;
        bool interactible = true;
    };
    std::vector<DebugCommand> localCommands;  // until the menu's pane is left, or their owner is gone
    bool isOpen = false;
    std::string lastPane = "Custom";
    std::string heldStatus;  // of the level that waits while the menu is open, as it was before

    static void Show();         // from now on F12 opens it
    static JourneyWord Word();  // presses its buttons

    static void AddRowCommand() { Add({}); }
    static void AddButtonCommand(const std::string& name, Callback<> action, bool interactible = true) {
        Add({.type = DebugCommand::UIType::Button,
             .name = name,
             .action = std::move(action),
             .interactible = interactible});
    }
    static void AddInputFieldCommand(const std::string& name, Callback<std::string> action) {
        Add({.type = DebugCommand::UIType::InputField, .name = name, .inputFieldAction = std::move(action)});
    }
    static void ClearCommands() { global<DebugMenu>().localCommands.clear(); }
    static void ForgetTheGone() {
        std::erase_if(global<DebugMenu>().localCommands, [](const DebugCommand& command) {
            return !command.action.GetKeeper().IsAlive() || !command.inputFieldAction.GetKeeper().IsAlive();
        });
    }

private:
    static void Add(DebugCommand command) {  // players have no menu that would ever clear the list
        ForgetTheGone();
        command.action.LetGo();
        command.inputFieldAction.LetGo();
        global<DebugMenu>().localCommands.push_back(std::move(command));
    }
};

}
