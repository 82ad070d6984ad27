// What a level has brought: a list whose rows appear one after the other while the total counts up, for every mode.
// All has been credited before; nothing here changes what the player owns.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/Precompiled.h"

namespace engine {
class Image;
class Label;
}

namespace game {

class BasePostGameRewards;
class NormalReward;
class PostGameNormalRewards;
class StringLabelTMP;
class UIButton;
struct GameMissionData;

class PostGameWindow : public Component {
public:
    void PrepareItems(const GameMissionData& mission);
    void AddItem(const Resource<Sprite>& icon, const std::string& textID, int amount);
    void Credit();         // what the rows tell
    bool TellWhatWaits();  // in the menu, which it then leads to
    void UpdateMissionStatus(bool isCompleted);
    void SetContinueButton(bool isActive);

    Sequence RunRewardAnimation(Callback<> onEnded);
    void SkipAnimation(Callback<> onEnded);  // the rows at their final value, at once
    void AddToTotal(int amount);             // when all has been counted
    void WatchAd();

    DESCRIBED(PostGameWindow)

protected:
    void Frame() override;

private:
    Ref<BasePostGameRewards> FindRewards(const GameMissionData& mission) const;
    float GetRestTime() const;
    float GetAwaitedTime() const;     // of it, before the player may go on
    Sequence CountRest(float until);  // what stands beside the rows
    Sequence SkipRest(Callback<> onEnded);
    Sequence Count(int from, int to);
    void ShowTotal(int amount);
    void ShowLoader(bool isShown);
    void OnVideoWatched(bool watched);

    Ref<PostGameNormalRewards> rewardsNormal;
    Ref<BasePostGameRewards> rewardsExtermination, rewardsSurvival;
    Ref<NormalReward> rowTemplate;
    Ref<Object> contentHolder;
    Ref<Object> loader;  // in the rows' place, until a board has answered
    Ref<Object> shine;   // on the total of gold and diamonds; the makers can switch it off
    Ref<Label> totalRewardsTMP;
    Ref<StringLabelTMP> totalCaptionTMP, missionStatusTMP;
    Ref<Image> totalIcon, missionStatusIcon;
    Ref<UIButton> continueButton;
    std::vector<Colour> missionStatusColors;  // completed, failed
    std::vector<Colour> rewardsColors;        // of the rows, in turn
    float fadeTime = 0.25f, countTime = 0.6f;

    std::vector<Ref<NormalReward>> rewards;
    Ref<BasePostGameRewards> chosen;  // by the mission's mode
    int rewardID = 0;
    int before = 0;     // that the player had of it
    float counted = 0;  // seconds of what stands beside the rows
};

}
