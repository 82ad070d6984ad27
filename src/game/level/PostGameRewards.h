// What a level has brought, as a list whose rows appear one after the other while the total counts up. The modes'
// lists derive from it. All has been credited before; nothing here changes what the player owns.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Button;
class Label;
class Image;
}

namespace game {

class RewardRow;

class PostGameRewards : public Component {
public:
    int totalCollected = 0;

    void PrepareItems(int rewardID);
    void AddItem(const std::string& icon, const std::string& textID, int amount);
    void UpdateMissionStatus(bool isCompleted);
    void SetContinueButton(bool isActive);

    // `before` is what the player had of the reward's item.
    Sequence RewardAnimation(float delay, int before, Callback<> onEnded);
    void SkipAnimation();  // everything at its final value, at once
    void CountTotal(int from, int to);

    DESCRIBED(PostGameRewards)

private:
    Sequence Reveal(Ref<RewardRow> row, int totalBefore, int before);
    Sequence Count(int from, int to);
    void ShowTotal(int amount);

    Ref<RewardRow> rowTemplate;
    Ref<Object> contentHolder;
    Ref<Label> totalRewardsTMP, totalCaptionTMP, missionStatusTMP;
    Ref<Image> totalIcon, missionStatusIcon;
    Ref<Button> continueButton;
    std::vector<Colour> missionStatusColors;  // completed, failed
    std::vector<Colour> rewardsColors;        // of the rows, in turn
    float fadeTime = 0.25f, countTime = 0.6f;

    std::vector<Ref<RewardRow>> rewards;
    int currentRewardID = 0;
    std::string currency;  // its icon
};

}
