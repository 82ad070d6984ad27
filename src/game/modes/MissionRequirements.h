// Whether a rifle will do for a hunt, which one would, and the row of signs that shows it.
#pragma once

#include "game/Precompiled.h"

namespace game {

struct BasicMission;
struct BaseGunStats;
struct MissionRequirementsData;
struct WeaponStats;

class MissionRequirements : public Component {
public:
    enum class RequirementsStatus { NoWeapon, Fullfilled, LockTier, NeedUpgrade, BuyGun, EquipGun };
    struct Answer {
        RequirementsStatus status;
        int gunID = 0;  // that should be equipped
    };
    static Answer CheckWeaponRequiredCondition(const BasicMission& mission, const WeaponStats* weapon);
    static Answer CheckWeaponRecommendedCondition(const BasicMission& mission, const WeaponStats* weapon);

    // The last one in the order of rifles that will do; none when none does.
    using Needs = MissionRequirementsData;
    static std::optional<int> FindOwnedWeaponsRequired(const Needs& required, const Needs& recommended);
    static std::optional<int> FindOwnedWeaponsHardConditionMaxedStats(const Needs& required, const Needs& recommended);
    static std::optional<int> FindOwnedWeaponsSoftConditionCurrentStats(const BasicMission& mission);
    static std::optional<int> FindOwnedWeaponsSoftConditionMaxedStats(const BasicMission& mission);
    static std::optional<int> FindWeaponWithRequirements(const BasicMission& mission);  // the first to buy

    // Shows a sign for each requirement: how much is needed, and whether the rifle has it. True: all are met.
    bool RefreshMissionRequirements(const MissionRequirementsData& needs);  // by the rifle in hand
    bool RefreshMissionRequirements(const MissionRequirementsData& needs, const WeaponStats& gun);
    void Clear();  // hidden
    DESCRIBED(MissionRequirements)

private:
    void ShowNeed(const char* icon, const char* name, const std::string& text, bool isMet, const Needs& needs) const;

    Ref<Object> list;
    std::string item = "kit/Need";  // template of a sign
    bool onlyMissing = false;
};

}
