/*
 * Converts between seconds since 1970, calendar fields and text. Parse takes a text apart with
 * Numbers, puts day, month and year in order, checks them and lets Of compute the seconds.
 * ToCalendar goes the other way, and Text and WriteValue build on it. All calendar work is done in
 * UTC; ToLocal only shifts the seconds, so that the same functions then show local time.
 */
#include "engine/core/Date.h"

#include "engine/core/Clock.h"
#include "engine/core/Fields.h"

#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace engine {

namespace {

// The numbers of a text one after another, each with the sign before it.
class Numbers {
public:
    explicit Numbers(std::string_view text) : rest(text) {}

    // The next number, if this sign stands before it (0: any, or none).
    std::optional<int> Next(std::string_view signs = "") {
        // Works on a copy, so that rest stays where it was when no number follows and the caller
        // can try something else.
        std::string_view ahead = rest;
        if (!signs.empty()) {
            if (ahead.empty() || signs.find(ahead.front()) == std::string_view::npos) return {};
            sign = ahead.front();
            ahead.remove_prefix(1);
        }
        int number = 0;
        const auto read = std::from_chars(ahead.data(), ahead.data() + ahead.size(), number);
        // from_chars would accept a minus of its own; here a minus counts only as one of the
        // signs, so 2020--1 is refused.
        if (read.ec != std::errc() || ahead.front() == '-') return {};
        rest = ahead.substr(std::size_t(read.ptr - ahead.data()));
        return number;
    }
    bool Skip(std::string_view word) {
        if (!rest.starts_with(word)) return false;
        rest.remove_prefix(word.size());
        return true;
    }

    std::string_view rest;
    char sign = 0;  // that stood before the last one
};

// Rounds down, not towards zero, so that moments before 1970 fall into their own day: -1 second
// gives day -1, 31 December 1969.
std::chrono::sys_days DayOf(double seconds) {
    return std::chrono::sys_days(std::chrono::days(static_cast<long long>(std::floor(seconds / Date::oneDay))));
}

}

Date Date::Now() { return {global<Clock>().utc}; }

Date Date::Of(int year, int month, int day, int hour, int minute, int second) {
    // A day past the end of its month runs on into the next: 2020, 2, 30 gives 1 March. Parse
    // therefore checks its date before it calls this.
    const std::chrono::sys_days days = std::chrono::year(year) / month / day;
    return {double(days.time_since_epoch().count()) * Date::oneDay + hour * Date::oneHour + minute * Date::oneMinute +
            second};
}

std::optional<Date> Date::Parse(std::string_view text) {
    Numbers numbers(text);
    const auto first = numbers.Next(), second = numbers.Next("/.-");
    const char sign = numbers.sign;
    // The second separator must equal the first: 1/2-2020 is no date.
    const auto third = numbers.Next({&sign, 1});
    if (!first || !second || !third) return {};
    int year = *third, month = *first, day = *second;
    // A first number above 31 can only be a year. Otherwise a slash means month first, unless that
    // month would be above 12, and other signs mean day first: 01/02/2020 is 2 January, 01.02.2020
    // is 1 February, and 31/01/2020 is 31 January.
    if (*first > 31) year = *first, month = *second, day = *third;
    else if (sign != '/' || month > 12) std::swap(month, day);

    int hour = 0, minute = 0, wholeSecond = 0;
    double more = 0;
    if (!numbers.rest.empty()) {
        const auto hours = numbers.Next("T "), minutes = numbers.Next(":");
        if (!hours || !minutes) return {};
        hour = *hours, minute = *minutes, wholeSecond = numbers.Next(":").value_or(0);
        if (numbers.rest.starts_with('.')) {
            const char* end = numbers.rest.data() + numbers.rest.size();
            numbers.rest.remove_prefix(
                std::size_t(std::from_chars(numbers.rest.data(), end, more).ptr - numbers.rest.data()));
        }
        const bool isAfternoon = numbers.Skip(" PM");
        // Twelve counts as zero: 12 AM becomes 0, 12 PM becomes 12, 1 PM becomes 13.
        if (isAfternoon || numbers.Skip(" AM")) hour = hour % 12 + (isAfternoon ? 12 : 0);
        if (const auto ahead = numbers.Next("+-")) {
            const bool isEast = numbers.sign == '+';
            const double zone = *ahead * Date::oneHour + numbers.Next(":").value_or(0) * Date::oneMinute;
            // Clocks in the east are ahead of UTC, so their offset is taken away: 13:05+02:00 is
            // 11:05 UTC.
            more += isEast ? -zone : zone;
        } else {
            numbers.Skip("Z");
        }
    }
    // Text left over after the last part that was understood makes the whole date invalid.
    const bool isSound = (std::chrono::year(year) / month / day).ok() && year >= 1 && year <= 9999 && hour < 24 &&
                         minute < 60 && wholeSecond < 60 && numbers.rest.empty();
    if (!isSound) return {};
    return Of(year, month, day, hour, minute, wholeSecond) + more;
}

Date::Calendar Date::ToCalendar() const {
    const std::chrono::sys_days days = DayOf(seconds);
    const std::chrono::year_month_day date(days);
    // Never negative, as the day was rounded down: for -1 second it is -1 + 86400 = 86399, shown
    // as 23:59:59.
    const int ofDay = int(std::floor(seconds - double(days.time_since_epoch().count()) * oneDay));
    return {int(date.year()),
            int(unsigned(date.month())),
            int(unsigned(date.day())),
            ofDay / 3600,
            ofDay / 60 % 60,
            ofDay % 60,
            int(std::chrono::weekday(days).c_encoding())};
}

Date Date::ToLocal() const {
    const std::time_t moment = std::time_t(seconds);
    std::tm local{};
    tzset();  // the player may have travelled since the start
    return global<Clock>().isSimulated || !localtime_r(&moment, &local) ? *this : *this + double(local.tm_gmtoff);
}

Date Date::Midnight() const { return {double(DayOf(seconds).time_since_epoch().count()) * oneDay}; }

// Fractions of a second are lost. An unset date becomes 01/01/0001 00:00:00, which Parse turns
// back into exactly the earliest moment, so it is still unset after loading.
std::string Date::Text() const {
    const Calendar date = ToCalendar();
    char text[64];
    std::snprintf(text, sizeof text, "%02d/%02d/%04d %02d:%02d:%02d", date.month, date.day, date.year, date.hour,
                  date.minute, date.second);
    return text;
}

void ReadValue(Date& field, const Value& value, Reader& reader) {
    if (const auto date = Date::Parse(value.text)) field = *date;
    else reader.Fail(value, "expected a date such as 01/31/2020 13:05:00");
}

void WriteValue(Value& value, const Date& field) { value = Value(field.Text()); }

}
