/*
 * Stands a copy of one of five camps behind the menu, with the hunter and his gun in it. Show
 * replaces the whole camp and then calls PaneWillShow, which dresses the hunter and brings the gun
 * up to date; the main page and an imported part lead there too. The gun hangs inside the camp, so
 * it goes whenever the camp does.
 */
#include "game/pages/camp/MenuCamp.h"

#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "game/armory/GunPreview.h"
#include "game/armory/GunStage.h"
#include "game/character/CharacterMenuModel.h"
#include "game/menu/MenuControl.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"

namespace game {

namespace {

Ref<Object> FindCamp(int map) {
    static constexpr const char* camps[] = {"Harbor", "Valley", "Canyon", "Temple", "Outpost"};
    // Maps outside 1 to 5 take the nearest camp: 0 gives Harbor and 7 gives Outpost.
    return global<Scenes>().FindTemplate("maps/Camp" + std::string(camps[std::clamp(map, 1, 5) - 1]));
}

}

void MenuCamp::Prepare() {
    // The map is read before the work goes to the background, so the task itself leaves the
    // player's data alone. Its result is dropped; Show asks for the camp again.
    RunInBackground([map = PlayerData::Prefs().latestTier] { FindCamp(map); });
}

void MenuCamp::Created() {
    // Comes before the events are joined, because PaneWillShow needs a camp to look in.
    Show(PlayerData::Prefs().latestTier);
    global<MenuControl::Events>().PaneWillShowEvent.Add(this, &MenuCamp::PaneWillShow);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, [this] { Show(PlayerData::Prefs().latestTier); });
    global<PlayerWeapons::Events>().onPartImported.Add(
        this, [this](WeaponType, int, UpgradableParts) { PaneWillShow(PaneType::Main); });  // a new scope is seen
    GunStage::Prepare();
}

void MenuCamp::PaneWillShow(PaneType pane) {  // he may come from his room or the armory
    if (pane != PaneType::Main) return;
    shown->FindChild("Place/Hunter")->Get<CharacterMenuModel>()->RefreshCurrentModel();
    const auto gun = EquippedGun::Get();
    const int id = gun ? gun->gunID : 0;  // who has none yet finds the stand empty
    // The same gun stays and just gets its scope set; another one is built from scratch.
    if (rifle && rifleID == id) return rifle->SetScope(gun->scopeID, gun->scopeSlot);
    if (rifle) rifle->Owner().Destroy();
    rifle = gun ? GunStage::MakeGun(id, gun->scopeID, gun->scopeSlot, shown->FindChild("Place/Rifle")) : nullptr;
    rifleID = id;
}

void MenuCamp::Show(int map) {
    if (shown) shown->Destroy();
    // The gun went with the old camp. Forgetting it makes PaneWillShow build a new one even when
    // the id is the same.
    rifle = nullptr;
    shown = Copy(FindCamp(map), &Owner());
    PaneWillShow(PaneType::Main);
}

DESCRIBE(MenuCamp, Component) { OPERATIONS(Show); }

}
