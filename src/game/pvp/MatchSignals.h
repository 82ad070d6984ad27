// What players of a match tell each other, by the numbers on the way.
#pragma once

namespace game {

enum MatchSignal {
    StartLoading,
    LevelLoaded,
    SpawnPlayers,
    SpawnedGun,
    PrepareGame,
    ReadySignal,
    StartGame,
    SyncPlayerData,
    SendPlayerData,
    ReInitialize = 10,
    Respawn = 20,
    UpdateScore,
    MatchEnded,
    ScoreSettled
};

constexpr int firstBot = 1'000'000;  // the numbers from here on are the bots': no player comes so late

}
