/*
 * Fills a pool of rows that grows but isn't cut down here; hidden rows wait for a longer list.
 */
#include "game/ui/ItemList.h"

#include "engine/core/Describe.h"
#include "game/foundation/Lists.h"

namespace game {

DESCRIBE(ItemList, Component) { FIELDS(prefab, content); }

void ItemList::ShowItems(int wanted) {
    count = wanted;
    for (int i = 0; i < wanted; ++i) GetOrCreate(items, i, prefab, content ? content : Ref<Object>(Owner()))->Show();
    for (std::size_t i = std::size_t(wanted); i < items.size(); ++i) items[i]->Hide();
    // The new count may lack the chosen row: with row 4 selected and 3 shown, it becomes -1.
    SelectItem(currentSelected);
}

void ItemList::SelectItem(int index) {
    currentSelected = index >= 0 && index < count ? index : -1;
    for (int i = 0; i < count; ++i) Item(i).SetSelected(i == currentSelected);
}

}
