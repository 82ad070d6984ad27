/*
 * Runs the map page: which map and mode are chosen, what the pins show, and which hunt stands in
 * the stats window. The choice lives in one global Chosen, which the static getters read too, so
 * it outlasts a single showing of the page. Refresh is the common path: it updates the lock and
 * the pins, loads prizes if they are out of date, and lets SelectDefault settle on a mode through
 * SelectMode. MoveTo changes the map, and the coroutine kept in arriving plays either a title or
 * the fading in of the pins. Hunt starts what the window shows.
 */
#include "game/pages/map/StagePane.h"

#include "game/audiovisual/SoundManager.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/BossMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Mode.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/GameMissionData.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/modes/MissionRequirements.h"
#include "game/pages/MenuActions.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/MapSelection.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/pages/map/MissionModePin.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/TierProgress.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/PvPLeague.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/Motions.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/NamedValues.h"
#include "engine/program/Device.h"

namespace game {

namespace {

// Shared by the whole page and reset as one when the player's progress is replaced. The tier is
// filled in on first use by GetCurrentTierNo, so read it through that.
struct Chosen {
    int tier = 0;                            // 0: none yet
    MissionModes mode = MissionModes::None;  // until the menu is left
};

Sequence SelectOnceShown(Ref<StagePane> map, MissionModes mode) {
    co_await Until(&MenuInput::InputEnabled);
    map->SelectMode(mode);
}

}

int StagePane::GetCurrentTierNo() {
    int& tier = global<Chosen>().tier;
    // Written back through the reference, so the choice stays put even if latestTier grows later.
    // The lower bound of 1 keeps 0 free to mean "none yet".
    if (tier == 0) tier = std::max(PlayerData::Prefs().latestTier, 1);
    return tier;
}
TierProgress& StagePane::GetCurrentTier() { return PlayerProgress::GetTierProgress(GetCurrentTierNo()); }
std::shared_ptr<GameMissionData> StagePane::FindChosenHunt() {
    TierProgress& tier = GetCurrentTier();
    // The chosen mode may have no hunt to give on this map; then the map's default mode is tried.
    const auto chosen = GameMissionData::CreateNext(global<Chosen>().mode, tier);
    return chosen ? chosen : GameMissionData::CreateNext(tier.GetDefaultMode(), tier);
}
// Counts the hunts left on earlier maps, for a player who is stuck on this one. It is 0 if this
// map is locked or an owned rifle will already do here for the next story or boss hunt.
int StagePane::CountEarlierHunts() {
    using Search = std::optional<int>(const BasicMission&);
    const auto canGoOn = [](const TierProgress& tier, Search* findRifle) {
        const GameDataHolder& content = global<GameDataHolder>();
        // What counts is whether a rifle was found, not which one. A mission missing from the
        // content gives null and counts as not huntable.
        const auto canHunt = [&](const BasicMission* next) { return next && findRifle(*next); };
        return (!tier.IsStoryCompleted() && canHunt(content.missions.Find(tier.GetMissionID()))) ||
               (!tier.IsBossCompleted() && canHunt(content.bosses.Find(tier.GetBossID())));
    };
    const TierProgress& here = GetCurrentTier();
    if (!here.unlocked || canGoOn(here, &MissionRequirements::FindOwnedWeaponsSoftConditionCurrentStats)) return 0;
    int count = 0;
    for (int map = 1; map < here.tier; ++map) {
        const TierProgress& tier = PlayerProgress::GetTierProgress(map);
        // The mission numbers name the next hunt, counted from 1. If a map had 10 missions and the
        // next were number 8, 10 + 1 - 8 = 3 would be left; a finished map at 11 gives 0. One open
        // way, story or boss, is enough to count both.
        if (canGoOn(tier, &MissionRequirements::FindOwnedWeaponsSoftConditionMaxedStats))  // a part at most is missing
            count += std::max(Constants::MISSIONS_PER_TIER + 1 - tier.tierStoryMissionNo, 0) +
                     std::max(Constants::BOSSES_PER_TIER + 1 - tier.tierBossMissionNo, 0);
    }
    return count;
}
bool StagePane::IsNewMapOpen() { return global<PlayerData>().latestPlayedTier < PlayerData::Prefs().latestTier; }

bool StagePane::IsSecondMapNew() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    // The index counts from 0, so [1] is the second map; its next boss still being the first means
    // that none has fallen there.
    return prefs.latestTier == 2 && prefs.tierProgress[1].tierBossMissionNo == 1;
}

