// The menu: a stack of full-screen panes, the shown one on top. Changing them takes a moment, in which neither the back
// key nor a press counts; while a page appears, the back key alone has to wait.
#pragma once

#include "game/foundation/MenuHold.h"
#include "game/foundation/MenuInput.h"
#include "game/foundation/Phase.h"
#include "game/foundation/SingleInstances.h"
#include "game/menu/PaneType.h"
#include "game/ui/EscapeButtonHandler.h"

namespace game {

class Pane;
struct Outcome;

class MenuControl : public SceneComponent<MenuControl>, public IEscapeBackable {
public:
    struct Events {
        Event<PaneType> PaneWillShowEvent, PaneShownEvent,
            PaneHiddenEvent;                  // global<MenuControl::Events>().PaneShownEvent
        Event<LevelPhase, bool> OpenedEvent;  // the phase before, and whether the menu opened with a certain page
    };

    void ShowPane(PaneType paneToShow, bool canBackToPrevious = true);
    void GoBack() { GoBackTo(PaneType::None); }
    void GoBackTo(PaneType paneToBackTo);
    void CloseAllPanes();
    void Leave(PaneType lockedPane);  // also if it's only below the shown one
    void ForceArmoryPane();
    void ForceArmoryPaneFromPvP();
    void ForceCharacterPane();
    void RefreshCurrentPane();
    PaneType GetCurrentPaneType() const;

    static void GoToStageMenu();       // closes all popups and logs in again
    static void SessionTicketPopup();  // another device has taken over the session; leads to the map
    static void ServiceErrorPopup(const Outcome& outcome, Callback<> onClose = {});  // either of them

    // Of the menu's buttons.
    void ShowShopPane();
    void ShowCrateShop();  // closes all popups first
    void ShowWeaponUpgrades();
    void ShowStagePane();
    void ShowCharacterPane();

    void EscapeButtonAction() override;
    void UnlockTopPane();

    // For panes.
    void PaneWillHide(Pane& pane);
    void PaneHidden(Pane& pane);
    void PaneShown(Pane& pane);

    std::vector<Ref<Pane>> panes;
    DESCRIBED(MenuControl)

protected:
    void Created() override;
    void Started() override;
    void Destroyed() override;
    void PauseChanged(bool isPaused) override;

private:
    Ref<Pane> FindPane(PaneType type) const;
    Ref<Pane> Top() const;
    bool IsAtRest() const;
    void Push(PaneType type);
    bool OpenFirstMenu();  // whether somebody has asked for its page
    void ShowTopPane();
    void ShowExitPopup();
    void ForceStack(std::initializer_list<PaneType> types);

    std::vector<Ref<Pane>> paneStack;
    bool canShowTopPane = true;
    std::optional<MenuHold> hold;  // while panes change
};

}
