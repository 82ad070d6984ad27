// One kind of reward in the list after a level.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Group;
class Image;
class Label;
}

namespace game {

class StringLabelTMP;

// What becomes of rows that count nothing, once it is their turn.
enum class EmptyRows {
    Count,      // from 0 to 0
    Go,         // before anybody has seen them
    ComeAndGo,  // they fade in first
};

class NormalReward : public Component {
public:
    int reward = 0;

    void Set(const Resource<Sprite>& icon, const std::string& textID, int amount, int itemID);
    void SetBackground(const Colour& colour);
    void SetAlpha(float alpha);
    void SkipAnimation();  // it stands there, fully counted
    // One after the other, each while the one before it still counts. `onRow` hears from what total to which one a row
    // leads, `onCounted` each total on the way.
    static Sequence CountAll(std::vector<Ref<NormalReward>> rows, EmptyRows empty, float fadeTime, float countTime,
                             Callback<int, int> onRow, Callback<int> onCounted);
    DESCRIBED(NormalReward)

private:
    Sequence FadeIn(float seconds);  // nothing to wait for when it is there already
    Sequence CountUp(float seconds, Callback<int> onCounted);
    void ShowAmount(int amount);
    void ShowCounting(bool isCounting);  // the row whose amount runs stands out

    Ref<Image> bg, iconImage, currencyImage;
    Ref<StringLabelTMP> nameTMP;
    Ref<Label> rewardTMP;
    Ref<Group> canvasGroup;
    Colour counting, resting;
};

}
