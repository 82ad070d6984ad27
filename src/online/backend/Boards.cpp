// The boards of the stand-in, with the prizes of their best places.
#include "online/backend/Boards.h"

#include "online/backend/Accounts.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>

namespace online {

namespace {

using engine::Value;

constexpr int success = 0, wrongBoard = 1, limitExceeded = 34, nothingToCollect = 35, rewardToCollect = 36;
constexpr int mostUpdates = 1000, mostListed = 100;
// Day 0 was a Thursday, so day 4 is the first Monday. PeriodOf takes it away before dividing, or
// weeks would turn on Thursdays.
constexpr int firstMonday = 4;  // in days since 1970

// Several wait when the clock was ahead for some time: each is claimed by itself.
constexpr const char* waitingPeriod =
    "SELECT MAX(period) FROM scores WHERE board = ? AND account = ? AND period < ? AND NOT claimed";

struct Prize {
    const char* key;
    int amount;
};
// WaitingPrize pays the first band that holds the place, so the bands of a board should follow
// each other without a gap; a place in none of them would earn nothing.
struct Band {
    int first, last;  // places from 0; the last is -1 when there is no end
    std::span<const Prize> prizes;
};
struct Board {
    const char* name;
    int days;  // that it lasts; a week ends on Monday
    std::span<const Band> bands;
    int lowest, highest;  // that the rivals reach
};

constexpr Prize dayFirst[] = {{"hard", 10}, {"rare_chest", 1}}, dayNext[] = {{"hard", 5}, {"uncommon_chest", 1}},
                dayOthers[] = {{"soft", 1000}};
constexpr Prize weekFirst[] = {{"hard", 50}, {"epic_chest", 1}}, weekNext[] = {{"hard", 20}, {"rare_chest", 1}},
                weekOthers[] = {{"soft", 4000}, {"sniper_blueprint", 2}};
constexpr Band dayBands[] = {{0, 0, dayFirst}, {1, 9, dayNext}, {10, -1, dayOthers}};
constexpr Band weekBands[] = {{0, 0, weekFirst}, {1, 9, weekNext}, {10, -1, weekOthers}};
// A board's index here goes into the seed of its rivals' scores, so a change of order gives the
// rivals other scores, in past periods too. The arena's leagues use 7 as their board, so an eighth
// entry here would share their luck.
constexpr Board boards[] = {{"survival_tier1_1d", 1, dayBands, 20, 410}, {"survival_tier2_1d", 1, dayBands, 25, 430},
                            {"survival_tier3_1d", 1, dayBands, 30, 450}, {"survival_tier4_1d", 1, dayBands, 35, 470},
                            {"survival_tier5_1d", 1, dayBands, 45, 490}, {"extermination_prod", 7, weekBands, 20, 860}};

// The index makes both the rival's id, as "rival0", and his luck. New names belong at the end, or
// those behind them change their scores. The leagues draw on the same list.
constexpr Rival rivals[] = {
    {"Marta", "pl"},        {"old boots", "gb"},    {"Kestrel77", "us"},    {"J. Okoye", "ng"},
    {"TinCan", "us"},       {"nightbus", "gb"},     {"Renske", "nl"},       {"two left feet", "au"},
    {"Baptiste", "fr"},     {"mr_quiet", "ca"},     {"Ilse K", "de"},       {"GRANITE", "us"},
    {"pocket lint", "ie"},  {"Yusuf", "tr"},        {"sundaydriver", "gb"}, {"Anneli", "ee"},
    {"Bram_the_2nd", "nl"}, {"Chidi", "ng"},        {"lowtide", "au"},      {"Hatice", "tr"},
    {"Oskar W", "se"},      {"paperclip", "de"},    {"DustyRoad", "mx"},    {"Mei", "cn"},
    {"not_a_robin", "gb"},  {"Tomasz", "pl"},       {"cold tea", "gb"},     {"Lucia", "es"},
    {"Wren", "ie"},         {"seven spoons", "ca"}, {"Farid", "fr"},        {"HalfMoon", "in"},
    {"grandma Jo", "us"},   {"Pavel", "cz"},        {"nettle", "dk"},       {"Sofia R", "pt"},
    {"last in line", "gb"}, {"Kwame", "za"},        {"brick", "au"},        {"Ingrid", "no"},
    {"noodle", "jp"},       {"Dara", "id"},         {"Emre", "tr"},         {"thirdshift", "us"},
    {"Piotr", "pl"},        {"MapleSyrop", "ca"},   {"Noor", "nl"},         {"rusty gate", "za"},
    {"Hugo", "be"},         {"bluebottle", "au"},   {"Aiko", "jp"},         {"SlowHand", "br"},
    {"Carla", "it"},        {"half a plan", "us"},  {"Matteo", "it"},       {"onion", "kr"},
    {"Zsofi", "hu"},        {"ham radio", "fi"},    {"Leila", "es"},        {"gumboot", "au"}};

// The board must be an element of boards itself, not a copy, since its index comes from the
// distance between pointers. The share stays below 1 and the fraction is cut off: between 20 and
// 410, a share of 0.33 gives 20 + int(128.7) = 148.
int RivalScore(const Board& board, long long period, std::size_t rival) {
    return board.lowest + int((board.highest - board.lowest) * RivalShare(rival, period, std::size_t(&board - boards)));
}

// Null for an unknown name. Ranks and WaitingPrize use the result unchecked, so whoever calls them
// has to make sure of the name first.
const Board* Find(const std::string& name) {
    for (const Board& board : boards)
        if (name == board.name) return &board;
    return nullptr;
}

long long Period(const Board& board, engine::Date now) { return PeriodOf(now, board.days); }

Value Amounts(std::span<const Prize> prizes) {
    Value amounts = Value::OfKind(Value::Named);
    for (const Prize& prize : prizes) amounts.Add(prize.key, prize.amount);
    return amounts;
}

}

std::span<const Rival> Rivals() { return rivals; }

double RivalShare(std::size_t rival, long long period, std::size_t board) {
    // The seed depends on nothing but the arguments, so no rival's score needs storing and a past
    // period can be ranked again with the same result.
    std::uint64_t seed = std::uint64_t(period) * 1009 + rival * 9176 + board * 77;
    // Neighbouring rivals and periods have seeds that lie close together; three rounds of shifting
    // and multiplying spread them. The unsigned product may wrap.
    for (int i = 0; i < 3; ++i) seed = (seed ^ (seed >> 29)) * 0xBF58476D1CE4E5B9;
    // The upper 24 bits make a number from 0 to just under 1. The power pulls it down: 0.5 becomes
    // about 0.33, which is why high scores are rare.
    return std::pow(double(seed >> 40) / double(1 << 24), 1.6);
}

// Days count from 1970 as they are, weeks from the first Monday: day 10 gives (10 - 4) / 7 = 0,
// day 11 gives 1.
long long PeriodOf(engine::Date now, int days) {
    const auto day = static_cast<long long>(std::floor(now.seconds / engine::Date::oneDay));
    return days == 1 ? day : (day - firstMonday) / days;
}

// The reverse of PeriodOf: week 1 begins on day 4 + 7 = 11, at midnight. Both must use the same
// firstMonday.
engine::Date BeginOf(long long period, int days) {
    return {double(days == 1 ? period : firstMonday + period * days) * engine::Date::oneDay};
}

Value Record(std::initializer_list<std::pair<const char*, Value>> fields) {
    Value record = Value::OfKind(Value::Named);
    for (const auto& [name, value] : fields) record.Add(name, value);
    return record;
}

// The value goes out as JSON inside a text, so the receiver has to parse it a second time.
ScriptResult Document(const Value& value) { return Accounts::ScriptAnswer(success, Value(ToJson(value))); }

std::vector<Accounts::Row> Accounts::Ranks(const std::string& board, long long period) {
    // Equal scores are ordered by rowid. A better score updates the row that is there, so among
    // equals the one who entered the period first stays ahead.
    std::vector<Row> ranks =
        Do("SELECT scores.account, score, displayName FROM scores JOIN accounts ON accounts.id = scores.account "
           "WHERE board = ? AND period = ? ORDER BY score DESC, scores.rowid",
           {board, std::to_string(period)});
    // Rivals get rows of the same shape as the query's: account, score as text, name. They come
    // after the people, which decides ties in the sort below.
    for (std::size_t i = 0; i < std::size(rivals); ++i)
        ranks.push_back(
            {"rival" + std::to_string(i), std::to_string(RivalScore(*Find(board), period, i)), rivals[i].name});
    // The scores are compared as numbers, since as texts "90" would beat "410". The sort must be
    // stable: a person with 148 then stays ahead of a rival with 148.
    std::ranges::stable_sort(ranks, std::greater(), [](const Row& row) { return std::atoi(row[1].c_str()); });
    return ranks;
}

// None, or {"pos": 0, "score": 70, "prizes": {"hard": 10}}.
Value Accounts::WaitingPrize(const std::string& account, const std::string& name, engine::Date now) {
    const Board& board = *Find(name);
    // The latest finished period comes first; older ones show up once it is claimed.
    const auto last = Do(waitingPeriod, {name, account, std::to_string(Period(board, now))});
    // MAX gives one row even when nothing matches, so last[0] exists; its empty field means that
    // no prize waits.
    if (last[0][0].empty()) return {};
    // The finished period is ranked anew, as no place was stored when it ended.
    const auto ranks = Ranks(name, std::atoll(last[0][0].c_str()));
    // Place 4 of a daily board misses the band 0 to 0 and falls into 1 to 9: 5 "hard" and an
    // "uncommon_chest".
    for (int place = 0; place < int(ranks.size()); ++place)
        if (ranks[place][0] == account)
            for (const Band& band : board.bands)
                if (place >= band.first && (band.last == -1 || place <= band.last))
                    return Record(
                        {{"pos", place}, {"score", Value::Plain(ranks[place][1])}, {"prizes", Amounts(band.prizes)}});
    return {};
}

ScriptResult Accounts::SubmitScore(const std::string& account, const std::string& name, int score, engine::Date now) {
    const Board* const board = Find(name);
    if (!board) return ScriptAnswer(wrongBoard);
    // This must follow the check for a null board. While an old prize waits, no new score is taken
    // for that board.
    if (WaitingPrize(account, name, now).kind != Value::None) return ScriptAnswer(rewardToCollect);
    const std::string period = std::to_string(Period(*board, now));
    const auto before =
        Do("SELECT updates FROM scores WHERE board = ? AND period = ? AND account = ?", {name, period, account});
    // The first score of a period sets the count to 1, so the 1000th is still taken and the next
    // refused.
    if (!before.empty() && std::atoi(before[0][0].c_str()) >= mostUpdates) return ScriptAnswer(limitExceeded);
    // A lower score leaves the best one standing but still counts as an update. The last 0 marks
    // the new row as unclaimed.
    Do("INSERT INTO scores VALUES (?, ?, ?, ?, 1, 0) ON CONFLICT DO UPDATE SET score = MAX(score, excluded.score), "
       "updates = updates + 1",
       {name, period, account, std::to_string(score)});
    return ScriptAnswer(success);
}

ScriptResult Accounts::GetPlayers(const std::string& account, const std::string& name, engine::Date now) {
    const Board* const board = Find(name);
    if (!board) return ScriptAnswer(wrongBoard);
    Value players = Value::OfKind(Value::List), own;
    int place = 0;
    // The loop runs through all ranks, past the listed hundred, because the player's own row may
    // stand further down. Without a score in this period, own stays empty.
    for (const Row& row : Ranks(name, Period(*board, now))) {
        const Value player =
            Record({{"score", Value::Plain(row[1])}, {"position", place}, {"name", row[2]}, {"playfabid", row[0]}});
        if (place++ < mostListed) players.items.push_back(player);
        if (row[0] == account) own = player;
    }
    return Document(Record({{"players", players}, {"player", own}}));
}

ScriptResult Accounts::GetPrizeLeaderboardData(const std::string& account, engine::Date now) {
    Value all = Value::OfKind(Value::List);
    for (const Board& board : boards) {
        Value bands = Value::OfKind(Value::List);
        for (const Band& band : board.bands)
            bands.items.push_back(
                Record({{"minPos", band.first}, {"maxPos", band.last}, {"prizes", Amounts(band.prizes)}}));
        // The count is of the running period, while playerPrize below looks at finished ones. No
        // row yet means 0 updates.
        const auto updates = Do("SELECT updates FROM scores WHERE board = ? AND period = ? AND account = ?",
                                {board.name, std::to_string(Period(board, now)), account});
        all.items.push_back(Record({{"name", board.name},
                                    {"prizes", bands},
                                    {"playerPrize", WaitingPrize(account, board.name, now)},
                                    {"updateScoreCount", Value::Plain(updates.empty() ? "0" : updates[0][0])},
                                    {"maxUpdateScoreCount", mostUpdates}}));
    }
    return Document(all);
}

ScriptResult Accounts::GetPrizes(const std::string& account, const Value& names, engine::Date now) {
    Value all = Value::OfKind(Value::Named);
    // Unknown names are skipped before WaitingPrize could use them. Boards without a prize are
    // left out, so the answer may be an empty record.
    for (const Value& name : names.items)
        if (Find(name.text))
            if (const Value prize = WaitingPrize(account, name.text, now); prize.kind != Value::None)
                all.Add(name.text, prize);
    return Document(all);
}

// The answer doesn't name the prize, and after the claim WaitingPrize no longer finds it: whoever
// needs its contents must ask GetPrizes before.
ScriptResult Accounts::ClaimReward(const std::string& account, const std::string& name, engine::Date now) {
    const Board* const board = Find(name);
    if (!board) return ScriptAnswer(wrongBoard);
    if (WaitingPrize(account, name, now).kind == Value::None) return ScriptAnswer(nothingToCollect);
    // The same query and date as in WaitingPrize, so the period marked is the one just found. With
    // periods 10 and 12 waiting, this call claims 12 and the next one 10.
    const auto last = Do(waitingPeriod, {name, account, std::to_string(Period(*board, now))});
    Do("UPDATE scores SET claimed = 1 WHERE board = ? AND account = ? AND period = ?", {name, account, last[0][0]});
    return ScriptAnswer(success);
}

}
