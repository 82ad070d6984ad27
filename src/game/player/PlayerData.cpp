/*
 * Reaches the saved state through PlayerPrefsController and instantiates the global PlayerData.
 */
#include "game/player/PlayerData.h"

#include "game/player/PlayerPrefsController.h"

template game::PlayerData& engine::global<game::PlayerData>();

namespace game {

PrefsContainer& PlayerData::Prefs() { return PlayerPrefsController::Prefs(); }

}
