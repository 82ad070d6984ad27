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
    void ShowAmount(int amount);
    void ShowCounting(bool isCounting);  // the row whose amount runs stands out
    DESCRIBED(NormalReward)

private:
    Ref<Image> bg, iconImage, currencyImage;
    Ref<Label> nameTMP, rewardTMP;
    Ref<Group> canvasGroup;
    Colour counting, resting;
};

}
