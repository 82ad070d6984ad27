// The boards of the stand-in, with the prizes of their best places.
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

struct Prize {
    const char* key;
    int amount;
};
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
                dayOthers[] = {{"soft", 500}};
constexpr Prize weekFirst[] = {{"hard", 50}, {"epic_chest", 1}}, weekNext[] = {{"hard", 20}, {"rare_chest", 1}},
                weekOthers[] = {{"soft", 2000}};
constexpr Band dayBands[] = {{0, 0, dayFirst}, {1, 9, dayNext}, {10, -1, dayOthers}};
constexpr Band weekBands[] = {{0, 0, weekFirst}, {1, 9, weekNext}, {10, -1, weekOthers}};
constexpr Board boards[] = {{"survival_tier1_1d", 1, dayBands, 15, 330}, {"survival_tier2_1d", 1, dayBands, 20, 345},
                            {"survival_tier3_1d", 1, dayBands, 25, 360}, {"survival_tier4_1d", 1, dayBands, 30, 375},
                            {"survival_tier5_1d", 1, dayBands, 35, 390}, {"extermination_prod", 7, weekBands, 20, 860}};

// Who else hunts. A file of accounts knows only the people of this device, and nobody climbs a board alone.
constexpr const char* rivals[] = {
    "Marta",        "old boots",   "Kestrel77",  "J. Okoye",    "TinCan",       "nightbus",    "Renske",
    "two left feet", "Baptiste",    "mr_quiet",   "Ilse K",      "GRANITE",      "pocket lint", "Yusuf",
    "sundaydriver", "Anneli",      "Bram_the_2nd", "Chidi",     "lowtide",      "Hatice",      "Oskar W",
    "paperclip",    "DustyRoad",   "Mei",        "not_a_robin", "Tomasz",       "cold tea",    "Lucia",
    "Wren",         "seven spoons", "Farid",      "HalfMoon",    "grandma Jo",   "Pavel",       "nettle",
    "Sofia R",      "last in line", "Kwame",      "brick",       "Ingrid",       "noodle",      "Dara",
    "Emre",         "thirdshift",  "Piotr",      "MapleSyrop",  "Noor",         "rusty gate",  "Hugo",
    "bluebottle",   "Aiko",        "SlowHand",   "Carla",       "half a plan",  "Matteo",      "onion",
    "Zsofi",        "ham radio",   "Leila",      "gumboot"};

// The same for the whole period; half of them stay in the lowest third.
int RivalScore(const Board& board, long long period, std::size_t rival) {
    std::uint64_t seed = std::uint64_t(period) * 1009 + rival * 9176 + std::uint64_t(&board - boards) * 77;
    for (int i = 0; i < 3; ++i) seed = (seed ^ (seed >> 29)) * 0xBF58476D1CE4E5B9;
    const double share = double(seed >> 40) / double(1 << 24);
    return board.lowest + int((board.highest - board.lowest) * std::pow(share, 1.6));
}

const Board* Find(const std::string& name) {
    for (const Board& board : boards)
        if (name == board.name) return &board;
    return nullptr;
}

long long Period(const Board& board, engine::Date now) {
    constexpr int firstMonday = 4;  // counted from 1970
    const auto day = static_cast<long long>(std::floor(now.seconds / engine::Date::oneDay));
    return board.days == 1 ? day : (day - firstMonday) / board.days;
}

Value Record(std::initializer_list<std::pair<const char*, Value>> fields) {
    Value record = Value::OfKind(Value::Named);
    for (const auto& [name, value] : fields) record.Add(name, value);
    return record;
}

Value Amounts(std::span<const Prize> prizes) {
    Value amounts = Value::OfKind(Value::Named);
    for (const Prize& prize : prizes) amounts.Add(prize.key, prize.amount);
    return amounts;
}

ScriptResult Text(const Value& value) { return Accounts::ScriptAnswer(success, Value(ToJson(value))); }

}

