// A crate in a popup: its picture, its quality, and all that may be in it.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class GenericItemList;
struct LootboxData;

class BoxPanelController : public Popup {
public:
    void ShowBox(const LootboxData& box);
    DESCRIBED(BoxPanelController)

protected:
    bool countsAddons = true;  // "1x Random addon"

private:
    void ShowSure(const LootboxData& box) const;
    void ShowRandom(const LootboxData& box) const;

    Ref<Image> glow, picture;
    Ref<Object> pips;
    Ref<GenericItemList> sure, random;
};

}
