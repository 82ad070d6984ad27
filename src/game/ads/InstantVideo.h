// An offer at the screen's edge: a video for something that the player lacks. It never comes by itself; Show brings it
// in, and the next Refresh takes it back.
#pragma once

#include "game/content/RewardedItem.h"
#include "game/foundation/SingleInstances.h"

namespace engine {
class Image;
}

namespace game {

class StringLabelTMP;
class UIButton;

class InstantVideo : public SceneComponent<InstantVideo> {
public:
    static void CanShowPromo(bool canShow);  // nothing where there is no such offer
    static void IsReady(bool isReady);

    void SetCanShow(bool can);
    void SetHasAd(bool has);
    void LockState() { lockState = true; }  // it stays as it is
    void UnlockState();
    void Refresh();

    void Show();
    void Hide(bool instant = false);
    void PlayVideoAd();
    bool CanRunAction() const;
    DESCRIBED(InstantVideo)

protected:
    void Created() override;
    void Disabled() override;

private:
    static bool NeedsDiamonds();
    bool TryShowing();
    void PickReward();
    void HandleShowResult(bool result);
    void Slide(float to);
    void Place(float part);
    Sequence SlideTo(float to);

    bool canShow = true, hasAd = true, isReady = true;
    bool isVisible = false, lockState = false;
    float xLeftMoveOffset = 0, yMoveOffset = 0;  // from its place beyond the edge
    Ref<Image> picture;
    Ref<StringLabelTMP> amount;
    Ref<UIButton> watchButton;
    RewardedItem videoReward;
    float shown = 0;  // of the way in
    Run sliding;
};

}
