#include "engine/core/trial/Profile.h"

#include "engine/core/Describe.h"
#include "engine/core/Saved.h"

namespace game {

void ProfileKeeper::AddCoins(int amount) {
    profile.coins += amount;
    coinsChanged.Raise(profile.coins);
    SaveSoon();
}

void ProfileKeeper::SaveSoon() {
    if (!saving.IsRunning()) saving = Start(SaveAtEndOfFrame());
}

Sequence ProfileKeeper::SaveAtEndOfFrame() {
    co_await EndOfFrame();
    written = Save(profile);
}

DESCRIBE(Trophy) { FIELDS(animal, weight); }

DESCRIBE(Profile) {
    FIELDS(coins, language, volume, trophies, shots);
    SAVED_AS(lastDelivery, "LastDeliveryUtc");
    UNSAVED(isDailyRewardSeen);
}

DESCRIBE(ProfileKeeper, Component) { OPERATIONS(AddCoins, SaveSoon); }

}
