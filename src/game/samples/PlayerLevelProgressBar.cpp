// How far the next level is, as a bar of three pieces: only the middle one stretches, so that both ends keep their
// shape. At a new level fire runs along it.
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Rectangle.h"
#include "engine/core/Binding.h"

namespace game {

using namespace engine;

// SetBar shows a state at once, while AnimateLevelUp fills the bar over time. The filling ends in
// AnimateFinished, by itself or through ForceStop, and that is where the listeners in
// barAnimationFinished are called.
class PlayerLevelProgressBar : public Component {
public:
    void SetBar(int expCurrLvl, int expForLevelUp) {
        // Dividing as floats keeps the fraction: 150 of 200 gives 0.75. At least 1 below the line
        // avoids dividing by zero.
        const float progress = float(expCurrLvl) / float(std::max(expForLevelUp, 1));
        Stretch(progress);
        rightItem->Owner().SetActive(progress > 1);
    }
    void AnimateLevelUp() {
        // An earlier filling would otherwise go on stretching the same piece.
        StopAll();
        rightItem->Owner().SetActive(false);
        Start(Fill());
    }
    void AnimateFinished(bool isForced) {
        fire->Owner().SetActive(false);
        // A forced end leaves out the clip and the glow, but the right end and the listeners get
        // their turn either way.
        if (!isForced) {
            if (anim) anim->Play();
            glow->SetActive(true);
        }
        rightItem->Owner().SetActive(true);
        CallAll(barAnimationFinished);
    }
    void ForceStop() {
        StopAll();
        Stretch(1);
        MoveFire(1);
        AnimateFinished(true);
    }

protected:
    // A filling cut short here does not reach AnimateFinished, so the listeners are not called.
    void Disabled() override { StopAll(); }

private:
    Sequence Fill() {
        constexpr float time = 1.3f;
        fire->Owner().SetActive(true);
        // At 60 frames a second t grows by about 0.0128, some 78 steps. The loop leaves out 1
        // itself, hence the Stretch(1) after it.
        for (float t = 0; t < 1; t += FrameTime() / time) {
            Stretch(t);
            MoveFire(t);
            co_await NextFrame();
        }
        Stretch(1);
        AnimateFinished(false);
    }
    void Stretch(float progress) { middleItem->scale.x = progress; }
    void MoveFire(float t) {
        // From the left end at 0 to the right end at 1; 0.25 is a quarter of the way.
        fire->at = leftItem->at + (rightItem->at - leftItem->at) * t;
        fire->Changed();
    }

    Ref<Rectangle> leftItem, rightItem, fire;  // with the same anchors
    Ref<Object> middleItem, glow;
    Ref<ClipPlayer> anim;
    std::vector<Binding> barAnimationFinished;
    DESCRIBED(PlayerLevelProgressBar)
};
DESCRIBE(PlayerLevelProgressBar, Component) {
    FIELDS(leftItem, middleItem, rightItem, fire, glow, anim, barAnimationFinished);
    OPERATIONS(SetBar, AnimateLevelUp, AnimateFinished, ForceStop);
}

}
