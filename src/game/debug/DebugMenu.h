// A panel for who works on the game: it begins any hunt, fills the purse and changes the language. Started with
// --debug-menu; F12 opens and closes it. Screens may add commands of their own to its last page:
//
//     DebugMenu::AddButtonCommand("Finish upgrade", {this, &Upgrade::Finish});
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/modes/MissionModes.h"

namespace engine {
class InputField;
class Label;
}

namespace game {

class DebugMenu : public PersistentSingleton<DebugMenu> {
public:
    struct DebugCommand {
        enum class UIType { Row, Button, InputField };
        UIType type = UIType::Row;
        std::string name;
        Callback<> action;
        Callback<std::string> inputFieldAction;
        bool interactible = true;
    };
    struct Wanted {  // global<DebugMenu::Wanted>()
        bool isWanted = false;
        std::vector<DebugCommand> localCommands;  // until the menu's page is left
    };

    static void Init();
    static void AddRowCommand();
    static void AddButtonCommand(const std::string& name, Callback<> action, bool interactible = true);
    static void AddInputFieldCommand(const std::string& name, Callback<std::string> action);
    static void ClearCommands();

    void ChangeDebug();
    void PlayDebugLevel();
    DESCRIBED(DebugMenu)

protected:
    void Created() override;
    void Frame() override;

private:
    static std::string GetDebugString();  // how the program stands, a line for each fact
    void Redraw();  // its pages, and the one that is open
    void NewRow();
    void AddButton(const std::string& name, Callback<> action, bool isInteractive = true);
    void AddInput(const std::string& name, Callback<std::string> action);
    void Levels();
    void Menu();
    void Lang();
    void Account();
    void Custom();

    Ref<Object> panel, tabs, rows, currentRow;
    Ref<Label> status;
    std::string lastPane = "Custom";
    MissionModes missionType = MissionModes::Mission;
    bool isReef = false;
    int currentMission = 0;
};

}
