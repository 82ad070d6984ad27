// The arena's leagues of the stand-in. Trophies begin anew with each week; ranks stay.
#include "online/backend/Accounts.h"
#include "online/backend/Boards.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace online {

namespace {

using engine::Value;

constexpr int nothingToCollect = 35, tooMuch = 37;
constexpr int days = 7, mostPoints = 2000;          // of a season; of a match
constexpr std::size_t mostListed = 3, around = 15;  // the best, and those before and behind the player

// A missing part gives one shared empty value instead of null, so calls can be nested without
// checks. The reference otherwise points into the record, which has to outlive it.
const Value& Part(const Value& record, std::string_view name) {
    static const Value none;
    const Value* const found = record.Find(name);
    return found ? *found : none;
}
// Missing parts and texts that are no number give 0. So do "nan" and "inf", because a NaN would
// pass through a clamp unchanged and must not reach a conversion to int.
double Number(const Value& record, std::string_view name) {
    const double number = std::atof(Part(record, name).text.c_str());
    return std::isfinite(number) ? number : 0;
}
// The clamp comes before the conversion, since a double outside the range of int has no defined
// result there. Fractions are cut off: 2.9 gives 2.
int Whole(const Value& record, std::string_view name) { return int(std::clamp(Number(record, name), -1e6, 1e6)); }

// Borrows from the table that Find was given and must not outlive it. League and Division need a
// standing that was found.
struct Standing {
    const Value *league = nullptr, *division = nullptr;
    std::string League() const { return Part(*league, "name").text; }
    std::string Division() const { return Part(*division, "name").text; }
};

// The last division whose minScore is reached wins, so the table must list them from low to high.
// With 0, 100 and 200, 150 trophies end in the second. The very first is taken whatever its
// minScore; only a table without divisions leaves the pointers null.
Standing Find(const Value& told, int trophies) {
    Standing found;
    for (const Value& league : Part(told, "leagues").items)
        for (const Value& division : Part(league, "divisions").items)
            if (!found.division || trophies >= Whole(division, "minScore")) found = {&league, &division};
    return found;
}

Value Score(const Value& told, int trophies) {
    const Standing standing = Find(told, trophies);
    return Record({{"score", trophies}, {"leagueName", standing.League()}, {"divisionName", standing.Division()}});
}

// By all tags that were ever earned in the arena.
Value Rank(const Value& told, int earned) {
    const auto& steps = Part(told, "ranking").items;
    // A rank beyond the last reads the last step, so at the top minRankScore and maxRankScore are
    // equal. There must be at least one step, or size() - 1 wraps around.
    const auto from = [&](std::size_t rank) { return std::atoi(steps[std::min(rank, steps.size() - 1)].text.c_str()); };
    // With steps 0, 500 and 1500, 700 earned tags give rank 1, from 500 to 1500.
    std::size_t rank = 0;
    while (rank + 1 < steps.size() && earned >= from(rank + 1)) ++rank;
    return Record({{"rankPosition", rank},
                   {"rankScore", earned},
                   {"minRankScore", from(rank)},
                   {"maxRankScore", from(rank + 1)}});
}

}

// The best first.
std::vector<Accounts::Hunter> Accounts::Hunters(long long season, engine::Date now) {
    constexpr double highest = 2400, trophiesOfWin = 32, mostEarned = 6000;
    constexpr std::size_t board = 7;  // of the rivals' luck: the six boards have the others
    std::vector<Hunter> hunters;
    // Score and wins belong to the season asked for, but the inner sum takes the tags of all
    // seasons, because ranks outlast the week.
    for (const Row& row : Do("SELECT seasons.account, displayName, region, score, wins, "
                             "(SELECT SUM(earned) FROM seasons AS others WHERE others.account = seasons.account) "
                             "FROM seasons JOIN accounts ON accounts.id = seasons.account WHERE season = ? "
                             "ORDER BY seasons.rowid",
                             {std::to_string(season)}))
        hunters.push_back(
            {row[0], row[1], row[2], std::atoi(row[3].c_str()), std::atoi(row[4].c_str()), std::atoi(row[5].c_str())});
    // They play all week.
    const double gone = (now - BeginOf(season, days)) / (days * engine::Date::oneDay);
    for (std::size_t i = 0; i < Rivals().size(); ++i) {
        // A rival's trophies grow with the week: a share of 0.5 at half time gives 2400 * 0.5 *
        // 0.5 = 600, and so 19 wins, from 18.75 rounded up. The lower limit gives him a twentieth
        // from the first minute, the upper one holds a finished season at its end.
        const int trophies = int(highest * RivalShare(i, season, board) * std::clamp(gone, 0.05, 1.0));
        // The tags use period 0 whatever the season, so a rival's rank doesn't jump from week to
        // week.
        hunters.push_back({"rival" + std::to_string(i), Rivals()[i].name, Rivals()[i].region, trophies,
                           int(std::ceil(trophies / trophiesOfWin)), int(mostEarned * RivalShare(i, 0, board))});
    }
    // Stable, so that people stay ahead of rivals with as many trophies.
    std::ranges::stable_sort(hunters, std::greater(), &Hunter::trophies);
    return hunters;
}

