/*
 * Reads the player's totals from the saved state, shows them in the ranking popup and hands them
 * to the service for games. GetAll is the one list that both the popup and Send use.
 * SendLeaderboards marks the totals as stale and starts Send unless one is running, so that calls
 * in quick succession share one coroutine.
 */
#include "game/services/Leaderboards.h"

#include "engine/core/Describe.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/ParameterManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Phase.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/services/GooglePlayManager.h"
#include "game/ui/Popup.h"
#include "game/ui/StringLabelTMP.h"
#include "online/games/GameService.h"

namespace game {

namespace {

struct Sending {
    Run run;
    bool isStale = false;  // totals have changed since they were read
};

Sequence Send() {
    constexpr double patience = 10;
    auto& service = global<online::GameService>();
    // Clears the mark before the totals are read. A SendLeaderboards call during the wait sets it
    // again, and the loop goes round once more with fresh totals.
    while (std::exchange(global<Sending>().isStale, false)) {
        const auto totals = Leaderboards::GetAll();
        service.report.Begin();
        const double begin = global<Clock>().realTime;
        // Gives up after ten seconds of real time, else a report without an answer would keep the
        // run alive and block later ones.
        co_await Until([&] { return service.report.IsOver() || global<Clock>().realTime > begin + patience; });
        if (!service.report.HasSucceeded()) co_return;
        // These are the totals read before the wait, whereas the achievements' progress below is
        // read now.
        for (const auto& board : totals) service.scores[board.id] = board.Value;
        // Its 12 characters are cut off each parameter's name, and what remains is the key that
        // PlayerGoals is asked for.
        constexpr std::string_view start = "achievement_";  // then the bounty's key
        for (const auto& [name, id] : ParameterManager::GetAll(start))
            service.achievements[id] = PlayerGoals::GetAchievementProgress(name.substr(start.size()));
    }
}

class RankingPopup : public Popup {  // a number for each board, under its name
protected:
    void Created() override { PlayerItems::Changed(Constants::GOLD_ID).Add(this, &RankingPopup::Refresh); }
    void Enabled() override {
        Popup::Enabled();
        if (!global<online::GameService>().signIn.fails && ConnectionChecker::IsInternet())
            GooglePlayManager::SignIn();  // so that others see them too
        Refresh();
    }
    void Refresh() override {
        // Each id is also the name of a child of boards, so a new entry in GetAll needs a child of
        // that name with a Number under it.
        for (const auto& board : Leaderboards::GetAll())
            boards->FindChild(std::string(board.id) + "/Number")
                ->Get<StringLabelTMP>()
                ->RefreshText(ToStringCurrency(board.Value));
    }

private:
    Ref<Object> boards;
    DESCRIBED(RankingPopup)
};
DESCRIBE(RankingPopup, Popup) { FIELDS(boards); }

}

std::vector<Leaderboards::LeaderboardData> Leaderboards::GetAll() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    return {{"HeadShots", prefs.headShotsCount},    {"HeartShots", prefs.heartShotsCount},
            {"LungShots", prefs.lungShotsCount},    {"BrainShots", prefs.brainShotsCount},
            {"Predators", prefs.totalHunterKilled}, {"Prey", prefs.totalPreyKilled},
            {"Husks", prefs.totalZombieKilled},     {"Fights", prefs.totalQteWon},
            {"Gold", prefs.totalGoldGained}};
}

void Leaderboards::Init() {
    PlayerItems::Changed(Constants::GOLD_ID).Add(nullptr, [] {
        if (Phase::IsInMenu()) SendLeaderboards();
    });
}

void Leaderboards::SendLeaderboards() {
    auto& sending = global<Sending>();
    // Set before the checks, since a Send that is already running learns only by this mark that it
    // has to go round again.
    sending.isStale = true;
    if (GooglePlayManager::IsSignedIn() && ConnectionChecker::IsInternet() && !sending.run.IsRunning())
        sending.run = CoroutineManager::LaunchCoroutine(Send());
}

}
