// The addon slots of a rifle, what the chosen one holds, and the addons of the backpack.
#pragma once

#include "game/content/WeaponType.h"
#include "game/ui/Popup.h"

namespace game {

class GenericItemList;
class GenericListItem;
struct AddonContentData;
struct OwnedGunData;

class AddonPopup : public Popup {
public:
    // `askForLevel`: a closed slot was pressed.
    static Ref<Popup> Open(WeaponType type, int gunID, int slotID, Callback<> onChanged, Callback<> askForLevel);
    DESCRIBED(AddonPopup)

protected:
    void Frame() override;

private:
    void Refresh() override;
    void ShowSlots();
    void ShowFitted(const AddonContentData* addon);  // that the chosen slot holds; null: none
    void ShowBackpack(bool isSlotTaken);
    void BeginLesson();
    void LockWhileTaught();
    void SetSlot(int slotID);
    void UseAddon(int place);  // of the backpack
    void RemoveAddon();
    void PutAddonInSlot(int addonID, int slotID);
    void OpenCrateShop();
    void Changed();
    OwnedGunData& Gun() const;

    WeaponType weaponType = {};
    int gunID = 0, selectedSlot = 0;
    Callback<> onChanged, askForLevel;
    std::size_t openSlots = 0, spareAddons = 0;  // as they are shown
    Ref<GenericItemList> slots, addonsList;
    Ref<GenericListItem> fitted;
    Ref<Rectangle> backpack;
};

}
