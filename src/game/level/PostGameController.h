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
class PostGameNormalRewards;
class PostGameRewards;

class PostGameController : public SceneComponent<PostGameController> {
public:
    bool animInProgress = false;  // rewards are being counted

    void Init();
    void Show();
    void Hide();
    void PreAnimationInit();
    void SkipAnimation();
    void TryGoToMenu();
    void GoToUpgrades();
    void ForceMenuLoading();
    bool CanProceed() const;
    DESCRIBED(PostGameController)

private:
    Sequence PostGameAnimation(int before);
    Sequence LoadMenu();
    Sequence SlideIn();
    void ShowMissionStatus();
    void ShowExperience(int gained);
    void Settle(bool isWon);
    void StatsEnded();
    void ExperienceEnded();
    void SendFinish();

    Ref<HideableCanvas> hideableCanvas;
    Ref<Object> missionStatusGroup, skipButton;
    Ref<Label> missionObjectiveTMP, loseReasonTMP;
    Ref<Label> playerLevel, experienceTMP, experienceLeftTMP;
    Ref<Image> experienceBar, experienceGain;
    Ref<Rectangle> rightPane;
    Ref<PostGameNormalRewards> rewardsNormal;

    bool expAnimActive = true;  // levels may still be told
    bool visible = false;
    bool forceMenuLoad = false;
    bool isLeaving = false;
};

}
