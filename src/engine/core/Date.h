// A moment: UTC, from the year 1 on. Saved as "01/31/2020 13:05:00" (month first).
#pragma once

#include "engine/core/Value.h"

#include <optional>

namespace engine {

class Reader;

struct Date {
    static constexpr double oneMinute = 60, oneHour = 3600, oneDay = 86400;  // in seconds
    static constexpr double earliest = -62'135'596'800;                      // 1 January of year 1

    double seconds = earliest;  // since 1970

    static Date Now();  // of the engine's clock
    static Date Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    // Also reads other common forms: 1/31/2020 1:05:00 PM, 31.01.2020 13:05, 2020-01-31T13:05:00.5+02:00.
    static std::optional<Date> Parse(std::string_view text);

    Date ToLocal() const;  // as the clock on the player's wall shows it; simulated runs stand at UTC
    std::string Text() const;
    bool IsSet() const { return seconds != earliest; }

    struct Calendar {
        int year, month, day, hour, minute, second;
        int weekDay;  // 0 is Sunday
    };
    Calendar ToCalendar() const;
    Date Midnight() const;  // at which its day began

    auto operator<=>(const Date&) const = default;
    friend Date operator+(Date date, double more) { return {date.seconds + more}; }
    friend Date operator-(Date date, double less) { return {date.seconds - less}; }
    friend double operator-(Date a, Date b) { return a.seconds - b.seconds; }
};

void ReadValue(Date& field, const Value& value, Reader& reader);
void WriteValue(Value& value, const Date& field);

}
