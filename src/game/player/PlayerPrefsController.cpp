#include "game/player/PlayerPrefsController.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ProgressMark.h"

namespace game {

namespace {

constexpr std::string_view saveKey = "PlayerState";
constexpr std::string_view goodKey = "PlayerStateBefore";   // could be read at the last start
constexpr std::string_view fullPrefsName = "FullSnapShot";  // of earlier versions

struct SavedState {
    std::unique_ptr<PrefsContainer> current = std::make_unique<PrefsContainer>();
    std::vector<std::unique_ptr<PrefsContainer>> earlier;  // screens may still look at them
    std::string kept;                                      // the text of the state that was written last
    bool forceSave = false;
    double savedAt = 0;  // real time
    Date lastGame;
};

void Install(std::unique_ptr<PrefsContainer> next) {
    auto& state = global<SavedState>();
    PlaytimeTimer::Keep();  // what was played until now belongs to the one before
    state.earlier.push_back(std::exchange(state.current, std::move(next)));
    global<PlayerData>().currentDailyHuntID = -1;  // it was drawn for the one before
}

// What a check can't bring into order must not cost the player the rest.
void CheckPrefs() {
    try {
        PlayerPrefsController::Prefs().OnLoaded();
    } catch (...) {
        ReportFault(Keeper(), "checks of the saved state");
    }
}

void GiveFirstRifle() {
    constexpr int firstRifle = 2;
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, firstRifle);
    PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, firstRifle);
}

bool IsSaveDue() {
    return global<Global>().prefsLoaded && !Phase::IsPlaying() &&
           PlayerPrefsController::GetPrefsText() != global<SavedState>().kept;
}

void KnowMark() {
    constexpr std::size_t longest = 9'000;  // the service takes 10,000 letters
    auto& settings = global<Settings>();
    const std::string mark = MarkOf(PlayerPrefsController::Prefs());
    const std::string known = settings.GetText(PlayerPrefsController::marksKey);
    if (known.starts_with(mark)) return;
    settings.SetText(PlayerPrefsController::marksKey, (mark + " " + known).substr(0, longest));
}

// The first of these texts that can be read becomes the state. One that can't be is put aside for whoever can mend it.
bool TryLoad(std::string_view key) {
    auto& settings = global<Settings>();
    const std::string text = settings.GetText(key);
    if (text.empty()) return false;
    if (auto prefs = PlayerPrefsController::ReadPrefs(text)) {
        Install(std::move(prefs));
        if (key != goodKey) settings.SetText(goodKey, text);
        return true;
    }
    const std::string damagedKey = std::string(key) + "Damaged";
    global<Log>().Fault("the saved state under '" + std::string(key) + "' can't be read; it is kept as '" + damagedKey +
                        "'");
    settings.SetText(damagedKey, text);
    settings.Remove(key);
    settings.Remove(PlayerPrefsController::marksKey);  // what takes its place is older: the account's copy may be newer
    return false;
}

}

PrefsContainer& PlayerPrefsController::Prefs() { return *global<SavedState>().current; }

Date PlayerPrefsController::GetLastGame() { return global<SavedState>().lastGame; }

void PlayerPrefsController::Init() {
    const Ref<PlayerPrefsController> controller = Instance();
    if (!controller->IsCallPending(&PlayerPrefsController::SaveIfDue))
        controller->CallLater(&PlayerPrefsController::SaveIfDue, 0.2f, 0.2f);
}

void PlayerPrefsController::LoadPrefsLate() {
    if (global<Global>().prefsLoaded) return;
    auto& settings = global<Settings>();
    const bool isOldForm = TryLoad(fullPrefsName);
    if (isOldForm || TryLoad(saveKey) || TryLoad(goodKey)) CheckPrefs();
    else ResetPrefs();
    global<SavedState>().lastGame = Date{double(Prefs().timestamp)};
    global<Global>().prefsLoaded = true;
    if (isOldForm) {
        settings.Remove(fullPrefsName);  // both reach the disk together
        QuickSavePrefs();
    }
    PlaytimeTimer::Instance();
    PlayerItems::Changed(Constants::GOLD_ID).Raise();
    PlayerItems::Changed(Constants::DIAMOND_ID).Raise();
}

