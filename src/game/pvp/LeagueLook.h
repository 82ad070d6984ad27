// How leagues, ranks and hunters' countries look wherever they are shown.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/backend/RankData.h"
#include "game/content/RewardedItem.h"

namespace game {

using namespace engine;

std::string NameLeague(const std::string& sent);  // in the player's language; one that is new, as the service has it
std::string NameLeague(int leagueNo);             // from 1; empty when it isn't known
void ShowLeagueSign(Image& sign, int leagueNo);   // from 1
void ShowRank(Image& badge, const RankData& rank);
void ShowFlag(Image& flag, const std::string& region);  // none where it isn't drawn
std::string RandomCountry();                            // of a bot: any of the world's
std::string WriteTrophies(int score);
std::string WriteRewards(const std::vector<RewardedItem>& rewards, const std::string& between);
std::string WriteEvents(const Dictionary<std::string, int>& points, const std::string& between);  // what brings them

}
