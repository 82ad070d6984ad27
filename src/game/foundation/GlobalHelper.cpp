#include "game/foundation/GlobalHelper.h"

#include "game/backend/PlayFabConnection.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"

#include <cmath>
#include <limits>

namespace game {

namespace {

struct Duration {
    explicit Duration(float time) : whole(time > 0 ? int(std::min(time, 2e9f)) : 0) {}
    int Days() const { return whole / 86400; }
    int Hours() const { return whole % 86400 / 3600; }
    int Minutes() const { return whole % 3600 / 60; }
    int Seconds() const { return whole % 60; }
    const int whole;
};

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}

std::string GlobalHelper::FormatTime(float seconds) {
    const Duration time(seconds);
    if (time.whole < 3600 || time.Days() > 0) return ShortFormatTime(seconds);
    return StringManager::Get("timer_hours", {time.Hours(), time.Minutes(), time.Seconds()});
}

std::string GlobalHelper::ShortFormatTime(float seconds) {
    const Duration time(seconds);
    if (time.Days() > 0) return StringManager::Get("timer_days", {time.Days(), time.Hours()});
    if (time.Hours() > 0) return StringManager::Get("timer_days_hours", {time.Hours(), time.Minutes()});
    if (time.Minutes() > 0) return StringManager::Get("timer_minutes", {time.Minutes(), time.Seconds()});
    return StringManager::Get("timer_second", {time.Seconds()});
}

std::string GlobalHelper::FormatLength(int seconds) {
    const Duration time{float(seconds)};
    const TranslationLanguage language = StringManager::GetCurrentLang();
    const bool isJapanese = language == TranslationLanguage::jp, isKorean = language == TranslationLanguage::ko;
    const char* const gap = isJapanese ? "" : " ";
    const char* const beforeUnit = isJapanese || isKorean ? "" : "\u00A0";
    std::string text;
    const auto add = [&](int amount, const char* unit) {
        if (amount > 0)
            text += (text.empty() ? "" : gap) + std::to_string(amount) + beforeUnit + StringManager::Get(unit);
    };
    add(time.Days(), "timer_day");
    add(time.Hours(), "timer_hour");
    add(time.Minutes(), "timer_minute");
    if (time.Seconds() > 0 || text.empty())
        text += (text.empty() ? "" : gap) + StringManager::Get("timer_second", {time.Seconds()});
    return text;
}

std::string GlobalHelper::FormatSeconds(float seconds) {
    const int whole = std::max(int(seconds), 0);
    const std::string clock = TwoDigits(whole % 3600 / 60) + ":" + TwoDigits(whole % 60);
    return whole < 3600 ? clock : TwoDigits(whole / 3600) + ":" + clock;
}

std::string GlobalHelper::ToStringCurrency(int number) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    for (int place = int(text.size()) - 3; place > first; place -= 3) text.insert(std::size_t(place), "\u00A0");
    return text;
}

std::string GlobalHelper::ToProgress(int reached, int all) {
    return ToStringCurrency(reached) + "/" + ToStringCurrency(all);
}

std::string GlobalHelper::ToOrdinal(int place) {
    static constexpr const char* endings[] = {"", "st", "nd", "rd"};
    const int last = place % 10;
    const bool isUsual = last < 1 || last > 3 || place % 100 / 10 == 1;
    if (isUsual || StringManager::GetCurrentLang() != TranslationLanguage::en)
        return StringManager::Get("place_number", {place});
    return std::to_string(place) + endings[last];
}

int GlobalHelper::GetSecondsBetweenDates(Date from, Date to) {
    constexpr double lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    return int(std::clamp(to - from, lowest, highest));
}

int GlobalHelper::GetSecondsUntil(const std::optional<Date>& date) {
    return date ? GetSecondsBetweenDates(PlayFabConnection::ServerTime(), *date) : 0;
}
int GlobalHelper::GetSecondsUntil(const std::optional<long long>& epoch) {
    return epoch ? GetSecondsUntil(std::optional(Date{double(*epoch)})) : 0;
}