void StagePane::Init() {
    ResetMode();
    for (const Ref<MissionModePin>& pin : pins) pin->Init(this);
    global<PeriodEvents>().onNewDay.Add(this, &StagePane::Refresh);
    global<RemoteConfigHelper>().valuesRead.Add(this, &StagePane::Refresh);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, [this] {
        // Must come first: the map and the pins below ask for the current tier, which is now read
        // afresh from the new progress.
        global<Chosen>() = {};
        if (mapBG->IsSeen()) mapBG->ShowMap(GetCurrentTierNo());  // if only behind a board
        LeaveLockedPage();
    });
}

void StagePane::WillShow() {
    Pane::WillShow();
    // Set before the map and the pins are drawn, as both go by the current tier.
    if (!global<Lesson>().knowsMaps && IsSecondMapNew()) global<Chosen>().tier = 1;  // the lesson shows him the way
    // A title that was cut short may have left itself half visible and the pins hidden.
    title->SetAlpha(0);
    pinGroup->Show(true);
    mapBG->ShowMap(GetCurrentTierNo());
    Refresh();
    const bool isAfterBoss = global<TemporaryData>().lastPlayedMission == MissionModes::Boss;
    if (isAfterBoss && PlayerProgress::GetTierProgress(Constants::TIERS_COUNT).IsBossCompleted())
        arriving = Start(ShowEnding());
}

void StagePane::WillHide() {
    mapBG->ShowMap(GetCurrentTierNo());  // not between two islands, behind a board
    Pane::WillHide();
}

// Presses the arrow button itself, so that a swipe and a press take the same path.
void StagePane::Turn(int by) { mapBG->Owner().FindChild(by < 0 ? "Back" : "Forward")->Get<UIButton>()->Click(); }

void StagePane::Refresh() {
    // The events from Init may come while the page is hidden; WillShow refreshes it anyway.
    if (!IsVisible()) return;
    const TierProgress& tier = GetCurrentTier();
    ShowLocked(!tier.unlocked);
    // Before SelectDefault, which goes by the status of the pins.
    RefreshPins();
    const bool isNewDay =
        !PlayfabPrizeLeaderboard::HasRewardsOfToday() ||
        !PlayfabPrizeLeaderboard::IsLeaderboardValid(SurvivalLeaderboard::GetLeaderBoardName(tier.tier));
    // Refresh is called often, so a load that still runs is not started twice.
    if (isNewDay && !loadingPrizes.IsRunning()) loadingPrizes = Start(LoadPrizes());
    SelectDefault();
    if (tier.tier == 2) Lesson::Tell(Happened::SecondMapShown);
}

// With a new day the boards begin anew. What the last one has won waits on the pins.
Sequence StagePane::LoadPrizes() {
    Outcome outcome;
    // Someone already logged in skips this, and the untouched outcome must then count as good for
    // the steps below to run. Each of them is taken only after the one before went well.
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (outcome.IsPlayedElsewhere() && !BaseLoader::LeadsToLevel()) PopupFactory::SessionTicketPopup({});
    if (outcome.IsGood()) outcome = co_await PlayfabPrizeLeaderboard::GetPrizeLeaderboardData();
    if (outcome.IsGood()) outcome = co_await PlayfabPrizeLeaderboard::LoadRewards();
    if (!outcome.IsGood()) co_return;
    // Shown before the league is asked for, so that prizes don't wait for it or depend on its
    // success.
    RefreshPins();
    if ((co_await PvPLeague::Load()).IsGood()) RefreshPins();
}

void StagePane::RefreshPins() {
    for (const Ref<MissionModePin>& pin : pins) pin->Refresh(GetCurrentTier());
}

// Another progress may not have come as far as the page that is open.
void StagePane::LeaveLockedPage() {
    using enum MissionModePin::MissionModeStatus;
    // The new progress must reach the pins first, as their status decides which pages are left.
    RefreshPins();
    for (const Ref<MissionModePin>& pin : pins)
        if (pin->GetStatus() != Available) MenuControl::Instance()->Leave(pin->GetPage());
}

// What was asked for from elsewhere, else what was chosen last, as long as it can be played here.
void StagePane::SelectDefault() {
    // Taken and cleared in one go, so that a request from elsewhere works once and later refreshes
    // go by the player's own choice.
    const auto forced = std::exchange(global<MenuFlowTrigger>().forcedMissionMode, std::nullopt);
    MissionModes mode = forced.value_or(global<Chosen>().mode);
    const auto pin = std::ranges::find(pins, mode, [](const Ref<MissionModePin>& pin) { return pin->GetMode(); });
    const bool isOpen = pin != pins.end() && (*pin)->GetStatus() == MissionModePin::MissionModeStatus::Available;
    // A mode is selected at once only if its pin is available and has no page of its own.
    // Otherwise the default mode fills the map first; a forced mode with a page is then opened by
    // SelectOnceShown, while a merely remembered one is dropped.
    const bool isHere = isOpen && (*pin)->GetPage() == PaneType::None;
    SelectMode(isHere ? mode : GetCurrentTier().GetDefaultMode());
    if (forced && isOpen && !isHere) Start(SelectOnceShown(this, mode));  // the map can't give way while it comes
}

