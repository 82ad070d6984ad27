/*
 * Turns an item's id into its effect and reports the use to the player's goals. The effects
 * themselves belong to the level's heat vision, its alarm and display, and to GameStatusHolder.
 */
#include "game/hud/ItemsActivateHelper.h"

#include "game/audiovisual/SoundManager.h"
#include "game/enemies/AlertManager.h"
#include "game/foundation/Constants.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/hud/MissionGUIController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/PlayerGoals.h"

namespace game {

void ItemsActivateHelper::UseItem(int no) {
    switch (no) {
    case Constants::RECHARGER_ITEM_ID:
        PlayerGoals::AddBountyProgress("use_power_recharger", 1);
        // Without a heat budget this call does nothing, yet the use has already been counted.
        Level::Current()->heatVision->ResetInfravision();
        break;
    case Constants::CRYSTAL_BULLET_ITEM_ID:
        GameStatusHolder::UseSilentShotBuff();
        PlayerGoals::AddBountyProgress("use_crystal_bullet", 1);
        break;
    case Constants::TIME_WARP_ITEM_ID:
        UseStunGrenade();
        PlayerGoals::AddBountyProgress("use_time_warp", 1);
        SoundManager::Play("Flashbang");
        break;
    default: break;
    }
}

void ItemsActivateHelper::UseStunGrenade() {
    Level::Current()->missionDisplay->StartStunGrenadeAnim();
    // The stun is asked for at once, while the flash waits until global time runs.
    Level::Current()->alarm->Stun();
}

}