int GlobalHelper::Sum(int a, int b) {
    constexpr long long lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    return int(std::clamp(static_cast<long long>(a) + b, lowest, highest));
}

int GlobalHelper::Multiply(int amount, float factor) {
    constexpr double excess = 1e-7;  // 1.2 is held as a little more, and 100 times that is no 121
    return int(std::ceil(double(amount) * double(factor) * (1 - excess)));
}

int GlobalHelper::GetSkipCost(int secondsLeft, int maxCost) {
    if (maxCost <= 0) return 0;
    const double price = std::pow(std::max(secondsLeft, 0), ModificatorsManager::GetFloat("skip_wait_cost"));
    return RoundToInt(std::clamp(price, 1.0, double(maxCost)));
}

StringData GlobalHelper::GetNameData(const std::string& id, int amount) {
    const std::string many = id + "_many";
    return StringManager::GetData(amount > 1 && StringManager::Has(many) ? many : id);
}

StringData GlobalHelper::GetItemNameData(int itemId, int amount) {
    switch (itemId) {
    case Constants::DIAMOND_ID: return StringManager::GetData("diamonds_id");
    case Constants::GOLD_ID: return StringManager::GetData("gold_id");
    case Constants::RECHARGER_ITEM_ID: return GetNameData("shopText_0", amount);
    case Constants::SUPPLIES_ID: return StringManager::GetData("shopText_1");
    case Constants::CRYSTAL_BULLET_ITEM_ID: return GetNameData("shopText_2", amount);
    case Constants::SNIPER_RIFLE_BLUEPRINT:
        return StringManager::GetData(amount == 1 ? "blueprints_one" : "blueprints_id");
    case Constants::SHOTGUN_RIFLE_BLUEPRINT: return StringManager::GetData("blueprints_shotgun");
    case Constants::ASSAULT_RIFLE_BLUEPRINT: return StringManager::GetData("blueprints_assault");
    case Constants::RARE_LOOT_BOX: return GetNameData("lootbox_rare_name", amount);
    case Constants::EPIC_LOOT_BOX: return GetNameData("lootbox_epic_name", amount);
    case Constants::LEGENDARY_LOOT_BOX: return GetNameData("lootbox_legendary_name", amount);
    case Constants::TIME_WARP_ITEM_ID: return GetNameData("shop_text_time_warp", amount);
    case Constants::EXTERMINATION_TOKEN_ID: return StringManager::GetData("Extermination Token");
    case Constants::SURVIVAL_POINTS_ID: return StringManager::GetData("Survival Points");
    case Constants::FREE_BOX: return StringManager::GetData("freebox_name");
    case Constants::UNCOMMON_BOX: return GetNameData("lootbox_uncommon_name", amount);
    case Constants::XP_ID: return StringManager::GetData("popup_save_xp");
    case Constants::ENERGY_ID: return StringManager::GetData("shop_info_energy");
    case Constants::EXTERMINATION_ENERGY_ID: return StringManager::GetData("Extermination Energy");
    case Constants::PVP_CURRENCY: return StringManager::GetData("shop_tags");
    default: return {};
    }
}

float GlobalHelper::AngleDir(const Object& from, Vec3 target) {
    const Vec3 local = from.ToLocal(target);
    return std::atan2(local.x, local.z) * 57.29578f;
}

float GlobalHelper::ClampAngle(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return Clamp(angle, min, max);
}

float GlobalHelper::ConvertRange(float originalStart, float originalEnd, float newStart, float newEnd, float value) {
    return (newEnd - newStart) * (value - originalStart) / (originalEnd - originalStart) + newStart;
}

float GlobalHelper::GetDistanceXZ(Vec3 from, Vec3 to) { return Distance(Vec2{from.x, from.z}, Vec2{to.x, to.z}); }

}
