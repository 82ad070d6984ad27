// What a match knows of each of its fighters: who he is, how far he has loaded, how he has done.
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Dictionary.h"
#include "game/pvp/FairPlay.h"
#include "game/pvp/PvPLeague.h"

namespace game {

class PvPPlayer;

struct PlayerState {
    enum class GameState {
        Initialized,
        PlayerDataSend,
        LeveLoaded,
        GunSpawned,
        GameReady,
        MatchOver,   // he has told of all who fell at his machine
        PointsFinal  // and heard of all others, so nothing is added to his points any more
    };

    int actorId = 0;  // his number in the match
    GameState gameState = GameState::Initialized;
    Ref<PvPPlayer> playerInterface;  // none until he stands in the level
    CharacterStats characterStats;
    bool isAI = false;  // a bot, or one whose player has left
    std::string name, regionCode;
    int pvpRank = 0, trophies = 0;
    int score = 0, kills = 0, deaths = 0, totalShots = 0, shotInTarget = 0;
    int sharedScore = 0;  // as the whole room has heard it
    double scoredAt = 0;  // for the last time: who gets as many points later stays below him
    Dictionary<PvPLeague::PvPEventPoints, int> eventPoints;

    void AddScore(PvPLeague::PvPEventPoints type, int points) {
        eventPoints[type] += points;
        SetScore(score + points);
    }

    // Of one who plays at another machine: what he tells counts as far as it was seen here. It never falls but for a
    // bot, whose next master may know of less.
    void TellScore(int told) {
        toldScore = isAI ? told : std::max(told, toldScore);
        SetScore(std::clamp(toldScore, 0, seenScore));
    }
    void SeeScore(int more) { seenScore += more, TellScore(toldScore); }
    FairClock hits{10};

    float Accuracy() const { return totalShots == 0 ? 0 : float(shotInTarget) * 100 / float(totalShots); }  // percent

private:
    void SetScore(int points) {
        if (std::exchange(score, points) != points) scoredAt = global<Clock>().time;
    }

    int toldScore = 0, seenScore = 0;
};

ENUM_NAMES(PlayerState::GameState, Initialized, PlayerDataSend, LeveLoaded, GunSpawned, GameReady, MatchOver,
           PointsFinal)

struct RankedPlayer {
    std::shared_ptr<PlayerState> player;
    int place = 1;     // who has as many points has the same one
    bool wins = true;  // in the better half
};

}
