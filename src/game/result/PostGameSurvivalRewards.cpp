// The points of a survival, and the gold that they are worth.
#include "game/character/CharacterStats.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ClaimReward.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/menu/TopBar.h"
#include "game/modes/RankedScores.h"
#include "game/player/PlayerItems.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/result/PostGameWindow.h"
#include "game/result/RankedRewards.h"
#include "game/services/ModeAnalytics.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/core/Describe.h"

namespace game {

// Turns the points of a survival into gold and keeps the best result of each tier. PrepareItems
// works out totalCollected and goldReward, ShowCounted shows a growing share of both, and Credit
// pays the gold and stores the points. Credit relies on the values of PrepareItems, and the record
// check there needs the old best, so PrepareItems has to come first.
class PostGameSurvivalRewards : public RankedRewards {
public:
    void PrepareItems(PostGameWindow& window) override {
        const MissionProgressController& progress = *Level::Current()->progress;
        const CharacterStats* character = CharacterStats::InPlay();
        window.AddItem(Resource<Sprite>("icons/shoot"), "mode_extermination_kills", progress.GetSurvivalKills());
        AddOrgans(window);
        AddBonus(window, Resource<Sprite>("icons/star"), "survive_streaks", progress.GetSurvivalComboStrikeBonus());
        if (character && character->perkStats.survivalPointsBonus > 0)
            window.AddItem(Resource<Sprite>("icons/perk"), "bonus_points", progress.GetSurvivalPointsBonus());
        // Taken whole from the progress, not summed from the rows above; a new row alone doesn't
        // change what is paid.
        totalCollected = progress.GetSurvivalTotal();

        // Gold for one point. earnedGold is a percentage on top, so 100 would double softForPoint;
        // without a character nothing is added.
        const float worth =
            ((character ? character->perkStats.earnedGold : 0) / 100 + 1) * float(Level::Survival().softForPoint);
        multiplierTMP->SetText("x" + StringManager::WriteNumber(worth, 2));
        goldBefore = PlayerItems::Get(Constants::GOLD_ID);
        // The small addition saves products that float arithmetic leaves just under a whole
        // number: 119.9999 becomes 120, while 119.5 still gives 119.
        goldReward = int(worth * float(totalCollected) + 0.001f);
        ShowCounted(0);
        // Holds the top bar at the old balance, from which the gold is to be counted up.
        if (const auto bar = TopBar::Instance()) bar->ChangeFirstCurrencyBalance(goldBefore, goldBefore, 0);

        const int waves = GetWavesSurvived(progress);
        survivedTMP->RefreshWithParams(waves == 1 ? "survive_wave" : "survive_waves", {waves});
        // An equal result is no new record. Once Credit has stored the points this would be false.
        newHighScore->SetActive(SurvivalLeaderboard::GetSurvivalPoints(GetTierIndex()) < totalCollected);
    }

    void Credit() override {
        const GameMissionData& mission = *Level::Mission();
        const int completed = Level::Current()->progress->GetSurvivalCurrentWaveObjective() - 1;
        ModeAnalytics::SendPoints(mission.type, totalCollected, completed);
        ClaimWithoutAnim({RewardType::Item, Constants::GOLD_ID, goldReward});
        // The reverse of the test for newHighScore: unless the old best is beaten, it stays and
        // the board isn't marked as changed.
        if (SurvivalLeaderboard::GetSurvivalPoints(GetTierIndex()) >= totalCollected) return;
        SurvivalLeaderboard::SetSurvivalPoints(GetTierIndex(), totalCollected);
        RankedScores::Changed(GetBoard());
    }

    EmptyRows GetEmptyRows() const override { return EmptyRows::ComeAndGo; }
    // Both numbers are cut to whole ones on the way, so half of 75 gold shows 37; a share of 1
    // gives the full amounts.
    void ShowCounted(float share) override {
        totalGoldTMP->SetText(ToStringCurrency(int(float(goldReward) * share)));
        pointsTMP->SetText(ToStringCurrency(int(float(totalCollected) * share)));
    }
    float GetCountTime(float ofRow) const override { return ofRow; }

private:
    // Points are stored by an index from zero, boards are named from one: mapGroupID 3 gives index
    // 2 and board 3.
    std::string GetBoard() const override { return SurvivalLeaderboard::GetLeaderBoardName(GetTierIndex() + 1); }
    std::string GetName() const override { return "survival"; }
    // True means that the failure has been explained here and that the popup leads to the menu. It
    // takes this one error, and just while nobody is logged in.
    bool Explain(const Outcome& failure) const override {  // too many have logged in
        if (PlayFabConnection::IsLogged() || failure.error != ErrorType::UpdateLimitExceeded) return false;
        PopupFactory::ErrorPopup(failure.Code(), "error", "limit_exceeded_error_desc", &ForceMenu);
        return true;
    }

    static int GetTierIndex() { return Level::Mission()->mapGroupID - 1; }
    // The wave in which he fell doesn't count, the last one of a completed level does: at
    // objective 5 he has survived 4 after a loss and 5 after a win.
    static int GetWavesSurvived(const MissionProgressController& progress) {
        return progress.GetSurvivalCurrentWaveObjective() - (global<GameStatusHolder>().levelCompleted ? 0 : 1);
    }

    Ref<Label> totalGoldTMP, pointsTMP, multiplierTMP;
    Ref<StringLabelTMP> survivedTMP;
    Ref<Object> newHighScore;
    int goldBefore = 0, goldReward = 0;
    DESCRIBED(PostGameSurvivalRewards)
};
DESCRIBE(PostGameSurvivalRewards, RankedRewards) {
    FIELDS(totalGoldTMP, pointsTMP, multiplierTMP, survivedTMP, newHighScore);
}

}
