// The display of a level: its numbered touch elements, the scope and the crosshair. Static operations do nothing where
// no level is.
#pragma once

#include "engine/core/Curve.h"
#include "game/foundation/ResetHandler.h"

namespace engine {
class MeshRenderer;
}

namespace game {

class Crosshair;
class GUIElement;
class GUIElementZoomBtn;
class GUIFollow;
class ItemUsageTutorial;

class GameGUI : public Component, public IReset {
public:
    // The numbers of the elements, as weapon and tutorial name them.
    enum Element {
        StunGrenade,
        CrystalBullet,
        PowerRecharger,
        MoveLeft,
        MoveRight,
        Zoom,
        Shoot,
        Reload,
        Infravision,
        Pause,
        Knob
    };
    using Elements = std::initializer_list<int>;

    static void ShowScope();
    static void HideScope();

    // "Disable" dims and locks at once; "enable" asks each element whether the weapon's state allows it.
    static void DisableGUIElement(int number, float alpha = 0.5f);
    static void DisableGUIElements(Elements exceptions = {});
    static void EnableGUIElements(Elements exceptions = {});
    static void EnableAllGUIElements();
    static void EnableGameGUIButtons();  // all shown and on, whatever the tutorial has hidden
    static void SetAllButtonsHidden();
    static void SetButtonsVisible(bool state, float alpha, Elements numbers);
    static void TutorialEnableButton(int number);
    static void TutorialDisableButton(int number);
    static void TutorialDisableButtons(Elements exceptions);
    static void SetEnableForTutorial(int number, bool isEnabled = true);
    static bool GetElementState(int number);
    static void ShowUse(int number, bool isShown);  // of an item: its sign asks to press it

    void Init();
    void LateInit();
    Sequence PreRender();
    void ResetToDefault() override;

    void GUIScopeZoomIn();
    void GUIScopeZoomOut(Callback<> onComplete);
    void StopScope();  // on its way
    void UpdateScopeBlend(float progress);
    void SetScopeBlendTarget(const Ref<MeshRenderer>& glass);

    void EnableCrosshair();
    void ShowCrosshair();
    void HideCrosshair();

    const std::vector<Ref<GUIElement>>& GetElements() const { return elements; }
    Ref<GUIElement> FindElement(int number) const;

    DESCRIBED(GameGUI)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void LateFrame() override;

private:
    void RifleMade();
    void GreyButtons(bool mayStepAside);
    void OpenScope();
    void ShrinkScope();
    void CloseScope();
    void SetScope(bool isShown);
    Sequence ScaleScope(float end, Callback<> onComplete);

    std::vector<Ref<GUIElement>> elements;  // by number; some may be missing
    Ref<GUIElementZoomBtn> zoomBtn;
    Ref<Crosshair> crossHair;
    Ref<ItemUsageTutorial> rechargerFake, crystalBulletFake;
    Ref<GUIFollow> scopeBlendFollow;
    Ref<Object> scope, scopeGUI;  // the second one grows and shrinks
    std::vector<Ref<Object>> shownInScope, hiddenInScope;
    Curve scopeScaleInCurve, scopeScaleOutCurve;  // 1: as small as the eyepiece; 0: whole
    float animTime = 0.2f;
    bool isScopeActive = false;
    Run scopeAnim;
};

}
