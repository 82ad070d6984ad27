// Records as saved documents, and JSON texts of others.
#include "EngineTest.h"

#include "engine/core/Date.h"
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"

#include <clocale>

namespace tests {

enum class Rank { Scout, Hunter = 4 };

struct Gun {
    int id = 1;
    std::optional<Date> ready;
    DESCRIBED(Gun)
};
struct Player {
    std::string name = "nobody";
    float volume = 50;
    double wins = 0.1;
    bool isNew = true;
    Rank rank = Rank::Scout;
    std::int64_t stamp = 0;
    std::vector<Gun> guns;
    std::array<Gun, 2> slots{Gun{7, {}}, Gun{8, {}}};
    std::deque<int> last = {1};
    Dictionary<std::string, Dictionary<int, float>> scores;
    Date created;
    Vec3 place;
    int secret = 3;
    int inner = 5;
    DESCRIBED(Player)
};
DESCRIBE(Gun) { FIELDS(id, ready); }
DESCRIBE(Player) {
    FIELDS(name, volume, wins, isNew, rank, stamp, guns, slots, last, scores, created, place);
    UNSAVED(secret);
    SAVED_AS(inner, "outer");
}

class SavedTest : public EngineTest {};

constexpr std::string_view written =
    R"({"name":"Zo\"e\n","volume":1.0729999542236328,"wins":-3.0,"isNew":false,"rank":4,"stamp":9007199254740993,)"
    R"("guns":[{"id":2,"ready":null},{"id":3,"ready":"01/31/2020 13:05:00"}],"slots":[{"id":7,"ready":null},)"
    R"({"id":8,"ready":null}],"last":[],"scores":{"deer":{"5":0.5,"-1":1.0}},"created":"01/01/0001 00:00:00",)"
    R"("place":[1.5,0.0,0.0],"outer":6})";

TEST_F(SavedTest, DocumentsHaveOneFormAndComeBack) {
    Player player;
    player.name = "Zo\"e\n";
    player.volume = 1.073f;
    player.wins = -3;
    player.isNew = false;
    player.rank = Rank::Hunter;
    player.stamp = 9007199254740993;
    player.guns = {{2, {}}, {3, Date::Of(2020, 1, 31, 13, 5)}};
    player.last.clear();
    player.scores["deer"][5] = 0.5f;
    player.scores["deer"][-1] = 1;
    player.place.x = 1.5f;
    player.secret = 9;
    player.inner = 6;
    const char* before = std::setlocale(LC_ALL, nullptr);
    const std::string kept = before;
    std::setlocale(LC_ALL, "de_DE.UTF-8");
    EXPECT_EQ(Save(player), written);

    Player read;
    Restore(read, Save(player, true));
    std::setlocale(LC_ALL, kept.c_str());
    EXPECT_EQ(Save(read), written);
    EXPECT_EQ(read.secret, 3);
    EXPECT_EQ(read.volume, 1.073f);
}

TEST_F(SavedTest, UnknownMissingAndWrongValuesLeaveTheRestAlone) {
    Player player;
    Restore(player, R"( { "future": {"a": [1, {"b": null}]}, "wins": "many", "rank": 4, "inner": 1, "secret": 1,
        "stamp": 1e30, "guns": [{"id": 2.0}, null, {"id": "x", "more": 1}], "slots": [{"id": 1}], "isNew": 0, "volume": 3 } )");
    EXPECT_EQ(player.wins, 0.1);
    EXPECT_EQ(player.rank, Rank::Hunter);
    EXPECT_EQ(player.inner, 5);
    EXPECT_EQ(player.secret, 3);
    EXPECT_EQ(player.guns.size(), 3u);
    EXPECT_EQ(player.guns[0].id, 2);
    EXPECT_EQ(player.guns[2].id, 1);
    EXPECT_EQ(player.slots[0].id, 1);
    EXPECT_EQ(player.slots[1].id, 8);
    EXPECT_TRUE(player.isNew);
    EXPECT_EQ(player.volume, 3);
    EXPECT_EQ(global<Log>().lines.front(), "saved Player: Player.wins: expected a number");
    EXPECT_EQ(global<Log>().lines.size(), 4u);
}

TEST_F(SavedTest, DamagedDocumentsChangeNothing) {
    for (std::size_t length = 0; length < written.size(); ++length) {
        Player player;
        EXPECT_THROW(Restore(player, written.substr(0, length)), std::runtime_error) << length;
        EXPECT_EQ(player.name, "nobody");
    }
}

TEST(JsonTest, ReadsAllThatIsJsonAndNothingElse) {
    const struct {
        const char* text;
        const char* read;  // begins with "line" for a fault
    } cases[] = {
        {R"(["\u00e4\uD83D\uDE00\ud800x\/\b"])", "[\"\xC3\xA4\xF0\x9F\x98\x80\xEF\xBF\xBDx/\\u0008\"]"},
        {"[0, -0.5e+3, 1E5, true, null, {}, []]", "[0,-0.5e+3,1E5,true,null,{},[]]"},
        {"{\"a\": 1,\n\"b\" 2}", "line 2: expected ':'"},
        {"[1,]", "line 1: expected a value"},
        {"[1 2]", "line 1: expected ',' or ']'"},
        {"[01]", "line 1: expected ',' or ']'"},
        {"[1.]", "line 1: expected a digit"},
        {"[nul]", "line 1: expected a value"},
        {"\n\n\"open", "line 3: a text has no end"},
        {"[\"a\nb\"]", "line 1: a text has a control character"},
        {"[] x", "line 1: expected nothing more"},
        {"{\"a\": \"\\u12\"}", "line 1: expected four hexadecimal digits"},
    };
    for (const auto& [text, read] : cases) {
        std::string result;
        try {
            result = ToJson(ParseJson(text));
        } catch (const std::exception& error) {
            result = error.what();
        }
        EXPECT_EQ(result, read) << text;
    }
    EXPECT_THROW(ParseJson(std::string(100000, '[')), std::runtime_error) << "no depth may end the program";
    EXPECT_EQ(ToJson(ParseJson("{\"a\":[1,{\"b\":[]}]}"), true),
              "{\n  \"a\": [\n    1,\n    {\n      \"b\": []\n    }\n  ]\n}");
}

}
