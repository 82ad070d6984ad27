// A list whose rows are filled by whoever shows it:
//
//     list->RefreshList(int(guns.size()));
//     for (int i = 0; i < list->Count(); ++i) list->Item(i).SetLabel(0, guns[i].GetGunName());
#pragma once

#include "game/ui/BaseItemList.h"
#include "game/ui/GenericListItem.h"

namespace game {

class GenericItemList : public BaseItemList<GenericListItem> {
    DESCRIBED(GenericItemList)
};

}
