// What a match of the arena pays. The league is told the player's place first; then each row counts up, and the bar of
// his rank moves. The tags are his as soon as the league has answered.
#pragma once

#include "game/pvp/PvPLeague.h"

namespace game {

class StringLabelTMP;
class UIButton;

class PostGamePvPRewards : public Component {
public:
    void Show(const MatchResult& kept, Callback<> onLeave);  // to the menu, also when the league can't be told
    void SkipAnimation();
    void Continue();
    DESCRIBED(PostGamePvPRewards)

private:
    Sequence RewardAnimation();
    void AddRow(const std::string& icon, const std::string& textID, int amount);
    void ShowLoader(bool isShown);
    void ShowCounted(int tags);
    Sequence MoveRankBar(RankData rank);
    void ShowRank(const RankData& rank);
    void End();

    Ref<Object> rewardsGroup, loaderGroup, rows, rankBar;
    Ref<StringLabelTMP> totalTMP, totalRankTMP;
    Ref<UIButton> skipButton, continueButton;

    MatchResult match;
    Callback<> leave;
};

}
