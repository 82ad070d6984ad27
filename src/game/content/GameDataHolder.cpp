/*
 * Loads the game's tables into one global holder and looks things up in it. Init or InitC walks
 * the list of tables; LoadData reads each one, reports gaps in needed columns and passes it to the
 * loader named beside it. Loaders differ in how they key rows: by id, by a gapless count, by
 * position or by group. Derived values such as XP sums are worked out once, during loading. The
 * lookups return pointers into the holder, or null when there is no match, and initialized is set
 * after the last table.
 */
#include "game/content/GameDataHolder.h"

#include "engine/core/Log.h"
#include "game/content/AchievementData.h"
#include "game/content/AddonContentData.h"
#include "game/content/BonusGiftAdRewards.h"
#include "game/content/BossMission.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/CountedRows.h"
#include "game/content/DailyHunting.h"
#include "game/content/DailyMissionData.h"
#include "game/content/DailyQuestMod.h"
#include "game/content/DailyRewardData.h"
#include "game/content/Enemy.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/ExterminationMission.h"
#include "game/content/Gun.h"
#include "game/content/IAPData.h"
#include "game/content/LevelUpPrize.h"
#include "game/content/LevelUpReward.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PatternContent.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/content/PerkSlotsContentData.h"
#include "game/content/PositionRewards.h"
#include "game/content/PvPLeagueAI.h"
#include "game/content/PvpAIData.h"
#include "game/content/RankRangeData.h"
#include "game/content/SensitivityData.h"
#include "game/content/ShopItemData.h"
#include "game/content/SpecialOffer.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/content/WeaponPart.h"
#include "game/foundation/Constants.h"

#include <map>

template game::GameDataHolder& engine::global<game::GameDataHolder>();

