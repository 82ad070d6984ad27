/*
 * Runs simulated players through the shipped content, prints tables of how they fared and holds
 * the figures to limits. Each test makes its players, sets the switches for their habits where it
 * needs them, calls Live on each and then reads only what was recorded, such as hunts, purses,
 * calendar and standstills. The random generator is global, so it is seeded before each player is
 * made: his luck then does not hang on how many numbers the player before him drew. Most limits
 * are put to the middle player, so that one odd run does not decide, and some to the unluckiest
 * one.
 */
#include "ShippedContent.h"
#include "SimulatedPlayer.h"
#include "engine/core/Random.h"
#include "game/content/Gun.h"
#include "game/content/LootboxData.h"
#include "game/player/PlayerPrefsController.h"

#include <cmath>

namespace tests {

namespace {

// Takes the list by value, since it sorts it and the callers go on using theirs. Of an even count
// it gives the upper of the two middle values: 1, 2, 3, 4 give 3, not 2.5. An empty list gives 0,
// which fails a check for a least value but passes one for a greatest value.
template<class List> double Middle(List values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return double(values[values.size() / 2]);
}

}

class SimulatedPlayersTest : public ShippedContent {
protected:
    // A new fixture is built for each test, so preferences that one test stored do not reach the
    // next.
    SimulatedPlayersTest() { PlayerPrefsController::ResetPrefs(); }

