// Refills an energy by one point after another, by the server's clock, also while the game is off.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Event.h"
#include "engine/core/Sequence.h"

namespace game {

using namespace engine;

class EnergyRefill : public std::enable_shared_from_this<EnergyRefill> {
public:
    struct Kind {
        std::string startKey;  // in the settings: when the point being earned began; absent when full
        std::string timeKey;   // tuning value: seconds a point
        int item = 0;
    };
    explicit EnergyRefill(Kind kind) : kind(std::move(kind)) {}

    Event<> onEnergyRefill;     // points were added
    Event<float> onTimeChange;  // each second: those left until the next point

    void Init();              // once the content is there
    void StartEnergyTimer();  // nothing when it is full or runs already
    void StopEnergyCounter();
    float GetTimeLeft() const { return timeLeft; }
    Date GetRefillDate() const;  // when it will be full

private:
    void AmountChanged();
    void Resume();
    Sequence Refill();
    std::optional<Date> Beginning() const;
    int Missing() const;

    const Kind kind;
    float timeLeft = 0;
    Run refill;
};

}