// The earliest season whose prize waits.
std::optional<Accounts::Season> Accounts::Unclaimed(const std::string& account, engine::Date now) {
    // The running season is excluded, as its trophies can still change. Several unclaimed seasons
    // come one after another, the oldest first.
    const auto found = Do("SELECT season, score FROM seasons WHERE account = ? AND season < ? AND NOT claimed "
                          "ORDER BY season LIMIT 1",
                          {account, std::to_string(PeriodOf(now, days))});
    if (found.empty()) return {};
    return Season{std::atoll(found[0][0].c_str()), std::atoi(found[0][1].c_str())};
}

ScriptResult Accounts::GetLeagueLeaderboardData(const std::string& account, engine::Date now) {
    const Value& told = Part(leagues, "told");
    // A query of sums gives a row even for a newcomer. Its empty fields then make bestScore empty
    // and the earned tags 0.
    const auto all = Do("SELECT MAX(best), SUM(earned) FROM seasons WHERE account = ?", {account}).at(0);
    const auto present = Do("SELECT score, wins FROM seasons WHERE account = ? AND season = ?",
                            {account, std::to_string(PeriodOf(now, days))});
    // The place stays -1 for who hasn't played this week.
    int place = -1, trophies = present.empty() ? 0 : std::atoi(present[0][0].c_str());
    const auto hunters = Hunters(PeriodOf(now, days), now);
    if (!present.empty()) place = int(std::ranges::find(hunters, account, &Hunter::account) - hunters.begin());

    // Who has not collected last season's prize still stands where he ended it.
    const std::optional<Season> unclaimed = Unclaimed(account, now);
    // From here on league, bonus and current score are those of the unclaimed season; winCount is
    // still this week's.
    if (unclaimed) trophies = unclaimed->trophies;
    const bool hasPlayed = unclaimed || !present.empty();
    // The record below follows both pointers, so the table must have at least one division.
    const Standing standing = Find(told, trophies);
    Value own =
        Record({{"position", unclaimed ? -1 : place},
                {"winCount", Value::Plain(present.empty() ? "0" : present[0][1])},
                {"currentScore", hasPlayed ? Score(told, trophies) : Value()},
                {"bestScore", all[0].empty() ? Value() : Score(told, std::atoi(all[0].c_str()))},
                {"rewardToCollect", unclaimed.has_value()},
                {"resetRewards", unclaimed ? Part(*standing.division, "resetRewards") : Value::OfKind(Value::Named)},
                {"rankData", Rank(told, std::atoi(all[1].c_str()))},
                {"region", region},
                {"bonus", Part(*standing.league, "bonus")}});
    // A copy, so that the player's own data doesn't get into the table that all players share.
    Value answer = told;
    answer.Add("myLeagueData", std::move(own));
    return Document(answer);
}

ScriptResult Accounts::GetLeagueLeaderboardPlayers(const std::string& account, engine::Date now) {
    const Value& told = Part(leagues, "told");
    const auto hunters = Hunters(PeriodOf(now, days), now);
    // Takes the places from first up to, but not including, end, and cuts the end to the number of
    // hunters. The position sent is that in the whole ranking, not in the excerpt.
    const auto list = [&](std::size_t first, std::size_t end) {
        Value players = Value::OfKind(Value::List);
        for (std::size_t i = first; i < std::min(end, hunters.size()); ++i) {
            const Hunter& hunter = hunters[i];
            const Standing standing = Find(told, hunter.trophies);
            players.items.push_back(Record({{"score", hunter.trophies},
                                            {"position", i},
                                            {"winCount", hunter.wins},
                                            {"rankData", Rank(told, hunter.earned)},
                                            {"region", hunter.region},
                                            {"name", hunter.name},
                                            {"playfabid", hunter.account},
                                            {"leagueName", standing.League()},
                                            {"divisionName", standing.Division()}}));
        }
        return players;
    };
    // Who hasn't played this season isn't found, and own is then the number of hunters.
    const auto own = std::size_t(std::ranges::find(hunters, account, &Hunter::account) - hunters.begin());
    // The subtraction is limited because the numbers are unsigned: place 4 begins at 0 instead of
    // wrapping. Place 20 shows 5 to 35; without a place among 60 hunters it is 45 to 59.
    return Document(Record(
        {{"topPlayers", list(0, mostListed)},
         {"userPlayers", list(own - std::min(own, around), own + around + 1)}}));  // or, without a place, the last
}

