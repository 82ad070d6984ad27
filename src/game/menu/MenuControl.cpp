/*
 * Moves between the menu's pages by a stack whose last entry is the page to show. A change edits
 * the stack first and then hides the old page; when that is gone, PaneHidden shows the new top.
 * From PaneWillHide on, `hold` keeps input back until PaneShown, or only until the next page
 * starts to appear if that takes time. ForceStack replaces the whole stack, with canShowTopPane
 * off while the old pages close.
 */
#include "game/menu/MenuControl.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/StringManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/Pane.h"
#include "game/menu/TopBar.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

DESCRIBE(MenuControl, Component) {
    FIELDS(panes);
    OPERATIONS(GoBack, ShowShopPane, ShowWeaponUpgrades, ShowStagePane, ShowCharacterPane, UnlockTopPane);
}

namespace {

// ShowPane takes these off the stack when another page is opened from them.
bool IsOfAMode(PaneType pane) {
    return pane == PaneType::SurvivalStage || pane == PaneType::ExterminationStage || pane == PaneType::PvPArena;
}
bool BeginsHunts(PaneType pane) {
    return pane == PaneType::Stage || pane == PaneType::SurvivalStage || pane == PaneType::ExterminationStage;
}

}

void MenuControl::Created() {
    EquippedGun::TakeBack();
    TimeManager::ResetTimelines();
    global<Device>().maySleep = false;
}

void MenuControl::Started() {
    for (const Ref<Pane>& pane : panes) pane->InitOnce();
    if (const Ref<TopBar> bar = TopBar::Instance()) bar->Show();
    EscapeButtonHandler::Register(*this);  // before the first pane, which may open a popup: the newest hears the key
    // Read before Phase::Enter overwrites it. OpenFirstMenu asks for the phase as well, so it too
    // must run before that call.
    const LevelPhase before = Phase::Now();
    const bool isLed = OpenFirstMenu();
    global<Device>().frameRate = 60;
    Phase::Enter(LevelPhase::Menu);
    global<Events>().OpenedEvent.Raise(before, isLed);
    // Done after the event, so that its listeners can still read lastPlayedMission.
    TemporaryData::ResetMenuLoad();
    if (const Ref<TopBar> bar = TopBar::Instance()) bar->Refresh();
    global<PlayerWeapons::Events>().onPartImported.Add(
        this, [this](WeaponType, int, UpgradableParts) { RefreshCurrentPane(); });
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &MenuControl::RefreshCurrentPane);
    global<LangChangeHandler>().onRefresh.Add(this, &MenuControl::RefreshCurrentPane);
}

void MenuControl::Destroyed() {
    // Gives input back if the menu goes away in the middle of a change.
    hold.reset();
    EscapeButtonHandler::Deregister(*this);
}

void MenuControl::PauseChanged(bool isPaused) {
    // A page that is still coming or going is left alone.
    if (!isPaused && IsAtRest()) RefreshCurrentPane();
}

Ref<Pane> MenuControl::FindPane(PaneType type) const {
    const auto found =
        std::find_if(panes.begin(), panes.end(), [&](const Ref<Pane>& pane) { return pane->type == type; });
    return found == panes.end() ? nullptr : *found;
}

// With no page on the stack, enabled input is enough.
bool MenuControl::IsAtRest() const { return MenuInput::InputEnabled() && !(Top() && Top()->IsAppearing()); }
Ref<Pane> MenuControl::Top() const { return paneStack.empty() ? nullptr : paneStack.back(); }
PaneType MenuControl::GetCurrentPaneType() const { return paneStack.empty() ? PaneType::None : Top()->type; }

void MenuControl::Push(PaneType type) {
    // A type without a page is skipped silently. Nothing is shown yet; that is left to
    // ShowTopPane.
    if (const Ref<Pane> pane = FindPane(type)) paneStack.push_back(pane);
}

void MenuControl::RefreshCurrentPane() {
    if (const Ref<Pane> top = Top()) top->Refresh();
}

