#include "game/ads/AdManager.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "online/ads/AdNetwork.h"

namespace game {

void AdManager::Init() {
    global<online::AdNetwork>().start.Begin();
    global<AdManager>().session = PlayerData::Prefs().sessionCnt;  // counted further once this run has begun
}
bool AdManager::IsInitFinished() { return global<online::AdNetwork>().start.IsOver(); }

int AdManager::CounterValue(std::string_view name) { return name == "session" ? global<AdManager>().session : 0; }

}