std::vector<Accounts::Row> Accounts::Ranks(const std::string& board, long long period) {
    std::vector<Row> ranks =
        Do("SELECT scores.account, score, displayName FROM scores JOIN accounts ON accounts.id = scores.account "
           "WHERE board = ? AND period = ? ORDER BY score DESC, scores.rowid",
           {board, std::to_string(period)});
    for (std::size_t i = 0; i < std::size(rivals); ++i)
        ranks.push_back({"rival" + std::to_string(i), std::to_string(RivalScore(*Find(board), period, i)), rivals[i]});
    std::ranges::stable_sort(ranks, std::greater(), [](const Row& row) { return std::atoi(row[1].c_str()); });
    return ranks;
}

// None, or {"pos": 0, "score": 70, "prizes": {"hard": 10}}.
Value Accounts::WaitingPrize(const std::string& account, const std::string& name, engine::Date now) {
    const Board& board = *Find(name);
    const auto last =
        Do("SELECT MAX(period) FROM scores WHERE board = ? AND account = ? AND period < ? AND NOT claimed",
           {name, account, std::to_string(Period(board, now))});
    if (last[0][0].empty()) return {};
    const auto ranks = Ranks(name, std::atoll(last[0][0].c_str()));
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
    if (WaitingPrize(account, name, now).kind != Value::None) return ScriptAnswer(rewardToCollect);
    const std::string period = std::to_string(Period(*board, now));
    const auto before =
        Do("SELECT updates FROM scores WHERE board = ? AND period = ? AND account = ?", {name, period, account});
    if (!before.empty() && std::atoi(before[0][0].c_str()) >= mostUpdates) return ScriptAnswer(limitExceeded);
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
    for (const Row& row : Ranks(name, Period(*board, now))) {
        const Value player =
            Record({{"score", Value::Plain(row[1])}, {"position", place}, {"name", row[2]}, {"playfabid", row[0]}});
        if (place++ < mostListed) players.items.push_back(player);
        if (row[0] == account) own = player;
    }
    return Text(Record({{"players", players}, {"player", own}}));
}

ScriptResult Accounts::GetPrizeLeaderboardData(const std::string& account, engine::Date now) {
    Value all = Value::OfKind(Value::List);
    for (const Board& board : boards) {
        Value bands = Value::OfKind(Value::List);
        for (const Band& band : board.bands)
            bands.items.push_back(
                Record({{"minPos", band.first}, {"maxPos", band.last}, {"prizes", Amounts(band.prizes)}}));
        const auto updates = Do("SELECT updates FROM scores WHERE board = ? AND period = ? AND account = ?",
                                {board.name, std::to_string(Period(board, now)), account});
        all.items.push_back(Record({{"name", board.name},
                                    {"prizes", bands},
                                    {"playerPrize", WaitingPrize(account, board.name, now)},
                                    {"updateScoreCount", Value::Plain(updates.empty() ? "0" : updates[0][0])},
                                    {"maxUpdateScoreCount", mostUpdates}}));
    }
    return Text(all);
}

ScriptResult Accounts::GetPrizes(const std::string& account, const Value& names, engine::Date now) {
    Value all = Value::OfKind(Value::Named);
    for (const Value& name : names.items)
        if (Find(name.text))
            if (const Value prize = WaitingPrize(account, name.text, now); prize.kind != Value::None)
                all.Add(name.text, prize);
    return Text(all);
}

ScriptResult Accounts::ClaimReward(const std::string& account, const std::string& name, engine::Date now) {
    const Board* const board = Find(name);
    if (!board) return ScriptAnswer(wrongBoard);
    if (WaitingPrize(account, name, now).kind == Value::None) return ScriptAnswer(nothingToCollect);
    Do("UPDATE scores SET claimed = 1 WHERE board = ? AND account = ? AND period < ?",
       {name, account, std::to_string(Period(*board, now))});
    return ScriptAnswer(success);
}

}
