#include "game/content/GameDataHolder.h"

#include "engine/core/Log.h"
#include "game/content/Gun.h"
#include "game/content/ModificatorsManager.h"

namespace game {

namespace {

struct ContentTable {
    const char* name;
    void (*load)(GameDataHolder& content, const TSVData& table);
    int descriptorRow = 1;  // the data follow it
};

// In the order in which they must be read: "guns" before "blueprints".
constexpr ContentTable tables[] = {
    {"guns", [](auto& c, auto& table) { Gun::LoadGuns(table, c.sniperRifles, c.shotguns, c.assaultRifles); }},
    {"blueprints",
     [](auto& c, auto& table) { Gun::LoadBlueprints(table, c.sniperRifles, c.shotguns, c.assaultRifles); }},
};

void LoadData(const ContentTable& table) {
    const auto data =
        TSVData::GetDataFromTSVFile("Raw/" + std::string(table.name), table.descriptorRow, table.descriptorRow + 1);
    if (data) table.load(global<GameDataHolder>(), *data);
    else global<Log>().Fault("there is no table '" + std::string(table.name) + "'");
}

}

GameDataHolder::GameDataHolder() = default;
GameDataHolder::~GameDataHolder() = default;

void GameDataHolder::Init() {
    auto& content = global<GameDataHolder>();
    content.useDownloadedData = ModificatorsManager::TryLoadLocalConfig();
    for (const ContentTable& table : tables) LoadData(table);
    content.initialized = true;
}

Sequence GameDataHolder::InitC() {
    Init();
    co_return;
}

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

const Gun* GameDataHolder::GetGunByOrder(WeaponType type, int orderID) {
    if (const auto* guns = global<GameDataHolder>().Guns(type))
        for (const auto& [id, gun] : *guns)
            if (gun.gunOrder == orderID) return &gun;
    return nullptr;
}

int GameDataHolder::GetWeaponCount(WeaponType type) {
    const auto* guns = global<GameDataHolder>().Guns(type);
    return guns ? guns->Count() : 0;
}

}
