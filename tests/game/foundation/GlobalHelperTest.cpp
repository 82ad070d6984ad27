// Times and amounts as the player reads them, and sums of seconds.
#include "EngineTest.h"

#include "engine/program/Device.h"
#include "game/backend/ServerTime.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/Deal.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/WrittenDate.h"

#include <limits>

namespace tests {

using namespace game;

class GlobalHelperTest : public EngineTest {
protected:
    GlobalHelperTest() : EngineTest({"assets", "build/assets"}) {}
};

// Language settles the order and the separators. For English the country matters too: US puts the
// month first and counts twelve hours, so five past midnight is 12:05:09 AM.
TEST_F(GlobalHelperTest, DatesAsTheDeviceWritesThem) {
    constexpr Date night{1590969909};  // 2020-06-01 00:05:09
    for (const auto& [language, country, text] : {std::tuple("en", "US", "6/1/2020 12:05:09 AM"),
                                                  {"en", "GB", "01/06/2020 00:05:09"},
                                                  {"de", "US", "01.06.2020 00:05:09"},
                                                  {"ja", "JP", "2020/06/01 00:05:09"},
                                                  {"fr", "FR", "01/06/2020 00:05:09"}}) {
        global<Device>().language = language;
        global<Device>().country = country;
        EXPECT_EQ(WriteDateAndTime(night), text);
    }
}

// The last two digits go first: 11, 13 and 112 take th in spite of their last digit, while 121
// takes st.
TEST_F(GlobalHelperTest, PlacesAsTexts) {
    for (const auto& [place, text] : {std::pair(1, "1st"),
                                      {2, "2nd"},
                                      {3, "3rd"},
                                      {4, "4th"},
                                      {11, "11th"},
                                      {13, "13th"},
                                      {20, "20th"},
                                      {22, "22nd"},
                                      {112, "112th"},
                                      {121, "121st"}})
        EXPECT_EQ(ToOrdinal(place), text);
}

TEST_F(GlobalHelperTest, TimesAndAmountsAsTexts) {
    struct Case {
        float seconds;
        std::string time, shortTime, clock;
    };
    // Negative time counts as none, and fractions are cut, not rounded. 3725 is 3600 + 120 + 5:
    // the long text names all three parts, the short one the two largest. At a whole day the long
    // text stops at hours as well, while the clock just counts its hours on to 24.
    for (const Case& given : {
             Case{-5, "0 s", "0 s", "00:00"},
             Case{59.999f, "59 s", "59 s", "00:59"},
             Case{60, "1 m 0 s", "1 m 0 s", "01:00"},
             Case{3599, "59 m 59 s", "59 m 59 s", "59:59"},
             Case{3725, "1 h 2 m 5 s", "1 h 2 m", "01:02:05"},
             Case{86400, "1 d 0 h", "1 d 0 h", "24:00:00"},
         }) {
        EXPECT_EQ(FormatTime(given.seconds), given.time);
        EXPECT_EQ(ShortFormatTime(given.seconds), given.shortTime);
        EXPECT_EQ(FormatSeconds(given.seconds), given.clock);
    }
    EXPECT_EQ(ToStringCurrency(1250000), "1\u00A0250\u00A0000");
    EXPECT_EQ(ToStringCurrency(-999), "-999");
    EXPECT_EQ(ToStringCurrency(-1000), "-1\u00A0000");
}

TEST_F(GlobalHelperTest, TheServersClockRunsOnWhateverTheDevicesSays) {
    EXPECT_EQ(ServerTime(), Date::Now()) << "until there is an answer";
    const Date answer = Date::Of(2030, 12, 31, 23, 59, 50);
    // Ten seconds before midnight the next reset is 1 January. Twenty frames of one second carry
    // the server's clock to 00:00:10, so the next one is 2 January.
    SetServerTime(answer);
    EXPECT_EQ(GetResetDate(1), Date::Of(2031, 1, 1));
    Frames(20, 1);
    EXPECT_NEAR(ServerTime() - answer, 20, 0.001);
    EXPECT_EQ(GetResetDate(1), Date::Of(2031, 1, 2));
    // The span has more seconds than an int holds; the result stops at the largest int instead of
    // wrapping round.
    EXPECT_EQ(GlobalHelper::GetSecondsBetweenDates(Date(), answer), std::numeric_limits<int>::max());
}

TEST_F(GlobalHelperTest, ThePlayersClockFollowsHimToAnotherZone) {
    global<Clock>().isSimulated = false;
    SetServerTime(Date::Of(2030, 12, 31, 12));
    for (const auto& [zone, hour] : {std::pair("EAST-2", 14), {"WEST+5", 7}}) {
        // POSIX counts these offsets westwards: EAST-2 is two hours ahead of UTC, so noon becomes
        // 14, and WEST+5 gives 7.
        setenv("TZ", zone, 1);
        EXPECT_EQ(ServerPlayerTime().ToCalendar().hour, hour) << zone;
    }
    unsetenv("TZ");
}

TEST_F(GlobalHelperTest, SkippingAWaitCostsLessTheNearerItsEnd) {
    const int hour = GetSkipCost(3600);
    EXPECT_GT(hour, GetSkipCost(600));
    // The second argument is a ceiling, and it wins even over the least price of 1: with a ceiling
    // of 0 the skip is free.
    EXPECT_EQ(GetSkipCost(3600, hour - 1), hour - 1);
    EXPECT_EQ(GetSkipCost(3600, 0), 0);
    EXPECT_EQ(GetSkipCost(-50), GetSkipCost(0)) << "it is due already";
    EXPECT_EQ(GetSkipCost(0), 1);
}

}
