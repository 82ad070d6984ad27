#include "game/player/PlaytimeTimer.h"

#include "engine/core/Describe.h"
#include "game/foundation/TimeManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

struct PlayedTime {
    float seconds = 0;  // since it was kept last
};

}

void PlaytimeTimer::Frame() { global<PlayedTime>().seconds += TimeManager::GetDeltaTime(Timelines::Global); }

void PlaytimeTimer::Keep() { PlayerData::Prefs().timeSpentInGame += std::exchange(global<PlayedTime>().seconds, 0.f); }

DESCRIBE(PlaytimeTimer, Component) {}

}
