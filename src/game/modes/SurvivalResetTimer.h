// The end of the survival day.
#pragma once

#include "game/player/BaseItemTimer.h"
#include "game/player/PlayerData.h"

namespace game {

// When the survival day runs out, the base class ends the timer first, and then the player's data
// is renewed for the new day.
class SurvivalResetTimer : public BaseItemTimer {
public:
    explicit SurvivalResetTimer(Date date) : BaseItemTimer(Kind::SurvivalReset, date) {}
    bool Is() const { return true; }
    void EndTimer() override {
        BaseItemTimer::EndTimer();
        PlayerData::RenewDay();
    }
};

}
