// The end of a played level: it settles and saves the result first, then shows it, and leads back to the menu.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace engine {
class Image;
class Label;
class Rectangle;
}

namespace game {

class HideableCanvas;
class PostGameWindow;
class StringLabelTMP;
class UIButton;

class PostGameController : public SceneComponent<PostGameController> {
public:
    bool animInProgress = false;  // rewards are being counted

    void EnableSkip();
    void SkipAnimation();
    void TryGoToMenu();
    void GoToUpgrades();
    void UseRespawnItem();
    void ForceMenuLoading();
    bool CanProceed() const;
    DESCRIBED(PostGameController)

protected:
    void Created() override;
    void Frame() override;
    void Disabled() override;
    void FocusChanged(bool isFocused) override;

private:
    void Show();
    void Hide();
    void PreAnimationInit();
    Sequence PostGameAnimation();
    Sequence LoadMenu();
    void ShowMissionStatus();
    void ShowRespawnButton();
    void ShowExperience();
    void Settle(bool isWon);
    void StatsEnded();
    void ExperienceEnded();
    void TryEnableContinue();
    void SendFinish();

    Ref<HideableCanvas> hideableCanvas, missionStatusGroup;
    Ref<Object> skipButton;
    Ref<UIButton> respawnButton;
    Ref<StringLabelTMP> missionObjectiveTMP, loseReasonTMP;
    Ref<Label> playerLevel;
    Ref<StringLabelTMP> experienceTMP, experienceLeftTMP;
    Ref<Image> experienceBar, experienceGain;
    Ref<Rectangle> rightPane;
    Ref<PostGameWindow> postGameWindow;

    bool expAnimActive = true;  // levels may still be told
    bool visible = false;
    bool isLeaving = false;
    bool wasEventSent = false;
    float restedFor = 1;  // seconds without a tap, since it is shown
};

}
