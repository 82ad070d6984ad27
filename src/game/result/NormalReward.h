// One kind of reward in the list after a level.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Group;
class Image;
class Label;
}

namespace game {

class NormalReward : public Component {
public:
    int reward = 0;

    void Set(const Resource<Sprite>& icon, const std::string& name, int amount, int itemID);
    void SetBackground(const Colour& colour);
    void SetAlpha(float alpha);
    Sequence FadeIn(float seconds);                               // nothing to wait for when it is there already
    void StartAnimation(float seconds, Callback<int> onCounted);  // its amount counts up
    void SkipAnimation();                                         // it stands there, fully counted
    DESCRIBED(NormalReward)

private:
    Sequence CountUp(float seconds, Callback<int> onCounted);
    void ShowAmount(int amount);
    void ShowCounting(bool isCounting);  // the row whose amount runs stands out

    Ref<Image> bg, iconImage, currencyImage;
    Ref<Label> nameTMP, rewardTMP;
    Ref<Group> canvasGroup;
    Colour counting, resting;
};

}