void MenuControl::ShowPane(PaneType paneToShow, bool canBackToPrevious) {
    const Ref<Pane> current = Top();
    const Ref<Pane> target = FindPane(paneToShow);
    if (!target) return global<Log>().Fault("MenuControl.panes has no page " + NameOf(paneToShow));
    // Opening the page that is already on top must not hide it, so it is only refreshed.
    if (target == current) return target->Refresh();  // perhaps on another tab
    if (paneToShow == PaneType::Stage) Lesson::Tell(Happened::MapShown);
    if (paneToShow == PaneType::WeaponUpgrades) Lesson::Tell(Happened::ArmoryShown);
    if (paneToShow == PaneType::Shop) Lesson::Tell(Happened::ShopShown);
    if (!canBackToPrevious && current) paneStack.pop_back();
    // From Main, Stage, PvPArena to WeaponUpgrades the stack becomes Main, Stage, WeaponUpgrades.
    if (current && IsOfAMode(current->type)) std::erase(paneStack, current);  // back leads to the map
    // The removals above may have laid the target bare, as on the way from SurvivalStage to Stage;
    // it must not be on the stack twice.
    if (GetCurrentPaneType() != paneToShow) paneStack.push_back(target);
    // PaneHidden brings up the target once the old page is gone. Without an old page that call
    // would not come, so the target is shown directly.
    if (current) current->Hide();
    else ShowTopPane();
    if (BeginsHunts(paneToShow)) Start(IgnoreSecondPress());  // its button has the place of this one, or is chosen
}

void MenuControl::GoBackTo(PaneType paneToBackTo) {
    // The last page cannot be left; going back from it leads to the question about quitting.
    if (paneStack.size() < 2) return ShowExitPopup();
    const Ref<Pane> top = Top();
    // A page may refuse to go for now; the stack then stays as it is.
    if (!top->CanHide()) return top->PrepareToHide();
    paneStack.pop_back();
    // The named page takes the place of the one just removed: Main, Stage, Shop with
    // WeaponUpgrades becomes Main, Stage, WeaponUpgrades.
    if (paneToBackTo != PaneType::None) Push(paneToBackTo);
    top->Hide();
}

void MenuControl::CloseAllPanes() {
    while (const Ref<Pane> top = Top()) {
        // Popped before it hides, so that PaneWillHide sees that this page will not return.
        paneStack.pop_back();
        top->Hide();
    }
}

void MenuControl::Leave(PaneType lockedPane) {
    // If the locked page is on top, the map opens instead; deeper in the stack it is just taken
    // out, so that going back passes it by.
    if (GetCurrentPaneType() == lockedPane) ShowStagePane();
    else std::erase(paneStack, FindPane(lockedPane));
}

// The top pane is locked meanwhile, so that the closing panes don't show those below them.
void MenuControl::ForceStack(std::initializer_list<PaneType> types) {
    canShowTopPane = false;
    CloseAllPanes();
    for (const PaneType type : types) Push(type);
    // The new top appears only when UnlockTopPane runs, after this function has returned.
    CallLater(&MenuControl::UnlockTopPane, 0.01f);
}

void MenuControl::UnlockTopPane() {
    canShowTopPane = true;
    ShowTopPane();
}

void MenuControl::ForceArmoryPane() { ForceStack({PaneType::Main, PaneType::Stage, PaneType::WeaponUpgrades}); }
// ShowPane would drop the arena from the stack; here it stays beneath, so that going back leads to
// it again.
void MenuControl::ForceArmoryPaneFromPvP() {
    ForceStack({PaneType::Main, PaneType::Stage, PaneType::PvPArena, PaneType::WeaponUpgrades});
}
void MenuControl::ForceCharacterPane() {
    PopupManager::Instance()->CloseAllPopups();
    ForceStack({PaneType::Main, PaneType::Stage, PaneType::PvPArena, PaneType::Character});
}

void MenuControl::ShowShopPane() {
    std::optional<ShopItemTypes>& tab = global<MenuFlowTrigger>().shopSubType;
    // A tab chosen beforehand, as by ShowCrateShop, is kept; gold is the default. It is set before
    // ShowPane, so that the page finds it.
    if (!tab) tab = ShopItemTypes::Gold;
    ShowPane(PaneType::Shop);
}
void MenuControl::ShowCrateShop() {
    global<MenuFlowTrigger>().shopSubType = ShopItemTypes::Crates;
    PopupManager::Instance()->CloseAllPopups();
    ShowShopPane();
}
void MenuControl::ShowWeaponUpgrades() { ShowPane(PaneType::WeaponUpgrades); }
void MenuControl::ShowStagePane() { ShowPane(PaneType::Stage); }
void MenuControl::ShowCharacterPane() { ShowPane(PaneType::Character); }

void MenuControl::ShowTopPane() {
    const Ref<Pane> top = Top();
    if (!canShowTopPane || !top) return;
    top->Show();
    if (top->showTime > 0) hold.reset();  // its buttons answer while it appears
}

