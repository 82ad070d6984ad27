// Marks the end of the survival day. The tier map looks at the date itself.
#pragma once

#include "game/player/BaseItemTimer.h"

namespace game {

class SurvivalResetTimer : public BaseItemTimer {
public:
    explicit SurvivalResetTimer(Date date) : BaseItemTimer(Kind::SurvivalReset, date) {}
    bool Is() const { return true; }
};

}
