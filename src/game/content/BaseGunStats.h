// The six numbers that make a gun. The menus show them cut off; only the reload time, where less is better, is
// rounded up.
#pragma once

#include <string>

namespace game {

class Gun;
struct AddonContentData;
struct MissionRequirementsData;

struct BaseGunStats {
    float maxZoom = 0;
    float damage = 0;
    float stability = 0;  // percent
    float magazineSize = 0;
    float reloadTime = 0;         // seconds
    float lifeDetectionTime = 0;  // seconds

    // With what its parts add and its addons change. An addon's damage is a percentage of the gun's own.
    static BaseGunStats CalculateGunStats(const Gun& gun, const AddonContentData& addons, const BaseGunStats& parts);

    bool CheckStats(const MissionRequirementsData& requirements) const;

    BaseGunStats AsShown() const;
    std::string GetDamageString() const;
    std::string GetPvPDamageString() const;
    std::string GetMaxZoomString() const;
    std::string GetStabilityString() const;
    std::string GetMagazineSizeString() const;
    std::string GetReloadTimeString() const;
    std::string GetLifeDetectionTimeString() const;

    friend BaseGunStats operator+(const BaseGunStats& a, const BaseGunStats& b);
    friend BaseGunStats operator*(const BaseGunStats& stats, float factor);
    bool operator==(const BaseGunStats&) const = default;
};

struct GunStat {
    float BaseGunStats::* value;
    std::string (BaseGunStats::*text)() const;
    const char *icon, *name;
    bool lessIsBetter = false;

    std::string Write(const BaseGunStats& stats) const { return (stats.*text)(); }
    std::string WriteGain(const BaseGunStats& gain) const;  // seconds always with their tenths
    bool IsBetter(const BaseGunStats& stats, const BaseGunStats& than) const {
        return lessIsBetter ? stats.*value < than.*value : stats.*value > than.*value;
    }
};
inline constexpr GunStat allGunStats[] = {
    // in the order of all menus
    {&BaseGunStats::damage, &BaseGunStats::GetDamageString, "icons/stat-damage", "mod_type_damage"},
    {&BaseGunStats::stability, &BaseGunStats::GetStabilityString, "icons/stat-stability", "mod_type_stability"},
    {&BaseGunStats::maxZoom, &BaseGunStats::GetMaxZoomString, "icons/stat-zoom", "mod_type_zoom"},
    {&BaseGunStats::magazineSize, &BaseGunStats::GetMagazineSizeString, "icons/stat-magazine", "mod_type_magazine"},
    {&BaseGunStats::reloadTime, &BaseGunStats::GetReloadTimeString, "icons/stat-reload", "mod_type_reload", true},
    {&BaseGunStats::lifeDetectionTime, &BaseGunStats::GetLifeDetectionTimeString, "icons/stat-life",
     "mod_type_life_detection"},
};

}