void MenuControl::PaneWillHide(Pane& pane) {
    const Focus& focus = global<Focus>();
    // The stack is edited before a page hides, so one still in it will come back and remembers the
    // selected control. Opening the shop from the map keeps the map's selection; going back from
    // the shop clears the shop's.
    const bool willReturn = std::ranges::any_of(paneStack, [&](const Ref<Pane>& one) { return &*one == &pane; });
    pane.leftBy = willReturn && focus.IsShown() ? focus.selected : nullptr;
    hold.emplace();
    SoundManager::Play("ChangePage");
}

void MenuControl::PaneHidden(Pane& pane) {
    global<Events>().PaneHiddenEvent.Raise(pane.type);
    const Ref<Pane> top = Top();
    // A top that is already visible is not shown a second time.
    if (!top || !top->IsVisible()) ShowTopPane();
}

void MenuControl::PaneShown(Pane& pane) {
    global<Events>().PaneShownEvent.Raise(pane.type);
    hold.reset();
    global<Input>().ScreenChanged();
}

void MenuControl::GoToStageMenu() {
    PopupManager::Instance()->CloseAllPopups();
    // There may be no menu at this point; the login is made either way.
    if (const auto menu = Instance()) menu->ShowStagePane();
    PlayFabConnection::Login();
}

void MenuControl::SessionTicketPopup() {
    PopupFactory::SessionTicketPopup({nullptr, [] {
                                          PlayFabConnection::ReLoginToCustom();  // calls before it would be refused
                                          GoToStageMenu();
                                      }});
}

void MenuControl::ServiceErrorPopup(const Outcome& outcome, Callback<> onClose) {
    // When the account is played elsewhere, onClose is not used: that popup's own action leads
    // back to the map.
    outcome.IsPlayedElsewhere() ? SessionTicketPopup()
                                : PopupFactory::GenericErrorPopup(outcome.Code(), std::move(onClose));
}

void MenuControl::EscapeButtonAction() {
    // An advertisement on the way here has come before the menu, and stands in front of it.
    if (const Ref<Popup> popup = PopupManager::Instance()->GetTopPopup()) return popup->EscapeButtonAction();
    // Without a popup, the key goes back only at rest, and not while the lesson waits for the
    // board on the survival page or the tutorial holds the key.
    const bool awaitsBoard = global<Lesson>().awaitsBoard && GetCurrentPaneType() == PaneType::SurvivalStage;
    if (IsAtRest() && !awaitsBoard && !global<MenuInput>().EscapeSupressedByTutorial) GoBack();
}

void MenuControl::ShowExitPopup() {
    const Ref<PopupManager> popups = PopupManager::Instance();
    // With a popup open, this closes one instead of putting the question on top.
    if (PopupManager::HasActivePopups()) return popups->ClosePopup();
    popups->NewPopup(PopupType::Normal)
        ->SetHeader("")
        .SetBodyTemplate("Question")
        .SetBodyLabel("Text", StringManager::GetData("popup_quit"))
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton,
                      .action = {nullptr, [] { global<Device>().Quit(); }},
                      .labelId = "button_quit"},
                     {.labelId = "button_no"}})
        .FlipBG()
        .SetTopBarVisibility(true)
        .Finish();
}

bool MenuControl::OpenFirstMenu() {
    Lesson::Tell(Happened::MenuOpens);
    // Taken and cleared in one step, so a forced page counts for a single opening.
    const std::optional<PaneType> forced = std::exchange(global<MenuFlowTrigger>().forcePane, std::nullopt);
    Push(PaneType::Main);
    // Started has not entered the menu phase yet, so this still tells where the player comes from.
    if (!forced && Phase::IsInMenu()) {
        ShowTopPane();
        return false;
    }

    // Coming from elsewhere with nothing forced gives Main, Stage. A forced Shop gives Main, Shop,
    // and a forced SurvivalStage gives Main, Stage, SurvivalStage. A page not named below, such as
    // Character, ends at Main, Stage.
    const PaneType wanted = forced.value_or(PaneType::Stage);
    switch (wanted) {
    case PaneType::Main:
    case PaneType::Shop: break;
    default: Push(PaneType::Stage);
    }
    const bool standsOnMap = wanted == PaneType::WeaponUpgrades || wanted == PaneType::SurvivalStage ||
                             wanted == PaneType::ExterminationStage;
    if (standsOnMap || wanted == PaneType::Shop) Push(wanted);
    ShowTopPane();
    return forced.has_value();
}

}
