// Whole matches of one who aims for a second and hits six of ten shots, in each league and with its equipment:
//
//     MATCHES=40 build/game_tests --gtest_filter='SimulatedMatches*'    # so many in each league; few without it
//     LEAGUE=3 MATCHES=100 build/game_tests --gtest_filter='SimulatedMatches*'    # in this one only
//
// He comes first too rarely, or last too often: change the seconds of BOTS in tools/content/goods.py.
#include "WholeEngine.h"
#include "engine/core/Random.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PvPLeagueAI.h"
#include "game/content/PvpAIData.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/journeys/HuntWords.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/BotProfile.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/weapons/PlayerMove.h"

#include <iomanip>

using namespace tests;
using namespace game;

namespace {

// Tally of one spawn point over all matches of a test. The own counts are a part of the others, so
// the table can set the player beside everyone.
struct PlaceCount {
    std::string name;
    int visits = 0, kills = 0, deaths = 0;
    int ownVisits = 0, ownKills = 0;
};

// Each match restarts the engine, while places belongs to the fixture and so adds up from match to
// match. The handlers that fill it are added in each StartGame.
class SimulatedMatchesTest : public WholeEngine {
protected:
    void StartGame(int seed) {
        Restart();
        global<Random>().state = static_cast<unsigned long long>(seed);
        GameDataHolder::Init();
        global<Global>().dataLoaded = true;
        global<GameEvents>().onEnemySpawn.Add(nullptr, [this](int id) {
            ++PlaceOf(id).visits;
            PlaceOf(id).ownVisits += IsOwn(id);
        });
        global<GameEvents>().onKill.Add(nullptr, [this](int killer, int victim, float, DamageType) {
            ++PlaceOf(killer).kills;
            PlaceOf(killer).ownKills += IsOwn(killer);
            ++PlaceOf(victim).deaths;
        });
    }

    static bool IsOwn(int id) { return PvPPlayer::Local()->GetMultiPlayerID() == id; }

    PlaceCount& PlaceOf(int id) {
        // A kill goes to the spawn point its killer has at that moment, a death to that of the
        // victim; where they stand doesn't matter.
        const int index = global<Roster>().GetPlayer(id)->playerInterface->GetSpawnPointNo();
        for (const Ref<PlayerMove>& place : FindAll<PlayerMove>())
            if (place->Index == index) places[index].name = place->Owner().name;
        return places[index];
    }

    // Runs the game in steps of 0.05 seconds. The condition is asked before each step, so one that
    // already holds costs no frame. When the time runs out Wait returns all the same, and the
    // caller has to check what it got.
    template<class Condition> void Wait(float seconds, Condition condition) {
        for (float time = 0; time < seconds && !condition(); time += 0.05f) Frames(1, 0.05);
    }

    static Sequence Play() {
        while (Phase::Now() == LevelPhase::Match) co_await FightOn(0.6f);
    }

    // Armed, dressed and trained as one of the league's own hunters.
    RankedPlayer PlayMatch(int league, int seed) {
        StartGame(seed);
        auto& data = global<GameDataHolder>();
        const PvPLeagueAI& row = *data.leagueAI.Find(league);
        data.leagueAI[1].spawnChance = row.spawnChance;  // the league of one whom the service doesn't know
        // Gun and character stats both come from this one row, so he is equipped like a single bot
        // and not like a mixture of several.
        const PvpAIData& like = *data.aiData.Find(row.RandomDifficulty());
        EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(GetRifle(like)));
        const auto client = PvPMultiplayerClient::Instance();
        const Roster& roster = global<Roster>();
        client->SearchForGame();
        Wait(60, [] { return Phase::Now() == LevelPhase::Match; });
        const auto player = PvPPlayer::Local();
        player->SetCharacterStats(DrawStats(like));
        player->stats.ResetStats();
        // Play runs as a coroutine while the Wait below moves the frames, and ends by itself once
        // the phase is no longer Match.
        client->Start(Play());
        Wait(200, [] { return Phase::Now() == LevelPhase::Result; });
        return roster.GetOwnRank();
    }

    static int Number(const char* variable, int otherwise) {
        const char* text = std::getenv(variable);
        // Text that is no number becomes 0, which for LEAGUE means every league.
        return text ? std::atoi(text) : otherwise;
    }

