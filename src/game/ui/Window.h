// A part of the interface that is shown and hidden as a whole: by its Group, so that it goes on living while hidden, or
// without one by its object.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "game/ui/IHideable.h"

namespace game {

using namespace engine;

class Window : public Component, public IHideable {
public:
    Ref<Group> canvasGroup;  // beside it, when left out
    bool hideOnAwake = true;

    virtual void Refresh() {}
    void Show() override { SetShown(true); }
    void Hide() override { SetShown(false); }
    void SetActive(bool active) { active ? Show() : Hide(); }
    bool IsActive() const;
    DESCRIBED(Window)

protected:
    void Created() override;

private:
    void SetShown(bool shown);
};

}
