#include "game/player/PlayerData.h"

#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Phase.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/Leaderboards.h"

template game::PlayerData& engine::global<game::PlayerData>();

namespace game {

namespace {

void AddTo(int& total, int amount) { total = GlobalHelper::Sum(total, amount); }

// An amount is spent whatever its sign.
int AsCost(int amount) { return amount < 0 ? amount : -amount; }

void SetCurrency(int id, int amount, const Event<>& changed, bool raiseChangeEvent) {
    PlayerData::SetItem(id, amount);
    if (raiseChangeEvent) changed.Raise();
}

bool IsWeapon(WeaponType type) {
    return type == WeaponType::SniperRifle || type == WeaponType::Shotgun || type == WeaponType::AssaultRifle;
}

}

PrefsContainer& PlayerData::Prefs() { return PlayerPrefsController::Prefs(); }

int PlayerData::GetItem(int id) { return Prefs().GetItem(id); }

void PlayerData::SetItem(int id, int value) { Prefs().SetItem(id, value); }

void PlayerData::AddItem(int rewardID, int amount) {
    switch (rewardID) {
    case Constants::DIAMOND_ID: return AddDiamonds(amount);
    case Constants::GOLD_ID: return AddGold(amount);
    case Constants::PVP_CURRENCY: return AddPvPCurrency(amount);
    case Constants::ENERGY_ID: return SetEnergy(GlobalHelper::Sum(GetEnergy(), amount));
    case Constants::EXTERMINATION_ENERGY_ID:
        return SetExterminationEnergy(GlobalHelper::Sum(GetExterminationEnergy(), amount));
    default: Prefs().AddItem(rewardID, amount);
    }
}

void PlayerData::AddRewardWithoutAnim(int rewardID, int amount) {
    switch (rewardID) {
    case Constants::DIAMOND_ID: return amount < 0 ? SpendDiamonds(amount, false) : AddDiamonds(amount, false);
    case Constants::GOLD_ID: return amount < 0 ? SpendGold(amount, false) : AddGold(amount, false);
    case Constants::PVP_CURRENCY: return amount < 0 ? SpendPvPCurrency(amount, false) : AddPvPCurrency(amount, false);
    case Constants::SURVIVAL_POINTS_ID: return;  // kept for each tier
    default: AddItem(rewardID, amount);
    }
}

void PlayerData::SpendItem(int id, int amount, bool raiseChangeEvent) {
    switch (id) {
    case Constants::DIAMOND_ID: return SpendDiamonds(amount, raiseChangeEvent);
    case Constants::GOLD_ID: return SpendGold(amount, raiseChangeEvent);
    case Constants::PVP_CURRENCY: return SpendPvPCurrency(amount, raiseChangeEvent);
    case Constants::SURVIVAL_POINTS_ID: return;
    default: SetItem(id, GlobalHelper::Sum(GetItem(id), -amount));
    }
}

int PlayerData::GetGold() { return GetItem(Constants::GOLD_ID); }
int PlayerData::GetDiamonds() { return GetItem(Constants::DIAMOND_ID); }
int PlayerData::GetPvPCurrency() { return GetItem(Constants::PVP_CURRENCY); }

void PlayerData::SetGold(int amount, bool raiseChangeEvent) {
    SetCurrency(Constants::GOLD_ID, amount, global<PlayerData>().softChanged, raiseChangeEvent);
}
void PlayerData::SetDiamonds(int amount, bool raiseChangeEvent) {
    SetCurrency(Constants::DIAMOND_ID, amount, global<PlayerData>().hardChanged, raiseChangeEvent);
}
void PlayerData::SetPvPCurrency(int amount, bool raiseChangeEvent) {
    SetCurrency(Constants::PVP_CURRENCY, amount, global<PlayerData>().pvpChanged, raiseChangeEvent);
}

void PlayerData::AddGold(int amount, bool raiseChangeEvent) {
    PrefsContainer& prefs = Prefs();
    AddTo(prefs.totalGoldGained, amount);
    AddTo(prefs.softSinceLastBoss, amount);
    AddTo(prefs.softSinceLastStory, amount);
    AddTo(prefs.softEarnedNoAds, amount);
    SetGold(GlobalHelper::Sum(GetGold(), amount), raiseChangeEvent);
    if (Phase::IsInMenu()) Leaderboards::SendLeaderboards();
}
void PlayerData::AddDiamonds(int amount, bool raiseChangeEvent) {
    AddTo(Prefs().hardEarnedNoAds, amount);
    SetDiamonds(GlobalHelper::Sum(GetDiamonds(), amount), raiseChangeEvent);
}
void PlayerData::AddPvPCurrency(int amount, bool raiseChangeEvent) {
    SetPvPCurrency(GlobalHelper::Sum(GetPvPCurrency(), amount), raiseChangeEvent);
}

void PlayerData::SpendGold(int amount, bool raiseChangeEvent) {
    AddTo(Prefs().softSpent, amount);
    SetGold(GlobalHelper::Sum(GetGold(), AsCost(amount)), raiseChangeEvent);
}
void PlayerData::SpendDiamonds(int amount, bool raiseChangeEvent) {
    AddTo(Prefs().hardSpent, amount);
    SetDiamonds(GlobalHelper::Sum(GetDiamonds(), AsCost(amount)), raiseChangeEvent);
}
void PlayerData::SpendPvPCurrency(int amount, bool raiseChangeEvent) {
    SetPvPCurrency(GlobalHelper::Sum(GetPvPCurrency(), AsCost(amount)), raiseChangeEvent);
}

int PlayerData::GetEnergy() { return GetItem(Constants::ENERGY_ID); }
int PlayerData::GetExterminationEnergy() { return GetItem(Constants::EXTERMINATION_ENERGY_ID); }

void PlayerData::SetEnergy(int energy) {
    SetItem(Constants::ENERGY_ID, std::clamp(energy, 0, Global::MaximumEnergy()));
    global<PlayerData>().onEnergyChanged.Raise();
}
void PlayerData::SetExterminationEnergy(int energy) {
    SetItem(Constants::EXTERMINATION_ENERGY_ID, std::clamp(energy, 0, Global::MaximumExterminationEnergy()));
    global<PlayerData>().onExterminationEnergyChanged.Raise();
}
void PlayerData::RefreshEnergy() {
    SetEnergy(Global::MaximumEnergy());
    PlayerPrefsController::ForceSavePrefs();
}

int PlayerData::BlueprintsOf(WeaponType type) {
    return Constants::SNIPER_RIFLE_BLUEPRINT + int(type) - int(WeaponType::SniperRifle);
}
int PlayerData::GetOwnedBlueprints(WeaponType type) { return IsWeapon(type) ? GetItem(BlueprintsOf(type)) : 0; }
void PlayerData::AddBlueprints(WeaponType type, int amount) {
    if (IsWeapon(type)) AddItem(BlueprintsOf(type), amount);
}
void PlayerData::UseBlueprints(WeaponType type, int amount) {
    if (IsWeapon(type)) AddItem(BlueprintsOf(type), AsCost(amount));
}

void PlayerData::SetSurvivalPoints(int tierIndex, int amount) {
    Prefs().survivalTierPoints.at(std::size_t(tierIndex)) = amount;
}
int PlayerData::GetSurvivalPoints(int tierIndex) {
    const auto& points = Prefs().survivalTierPoints;
    return tierIndex >= 0 && tierIndex < int(points.size()) ? points[std::size_t(tierIndex)] : 0;
}

}
