/*
 * Fills list rows with the fighters of a match. ShowSeat, for a free or taken seat, and
 * ShowRanking, for the running or final table, both leave rank, flag and colour to ShowFighter.
 * The colour is worked out from the ids in the Roster, so a fighter looks the same in both while
 * the roster stays the same.
 */
#include "game/pvp/FighterLook.h"

#include "engine/core/NamedValues.h"
#include "game/content/StringManager.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/PlayerState.h"
#include "game/pvp/Roster.h"
#include "game/ui/RowLook.h"

namespace game {

namespace {

std::string GetAccuracyText(const PlayerState& player) {
    return StringManager::WriteNumber(player.Accuracy(), 1) + "%";
}

}

// Goes by how many ids are lower: among 3, 7 and 9, the last has two before him and gets
// "fighter3". The fifth fighter starts again at "fighter1". A change in the roster can shift the
// colours of those with higher ids.
Colour GetFighterColour(int multiId) {
    constexpr int colours = 4;
    int before = 0;
    for (const auto& [id, player] : global<Roster>().players) before += id < multiId;
    return NamedColour("fighter" + std::to_string(before % colours + 1));
}

// The row needs at least three images, in this order: rank, flag, colour.
void ShowFighter(GenericListItem& row, const PlayerState& player) {
    ShowRank(*row.images.at(0), {.rankPosition = player.pvpRank});
    ShowFlag(*row.images.at(1), player.regionCode);
    row.images.at(2)->SetColour(GetFighterColour(player.actorId));
}

// Null stands for a free seat. Both halves are switched on each call, so a seat can change either
// way.
void ShowSeat(GenericListItem& seat, const PlayerState* player) {
    seat.Owner().FindChild("Free")->SetActive(!player);
    seat.Owner().FindChild("Taken")->SetActive(player);
    if (!player) return;
    seat.SetLabel(0, player->name);
    ShowFighter(seat, *player);
    // Compares addresses, so the own seat is recognised only when the Roster's own object is
    // passed, not a copy.
    if (player != global<Roster>().GetLocalPlayer().get()) return;
    seat.Owner().FindChild("Taken/Ground")->Get<Image>()->SetColour(NamedColour("chosenRow"));
    seat.Owner().FindChild("Taken/Rim")->Get<Image>()->SetColour(NamedColour("accent"));
}

void ShowRanking(GenericItemList& table, bool isResult) {
    const Roster& roster = global<Roster>();
    const std::vector<RankedPlayer> ranking = roster.GetRanking();
    // Before the loop, which uses the table's row numbers to index the ranking.
    table.RefreshList(int(ranking.size()));
    for (int i = 0; i < table.Count(); ++i) {
        const auto& [player, sharedPlace, isWinner] = ranking[std::size_t(i)];
        const int place = isResult ? sharedPlace : i + 1;
        // While the match runs, the upper half counts as winning: 5 rows give 5 / 2 = 2, so places
        // 1 and 2.
        const bool wins = isResult ? isWinner : place <= table.Count() / 2;
        GenericListItem& row = table.Item(i);
        const bool isOwn = roster.GetLocalPlayer() == player;
        ShowFighter(row, *player);
        // The order is that of the row's labels: four in the running table, with the score last,
        // and seven in the result.
        std::vector texts = {std::to_string(place), player->name, std::to_string(player->characterStats.eqRating)};
        if (isResult) {
            texts.push_back(std::to_string(player->kills));
            texts.push_back(std::to_string(player->deaths));
            texts.push_back(GetAccuracyText(*player));
        }
        texts.push_back(std::to_string(player->score));
        const float ownSize = isResult ? 22 : 25;
        for (int n = 0; n < int(texts.size()); ++n) {
            row.SetLabel(n, {texts[std::size_t(n)], isOwn ? ownSize : 0});
            // The own row's colour goes before the prize colour, which only the place number of a
            // winner gets.
            row.SetLabelColor(n, NamedColour(isOwn ? "accentText" : n == 0 && wins ? "prize" : "text"));
        }
        row.Owner().FindChild("Wins")->SetActive(wins);
        row.Owner().FindChild("Edge")->SetActive(isOwn);
        row.Owner().Get<Image>()->SetColour(RowColour(i, isOwn));
    }
}

}
