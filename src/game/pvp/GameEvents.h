// What happens in a match between players, for all who want to know: global<GameEvents>().onKill.Add(…).
// A participant is a person or a bot, named by its number in the match.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/pvp/DamageType.h"

namespace game {

using namespace engine;

class PvPPlayer;
struct PlayerState;
struct RPCPerkStats;

struct GameEvents {
    SharedEvent<int> onEnemySpawn;                    // who
    SharedEvent<int> onEnemyDeath;                    // who
    SharedEvent<int, int, float, DamageType> onKill;  // killer, victim, share of the damage
    SharedEvent<> onGameStarted;
    SharedEvent<> onGameEnded;
    SharedEvent<std::shared_ptr<PlayerState>> onPlayerLoaded;
    SharedEvent<int, bool> onPlayerShoot;                                           // who, whether it hit
    SharedEvent<DamageType, float, Ref<PvPPlayer>, Ref<PvPPlayer>> onPlayerDamage;  // by whom, to whom
    SharedEvent<int, std::shared_ptr<RPCPerkStats>> onPerkActivated;                // on whom
    SharedEvent<int, std::shared_ptr<RPCPerkStats>> onPerkEnded;                    // on whom
};

}
