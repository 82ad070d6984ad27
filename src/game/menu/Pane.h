// A page of the menu. Its object has a Group; the menu controller switches between pages.
#pragma once

#include "game/menu/PaneType.h"
#include "game/ui/IHideable.h"
#include "game/ui/PopupType.h"

#include "engine/canvas/Widgets.h"

namespace game {

using namespace engine;

class Pane : public Component, public IHideable {
public:
    PaneType type = PaneType::Main;
    float showTime = 0, hideTime = 0;
    Ref<Selectable> firstFocus;  // what keys and pad stand on
    Ref<Selectable> leftBy;      // where they stand again on the way back

    virtual void Init() {}     // once, before it is first shown
    virtual void Refresh() {}  // what it shows may have changed
    virtual void WillShow();
    virtual void WillHide();
    void Show() override;
    void Hide() override;
    virtual bool CanHide() { return true; }  // else PrepareToHide is called, and it stays
    virtual void PrepareToHide() {}
    virtual void Turn(int /*by*/) {}  // to its next tab or the last one: the pad's shoulder buttons
    void ShowFinished();
    void HideFinished();
    // Of its buttons.
    void OpenPane(PaneType other);
    void OpenPopup(PopupType popup);
    bool IsVisible() const;
    bool IsAppearing() const { return IsCallPending(&Pane::ShowFinished); }
    void InitOnce();
    DESCRIBED(Pane)

protected:
    void Created() override;
    void Frame() override;
    void LeadKeysIn();  // to firstFocus, at once or when the last popup closes

private:
    Ref<Group> canvasGroup;
    bool isInitialized = false;
};

}
