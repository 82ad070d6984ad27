// All popups: a stack whose newest stands in front, above those that are always on top.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/ui/Popup.h"

namespace game {

class PopupManager : public SingleInstance<PopupManager> {
public:
    static constexpr int TOP_BAR_LAYER_TOP = 110, TOP_BAR_LAYER_UNDER = 90;  // the top bar stands between them

    static Ref<PopupManager> Instance();

    // Not yet shown: fill it, then Finish. None when there is no template for it.
    Ref<Popup> NewPopup(PopupType popupType = PopupType::Normal);
    Ref<Popup> NewPopup(PopupType popupType, int parentNo);  // in a holder: the last used one is in front

    Ref<Popup> GetTopPopup() const;  // none when it is hidden
    static bool HasActivePopups();
    bool HasAnyPopups() const { return !stack.empty(); }
    int Count() const { return int(stack.size()); }
    int OrderInFront() const;  // for a canvas in front of all present popups; later popups stand in front of it

    void ClosePopup();  // the top one
    bool TryCloseTopPopup();
    void CloseAllPopups();
    void CloseAllPopupsExcept(const std::vector<PopupType>& except);

    void KeepLoadingPopup(const Ref<Popup>& popup);  // in place of an earlier one
    void CloseLoadingPopup();

    // For popups.
    void LendBlend(const Ref<Object>& holder);
    void TakeBlendFrom(const Popup& popup);
    void SetSortingLayer(bool topBarVisible);

    struct Events {
        Event<> OnPopupChanged;  // global<PopupManager::Events>().OnPopupChanged
    };

    std::vector<Ref<Object>> popupHolders;
    Ref<Object> blendImage;
    DESCRIBED(PopupManager)

protected:
    void Created() override;

private:
    Ref<Popup> Spawn(PopupType popupType, const Ref<Object>& parent);
    void PopupFinalized(Ref<Popup> popup);
    void PopupWillClose(Ref<Popup> popup);
    void PopupClosed(Ref<Popup> popup);
    void PushPopup(const Ref<Popup>& popup);
    void RefreshCamera();
    void RefreshPopups();

    std::vector<Ref<Popup>> stack;  // finished and not closing; the top one last
    Ref<Popup> loadingPopup;
    int popupCreatedCount = 0;
};

}
