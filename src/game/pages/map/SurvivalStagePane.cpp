// A day's survival on the map that is seen: its three difficulties, the day's best, and what they win.
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/modes/PrizeLook.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/pages/map/PrizeBoardWindow.h"
#include "game/pages/map/RankedStagePane.h"
#include "game/pages/map/StagePane.h"
#include "game/player/Lesson.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/TierProgress.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/NamedValues.h"

namespace game {

class SurvivalStatsWindow : public GameModeStatsWindow {
    // The count is compared strictly, so the play that raises survivalTimesPlayed to triesPerDay
    // is the last one of the day.
    static bool HasTries() {
        return StagePane::GetCurrentTier().survivalTimesPlayed < SurvivalLeaderboard::triesPerDay;
    }
    // The daily limit comes on top of the base class's own conditions, which are not even asked
    // once the tries are used up.
    bool CanPlay() const override { return HasTries() && GameModeStatsWindow::CanPlay(); }
    void SetHuntButton(bool canHunt) override { GetHuntButton()->SetState(canHunt); }
    void ShowFacts() override {
        const TierProgress& tier = StagePane::GetCurrentTier();
        SetDifficulty(tier.lastSelectedSurvivalDifficulty);
        // Written as a rate: the gold for one point with its sprite and a slash, while the points
        // go in as an item id of their own. currentMission is read without a test, so a mission
        // must be set before this runs.
        SetReward(ToStringCurrency(currentMission->survival.softForPoint) +
                      StringManager::GetSpriteFormat(Constants::GOLD_ID) + " /",
                  Constants::SURVIVAL_POINTS_ID);
        SetText("Body/Pay/Kind/Number",
                StringManager::GetData("daily_entrance", {SurvivalLeaderboard::GetTriesLeft(tier)}));
        // Uses the same test as CanPlay, so the number turns to the danger colour exactly when the
        // tries no longer allow a hunt.
        Part<StringLabelTMP>("Body/Pay/Kind/Number")->SetColor(NamedColour(HasTries() ? "text" : "danger"));
        SetEnergy();
        SetRequirements();
    }
    DESCRIBED(SurvivalStatsWindow)
};
DESCRIBE(SurvivalStatsWindow, GameModeStatsWindow) {}

class SurvivalLeaderboardWindow : public PrizeBoardWindow {
    // The name is asked for by tier number on each call, so the board follows the map that is
    // chosen and nothing here has to be reset when it changes.
    std::string GetBoard() const override {
        return SurvivalLeaderboard::GetLeaderBoardName(StagePane::GetCurrentTierNo());
    }
    double GetSecondsLeft() const override { return SurvivalLeaderboard::GetSecondsLeft(); }
    int GetPointsItem() const override { return Constants::SURVIVAL_POINTS_ID; }
    std::string TellPrizes(const PrizeAmounts& prizes) const override { return WriteRowPrizes(prizes, 3, 4); }
    // Does nothing unless a reward waits, so it may be called repeatedly without putting an empty
    // popup in the way.
    void TryShowRewardPopup() override {
        if (SurvivalLeaderboard::IsRewardToClaim())
            PopupManager::Instance()->NewPopup(PopupType::SurvivalLeaderboardRewards)->Finish();
    }
    void TeachAbout(View view) override {
        // Any view but Loading and Failed counts as the board being shown, so a new kind of view
        // would need its own case here.
        Lesson::Tell(view == View::Loading  ? Happened::SurvivalBoardAwaited
                     : view == View::Failed ? Happened::SurvivalBoardFailed
                                            : Happened::SurvivalBoardShown);
    }
    DESCRIBED(SurvivalLeaderboardWindow)
};
DESCRIBE(SurvivalLeaderboardWindow, PrizeBoardWindow) {}

class SurvivalStagePane : public RankedStagePane {
public:
    // Starts the mission that the last Refresh gave to the stats window, not one looked up anew.
    void Hunt() { MissionLaunch::Hunt(statsWindow->GetMission()); }
    void WillShow() override {
        RankedStagePane::WillShow();
        leaderboard->Show();
        leaderboard->PrepareRewards();
    }
    void Refresh() override {
        // A hidden pane keeps its old mission, so it must be refreshed again once it is visible.
        if (!IsVisible()) return;
        const int id = StagePane::GetCurrentTier().GetSurvivalID();
        const SurvivalMission* row = global<GameDataHolder>().survivalMissions.Find(id);
        // The row is looked up by the tier's survival id. Without such a row the window is handed
        // a null mission; otherwise it gets a new GameMissionData made from the row.
        statsWindow->ShowMission(row ? std::make_shared<GameMissionData>(*row) : nullptr);
    }

private:
    // A reference into the tier's saved progress: what is assigned through it is at once the
    // difficulty that ShowFacts reads, and each tier remembers its own.
    Difficulty& GetDifficulty() const override { return StagePane::GetCurrentTier().lastSelectedSurvivalDifficulty; }
    int CountDifficulties() const override { return Constants::SURVIVALS_PER_TIER; }
    DESCRIBED(SurvivalStagePane)
};
DESCRIBE(SurvivalStagePane, RankedStagePane) { OPERATIONS(Hunt); }

}