void PlayerPrefsController::LoadGameData() {
    PrefsContainer& prefs = Prefs();
    prefs.CheckAppVersion();
    prefs.characterPrefs.CheckEquipmentParts();
    prefs.characterPrefs.UpdateDecalEqRating();
    PlayerProgress::LoadLastMissionResults();
    const bool hasRifle = !prefs.OwnedRifles().empty();
    if (!hasRifle && global<Lesson>().isOver) GiveFirstRifle();  // a state from elsewhere: nobody could hunt
    global<PlayerData>().latestPlayedTier = prefs.latestTier;
}

std::unique_ptr<PrefsContainer> PlayerPrefsController::ReadPrefs(std::string_view text) {
    auto prefs = std::make_unique<PrefsContainer>();
    try {
        Restore(*prefs, text);
    } catch (const std::exception&) {
        return nullptr;  // its message could show a part of the text, which holds the login
    }
    return prefs->rank > 0 ? std::move(prefs) : nullptr;  // every player has a level
}

void PlayerPrefsController::ForceSavePrefs() { global<SavedState>().forceSave = true; }

void PlayerPrefsController::SaveIfDue() {
    const bool hasRested = global<Clock>().realTime > global<SavedState>().savedAt + 1;
    if (hasRested && global<Global>().dataLoaded && IsSaveDue()) QuickSavePrefs();
}

void PlayerPrefsController::LateFrame() {
    if (global<SavedState>().forceSave) QuickSavePrefs();
}

void PlayerPrefsController::PauseChanged(bool isPaused) {
    if (isPaused && IsSaveDue()) QuickSavePrefs();
}

// The last hook of all: quit handlers may still have changed the state.
void PlayerPrefsController::Destroyed() {
    if (global<SavedState>().forceSave || IsSaveDue()) QuickSavePrefs();
}

void PlayerPrefsController::QuickSavePrefs() {
    if (!global<Global>().prefsLoaded) return;
    auto& state = global<SavedState>();
    state.forceSave = false;
    state.savedAt = global<Clock>().realTime;
    PlaytimeTimer::Keep();
    global<Settings>().SetText(saveKey, GetPrefsText());
    KnowMark();
    global<Settings>().Flush();
    Prefs().timestamp = static_cast<long long>(ServerPlayerTime().seconds);  // for the next text
    state.kept = GetPrefsText();
}

std::string PlayerPrefsController::GetPrefsText() {
    global<Events>().willWrite.Raise();
    return Save(Prefs());
}

void PlayerPrefsController::UsePrefs(std::unique_ptr<PrefsContainer> chosen) {
    if (!chosen) return;
    Install(std::move(chosen));
    global<Events>().wasReplaced.Raise();
    CheckPrefs();
    LoadGameData();
    QuickSavePrefs();
    global<Events>().prefsChanged.Raise();
}

void PlayerPrefsController::ResetPrefs() {
    Install(std::make_unique<PrefsContainer>());
    Prefs().Init();
}

void PlayerPrefsController::RestartPrefs() {
    ResetPrefs();
    const PrefsContainer& before = *global<SavedState>().earlier.back();
    PrefsContainer& prefs = Prefs();
    prefs.acceptedPolicy = before.acceptedPolicy;
    prefs.customPlayfabAccountID = before.customPlayfabAccountID;
    prefs.leaderboardNick = before.leaderboardNick;
    prefs.TakeSettings(before);
    // What is reported once, or once a day, isn't new again.
    prefs.firstDateSet = before.firstDateSet, prefs.firstStartDate = before.firstStartDate;
    prefs.firstSessionSent = before.firstSessionSent, prefs.firstSessionTime = before.firstSessionTime;
    prefs.unFocused = before.unFocused, prefs.firstDayDone = before.firstDayDone;
    prefs.lastDate = before.lastDate;
}

DESCRIBE(PlayerPrefsController, Component) {}

}
