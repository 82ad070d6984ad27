// What the modes and the armory need to be tried: scores for the boards, progress that begins anew, a full rifle.
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/TSVData.h"
#include "game/debug/DebugPages.h"
#include "game/economy/BonusGiftController.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/armory/WeaponUpgradesPane.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/StagePane.h"
#include "game/player/EquippedGun.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"

namespace game {

namespace {

// Called after each change to the player's progress, as open panes don't follow it by themselves.
// The menu may be absent, but the map's event is raised in any case.
void RefreshPane() {
    if (const auto menu = MenuControl::Instance()) menu->RefreshCurrentPane();
    global<StagePane::Events>().onMapShown.Raise();  // for the badges
}

// What is no number sends nothing.
void SendScore(const std::string& label, const std::string& board) {
    const std::optional<std::string> text = DebugInput(label);
    int score = 0;
    // Two things must hold before a score is sent: text was entered, and ParseCell could read it
    // as a whole number.
    if (text && ParseCell(*text, score)) PlayfabPrizeLeaderboard::SubmitScore(board, score);
}

// The first window whose pane is visible decides, even if others exist. The result may be null,
// which CompleteMission checks.
std::shared_ptr<GameMissionData> FindSelectedHunt() {  // that the page offers, else the map would
    for (const Ref<GameModeStatsWindow>& window : FindAll<GameModeStatsWindow>())
        if (window->Owner().GetAbove<Pane>()->IsVisible()) return window->GetMission();
    return StagePane::FindChosenHunt();
}

void CompleteMission() {
    const auto mission = FindSelectedHunt();
    if (!mission) return;
    PlayerItems::Add(Constants::GOLD_ID, mission->RewardAmountSuccess());
    // The reward is paid separately just before, with the amount for a success.
    mission->OnMissionComplete();
    // Put back after OnMissionComplete, so that the daily hunt counts as not done and can be
    // completed again.
    if (mission->IsDaily()) PlayerData::Prefs().dailyHuntCompleted = false;
    RefreshPane();
}

void ShowRifle() {  // the one that the armory shows
    const auto menu = MenuControl::Instance();
    // This check also guards the lookup below: the upgrades pane is used without a test for null,
    // so it must be the current one.
    if (!menu || menu->GetCurrentPaneType() != PaneType::WeaponUpgrades)
        return DebugLabel("Open the armory to change its rifle.");
    // A reference to the player's own record, so Reset and MaxGun change what he really owns.
    OwnedGunData& gun = Find<WeaponUpgradesPane>()->Owned();
    if (DebugButton("Reset Owned")) {
        gun.Reset();
        // Slots count from 0 and weapon types from 1, hence the one less. The slot is cleared
        // before the gun is taken back, and the pane is refreshed last to show both.
        PlayerData::Prefs().equipedWeapons[std::size_t(WeaponType::SniperRifle) - 1] = 0;
        EquippedGun::TakeBack();
        RefreshPane();
    }
    if (DebugButton("Max Weapon")) {
        gun.MaxGun();
        RefreshPane();
    }
}

// As a reminder would, once the menu opens.
void StartAsFromNotification() {
    // The trigger is shared and keeps its values until the menu reads them. Only fields in which a
    // number was entered are set, so several can be combined; each number is cast to its type
    // unchecked.
    auto& flow = global<MenuFlowTrigger>();
    DebugLabel("As from a reminder:");
    if (const auto pane = DebugNumber("Force Pane", 0)) flow.forcePane = PaneType(*pane);
    if (const auto tab = DebugNumber("Shop Type", 0)) flow.shopSubType = ShopItemTypes(*tab);
    if (const auto gun = DebugNumber("Gun", 1)) flow.forcedGunID = *gun;
    DebugRow();
    if (const auto mode = DebugNumber("Mission Mode", 0)) flow.forcedMissionMode = MissionModes(*mode);
    if (const auto part = DebugNumber("Part", 0)) flow.forcedPartType = UpgradableParts(*part);
}

}

void ModesPage() {
    // Read once, so that the survival board and the reset below concern the same tier.
    const int tier = StagePane::GetCurrentTierNo();
    SendScore("Extermination Score", ExterminationLeaderboard::EXTERMINATION_LEADERBOARD);
    SendScore("Survival Score", SurvivalLeaderboard::GetLeaderBoardName(tier));
    DebugRow();
    if (DebugButton("Reset Survival Tries")) {
        SurvivalLeaderboard::ResetTries();
        RefreshPane();
    }
    if (DebugButton("Complete Mission")) CompleteMission();
    if (DebugButton("Reset Tier Progress")) {
        PlayerProgress::ResetTier(tier);
        RefreshPane();
    }
    if (DebugButton("Bonus Gift Day")) BonusGiftController::Instance()->Init();
    const Date last = PlayerData::Prefs().bonusLastDate;
    // A default Date stands for a gift never given, so it gets words of its own in place of a
    // meaningless day.
    DebugLabel(last == Date() ? "there was none yet" : "the last one: " + last.Text());
    DebugRow();
    ShowRifle();
    DebugRow();
    StartAsFromNotification();
}

}
