/*
 * Turns the league's raw data, such as numbers, region codes, rewards and event points, into
 * sprites and texts. Values out of range fall back to something that can be shown: a lowest
 * picture, an empty text or a hidden flag. The functions keep no state of their own; names and
 * pictures are looked up at each call.
 */
#include "game/pvp/LeagueLook.h"

#include "engine/core/Assets.h"
#include "engine/core/Random.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/pvp/PvPGameController.h"

#include <cctype>

namespace game {

namespace {

// No separators: a code starts at each even offset, which RandomCountry relies on.
constexpr std::string_view countries =  // two letters each
    "ADAEAFAGAIALAMAOAQARASATAUAWAXAZBABBBDBEBFBGBHBIBJBLBMBNBOBQBRBSBTBVBWBYBZCACCCDCFCGCHCICKCLCMCNCOCRCUCV"
    "CWCXCYCZDEDJDKDMDODZECEEEGEHERESETFIFJFKFMFOFRGAGBGDGEGFGGGHGIGLGMGNGPGQGRGSGTGUGWGYHKHMHNHRHTHUIDIEILIM"
    "INIOIQIRISITJEJMJOJPKEKGKHKIKMKNKPKRKWKYKZLALBLCLILKLRLSLTLULVLYMAMCMDMEMFMGMHMKMLMMMNMOMPMQMRMSMTMUMVMW"
    "MXMYMZNANCNENFNGNINLNONPNRNUNZOMPAPEPFPGPHPKPLPMPNPRPSPTPWPYQARERORSRURWSASBSCSDSESGSHSISJSKSLSMSNSOSRSS"
    "STSVSXSYSZTCTDTFTGTHTJTKTLTMTNTOTRTTTVTWTZUAUGUMUSUYUZVAVCVEVGVIVNVUWFWSYEYTZAZMZW";

}

std::string NameLeague(const std::string& sent) {
    const std::string id = "league_" + sent;
    return StringManager::Has(id) ? StringManager::Get(id) : sent;
}

std::string NameLeague(int leagueNo) {
    const auto& data = global<PvPLeague>().leagueData;
    // Numbers count from 1 and the list from 0. With five leagues 1 to 5 are known; 0, 6 or data
    // that hasn't come give an empty name.
    const bool isKnown = data && leagueNo >= 1 && leagueNo <= int(data->leagues.size());
    return isKnown ? NameLeague(data->leagues[std::size_t(leagueNo - 1)].name) : "";
}

void ShowLeagueSign(Image& sign, int leagueNo) {
    sign.SetSprite(Resource<Sprite>("leagues/" + std::to_string(std::max(leagueNo, 1))));
}

void ShowRank(Image& badge, const RankData& rank) {
    badge.SetSprite(Resource<Sprite>("ranks/" + std::to_string(std::max(rank.rankPosition, 0))));
}

void ShowFlag(Image& flag, const std::string& region) {
    std::string name;
    // The cast matters: tolower is undefined for a negative char, which a byte outside ASCII can
    // be.
    for (const char letter : region) name += char(std::tolower(static_cast<unsigned char>(letter)));
    // The file is looked for first, so that a sprite is requested only for a flag that exists.
    const bool isDrawn = name.size() == 2 && !global<Assets>().Find("sprites/flags/" + name + ".png").empty();
    // Set both ways, so an image used again for another fighter gets its flag back.
    flag.Owner().SetActive(isDrawn);
    if (isDrawn) flag.SetSprite(Resource<Sprite>("flags/" + name));
}

std::string RandomCountry() {
    // Draws the number of a pair and doubles it, so the cut never falls inside a code: 3 gives
    // offset 6, "AG".
    return std::string(countries.substr(std::size_t(RandomWhole(0, int(countries.size()) / 2)) * 2, 2));
}

std::string WriteTrophies(int score) { return WithIcon(ToStringCurrency(score), Constants::PVP_THROPHIES); }

std::string WriteRewards(const std::vector<RewardedItem>& rewards, const std::string& between) {
    std::string text;
    for (const RewardedItem& reward : rewards) text += (text.empty() ? "" : between) + reward.GetText();
    return text;
}

std::string WriteEvents(const Dictionary<std::string, int>& points, const std::string& between) {
    std::string text;
    // Goes through the enum and not the dictionary, so the order of the texts is the same whatever
    // order the points came in.
    for (const EnumName& event : EnumNames(PvPLeague::PvPEventPoints())) {
        const int* const amount = points.Find(std::string(event.name));
        // Events that are missing or brought nothing leave no text and no separator.
        if (!amount || *amount == 0) continue;
        const auto type = PvPLeague::PvPEventPoints(event.number);
        text += (text.empty() ? "" : between) + PvPGameController::GetHitText(type, *amount).text;
    }
    return text;
}

}
