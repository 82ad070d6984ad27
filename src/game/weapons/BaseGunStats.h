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

}
