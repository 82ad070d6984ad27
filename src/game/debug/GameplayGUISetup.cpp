// Layouts for the numbered elements of the level's display, beside that of its template: for fingers. Who works on the
// game tries and changes them by the last page of the debug menu.
#include "engine/canvas/Layout.h"
#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "game/debug/DebugMenu.h"
#include "game/hud/DeskForm.h"
#include "game/hud/GUIElement.h"
#include "game/hud/GameGUI.h"

namespace game {

struct GUIElementSettings {
    Vec2 corner, at;  // of the screen: 0 left or bottom, 1 right or top; and from there
    DESCRIBED(GUIElementSettings)
};
DESCRIBE(GUIElementSettings) { FIELDS(corner, at); }

struct GUISettings {
    std::vector<GUIElementSettings> guiElements;  // by number; the others stay where they are
    std::string methodToRun;                      // of the setup, when the layout is chosen; may be left out
    DESCRIBED(GUISettings)
};
DESCRIBE(GUISettings) { FIELDS(guiElements, methodToRun); }

class GameplayGUISetup : public Component {
protected:
    void Started() override {
        settingsGUI.insert(settingsGUI.begin(), GUISettings{{}, "ShowBulletAmount"});
        SaveCurrent();
        DebugMenu::AddButtonCommand("Next layout", {this, &GameplayGUISetup::LoadNext});
        DebugMenu::AddButtonCommand("Keep layout", {this, &GameplayGUISetup::SaveCurrent});
    }

private:
    void Load(int number) {
        no = number;
        const GUISettings& settings = settingsGUI.at(std::size_t(no));
        for (std::size_t i = 0; i < settings.guiElements.size(); ++i) {
            const Ref<GUIElement> element = gameGUI->FindElement(int(i));
            if (!element) continue;  // this display has none of that number
            element->Owner().Get<DeskForm>()->ShowForFingers(
                {settings.guiElements[i].corner, settings.guiElements[i].at});
        }
        if (uiVertical) uiVertical->Call("ShowForFingers");
    }
    void LoadNext() {
        Load((no + 1) % int(settingsGUI.size()));
        if (const std::string& method = settingsGUI[std::size_t(no)].methodToRun; !method.empty()) CallLater(method, 0);
    }
    // A magazine that takes no touches leaves its place to the finger that aims.
    void HideBulletAmount() { SetMagazineTouchable(false); }
    void ShowBulletAmount() { SetMagazineTouchable(true); }
    void SetMagazineTouchable(bool isTouchable) {
        const Ref<GUIElement> element = gameGUI->FindElement(GameGUI::Reload);
        if (!element) return;
        const Ref<Group> magazine = element->Owner().Get<Group>();
        magazine->blocksTouches = magazine->isInteractive = isTouchable;
        magazine->Changed();
    }
    void SaveCurrent() {
        std::vector<GUIElementSettings>& places = settingsGUI.at(std::size_t(no)).guiElements;
        places.clear();
        for (const Ref<GUIElement>& element : gameGUI->GetElements()) {
            const auto place = element ? element->Owner().Get<DeskForm>()->ForFingers() : DeskForm::Place();
            places.push_back({place.corner, place.at});
        }
    }

    Ref<GameGUI> gameGUI;
    Ref<SafeArea> uiVertical;              // the edges on which its elements hang
    std::vector<GUISettings> settingsGUI;  // the template's own is the first
    int no = 0;
    DESCRIBED(GameplayGUISetup)
};
DESCRIBE(GameplayGUISetup, Component) {
    FIELDS(gameGUI, uiVertical, settingsGUI);
    OPERATIONS(Load, LoadNext, SaveCurrent, HideBulletAmount, ShowBulletAmount);
}

}
