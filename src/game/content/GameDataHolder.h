// All shipped content: one dictionary for each table, read at the start and not changed after that.
//
//     const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, 3);
//     const Mission* mission = global<GameDataHolder>().missions.Find(12);
//
// Include the header of the row that you use. A faulty cell is one line in the log; a missing table stays empty.
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Sequence.h"
#include "game/weapons/WeaponType.h"

namespace game {

using namespace engine;

class Gun;

struct GameDataHolder {
    GameDataHolder();
    ~GameDataHolder();

    bool initialized = false;        // all tables are read
    bool useDownloadedData = false;  // the tuning values in use are a newer copy

    Dictionary<int, Gun> sniperRifles, shotguns, assaultRifles;

    static Sequence InitC();  // over a few frames
    static void Init();       // in one go

    static const Gun* GetGun(WeaponType type, int id);              // none when there is no such
    static const Gun* GetGunByOrder(WeaponType type, int orderID);  // none when there is no such
    static int GetWeaponCount(WeaponType type);

private:
    const Dictionary<int, Gun>* Guns(WeaponType type) const;
};

}