void StagePane::ResetMode() { global<Chosen>().mode = MissionModes::None; }

void StagePane::SelectMode(MissionModes mode) {
    global<Chosen>().mode = mode;
    if (mode == MissionModes::Boss) Lesson::Tell(Happened::BossChosen);
    // The old pin lets go before the new one is taken. Selecting the same mode again does neither,
    // so a refresh leaves the pin as it is.
    if (currentSelectedPin && currentSelectedPin->GetMode() != mode) currentSelectedPin->Deselect();
    const auto pin = std::ranges::find(pins, mode, [](const Ref<MissionModePin>& pin) { return pin->GetMode(); });
    const Ref<MissionModePin> before = std::exchange(currentSelectedPin, pin == pins.end() ? nullptr : *pin);
    if (currentSelectedPin && currentSelectedPin != before) currentSelectedPin->Select();
    // Leads the left key from all buttons of both windows back to the selected pin, or nowhere if
    // there is none.
    for (const GameModeStatsWindow* window : {&*statsWindow, &*dailyStatsWindow})
        for (const Ref<UIButton>& button : window->Owner().GetAllBelow<UIButton>(true))
            button->left = currentSelectedPin ? currentSelectedPin->Owner().Get<UIButton>() : nullptr;

    // A mode with its own page ends here, and both windows keep the mission they had.
    if (currentSelectedPin && currentSelectedPin->GetPage() != PaneType::None)
        return OpenPane(currentSelectedPin->GetPage());
    const bool lendsRifle = Mode::Of(mode).lendsRifle;
    statsWindow->SetActive(!lendsRifle);
    dailyStatsWindow->SetActive(lendsRifle);
    GameModeStatsWindow& window = GetStatsWindow();
    firstFocus = window.GetHuntButton();
    // The old mission has to be read before ShowMission replaces it. The window slides in when the
    // kind of hunt changes or either side is empty, not when a refresh brings the same kind again.
    const auto shown = window.GetMission(), next = GameMissionData::CreateNext(mode, GetCurrentTier());
    window.ShowMission(next);
    if (!shown || !next || shown->type != next->type)
        window.Start(SlideIn(window.Owner().Get<Rectangle>(), {40, 0}, 0.2f));  // to its end, also when the map is left
    RefreshPinColor();
}

// Green when the rifle will do; else red for bosses, which ask for what they need, and amber for the others. The daily
// hunt lends its own: its pin keeps the answer for the hunt that was looked at before.
void StagePane::RefreshPinColor() {
    if (!currentSelectedPin) return;
    const MissionModes mode = currentSelectedPin->GetMode();
    currentSelectedPin->SetGlow(statsWindow->IsRequirementsFullfilled() ? NamedColour("done")
                                : mode == MissionModes::Boss            ? NamedColour("wantedOrgan")
                                                                        : NamedColour("accent"));
}

GameModeStatsWindow& StagePane::GetStatsWindow() const {
    return Mode::Of(global<Chosen>().mode).lendsRifle ? *dailyStatsWindow : *statsWindow;
}

// Takes the mission from the window instead of making a new one, so the hunt that starts is the
// one that was shown.
void StagePane::Hunt() { MissionLaunch::Hunt(GetStatsWindow().GetMission()); }

void StagePane::ShowRifle() {
    // Leaves word for the weapons page which gun to open with; with no gun in hand it opens
    // without such a wish.
    if (const auto gun = EquippedGun::Get()) global<MenuFlowTrigger>().forcedGunID = gun->gunID;
    OpenPane(PaneType::WeaponUpgrades);
}

void StagePane::LeadKeysOn() { UIButton::LeadOn({statsWindow->GetHuntButton(), dailyStatsWindow->GetHuntButton()}); }

void StagePane::MoveTo(int tier) {
    // Beyond the first or last map nothing changes but the sound.
    if (tier < 1 || tier > Constants::TIERS_COUNT) return SoundManager::Play("Refused");
    const bool isLesson = global<Lesson>().pointsAtMap;
    // Has to be settled before the lines below: Refresh may move the lesson on, and raising
    // latestPlayedTier makes IsNewMapOpen false.
    const bool isNew = tier == PlayerData::Prefs().latestTier && (isLesson || IsNewMapOpen());
    global<Chosen>().tier = tier;
    SoundManager::Play("ChangeMap");
    mapBG->ChangeTo(tier);
    Refresh();
    int& latest = global<PlayerData>().latestPlayedTier;
    // Never goes down, and a look at a locked map doesn't lift it past the latest open one. With
    // latestTier 3, latest 2 and tier 5 it becomes max(2, min(5, 3)) = 3.
    latest = std::max(latest, std::min(tier, PlayerData::Prefs().latestTier));
    global<Events>().onMapShown.Raise();
    // Stopped before title and pins are reset, or the old coroutine would go on changing their
    // alpha against the new one.
    Stop(arriving);
    title->SetAlpha(0);
    pinGroup->Show(true);
    // The map names count from 0, so tier 2 is called mapName_1.
    arriving = Start(isNew ? ShowTitle("mapName_" + std::to_string(tier - 1), "map_opened") : FadePins());
}

