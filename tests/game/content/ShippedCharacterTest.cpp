/*
 * Checks the shipped tables for equipment, perks, camouflage, decals, arena bots and leagues
 * against the game's rules and one another. Each() loads the rows in order and passes every record
 * to a lambda, whose Rule() and Text() calls report faults that the base class turns into failures
 * at TearDown, so one run can tell many. Rules that span rows keep their state in variables
 * outside the lambda, which makes the order of rows matter.
 */
#include "ShippedContent.h"
#include "engine/core/Saved.h"
#include "game/backend/PlayFabLeagueLeaderboard.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/PatternContent.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/content/PerkSlotsContentData.h"
#include "game/content/PvPLeagueAI.h"
#include "game/content/PvpAIData.h"
#include "game/content/RankRangeData.h"
#include "game/content/SensitivityData.h"
#include "game/foundation/Constants.h"

namespace tests {

class ShippedCharacterTest : public ShippedContent {
protected:
    // Rows must be grouped by perk with rising levels. With 15 levels, position 17 must hold id
    // 18, perk 17 / 15 + 1 = 2 and level 17 % 15 + 1 = 3.
    static void CheckPerk(const PerkContentData& perk, const TSVRow& row, int position, int levels) {
        Rule(row, "id", perk.id == position + 1);
        Rule(row, "perk_id", int(perk.type) == position / levels + 1);
        Rule(row, "level_id", perk.levelId == position % levels + 1);
        Rule(row, "id", perk.passiveEffect > 0 || perk.procChance > 0, "does nothing");
        const std::string text = perk.GetDescriptionData().text;
        Rule(row, "perk_id", text.find("ARGH") == text.npos, "says " + text);
        Text(row, "perk_id", "perk_name_" + std::to_string(int(perk.type)));
    }
    // A template because camouflage and decals are separate types that share these fields. Ids run
    // from 1 without a gap, and only diamonds or the PvP currency are accepted as payment.
    template<class T> static void CheckPattern(const T& pattern, const TSVRow& row, int position) {
        Rule(row, "id", pattern.id == position + 1, "leaves a gap");
        Rule(row, "buff_type", int(pattern.buffType) > 0 && pattern.buffAmount > 0 && pattern.Duration > 0);
        Rule(row, "cost_id",
             (pattern.costId == Constants::DIAMOND_ID || pattern.costId == Constants::PVP_CURRENCY) &&
                 pattern.cost > 0);
    }
};

TEST_F(ShippedCharacterTest, Equipment) {
    // The next order expected for each part. A part seen for the first time starts at 0, so rows
    // of different parts may be mixed as long as each part counts 0, 1, 2 by itself.
    std::map<CharacterEqPart, int> next;
    int healthAtStart = 0;
    Each<CharacterEquipmentContent>("pvpequipment", [&](const CharacterEquipmentContent& item, const TSVRow& row, int) {
        Rule(row, "eq_order", item.order == next[item.partType]++, "leaves a gap in its part");
        // Works both ways: the first item of a part must be available on start, and no later one
        // may be.
        Rule(row, "cost1_amount", item.AvailableOnStart() == (item.order == 0), "is not free as the first one only");
        Rule(row, "cost2_amount", item.order == 0 || item.softPrice > 0 || item.hardPrice > 0, "and no other price");
        // Only level 1 is looked up here; the loop over the routes below covers the levels above
        // it.
        Rule(row, "equipment_upgrade_id", EquipmentUpgradeContent::Get(item.upgradeRouteId, 1), "is no route");
        Rule(row, "equipment_id", !item.modelName.empty());
        Text(row, "name_id", item.bodyNameId);
        if (item.order == 0) healthAtStart += item.eqRating;
    });
    EXPECT_EQ(next.size(), 7u);
    EXPECT_GT(healthAtStart, 0);

    for (const auto& [id, route] : global<GameDataHolder>().equipmentUpgrades)
        for (int level = 1; level <= EquipmentUpgradeContent::maxLevel; ++level) {
            const EquipmentUpgrade* upgrade = route.routes.Find(level);
            // Level 1 has a predecessor only if the route holds a level 0. Without one the rating
            // is compared with 0, so each level must still improve on something.
            const EquipmentUpgrade* before = route.routes.Find(level - 1);
            EXPECT_TRUE(upgrade && upgrade->price > 0 && upgrade->rating > (before ? before->rating : 0) &&
                        upgrade->UpgradeTime >= 0)
                << "route " << id << ", level " << level;
        }
}

TEST_F(ShippedCharacterTest, Perks) {
    // The count catches rows lost at the end of the table, which the checks by position can't
    // notice: 12 perks with 15 levels make 180.
    EXPECT_EQ(
        Each<PermanentPerkContentData>("pvpperks", [](auto& perk, auto& row, int i) { CheckPerk(perk, row, i, 15); }),
        12 * 15);
    EXPECT_EQ(Each<TemporaryPerkContentData>("temporarypvpperks",
                                             [](auto& perk, auto& row, int i) {
                                                 CheckPerk(perk, row, i, 5);
                                                 Rule(row, "temporary_perk_duration", perk.TemporaryDuration > 0);
                                             }),
              12 * 5);
    EXPECT_EQ(Each<PerkLevelsContentData>("pvpperklevels",
                                          [](auto& level, auto& row, int i) {
                                              Rule(row, "level_id", level.id == i + 1);
                                              // The last row, i = 14 for level 15, holds -1
                                              // because no further level follows; the others need
                                              // a positive amount.
                                              Rule(row, "required_xp",
                                                   i == 14 ? level.levelUpXP == -1 : level.levelUpXP > 0);
                                              Rule(row, "merge_xp", level.mergeXP > 0);
                                          }),
              15);
    int rating = 0;
    Each<PerkSlotsContentData>("pvpperkslots", [&](auto& slot, auto& row, int i) {
        Rule(row, "id", slot.id == i + 1, "leaves a gap");
        // std::exchange stores this slot's rating and returns the one before, so requirements may
        // stay equal from slot to slot but never fall.
        Rule(row, "er_required", slot.equipmentRatingRequired >= std::exchange(rating, slot.equipmentRatingRequired));
    });
}

TEST_F(ShippedCharacterTest, CamouflageAndDecals) {
    // Each() returns 0 for a table that is empty or can't be read, and the checks inside would
    // then pass without having run.
    EXPECT_GT(
        Each<PvPCamouflageContent>("pvpcamouflage", [](auto& item, auto& row, int i) { CheckPattern(item, row, i); }),
        0);
    EXPECT_GT(Each<PvPDecalContent>("pvpdecals", [](auto& item, auto& row, int i) { CheckPattern(item, row, i); }), 0);
}

TEST_F(ShippedCharacterTest, Arena) {
    const int bots = Each<PvpAIData>("pvpai", [](const PvpAIData& bot, const TSVRow& row, int i) {
        Rule(row, "ai_id", bot.id == i + 1, "leaves a gap");
        Rule(row, "weapon_id", GameDataHolder::GetGun(WeaponType::SniperRifle, bot.weaponId), "is no rifle");
        Rule(row, "upgrades_level", bot.upgradesLevel >= 0 && bot.upgradesLevel <= 6);
        Rule(row, "equipment_rating_min",
             bot.equipmentRatingMin > 0 && bot.equipmentRatingMin < bot.equipmentRatingMax);
        Rule(row, "shoot_delay",
             bot.shotDelay > 0 && bot.scanningRotationTime > 0 && bot.aimingTime > 0 && bot.fov > 0);
        // A bot can't be given more perks than its own list names.
        Rule(row, "perk_amount", bot.perkAmount >= 1 && bot.perkAmount <= int(bot.perksId.size()));
        // 15 is the number of levels that the permanent perks have in the test above.
        Rule(row, "pvp_perks_level",
             1 <= bot.minPerkLevel && bot.minPerkLevel <= bot.maxPerkLevel && bot.maxPerkLevel <= 15);
    });
    const int leagues = Each<PvPLeagueAI>("leagueai", [&](const PvPLeagueAI& league, const TSVRow& row, int i) {
        Rule(row, "league_id", league.id == i + 1, "leaves a gap");
        // The list may be shorter than the table of bots but not longer, which is why the bots are
        // counted first.
        Rule(row, "spawn_chance_league", !league.spawnChance.empty() && int(league.spawnChance.size()) <= bots,
             "names bots that do not exist");
    });
    EXPECT_EQ(leagues, Constants::PVP_LEAGUE_COUNT);
    LeagueLeaderboardData told;
    // Only the object under "told" is wanted, so it is turned back into JSON text and restored
    // into the game's own type.
    Restore(told, ToJson(*ParseJson(global<Assets>().Read("Leagues.txt").value()).Find("told")));
    EXPECT_EQ(told.leagues.size(), std::size_t(leagues));
    int next = 0;  // trophies
    std::vector<RewardedItem> below;
    // Both next and below carry on from one league into the following one. If a division ends at
    // 99, the one after it must start at 100, even when a new league begins there.
    for (const LeagueData& league : told.leagues)
        for (const DivisionData& division : league.divisions) {
            EXPECT_EQ(division.minScore, next) << league.name << " " << division.name << " leaves a gap";
            const std::vector<RewardedItem> prizes = league.GetRewards(division.name);
            EXPECT_FALSE(prizes.empty()) << league.name << " " << division.name;
            // Rewards are compared by their position. at() throws if a division has fewer of them
            // than the one below, so a climb can't lose a reward.
            for (std::size_t i = 0; i < below.size(); ++i)
                EXPECT_GE(prizes.at(i).amount, below[i].amount) << league.name << " " << division.name;
            below = prizes;
            next = division.maxScore + 1;
        }
    // The start of a rank is written in two places, the rank table and the leagues file, and they
    // have to agree.
    for (const auto& [step, rank] : global<GameDataHolder>().rankData)
        EXPECT_EQ(told.GetRank(step).minRankScore, rank.rankRangeMin);
    const auto& names = global<GameDataHolder>().botNames;
    // The set drops repeated names, so 100 different ones are needed.
    EXPECT_GE(std::set<std::string>(names.begin(), names.end()).size(), 100u) << "each match takes three away";
    EXPECT_GT(Each<SensitivityData>("sensitivities",
                                    [](auto& screen, auto& row, int) {
                                        Rule(row, "diagonal", screen.diagonal > 0);
                                        Rule(row, "MaxSensitivity", screen.minSensitivity < screen.maxSensitivity);
                                    }),
              0);
}

}
