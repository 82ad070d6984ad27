// A row of a list. GenericListItem is filled by whoever shows the list; derive from this one for rows that know what
// they show.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "game/ui/IHideable.h"

namespace game {

using namespace engine;

class UIButton;

class BaseItem : public Component, public IHideable {
public:
    int orderID = 0;  // its place in the list
    Ref<UIButton> button;
    Ref<Object> chosenMark;  // active while it is selected

    virtual void Refresh() {}  // what it shows may have changed
    virtual void Select();
    virtual void Deselect();
    void SetOnClickAction(Callback<int> action);  // called with the row's place
    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }
    DESCRIBED(BaseItem)
};

}
