#include "game/pvp/FighterLook.h"

#include "engine/core/NamedValues.h"
#include "game/foundation/GlobalHelper.h"
#include "game/pvp/PlayerState.h"
#include "game/pvp/PvPMultiplayerClient.h"

namespace game {

void ShowFighter(GenericListItem& row, const PlayerState& player) {
    row.SetImage(0, Resource<Sprite>("ranks/" + std::to_string(player.pvpRank)));
    std::string country = player.regionCode;
    std::ranges::transform(country, country.begin(), [](char letter) { return char(std::tolower(letter)); });
    const Resource<Sprite> flag("flags/" + country);
    row.images.at(1)->Owner().SetActive(bool(flag));
    if (flag) row.SetImage(1, flag);
}

void ShowPlace(GenericListItem& row, const PlayerState& player, int place) {
    ShowFighter(row, player);
    const auto client = PvPMultiplayerClient::Instance();
    const bool isOwn = client->GetLocalPlayer().get() == &player;
    const bool wins = place <= int(client->GetPlayers().Count()) / 2;
    row.SetLabel(0, place);
    row.SetLabel(1, player.name);
    row.SetLabel(2, GetRatingText(player));
    row.SetLabelColor(0, NamedColour(wins ? "prize" : "text"));
    row.Owner().FindChild("Edge")->SetActive(isOwn);
    row.Owner().Get<Image>()->SetColour(NamedColour(isOwn ? "chosenRow" : place % 2 ? "oddRow" : "rowLine"));
}

std::string GetRatingText(const PlayerState& player) {
    return GlobalHelper::ToStringCurrency(player.characterStats.eqRating);
}

}
