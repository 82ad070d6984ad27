// Dates, dictionaries and numbers.
#include "EngineTest.h"

#include "engine/core/Base64.h"
#include "engine/core/Date.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Maths.h"

#include <cmath>

namespace tests {

TEST(DateTest, ReadsItsOwnFormAndOlderOnes) {
    const struct {
        const char* text;
        const char* read;  // empty: refused
    } cases[] = {
        {"01/31/2020 13:05:00", "01/31/2020 13:05:00"},
        {"01/01/0001 00:00:00", "01/01/0001 00:00:00"},
        {"12/31/9999 23:59:59", "12/31/9999 23:59:59"},
        {"02/29/1900 00:00:00", ""},
        {"02/29/2000 00:00:00", "02/29/2000 00:00:00"},
        {"1/31/2020 1:05:00 PM", "01/31/2020 13:05:00"},
        {"1/31/2020 12:05:00 AM", "01/31/2020 00:05:00"},
        {"31/1/2020 13:05", "01/31/2020 13:05:00"},
        {"05.02.2020 08:00:09", "02/05/2020 08:00:09"},
        {"05-02-2020", "02/05/2020 00:00:00"},
        {"2020-01-31T13:05:00Z", "01/31/2020 13:05:00"},
        {"2020-01-31T13:05:00.75+02:30", "01/31/2020 10:35:00"},
        {"2020-01-01 00:30:00-01:00", "01/01/2020 01:30:00"},
        {"", ""},
        {"soon", ""},
        {"0", ""},
        {"13/13/2020", ""},
        {"01/31/2020 24:00:00", ""},
        {"01/31/2020 13:05:00 or so", ""},
        {"01/-3/2020", ""},
    };
    for (const auto& [text, read] : cases) {
        const auto date = Date::Parse(text);
        EXPECT_EQ(date ? date->Text() : "", read) << text;
    }
}

TEST(DateTest, CountsDays) {
    EXPECT_FALSE(Date().IsSet());
    EXPECT_EQ(Date().Text(), "01/01/0001 00:00:00");
    const Date date = Date::Of(1969, 12, 31, 23, 59, 58);
    EXPECT_EQ(date.seconds, -2);
    EXPECT_EQ((date + 0.5).Text(), "12/31/1969 23:59:58");
    EXPECT_EQ(date.ToCalendar().weekDay, 3);
    EXPECT_EQ(date.Midnight(), Date::Of(1969, 12, 31));
    EXPECT_EQ((Date::Of(2024, 2, 28) + 2 * Date::oneDay).Text(), "03/01/2024 00:00:00");
    EXPECT_LT(Date(), date);
}

TEST(Base64Test, AnyBytesComeBack) {
    constexpr std::pair<std::string_view, std::string_view> texts[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe\xfd\xfc", "//79/A=="}};
    for (const auto& [bytes, text] : texts) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    EXPECT_FALSE(FromBase64("Zm9v?"));
}

TEST(DictionaryTest, KeepsItsOrderAndFindsAllWithFewAndMany) {
    for (const int count : {7, 8, 9, 200}) {
        Dictionary<std::string, int> numbers;
        for (int i = 0; i < count; ++i) numbers[std::to_string(i)] = i;
        numbers["3"] = 33;
        for (int i = 0; i < count; i += 2) numbers.Remove(std::to_string(i));
        numbers["0"] = 100;
        EXPECT_EQ(numbers.Count(), count / 2 + 1);
        EXPECT_EQ(*numbers.Find("3"), 33);
        EXPECT_FALSE(numbers.Has("2"));
        EXPECT_EQ(*numbers.Find("0"), 100);
        std::string order;
        for (auto& [key, value] : numbers) {
            if (order.size() < 6) order += key + " ";
            value = 7;
        }
        EXPECT_EQ(order, "1 3 5 ") << count;
        const auto copy = numbers;
        EXPECT_EQ(*copy.Find("1"), 7);
    }
}

TEST(MathsTest, HalvesGoToTheEvenNeighbour) {
    const double cases[][2] = {{0.5, 0}, {1.5, 2}, {2.5, 2}, {-0.5, 0}, {-1.5, -2}, {2.4999, 2}, {2.5001, 3}};
    for (const auto& [value, rounded] : cases) EXPECT_EQ(RoundToInt(value), rounded) << value;
    EXPECT_EQ(RoundToInt(1e20), 2147483647);
    EXPECT_EQ(RoundToInt(NAN), 0);
}

TEST(MathsTest, NoiseIsSmoothAndUsesItsRange) {
    float lowest = 1, highest = 0, sum = 0, steepest = 0;
    constexpr int count = 20000;
    for (int i = 0; i < count; ++i) {
        const float x = float(i) * 0.0317f - 200, y = float(i) * 0.0113f;
        const float value = Noise(x, y);
        lowest = std::min(lowest, value);
        highest = std::max(highest, value);
        steepest = std::max(steepest, std::abs(Noise(x + 0.001f, y) - value));
        sum += value;
    }
    EXPECT_GE(lowest, 0);
    EXPECT_LT(lowest, 0.15f);
    EXPECT_LE(highest, 1);
    EXPECT_GT(highest, 0.85f);
    EXPECT_NEAR(sum / count, 0.5f, 0.03f);
    EXPECT_LT(steepest, 0.003f);
    EXPECT_EQ(Noise(5, -7), 0.5f);
    EXPECT_NE(Noise(0, 0.5f), Noise(0, 100.5f)) << "along a line of the grid too";
}

TEST(MathsTest, TurnsAndArcsTakeTheShorterWay) {
    const float angles[][3] = {{350, 10, 20}, {10, 350, -20}, {0, 170, 170}, {-30, 690, 0}, {90, 0, -90}};
    for (const auto& [from, to, way] : angles) EXPECT_NEAR(AngleFromTo(from, to), way, 0.001) << from << " to " << to;

    const Vec3 directions[] = {{1, 0, 0}, {-1, 0, 0}, {0, 2, 0}, {0, 0, -3}, {0.3f, -0.5f, 0.8f}};
    for (const Vec3 a : directions)
        for (const Vec3 b : directions) EXPECT_LT(Distance(Normalized(Quat::Between(a, b) * a), Normalized(b)), 0.001f);
}

}
