#include "game/journeys/HuntTrial.h"

#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Phase.h"
#include "game/hunt/BaseLoader.h"
#include "game/journeys/HuntWords.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/modes/MissionRequirements.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"

#include "engine/core/Clock.h"

#include <cstdio>

namespace game {

namespace {

// The first rifle that may be used there, no stronger than the hunt asks for.
void TakeFittingRifle(const GameMissionData& mission) {
    const Gun& first = *GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, 0);
    const std::optional<int> fitting = MissionRequirements::FindWeaponWithRequirements(mission);
    OwnedGunData gun(WeaponType::SniperRifle, fitting.value_or(first.gunID));
    gun.weaponLevel = 1;
    gun.MaxGun();
    WeaponStats stats = WeaponStats::GetOwnedWeaponStats(gun);
    const int asked = mission.missionRequired.damage;
    stats.gunStats.damage = std::max(first.damage, float(asked ? asked : mission.missionRecommended.damage));
    EquippedGun::Lend(stats);
}

std::string TellEnd() {
    const auto& status = global<GameStatusHolder>();
    if (status.levelCompleted) return "won";
    switch (status.loseReason) {
    case LoseReason::KilledByPredator: return "bitten";
    case LoseReason::PreysEscaped: return "escaped";
    case LoseReason::WrongShoots: return "wrong organ";
    case LoseReason::TimeEnded: return "too late";
    default: return "lost";
    }
}

// Gold; badges of an extermination.
int TellPay() {
    const MissionProgressController& progress = *Level::Current()->progress;
    switch (Level::GetMode().hitPay) {
    case Mode::HitPay::Points: return progress.GetSurvivalTotal() * Level::Survival().softForPoint;
    case Mode::HitPay::Badges: return progress.GetExterminationTotal();
    default: return progress.GetObjectiveHitsTotal();
    }
}

// From the first moment of control to the end.
Sequence TryOnce(std::string percent, GameMissionData hunt) {
    co_await WaitForLoader();
    TakeFittingRifle(hunt);
    MissionLaunch::LoadMapLevel(std::make_shared<GameMissionData>(hunt));
    constexpr double patience = 60;
    const double latest = global<Clock>().time + patience;
    while (!Level::HasControl()) {
        if (global<Clock>().time > latest) throw std::runtime_error("the hunt doesn't begin");
        if (const auto loader = BaseLoader::Instance()) loader->Call("StartHunt");
        co_await NextFrame();
    }
    const double start = global<Clock>().time;
    const int shotsBefore = PlayerData::Prefs().totalShots;
    co_await HuntToTheEnd({std::move(percent)});
    const double seconds = global<Clock>().time - start;
    const int shots = PlayerData::Prefs().totalShots - shotsBefore;
    while (Phase::Now() != LevelPhase::Result) co_await NextFrame();
    char line[96];
    std::snprintf(line, sizeof line, "trial: %s, %d shots, %.1f s, %d pay", TellEnd().c_str(), shots, seconds,
                  TellPay());
    global<Log>().Write(line);
}

Sequence TryHunt(std::vector<std::string> words) {
    if (words.size() < 3) throw std::runtime_error("trial PERCENT TIMES [MODE] NUMBER");
    std::vector<std::string> name(words.begin() + 2, words.end());
    const GameMissionData hunt = FindHunt(name);
    for (int left = std::atoi(words[1].c_str()); left > 0; --left) co_await TryOnce(words[0], hunt);
}

}

JourneyWord TrialWord() {
    return {
        "trial",
        "trial PERCENT TIMES [MODE] NUMBER: plays that hunt so often with a rifle that just meets it; so many shots "
        "hit; writes down how it went",
        &TryHunt};
}

}
