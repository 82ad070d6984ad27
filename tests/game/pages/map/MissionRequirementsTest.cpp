#include "game/modes/MissionRequirements.h"

#include "../../content/ShippedContent.h"
#include "game/armory/WeaponStats.h"
#include "game/content/BossMission.h"
#include "game/content/ExterminationMission.h"
#include "game/content/Gun.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace tests {

using Status = MissionRequirements::RequirementsStatus;

// On the third map, whose rifles are 7, 8 and, the best one, 15. Number 9 is the best one of the map before.
class MissionRequirementsTest : public ShippedContent {
protected:
    MissionRequirementsTest() { PlayerPrefsController::ResetPrefs(); }

    static const BasicMission& Story(int number) { return *global<GameDataHolder>().missions.Find(60 + number); }
    static OwnedGunData& Own(int gun, bool isBuilt) {
        PlayerData::BuyWeapon(WeaponType::SniperRifle, gun);
        OwnedGunData& rifle = *PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, gun);
        if (isBuilt) rifle.MaxGun();
        return rifle;
    }
};

TEST_F(MissionRequirementsTest, WhatHelpsARifleThatWillNotDo) {
    struct Rifle {
        int gun;
        bool isBuilt;
    };
    const struct {
        std::vector<Rifle> owned;  // the first one is in his hands
        int hunt;
        bool isRequired;
        Status status;
        int better;  // to take in hand, or the first one to buy
    } cases[] = {{{{7, false}}, 5, true, Status::Fullfilled, 0},
                 {{{7, false}}, 10, true, Status::NeedUpgrade, 0},
                 {{{7, false}}, 9, false, Status::NeedUpgrade, 0},
                 {{{7, false}, {9, true}}, 10, true, Status::EquipGun, 9},
                 {{{7, true}, {8, false}}, 20, true, Status::EquipGun, 8},
                 {{{5, true}}, 5, true, Status::BuyGun, 7},
                 {{{7, true}}, 20, true, Status::BuyGun, 8},
                 {{{9, true}}, 20, true, Status::BuyGun, 8}};
    for (const auto& [owned, hunt, isRequired, status, better] : cases) {
        PlayerPrefsController::ResetPrefs();
        for (const auto& [gun, isBuilt] : owned) Own(gun, isBuilt);
        const WeaponStats inHand = WeaponStats::GetOwnedWeaponStats(
            *PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, owned.front().gun));
        const auto answer = isRequired ? MissionRequirements::CheckWeaponRequiredCondition(Story(hunt), &inHand)
                                       : MissionRequirements::CheckWeaponRecommendedCondition(Story(hunt), &inHand);
        const std::string where = "rifle " + std::to_string(inHand.gunID) + ", hunt " + std::to_string(hunt);
        EXPECT_EQ(int(answer.status), int(status)) << where;
        if (status == Status::EquipGun) EXPECT_EQ(answer.gunID, better) << where;
        if (status == Status::BuyGun)
            EXPECT_EQ(MissionRequirements::FindWeaponWithRequirements(Story(hunt)), better) << where;
    }
}

// Else a press on Hunt would do nothing.
TEST_F(MissionRequirementsTest, SomethingHelpsForEachHuntWhateverThePlayerOwns) {
    const auto check = [](const BasicMission& hunt, const std::string& name) {
        for (int last = 0; last < 15; ++last) {
            PlayerPrefsController::ResetPrefs();
            for (int order = 0; order <= last; ++order)
                Own(GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, order)->gunID, false);
            for (const OwnedGunData* rifle : PlayerData::Prefs().OwnedRifles()) {
                const WeaponStats inHand = WeaponStats::GetOwnedWeaponStats(*rifle);
                for (const auto check : {&MissionRequirements::CheckWeaponRequiredCondition,
                                         &MissionRequirements::CheckWeaponRecommendedCondition})
                    if (check(hunt, &inHand).status == Status::BuyGun)
                        EXPECT_TRUE(MissionRequirements::FindWeaponWithRequirements(hunt))
                            << name << hunt.id << " with rifle " << rifle->gunID;
            }
        }
    };
    const GameDataHolder& content = global<GameDataHolder>();
    for (const auto& [id, hunt] : content.missions) check(hunt, "story hunt ");
    for (const auto& [id, hunt] : content.bosses) check(hunt, "boss ");
    for (const auto& [id, hunt] : content.wantedMissions) check(hunt, "wanted ");
    for (const auto& [id, hunt] : content.survivalMissions) check(hunt, "survival ");
    for (const auto& [id, hunt] : content.exterminationMissions) check(hunt, "extermination ");
}

}
