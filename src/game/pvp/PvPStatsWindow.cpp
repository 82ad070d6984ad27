// The hunter in the arena's pane: how he is dressed, what he shoots with, and his perks.
#include "game/character/CharacterMenuModel.h"
#include "game/character/CharacterPrefs.h"
#include "game/character/PerkLook.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/StringManager.h"
#include "game/ui/Window.h"
#include "game/weapons/WeaponStats.h"

#include "engine/core/NamedValues.h"

namespace game {

// Filled anew from global state on each refresh, so the window keeps nothing of its own but its
// labels. The portrait is the exception: Show takes it and Hide lets it go.
class PvPStatsWindow : public Window {
public:
    void Show() override {
        Window::Show();
        picture->SetTexture(CharacterMenuModel::TakePortrait());
        // Called by the method's name; Hide cancels by the same string, so the two must change
        // together.
        CallLater("Refresh", 1, 1);  // perks run out while he looks
    }
    void Hide() override {
        CancelCalls("Refresh");
        picture->SetTexture(nullptr);
        Window::Hide();
    }
    void Refresh() override {
        // A call that comes while the window is inactive changes nothing.
        if (!IsActive()) return;
        ShowPerkSlots(*perks, {this, [](int slot) {
                                   // The slot is noted first, so that it is already known when the
                                   // character pane is forced open.
                                   global<MenuFlowTrigger>().forcePerkSlotId = slot;
                                   if (const auto menu = MenuControl::Instance()) menu->ForceCharacterPane();
                               }});
        const auto& gun = global<PlayerData>().equippedGun;
        // Without a gun this label keeps its text around an empty value, while the one for the
        // most damage is cleared as a whole.
        damage->RefreshWithParams("weapon_damage", {gun ? Large(gun->gunStats.GetPvPDamageString()) : ""});
        if (gun) most->RefreshWithParams("pvp_menu_weapon_power_max", {gun->GetPvPMaxDamageString()});
        else most->RefreshText("");
        const std::string worn =
            Large(GlobalHelper::ToStringCurrency(PlayerData::Prefs().characterPrefs.equipmentRating));
        // Decals have a share in the text from 1 upwards; below that a text without the second
        // value is used.
        const int decal = PlayerData::GetDecalsEquipmentRating();
        if (decal < 1) rating->RefreshWithParams("equipment_rating", {worn});
        else rating->RefreshWithParams("equipment_rating_decal", {worn, decal});
    }

private:
    // The leading break puts the number on a line of its own within the label's text.
    static std::string Large(const std::string& number) {
        return "<br><size=36><b>" + StringManager::ColoredText(number, NamedColour("text")) + "</b></size>";
    }

    Ref<RawImage> picture;
    Ref<GenericItemList> perks;
    Ref<StringLabelTMP> rating, damage, most;
    DESCRIBED(PvPStatsWindow)
};
DESCRIBE(PvPStatsWindow, Window) { FIELDS(picture, perks, rating, damage, most); }

}
