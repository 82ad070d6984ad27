/*
 * Checks when the player may be asked for a rating, what his answers leave in the settings and
 * which parameters hold the question back. Start() writes a parameter file, restarts the engine
 * and brings the player's counters to the point where each condition is just met. A test then
 * changes one value and asks VantorRater again. A newer set of parameters can come from a server
 * and takes the place of the file's set if it is complete.
 */
#include "game/services/VantorRater.h"

#include "LocalServer.h"
#include "WholeEngine.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/SessionInfo.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupManager.h"

namespace tests {

using namespace game;

class VantorRaterTest : public WholeEngine {
protected:
    // Takes further JSON members, which are put after the defaults. A name that is then there
    // twice counts with its later value: "apprater_enabled": "True" follows "YES" and has to win.
    void Start(const std::string& changed = "") {
        std::string parameters = R"("apprater_config_id": "test", "apprater_config_url": "", "apprater_enabled": "YES",
            "apprater_trigger": "show_apprater_1", "apprater_link": "https://example.com/rate",
            "apprater_mail": "a@example.com", "apprater_kind": "1", "apprater_reward_soft": "500",
            "apprater_not_now_never_show": "2", "apprater_cond_gamesession": "3", "apprater_cond_game_counter": "3",
            "apprater_cond_minimum_game_balance": "2", "apprater_cond_minimum_win_in_row": "2")";
        if (!changed.empty()) parameters += ", " + changed;
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "project-plugin-params-config-and.txt") << "{\"parameters\": {" + parameters + "}}";
        Restart();
        GameDataHolder::Init();
        // These equal the thresholds above: 3 sessions, 3 games, a balance of 2 and 2 wins in a
        // row. The conditions ask for at least that much, so one less in any of them is enough to
        // hold the question back.
        PlayerData::Prefs().sessionCntRater = global<PlayerData>().gameCount = 3;
        global<SessionInfo>() = {.GameBalance = 2, .WonInARow = 2};
        VantorRater::Init();
    }
};

TEST_F(VantorRaterTest, WhoHasPlayedForAWhileIsAskedOnceInARun) {
    Start();
    global<SessionInfo>().WonInARow = 1;
    EXPECT_FALSE(VantorRater::CanShow());
    global<SessionInfo>().WonInARow = 2;
    const Ref<Popup> popup = VantorRater::Show();
    ASSERT_TRUE(popup);
    Frames(1);
    popup->Close();
    EXPECT_FALSE(VantorRater::CanShow());
    EXPECT_EQ(global<Settings>().GetInt("RaterSkips"), 1);
    // Closing the popup counted as the first skip. This is the second and reaches
    // apprater_not_now_never_show, so -1 is stored in place of 2.
    VantorRater::NoAction();
    EXPECT_EQ(global<Settings>().GetInt("RaterSkips"), -1) << "he has said it often enough";
}

TEST_F(VantorRaterTest, ATesterReadsWhatKeepsItBack) {
    Start();
    // One game against the three needed fails just this condition, while 3 sessions against 3
    // still pass, so the text must show a line of each kind.
    global<PlayerData>().gameCount = 1;
    const std::string text = VantorRater::GetDebugString();
    for (const char* line :
         {"Config download attempted: True\n", "Received config: False\n", "Config valid: -\n", "Config name: test\n",
          "Condition count: 4\n", "apprater_cond_gamesession => 3 [GEqualThan] 3 = True\n",
          "apprater_cond_game_counter => 1 [GEqualThan] 3 = False\n", "Variant: 1\n", "Skips to disable: 0/2"})
        EXPECT_NE(text.find(line), std::string::npos) << line << text;
}

TEST_F(VantorRaterTest, ARatingPaysOnceHeIsBack) {
    Start();
    const Ref<Popup> popup = VantorRater::Show();
    const int gold = PlayerItems::Get(Constants::GOLD_ID);
    // Claiming before rating pays nothing.
    popup->Call("TryClaim");
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold);
    popup->Call("Rate");
    Frames(100);
    // The 500 are apprater_reward_soft and are paid before "Claim" is called, which then has the
    // window closed.
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold + 500);
    popup->Call("Claim");
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
    EXPECT_EQ(global<Settings>().GetInt("Rater"), 1);
    EXPECT_EQ(global<Settings>().GetInt("RaterSkips"), 0);
}

