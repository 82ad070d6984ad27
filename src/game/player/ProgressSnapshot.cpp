#include "game/player/ProgressSnapshot.h"

#include "game/backend/PlayFabConnection.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

ProgressSnapshot ProgressSnapshot::CreateLocalSnapshot(const std::string& nick) {
    return {nick, PlayerData::Prefs().rank, PlayerData::GetDiamonds(), PlayFabConnection::ServerPlayerTime()};
}

ProgressSnapshot ProgressSnapshot::CreateServerSnapshot(const std::string& nick, const PrefsContainer& prefs) {
    return {nick, prefs.rank, prefs.GetItem(Constants::DIAMOND_ID), Date{double(prefs.timestamp)}};
}

}
