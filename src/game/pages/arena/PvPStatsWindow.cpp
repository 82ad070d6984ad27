// The hunter in the arena's pane: how he is dressed, what he shoots with, and his perks.
#include "engine/animation/ClipPlayer.h"
#include "engine/core/NamedValues.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "game/armory/GunPreview.h"
#include "game/armory/GunStage.h"
#include "game/character/CharacterMenuModel.h"
#include "game/content/StringManager.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"
#include "game/ui/PerkLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/Window.h"

namespace game {

// The hunter is a copy of a stage, filmed by its own camera into a texture that the picture shows.
// ShowHunter builds all of this and HideHunter takes it down, while the Refresh of each second
// changes only the perks, the texts and the rifle's scope.
class PvPStatsWindow : public Window {
public:
    void Show() override {
        Window::Show();
        ShowHunter();
        CallLater(&PvPStatsWindow::Refresh, 1, 1);  // perks run out while he looks
    }
    void Hide() override {
        CancelCalls(&PvPStatsWindow::Refresh);
        HideHunter();
        Window::Hide();
    }
    void Refresh() override {
        if (!IsActive()) return;
        // The slot's number is stored before the pane is asked for, so that it is already there
        // when the pane opens.
        ShowPerkSlots(*perks, {this, [](int slot) {
                                   global<MenuFlowTrigger>().forcePerkSlotId = slot;
                                   if (const auto menu = MenuControl::Instance()) menu->ForceCharacterPane();
                               }});
        const auto gun = EquippedGun::Get();
        if (gun && rifle) rifle->SetScope(gun->scopeID, gun->scopeSlot);  // a new one may have come
        damage->RefreshWithParams("weapon_damage", {gun ? Large(gun->gunStats.GetPvPDamageString()) : ""});
        // Without a gun the text is emptied, or the number of an earlier one would stay.
        if (gun) most->RefreshWithParams("pvp_menu_weapon_power_max", {gun->GetPvPMaxDamageString()});
        else most->RefreshText("");
        const std::string worn = Large(std::to_string(PlayerData::Prefs().characterPrefs.equipmentRating));
        const int decal = PlayerData::Prefs().characterPrefs.GetDecalsEquipmentRating();
        // A decal rating below 1 gets the sentence that doesn't mention decals.
        if (decal < 1) rating->RefreshWithParams("equipment_rating", {worn});
        else rating->RefreshWithParams("equipment_rating_decal", {worn, decal});
    }

protected:
    void Created() override {
        Window::Created();
        global<PlayerPrefsController::Events>().prefsChanged.Add(this, [this] {
            // Clothes or rifle may differ after any change, so the whole stage is built anew.
            // While hidden nothing is built, as Show does that.
            if (IsActive()) ShowHunter();
        });
    }

private:
    // In what he wears and with his rifle, on a stage of his own that a camera films.
    void ShowHunter() {
        // Takes the former stage down first; otherwise each change of the preferences would leave
        // another copy behind.
        HideHunter();
        stage = Copy(global<Scenes>().FindTemplate("menu/ArenaStage"));
        // Puts the whole copy on the layer of its root.
        stage->SetLayerOfAll(stage->layer);
        stage->FindChild("Clothes")->Get<CharacterMenuModel>()->RefreshCurrentModel();
        if (const auto gun = EquippedGun::Get()) {
            rifle = GunStage::MakeGun(gun->gunID, gun->scopeID, gun->scopeSlot, stage->FindChild("Rifle"));
            rifle->aimAnimation->Play("Carry");
        }
        const auto camera = stage->FindChild("Camera")->Get<Camera>();
        // Twice the picture's size in each direction: 300 by 400 gives a target of 600 by 800.
        const Vec2 size = picture->Rect().Size() * 2;  // for smooth edges
        // At least one pixel each way, since a picture that has no size yet would ask for an empty
        // texture.
        camera->target = Texture::MakeTarget(std::max(int(size.x), 1), std::max(int(size.y), 1), true, 1);
        picture->SetTexture(camera->target);
    }
    void HideHunter() {
        if (stage) stage->Destroy();
        stage = nullptr;
        // The picture lets go of the texture too, so that it doesn't keep the last image of a
        // stage that is gone.
        picture->SetTexture(nullptr);
    }

    // Puts the number on a line of its own, large, bold and in the colour of plain text, by tags
    // that the label reads.
    static std::string Large(const std::string& number) {
        return "<br><size=36><b>" + StringManager::ColoredText(number, NamedColour("text")) + "</b></size>";
    }

    Ref<RawImage> picture;
    Ref<Object> stage;
    Ref<GunPreview> rifle;  // in his hands
    Ref<GenericItemList> perks;
    Ref<StringLabelTMP> rating, damage, most;
    DESCRIBED(PvPStatsWindow)
};
DESCRIBE(PvPStatsWindow, Window) { FIELDS(picture, perks, rating, damage, most); }

}
