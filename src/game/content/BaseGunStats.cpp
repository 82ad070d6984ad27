/*
 * Combines a gun's own values with its parts and addons, checks the result against a mission's
 * requirements and writes it for the menus. Calculation and checks use the full values; cutting
 * and rounding for display happen only in AsShown() and the string methods, which share the same
 * helpers so that they agree.
 */
#include "game/content/BaseGunStats.h"

#include "game/content/AddonContentData.h"
#include "game/content/Gun.h"
#include "game/content/MissionRequirementsData.h"
#include "game/content/StringManager.h"

#include <cmath>

namespace game {

namespace {

std::string Whole(float value) { return std::to_string(int(value)); }

// Of several tenths of a second, as they add up on paper: a rifle that reloads in 2.8 s must not take a trace longer.
float Sum(float gun, float parts, float addons) { return std::round((gun + parts + addons) * 1000) / 1000; }

// Cuts to tenths after adding the trace: 2.79995 becomes 28.0005 and gives 2.8, while 2.79 becomes
// 27.901 and gives 2.7.
float InTenths(float value) {
    constexpr float trace = 0.001f;  // that a sum may be too low by
    return float(int(10 * value + trace)) / 10;
}
// Raises a value to the next tenth once it is a hundredth above the last: 2.81 becomes 2.9, while
// 2.8 becomes 2.89 and is cut back to 2.8.
float InTenthsUp(float value) { return InTenths(value + 0.09f); }

std::string InSeconds(float value) { return StringManager::Get("timer_second", {value}); }

}

BaseGunStats BaseGunStats::CalculateGunStats(const Gun& gun, const AddonContentData& addons,
                                             const BaseGunStats& parts) {
    // The addons' percentage applies to the gun alone, not to its parts: damage 200 with 30 from
    // parts and a dmgMod of 10 makes 200 + 30 + 20 = 250, not 253.
    return {.maxZoom = gun.maxZoom + parts.maxZoom + addons.maxZoomMod,
            .damage = gun.damage + parts.damage + gun.damage * addons.dmgMod / 100,
            .stability = gun.stability + parts.stability + addons.stabilityMod,
            .magazineSize = gun.magazineSize + parts.magazineSize + addons.magazineMod,
            .reloadTime = Sum(gun.reloadTime, parts.reloadTime, addons.reloadMod),
            .lifeDetectionTime = Sum(gun.lifeDetectionTime, parts.lifeDetectionTime, addons.lifeDetectionMod)};
}

// A reload requirement of 0 means none and needs its own test, because less is better there and no
// real reload time would pass. For the other values a requirement of 0 is met by any gun that is
// not below zero.
bool BaseGunStats::CheckStats(const MissionRequirementsData& requirements) const {
    return damage >= float(requirements.damage) && lifeDetectionTime >= requirements.lifeDetection &&
           magazineSize >= float(requirements.magazine) && maxZoom >= float(requirements.maxZoom) &&
           (requirements.reload == 0 || reloadTime <= requirements.reload) &&
           stability >= float(requirements.stability);
}

// The values are given by position and must keep the order in which the struct declares its
// fields.
BaseGunStats BaseGunStats::AsShown() const {
    return {std::trunc(maxZoom),      std::trunc(damage),     std::trunc(stability),
            std::trunc(magazineSize), InTenthsUp(reloadTime), InTenths(lifeDetectionTime)};
}

std::string BaseGunStats::GetDamageString() const { return Whole(damage); }
// Converts the full damage first and cuts afterwards, so the fraction still counts in the
// conversion.
std::string BaseGunStats::GetPvPDamageString() const { return Whole(Gun::CalculatePvPDamage(damage)); }
std::string BaseGunStats::GetMaxZoomString() const { return "x" + Whole(maxZoom); }
std::string BaseGunStats::GetStabilityString() const { return Whole(stability) + "%"; }
std::string BaseGunStats::GetMagazineSizeString() const { return Whole(magazineSize); }
std::string BaseGunStats::GetReloadTimeString() const { return InSeconds(InTenthsUp(reloadTime)); }
std::string BaseGunStats::GetLifeDetectionTimeString() const { return InSeconds(InTenths(lifeDetectionTime)); }

std::string GunStat::WriteGain(const BaseGunStats& gain) const {
    // A gain in time can be negative, and the rounding meant for whole times would distort it:
    // InTenthsUp() would turn -0.25 into -0.1. It is therefore written directly with one decimal.
    const bool isTime = value == &BaseGunStats::reloadTime || value == &BaseGunStats::lifeDetectionTime;
    return isTime ? StringManager::Get("timer_second", {StringManager::WriteNumber(gain.*value, 1)}) : Write(gain);
}

BaseGunStats operator+(const BaseGunStats& a, const BaseGunStats& b) {
    return {a.maxZoom + b.maxZoom,           a.damage + b.damage,         a.stability + b.stability,
            a.magazineSize + b.magazineSize, a.reloadTime + b.reloadTime, a.lifeDetectionTime + b.lifeDetectionTime};
}

// Scales all six values alike, the reload time too, so a factor above 1 makes reloading longer.
BaseGunStats operator*(const BaseGunStats& stats, float factor) {
    return {stats.maxZoom * factor,      stats.damage * factor,     stats.stability * factor,
            stats.magazineSize * factor, stats.reloadTime * factor, stats.lifeDetectionTime * factor};
}

}
