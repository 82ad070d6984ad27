// Small things that many areas need: times and amounts as texts, seconds between dates, sums that can't run over,
// angles and places.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Object.h"

#include <limits>

namespace game {

using namespace engine;

struct StringData;

struct GlobalHelper {
    // For what counts down: 02:05:09, "3 d 4 h" from a day on, "9 s" at the end; as the language has it.
    static std::string FormatTime(float seconds);
    static std::string ShortFormatTime(float seconds);    // from an hour on "2 h 5 m"
    static std::string FormatLength(int seconds);         // without units that are 0: "15 m"
    static std::string FormatSeconds(float seconds);      // 01:05, 01:00:00 from an hour on
    static std::string ToStringCurrency(int number);      // 1 250 000, in one line
    static std::string ToProgress(int reached, int all);  // 1 250/3 000
    static std::string ToOrdinal(int place);              // 1st, 22nd, 113th; as the player's language has it

    static int GetSecondsBetweenDates(Date from, Date to);              // whole ones; negative when `to` is earlier
    static int GetSecondsUntil(const std::optional<Date>& date);        // by the server clock; 0 without a date
    static int GetSecondsUntil(const std::optional<long long>& epoch);  // in seconds since 1970
    static int Sum(int a, int b);                                       // stays at the highest or lowest number
    static int Multiply(int amount, float factor);                      // rounded up

    // Diamonds for skipping a wait; it falls while the wait goes on. A highest price of 0 makes it free.
    static int GetSkipCost(int secondsLeft, int maxCost = std::numeric_limits<int>::max());

    static StringData GetNameData(const std::string& id, int amount);  // the text "…_many" names more than one
    static StringData GetItemNameData(int itemId, int amount = 0);     // the kind's when no amount is given

    static float AngleDir(const Object& from, Vec3 target);  // degrees: 0 ahead, positive to the right
    static float ClampAngle(float angle, float min, float max);
    static float ConvertRange(float originalStart, float originalEnd, float newStart, float newEnd, float value);
    static float GetDistanceXZ(Vec3 from, Vec3 to);
};

}
