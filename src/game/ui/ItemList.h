// Rows of one kind, copied from a template as they are needed and used again. One of them may be selected.
//
//     list->ShowItems(int(guns.size()));
//     for (int i = 0; i < list->Count(); ++i) list->Item(i).SetLabel(0, guns[i].GetGunName());
#pragma once

#include "game/ui/ListItem.h"

namespace game {

class ItemList : public Component {
public:
    Ref<ListItem> prefab;      // template:kit/Row
    Ref<Object> content;       // itself, when left out
    int currentSelected = -1;  // none

    void ShowItems(int count);  // those beyond are hidden
    int Count() const { return count; }
    ListItem& Item(int index) const { return *items.at(std::size_t(index)); }
    void SelectItem(int index);  // none when there is no such row
    DESCRIBED(ItemList)

private:
    std::vector<Ref<ListItem>> items;
    int count = 0;
};

}
