// What a match of the arena pays. The league is told the player's place first; then each row counts up, and the bar of
// his rank with them. The tags are his as soon as the league has answered.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/Precompiled.h"

namespace game {

class StringLabelTMP;
class UIButton;
struct RankData;

struct MatchResult {
    int position = 1;  // from 1
    bool isWon = false;
    float avgTrophies = 0;  // of those who took part
    Dictionary<std::string, int> eventPoints;
};

class PostGamePvPRewards : public Component {
public:
    void Show(const MatchResult& match, Callback<> onLeave);  // to the menu, also when the league can't be told
    void SkipAnimation();
    void Continue();
    DESCRIBED(PostGamePvPRewards)

private:
    Sequence RewardAnimation();
    void AddRow(const std::string& icon, const std::string& textID, int amount);
    void ShowLoader(bool isShown);
    void ShowCounted(int tags);
    void End();

    Ref<Object> rewardsGroup, loaderGroup, rows, rankBar;
    Ref<StringLabelTMP> totalTMP, totalRankTMP;
    Ref<UIButton> skipButton, continueButton;

    MatchResult match;
    Callback<> leave;
    int shownRank = -1;
};

}