// What a match pays: for the place, for the points, for the league. Who wins among better hunters wins more trophies.
ScriptResult Accounts::SubmitLeagueLeaderboardScore(const std::string& account, const Value& match, engine::Date now) {
    constexpr double differenceOfOne = 40, mostForDifference = 10;
    const Value& told = Part(leagues, "told");
    const auto& places = Part(leagues, "places").items;
    // Kept within the table, as place - 1 is an index below. The table must have at least one
    // place.
    const int place = std::clamp(Whole(match, "Position"), 1, int(places.size()));
    double points = 0;
    // A negative event counts as 0 and can't hide others from the limit. Exactly 2000 points still
    // pass; more are refused before anything is written.
    for (const Value& event : Part(match, "Events").items) points += std::max(0.0, std::atof(event.text.c_str()));
    if (points > mostPoints) return ScriptAnswer(tooMuch);

    const std::string season = std::to_string(PeriodOf(now, days));
    const auto before = Do("SELECT score FROM seasons WHERE account = ? AND season = ?", {account, season});
    // A new week has no row yet, so everybody begins it with 0.
    const int trophies = before.empty() ? 0 : std::atoi(before[0][0].c_str());
    const Standing standing = Find(told, trophies);
    const Value& pay = places[std::size_t(place) - 1];
    // The win is tested first and decides when both limits apply. Places between the two limits
    // change no trophies.
    const bool isWon = place <= Whole(*standing.division, "positionWin");
    const bool isLost = place >= Whole(*standing.division, "positionLose");
    // Against an average of 500, a player with 300 gets 200 / 40 = 5 extra for a win. Weaker
    // opponents take nothing away, and from 400 above him the extra stays at 10.
    const double difference =
        std::clamp((Number(match, "AverageScore") - trophies) / differenceOfOne, 0.0, mostForDifference);
    // A loss takes no more than he has: with 7 trophies and 20 at stake it is 7, so the score
    // can't fall below 0.
    const int change = isWon    ? Whole(pay, "trophies") + int(difference)
                       : isLost ? -std::min(Whole(pay, "trophies"), trophies)
                                : 0;

    // The factor stands beside "told", not in it, so it isn't part of the table sent to players.
    const int forPlace = Whole(pay, "tags"), forPoints = int(std::lround(points * Number(leagues, "tagsForPoints")));
    // League and perks both count from the same base, not from each other. 40 for the place and 60
    // for points, with a bonus of 0.1 and perks of 0.25, make 100 + 10 + 25 = 135. The league is
    // that from before the match.
    const int forLeague = int(std::lround((forPlace + forPoints) * Number(*standing.league, "bonus")));
    // The match tells its own perk bonus; the clamp keeps it from adding more than the base again.
    const int forPerks = int(std::lround((forPlace + forPoints) * std::clamp(Number(match, "PerkBonus"), 0.0, 1.0)));
    const int total = forPlace + forPoints + forLeague + forPerks;

    const std::string score = std::to_string(trophies + change);
    // The new score is passed twice: it replaces the old one, even when lower, while best keeps
    // the greater. Wins and tags are added up.
    Do("INSERT INTO seasons VALUES (?, ?, ?, ?, ?, ?, ?, 0) ON CONFLICT DO UPDATE SET region = excluded.region, "
       "score = excluded.score, best = MAX(best, excluded.best), wins = wins + excluded.wins, "
       "earned = earned + excluded.earned",
       {season, account, region, score, score, isWon ? "1" : "0", std::to_string(total)});
    // Read after the write, so that the rank already includes this match.
    const auto all = Do("SELECT SUM(earned) FROM seasons WHERE account = ?", {account}).at(0);
    return Document(Record({{"rankScore", Record({{"total", total},
                                                  {"position", forPlace},
                                                  {"score", forPoints},
                                                  {"league", forLeague},
                                                  {"perk", forPerks}})},
                            {"rankData", Rank(told, std::atoi(all[0].c_str()))},
                            {"leaderboardScore", change}}));
}

ScriptResult Accounts::CollectLeagueLeaderboardReward(const std::string& account, engine::Date now) {
    // The trophies are read before the row is marked, for they choose the reward below. One call
    // settles one season; a further one waits for the next call.
    const std::optional<Season> unclaimed = Unclaimed(account, now);
    if (!unclaimed) return ScriptAnswer(nothingToCollect);
    Do("UPDATE seasons SET claimed = 1 WHERE account = ? AND season = ?", {account, std::to_string(unclaimed->number)});
    // Unlike ClaimReward of the boards, this answer holds the reward itself, that of the division
    // in which the season ended.
    return Document(Part(*Find(Part(leagues, "told"), unclaimed->trophies).division, "resetRewards"));
}

}