namespace game {

namespace {

using Content = GameDataHolder;

// These are named arrays because a string literal cannot be a template argument, and ById takes
// its column name as one.
constexpr char idColumn[] = "id", questColumn[] = "ID", botColumn[] = "ai_id", leagueColumn[] = "league_id";

template<class Key, class T>
void Add(const TSVRow& row, Dictionary<Key, T>& rows, const Key& key, T item, std::string_view column = idColumn) {
    // The first row with a key is kept; a later one is only reported.
    if (rows.Has(key)) row.Report(column, "stands here a second time");
    else rows[key] = std::move(item);
}

template<class T> T Read(const TSVRow& row) {
    T item;
    item.LoadData(row);
    return item;
}

// Each item keeps a pointer to its row for later reports, so the result must not outlive the
// table. Empty rows are left out here, which spares the loaders that use this the check.
template<class T> Rows<T> ReadAll(const TSVData& table) {
    Rows<T> rows;
    for (const TSVRow& row : table)
        if (!row.IsEmpty()) rows.emplace_back(&row, Read<T>(row));
    return rows;
}

// For ids that may have gaps. The item type is deduced from the dictionary, so a line in the list
// of tables names only the member, the key and, if it is not "id", the column.
template<auto rows, auto key, const char* column = idColumn> void ById(Content& content, const TSVData& table) {
    content.*rows = {};
    using Item = std::remove_cvref_t<decltype((content.*rows).begin()->value)>;
    for (const auto& [row, item] : ReadAll<Item>(table)) Add(*row, content.*rows, item.*key, item, column);
}

// Rows whose numbers run from the first one without gaps.
template<class T, class Key>
void ReadCounted(Dictionary<int, T>& rows, const TSVData& table, Key key, std::string_view column, int first = 1) {
    auto read = ReadAll<T>(table);
    std::vector<RowNumber> numbers;
    // The pointers lead into the items in read, so that vector must not grow or move before
    // CheckCount has corrected the numbers.
    for (auto& [row, item] : read) numbers.push_back({row, &(item.*key)});
    CheckCount(numbers, column, first);
    rows = {};
    // The items are filed only now, under corrected numbers. Filed earlier, two rows with the same
    // number would overwrite one another.
    for (auto& [row, item] : read) rows[item.*key] = std::move(item);
}

// For ids that must run without gaps from first. A wrong id is renumbered and the row kept,
// whereas ById drops a duplicate.
template<auto rows, auto key, int first = 1> void ByCount(Content& content, const TSVData& table) {
    ReadCounted(content.*rows, table, key, "id", first);
}

template<auto rows> void ByPosition(Content& content, const TSVData& table) {
    content.*rows = {};
    // The key is the row's place in the table, from 0. An empty row still uses up its place: if
    // row 1 is empty, the keys are 0 and 2.
    for (int i = 0; i < table.Count(); ++i)
        if (!table[i].IsEmpty()) (content.*rows)[i].LoadData(table[i]);
}

template<UpgradableParts part> void Parts(Content& content, const TSVData& table) {
    auto& parts = content.weaponParts[int(part)];
    parts = {};
    for (const TSVRow& row : table) {
        if (row.IsEmpty()) continue;
        auto item = Read<WeaponPart>(row);
        // The kind of part comes from the table that is being read, so it is set after the row and
        // overrides whatever the row left there.
        item.partType = part;
        // Ids need to be unique only within one weapon type, as each type has its own dictionary.
        Add(row, parts[item.weaponType], item.id, item);
    }
}

void LoadGuns(Content& content, const TSVData& table) {
    Gun::LoadGuns(table, content.sniperRifles, content.shotguns, content.assaultRifles);
    // Players may own any of them: one that is missing gets a stand-in.
    Gun::Guns& rifles = content.sniperRifles;
    // The variable order lives outside the search below, so it only moves forward. If orders 0, 1
    // and 3 are taken, the first missing rifle gets 2; the next search passes 2 and 3 and gives 4.
    for (int id = 1, order = 0; id <= Constants::SNIPER_RIFLES_COUNT; ++id) {
        if (rifles.Has(id)) continue;
        global<Log>().Fault("Raw/guns: there is no rifle " + std::to_string(id));
        while (Content::GetGunByOrder(WeaponType::SniperRifle, order)) ++order;
        Gun standIn = rifles.IsEmpty() ? Gun() : rifles.begin()->value;
        standIn.gunID = id;
        standIn.gunOrder = order;
        rifles[id] = standIn;
    }
}

void LoadBlueprints(Content& content, const TSVData& table) {
    Gun::LoadBlueprints(table, content.sniperRifles, content.shotguns, content.assaultRifles);
}

void LoadEnemiesOnMap(Content& content, const TSVData& table) {
    content.enemiesOnMap = {};
    for (const TSVRow& row : table) {
        int map = -1;
        std::vector<int> enemies;
        row.Read({{"mapID", map}, {"enemies", enemies}});
        // The map id is the key here, so a second row for a map does not extend its list of
        // enemies but is reported.
        if (!row.IsEmpty()) Add(row, content.enemiesOnMap, map, enemies, "mapID");
    }
}

// Inactive bounties are left out before the check for duplicates, so an active one may share its
// key with an inactive one.
void LoadBounties(Content& content, const TSVData& table) {
    Dictionary<std::string, AchievementData> active;
    for (const auto& [row, bounty] : ReadAll<AchievementData>(table))
        if (bounty.isActive) Add(*row, active, bounty.key, bounty);
    // A multimap sorts by order yet keeps bounties whose orders are equal; a plain map would lose
    // all but one of them.
    std::multimap<int, AchievementData> byOrder;
    for (const auto& [key, bounty] : active) byOrder.emplace(bounty.order, bounty);
    content.achievements = {};
    for (const auto& [order, bounty] : byOrder) content.achievements[bounty.key] = bounty;
}

void LoadLevelUpPrize(Content& content, const TSVData& table) {
    ReadCounted(content.levelUpPrizes, table, &LevelUpPrize::id, "id_level");
    int sum = 0;
    for (auto& [level, prize] : content.levelUpPrizes) {
        // The sum is stored before this level's own XP is added, so it covers the earlier levels
        // only. Needs of 100, 150 and 200 give sums of 0, 100 and 250.
        prize.sumXpNeeded = sum;
        sum += prize.xpNeeded;
    }
}

void LoadExterminationModeRewards(Content& content, const TSVData& table) {
    ReadCounted(content.exterminationModeRewards, table, &ExterminationLocalRewards::id, "id");
    int total = 0;
    for (auto& [id, level] : content.exterminationModeRewards) {
        // Totals have to rise by at least 1 from level to level. Totals of 10, 10 and 30 become
        // 10, 11 and 30, and the levels alone then need 10, 1 and 19.
        level.totalBadgeRequirement = std::max(level.totalBadgeRequirement, total + 1);  // or nobody would get past it
        // The exchange hands back the previous total for the subtraction and stores this one for
        // the next level.
        level.badgeRequirement = level.totalBadgeRequirement - std::exchange(total, level.totalBadgeRequirement);
    }
}

void LoadShopItemsSplited(Content& content, const TSVData& table) {
    auto rows = ReadAll<ShopItemData>(table);
    constexpr auto inNoTab = ShopItemTypes::SpecialOffer;
    // This corrects the orders inside rows, so it must run before the items are copied into
    // shopItems and shopGroups, or the two would keep the uncorrected numbers.
    CheckOrders(rows, &ShopItemData::type, &ShopItemData::order, "orderID", inNoTab);
    content.shopItems = {};
    content.shopGroups = {};
    for (const auto& [row, item] : rows) {
        Add(*row, content.shopItems, item.id, item);
        // Special offers can be found by id alone. They have no checked order, and GetShopItem and
        // GetShopItemCount find none of them.
        if (item.type != inNoTab) content.shopGroups[item.type][item.order] = item;
    }
}

void LoadPerkLevels(Content& content, const TSVData& table) {
    ReadCounted(content.characterPerkLevels, table, &PerkLevelsContentData::id, "level_id");
    int xp = 0;
    // Each level remembers the levelUpXP of the one before it, the first level 0: values of 50 and
    // 120 give 0 and 50.
    for (auto& [id, level] : content.characterPerkLevels) level.prevLevelXp = std::exchange(xp, level.levelUpXP);
}

void LoadBotNames(Content& content, const TSVData& table) {
    content.botNames.clear();
    for (const TSVRow& row : table)
        if (row.IsFieldCorrect("bot_name")) content.botNames.emplace_back(row.GetText("bot_name"));
}

// Equipment is filed by part and then by order, the pair that GetCharacterEquipment asks for. The
// orders of each part are checked first, from 0.
void LoadPvPEquipment(Content& content, const TSVData& table) {
    auto rows = ReadAll<CharacterEquipmentContent>(table);
    CheckOrders(rows, &CharacterEquipmentContent::partType, &CharacterEquipmentContent::order, "eq_order",
                CharacterEqPart::None);
    content.characterEquipment = {};
    for (const auto& [row, item] : rows)
        if (item.partType != CharacterEqPart::None) content.characterEquipment[item.partType][item.order] = item;
        else if (!row->IsFieldCorrect("equipment_type")) row->Report("equipment_type", "is missing");
}

// Ties a table's name to its loader. The loader is a plain function pointer, so functions,
// template instances and lambdas without captures all fit.
struct ContentTable {
    const char* name;
    void (*load)(Content& content, const TSVData& table);
    int descriptorRow = 1;  // the data follow it
};

// "guns" stands before "blueprints".
constexpr ContentTable tables[] = {
    {"enemiesonmap", LoadEnemiesOnMap},
    {"bounties", LoadBounties},
    {"dailyrewards", ByCount<&Content::dailyRewards, &DailyRewardData::id>},
    {"guns", LoadGuns},
    {"levelupprize", LoadLevelUpPrize},
    {"levelupads", ById<&Content::levelUpAds, &LevelUpReward::id>, 2},
    {"survivalmissions", ByCount<&Content::survivalMissions, &SurvivalMission::id>, 2},
    {"wantedmissions", ByCount<&Content::wantedMissions, &WantedMission::id>},
    {"dailymissions", ById<&Content::dailyMissions, &DailyMissionData::id, questColumn>, 0},
    {"normalmissions", ByCount<&Content::missions, &Mission::id>},
    {"bossmissions", ByCount<&Content::bosses, &BossMission::id>},
    {"exterminationmissions", ById<&Content::exterminationMissions, &ExterminationMission::id>},
    {"dailyhuntingmissions", ById<&Content::dailyHuntingMissions, &DailyHunting::id>},
    {"enemies", ById<&Content::enemies, &Enemy::id>},
    {"freebox", ByCount<&Content::freebox, &Freebox::id, 0>},
    {"lootbox", ByPosition<&Content::lootboxData>},
    {"iaps", [](Content& content, const TSVData& table) { IAPData::Load(table, content.iaps); }},
    {"shopitems", LoadShopItemsSplited},
    {"dailyquestsmodificators", ById<&Content::dailyQuestMod, &DailyQuestMod::id>},
    {"specialoffers", ById<&Content::specialOffers, &SpecialOffer::id>},
    {"sensitivities", ByPosition<&Content::sensitivities>},
    {"addons", ByPosition<&Content::weaponAddons>},
    {"blueprints", LoadBlueprints},
    {"scopepart", Parts<UpgradableParts::Scope>},
    {"ammopart", Parts<UpgradableParts::Ammo>},
    {"bodypart", Parts<UpgradableParts::Body>},
    {"grippart", Parts<UpgradableParts::Grip>},
    {"barrelpart", Parts<UpgradableParts::Barrel>},
    {"magazinepart", Parts<UpgradableParts::Magazine>},
    {"survivalprizes", ById<&Content::survivalRewards, &PositionRewards::id>},
    {"exterminationrankingrewards", ById<&Content::exterminationRewards, &PositionRewards::id>},
    {"exterminationmoderewards", LoadExterminationModeRewards},
    {"bonusgiftad", ById<&Content::bonusGiftAdRewards, &BonusGiftAdRewards::id>},
    {"pvpperks", ByCount<&Content::permanentPerks, &PermanentPerkContentData::id>},
    {"temporarypvpperks", ByCount<&Content::temporaryPerks, &TemporaryPerkContentData::id>},
    {"pvpperkslots", ByCount<&Content::characterPerkSlots, &PerkSlotsContentData::id>},
    {"pvpperklevels", LoadPerkLevels},
    {"pvpai", ById<&Content::aiData, &PvpAIData::id, botColumn>},
    {"leagueai", ById<&Content::leagueAI, &PvPLeagueAI::id, leagueColumn>},
    {"pvprank", ByPosition<&Content::rankData>},
    {"pvpbotnames", LoadBotNames},
    {"pvpequipment", LoadPvPEquipment},
    {"pvpequipmentupgrades",
     [](Content& content, const TSVData& table) { EquipmentUpgradeContent::Load(table, content.equipmentUpgrades); }},
    {"pvpcamouflage", ByCount<&Content::camouflages, &PvPCamouflageContent::id>},
    {"pvpdecals", ByCount<&Content::decals, &PvPDecalContent::id>},
};

// Numbers of texts and amounts that the player reads: in any table that has such a column, each row fills it.
constexpr std::string_view neededColumns[] = {"descr_no",     "descr_preview_no", "descr_loading_no", "description_no",
                                              "Name_Text_ID", "quantity",         "QUANTITY"};

void LoadData(const ContentTable& table) {
    const std::string name = "Raw/" + std::string(table.name);
    // The data begin right after the descriptor row: with the usual 1 they start at row 2, with 0
    // at row 1.
    const auto data = TSVData::GetDataFromTSVFile(name, table.descriptorRow, table.descriptorRow + 1);
    if (!data || data->Count() == 0) global<Log>().Fault("the table '" + name + "' is " + (data ? "empty" : "missing"));
    if (!data) return;
    for (const TSVRow& row : *data)
        for (const std::string_view column : neededColumns)
            if (!row.IsEmpty() && row.HasColumn(column) && !row.IsFieldCorrect(column))
                row.Report(column, "is missing");
    table.load(global<Content>(), *data);
}

// Looks up in two steps with Find and not with [], which would need a content that is not const.
// An unknown group and an unknown key both give null.
template<class Key, class T> const T* FindIn(const Dictionary<Key, Dictionary<int, T>>& groups, Key group, int key) {
    const auto* rows = groups.Find(group);
    return rows ? rows->Find(key) : nullptr;
}

template<class Key, class T> int CountIn(const Dictionary<Key, Dictionary<int, T>>& groups, Key group) {
    const auto* rows = groups.Find(group);
    return rows ? rows->Count() : 0;
}

}

// Defined here and not in the header, because the includes above make the content types complete,
// as creating and destroying their containers requires.
GameDataHolder::GameDataHolder() = default;
GameDataHolder::~GameDataHolder() = default;

// Does the work of Init spread over frames, so a change to the steps of one belongs in the other
// too. Between frames the content is partly filled, and readers should wait for initialized.
Sequence GameDataHolder::InitC() {
    constexpr int tablesPerFrame = 20;  // some 5 ms on a phone
    auto& content = global<GameDataHolder>();
    content.useDownloadedData = ModificatorsManager::TryLoadLocalConfig();
    int count = 0;
    for (const ContentTable& table : tables) {
        LoadData(table);
        // The 45 tables give two pauses, after the 20th and the 40th. Since "guns" and
        // "blueprints" lie on either side of the first, a frame passes with guns whose blueprints
        // are not loaded yet.
        if (++count % tablesPerFrame == 0) co_await NextFrame();
    }
    content.initialized = true;
}

// Loads everything in one call, without giving way to a frame. The local config is tried before
// the first table is read, as in InitC.
void GameDataHolder::Init() {
    auto& content = global<GameDataHolder>();
    content.useDownloadedData = ModificatorsManager::TryLoadLocalConfig();
    for (const ContentTable& table : tables) LoadData(table);
    content.initialized = true;
}

// Null for any other type; GetGun, GetGunByOrder and GetWeaponCount turn that into null or 0.
const Dictionary<int, Gun>* GameDataHolder::Guns(WeaponType type) const {
    switch (type) {
    case WeaponType::SniperRifle: return &sniperRifles;
    case WeaponType::Shotgun: return &shotguns;
    case WeaponType::AssaultRifle: return &assaultRifles;
    default: return nullptr;
    }
}

const Gun* GameDataHolder::GetGun(WeaponType type, int id) {
    const auto* guns = global<GameDataHolder>().Guns(type);
    return guns ? guns->Find(id) : nullptr;
}

// Orders are not keys, so this walks through the guns of the type and returns the first match.
// LoadGuns calls it while loading, so it must not depend on initialized.
const Gun* GameDataHolder::GetGunByOrder(WeaponType type, int orderID) {
    if (const auto* guns = global<GameDataHolder>().Guns(type))
        for (const auto& [id, gun] : *guns)
            if (gun.gunOrder == orderID) return &gun;
    return nullptr;
}

const WeaponPart* GameDataHolder::GetCurrentPart(WeaponType type, int gunID, UpgradableParts part, int level) {
    // Three keys narrow this down: the kind of part picks the array element, the weapon type the
    // group, and gun and level together form the part's id.
    return FindIn(global<GameDataHolder>().weaponParts[int(part)], type, GetPartID(gunID, level));
}

const ShopItemData* GameDataHolder::GetShopItem(ShopItemTypes type, int order) {
    return FindIn(global<GameDataHolder>().shopGroups, type, order);
}

const CharacterEquipmentContent* GameDataHolder::GetCharacterEquipment(CharacterEqPart partType, int order) {
    return FindIn(global<GameDataHolder>().characterEquipment, partType, order);
}

int GameDataHolder::GetWeaponCount(WeaponType type) {
    const auto* guns = global<GameDataHolder>().Guns(type);
    return guns ? guns->Count() : 0;
}

int GameDataHolder::GetShopItemCount(ShopItemTypes type) { return CountIn(global<GameDataHolder>().shopGroups, type); }

}