    // Players get the seeds 1 to count, so a failure that names a player can be repeated with that
    // seed. The trouble of each is checked without ending the run, and the others still play.
    static std::vector<SimulatedPlayer> Play(float aim, float minutesADay, int count) {
        std::vector<SimulatedPlayer> players;
        for (int seed = 1; seed <= count; ++seed) {
            global<Random>().state = static_cast<unsigned long long>(seed);
            players.emplace_back(aim, minutesADay).Live();
            EXPECT_EQ(players.back().trouble, "")
                << "aim " << aim << ", " << minutesADay << " minutes a day, player " << seed;
        }
        return players;
    }
};

// A map that takes too long: lower RIFLE_HUNTS or PART_HUNTS in tools/content/model.py. A hunt that is too hard: more
// animals than kills.
TEST_F(SimulatedPlayersTest, EveryMapTakesItsTimeAndEveryRifleIsWorthItsGold) {
    // Sixty players of the same skill and habits, who differ only by their seeds, so the spread in
    // the table is luck.
    const auto players = Play(0.75f, 30, 60);
    constexpr double minutesOfMap = 95;
    std::cout << "map\tminutes\thunts\tlost\tfor gold\n";
    for (std::size_t map = 0; map < 5; ++map) {
        std::vector<double> minutes;
        std::vector<int> all, lost, forGold;
        for (const SimulatedPlayer& player : players) {
            // A player who never felled the last boss of this map has no entry for it and is left
            // out of all its figures.
            if (player.minutesAtBoss.size() <= map) continue;
            // The minutes are counted from the start of the game, so the time of the boss before
            // is taken off: bosses felled at 90 and 190 minutes mean that the second map took 100.
            minutes.push_back(player.minutesAtBoss[map] - (map ? player.minutesAtBoss[map - 1] : 0));
            const auto count = [&](auto condition) {
                // Hunts are sorted by the highest map reached at the time, not by where they took
                // place, so going back to an earlier map for gold counts towards the map that
                // needed it. The index starts at 0 and tiers at 1.
                return int(std::ranges::count_if(player.hunts, [&](const SimulatedPlayer::Hunt& hunt) {
                    return hunt.tier == int(map) + 1 && condition(hunt);
                }));
            };
            all.push_back(count([](const auto&) { return true; }));
            lost.push_back(count([](const auto& hunt) { return !hunt.isWon; }));
            forGold.push_back(player.CountHuntsForGold(int(map) + 1));
        }
        std::cout << map + 1 << '\t' << int(Middle(minutes)) << '\t' << Middle(all) << '\t' << Middle(lost) << '\t'
                  << Middle(forGold) << '\n';
        // The middle time may lie between 76 and 114 minutes. If nobody finished the map, the
        // middle is 0 and the check fails too.
        EXPECT_NEAR(Middle(minutes) / minutesOfMap, 1, 0.2) << "map " << map + 1;
    }
    for (const auto& [id, gun] : global<GameDataHolder>().sniperRifles) {
        if (gun.premiumGun) continue;
        std::vector<int> opened;
        // Only players with an entry for this rifle are counted, so the figure is the middle of
        // those for whom it opened something. If it did so for nobody, the list stays empty, its
        // middle is 0 and the check below fails.
        for (const SimulatedPlayer& player : players)
            if (const auto found = player.huntsOpened.find(id); found != player.huntsOpened.end())
                opened.push_back(found->second);
        std::cout << gun.GetGunName() << " opens " << Middle(opened) << " hunts\n";
        EXPECT_GE(Middle(opened), 4) << gun.GetGunName() << " is hardly worth its gold";
    }
    // All tries at the same hunt by all players are put together here, since one player alone
    // tries a hunt too few times to give a rate.
    std::map<std::tuple<MissionModes, int, int>, std::pair<int, int>> tries;  // won, all
    for (const SimulatedPlayer& player : players)
        for (const auto& hunt : player.hunts) {
            // The reference matters: a missing key is added with 0 and 0, and both counts are then
            // raised in the map itself. Each entry therefore has at least one try, and the
            // division below never meets a zero.
            auto& [won, all] = tries[{hunt.mode, hunt.map, hunt.number}];
            won += hunt.isWon, ++all;
        }
    for (const auto& [hunt, result] : tries)
        EXPECT_GE(double(result.first) / result.second, 0.45)
            << "mode " << int(std::get<0>(hunt)) << ", map " << std::get<1>(hunt) << ", hunt " << std::get<2>(hunt);
}

// Nobody should play what he likes less because it pays far more: one kind may pay for its longer time, or for the energy
// that it takes, but not more than twice another for both.
TEST_F(SimulatedPlayersTest, NoKindOfHuntPaysFarMoreThanAnother) {
    constexpr std::pair<MissionModes, const char*> kinds[] = {{MissionModes::Mission, "story"},
                                                              {MissionModes::Wanted, "wanted"},
                                                              {MissionModes::Survival, "survival"},
                                                              {MissionModes::Extermination, "extermination"}};
    const auto players = Play(0.75f, 30, 60);
    std::cout << "map\tgold of one energy, of a minute:";
    for (const auto& [mode, name] : kinds) std::cout << ' ' << name;
    std::cout << '\n';
    for (int map = 1; map <= 5; ++map) {
        std::vector<std::pair<double, double>> pays;  // for one energy, for a minute
        std::cout << map;
        for (const auto& [mode, name] : kinds) {
            double gold = 0, seconds = 0;
            int count = 0;
            for (const SimulatedPlayer& player : players)
                for (const SimulatedPlayer::Hunt& hunt : player.hunts)
                    if (hunt.mode == mode && hunt.tier == map && hunt.map == map)
                        gold += hunt.gold, seconds += hunt.seconds, ++count;
            // This stops the test instead of only noting a failure, because the averages below
            // divide by the count and would mean little with a handful of hunts.
            ASSERT_GE(count, 10) << name << ", map " << map;
            // Each hunt is taken as one energy, so the first figure is simply the average gold of
            // a hunt. The second divides all the gold by all the seconds, so long hunts weigh more
            // in it than short ones.
            pays.emplace_back(gold / count, gold / seconds * 60);
            std::cout << '\t' << int(pays.back().first) << ' ' << int(pays.back().second);
        }
        std::cout << '\n';
        // Every pair is tried both ways round. The smaller of the two ratios is judged, so a kind
        // fails only if it pays more than double by energy and by time at once: 300 gold against
        // 100 for one energy passes if a minute pays 150 against 100, since the smaller ratio is
        // 1.5.
        for (std::size_t i = 0; i < pays.size(); ++i)
            for (std::size_t j = 0; j < pays.size(); ++j)
                EXPECT_LE(std::min(pays[i].first / pays[j].first, pays[i].second / pays[j].second), 2)
                    << kinds[i].second << " against " << kinds[j].second << ", map " << map;
    }
}

// What the days bring to ten players of different skill, ten minutes each.
TEST_F(SimulatedPlayersTest, NobodyDrownsInAnythingAndNothingIsOutOfReach) {
    constexpr int count = 10;
    std::vector<SimulatedPlayer> players;
    for (int seed = 1; seed <= count; ++seed) {
        global<Random>().state = static_cast<unsigned long long>(seed);
        // The aims run from 0.59 to 0.95. The reference holds only until the next player is added,
        // when the vector may move its elements, so all settings and Live come within the same
        // turn of the loop.
        SimulatedPlayer& player = players.emplace_back(0.55f + 0.04f * float(seed), 10);
        player.buysCrates = player.followsAdvice = player.buysWhatHeLikes = true;
        player.Live();
        EXPECT_EQ(player.trouble, "");
    }
    // The calendar holds each day as it begins, with the first at index 0, so index 10 shows what
    // ten days have brought. Players whose calendar is shorter are left out.
    const auto middle = [&](int day, auto value) {
        std::vector<int> values;
        for (const SimulatedPlayer& player : players)
            if (day < int(player.calendar.size())) values.push_back(value(player.calendar[std::size_t(day)]));
        return int(Middle(values));
    };
    using Day = SimulatedPlayer::Day;
    std::cout << "day\tmap\tgold a day\tdiamonds a day\tgold held\tcrates bought\tblueprints\taddons\tperks\n";
    const auto stillPlays = [](int day) {
        return [day](const SimulatedPlayer& player) { return day < int(player.calendar.size()); };
    };
    // Goes on in steps of ten days, despite the name, as long as more than half of the players, at
    // least six of ten, have reached the end of the step. With fewer, the middle would say more
    // about who is slow than about the content.
    for (int week = 0; std::ranges::count_if(players, stillPlays(week + 10)) > count / 2; week += 10) {
        // The totals in the calendar count from the first day, so the income is the difference
        // between the two ends of the step. Both ends must come from the same player, hence the
        // check on the later one. The result is a whole number for one day: 1234 gold in ten days
        // gives 123.
        const auto earned = [&](int Day::* what) {
            std::vector<int> values;  // of those who still play
            for (const SimulatedPlayer& player : players)
                if (week + 10 < int(player.calendar.size()))
                    values.push_back(player.calendar[std::size_t(week + 10)].*what -
                                     player.calendar[std::size_t(week)].*what);
            return int(Middle(values)) / 10;
        };
        const int held = middle(week + 10, [](const Day& day) { return day.gold; });
        const int gold = earned(&Day::goldEarned), diamonds = earned(&Day::diamondsEarned);
        std::cout << week + 10 << '\t' << middle(week + 10, [](const Day& day) { return day.tier; }) << '\t' << gold
                  << "\t\t" << diamonds << "\t\t" << held << "\t\t"
                  << middle(week + 10, [](const Day& day) { return day.cratesBought; });
        // Unlike gold and diamonds, these are printed as totals since the first day.
        for (int Day::* what : {&Day::blueprints, &Day::addons, &Day::perks})
            std::cout << "\t\t" << middle(week + 10, [what](const Day& day) { return day.*what; });
        std::cout << '\n';
        // The limits grow with the income of the same ten days: with 500 gold a day, less than
        // 3000 may be held at their end. Diamonds are bounded on both sides: ten days must bring
        // more than crate 33 costs, and one day less than a quarter of the price of crate 35.
        EXPECT_LT(held, 6 * gold) << "more gold lies about than some days bring";
        EXPECT_GT(diamonds * 10, LootboxData::Get(33)->cost) << "no rare crate in ten days";
        EXPECT_LT(diamonds, LootboxData::Get(35)->cost / 4) << "a legendary crate every other day";
    }
}

// Gold that is always there makes no purchase a choice, and gold that is never there makes hunts a duty. In hunts of the
// map; all figures are those of the middle player of his kind.
TEST_F(SimulatedPlayersTest, ThePurseIsSometimesEmptyAndNeverForLong) {
    // The defaults describe a common player, and each entry names only what differs from him.
    // Designated initializers must keep the order in which the members are declared.
    const struct {
        const char* who;
        float aim = 0.75f, minutesADay = 45, playsSurvival = 0.06f, watchesVideos = 0.5f;
        bool buysWhatHeLikes = true, buysDailyRifle = false;
        int matchesADay = 0;
        bool buysOneThing = false;
    } kinds[] = {
        {.who = "Buys only what is proposed", .buysWhatHeLikes = false},
        {.who = "The same, ten minutes a day", .minutesADay = 10, .buysWhatHeLikes = false},
        {.who = "Buys what he likes"},
        {.who = "Ten minutes a day", .minutesADay = 10},
        {.who = "Three hours a day", .minutesADay = 180},
        {.who = "Plays much survival", .playsSurvival = 0.3f},
        {.who = "Rarely watches a video", .watchesVideos = 0.1f},
        {.who = "No survival, no video", .playsSurvival = 0, .watchesVideos = 0, .buysWhatHeLikes = false},
        {.who = "Plays the arena too", .matchesADay = 4},
        {.who = "Plays the arena too, a quarter of an hour a day", .minutesADay = 15, .matchesADay = 2},
        {.who = "Misses often", .aim = 0.55f},
        {.who = "Hits nearly always", .aim = 0.95f, .watchesVideos = 0.9f},
        {.who = "Spends diamonds on the daily hunt's rifle", .buysWhatHeLikes = false, .buysDailyRifle = true},
        {.who = "So, a quarter of an hour a day, no survival, few videos",
         .minutesADay = 15,
         .playsSurvival = 0,
         .watchesVideos = 0.2f,
         .buysWhatHeLikes = false,
         .buysDailyRifle = true},
        {.who = "So, and what he likes, ten minutes a day", .minutesADay = 10, .buysDailyRifle = true},
        {.who = "So, twenty minutes a day", .minutesADay = 20, .buysWhatHeLikes = false, .buysDailyRifle = true},
        {.who = "Buys one thing when asked, and hunts", .buysWhatHeLikes = false, .buysOneThing = true},
        {.who = "So, ten minutes a day", .minutesADay = 10, .buysWhatHeLikes = false, .buysOneThing = true},
        {.who = "So, three hours a day", .minutesADay = 180, .buysWhatHeLikes = false, .buysOneThing = true}};
    // These names are bound by position, not by name, so they must follow the order of the members
    // above. Two switches swapped here would still compile.
    for (const auto& [who, aim, minutesADay, playsSurvival, watchesVideos, buysWhatHeLikes, buysDailyRifle, matchesADay,
                      buysOneThing] : kinds) {
        std::vector<SimulatedPlayer> players;
        for (int seed = 1; seed <= 15; ++seed) {
            global<Random>().state = static_cast<unsigned long long>(seed);
            SimulatedPlayer& player = players.emplace_back(aim, minutesADay);
            // All kinds follow the advice of the game; they differ in what they buy besides, how
            // long they play and where their gold comes from.
            player.followsAdvice = true;
            player.buysOneThing = buysOneThing;
            player.playsSurvival = playsSurvival, player.watchesVideos = watchesVideos;
            player.buysWhatHeLikes = buysWhatHeLikes;
            player.buysDailyRifle = buysDailyRifle;
            player.matchesADay = matchesADay;
            player.Live();
            EXPECT_EQ(player.trouble, "") << who << ", player " << seed;
        }
        std::cout << who << "\ngold after day";
        for (const std::size_t day : {1, 3, 5, 10, 20, 40}) {
            std::vector<int> held;  // by those who still play
            for (const SimulatedPlayer& player : players)
                if (day < player.calendar.size()) held.push_back(player.calendar[day].gold);
            // Printed only while at least eight of the fifteen still play on that day, so the list
            // gets shorter for kinds who finish early.
            if (held.size() > players.size() / 2) std::cout << ' ' << day << ": " << Middle(held);
        }
        std::cout << "\nmap\tdays\tpurse\tfor gold: all, in a row\tearned\tby hunts, bosses, wanted, survival, "
                  << "days, goals, crates, videos\n";
        for (std::size_t map = 0; map < 5; ++map) {
            // Finds one figure for each player and then takes the middle of those, rounded to a
            // whole number. Each column is worked out on its own, so the figures of one line may
            // belong to different players.
            const auto middle = [&](auto value) {
                std::vector<double> values;
                for (const SimulatedPlayer& player : players) values.push_back(double(value(player)));
                return int(std::lround(Middle(values)));
            };
            const int tier = int(map) + 1;
            const int days = middle([&](const SimulatedPlayer& player) {
                // Counts the days that began with this map as the highest one reached. A day on
                // which the player moved on still belongs to the map where it began.
                return std::ranges::count(player.calendar, tier, &SimulatedPlayer::Day::tier);
            });
            const auto held = [&](auto value) {
                return middle([&](const SimulatedPlayer& player) { return value(player.purses[map].held); });
            };
            // Each is first found within one player's purse and then compared between players: the
            // lowest is how empty the purse of the middle player ever got, not the emptiest purse
            // of all.
            const int lowest = held(std::ranges::min), highest = held(std::ranges::max),
                      usual = held(&Middle<std::vector<double>>);
            const int forGold = middle([&](const SimulatedPlayer& player) { return player.CountHuntsForGold(tier); });
            const int row = middle([&](const SimulatedPlayer& player) { return player.standstills[map].hunts; });
            std::cout << tier << '\t' << days << '\t' << lowest << " to " << highest << ", " << usual << '\t' << forGold
                      << ' ' << row << "\t\t\t"
                      << middle([&](const SimulatedPlayer& player) { return player.purses[map].Earned(); });
            for (int from = 0; from < SimulatedPlayer::IncomeCount; ++from)
                std::cout << (from ? " " : "\t") << middle([&](const SimulatedPlayer& player) {
                    // The share in percent of what the player earned on this map. As each share is
                    // the middle of its own list, they need not add up to 100.
                    return 100 * player.purses[map].earned[std::size_t(from)] / player.purses[map].Earned();
                }) << '%';
            std::cout << '\n';
            // The brackets make a std::string of the second part first; two plain character
            // pointers could not be added.
            const std::string where = who + (", map " + std::to_string(tier));
            // The purse is held from both sides. It must at some time fall to 20 story hunts'
            // worth or less, so that there is something to choose, and may usually hold no more
            // than 45. Who saves for the daily rifle pays for it in diamonds and has more gold
            // left, so he is allowed 30.
            EXPECT_LE(lowest, buysDailyRifle ? 30 : 20) << "need never choose: " << where;
            EXPECT_LE(usual, 45) << "could nearly always buy the best rifle: " << where;
            const int mostSaved = buysWhatHeLikes ? 60 : 75;  // the best rifle is only proposed before the last boss
            EXPECT_LE(highest, mostSaved) << "the best rifle and its parts cost less: " << where;
            // The first limit is for all hunts for gold on the map, the second for the longest
            // standstill among them, since twelve spread over a map bore less than nine in a row.
            EXPECT_LE(forGold, 12) << where;
            EXPECT_LE(row, 8) << where;
        }
    }
}

// Who buys only what the game leads him to, and never thinks ahead, soon finds the next hunt or boss open again; who
// runs ahead to the bosses waits longer, since he has earned less. Longer: lower RIFLE_HUNTS or PART_PRICES in
// tools/content/model.py. Nor is he stopped hunt after hunt, or led to what another rifle soon makes worthless: see STEPS
// there.
TEST_F(SimulatedPlayersTest, WhoFollowsTheGamesAdviceNeverComesToAStop) {
    const struct {
        const char* who;
        bool bossesFirst = false, buysOnlyForNeed = false;
    } kinds[] = {{.who = "Story first"},
                 {.who = "Story first, buys nothing that is only recommended", .buysOnlyForNeed = true},
                 {.who = "Bosses first", .bossesFirst = true}};
    for (const auto& [kind, bossesFirst, buysOnlyForNeed] : kinds) {
        std::cout << kind << "\naim\tmap\tminutes\tfor gold\tin a row: hunts, minutes; of the unluckiest\twith a rifle"
                  << "\tstops: all, in a row, of the unluckiest\tspent, soon replaced\twarnings\n";
        for (const float aim : {0.55f, 0.75f, 0.9f}) {
            std::vector<SimulatedPlayer> players;
            for (int seed = 1; seed <= 12; ++seed) {
                global<Random>().state = static_cast<unsigned long long>(seed);
                // With three hours a day, little of a standstill can be put down to short
                // sittings.
                SimulatedPlayer& player = players.emplace_back(aim, 180);
                player.followsAdvice = true;
                player.bossesFirst = bossesFirst;
                player.buysOnlyForNeed = buysOnlyForNeed;
                player.Live();
                EXPECT_EQ(player.trouble, "") << "aim " << aim << ", player " << seed;
            }
            for (std::size_t map = 0; map < 5; ++map) {
                std::vector<double> minutes, forGold, rows, standstills, withRifle, stops, stopsInARow, spent, replaced,
                    warnings;
                for (const SimulatedPlayer& player : players) {
                    if (player.minutesAtBoss.size() <= map) continue;
                    minutes.push_back(player.minutesAtBoss[map] - (map ? player.minutesAtBoss[map - 1] : 0));
                    forGold.push_back(player.CountHuntsForGold(int(map) + 1));
                    rows.push_back(player.standstills[map].hunts);
                    standstills.push_back(player.standstills[map].minutes);
                    stops.push_back(player.advice[map].stops);
                    stopsInARow.push_back(player.advice[map].stopsInARow);
                    spent.push_back(player.advice[map].spent);
                    replaced.push_back(player.advice[map].soonReplaced);
                    warnings.push_back(player.advice[map].warnings);
                    // The entries are kept by the number of the map, from 1, unlike the vectors
                    // beside them. A player without one adds nothing to the list.
                    const auto shortest = player.minutesWithRifle.find(int(map) + 1);
                    if (shortest != player.minutesWithRifle.end()) withRifle.push_back(shortest->second);
                }
                std::cout << aim << '\t' << map + 1 << '\t' << int(Middle(minutes)) << '\t' << Middle(forGold) << "\t\t"
                          << Middle(rows) << ' ' << int(Middle(standstills)) << '\t' << std::ranges::max(rows) << ' '
                          << int(std::ranges::max(standstills)) << "\t\t" << int(Middle(withRifle)) << "\t\t"
                          << Middle(stops) << ' ' << Middle(stopsInARow) << ' ' << std::ranges::max(stopsInARow)
                          << "\t\t" << int(Middle(spent)) << ' ' << int(Middle(replaced)) << ' '
                          << int(std::ranges::max(replaced)) << "\t\t" << Middle(warnings) << '\n';
                const std::string who = kind + (", aim " + std::to_string(aim));
                // The row of hunts is judged by the middle player, the minutes by the unluckiest
                // as well. Who goes for the bosses first is allowed longer waits: 9 minutes
                // instead of 7, and 15 instead of 12 at worst.
                EXPECT_LE(Middle(rows), 3) << who << ", map " << map + 1;
                EXPECT_LE(Middle(standstills), bossesFirst ? 9 : 7) << who << ", map " << map + 1;
                EXPECT_LE(std::ranges::max(standstills), bossesFirst ? 15 : 12) << who << ", map " << map + 1;
                // This holds for each of the twelve players, not for the middle one: a single
                // player stopped at three story hunts in a row fails it.
                EXPECT_LE(std::ranges::max(stopsInARow), 2)
                    << "is stopped time and again: " << who << ", map " << map + 1;
                // At most a fifth of what was spent may go to things soon replaced: of 50 hunts'
                // worth, 10. The check is left out for bosses first.
                if (!bossesFirst)
                    EXPECT_LE(Middle(replaced), Middle(spent) / 5)
                        << "buys for nothing: " << who << ", map " << map + 1;
                // Who passes over what is only recommended hunts with warnings by his own choice,
                // so he is not counted here.
                if (!buysOnlyForNeed) EXPECT_LE(Middle(warnings), 9) << "warned before hunt after hunt: " << who;
                // A rifle should last at least a third of the map's time, so about 32 of 95
                // minutes. The first map is left out.
                if (map > 0) EXPECT_GE(Middle(withRifle), Middle(minutes) / 3) << "soon needs another rifle: " << who;
            }
        }
    }
}

// The checks are those inside Play, so the players it returns are not needed. A poor shot with
// little time and a good one with much stand for the two ends.
TEST_F(SimulatedPlayersTest, NobodyGetsStuck) {
    Play(0.55f, 12, 5);
    Play(0.92f, 75, 5);
}

}
