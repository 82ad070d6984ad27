/*
 * Works out what a hit on an organ does and pays. Init() builds one table for the level in play
 * from its mode and the tuning values, and keeps it in a global that all animals share. The
 * lookups for bonus and damage read that table, so Init() has to run before them and again when
 * the mode changes. An organ that isn't in the table does no damage and pays nothing.
 */
#include "game/enemies/HitBoxes.h"

#include "game/content/Mode.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"

namespace game {

namespace {

struct Organs {
    Dictionary<HitBoxType, HitBoxes::HitBox> hitboxes;
    float crystalBulletMod = 1;
};

constexpr HitBoxType allOrgans[] = {HitBoxType::BodyShot, HitBoxType::HeadShot, HitBoxType::BrainShot,
                                    HitBoxType::HeartShot, HitBoxType::LungShot};

// The tuning values of an organ, against all animals or against the zombie.
float DamageOf(const std::string& kind, HitBoxType type) {
    return ModificatorsManager::GetFloat("SM_" + kind + NameOf(type) + "DmgChange");
}
int BonusOf(const std::string& kind, HitBoxType type) {
    return ModificatorsManager::GetInt("SM_" + kind + NameOf(type) + "BonusGold");
}

HitBoxes::HitBox MakeBossOrgan(HitBoxType type, bool isDemanded) {
    if (isDemanded)
        return {.damageModifier = ModificatorsManager::GetFloat("SM_BossDesiredShotDmgChange"),
                .hitBonus = BonusOf("All", type)};
    // A tuned bonus of -1 stands for the organ's common one; any other number, 0 included,
    // replaces it.
    const int bonus = ModificatorsManager::GetInt("SM_BossOtherShotBonusGold");
    return {.damageModifier = ModificatorsManager::GetFloat("SM_BossOtherShotDmgChange"),
            .hitBonus = bonus == -1 ? BonusOf("All", type) : bonus};
}

HitBoxes::HitBox MakeOrgan(HitBoxType type, const Mode& mode, HitBoxType demanded) {
    if (mode.animals == Mode::Animals::Boss) return MakeBossOrgan(type, type == demanded);
    HitBoxes::HitBox organ{.damageModifier = DamageOf("All", type), .zombieDamageModifier = DamageOf("Zombie", type)};
    switch (mode.hitPay) {
    case Mode::HitPay::Gold:
        organ.hitBonus = BonusOf("All", type);
        organ.zombieHitBonus = BonusOf("Zombie", type);
        break;
    // Badges and points make no difference between a zombie and other animals; gold does.
    case Mode::HitPay::Badges: organ.hitBonus = organ.zombieHitBonus = Level::Extermination().BadgesFor(type); break;
    case Mode::HitPay::Points: organ.hitBonus = organ.zombieHitBonus = Level::Survival().PointsFor(type); break;
    case Mode::HitPay::Nothing: break;
    }
    return organ;
}

}

void HitBoxes::Init() {
    Organs& organs = global<Organs>();
    // Emptied first, so that a mode refused below leaves no organs of the previous level behind.
    organs.hitboxes = {};
    organs.crystalBulletMod = ModificatorsManager::GetFloat("CrystalBulletModDmg");
    if (Level::IsMatch()) {
        // A match knows just body and head, so hits on inner organs do no damage there.
        organs.hitboxes[HitBoxType::BodyShot] = {HitBoxType::BodyShot, 1, 1, 0, 0};
        organs.hitboxes[HitBoxType::HeadShot] = {HitBoxType::HeadShot,
                                                 ModificatorsManager::GetFloat("pvp_crit_multiplier"), 1, 1, 1};
        return;
    }
    const GameMissionData* mission = Level::Mission();
    const Mode& mode = Level::GetMode();
    if (mode.type == MissionModes::None)
        throw std::runtime_error("HitBoxes Init not implemented case " + NameOf(Level::MissionType()));
    const HitBoxType demanded = mission->killType;
    // Filled aside and moved in when complete: if an organ's values can't be made, the shared
    // table isn't left half full.
    Dictionary<HitBoxType, HitBox> made;
    for (const HitBoxType type : allOrgans) {
        made[type] = MakeOrgan(type, mode, demanded);
        made[type].type = type;
    }
    organs.hitboxes = std::move(made);
}

const HitBoxes::HitBox* HitBoxes::Get(HitBoxType hitType) {
    // The pointer leads into the shared table, so it must not be kept across a call of Init().
    return std::as_const(global<Organs>().hitboxes).Find(hitType);
}

int HitBoxes::GetBonusAmount(HitBoxType hitType, bool isZombie) {
    const HitBox* organ = Get(hitType);
    return organ ? organ->GetGoldBonus(isZombie) : 0;
}

float HitBoxes::CalculateDamage(const NavPointEnemyController& controller, HitBoxType selectedOrgan,
                                const Ref<Fighter>& source) {
    const HitBox* organ = Get(selectedOrgan);
    const Ref<Weapon> weapon = source && source->rifle ? source->rifle->CurrentGun : nullptr;
    // A shot without a shooter, rifle or current gun does no damage, just as an unknown organ.
    if (!organ || !weapon) return 0;
    const float bullet = global<GameStatusHolder>().crystalBulletActive ? global<Organs>().crystalBulletMod : 1;
    // The factors multiply: a gun of 50, an organ of 2 and an active crystal bullet of 1.5 take
    // 150.
    return bullet * weapon->GetDamage() * organ->GetModifier(controller.stats.IsZombie());
}

}
