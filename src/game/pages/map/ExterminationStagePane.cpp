// A week's extermination: five difficulties, one for each map, the badge levels, and the week's best.
#include "game/audiovisual/SoundManager.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/MenuHold.h"
#include "game/level/GameMissionData.h"
#include "game/menu/EnergyStatus.h"
#include "game/menu/Pane.h"
#include "game/menu/TopBar.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/pages/map/PrizeBoardWindow.h"
#include "game/pages/map/StagePane.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"

namespace game {

class ExterminationStatsWindow : public GameModeStatsWindow {
    void SetHuntButton(bool canHunt) override { GetHuntButton()->SetState(canHunt); }
    void ShowFacts() override {
        SetText("Body/Description",
                currentMission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Pregame));
        SetDifficulty(PlayerData::Prefs().selectedExterminationDifficulty);
        SetReward(currentMission->maxBadgeReward, Constants::EXTERMINATION_TOKEN_ID);
        SetExp();
        SetText("Body/Pay/Kind/Number", FormatTime(currentMission->timeForKill));
        SetEnergy(true);
        SetRequirements();
        SetWeapon();
    }
    DESCRIBED(ExterminationStatsWindow)
};
DESCRIBE(ExterminationStatsWindow, GameModeStatsWindow) {}

class ExterminationLeaderboardWindow : public PrizeBoardWindow {
    std::string GetBoard() const override { return ExterminationLeaderboard::EXTERMINATION_LEADERBOARD; }
    double GetSecondsLeft() const override { return ExterminationLeaderboard::GetSecondsLeft(); }
    int GetPointsItem() const override { return Constants::EXTERMINATION_TOKEN_ID; }
    void TryShowRewardPopup() override {
        if (PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(GetBoard()))
            PopupManager::Instance()->NewPopup(PopupType::ExterminationLeaderboardRewards)->Finish();
    }
    void TeachAbout(View view) override {
        Lesson::Tell(view == View::Loading  ? Happened::BadgeBoardAwaited
                     : view == View::Failed ? Happened::BadgeBoardFailed
                                            : Happened::BadgeBoardShown);
    }
    DESCRIBED(ExterminationLeaderboardWindow)
};
DESCRIBE(ExterminationLeaderboardWindow, PrizeBoardWindow) {}

class ExterminationStagePane : public Pane {
public:
    void Hunt() {
        if (!statsWindow->GetMission()) return;
        ModeAnalytics::SendFirstExtermination();
        MissionLaunch::Hunt(statsWindow->GetMission());
    }
    void NextDifficulty() { ChangeDifficulty(1); }
    void PrevDifficulty() { ChangeDifficulty(-1); }
    void Turn(int by) override { (by < 0 ? rewardsTab : leaderboardTab)->Click(); }
    void SwitchToRewards() { SwitchTo(true); }
    void SwitchToLeaderboards() { SwitchTo(false); }

    void Init() override {
        global<LangChangeHandler>().onRefresh.Add(this, &ExterminationStagePane::Refresh);
        global<PeriodEvents>().onNewDay.Add(this, &ExterminationStagePane::Refresh);  // badges begin anew each week
    }
    void WillShow() override {
        Pane::WillShow();
        Start(IgnoreSecondPress());
        Start(BringIn(statsWindow->Owner().Get<Rectangle>()));
        Refresh();
        SwitchTo(true);
        leaderboard->PrepareRewards();  // a prize may wait
        if (const auto bar = TopBar::Instance()) bar->SetCurrentEnergyType(EnergyType::Extermination);
        teaching = Start(TeachAboutRewards());
    }
    void WillHide() override {
        Stop(teaching);
        leaderboard->Hide();
        if (const auto bar = TopBar::Instance()) bar->SetCurrentEnergyType(EnergyType::Normal);
        Pane::WillHide();
    }
    void Refresh() override {
        if (!IsVisible()) return;
        const Difficulty difficulty = PlayerData::Prefs().selectedExterminationDifficulty;
        const int last = PlayerData::Prefs().lastPlayedExtermination[std::size_t(StagePane::GetCurrentTierNo()) - 1];
        const ExterminationMission* drawn = ExterminationMission::Draw(difficulty, last);  // anew with each look
        statsWindow->ShowMission(drawn ? std::make_shared<GameMissionData>(*drawn) : nullptr);
        rewards->Refresh();
    }

private:
    static constexpr int difficulties = 5;

    Sequence TeachAboutRewards() {
        co_await Until(
            [] { return PlayFabConnection::IsLinkedAccount() && !PopupManager::Instance()->HasActivePopups(); });
        co_await Seconds(0.4f);
        const bool hasPrize =
            PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(ExterminationLeaderboard::EXTERMINATION_LEADERBOARD);
        if (hasPrize || !rewards->IsActive()) co_return;  // a prize comes first, the lesson at his next visit
        Lesson::Tell(Happened::BadgeRewardsShown);
        if (global<Lesson>().pointsAtBoard)
            PopupFactory::TapToContinuePopup(1, {this, &ExterminationStagePane::SwitchToLeaderboards});
    }

    void ChangeDifficulty(int by) {
        Difficulty& chosen = PlayerData::Prefs().selectedExterminationDifficulty;
        chosen = Difficulty((int(chosen) - 1 + by + difficulties) % difficulties + 1);
        SoundManager::Play("ButtonSwitch");
        Refresh();
    }

    void SwitchTo(bool isRewards) {
        rewards->SetActive(isRewards);
        leaderboard->SetActive(!isRewards);
        leaderboard->Refresh();  // the week's end, on both pages
        if (isRewards) rewards->Refresh();
        else leaderboard->PrepareRewards();
        rewardsTab->ShowChosen(isRewards);
        leaderboardTab->ShowChosen(!isRewards);
    }

    Ref<GameModeStatsWindow> statsWindow;
    Ref<Window> rewards;
    Ref<LeaderboardBaseWindow> leaderboard;
    Ref<UIButton> rewardsTab, leaderboardTab;
    Run teaching;
    DESCRIBED(ExterminationStagePane)
};
DESCRIBE(ExterminationStagePane, Pane) {
    FIELDS(statsWindow, rewards, leaderboard, rewardsTab, leaderboardTab);
    OPERATIONS(Hunt, NextDifficulty, PrevDifficulty, SwitchToRewards, SwitchToLeaderboards);
}

}