TEST_F(VantorRaterTest, ANewerSetOfParametersCountsWhenItIsWhole) {
    // This set has a trigger of its own, "later", which tells it apart from the file's set with
    // show_apprater_1.
    const std::string rest = R"("apprater_config_id": "newer", "apprater_config_url": "https://example.com/rater",
        "apprater_enabled": "true", "apprater_trigger": "later", "apprater_cond_gamesession": "1",
        "apprater_cond_game_counter": "1", "apprater_cond_minimum_game_balance": "1")";
    const std::string row = R"(, "apprater_cond_minimum_win_in_row": "1")",
                      link = R"(, "apprater_link": "https://example.com")";
    // Only the first document is whole. The others lack a condition, have an empty link, give a
    // number where text is expected, are an array instead of an object, or are no JSON at all.
    const std::pair<std::string, bool> cases[] = {{"{" + rest + row + link + "}", true},
                                                  {"{" + rest + link + "}", false},
                                                  {"{" + rest + row + R"(, "apprater_link": ""})", false},
                                                  {"{" + rest + row + link + R"(, "apprater_kind": 1})", false},
                                                  {"[]", false},
                                                  {"lost", false}};
    for (const auto& [document, counts] : cases) {
        const LocalServer server(
            [&document](const std::string&, const LocalServer::Send& send) { send(LocalServer::Good(document)); });
        Start(R"("apprater_config_url": ")" + server.address + "\"");
        // No frame has passed since Start(), so the answer cannot have been taken in yet, and an
        // open download holds back the question.
        EXPECT_EQ(VantorRater::CanShowRaterForTrigger("later"), RaterShowResult::ConfigBeingDownloaded);
        Frames(30);
        EXPECT_EQ(VantorRater::CanShowRaterForTrigger("later") == RaterShowResult::Ok, counts) << document;
        // True just when the file's set is still in force, as the newer one waits for another
        // trigger.
        EXPECT_EQ(VantorRater::CanShow(), !counts) << document;
        // None of the documents names a mail address, so the file's own stays, whichever set
        // counts.
        EXPECT_EQ(VantorRater::GetMail(), "a@example.com");
    }
}

TEST_F(VantorRaterTest, SomeParametersSwitchItOff) {
    using enum RaterShowResult;
    // Each row but the last spoils one parameter. A link must be a web address, "True" does not
    // switch it on though "YES" and "true" do, and a threshold that is empty or no number fails
    // its condition instead of dropping it. The last row shows that the defaults pass.
    const std::pair<const char*, RaterShowResult> cases[] = {
        {R"("apprater_link": "")", WindowNotReady},
        {R"("apprater_link": "file:///etc/passwd")", WindowNotReady},
        {R"("apprater_enabled": "True")", IsNotEnabled},
        {R"("apprater_trigger": "show_apprater_2")", InactiveTrigger},
        {R"("apprater_cond_gamesession": "")", ConditionsNotSatisfied},
        {R"("apprater_cond_gamesession": "three")", ConditionsNotSatisfied},
        {"", Ok}};
    for (const auto& [changed, result] : cases) {
        Start(changed);
        EXPECT_EQ(VantorRater::CanShowRaterForTrigger("show_apprater_1"), result) << changed;
    }
    global<Device>().network = Device::Network::None;
    EXPECT_EQ(VantorRater::CanShowRaterForTrigger("show_apprater_1"), WindowNotReady);
    // Without a network the window is not ready either, and that is told first. Saying that it is
    // ready lets the check get as far as the connection.
    EXPECT_EQ(VantorRater::CanShowRaterForTrigger("show_apprater_1", {.isWindowReady = true}), NoConnection);
}

}
