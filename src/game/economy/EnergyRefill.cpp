#include "game/economy/EnergyRefill.h"

#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/PlayerPrefsController.h"
#include "game/services/AppStateEventDispatcher.h"

#include <cmath>

namespace game {

void EnergyRefill::Init() {
    global<AppStateEventDispatcher>().WillResume.Add(this, &EnergyRefill::Resume);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &EnergyRefill::Resume);
    kind.changed().Add(this, &EnergyRefill::AmountChanged);
    StartEnergyTimer();
}

void EnergyRefill::AmountChanged() {
    if (kind.amount() < kind.maximum()) StartEnergyTimer();
    else StopEnergyCounter();
}

void EnergyRefill::Resume() {
    CoroutineManager::StopC(refill);
    refill = {};
    AmountChanged();
}

void EnergyRefill::StartEnergyTimer() {
    if (kind.amount() >= kind.maximum() || refill.IsRunning()) return;
    refill = CoroutineManager::LaunchCoroutine(Refill());
}

void EnergyRefill::StopEnergyCounter() {
    CoroutineManager::StopC(refill);
    refill = {};
    global<Settings>().Remove(kind.startKey);
}

std::optional<Date> EnergyRefill::Beginning() const {
    const auto start = Date::Parse(global<Settings>().GetText(kind.startKey));
    if (!start) return {};
    return std::min(*start, PlayFabConnection::ServerPlayerTime());  // the clock may have gone back
}

Date EnergyRefill::GetRefillDate() const {
    const auto start = Beginning();
    if (!start) return PlayFabConnection::ServerPlayerTime();
    return *start + double(ModificatorsManager::GetInt(kind.timeKey)) * (kind.maximum() - kind.amount());
}

Sequence EnergyRefill::Refill() {
    const double period = ModificatorsManager::GetInt(kind.timeKey);
    if (period <= 0) {
        global<Log>().Write("'" + kind.timeKey + "' is not above 0: no energy comes back");
        co_return;
    }
    while (kind.amount() < kind.maximum()) {
        const Date now = PlayFabConnection::ServerPlayerTime(), start = Beginning().value_or(now);
        const double gained = std::floor((now - start) / period);
        const Date next = start + gained * period;
        if (next.Text() != global<Settings>().GetText(kind.startKey))  // even if the clock was ahead once
            global<Settings>().SetText(kind.startKey, next.Text());
        timeLeft = float(period - (now - next));
        if (gained > 0) {
            kind.set(int(std::min<double>(kind.maximum(), kind.amount() + gained)));
            PlayerPrefsController::ForceSavePrefs();  // the points and the new beginning reach the disk together
            onEnergyRefill.Raise();
            continue;
        }
        co_await Seconds(std::min(1.0f, timeLeft));
        timeLeft = std::max(0.0f, timeLeft - 1);
        onTimeChange.Raise(timeLeft);
    }
    global<Settings>().Remove(kind.startKey);
}

}
