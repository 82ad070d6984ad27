/*
 * Cuts times into whole units and writes amounts for the player. The times with named units and
 * the usual ordinals take their wording from StringManager by id, while clocks, grouped digits and
 * English endings are put together here.
 */
#include "game/content/TimesAndAmounts.h"

#include "game/content/StringManager.h"

namespace game {

namespace {

struct Duration {
    // Negative times and NaN become 0, and the cap of 2e9 keeps the conversion within an int.
    explicit Duration(double time) : whole(time > 0 ? int(std::min(time, 2e9)) : 0) {}
    int Days() const { return whole / 86400; }
    int Hours() const { return whole % 86400 / 3600; }
    int Minutes() const { return whole % 3600 / 60; }
    int Seconds() const { return whole % 60; }
    const int whole;
};

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}

std::string FormatTime(double seconds) {
    const Duration time(seconds);
    // Only times from an hour up to a day show all three units: 7509 seconds are 2, 5 and 9.
    if (time.whole < 3600 || time.Days() > 0) return ShortFormatTime(seconds);
    return StringManager::Get("timer_hours", {time.Hours(), time.Minutes(), time.Seconds()});
}

std::string ShortFormatTime(double seconds) {
    const Duration time(seconds);
    if (time.Days() > 0) return StringManager::Get("timer_days", {time.Days(), time.Hours()});
    if (time.Hours() > 0) return StringManager::Get("timer_days_hours", {time.Hours(), time.Minutes()});
    if (time.Minutes() > 0) return StringManager::Get("timer_minutes", {time.Minutes(), time.Seconds()});
    return StringManager::Get("timer_second", {time.Seconds()});
}

std::string FormatSeconds(float seconds) {
    const int whole = std::max(int(seconds), 0);
    const std::string clock = TwoDigits(whole % 3600 / 60) + ":" + TwoDigits(whole % 60);
    return whole < 3600 ? clock : TwoDigits(whole / 3600) + ":" + clock;
}

std::string ToStringCurrency(int number) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    // Works from the right, so places still to come don't move: 1250000 is cut at 4, then at 1.
    // Stopping at first keeps a blank from following the minus of -250.
    for (int place = int(text.size()) - 3; place > first; place -= 3) text.insert(std::size_t(place), "\u00A0");
    return text;
}

std::string ToProgress(int reached, int all) { return ToStringCurrency(reached) + "/" + ToStringCurrency(all); }

std::string ToOrdinal(int place) {
    static constexpr const char* endings[] = {"", "st", "nd", "rd"};
    const int last = place % 10;
    // 11 to 13 are exceptions: 113 ends in 3, but its tens digit is 1, so it takes the usual text,
    // while 22 becomes "22nd".
    const bool isUsual = last < 1 || last > 3 || place % 100 / 10 == 1;
    if (isUsual || StringManager::GetCurrentLang() != TranslationLanguage::en)
        return StringManager::Get("place_number", {place});
    return std::to_string(place) + endings[last];
}

std::string WithIcon(const std::string& amount, int itemID) {
    return amount + "\u00A0" + StringManager::GetSpriteFormat(itemID);
}

}
