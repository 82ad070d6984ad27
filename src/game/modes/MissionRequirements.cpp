/*
 * Grades a rifle against a mission's needs, picks another rifle when it falls short, and draws the
 * needs as a row of signs. Check turns one set of needs and one weapon into an answer, and calls
 * the public searches when the weapon fails. The searches over owned rifles share FindOwned and
 * differ only in the test they hand it, current or maxed stats, and in the needs they pass.
 * RefreshMissionRequirements does its own comparison, stat by stat, because each sign needs its
 * own verdict; ShowNeed then fills one copy of the template per sign.
 */
#include "game/modes/MissionRequirements.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/StringManager.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/WeaponStats.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

using Needs = MissionRequirementsData;
using Status = MissionRequirements::RequirementsStatus;
constexpr WeaponType rifles = WeaponType::SniperRifle;

// Call this only for an owned rifle: the result of GetOwnedWeaponData is dereferenced without a
// check.
bool IsMetNow(const Gun& gun, const Needs& needs) {
    return needs.TestWeaponTier(gun.gunTier) &&
           WeaponStats::GetOwnedWeaponStats(*PlayerWeapons::GetOwnedWeaponData(rifles, gun.gunID))
               .gunStats.CheckStats(needs);
}
// The same test with every upgrade counted in, so it needs no owned data.
bool IsMetMaxed(const Gun& gun, const Needs& needs) {
    return needs.TestWeaponTier(gun.gunTier) && gun.GetMaxedStats().CheckStats(needs);
}
bool IsOwned(const Gun& gun) {
    const OwnedGunData* owned = PlayerWeapons::GetOwnedWeaponData(rifles, gun.gunID);
    // A record alone is not enough; it must also say that the rifle is owned.
    return owned && owned->IsOwned();
}

std::optional<int> FindOwned(bool (*isMet)(const Gun&, const Needs&), std::initializer_list<const Needs*> all) {
    // Walks from the last rifle to the first, so the highest order that passes wins. The test
    // comes before the decrement: a count of 3 visits 2, 1 and 0, and a count of 0 visits nothing.
    for (int order = GameDataHolder::GetWeaponCount(rifles); order-- > 0;) {
        const Gun* gun = GameDataHolder::GetGunByOrder(rifles, order);
        // IsOwned has to stay ahead of isMet, since IsMetNow relies on owned data being there.
        if (gun && IsOwned(*gun) && std::ranges::all_of(all, [&](const Needs* needs) { return isMet(*gun, *needs); }))
            return gun->gunID;
    }
    return {};
}

// The order of the tests sets the priority of the advice: use the rifle as it is, equip one that
// will do now, upgrade this one, equip one that would do when maxed, and last buy. Moving a step
// changes what the player is told.
MissionRequirements::Answer Check(const BasicMission& mission, const Needs& needs, const WeaponStats* weapon) {
    if (!weapon) return {Status::NoWeapon};
    const bool isTierRight = needs.TestWeaponTier(weapon->gunTier);
    if (isTierRight && weapon->gunStats.CheckStats(needs)) return {Status::Fullfilled};
    const Needs &required = mission.missionRequired, &recommended = mission.missionRecommended;
    // The search asks for both the required and the recommended needs, whichever of the two is
    // being checked. A rifle that meets only the required ones is therefore not offered here.
    if (const auto owned = MissionRequirements::FindOwnedWeaponsRequired(required, recommended))
        return {Status::EquipGun, *owned};
    const Gun* gun = GameDataHolder::GetGun(weapon->type, weapon->gunID);
    // Upgrading is advised only when the tier already fits. A rifle of the wrong tier, or one that
    // GetGun does not find, falls through to the next search.
    if (isTierRight && gun && gun->GetMaxedStats().CheckStats(needs)) return {Status::NeedUpgrade};
    if (const auto owned = MissionRequirements::FindOwnedWeaponsHardConditionMaxedStats(required, recommended))
        return {Status::EquipGun, *owned};
    // What remains when nothing else fits; no search has been made here for a rifle to buy.
    // FindWeaponWithRequirements does that.
    return {Status::BuyGun};
}

}

MissionRequirements::Answer MissionRequirements::CheckWeaponRequiredCondition(const BasicMission& mission,
                                                                              const WeaponStats* weapon) {
    return Check(mission, mission.missionRequired, weapon);
}
MissionRequirements::Answer MissionRequirements::CheckWeaponRecommendedCondition(const BasicMission& mission,
                                                                                 const WeaponStats* weapon) {
    return Check(mission, mission.missionRecommended, weapon);
}

std::optional<int> MissionRequirements::FindOwnedWeaponsRequired(const Needs& required, const Needs& recommended) {
    return FindOwned(&IsMetNow, {&required, &recommended});
}
std::optional<int> MissionRequirements::FindOwnedWeaponsHardConditionMaxedStats(const Needs& required,
                                                                                const Needs& recommended) {
    return FindOwned(&IsMetMaxed, {&required, &recommended});
}
// The soft searches leave out the recommended needs, so they can find a rifle where the two above
// find none.
std::optional<int> MissionRequirements::FindOwnedWeaponsSoftConditionCurrentStats(const BasicMission& mission) {
    return FindOwned(&IsMetNow, {&mission.missionRequired});
}
std::optional<int> MissionRequirements::FindOwnedWeaponsSoftConditionMaxedStats(const BasicMission& mission) {
    return FindOwned(&IsMetMaxed, {&mission.missionRequired});
}

