#include "game/economy/EnergyRefill.h"

#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/services/AppStateEventDispatcher.h"

#include <cmath>

namespace game {

namespace {

constexpr char universal = 'Z';  // ends a time that is the same in all time zones

}

void EnergyRefill::Init() {
    global<AppStateEventDispatcher>().WillResume.Add(this, &EnergyRefill::Resume);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &EnergyRefill::Resume);
    PlayerItems::Changed(kind.item).Add(this, &EnergyRefill::AmountChanged);
    AmountChanged();
}

void EnergyRefill::AmountChanged() {
    if (Missing() > 0) StartEnergyTimer();
    else StopEnergyCounter();
}

void EnergyRefill::Resume() {
    CoroutineManager::StopC(refill);
    refill = {};
    AmountChanged();
}

void EnergyRefill::StartEnergyTimer() {
    if (Missing() <= 0 || refill.IsRunning()) return;
    const Run begun = CoroutineManager::LaunchCoroutine(Refill());
    CoroutineManager::StopC(std::exchange(refill, begun));  // points that came at once have begun one, too
}

void EnergyRefill::StopEnergyCounter() {
    CoroutineManager::StopC(refill);
    refill = {};
    global<Settings>().Remove(kind.startKey);
}

int EnergyRefill::Missing() const { return PlayerItems::GetMost(kind.item) - PlayerItems::Get(kind.item); }

std::optional<Date> EnergyRefill::Beginning() const {
    const std::string text = global<Settings>().GetText(kind.startKey);
    auto start = Date::Parse(text);
    if (!start) return {};
    const bool isLocal = !text.ends_with(universal);  // as older versions kept it
    if (isLocal) *start = *start - (start->ToLocal() - *start);
    return std::min(*start, ServerTime());  // the clock may have gone back
}

Date EnergyRefill::GetRefillDate() const {
    const auto start = Beginning();
    if (!start) return ServerTime();
    return *start + double(ModificatorsManager::GetInt(kind.timeKey)) * Missing();
}

Sequence EnergyRefill::Refill() {
    const double period = ModificatorsManager::GetInt(kind.timeKey);
    if (period <= 0) {
        global<Log>().Write("'" + kind.timeKey + "' is not above 0: no energy comes back");
        co_return;
    }
    while (Missing() > 0) {
        const Date now = ServerTime(), start = Beginning().value_or(now);
        const double gained = std::floor((now - start) / period);
        const Date next = start + gained * period;
        const std::string text = next.Text() + universal;
        if (text != global<Settings>().GetText(kind.startKey))  // even if the clock was ahead once
            global<Settings>().SetText(kind.startKey, text);
        timeLeft = float(period - (now - next));
        if (gained > 0) {
            PlayerItems::Set(kind.item, PlayerItems::Get(kind.item) + int(std::min<double>(Missing(), gained)));
            PlayerPrefsController::ForceSavePrefs();  // the points and the new beginning reach the disk together
            onEnergyRefill.Raise();
            continue;
        }
        // Each wait ends a little late: of waits that are a second long, some would leave one out.
        const float nextWhole = std::ceil(timeLeft) - 1;
        co_await Seconds(timeLeft - nextWhole);
        timeLeft = nextWhole;
        onTimeChange.Raise(timeLeft);
    }
    global<Settings>().Remove(kind.startKey);
}

}
