// Plays the shipped content by the clock, from the first rifle to the last boss, without spending money. He earns in all
// the ways that a person has: also by what each day brings, and by videos. How a fight goes is a guess: chance of a hit,
// flight and attack times. He loses a little more of them than tools/try-hunts does, since a person also hesitates.
#pragma once

#include "game/armory/PartsPlan.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/player/ExterminationLeaderboardData.h"
#include "game/player/OwnedGunData.h"

#include <map>

namespace tests {

using namespace game;

class SimulatedPlayer {
public:
    SimulatedPlayer(float aim, float minutesADay) : aim(aim), minutesADay(minutesADay) {}
    void Live();

    struct Hunt {
        MissionModes mode;
        int map, number;
        bool isWon;
        int tier;        // the highest map that the player had reached
        bool isForGold;  // since nothing else was open, or too hard
        int gold;        // without what a video adds
        double seconds;
    };
    std::vector<Hunt> hunts;
    int CountHuntsForGold(int map) const;
    enum Income { Hunts, Bosses, Wanted, Survival, Days, Goals, Crates, Videos, IncomeCount };
    struct Purse {                 // on one map, counted in its story hunts
        std::vector<double> held;  // as he goes hunting, all bought that he wants
        std::array<double, IncomeCount> earned{};
        double Earned() const;
    };
    std::array<Purse, 5> purses;
    struct Day {  // as it begins
        int tier, gold, diamonds;
        int goldEarned, diamondsEarned;  // since the first
        int cratesBought;
        int blueprints, addons, perks;  // since the first
    };
    std::vector<Day> calendar;
    bool buysCrates = false;                 // for all diamonds; else they are kept
    bool followsAdvice = false;              // buys what the game leads him to, and nothing ahead
    bool buysOneThing = false;               // of what is recommended, and then hunts
    bool buysOnlyForNeed = false;            // passes over what is only recommended
    bool buysWhatHeLikes = false;            // besides: a part for his rifle, now and then, or the best rifle
    bool buysDailyRifle = false;             // the one offered after each day's hunt, once his diamonds suffice
    float playsSurvival = 0.06f;             // in place of so many hunts, for its own sake
    float watchesVideos = 0.5f;              // share of those that would double a hunt's gold
    int matchesADay = 0;                     // in the arena, for its crates
    bool bossesFirst = false;                // as many as his rifles allow; the story only pays for better ones
    std::vector<double> minutesAtBoss;       // played when the last boss of each map fell
    std::map<int, double> minutesWithRifle;  // by map: the shortest from getting one to the next
    std::map<int, int> huntsOpened;          // by each rifle: that no other of the player's could do
    struct Advice {                          // on one map, of what he bought for gold
        double spent = 0, soonReplaced = 0;  // by another rifle, within ten story hunts; in hunts of the map
        int stops = 0, stopsInARow = 0;      // story hunts that none of his rifles would do as he came to them
        int warnings = 0;                    // hunts begun although his rifle lacked what they recommend
    };
    std::array<Advice, 5> advice;
    std::string trouble;  // what kept the player from going on
    int longestRowForGold = 0;
    struct Standstill {
        int hunts = 0;
        double minutes = 0;
    };
    std::array<Standstill, 5> standstills;  // the longest of each map: its rifles will do for no story hunt and no boss
    int days = 0;

private:
    struct Purchase {
        int gun, price, story, map;
    };
    struct Delivery {
        double arrives;
        int gun;
        UpgradableParts part;
    };
    using Counts = std::map<std::string, int>;  // by bounty

    // Rifles.
    OwnedGunData* FindRifle(const BasicMission& mission);  // the strongest that may be used
    std::optional<PartsPlan> MakePlan(int gun, const BasicMission& mission) const;
    bool Shop(const BasicMission& mission, const BasicMission& later);
    bool FollowAdvice(const BasicMission& mission, bool isRequired);
    bool LooksForBetter(const BasicMission& mission);
    void Pay(int price, int gun);
    void BuyPart(int gun, UpgradableParts part);
    void BuyRifle(int gun);
    void Own(int gun);
    void CountStop();
    void ConsiderDailyRifle();

    // Hunts.
    bool Shoot(const BasicMission& mission, const OwnedGunData& rifle, double& seconds, int& pay, Counts& counts);
    bool Play(const BasicMission& mission, int number, bool isForGold = false);
    bool PlaySurvival(bool isForGold);
    bool PlayWanted(bool isForGold);
    void PlayExtermination();
    void PlayMatches();
    void PlayForGold();
    bool PlayForFun();
    void MeasureStandstill();
    void Step();
    void StepByAdvice(const BasicMission& next, const BossMission& bossHunt);
    void Sit(double seconds);

    // Rewards.
    void Earn(int amount, Income from);
    void Give(int item, int amount, Income from);
    void Open(const struct LootboxData& box);
    void Learn(int xp);
    void Count(const Counts& counts);
    void FinishDaily(int id);
    void BeginDay();
    void BuyWhatHeLikes();
    void CountPurse();
    void Spend(double seconds);
    void Tick();

    const float aim, minutesADay;
    double clock = 0, played = 0, energySince = 0, nextCrate = 0, nextVideo = 0, openAt = 0;
    int goldSpent = 0, diamondsSpent = 0, cratesBought = 0;
    int blueprints = 0, addons = 0, perks = 0;
    int gold = 0, diamonds = 0, energy = 0, xp = 0, level = 1;
    int tier = 1, story[5] = {1, 1, 1, 1, 1}, boss[5] = {1, 1, 1, 1, 1};  // the next ones
    std::map<int, OwnedGunData> rifles;
    int inHand = 0;               // rifle
    double boughtAt = 0;          // the last one
    std::vector<Purchase> inUse;  // for gold, for the rifles that he has until he gets another one
    int storyDone = 0, lastStop = -1, stopsInARow = 0;
    std::vector<Delivery> deliveries;
    Counts counted, claimed;
    std::vector<int> dailiesDone;
    int killsToday = 0, survivalsToday = 0, lostInARow = 0, rowForGold = 0, huntsSinceOpen = 0;
    bool lacksGold = false;  // for what he would buy now
    bool isWarned = false;   // that his rifle lacks something
    bool hasHuntedToday = false, hasExterminatedToday = false;
    ExterminationLeaderboardData badges;             // of this week
    const struct LootboxData* arenaCrate = nullptr;  // that opens until he is back
};

}
