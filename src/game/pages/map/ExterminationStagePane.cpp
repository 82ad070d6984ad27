// A week's extermination: five difficulties, one for each map, the badge levels, and the week's best.
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/MenuHold.h"
#include "game/level/GameMissionData.h"
#include "game/menu/EnergyStatus.h"
#include "game/menu/TopBar.h"
#include "game/modes/PrizeLook.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/pages/map/PrizeBoardWindow.h"
#include "game/pages/map/RankedStagePane.h"
#include "game/pages/map/StagePane.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"

namespace game {

class ExterminationStatsWindow : public GameModeStatsWindow {
    // Sets the state at once, where the base class animates the change.
    void SetHuntButton(bool canHunt) override { GetHuntButton()->SetState(canHunt); }
    // The base class calls this at the end of its Refresh and only with a mission at hand, so
    // currentMission needs no test here.
    void ShowFacts() override {
        // Replaces the mission page's description, which the base class has written just before.
        SetText("Body/Description",
                currentMission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Pregame));
        SetDifficulty(PlayerData::Prefs().selectedExterminationDifficulty);
        SetReward(currentMission->maxBadgeReward, Constants::EXTERMINATION_TOKEN_ID);
        SetExp();
        SetText("Body/Pay/Kind/Number", FormatTime(currentMission->timeForKill));
        // The price stays on view even when the hunt costs nothing.
        SetEnergy(true);
        SetRequirements();
    }
    DESCRIBED(ExterminationStatsWindow)
};
DESCRIBE(ExterminationStatsWindow, GameModeStatsWindow) {}

class ExterminationLeaderboardWindow : public PrizeBoardWindow {
    std::string GetBoard() const override { return ExterminationLeaderboard::EXTERMINATION_LEADERBOARD; }
    double GetSecondsLeft() const override { return ExterminationLeaderboard::GetSecondsLeft(); }
    int GetPointsItem() const override { return Constants::EXTERMINATION_TOKEN_ID; }
    std::string TellPrizes(const PrizeAmounts& prizes) const override {
        const int all = prizes.Count();
        return WriteRowPrizes(prizes, 2, all < 2 ? 0 : all == 3 ? 3 : 2);
    }
    // Does nothing unless a prize waits on this board.
    void TryShowRewardPopup() override {
        if (PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(GetBoard()))
            PopupManager::Instance()->NewPopup(PopupType::ExterminationLeaderboardRewards)->Finish();
    }
    void TeachAbout(View view) override {
        if (!IsActive()) return;  // it loads behind the levels; the lesson waits until its page is opened
        Lesson::Tell(view == View::Loading  ? Happened::BadgeBoardAwaited
                     : view == View::Failed ? Happened::BadgeBoardFailed
                                            : Happened::BadgeBoardShown);
    }
    DESCRIBED(ExterminationLeaderboardWindow)
};
DESCRIBE(ExterminationLeaderboardWindow, PrizeBoardWindow) {}

class ExterminationStagePane : public RankedStagePane {
public:
    // Refresh hands the window no mission when none could be drawn. Then nothing is reported and
    // nothing is launched.
    void Hunt() {
        if (!statsWindow->GetMission()) return;
        ModeAnalytics::SendFirstExtermination();
        MissionLaunch::Hunt(statsWindow->GetMission());
    }
    // Goes through the tabs' own click, so turning the page does the same as pressing a tab.
    // Anything not below zero leads to the leaderboard.
    void Turn(int by) override { (by < 0 ? rewardsTab : leaderboardTab)->Click(); }
    void SwitchToRewards() { SwitchTo(true); }
    // TeachAbout keeps silent while this page is hidden, so what it held back is told here. The
    // wait is told first, and then the list or the failure if the board has already come that far.
    void SwitchToLeaderboards() {
        SwitchTo(false);
        Lesson::Tell(Happened::BadgeBoardAwaited);
        if (leaderboard->Owner().FindChild("List")->IsActive()) Lesson::Tell(Happened::BadgeBoardShown);
        if (leaderboard->Owner().FindChild("Failed")->IsActive()) Lesson::Tell(Happened::BadgeBoardFailed);
    }

    // Each visit begins on the levels, while PrepareRewards already loads the board behind them.
    // The top bar changes to this mode's energy, and WillHide sets it back to the normal one.
    void WillShow() override {
        RankedStagePane::WillShow();
        SwitchTo(true);
        leaderboard->PrepareRewards();
        if (const auto bar = TopBar::Instance()) bar->SetCurrentEnergyType(EnergyType::Extermination);
        Start(TeachAboutRewards());
    }
    void WillHide() override {
        RankedStagePane::WillHide();
        if (const auto bar = TopBar::Instance()) bar->SetCurrentEnergyType(EnergyType::Normal);
    }
    void Refresh() override {
        if (!IsVisible()) return;
        // Maps count from 1 and the array from 0, so map 3 reads entry 2.
        const int last = PlayerData::Prefs().lastPlayedExtermination[std::size_t(StagePane::GetCurrentTierNo()) - 1];
        const ExterminationMission* drawn = ExterminationMission::Draw(GetDifficulty(), last);  // anew with each look
        // The window gets its own mission built from the drawn one. With none drawn it gets null,
        // which turns its hunt button off.
        statsWindow->ShowMission(drawn ? std::make_shared<GameMissionData>(*drawn) : nullptr);
        rewards->Refresh();
    }

private:
    // A reference into the player's prefs, so whoever writes through it changes the stored choice.
    // Refresh draws by it, and the stats window shows the same field.
    Difficulty& GetDifficulty() const override { return PlayerData::Prefs().selectedExterminationDifficulty; }
    int CountDifficulties() const override { return 5; }

    // Started with each visit, it ends at once unless the lesson explains badges. Otherwise it
    // waits until an account is linked and no popup is open.
    Sequence TeachAboutRewards() {
        if (!global<Lesson>().explainsBadges) co_return;
        co_await Until([] { return PlayFabConnection::IsLinkedAccount() && !PopupManager::HasActivePopups(); });
        co_await IgnoreSecondPress();  // nobody leaves just before the lesson
        // Asked only after the waits, because a prize may have come in meanwhile, just as he may
        // have turned to the other page.
        const bool hasPrize =
            PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(ExterminationLeaderboard::EXTERMINATION_LEADERBOARD);
        if (hasPrize || !rewards->IsActive()) co_return;  // a prize comes first, the lesson at his next visit
        Lesson::Tell(Happened::BadgeRewardsShown);
        // The tap leads on to the leaderboard, where SwitchToLeaderboards tells the next part of
        // the lesson.
        PopupFactory::TapToContinuePopup(1, {this, &ExterminationStagePane::SwitchToLeaderboards});
    }

    // The levels are switched off entirely, but the leaderboard is only hidden through its canvas
    // group, so its loading goes on. Turning pages doesn't call PrepareRewards and so starts no
    // new load by itself.
    void SwitchTo(bool isRewards) {
        rewards->SetActive(isRewards);
        leaderboard->canvasGroup->Show(!isRewards);  // it loads behind the levels, too
        leaderboard->Refresh();                      // the week's end, on both pages
        rewardsTab->ShowChosen(isRewards);
        leaderboardTab->ShowChosen(!isRewards);
    }

    Ref<Window> rewards;
    Ref<UIButton> rewardsTab, leaderboardTab;
    DESCRIBED(ExterminationStagePane)
};
DESCRIBE(ExterminationStagePane, RankedStagePane) {
    FIELDS(rewards, rewardsTab, leaderboardTab);
    OPERATIONS(Hunt, SwitchToRewards, SwitchToLeaderboards);
}

}
