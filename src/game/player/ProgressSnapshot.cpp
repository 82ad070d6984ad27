/*
 * Fills the same values from the local prefs or from a copy handed in, with the level worked out
 * from either by the same helper.
 */
#include "game/player/ProgressSnapshot.h"

#include "game/backend/ServerTime.h"
#include "game/foundation/Constants.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

ProgressSnapshot ProgressSnapshot::CreateLocalSnapshot(const std::string& nick) {
    const PrefsContainer& prefs = PlayerData::Prefs();
    return {nick, ExperienceHelper::LevelReached(prefs), prefs.GetItem(Constants::DIAMOND_ID), ServerPlayerTime()};
}

ProgressSnapshot ProgressSnapshot::CreateServerSnapshot(const std::string& nick, const PrefsContainer& prefs) {
    // The date comes from the copy's own save stamp, not from the present time.
    return {nick, ExperienceHelper::LevelReached(prefs), prefs.GetItem(Constants::DIAMOND_ID),
            Date{double(prefs.timestamp)}};
}

}
