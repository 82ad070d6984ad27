// The campaign's own part of the level's display: the objective, the clock, and the whole display on and off.
#pragma once

#include "engine/core/Curve.h"
#include "game/content/StringManager.h"
#include "game/foundation/ResetHandler.h"

namespace engine {
class Image;
class Label;
}

namespace game {

class IngameObjective;

class MissionGUIController : public Component, public IReset, public ILangUpdatable {
public:
    Ref<Object> gameGUI;
    Ref<IngameObjective> objectiveText;
    Ref<Label> currentAmmo;  // rounds left in the magazine

    void Init();
    void ResetToDefault() override;
    void RefreshText() override;

    void ShowGameGUI(bool isShown = true);
    void EnableGameGUI();                 // with its present texts
    static void UpdateObjectiveText();    // with the wave of a survival
    void BossFadeIn(Callback<> onEnded);  // the covered screen clears; onEnded: shortly after the start
    void QuickFadeOut();
    void StartStunGrenadeAnim();  // its flash
    void ShowMiniPause();         // until he presses Continue
    bool IsMiniPauseShown() const { return miniPause->IsActive(); }
    void ContinueButton();
    void ContinueButtonClick();  // a moment later
    void SetAmmo(int left);

    // What lies over the level for a while: a pause, a lesson, an item's popup.
    static void OnInGamePopupShow();
    static void OnIngamePopupClose();

    void QTEEnded();

    DESCRIBED(MissionGUIController)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    Sequence BossFadeOutIn(Callback<> onEnded);
    Sequence StunGrenadeAnim();

    Ref<Image> guiBlend, flashBG;  // over the whole screen
    Ref<Object> miniPause;
    Curve stunFlashCurve;  // over a second
    Run flash;
};

}
