// The gift for watching videos, in steps with a wait between them. So far it keeps the day on which they count.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class BonusGiftController : public PersistentComponent<BonusGiftController> {
public:
    void Init() { CheckDate(); }
    void CheckDate();   // a later day than that of the settings is noted in the saved state
    void SetNowTime();  // the server's

    double startTimeSeconds = 0;  // server time of the last CheckDate, since the calendar's start
    int bonusGiftId = 0;          // the present step
    DESCRIBED(BonusGiftController)
};

}