    std::map<int, PlaceCount> places;
};

}

TEST_F(SimulatedMatchesTest, WhoHitsSixOfTenShotsWinsAThirdAndIsRarelyLast) {
    const int matches = Number("MATCHES", 1), only = Number("LEAGUE", 0);
    std::cout << "league\tfirst\tsecond\tthird\tlast\tpoints\tkills\tdeaths\thits\n" << std::fixed;
    int all = 0, first = 0, last = 0;
    for (int league = 1; league <= 8; ++league) {
        if (only && league != only) continue;
        int places[4] = {}, points = 0, kills = 0, deaths = 0, shots = 0, hits = 0;
        for (int match = 0; match < matches; ++match) {
            // Match 2 of league 3 has the seed 3002 whether or not other leagues run before it, so
            // LEAGUE=3 starts it from the same random state. From match 1000 on the seeds would
            // run into those of the next league.
            const RankedPlayer own = PlayMatch(league, league * 1000 + match);
            ASSERT_TRUE(own.player);
            ++places[own.place - 1];
            points += own.player->score;
            kills += own.player->kills;
            deaths += own.player->deaths;
            shots += own.player->totalShots;
            hits += own.player->shotInTarget;
        }
        const auto perMatch = [&](int number) { return double(number) / matches; };
        std::cout << std::setprecision(0) << league;
        for (const int count : places) std::cout << '\t' << perMatch(count) * 100 << '%';
        std::cout << std::setprecision(1) << '\t' << perMatch(points) << '\t' << perMatch(kills) << '\t'
                  << perMatch(deaths) << '\t' << std::setprecision(0) << 100.0 * hits / std::max(shots, 1) << "%\n";
        all += matches;
        first += places[0];
        last += places[3];
    }
    std::cout << "place\tvisits\tkills\tdeaths\tkills a visit\tof the player\n" << std::setprecision(2);
    for (const auto& [index, place] : this->places)
        std::cout << place.name << '\t' << place.visits << '\t' << place.kills << '\t' << place.deaths << '\t'
                  << double(place.kills) / std::max(place.visits, 1) << '\t'
                  << double(place.ownKills) / std::max(place.ownVisits, 1) << '\n';
    // Whole-number division: with one match in each of the eight leagues a single win is enough,
    // and up to four last places pass. With 40 in each it takes 33 wins of 320, and 160 last
    // places are allowed.
    EXPECT_GT(first, all / 10);
    EXPECT_LE(last, all / 2);
}

// Seconds of a newcomer who only looks round, from the start of his first match.
TEST_F(SimulatedMatchesTest, WhoStandsStillInHisFirstMatchHasTimeToLookRound) {
    const int matches = Number("MATCHES", 3);
    std::vector<float> hit, down;
    for (int match = 0; match < matches; ++match) {
        StartGame(match);
        PlayerPrefsController::LoadGameData();
        EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(OwnedGunData(WeaponType::SniperRifle, 2)));
        PvPMultiplayerClient::Instance()->SearchForGame();
        Wait(60, [] { return Phase::Now() == LevelPhase::Match; });
        const auto player = PvPPlayer::Local();
        // The clock is read once the match has begun, so the search for it doesn't count. Both
        // times are taken from here: down includes the seconds before the first hit.
        const double start = global<Clock>().time;
        Wait(200, [&] { return player->stats.hp < player->stats.maxHP; });
        // If he is never hit, Wait gives up and about 200 seconds are noted.
        hit.push_back(float(global<Clock>().time - start));
        Wait(200, [&] { return player->IsDead(); });
        down.push_back(float(global<Clock>().time - start));
    }
    std::ranges::sort(hit);
    std::ranges::sort(down);
    // Of 3 matches this is index 1, the median; of 4 it is index 2, the later of the two in the
    // middle. Each list was sorted on its own, so equal places in them needn't be the same match.
    const auto middle = std::size_t(matches / 2);
    std::cout << std::fixed << std::setprecision(1) << "hit after " << hit.front() << ", half of them after "
              << hit[middle] << ", down after " << down.front() << " and " << down[middle] << '\n';
    // The earliest hit must keep the limit, so it holds for each match, while for going down only
    // the middle one counts.
    EXPECT_GT(hit.front(), 8);
    EXPECT_GT(down[middle], 15);
}
