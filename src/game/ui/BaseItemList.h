// Rows of one kind, copied from a template as they are needed and used again. One of them may be selected.
//
//     class WeaponList : public BaseItemList<WeaponItem> { DESCRIBED(WeaponList) };
//     DESCRIBE(WeaponList, Component) { FIELDS(prefab, contentHolder); }
//
//     weapons->RefreshList(int(guns.size()), {this, &Armory::SelectWeapon});
#pragma once

#include "game/foundation/Lists.h"
#include "game/ui/BaseItem.h"

namespace game {

template<class T> class BaseItemList : public Component {
public:
    Ref<T> prefab;              // template:kit/Row, or one of the scene, which is never seen itself
    Ref<Object> contentHolder;  // itself, when left out
    int currentSelected = -1;   // none

    void RefreshList(int items, const Callback<int>& onClick = {}) {  // rows beyond are hidden
        count = items;
        for (int i = 0; i < items; ++i) {
            T& item = *GetOrCreate(elements, i, prefab, contentHolder ? contentHolder : Ref<Object>(Owner()));
            item.orderID = i;
            if (onClick) item.SetOnClickAction(onClick);
            item.Show();
            RefreshItem(item);
        }
        for (std::size_t i = std::size_t(items); i < elements.size(); ++i) elements[i]->Hide();
        if (currentSelected >= items) currentSelected = -1;
    }
    virtual void RefreshItem(T& item) { item.Refresh(); }
    void RefreshItems() {
        for (int i = 0; i < count; ++i) RefreshItem(Item(i));
    }

    int Count() const { return count; }
    T& Item(int index) const { return *elements.at(std::size_t(index)); }

    virtual void SelectItem(int id) {  // none when there is no such row
        for (int i = 0; i < count; ++i)
            if (i != id) Item(i).Deselect();
        currentSelected = id >= 0 && id < count ? id : -1;
        if (currentSelected >= 0) Item(id).Select();
    }

protected:
    void Enabled() override {
        if (prefab && prefab->Owner().IsActiveInScene()) prefab->Owner().SetActive(false);
    }

private:
    std::vector<Ref<T>> elements;
    int count = 0;
};

}