std::optional<int> MissionRequirements::FindWeaponWithRequirements(const BasicMission& mission) {
    constexpr int riflesPerTier = 3;
    // Skips three rifles for each lower group: for group 3 the search starts at order 6 and never
    // looks at 0 to 5. The group must be at least 1, or the order would start below zero.
    // IsFromTier still checks each rifle, so the start only shortens the walk.
    for (int order = (mission.mapGroupID - 1) * riflesPerTier; order < GameDataHolder::GetWeaponCount(rifles);
         ++order) {
        const Gun* gun = GameDataHolder::GetGunByOrder(rifles, order);
        if (gun && !IsOwned(*gun) && gun->IsFromTier(mission.mapGroupID) &&
            gun->GetMaxedStats().CheckStats(mission.missionRequired))
            return gun->gunID;
    }
    return {};
}

bool MissionRequirements::RefreshMissionRequirements(const Needs& needs) {
    const auto gun = EquippedGun::Get();
    // With no rifle in hand a default WeaponStats is compared, so the signs can still be shown.
    return RefreshMissionRequirements(needs, gun ? *gun : WeaponStats());
}

bool MissionRequirements::RefreshMissionRequirements(const Needs& needs, const WeaponStats& gun) {
    const BaseGunStats &has = gun.gunStats, asked = needs.GetStats();
    // One row for each possible need; a need of 0 counts as not asked. The tier row alone has no
    // name, and ShowNeed knows it by that. Reload is the one stat where less is better, so a
    // weapon with gunID 0 is refused there outright: a reload time of 0 would otherwise pass any
    // limit.
    const struct {
        const char *icon, *name;
        bool isAsked, isMet;
        std::string text;
    } all[] = {
        {"armory", nullptr, needs.RequireTier(), needs.TestWeaponTier(gun.gunTier),
         StringManager::Get("tier_req", {needs.GetTierRequiredString()})},
        {"stat-damage", "mod_type_damage", needs.damage > 0, has.damage >= float(needs.damage),
         asked.GetDamageString()},
        {"stat-stability", "mod_type_stability", needs.stability > 0, has.stability >= float(needs.stability),
         asked.GetStabilityString()},
        {"stat-zoom", "mod_type_zoom", needs.maxZoom > 0, has.maxZoom >= float(needs.maxZoom),
         asked.GetMaxZoomString()},
        {"stat-magazine", "mod_type_magazine", needs.magazine > 0, has.magazineSize >= float(needs.magazine),
         asked.GetMagazineSizeString()},
        {"stat-reload", "mod_type_reload", needs.reload > 0, gun.gunID != 0 && has.reloadTime <= needs.reload,
         StringManager::Get("timer_second", {needs.reload})},
        {"stat-life", "mod_type_life_detection", needs.lifeDetection > 0, has.lifeDetectionTime >= needs.lifeDetection,
         StringManager::Get("timer_second", {needs.lifeDetection})},
    };
    // The signs of the last refresh go first, or the new ones would be added after them.
    for (const Ref<Object>& old : list->Children()) old->Destroy();
    bool isAllMet = true, isAnythingShown = false;
    for (const auto& [icon, name, isAsked, isMet, text] : all) {
        // A skipped need is either not asked or already met, so leaving it out cannot make
        // isAllMet wrong. With onlyMissing set and everything met, no sign is made, the whole
        // object is hidden and the result is true.
        if (!isAsked || (isMet && onlyMissing)) continue;
        isAnythingShown = true;
        isAllMet &= isMet;
        ShowNeed(icon, name, text, isMet, needs);
    }
    Owner().SetActive(isAnythingShown);
    return isAllMet;
}

void MissionRequirements::ShowNeed(const char* icon, const char* name, const std::string& text, bool isMet,
                                   const Needs& needs) const {
    // An unmet need is shown as danger when it is required, and in the milder accent when it is
    // only recommended.
    const Colour colour = NamedColour(isMet ? "good" : needs.isRequired ? "danger" : "accentText");
    const Ref<Object> need = Copy(global<Scenes>().FindTemplate(item), list);
    const auto show = [&](const char* part, const std::string& sprite) {
        const Ref<Image> image = need->FindChild(part)->Get<Image>();
        image->SetSprite(Resource<Sprite>("icons/" + sprite));
        image->SetColour(colour);
    };
    show("Icon", icon);
    show("Mark", isMet ? "check" : "close");
    // Must follow show("Icon"), because it replaces the verdict colour of the icon with the plain
    // text colour. On a card the mark and the number still carry the verdict.
    if (const Ref<Object> rim = need->FindChild("Rim")) {  // of a card
        rim->Get<Image>()->SetColour(NamedColour(needs.isRequired ? "alarm" : "accent"));
        need->FindChild("Icon")->Get<Image>()->SetColour(NamedColour("text"));
        need->FindChild("Name")->Get<StringLabelTMP>()->RefreshText(name ? StringManager::GetData(name) : StringData());
    }
    const auto write = [&](const char* part, const std::string& shown) {
        const Ref<StringLabelTMP> label = need->FindChild(part)->Get<StringLabelTMP>();
        label->RefreshText(shown);
        label->SetColor(colour);
    };
    write("Number", text);
    // Only the tier need goes on from here, and only in a template that has a Tiers part.
    if (name || !need->FindChild("Tiers")) return;
    need->FindChild("Icon")->SetActive(false);  // a plate stands in its place
    need->FindChild("Tiers")->SetActive(true);
    write("Tiers/Text", needs.GetTierNumerals());
}

// The signs stay in the list; the next refresh destroys them and decides anew whether the object
// is shown.
void MissionRequirements::Clear() { Owner().SetActive(false); }

DESCRIBE(MissionRequirements, Component) { FIELDS(list, item, onlyMissing); }

}
