#include "game/pvp/FighterLook.h"

#include "engine/core/NamedValues.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/PlayerState.h"
#include "game/pvp/Roster.h"

namespace game {

Colour GetFighterColour(int multiId) {
    constexpr int colours = 4;
    int before = 0;
    for (const auto& [id, player] : global<Roster>().players) before += id < multiId;
    return NamedColour("fighter" + std::to_string(before % colours + 1));
}

void ShowFighter(GenericListItem& row, const PlayerState& player) {
    ShowRank(*row.images.at(0), {.rankPosition = player.pvpRank});
    ShowFlag(*row.images.at(1), player.regionCode);
    row.images.at(2)->SetColour(GetFighterColour(player.actorId));
}

std::vector<RankedPlayer> ShowRanking(GenericItemList& table, bool sharesPlaces) {
    const Roster& roster = global<Roster>();
    std::vector<RankedPlayer> ranking = roster.GetRanking();
    table.RefreshList(int(ranking.size()));
    for (int i = 0; i < table.Count(); ++i) {
        const auto& [player, sharedPlace, isWinner] = ranking[std::size_t(i)];
        const int place = sharesPlaces ? sharedPlace : i + 1;
        const bool wins = sharesPlaces ? isWinner : place <= table.Count() / 2;
        GenericListItem& row = table.Item(i);
        const bool isOwn = roster.GetLocalPlayer() == player;
        ShowFighter(row, *player);
        row.SetLabel(0, place);
        row.SetLabel(1, player->name);
        row.SetLabel(2, GetRatingText(*player));
        row.SetLabelColor(0, NamedColour(wins ? "prize" : "text"));
        row.Owner().FindChild("Wins")->SetActive(wins);
        row.Owner().FindChild("Edge")->SetActive(isOwn);
        row.Owner().Get<Image>()->SetColour(NamedColour(isOwn ? "chosenRow" : i % 2 ? "rowLine" : "oddRow"));
    }
    return ranking;
}

std::string GetRatingText(const PlayerState& player) { return ToStringCurrency(player.characterStats.eqRating); }

std::string GetAccuracyText(const PlayerState& player) {
    return StringManager::WriteNumber(player.Accuracy(), 1) + "%";
}

}
