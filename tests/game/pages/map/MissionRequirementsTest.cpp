/*
 * Checks the advice a player gets when a rifle is too weak for a hunt, against the shipped
 * content. The first test goes through chosen pairs of rifles and hunts and compares the status
 * and the rifle named. The second follows the advice as a player would, over five tables of hunts,
 * to show that it ends at the hunt and doesn't go round in circles. Changed numbers in the shipped
 * tables can therefore fail these tests without any change to the code.
 */
#include "game/modes/MissionRequirements.h"

#include "../../content/ShippedContent.h"
#include "game/content/BossMission.h"
#include "game/content/ExterminationMission.h"
#include "game/content/Gun.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/foundation/Constants.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"

namespace tests {

using Status = MissionRequirements::RequirementsStatus;

// On the third map, whose rifles are 7, 8 and, the best one, 15. Number 9 is the best one of the map before.
class MissionRequirementsTest : public ShippedContent {
protected:
    MissionRequirementsTest() { PlayerPrefsController::ResetPrefs(); }

    // Story hunts of the third map have the ids from 61 on: Story(5) is 65 and Story(20) is 80.
    // The result of Find is used unchecked, so the number must exist in the table.
    static const BasicMission& Story(int number) { return *global<GameDataHolder>().missions.Find(60 + number); }
    // A rifle that isn't built stays as it was bought; a built one has its upgrades at the
    // maximum. The reference leads into the player's prefs and is of no use after the next
    // ResetPrefs().
    static OwnedGunData& Own(int gun, bool isBuilt) {
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, gun);
        OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, gun);
        if (isBuilt) rifle.MaxGun();
        return rifle;
    }
};

TEST_F(MissionRequirementsTest, WhatHelpsARifleThatWillNotDo) {
    struct Rifle {
        int gun;
        bool isBuilt;
    };
    // Rifle 9, built, is good enough for hunt 10 and is to be taken in hand there, but for hunt 20
    // it leads to buying 8. With 7 built and 8 just bought, hunt 20 names 8 even though it still
    // lacks upgrades. Hunt 9 is asked through the recommended condition, the others through the
    // required one.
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
        // The stats come from the first rifle of the case, whatever the prefs hold as equipped.
        const WeaponStats inHand = WeaponStats::GetOwnedWeaponStats(
            *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, owned.front().gun));
        const auto answer = isRequired ? MissionRequirements::CheckWeaponRequiredCondition(Story(hunt), &inHand)
                                       : MissionRequirements::CheckWeaponRecommendedCondition(Story(hunt), &inHand);
        const std::string where = "rifle " + std::to_string(inHand.gunID) + ", hunt " + std::to_string(hunt);
        EXPECT_EQ(int(answer.status), int(status)) << where;
        // A rifle is compared just for the two answers that name one. To take in hand, it comes
        // with the answer; to buy, it has to be asked for separately.
        if (status == Status::EquipGun) EXPECT_EQ(answer.gunID, better) << where;
        if (status == Status::BuyGun)
            EXPECT_EQ(MissionRequirements::FindWeaponWithRequirements(Story(hunt)), better) << where;
    }
}

// Who has all rifles up to one, the older ones built, and presses what the game names: a rifle to take in hand can't lead
// away from hunts that another one allows, and something is always named.
TEST_F(MissionRequirementsTest, WhoOwnsARifleThatWillDoIsLedToTheHunt) {
    // Returns whether the advice ends at the hunt. An answer to take another rifle changes the
    // rifle and asks again; any other answer ends the walk. Two rifles that keep naming each other
    // use up the four presses and count as a failure.
    const auto canHunt = [](const BasicMission& hunt, int gun) {
        for (int presses = 0; presses < 4; ++presses) {
            const WeaponStats inHand =
                WeaponStats::GetOwnedWeaponStats(*PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, gun));
            auto answer = MissionRequirements::CheckWeaponRequiredCondition(hunt, &inHand);
            const bool isEnough = answer.status == Status::Fullfilled;
            // The recommended condition replaces the answer but not isEnough: a mere
            // recommendation to upgrade still lets him hunt, while a recommendation to change the
            // rifle is followed.
            if (isEnough) answer = MissionRequirements::CheckWeaponRecommendedCondition(hunt, &inHand);
            // Being told to buy when no rifle can be named would be a dead end, so it fails even
            // where the required condition is met.
            if (answer.status == Status::BuyGun && !MissionRequirements::FindWeaponWithRequirements(hunt)) return false;
            if (answer.status != Status::EquipGun) return isEnough;
            gun = answer.gunID;
        }
        return false;
    };
    const GameDataHolder& content = global<GameDataHolder>();
    for (int last = 0; last < Constants::SNIPER_RIFLES_COUNT; ++last) {
        PlayerPrefsController::ResetPrefs();
        // With last at 2, the rifles of order 0 and 1 are built and the one of order 2 is as it
        // was bought.
        for (int order = 0; order <= last; ++order)
            Own(GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, order)->gunID, order < last);
        // Generic, because the five tables hold different types of missions. A hunt that no owned
        // rifle will do for is passed over; for the others, the walk is started with each owned
        // rifle in turn.
        const auto check = [&](const auto& hunts, const char* kind) {
            for (const auto& [id, hunt] : hunts)
                for (const OwnedGunData* rifle : PlayerData::Prefs().OwnedRifles())
                    if (MissionRequirements::FindOwnedWeaponsSoftConditionCurrentStats(hunt))
                        EXPECT_TRUE(canHunt(hunt, rifle->gunID)) << kind << id << " with rifle " << rifle->gunID;
        };
        check(content.missions, "story hunt ");
        check(content.bosses, "boss ");
        check(content.wantedMissions, "wanted ");
        check(content.survivalMissions, "survival ");
        check(content.exterminationMissions, "extermination ");
    }
}

}
