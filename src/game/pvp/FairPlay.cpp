/*
 * Holds what another machine tells of its player within the limits of the local content tables.
 * Names and regions are filtered; EffectsOf builds new stats from known rows and clamped amounts
 * instead of copying the told ones. WeakestHeadShot and StrongestHit work out bounds for damage,
 * and FairClock limits how often something may happen.
 */
#include "game/pvp/FairPlay.h"

#include "engine/text/Font.h"
#include "engine/text/Letters.h"
#include "engine/text/Paragraph.h"
#include "game/content/AddonContentData.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PatternContent.h"
#include "game/content/PvpAIData.h"
#include "game/player/OwnedPerk.h"

namespace game {

namespace {

// Gives 0 when no row has the type; an amount clamped to it is then 0 as well.
template<class Pattern> float BestBuff(const Dictionary<int, Pattern>& rows, typename Pattern::BuffType type) {
    int best = 0;
    for (const auto& [id, row] : rows)
        if (row.buffType == type) best = std::max(best, row.buffAmount);
    return float(best);
}

// Accents that stand above or below the letter before them, as many as there are.
bool PilesUp(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> blocks[] = {{0x300, 0x36F},   {0x483, 0x489},   {0x1AB0, 0x1AFF},
                                                        {0x1DC0, 0x1DFF}, {0x20D0, 0x20FF}, {0xFE20, 0xFE2F}};
    return std::ranges::any_of(blocks,
                               [&](const auto& block) { return letter >= block.first && letter <= block.second; });
}

bool HasFont(char32_t letter) {
    const Face* face = Resource<Font>("Text")->Get(false, false, "").Find(letter);
    return face && face->Has(letter);
}

// Adds up the best piece for every part, fully raised, then puts the best decal's percentage on
// top: a sum of 500 and a buff of 20 make 500 * 1.2 = 600.
float HighestRating() {
    const auto& content = std::as_const(global<GameDataHolder>());
    int sum = 0;
    for (const auto& [part, pieces] : content.characterEquipment) {
        int best = 0;
        for (const auto& [order, piece] : pieces) best = std::max(best, piece.GetMaxedRating());
        sum += best;
    }
    // A bot's row may rate higher than all the pieces together; the limit has to cover it too.
    for (const auto& [id, bot] : content.aiData) sum = std::max(sum, bot.equipmentRatingMax);
    return float(sum) * (1 + BestBuff(content.decals, PvPDecalContent::BuffType::GearRating) / 100);
}

}

std::string FairPlay::NameOf(const std::string& told) {
    constexpr std::size_t longest = 25;
    std::u32string letters = ToLetters(told);
    // Filtered before the cut, so letters that are dropped take up none of the 25 places. It works
    // on whole letters, since a cut through UTF-8 bytes could split one.
    std::erase_if(letters, [](char32_t letter) { return letter < U' ' || PilesUp(letter) || !HasFont(letter); });
    return WithoutMarkup(ToUtf8(letters.substr(0, longest)));
}

std::string FairPlay::RegionOf(const std::string& told) {
    std::string region = told;
    // Only A to Z are changed, whatever the locale: "US" becomes "us", while "USA" and "U1" end up
    // as an empty string.
    for (char& letter : region) letter = char(letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter);
    const bool isOne = region.size() == 2 && std::ranges::all_of(region, [](char c) { return c >= 'a' && c <= 'z'; });
    return isOne ? region : "";
}

// Perks count as this program knows them, whatever was told of their power.
CharacterStats FairPlay::EffectsOf(const CharacterStats& told) {
    const auto& content = std::as_const(global<GameDataHolder>());
    CharacterStats stats;
    const PerkStats& perks = told.perkStats;
    // A told perk serves only as a key, cat and id, for the row on this side; one without such a
    // row is left out.
    for (const Stats* perk : {&perks.instantReload, &perks.freezingShot, &perks.headshotHunter, &perks.multiShot,
                              &perks.damageReduction, &perks.bleeding, &perks.criticalShot})
        if (perk->available && perk->contentData)
            if (const auto* known = GetPerkContent(perk->contentData->cat, perk->contentData->id))
                stats.AddPerk(*known);
    stats.perkStats.pvpRespawnTime = std::clamp(perks.pvpRespawnTime, 0.0f, 100.0f);
    // std::clamp needs an upper end that is not below the lower, so the tables must yield a rating
    // of at least 1.
    stats.eqRating = std::clamp(told.eqRating, 1, int(HighestRating()));
    using enum PvPCamouflageContent::BuffType;
    const auto bound = [&](float amount, auto type) {
        return std::clamp(amount, 0.0f, BestBuff(content.camouflages, type));
    };
    stats.camouflageStats = {bound(told.camouflageStats.damageMult, DmgBoost),
                             bound(told.camouflageStats.firerateMult, FireRate)};
    const float soonest = BestBuff(content.decals, PvPDecalContent::BuffType::RespawnTime);
    stats.decalStats.respawnTime = std::clamp(told.decalStats.respawnTime, 0.0f, soonest);
    return stats;
}

float FairPlay::WeakestHeadShot() {
    return Gun::CalculatePvPDamage(0) * ModificatorsManager::GetFloat("pvp_crit_multiplier", 1.5f);
}

// The camouflage's share comes from the effects passed in, so the bound is only as tight as they
// are: pass what EffectsOf returned.
float FairPlay::StrongestHit(const CharacterStats& effects) {
    const auto& content = std::as_const(global<GameDataHolder>());
    float addon = 0, best = 0;  // no rifle takes two addons of a kind
    for (const auto& [id, row] : content.weaponAddons) addon = std::max(addon, row.dmgMod);
    // The addon is a percentage of the base damage, not of the maxed one: base 100, maxed 300 and
    // an addon of 20 give 300 + 100 * 20 / 100 = 320.
    for (const auto& [id, rifle] : content.sniperRifles)
        best = std::max(best, Gun::CalculatePvPDamage(float(rifle.maxedDamage) + rifle.damage * addon / 100));
    return best * effects.GetCamouflageDamageMod() * ModificatorsManager::GetFloat("pvp_crit_multiplier", 1.5f);
}

// Lets through one more than ahead at the same moment. With ahead 2 and seconds 1, three calls at
// 10 move readyAt to 11, 12 and 13; a fourth is refused, as 13 - 2 is past 10, until now reaches
// 11. A refusal changes nothing.
bool FairClock::Allows(double now) {
    if (readyAt - ahead * seconds > now) return false;
    // Counts from now after a pause, so a long silence does not save up further turns.
    readyAt = std::max(readyAt, now) + seconds;
    return true;
}

}
