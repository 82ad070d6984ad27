#include "game/player/PlaytimeTimer.h"

#include "engine/core/Describe.h"
#include "game/foundation/TimeManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

// Small frames would be lost in a large sum. It reaches the disk with the next save that has another cause.
void PlaytimeTimer::Frame() {
    constexpr float together = 5;
    time += TimeManager::GetDeltaTime(Timelines::Global);
    if (time >= together) PlayerData::Prefs().timeSpentInGame += std::exchange(time, 0.0f);
}

DESCRIBE(PlaytimeTimer, Component) {}

}