// The last boss of all is down: what the player's way was like, and whether hunts are left to him.
Sequence StagePane::ShowEnding() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    const bool isAllHunted = std::ranges::all_of(prefs.tierProgress, &TierProgress::IsStoryCompleted);
    const auto fact = [](const char* name, const std::string& value) {
        return StringManager::Get(name) + "  <b>" + value + "</b>";
    };
    return ShowTitle("all_bosses_done", isAllHunted ? "menu_all_hunted" : "menu_hunts_left",
                     fact("menu_stats_animals", ToStringCurrency(prefs.totalDinoKilled)) + "      " +
                         fact("menu_stats_time", FormatTime(PlaytimeTimer::GetWholeTime())));
}

// In place of the pins, until it has been read.
Sequence StagePane::ShowTitle(std::string name, std::string text, std::string facts) {
    constexpr float fade = 0.4f;
    // Seconds in all; a title with facts gets longer, as there is more to read.
    const float whole = facts.empty() ? 4.1f : 7;
    titleFacts->Owner().Parent()->SetActive(!facts.empty());
    titleFacts->RefreshText(facts);
    titleName->RefreshWithId(name);
    titleText->RefreshWithId(text);
    pinGroup->Show(false);
    // The pins are already hidden, but the clock starts only when no loader is left and the menu
    // is quiet, so that the title isn't spent unseen.
    co_await Until([] { return !BaseLoader::Instance() && MenuActions::IsQuiet(); });
    SoundManager::Play("LevelUp");
    for (float time = 0; time < whole; time += FrameTime()) {
        // Stays at 0 for 0.6 seconds, rises for 0.4, and falls during the last 0.4. Of 4.1 seconds
        // it is fully visible from 1.0 to 3.7; the clamp cuts off what lies outside.
        title->SetAlpha(std::clamp(std::min(time - 0.6f, whole - time) / fade, 0.f, 1.f));
        co_await NextFrame();
    }
    title->SetAlpha(0);
    pinGroup->Show(true);
    for (float time = 0; time < fade; time += FrameTime()) {
        pinGroup->SetAlpha(time / fade);
        co_await NextFrame();
    }
    pinGroup->SetAlpha(1);
}

// Takes drags that go more sideways than up or down; an even diagonal is left alone.
bool StagePane::WantsDrag(Vec2 way) const { return std::abs(way.x) > std::abs(way.y); }

void StagePane::DragEnded(const Touch& touch) {
    // Measured as a share of the screen width, so it feels alike on all screens. On 1000 pixels a
    // drag of 100 to the left gives -0.1 and turns forward, while one of 50 is too short.
    const float way = (touch.at.x - touch.start.x) / float(global<Device>().width);
    if (std::abs(way) > 0.08f) Turn(way < 0 ? 1 : -1);
}

Sequence StagePane::FadePins() {  // in again, when their island has come
    for (float time = 0; time < mapBG->GetSlideTime(); time += FrameTime()) {
        // Invisible for the first 60% of the slide, then rising to full at its end: at 80% it is
        // 0.8 * 2.5 - 1.5 = 0.5. A slide time of 0 skips the loop, and the pins are there at once.
        pinGroup->SetAlpha(std::clamp(time / mapBG->GetSlideTime() * 2.5f - 1.5f, 0.f, 1.f));
        co_await NextFrame();
    }
    pinGroup->SetAlpha(1);
}

void StagePane::ShowLocked(bool isLocked) {
    lockedTierHider->SetActive(isLocked);
    lockedTier->SetActive(isLocked);
    // Names the map before this one: as names count from 0, tier 5 asks for mapName_3, which is
    // tier 4.
    if (isLocked)
        lockedTierText->RefreshWithParams("tier_locked",
                                          {StringManager::Get("mapName_" + std::to_string(GetCurrentTierNo() - 2))});
}

DESCRIBE(StagePane, Pane) {
    FIELDS(statsWindow, dailyStatsWindow, mapBG, pins, pinGroup, lockedTierHider, lockedTier, lockedTierText, title,
           titleName, titleText, titleFacts);
    OPERATIONS(Hunt, ShowRifle, NextMap, PrevMap);
}

}
