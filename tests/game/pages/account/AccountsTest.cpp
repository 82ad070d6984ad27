// One player, two devices, one service.
#include "../../player/PlayerTest.h"
#include "LocalServer.h"
#include "engine/core/Random.h"
#include "engine/core/SafeFile.h"
#include "engine/program/Device.h"
#include "game/backend/AccountLinks.h"
#include "game/backend/CloudCopy.h"
#include "game/backend/PhpScript.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabHelper.h"
#include "game/backend/PlayFabPurchase.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/economy/ShopController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/modes/RankedScores.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/pages/account/SetLeaderboardNamePopup.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/pvp/PvPLeague.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"
#include "online/social/Facebook.h"
#include "online/store/Store.h"

#include <sys/stat.h>

namespace tests {

// Each device is a folder with its own settings, while all devices share one accounts.db in the
// folder above them, which stands for the service. Changing the device means starting the program
// again with another folder. Tests begin on the "desk" with an account already made, and reach the
// others through Use.
class AccountsTest : public PlayerTest {
protected:
    AccountsTest() { Use("desk"); }

    // Another device on the same service, or the same one started anew.
    void Use(const std::string& device, const online::Attempt& backend = {}) {
        // Has to come before the folder changes, since it saves what the running device still
        // holds in memory. Without it a test's last changes would be missing when it returns to
        // that device.
        PlayerPrefsController::QuickSavePrefs();
        setup.folder = (folder / device).string();
        StartAgain();
        // The backend is set up after the restart and before the login is launched, so the first
        // call already meets the shared file and the wanted behaviour of the service.
        global<online::Backend>().file = (folder / "accounts.db").string();
        global<online::Backend>().call = backend;
        RankedScores::Init();
        PvPLeague::Init();
        CoroutineManager::LaunchCoroutine(PlayFabConnection::Init());
        // Gives the login of the start time to end. With an answer time of several seconds it is
        // still under way afterwards, which some tests make use of.
        Frames(25);
    }
    // Makes file operations fail, or work again. The hook stays in place when the disk is free,
    // but then does nothing.
    static void FillDisk(bool isFull) {
        // Waits until pending writes are done, so that the hook isn't exchanged while one is
        // running and earlier changes still reach the disk.
        global<Settings>().Finish();  // another thread writes
        global<FileOperations>().before = [isFull](std::string_view, const std::string&) {
            if (isFull) throw std::runtime_error("no space left");
        };
    }
    // Runs frames until the answer is there, at most 300. It also demands that the answer was
    // still open when the call returned, so a refusal that is given within the call itself must be
    // read with the answer's own Get() instead.
    template<class T> T Get(const Answer<T>& answer) {
        EXPECT_FALSE(answer.IsGiven()) << "never inside the call";
        for (int i = 0; i < 300 && !answer.IsGiven(); ++i) Frames(1);
        return answer.Get();
    }
    // The service is gone once the log has told of this step.
    void BreakOffAfter(std::string_view step) {
        // The steps are recognised by their log lines, so the log has to be on before the awaited
        // step ends.
        global<PlayFabHelper>().logEnable = true;
        const auto& lines = global<Log>().lines;
        // Looks at the last line alone and once per frame, so the step must still be the latest
        // entry when its frame is over.
        const auto isDone = [&] { return !lines.empty() && lines.back().find(step) != std::string::npos; };
        for (int i = 0; i < 300 && !isDone(); ++i) Frames(1);
        // A failed ASSERT leaves this helper only. The calling test goes on.
        ASSERT_TRUE(isDone()) << step;
        global<online::Backend>().call.fails = true;
    }
    static std::string Id() { return global<PlayFabAuthentication>().playFabId; }
    static constexpr const char *mail = "anna@example.com", *password = "over the hills";
};

// A name made by the first start is kept in the service and in the player's own state. Starting
// again in the same folder finds the same account, while a new folder gets another one.
TEST_F(AccountsTest, TheFirstStartMakesAnAccountWithANameAndLaterOnesComeBackToIt) {
    EXPECT_TRUE(PlayFabConnection::IsLogged());
    const std::string id = Id(), name = PlayFabConnection::GetPlayerName();
    EXPECT_TRUE(name.starts_with("Hunter ")) << name;
    EXPECT_EQ(Prefs().leaderboardNick, name);
    Use("desk");
    EXPECT_EQ(Id(), id);
    EXPECT_EQ(PlayFabConnection::GetPlayerName(), name);
    Use("couch");
    EXPECT_NE(Id(), id);

    // Settings are written by another thread, so the file may be incomplete or absent until this
    // returns.
    global<Settings>().Finish();
    for (const char* file : {"couch/settings.json", "accounts.db"}) {
        // The word struct is needed, because the function stat hides the type of the same name.
        struct stat about{};
        ASSERT_EQ(stat((folder / file).c_str(), &about), 0);
        // Only the nine permission bits are compared: the owner may read and write, and nobody
        // else may do either.
        EXPECT_EQ(about.st_mode & 0777, 0600u) << file;
    }
}

TEST_F(AccountsTest, ANewIdBeginsWithTheMomentAndThenNobodyCanGuessIt) {
    // The digits are year, month, day, hour, minute, second and three places of milliseconds, each
    // padded with zeros. So 9:05:07 and 0.004 seconds end in 090507004.
    const std::pair<Date, const char*> cases[] = {{Date::Of(2020, 2, 1, 9, 5, 7) + 0.004, "20200201090507004"},
                                                  {Date::Of(2019, 12, 31, 23, 59, 59) + 0.999, "20191231235959999"}};
    for (const auto& [now, digits] : cases) {
        global<Clock>().utc = now.seconds;
        const std::string id = PlayFabAuthentication::NewCustomId();
        EXPECT_TRUE(id.starts_with(digits)) << id;
        // The moment takes 17 characters, which leaves 10 to 20 for the rest.
        EXPECT_GE(id.size(), 27u);
        EXPECT_LE(id.size(), 37u);
        // No frame runs between the two calls, so the moment is the same and the difference has to
        // come from the rest.
        EXPECT_NE(id, PlayFabAuthentication::NewCustomId());
    }
}

// A login that is asked for while the new account is being made must not bring the old one back.
// The player ends on a different id, with a generated name that differs from his former one.
TEST_F(AccountsTest, WhoBeginsAnewHasANameOfHisOwn) {
    const std::string id = Id(), name = PlayFabConnection::GetPlayerName();
    PlayFabConnection::Logout();
    const Answer<Outcome> account = PlayFabConnection::CreateAccount();
    PlayFabConnection::Login();  // somebody else sees that nobody is logged in
    ASSERT_TRUE(Get(account).IsGood());
    // Leaves time for whatever the second request may still do, since it could undo the result
    // after the first answer.
    Frames(20);
    EXPECT_NE(Id(), id);
    EXPECT_TRUE(global<PlayFabAuthentication>().displayName.starts_with("Hunter "));
    EXPECT_NE(PlayFabConnection::GetPlayerName(), name);
}

// The failed attempt with an unknown address must leave nothing behind that sends the next start
// to the wrong account. The restart shows which id the device has remembered.
TEST_F(AccountsTest, ANewAccountStaysThePlayersOwnThoughHeTriedToChangeToAnotherBefore) {
    EXPECT_EQ(Get(PlayFabConnection::LoginWithMailData(mail, password)).error, ErrorType::AccountNotFound);
    ASSERT_TRUE(Get(PlayFabConnection::CreateAccount()).IsGood());
    const std::string id = Id();
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    Use("desk");
    EXPECT_EQ(Id(), id);
}

TEST_F(AccountsTest, OfflineThePlayerHasTheNameOfTheAccountThatHeWasLastIn) {
    // A service that fails each call, as for a device without a connection.
    online::Attempt away;
    away.fails = true;
    Get(PlayFabConnection::LinkAccounts(mail, password));
    Get(PlayFabConnection::ChangeName("Anna"));
    // Goes through both ways of ending the choice after a login: the couch puts its own progress
    // into the account, the train takes the account's. Either must make the device remember the
    // account's name.
    for (const bool keepsLocal : {true, false}) {
        const std::string device = keepsLocal ? "couch" : "train";
        Use(device);
        PassTutorial();
        int arrivals = 0;
        // Counts how often the device is told that it has settled on an account. The login alone
        // must not raise it, and the finished choice must raise it once.
        global<PlayFabConnection::Events>().arrived.Add(nullptr, [&] { ++arrivals; });
        ASSERT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
        EXPECT_EQ(arrivals, 0) << "he may still go back";
        if (keepsLocal) Get(PlayFabConnection::KeepLocalProgress());
        else PlayFabConnection::TakeCloudProgress(Get(PlayFabConnection::GetPlayerPrefs()));
        EXPECT_EQ(arrivals, 1) << "what he has won there can be loaded";
        // Starts the same device again without the service, so the name can only come from what
        // the device has stored.
        Use(device, away);
        EXPECT_EQ(PlayFabConnection::GetPlayerName(), "Anna") << device;
    }
    Use("desk");
    Get(PlayFabConnection::ChangeName("Berta"));
    // One start with the service lets the couch learn the new name. Only then can the start
    // without it show "Berta".
    Use("couch");
    Use("couch", away);
    EXPECT_EQ(PlayFabConnection::GetPlayerName(), "Berta") << "he changed it elsewhere";
}

TEST_F(AccountsTest, AnAccountWithAnAddressButNoNameYetGetsThePlayersOwn) {
    online::Attempt away;
    away.fails = true;
    // Starting without the service leaves the device with no account and so with no generated
    // name, which makes room for the one set below.
    Use("couch", away);
    PassTutorial();
    // Use saves the player's state before it restarts, so this name is still there for the second
    // start, which has to give it to the account.
    Prefs().leaderboardNick = "Anna";
    global<online::Backend>().call = {};
    ASSERT_TRUE(Get(PlayFabConnection::Login()).IsGood());
    // The address is linked before any name is sent. An account with an address must therefore not
    // be taken for one that already has its name.
    ASSERT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    ASSERT_EQ(global<PlayFabAuthentication>().displayName, "") << "the program ends before it has one";
    Use("couch");
    EXPECT_EQ(global<PlayFabAuthentication>().displayName, "Anna");
}

TEST_F(AccountsTest, TheLogTellsWhatEachScriptDidAndWhatItSaid) {
    auto& gate = global<PlayFabHelper>();
    // Two switches: one for the lines about each call, the other for what the script itself has
    // logged.
    gate.logEnable = gate.serverLogEnable = true;
    const auto& lines = global<Log>().lines;
    const std::size_t before = lines.size();
    Get(PlayFabHelper::CheckSessionTicket());
    // One call adds exactly two lines, first the script's own and then the one with the time it
    // took.
    ASSERT_EQ(lines.size(), before + 2);
    EXPECT_EQ(lines[before], "[Playfab][PlayFabAuthentication] server log: CheckSessionTicket ends with 0");
    EXPECT_TRUE(lines[before + 1].starts_with("[Playfab][PlayFabAuthentication] CheckSessionTicket is done after "));

    global<online::Backend>().call.fails = true;
    Get(PlayFabHelper::CheckSessionTicket());
    EXPECT_TRUE(lines.back().starts_with("[Playfab][PlayFabAuthentication] CheckSessionTicket failed: 1123 "));
    // With sending switched off the call fails inside itself. No frame has to run before its line
    // is in the log.
    gate.sendEnable = false;
    PlayFabHelper::CheckSessionTicket();
    EXPECT_EQ(lines.back(), "[Playfab][PlayFabAuthentication] CheckSessionTicket failed: 55");
}

// Follows one address from the device where it is linked to a second device, through the refusals,
// a choice that is left unfinished and one that is completed.
TEST_F(AccountsTest, AnAddressCarriesTheProgressToAnotherDevice) {
    const std::string id = Id();
    EXPECT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    PlayerItems::Set(Constants::GOLD_ID, 77'000);
    Frames(600);  // the last ones change nothing but the time played
    // Read before the upload. The couch must later show the same time within a second, which
    // proves that the playing time travels with the copy.
    const float played = PlaytimeTimer::GetWholeTime();
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());

    Use("couch");
    const std::string ownId = Id();
    // The address already belongs to the desk's account, so the couch can't link it and has to log
    // in instead.
    EXPECT_EQ(Get(PlayFabConnection::LinkAccounts(mail, password)).error, ErrorType::EmailAddressNotAvailable);
    EXPECT_EQ(Get(PlayFabConnection::LoginWithMailData(mail, "over the hill")).error,
              ErrorType::InvalidEmailOrPassword);
    EXPECT_EQ(Get(PlayFabConnection::LoginWithMailData("b@example.com", password)).error, ErrorType::AccountNotFound);
    // None of the three refusals may move the device away from its own account.
    EXPECT_EQ(Id(), ownId);
    // The device is in the desk's account from here on, but the choice between the two states of
    // progress is still open.
    ASSERT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
    EXPECT_EQ(Id(), id);
    // Refused within the call, which is why the answer is read without running frames.
    EXPECT_FALSE(PlayFabConnection::SendPrefs().Get().IsGood()) << "it would overwrite what may be chosen";

    // Left in the middle of the choice, the device is on its own account again.
    Use("couch");
    EXPECT_EQ(Id(), ownId);

    ASSERT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
    const PrefsOutcome copy = Get(PlayFabConnection::GetPlayerPrefs());
    ASSERT_TRUE(copy.IsGood());
    // Completes the choice. From now on a restart comes back to this account, where the restart
    // before the choice led to the device's own.
    PlayFabConnection::TakeCloudProgress(copy);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 77'000);
    EXPECT_NEAR(PlaytimeTimer::GetWholeTime(), played, 1);
    Use("couch");
    EXPECT_EQ(Id(), id);
}

// His gold stands for all that he has. Each time he starts the game, answers if he is asked, and wins some.
TEST_F(AccountsTest, WhoGoesOnWithHisAccountOnAnotherDeviceLosesNothingThatHeHasNotChosenToLose) {
    enum Start { goesOn, follows, answersLater, keepsDevices, takesAccounts, isOldVersion };  // which sends unasked
    enum Service { answers, losesAnswer, fails, isAway };  // from the first hunt on; isAway: from the start
    // Each row is one start of the game. In the second the service takes the copy but its answer
    // is lost, so the account has 120 though the device doesn't know it. In the third the copy
    // doesn't arrive and 120 stays. The fourth must then send 140 without a question, since the
    // account holds nothing but the couch's own earlier state.
    const struct {
        const char* device;
        Start start;
        int gold, inAccount;  // after the turn
        Service service = answers;
    } turns[] = {{"couch", goesOn, 110, 110},        {"couch", goesOn, 120, 120, losesAnswer},
                 {"couch", goesOn, 130, 120, fails}, {"couch", goesOn, 140, 140},
                 {"desk", goesOn, 100, 140, isAway},  // he only looks at the menu
                 {"desk", follows, 150, 150},        {"couch", goesOn, 145, 150, isAway},
                 {"couch", answersLater, 146, 150},  {"couch", keepsDevices, 160, 160},
                 {"desk", takesAccounts, 170, 170},  // the only one that still has what he gave up on the couch
                 {"couch", follows, 180, 180},       {"desk", isOldVersion, 185, 185},  // over the couch's
                 {"couch", keepsDevices, 190, 190},  {"desk", isOldVersion, 200, 200},
                 {"desk", goesOn, 210, 210},  // the new version's first start
                 {"couch", takesAccounts, 220, 220}};
    const auto copy = [this] { return Get(PlayFabConnection::GetPlayerPrefs()); };
    const auto gold = [] { return PlayerItems::Get(Constants::GOLD_ID); };
    Prefs().tierProgress[0].tierStoryMissionNo = 2;  // else he begins anew with each start
    // Brings the gold to exactly 100, the amount from which the table counts.
    PlayerItems::Add(Constants::GOLD_ID, 100 - gold());
    Get(PlayFabConnection::LinkAccounts(mail, password));
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    // Puts the couch into the same account with the same progress, so that both devices begin the
    // table level.
    Use("couch");
    Get(PlayFabConnection::LoginWithMailData(mail, password));
    PlayFabConnection::TakeCloudProgress(copy());
    for (const auto& turn : turns) {
        SCOPED_TRACE(std::string(turn.device) + " " + std::to_string(turn.gold));
        // Six hours pass between two turns.
        setup.utc = global<Clock>().utc + Date::oneDay / 4;
        online::Attempt service;
        // Only a service that is away is missing during the start. The other troubles begin
        // further down, after the question has been answered.
        service.fails = turn.service == isAway;
        Use(turn.device, service);
        Frames(20);
        // Has a text when the account holds progress that this device hasn't taken over yet. It is
        // fetched before the answer, because takesAccounts needs it below.
        const PrefsOutcome others = PlayFabConnection::GetOthersProgress();
        if (turn.start != isOldVersion) {
            EXPECT_EQ(others.text.empty(), turn.start == goesOn);
            // Marks a setting that belongs to the device. Following the account's progress must
            // leave it as it is.
            Prefs().soundVolume = float(turn.gold);
            // Only a device that would lose nothing may follow unasked. The desk's energy was
            // spent in its turn without the service, and it must follow all the same: spent energy
            // is no loss.
            EXPECT_EQ(PlayFabConnection::FollowOthers(), turn.start == follows);
            EXPECT_EQ(Prefs().soundVolume, float(turn.gold)) << "the device's own";
        }
        if (turn.start == keepsDevices || turn.start == isOldVersion)
            EXPECT_TRUE(Get(PlayFabConnection::KeepLocalProgress()).IsGood());
        if (turn.start == takesAccounts) PlayFabConnection::TakeCloudProgress(others);
        // Changes the state in each turn, also in the one where the gold stays at 100.
        PlayerItems::Spend(Constants::ENERGY_ID, 1);
        PlayerItems::Add(Constants::GOLD_ID, turn.gold - gold());
        auto& backend = global<online::Backend>();
        // Set after the question is answered, because keeping the device's progress needs a
        // working upload.
        backend.losesAnswers = turn.service == losesAnswer;
        backend.call.fails = turn.service == fails || turn.service == isAway;
        // Has to decide by itself whether to send. After answersLater it must not, so the account
        // stays at 150 while the couch has 146.
        PlayFabConnection::KeepCopy();
        Frames(20);
        backend.losesAnswers = backend.call.fails = false;
        // The account isn't read after such a turn, so the second number in its row is not
        // compared.
        if (turn.service == isAway) continue;
        EXPECT_EQ(PlayerPrefsController::ReadPrefs(copy().text)->GetItem(Constants::GOLD_ID), turn.inAccount);
        if (turn.start != isOldVersion) continue;
        // Removes the marks from the device and from the account, which leaves the state that a
        // version without them would have left. The next start has to manage without them.
        global<Settings>().Remove(PlayerPrefsController::marksKey);
        Get(backend.UpdateUserData({}, {CloudCopy::marksKey}));
    }
}

// Two copies of the desk's folder stand for devices that fell behind: one with an older but whole
// state, one whose latest state is unreadable. Both have to come up with the older gold and then
// take the newer from the account without a question.
TEST_F(AccountsTest, WhoseDeviceHasOnlyAnOlderStateLeftGetsTheNewerOneFromHisAccount) {
    Prefs().tierProgress[0].tierStoryMissionNo = 2;
    Get(PlayFabConnection::LinkAccounts(mail, password));
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    PlayerItems::Add(Constants::GOLD_ID, 5);  // which is saved, but never sent
    Use("desk");
    // The files are copied directly, so all writes have to be finished first. The same goes for
    // the second copy below.
    global<Settings>().Finish();
    std::filesystem::copy(folder / "desk", folder / "copied");
    // Happens after the first copy was made, so "copied" is behind the account by exactly these
    // 50.
    PlayerItems::Add(Constants::GOLD_ID, 50);
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    const int gold = PlayerItems::Get(Constants::GOLD_ID);

    // Overwrites the stored state with a text that breaks off in the middle of a name. The restart
    // has to fall back on an earlier state instead of beginning anew.
    global<Settings>().SetText("PlayerState", "{\"rank\": 3, \"ite");
    global<Settings>().Finish();
    std::filesystem::copy(folder / "desk", folder / "damaged");
    for (const char* device : {"copied", "damaged"}) {
        Use(device);
        Frames(20);
        // Checked before following, to prove that the older state itself was found and that the
        // gold doesn't come from the account yet.
        EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold - 50) << device;
        EXPECT_TRUE(PlayFabConnection::FollowOthers()) << device;
        EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold) << device;
    }
}

TEST_F(AccountsTest, WhoHasBoughtSomethingElseForTheSamePriceIsAskedWhoHasOnlyPutThingsOnIsNot) {
    // Fetched through a call each time, because a restart brings another player state and an old
    // reference would point into the former one.
    const auto rifle = []() -> OwnedGunData& { return Prefs().ownedSniperRifles[1]; };
    // Both purchases cost 100 gold and differ only in the part, so the amount of gold can't tell
    // them apart.
    const auto buy = [&](UpgradableParts part) {
        rifle().UpgradePart(part);
        PlayerItems::Spend(Constants::GOLD_ID, 100);
    };
    Prefs().tierProgress[0].tierStoryMissionNo = 2;  // else he begins anew with each start
    rifle().UpgradeWeaponLevel();
    // The addon is owned before the folders are copied, so putting it on later adds nothing to
    // what the player has.
    Prefs().itemsBackPack.AddAddon(1, 1);
    Get(PlayFabConnection::LinkAccounts(mail, password));
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    global<Settings>().Finish();
    // All three devices start from the same state, in the same account.
    for (const char* device : {"couch", "train"}) std::filesystem::copy(folder / "desk", folder / device);
    buy(UpgradableParts::Barrel);
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    // The account ends 50 below the common state and the couch 100 below it. By its gold the couch
    // would lose nothing by following. What it would lose is the upgrade for its ammunition.
    PlayerItems::Add(Constants::GOLD_ID, 50);
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());

    Use("couch");
    buy(UpgradableParts::Ammo);
    EXPECT_FALSE(PlayFabConnection::FollowOthers());
    Use("train");
    // Only puts something owned into a slot. That is no progress that could be lost, so the device
    // follows without a question.
    rifle().PutAddonInSlot(0, 1);
    EXPECT_TRUE(PlayFabConnection::FollowOthers());
}

TEST_F(AccountsTest, APasswordIsCountedByLetters) {
    std::string verse;
    // Each of these letters takes two bytes in UTF-8. The verse is 100 letters and 200 bytes and
    // must be accepted, while one more letter is too many. Three letters are too few, though they
    // fill six bytes.
    for (int i = 0; i < 100; ++i) verse += "ж";
    EXPECT_EQ(Get(PlayFabConnection::LinkAccounts(mail, "жжж")).error, ErrorType::InvalidPassword);
    EXPECT_EQ(Get(PlayFabConnection::LinkAccounts(mail, verse + "ж")).error, ErrorType::InvalidPassword);
    EXPECT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, verse)).IsGood());
}

TEST_F(AccountsTest, TheAccountIsOpenOnOneDeviceAtATime) {
    Get(PlayFabConnection::LinkAccounts(mail, password));
    Use("couch");
    Get(PlayFabConnection::LoginWithMailData(mail, password));
    // Ends the choice, since uploads are refused while it is open. The check after it shows that
    // the ticket is valid before the other device comes in.
    EXPECT_TRUE(Get(PlayFabConnection::KeepLocalProgress()).IsGood());
    EXPECT_TRUE(Get(PlayFabHelper::CheckSessionTicket()).IsGood());

    // Stands for a login on another device, which makes the ticket held here out of date.
    global<online::Backend>().OpenElsewhere();
    EXPECT_EQ(Get(PlayFabHelper::CheckSessionTicket()).error, ErrorType::WrongSessionTicket);
    // The upload must report more than a failure: by its number the caller can tell that the
    // account is in use elsewhere.
    const Outcome upload = Get(PlayFabConnection::SendPrefs());
    EXPECT_EQ(upload.Code(), 1100);
    EXPECT_TRUE(upload.IsPlayedElsewhere());
}

TEST_F(AccountsTest, WhoLogsInAnewWhileHisCopyIsOnItsWayIsNotTakenForSomebodyElse) {
    Get(PlayFabConnection::LinkAccounts(mail, password));
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    // Holds the answer to the upload back for three seconds, while the login below is answered at
    // once. So the new session is there before the upload's answer arrives.
    global<online::Backend>().call.answerTime = 3;
    const Answer<Outcome> copy = PlayFabConnection::SendPrefs();
    Frames(3);
    global<online::Backend>().call.answerTime = 0;
    ASSERT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    // The ticket has changed in between but the account hasn't. The late answer still belongs to
    // this player and counts as a success.
    EXPECT_TRUE(Get(copy).IsGood());
}

TEST_F(AccountsTest, AFailedUploadLeavesTheWayBack) {
    const std::string deskId = Id();
    Get(PlayFabConnection::LinkAccounts(mail, password));
    Use("couch");
    const std::string ownId = Id();
    Get(PlayFabConnection::LoginWithMailData(mail, password));
    EXPECT_EQ(Id(), deskId);
    global<online::Backend>().call.fails = true;
    // The upload would have ended the choice in favour of the device. As it failed, the device
    // must still be able to return to its own account.
    EXPECT_FALSE(Get(PlayFabConnection::KeepLocalProgress()).IsGood());
    // The way back needs the service too. After this failure the device is in neither account for
    // certain, so it must not claim the address as its own.
    EXPECT_FALSE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    EXPECT_FALSE(PlayFabConnection::HasIdentity()) << "the address belongs to the other account";
    global<online::Backend>().call.fails = false;
    EXPECT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
    // Once the service answers again, the own account is still reachable, even after another login
    // to the one with the address.
    EXPECT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    EXPECT_EQ(Id(), ownId);
}

TEST_F(AccountsTest, WhoBeganOfflineHasAWayBackToo) {
    Get(PlayFabConnection::LinkAccounts(mail, password));
    const std::string deskId = Id();
    online::Attempt away;
    away.fails = true;
    // No account could be made at this start, so the device has nothing yet to return to.
    Use("couch", away);
    EXPECT_FALSE(PlayFabConnection::IsLogged());
    // The answer takes a second, so the service can come back while the first step of this login
    // is still waiting for its failure.
    away.answerTime = 1;
    global<online::Backend>().call = away;
    const auto tooEarly = PlayFabConnection::LoginWithMailData(mail, password);
    Frames(3);
    global<online::Backend>().call = {};
    EXPECT_FALSE(Get(tooEarly).IsGood()) << "he has no account yet that he could come back to";
    // With the service back, the login first makes an own account for the device and then changes
    // to the one with the address.
    ASSERT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
    EXPECT_EQ(Id(), deskId);
    EXPECT_FALSE(PlayFabConnection::SendPrefs().Get().IsGood());
    Use("couch");
    // The choice was not completed, so the restart leads to the device's own account, which was
    // made on the way.
    EXPECT_NE(Id(), deskId);
}

TEST_F(AccountsTest, ACallThatIsNeverAnsweredFailsInTheEnd) {
    // The backend leaves the call open for good. The failure has to come from the caller's own
    // time limit, and within the 300 frames that Get waits.
    global<online::Backend>().call.answerTime = online::Attempt::never;
    EXPECT_FALSE(Get(PlayFabConnection::SendPrefs()).IsGood());
}

TEST_F(AccountsTest, ADamagedFileOfAccountsGivesWayToANewOne) {
    const std::string id = Id();
    // Ends the program before its database is overwritten, so nothing still has the file open or
    // writes to it later.
    running.reset();
    std::ofstream(folder / "accounts.db", std::ios::binary) << std::string(20'000, 'x');
    // Use begins by saving the state of a running game, so there must be one before it is called.
    StartAgain();
    Use("desk");
    EXPECT_TRUE(PlayFabConnection::IsLogged());
    EXPECT_NE(Id(), id);
    // The unreadable file is put aside under another name and not deleted.
    EXPECT_TRUE(std::filesystem::exists(folder / "accounts.db.damaged"));
}

TEST_F(AccountsTest, AReceiptCountsOnce) {
    // A receipt is JSON whose payload is itself a text with JSON in it, which holds the bought
    // data and its signature. That is the form read for the platform set below.
    const char* receipt = R"({"Payload": "{\"json\": \"{}\", \"signature\": \"abc\"}"})";
    global<Device>().platform = "android";
    EXPECT_TRUE(Get(PlayFabPurchase::ProcessPurchase("gold1", receipt)).IsGood());
    // The same receipt a second time has to be refused, or one payment could be credited twice.
    EXPECT_EQ(Get(PlayFabPurchase::ProcessPurchase("gold1", receipt)).error, ErrorType::ReceiptAlreadyUsed);
    // Nothing of the receipt may stay behind in the settings once it has been dealt with.
    EXPECT_FALSE(global<Settings>().Has("PF_gpSig"));
    // A receipt that isn't JSON is refused within the call, before the service is asked.
    EXPECT_EQ(PlayFabPurchase::ProcessPurchase("gold1", "none").Get().error, ErrorType::InvalidParams);
}

TEST_F(AccountsTest, WhatIsBoughtIsInTheCopyAtOnce) {
    Get(PlayFabConnection::LinkAccounts(mail, password));
    // Puts a copy without the purchase into the account, so the difference found at the end must
    // come from a later upload.
    ASSERT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    const int before = PlayerItems::Get(Constants::DIAMOND_ID);
    global<online::Store>().BeTest("test");
    // The shop has to be set up before the purchase, so that something is there to receive what
    // the store delivers.
    ShopController::Init();
    Frames(30);
    global<online::Store>().Buy("gun1_pack_default");
    // No upload is asked for here. Within these frames the purchase has to be credited and sent by
    // itself.
    Frames(60);
    const auto copy = PlayerPrefsController::ReadPrefs(Get(PlayFabConnection::GetPlayerPrefs()).text);
    EXPECT_EQ(copy->GetItem(Constants::DIAMOND_ID), before + 150);
}

// Cuts a copy into at most ten pieces of up to 10,000 units each and joins them again. Each case
// must give back exactly the text it began with.
TEST_F(AccountsTest, ACopyIsCutIntoPiecesThatReplaceAnEarlierOne) {
    std::string noise;
    // Random text can hardly be packed smaller, so its size decides. 100,000 characters fill the
    // ten pieces exactly, and one more doesn't fit.
    for (int i = 0; i < 100'001; ++i) noise += char(RandomWhole(1, 127));
    // Pieces are measured in UTF-16 units. After 9,999 x the é makes 10,000 and fits, while the
    // deer counts as two and needs a second piece. The 10,001 x aren't packed, since two pieces
    // hold them. The 500,000 x are beyond ten pieces and shrink into one when packed.
    const struct {
        std::string text;
        int pieces;
    } cases[] = {{"", 0},
                 {std::string(10'000, 'x'), 1},
                 {std::string(10'001, 'x'), 2},
                 {std::string(9'999, 'x') + "é", 1},
                 {std::string(9'999, 'x') + "🦌", 2},
                 {noise.substr(1), 10},
                 {std::string(500'000, 'x') + "🦌", 1}};
    for (const auto& [text, pieces] : cases) {
        const auto copy = CloudCopy::Of(text);
        ASSERT_TRUE(copy) << text.size();
        EXPECT_EQ(copy->data.Count(), pieces) << text.size();
        // The keys that aren't filled are removed: with one piece, the other nine. Otherwise
        // pieces of a longer, earlier copy would be joined to the new one.
        EXPECT_EQ(copy->keysToRemove.size(), std::size_t(10 - pieces)) << text.size();
        EXPECT_EQ(CloudCopy::Join(copy->data), text);
    }
    // The first piece ends one unit short of the limit, so that the deer moves into the second as
    // a whole.
    EXPECT_EQ(*CloudCopy::Of(cases[4].text)->data.Find("prefsKey_1"), "🦌") << "no letter is cut";
    EXPECT_FALSE(CloudCopy::Of(noise));
    // All of these begin like a packed copy, but the size or the content is missing, the size is
    // absurd, or the content doesn't fit it. None may pass as a text.
    for (const char* faulty : {"packed:", "packed:5:", "packed:99999999999:AAAA", "packed:5:A", "packed:5:AAAA"})
        EXPECT_FALSE(CloudCopy::Join({{"prefsKey_0", faulty}})) << faulty;
}

TEST_F(AccountsTest, ACopyThatCantBeReadIsAFaultAndNotMissing) {
    // An account without a copy gives an empty text, which is how a new player looks.
    EXPECT_EQ(Get(PlayFabConnection::GetPlayerPrefs()).text, "");
    // Written past CloudCopy, so that the stored text breaks off in the middle. If this were
    // reported as missing, the player could be taken for a new one.
    Get(global<online::Backend>().UpdateUserData({{"prefsKey_0", "{\"rank\": 3, \"ite"}}, {}));
    EXPECT_FALSE(Get(PlayFabConnection::GetPlayerPrefs()).IsGood());
}

TEST_F(AccountsTest, AScriptIsRefusedWhenItIsCalledTooOften) {
    // Four calls in quick succession are let through. The fifth and sixth are refused on the spot,
    // without a request to the service.
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(Get(PlayFabHelper::CheckSessionTicket()).IsGood()) << i;
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(PlayFabHelper::CheckSessionTicket().Get().error, ErrorType::RequestRateLimitExceeded);
    // Two refusals, but only one event: the service is told once and not for each refused call.
    EXPECT_EQ(global<online::Backend>().events, std::vector<std::string>{"IntervalExceeded"});
    // After a pause the same script may be called again.
    Frames(200);
    EXPECT_TRUE(Get(PlayFabHelper::CheckSessionTicket()).IsGood());

    // Logins are never held up, and each board counts for itself.
    const double begin = global<Clock>().realTime;
    for (int i = 0; i < 6; ++i) EXPECT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood()) << i;
    for (int round = 0; round < 2; ++round)
        for (int tier = 1; tier <= 5; ++tier) {
            // Asks for five boards twice each. Ten calls of one script would be over its limit if
            // they were counted together.
            const auto players = PlayfabPrizeLeaderboard::LoadPlayers("survival_tier" + std::to_string(tier) + "_1d");
            // Waits by hand, because this answer may already be there when the call returns, and
            // Get would count that as a fault.
            for (int i = 0; i < 20 && !players.IsGiven(); ++i) Frames(1);
            EXPECT_TRUE(players.Get().IsGood()) << tier;
        }
    // Both questions are repeated six times, more than the limit above allows for a single script,
    // and each must still be answered well.
    for (int i = 0; i < 6; ++i) {  // a page after the other may ask for these
        const auto boards = PlayfabPrizeLeaderboard::GetPrizeLeaderboardData(),
                   prizes = PlayfabPrizeLeaderboard::LoadRewards();
        Frames(5);
        EXPECT_TRUE(boards.Get().IsGood() && prizes.Get().IsGood()) << i;
    }
    // Shows that the calls weren't simply delayed until the limit had passed.
    EXPECT_LT(global<Clock>().realTime - begin, 10);

    // Calls that nobody heard don't count either.
    global<online::Backend>().call.fails = true;
    // Six failures in a row would use up the limit if they counted. The call after them must reach
    // the service, which then says that there is nothing to collect.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(Get(PvPLeague::ClaimRewards()).error, ErrorType::PlayFab) << i;
    global<online::Backend>().call = {};
    EXPECT_EQ(Get(PvPLeague::ClaimRewards()).error, ErrorType::NoRewardToCollect);
}

TEST_F(AccountsTest, WhatIsTooLongForAScriptIsCountedByLetters) {
    // Builds an argument of that many two-byte letters. 29,000 of them are 58,000 bytes and still
    // pass, so it is letters that count.
    const auto ask = [](int count) {
        Value parameters = Value::OfKind(Value::Named);
        std::string text;
        for (int i = 0; i < count; ++i) text += "ä";
        parameters.Add("Text", text);
        return PlayFabHelper::ExecuteCloudScript("CheckSessionTicket", parameters);
    };
    EXPECT_TRUE(Get(ask(29'000)).IsGood());
    // Refused before anything is sent. The service only hears of it through the event below.
    EXPECT_EQ(ask(30'000).Get().message, "Argument to big");
    EXPECT_EQ(global<online::Backend>().events, std::vector<std::string>{"ArgumentToBig"});
}

// Three ways back after a start without the service: an upload that logs in first, a network that
// is reported again, and a network that is reported while a login from before is still waiting to
// fail.
TEST_F(AccountsTest, WhoBeganOfflineIsLoggedInOnceTheServiceIsThere) {
    online::Attempt away;
    away.fails = true;
    Use("couch", away);
    EXPECT_FALSE(PlayFabConnection::IsLogged());
    global<online::Backend>().call = {};
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood()) << "before an upload";

    // Without a session, the report of the network alone has to bring the player back in.
    PlayFabConnection::Logout();
    global<Global>().OnNetworkStateChanged.Raise(true);
    Frames(20);
    EXPECT_TRUE(PlayFabConnection::IsLogged());

    PlayFabConnection::Logout();
    away.answerTime = 1;
    global<online::Backend>().call = away;
    const auto lost = PlayFabConnection::Login();
    // Sends the login out while the service is still away. It is lost, whatever the service does
    // afterwards.
    Frames(1);
    global<online::Backend>().call = {};
    // The lost login still occupies the place of a running one. The report must be remembered
    // until that has failed, and a new attempt must follow.
    global<Global>().OnNetworkStateChanged.Raise(true);
    EXPECT_FALSE(Get(lost).IsGood());
    Frames(20);
    EXPECT_TRUE(PlayFabConnection::IsLogged()) << "though a login was under way that had begun without it";
}

TEST_F(AccountsTest, TheFirstLookAtANetworkThatWasThereAddsNoLoginToTheOneUnderWay) {
    online::Attempt away;
    away.fails = true;
    // Keeps the start's login waiting beyond the frames that Use runs.
    away.answerTime = 4;
    Use("couch", away);
    global<online::Backend>().call = {};
    // The first report after a start tells nothing new, since the login under way already counted
    // on the network. It must not lead to a second attempt, unlike a network that really came
    // back.
    global<Global>().OnNetworkStateChanged.Raise(true);
    // This call joins the login under way and shares its failure, although the service would
    // answer a new one by now.
    EXPECT_FALSE(Get(PlayFabConnection::Login()).IsGood()) << "the start's own";
    Frames(20);
    EXPECT_FALSE(PlayFabConnection::IsLogged());
}

TEST_F(AccountsTest, AScoreThatWaitsIsSentOnceTheNetworkIsBack) {
    const std::string board = SurvivalLeaderboard::GetLeaderBoardName(1);
    // A score that waits is kept in the settings under the name of its board, so it also survives
    // the end of the program. The frames before the look give a sending time to finish.
    const auto isWaiting = [&] {
        Frames(20);
        return global<Settings>().Has("ScoreToSend_" + board);
    };
    // The points are stored under index 0, and the board's name is made from number 1: both mean
    // the same tier.
    SurvivalLeaderboard::SetSurvivalPoints(0, 50);
    RankedScores::Changed(board);
    global<Device>().network = Device::Network::None;
    RankedScores::SendWaiting();
    EXPECT_TRUE(isWaiting());
    global<Device>().network = Device::Network::Local;
    // While the game is loading, the report must not send the score, because the points may still
    // be those of an earlier day.
    global<Global>().dataLoaded = false;
    global<Global>().OnNetworkStateChanged.Raise(true);
    EXPECT_TRUE(isWaiting()) << "while the game loads, it may be yesterday's";
    global<Global>().dataLoaded = true;
    global<Global>().OnNetworkStateChanged.Raise(true);
    EXPECT_FALSE(isWaiting());

    // Now the same report has to bring the login first and the score after it.
    PlayFabConnection::Logout();  // as who began without it
    RankedScores::Changed(board);
    global<Global>().OnNetworkStateChanged.Raise(true);
    EXPECT_FALSE(isWaiting());
}

TEST_F(AccountsTest, WhoChangesHisAccountAsTheNetworkComesBackStaysThere) {
    const std::string id = Id();
    ASSERT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    Use("couch");
    // Without a session the returning network would start a login to the device's own account. It
    // must not get in the way of the login to the other one.
    PlayFabConnection::Logout();
    const auto login = PlayFabConnection::LoginWithMailData(mail, password);
    Frames(1);
    global<Global>().OnNetworkStateChanged.Raise(true);
    EXPECT_TRUE(Get(login).IsGood());
    // A background login that was only delayed would show itself within these frames and change
    // the id.
    Frames(20);
    EXPECT_EQ(Id(), id);
}

TEST_F(AccountsTest, WhoChangesHisAccountStaysThereWhateverAsksForALoginMeanwhile) {
    const std::string id = Id();
    ASSERT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    Use("couch");
    const auto login = PlayFabConnection::LoginWithMailData(mail, password);
    // Changing the account has a moment in which the player is in neither. The test waits for it,
    // so that the two calls below fall into the gap.
    for (int i = 0; i < 300 && PlayFabConnection::IsLogged(); ++i) Frames(1);
    const auto upload = PlayFabConnection::SendPrefs();
    // Has to join the change of account and succeed with it. A login of its own would lead back to
    // the device's account.
    EXPECT_TRUE(Get(PlayFabConnection::Login()).IsGood());
    Frames(20);
    // The upload must not be sent as soon as the change is complete, for the choice between the
    // two states is still open.
    EXPECT_FALSE(upload.Get().IsGood()) << "it would replace the progress that is kept there";
    EXPECT_TRUE(login.IsGiven() && login.Get().IsGood());
    EXPECT_EQ(Id(), id);
}

TEST_F(AccountsTest, ALoginThatBreaksOffHalfWayLeadsBack) {
    ASSERT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    Use("couch");
    const std::string ownId = Id();
    global<PlayFabHelper>().sendEnable = false;  // the first half needs no script
    // The id changes as soon as the first half is done, and the loop below waits for that. The
    // script that follows is refused at once, and sending is then allowed again so that the way
    // back can succeed.
    const auto login = PlayFabConnection::LoginWithMailData(mail, password);
    while (Id() == ownId) Frames(1);
    global<PlayFabHelper>().sendEnable = true;
    EXPECT_FALSE(Get(login).IsGood());
    // The failed login has to return to the own account by itself, with a valid session and
    // nothing left of the other's address.
    EXPECT_EQ(Id(), ownId);
    EXPECT_TRUE(PlayFabConnection::IsLogged());
    EXPECT_FALSE(PlayFabConnection::IsLinkedAccount());
}

TEST_F(AccountsTest, ALoginThatLosesTheServiceHalfWayTellsItsNumber) {
    const std::string ticket = global<PlayFabAuthentication>().sessionTicket;
    const auto login = PlayFabConnection::ReLoginToCustom();
    // A new ticket shows that the first half has succeeded. The network goes away only then, so
    // the second half is what fails.
    for (int i = 0; i < 300 && global<PlayFabAuthentication>().sessionTicket == ticket; ++i) Frames(1);
    global<Device>().network = Device::Network::None;
    // The number of the real cause has to come through to the caller, instead of a general
    // failure.
    EXPECT_EQ(Get(login).Code(), int(online::PlayFabErrorCode::ServiceUnavailable));
}

TEST_F(AccountsTest, WhatTheServerAnswersHasOneMeaning) {
    // Only a whole number that stands for a known result has its own meaning. 38 and -1 are
    // outside the known ones, 2.5 is no whole number, "0" is a text, and the last has no result at
    // all: each counts as a fault of the script, and none as a success.
    const struct {
        const char* result;
        ErrorType error;
    } cases[] = {{"{\"ResultType\": 0}", ErrorType::None},
                 {"{\"ResultType\": 7}", ErrorType::WrongSessionTicket},
                 {"{\"ResultType\": 8}", ErrorType::TournamentConfiguration},
                 {"{\"ResultType\": 23}", ErrorType::LeaderCantLeave},
                 {"{\"ResultType\": 28}", ErrorType::InvalidToken},
                 {"{\"ResultType\": 36}", ErrorType::RewardToCollect},
                 {"{\"ResultType\": 37}", ErrorType::ScoreExceededMaximum},
                 {"{\"ResultType\": 38}", ErrorType::ServerScript},
                 {"{\"ResultType\": -1}", ErrorType::ServerScript},
                 {"{\"ResultType\": 2.5}", ErrorType::ServerScript},
                 {"{\"ResultType\": \"0\"}", ErrorType::ServerScript},
                 {"{}", ErrorType::ServerScript}};
    for (const auto& [result, error] : cases)
        EXPECT_EQ(PlayFabHelper::Explain({ParseJson(result), "", {}}).error, error) << result;
}

TEST_F(AccountsTest, AScriptThatBrokeOffTellsWhy) {
    // Builds the answer of a script without a result: a general message and two log entries. The
    // second is an empty Info entry, so the cause must be searched for and not just taken from the
    // end.
    const auto explain = [](const char* data, const char* level = "Error") {
        return PlayFabHelper::Explain({{}, "it broke off", {{level, ParseJson(data)}, {"Info", ParseJson("{}")}}});
    };
    // The details come first, then a message of the error's own, and the general one remains when
    // both are missing. Codes 1001 and 1195 have fixed meanings here. An unknown code is a general
    // PlayFab error, and so is a code that is written as a text.
    const struct {
        const char* data;
        ErrorType error;
        const char* message;
    } cases[] = {
        {R"({"apiError": {"errorCode": 1000, "errorDetails": "no score"}})", ErrorType::InvalidParams, "no score"},
        {R"({"apiError": {"errorCode": 1000}})", ErrorType::InvalidParams, "it broke off"},
        {R"({"apiError": {"errorCode": 1001}})", ErrorType::InvalidParams, "user not found"},
        {R"({"apiError": {"errorCode": 1195}})", ErrorType::WrongLeaderboardID, ""},
        {R"({"apiError": {"errorCode": 1234, "errorMessage": "busy"}})", ErrorType::PlayFab, "busy"},
        {R"({"apiError": {"errorCode": "1195"}})", ErrorType::PlayFab, "it broke off"}};
    for (const auto& [data, error, message] : cases) {
        EXPECT_EQ(explain(data).error, error) << data;
        EXPECT_EQ(explain(data).message, message) << data;
    }
    // The same data in an Info entry is not a cause. Only entries of the level Error are searched.
    EXPECT_EQ(explain(cases[3].data, "Info").error, ErrorType::PlayFab);
    EXPECT_EQ(Get(PlayFabHelper::ExecuteCloudScript("Unknown")).error, ErrorType::PlayFab);
}

// An identity of another service works like an address: linked on one device, it leads the next
// one to the same account, where the choice of progress is open again.
TEST_F(AccountsTest, AnAccountOfAnotherServiceLeadsToTheProgress) {
    const std::string id = Id();
    EXPECT_FALSE(PlayFabConnection::IsLinkedAccount());
    EXPECT_EQ(Get(PlayFabConnection::LoginWithFBData("Anna")).serviceError, online::PlayFabErrorCode::AccountNotFound);
    ASSERT_TRUE(Get(PlayFabConnection::LinkFacebookAccount("Anna")).IsGood());
    EXPECT_TRUE(PlayFabConnection::IsLinkedAccount());
    // Logging in by the device's own id must bring the linked name along, without another question
    // to Facebook.
    ASSERT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    EXPECT_EQ(Id(), id);
    EXPECT_EQ(PlayFabConnection::GetFacebookName(), "Anna");
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());

    Use("couch");
    // The identity already belongs to the desk's account, which is told by the service's own
    // number.
    EXPECT_EQ(Get(PlayFabConnection::LinkFacebookAccount("Anna")).Code(), 1012);
    // The same name at another service is another identity, so this one is still free.
    EXPECT_TRUE(Get(PlayFabConnection::LinkGoogleAccount("Anna")).IsGood());
    ASSERT_TRUE(Get(PlayFabConnection::LoginWithFBData("Anna")).IsGood());
    EXPECT_EQ(Id(), id);
    EXPECT_FALSE(PlayFabConnection::SendPrefs().Get().IsGood());
}

TEST_F(AccountsTest, IdentitiesAreLinkedAndTakenAwayOneAfterTheOther) {
    using enum AccountType;
    // Turns an outcome into two lists, the kinds that succeeded and those that failed. A kind that
    // this call doesn't handle, as Twitch, is in neither.
    const auto kinds = [](const LinksOutcome& outcome) { return std::pair(outcome.successList, outcome.failList); };
    using Lists = std::pair<std::vector<AccountType>, std::vector<AccountType>>;
    // Nothing in this list can be linked, so the whole call fails. In the next one a single
    // success is enough.
    EXPECT_EQ(Get(AccountLinks::LinkAccounts({{Twitch, "x"}, {GoogleAccount, ""}})).error, ErrorType::Other);
    global<PlayFabHelper>().logEnable = true;
    EXPECT_EQ(kinds(Get(AccountLinks::LinkAccounts({{Facebook, "Anna"}, {Twitch, "x"}, {Steam, ""}}))),
              (Lists{{Facebook}, {Steam}}));
    const std::string refusal = "[Playfab][PlayFabAuthentication] LinkAccounts Steam failed: ";
    // Each refusal has its own line with the name of its kind, so a partial success can still be
    // explained.
    EXPECT_TRUE(global<Log>().lines.back().starts_with(refusal));
    EXPECT_TRUE(PlayFabConnection::IsLinkedAccount());
    // The kinds are treated one by one: Facebook is taken away although Steam fails, and the kind
    // PlayFab appears in neither list.
    EXPECT_EQ(kinds(Get(AccountLinks::UnlinkAccounts({Facebook, Steam, PlayFab}))), (Lists{{Facebook}, {Steam}}));
    EXPECT_FALSE(PlayFabConnection::IsLinkedAccount());
    EXPECT_FALSE(Get(AccountLinks::UnlinkAccounts({Facebook})).IsGood());
}

TEST_F(AccountsTest, TheFirstIdentityThatIsKnownLetsIn) {
    using enum AccountType;
    const std::string id = Id();
    // An entry for PlayFab has no token but a user name, an address and a password in the fields
    // after it.
    ASSERT_TRUE(Get(AccountLinks::LinkAccounts({{Steam, "Anna"}, {PlayFab, "", "anna", mail, password}})).IsGood());
    const AccountOutcome about = Get(AccountLinks::GetAccountInfo());
    EXPECT_EQ(about.account.email, mail);
    EXPECT_EQ(*about.account.identities.Find("steam"), "Anna");

    Use("couch");
    // None of these can let the player in. The last has the right name, but at a service where the
    // account isn't linked.
    const std::vector<LinkData> unknown = {{CustomID, ""}, {Twitch, "x"}, {Steam, "Berta"}, {GoogleAccount, "Anna"}};
    EXPECT_EQ(Get(AccountLinks::LoginWithCustomData(unknown)).message, "Non custom data succeeded");
    // After a list of failures the device is still not in the desk's account.
    EXPECT_NE(Id(), id);
    std::vector<LinkData> known = unknown;
    known.push_back({Steam, "Anna"});
    // The failures before it are passed over, and only the kind that let the player in is listed.
    EXPECT_EQ(Get(AccountLinks::LoginWithCustomData(known)).successList, std::vector{Steam});
    EXPECT_EQ(Id(), id);
    // A wrong password doesn't end the search either. The next entry with the same user name is
    // still tried.
    EXPECT_EQ(Get(AccountLinks::LoginWithCustomData(
                      {{PlayFab, "", "anna", "", "wrong"}, {PlayFab, "", "anna", "", password}}))
                  .successList,
              std::vector{PlayFab});
}

// Linking an identity that is taken shows the other account and changes nothing. Taking it over
// moves the identity, together with the wanted data, into the player's own account and leaves the
// other account without it.
TEST_F(AccountsTest, AnIdentityThatBelongsToAnotherAccountCanBeTakenOver) {
    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Anna", {})).IsGood());
    EXPECT_TRUE(Get(AccountLinks::LinkFacebook("Berta", {})).IsGood()) << "another one takes its place";
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    Get(global<online::Backend>().UpdateUserData({{"rank", "7"}}, {}));
    const std::string deskId = Id();

    Use("couch");
    const std::string ownId = Id();
    // Asks for two entries of the other account's data. Only the first exists, so one comes back.
    const FacebookOutcome other = Get(AccountLinks::LinkFacebook("Berta", {"prefsKey_0", "none"}));
    EXPECT_EQ(other.error, ErrorType::AccountAlreadyLinked);
    ASSERT_TRUE(other.user);
    EXPECT_EQ(other.user->playfabID, deskId);
    EXPECT_EQ(other.user->data.Count(), 1);
    // To read the other account the device had to log in there. The upload shows that it has
    // returned, since it would be refused or go astray otherwise.
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood()) << "back on the own account";

    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Clara", {})).IsGood());
    // Linking what is already linked is a success each time and not a conflict with oneself.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(Get(AccountLinks::LinkFacebook("Clara", {})).IsGood()) << "once more";
    EXPECT_EQ(Get(AccountLinks::LinkFacebook("Berta", {})).error, ErrorType::AccountAlreadyLinked);
    // Nobody has this identity, so there is nothing to take over. The own one must not have been
    // removed before that is known.
    EXPECT_FALSE(Get(AccountLinks::OverrideFacebook("nobody", {})).IsGood());
    EXPECT_EQ(*Get(AccountLinks::GetAccountInfo()).account.identities.Find("facebook"), "Clara") << "he keeps his own";
    // The names in the second argument are the entries that are to be copied from the other
    // account.
    EXPECT_TRUE(Get(AccountLinks::OverrideFacebook("Berta", {"rank"})).IsGood());
    const auto rank = Get(global<online::Backend>().GetUserData({"rank"})).value;
    EXPECT_EQ(rank.Find("rank") ? *rank.Find("rank") : "", "7") << "what was wanted came along";
    // Calls the last step alone, with nothing but the other account's id. Without the steps before
    // it the script has to refuse.
    Value others = Value::OfKind(Value::Named);
    others.Add("PlayFabId", deskId);
    EXPECT_FALSE(Get(PlayFabHelper::ExecuteCloudScript("OverrideFacebook", others)).IsGood()) << "only then";
    ASSERT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    EXPECT_EQ(Id(), ownId);
    EXPECT_EQ(PlayFabConnection::GetFacebookName(), "Berta");
    Use("desk");
    // On its next start the desk finds that its identity is gone.
    EXPECT_EQ(PlayFabConnection::GetFacebookName(), "");
}

// A takeover consists of steps that can each fail. The message has to name the one that did, and a
// break before the own identity is removed must leave that in place.
TEST_F(AccountsTest, ATakeoverThatBreaksOffTellsAtWhichStep) {
    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Berta", {})).IsGood());
    Use("couch");
    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Clara", {})).IsGood());
    const auto takeover = AccountLinks::OverrideFacebook("Berta", {});
    // The service goes away after the session with the other account is set and before the own
    // identity is unlinked.
    BreakOffAfter("SetSessionTicket is done");
    EXPECT_EQ(Get(takeover).message, "Unlink facebook fail");
    EXPECT_TRUE(
        global<Log>().lines.back().starts_with("[Playfab][PlayFabAuthentication] UnlinkFacebookAccount failed: 1123 "));
    EXPECT_TRUE(PlayFabConnection::IsLinkedAccount()) << "he keeps his own";

    // This device has no identity yet. The step that removes one must be left out, or it would
    // leave a failure in the log.
    Use("phone");
    global<PlayFabHelper>().logEnable = true;
    EXPECT_TRUE(Get(AccountLinks::OverrideFacebook("Clara", {})).IsGood());
    const auto isFailure = [](const std::string& line) { return line.find(" failed: ") != std::string::npos; };
    EXPECT_TRUE(std::ranges::none_of(global<Log>().lines, isFailure)) << "no identity of his own has to go first";
}

TEST_F(AccountsTest, WhoLosesTheServiceWhileHeLooksAtAnotherAccountUploadsNothingThere) {
    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Berta", {})).IsGood());
    Use("couch");
    const std::string ownId = Id();
    ASSERT_TRUE(Get(AccountLinks::LinkFacebook("Clara", {})).IsGood());
    // Linking finds that the identity is taken and goes on to look into the other account. The
    // service is lost between these two.
    const auto look = AccountLinks::LinkFacebook("Berta", {});
    BreakOffAfter("LinkFacebookAccount failed");
    EXPECT_FALSE(Get(look).IsGood());
    global<online::Backend>().call.fails = false;
    // The next upload must restore the own session first. Otherwise the couch's progress would
    // land in Berta's account.
    EXPECT_TRUE(Get(PlayFabConnection::SendPrefs()).IsGood());
    // Asks the service itself which account the session belongs to, and not the id that the
    // program remembers.
    EXPECT_EQ(Get(global<online::Backend>().GetAccountInfo()).value.playFabId, ownId);
}

// These calls are stricter than the ones above: an identity that is already linked isn't replaced,
// neither by linking nor by taking over. It has to be unlinked first.
TEST_F(AccountsTest, TheSisterGameAsksAndTakesOverToo) {
    ASSERT_TRUE(Get(AccountLinks::LinkFacebookAccountForTavro("Anna")).IsGood());
    EXPECT_EQ(Get(AccountLinks::LinkFacebookAccountForTavro("Berta")).Code(), 1011) << "none gives way";
    // An empty name is refused within the call.
    EXPECT_EQ(AccountLinks::LinkFacebookAccountForTavro("").Get().error, ErrorType::InvalidParams);
    // Three entries are written, but only the first two tell of progress. The look at the account
    // must leave out the third.
    Get(global<online::Backend>().UpdateUserData({{"lv", "7"}, {"hard", "30"}, {"avatarId", "x"}}, {}));
    const std::string deskId = Id();

    Use("couch");
    const FacebookTavroOutcome other = Get(AccountLinks::LinkFacebookAccountForTavro("Anna"));
    EXPECT_EQ(other.error, ErrorType::AccountAlreadyLinked);
    ASSERT_TRUE(other.user);
    EXPECT_EQ(other.user->playfabID, deskId);
    EXPECT_EQ(other.user->lv, 7);
    EXPECT_EQ(other.user->hard, "30");
    EXPECT_EQ(other.user->avatarId, "") << "only how far he has come";
    ASSERT_TRUE(Get(AccountLinks::LinkFacebookAccountForTavro("Clara")).IsGood());
    // Fails because Clara is still linked. The question after the unlinking shows that the failure
    // has left Anna with the desk's account.
    EXPECT_FALSE(Get(AccountLinks::OverrideFacebookAccountInTavro("Anna")).IsGood());
    ASSERT_TRUE(Get(AccountLinks::UnlinkAccounts({AccountType::Facebook})).IsGood());
    EXPECT_EQ(Get(AccountLinks::LinkFacebookAccountForTavro("Anna")).error, ErrorType::AccountAlreadyLinked)
        << "it stayed there";
    EXPECT_TRUE(Get(AccountLinks::OverrideFacebookAccountInTavro("Anna")).IsGood());
    EXPECT_TRUE(PlayFabConnection::IsLinkedAccount());
    ASSERT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    EXPECT_EQ(PlayFabConnection::GetFacebookName(), "Anna");
}

TEST_F(AccountsTest, FriendsAreListedWithWhatTheyHaveReached) {
    // Each name is used as a device, too, so each gets an account of its own.
    for (const char* name : {"Anna", "Berta"}) {
        Use(name);
        ASSERT_TRUE(Get(AccountLinks::LinkFacebook(name, {})).IsGood());
    }
    // Berta's device is still the current one, so the values belong to her account alone. Anna has
    // none and is listed with 0.
    Get(global<online::Backend>().UpdateUserData({{"lv", "7"}, {"soft", "300"}, {"other", "x"}}, {}));
    Use("desk");
    const FriendsOutcome friends = Get(AccountLinks::GetFacebookFriends());
    ASSERT_EQ(friends.userList.size(), 2u) << friends.message;
    EXPECT_EQ(friends.userList[0].facebookID, "Anna");
    EXPECT_EQ(friends.userList[0].lv, 0);
    EXPECT_EQ(friends.userList[1].lv, 7);
    EXPECT_EQ(friends.userList[1].soft, "300");
}

TEST_F(AccountsTest, TheServiceKeepsCurrenciesToo) {
    using Player = PlayFabAuthentication;
    EXPECT_EQ(Get(Player::AddUserVirtualCurrencyRequest("GO", 30)).balance, 30);
    EXPECT_EQ(Get(Player::SubtractUserVirtualCurrency("GO", 10)).balance, 20);
    // 21 is one more than the balance of 20. The addition after it would exceed the range of a
    // 32-bit number. Both must be refused without changing anything, as the 20 read below shows.
    EXPECT_FALSE(Get(Player::SubtractUserVirtualCurrency("GO", 21)).IsGood());
    EXPECT_FALSE(Get(Player::AddUserVirtualCurrencyRequest("GO", 2'147'483'647)).IsGood());
    EXPECT_EQ(*Get(Player::GetUserInventory()).virtualCurrency.Find("GO"), 20);

    EXPECT_TRUE(Get(Player::RegionEnable()).value);
    global<online::Backend>().servesRegion = false;
    EXPECT_FALSE(Get(Player::RegionEnable()).value);
    // Without a network a script ends as a PlayFab error after some frames, while a login by
    // identities is refused within the call.
    global<Device>().network = Device::Network::None;
    EXPECT_EQ(Get(Player::RegionEnable()).error, ErrorType::PlayFab) << "no script runs without a network";
    EXPECT_EQ(AccountLinks::LoginWithCustomData({}).Get().error, ErrorType::InternetNotReachable);
    global<Device>().network = Device::Network::Local;
    Player::LogOut();
    EXPECT_EQ(Player::GetUserInventory().Get().error, ErrorType::UserNotLoggedIn);
}

TEST_F(AccountsTest, ALoginBringsTheRevisionsOfTheScripts) {
    auto& title = global<online::Backend>().titleData;
    // "Other" is not a script that the program knows, so two of the three revisions are kept. The
    // entry with the revisions is not kept among the title data either, where only the news
    // remain.
    title = {{"news", "none"},
             {"cloudScriptVersions4", R"({"PlayFabAuthentication": 3, "Other": 5, "PlayFabLeagueLeaderboard": 7})"}};
    ASSERT_TRUE(Get(PlayFabConnection::ReLoginToCustom()).IsGood());
    const auto& versions = global<PlayFabHelper>().cloudScriptVersions;
    EXPECT_EQ(versions.Count(), 2);
    EXPECT_EQ(*versions.Find(ScriptType::PlayFabLeagueLeaderboard), 7);
    EXPECT_EQ(global<PlayFabAuthentication>().titleData.Count(), 1);
    title["cloudScriptVersions4"] = R"({"PlayFabAuthentication": 4})";
    // The new list replaces the former one. The revision of the league's script must be gone and
    // not carried over.
    EXPECT_TRUE(Get(PlayFabHelper::GetCloudScriptVersions()).IsGood());
    EXPECT_EQ(versions.Count(), 1);
}

TEST_F(AccountsTest, OldBoardsComeFromAWebPage) {
    std::string form;
    LocalServer server([&](const std::string& request, const LocalServer::Send& send) {
        // Keeps the body of the request, which begins after the empty line that ends the head. The
        // 4 skips that line's characters.
        form = request.substr(request.find("\r\n\r\n") + 4);
        // The board comes as a text within the answer, so it has to be read as JSON a second time.
        send(LocalServer::Good(R"({"resultType": 0, "data": "[{\"displayName\": \"Ann\", \"value\": 3},)"
                               R"( {\"displayName\": \"Bo\", \"value\": 9.5, \"position\": 1}]"})"));
    });
    const auto ask = [&](const std::string& address) {
        global<Settings>().SetText("BackendWebScript", address);
        return Get(PhpScript::Run(PhpActionType::LeaderboardData, "a&b", "7"));
    };
    const PhpResult got = ask(server.address + "/PlayFab.php");
    ASSERT_EQ(got.resultType, PhpResultType::Success);
    // The & within an argument has to be encoded, or it would begin a new field of the form.
    EXPECT_EQ(form, "type=2&titleID=&arg1=a%26b&arg2=7");
    const auto board = PhpScript::ReadBoard(got.data);
    ASSERT_EQ(board.size(), 2u);
    // Bo stands second in the answer but has the higher value, and so comes first on the board.
    EXPECT_EQ(board[0].displayName, "Bo");
    EXPECT_TRUE(PhpScript::ReadBoard("[{").empty());

    form.clear();
    // None of these may count as the local server. In the third, what stands before the @ isn't
    // the host. In the fourth, the familiar numbers are only the beginning of a longer name.
    for (const char* address :
         {"", "http://example.com/", "http://127.0.0.1:1@example.com/", "http://127.0.0.1.example.com/"})
        EXPECT_EQ(ask(address).resultType, PhpResultType::ConnectionFailed) << address;

    const auto versions = PhpScript::ReadVersions(
        R"({"StatisticVersions": [{"StatisticName": "week", "Version": 4, "ActivationTime": "2020-01-31T13:05:00Z"}]})");
    ASSERT_EQ(versions.size(), 1u);
    EXPECT_EQ(versions[0].ActivationTime, Date::Of(2020, 1, 31, 13, 5));
    // A version that is still running has no end. The missing time must stay unset and not become
    // some date.
    EXPECT_FALSE(versions[0].DeactivationTime.IsSet());
    EXPECT_TRUE(PhpScript::ReadVersions("{}").empty());
}

// Walks through the windows: a first attempt without a network, the second try, the choice of a
// name, and then the same identity on another device, where the progress has to be chosen instead
// of a name.
TEST_F(AccountsTest, WhoIsKnownElsewhereLinksHisAccountAndFindsItOnTheNextDevice) {
    const auto signIn = [] {
        // Lets the sign-in at Facebook succeed with a token for Anna. The couch needs this again
        // after its start.
        auto& facebook = global<online::Facebook>();
        facebook.login.fails = false;
        facebook.accessToken = "Anna";
        PlayfabAccounts::LoginWithFB();
    };
    // With no window open this gives the type Normal, so the comparisons below fail instead of
    // reaching into nothing.
    const auto top = [] {
        const Ref<Popup> popup = PopupManager::Instance()->GetTopPopup();
        return popup ? popup->type : PopupType::Normal;
    };
    PlayfabAccounts::Offer();
    int successes = 0;
    global<PlayfabAccounts>().onSuccess.Add(nullptr, [&] { ++successes; });
    global<Device>().network = Device::Network::None;
    signIn();
    Frames(60);
    global<Device>().network = Device::Network::Local;
    PopupManager::Instance()->GetTopPopup()->ButtonAction(1);  // tries again
    Frames(60);
    ASSERT_EQ(top(), PopupType::SetLeaderboardName);
    auto* const entry = PopupManager::Instance()->GetTopPopup()->As<SetLeaderboardNamePopup>();
    const Ref<UIButton> change = entry->buttonListParent->Children().at(1)->Get<UIButton>();
    // Spaces at the ends don't count: three letters are too few with or without them, and four
    // spaces are an empty name. The space inside "Mr T" does count, which makes four characters.
    for (const auto& [name, isGood] : {std::pair{"Ann", false}, {"  Ann  ", false}, {"Mr T", true}, {"    ", false}}) {
        entry->SetName(name);
        EXPECT_EQ(change->CanClick(), isGood) << '"' << name << '"';
    }
    entry->SetName("Anna");
    change->Press();
    Frames(60);
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
    EXPECT_EQ(PlayFabConnection::GetPlayerName(), "Anna");
    // Success is told once, after the name is settled. The first attempt without a network must
    // not have counted.
    EXPECT_EQ(successes, 1);
    // Opened again, the window has to show the link, and its button must not offer it a second
    // time.
    const Ref<Popup> again = PlayfabAccounts::Offer();
    Frames(1);
    const Ref<UIButton> facebook = again->Owner().FindChild("Window/Body/Services/Facebook")->Get<UIButton>();
    EXPECT_EQ(facebook->labelDisplay->GetText(), "Facebook: Linked");
    EXPECT_FALSE(facebook->CanClick());

    Use("couch");
    signIn();
    Frames(60);
    // The identity now belongs to the desk's account, so the couch isn't asked for a name but
    // which progress it wants to keep.
    EXPECT_EQ(top(), PopupType::SyncAcountPopup);
}

TEST_F(AccountsTest, WhoLeavesTheProposedNameIsLinkedAndKeepsHisOwn) {
    const std::string name = PlayFabConnection::GetPlayerName();
    global<online::GameService>().signIn.fails = false;
    PlayfabAccounts::Offer();
    PlayfabAccounts::LoginWithGoogle();
    Frames(60);
    const Ref<Popup> proposal = PopupManager::Instance()->GetTopPopup();
    ASSERT_TRUE(proposal && proposal->type == PopupType::SetLeaderboardName);
    // Leaving the window refuses only the name. The account was linked before it opened and stays
    // so.
    proposal->EscapeButtonAction();
    Frames(60);
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
    EXPECT_TRUE(PlayFabConnection::HasIdentity());
    EXPECT_EQ(PlayFabConnection::GetPlayerName(), name);
    EXPECT_EQ(global<Settings>().GetInt("CanAutoLogGPS"), 1) << "the next start signs him in";
}

// The choice opens on top of the options and the window with the ways to log in. Cancelling
// returns to the latter, while a completed choice closes it and ends at the options.
TEST_F(AccountsTest, TheChoiceOfAProgressLeadsBackToWhereItBegan) {
    Get(PlayFabConnection::LinkAccounts(mail, password));
    Use("couch");
    const Ref<Popup> options = PopupManager::Instance()->NewPopup(PopupType::MenuOptions)->Finish();
    const Ref<Popup> ways = PlayfabAccounts::Offer();
    // Logs in to the desk's account, opens the choice and calls the handlers of its buttons by
    // name, one after the other.
    const auto choose = [this](const std::vector<const char*>& presses) {
        Get(PlayFabConnection::LoginWithMailData(mail, password));
        CoroutineManager::LaunchCoroutine(SyncAccountsPopup::Offer("Anna"));
        Frames(60);
        const Ref<Popup> choice = PopupManager::Instance()->GetTopPopup();
        ASSERT_TRUE(choice && choice->type == PopupType::SyncAcountPopup);
        for (const char* press : presses) choice->Call(press);
        Frames(60);
    };
    choose({"CancelSync"});
    PopupManager::Instance()->ClosePopup();  // which tells that he is back
    EXPECT_EQ(PopupManager::Instance()->GetTopPopup(), ways) << "to choose another";
    // Selecting a progress isn't enough. It counts only after it is confirmed, and then the window
    // with the ways is no longer needed.
    choose({"SelectLocal", "ConfirmSelection"});
    EXPECT_EQ(PopupManager::Instance()->GetTopPopup(), options);
    EXPECT_FALSE(options->Owner().FindChild("Window/Body/Accounts/Account/Link")->Get<UIButton>()->CanClick())
        << "he has one";
    // A Ref is empty once its window is destroyed, so this shows that the window is gone and not
    // merely hidden.
    EXPECT_FALSE(ways);
}

// After the sign-in the first account is linked directly. No window may ask about progress, since
// the copy in the account is the player's own.
TEST_F(AccountsTest, WhoIsLinkedToGoogleIsNotAskedToChooseBetweenHisAccountAndItsCopy) {
    auto& google = global<online::GameService>();
    google.signIn.fails = false;
    google.userName = "Anna Bell";
    const std::string before = PlayFabConnection::GetPlayerName();
    PlayfabAccounts::LoginWithGoogle();
    Frames(60);
    Ref<Popup> popup = PopupManager::Instance()->GetTopPopup();
    ASSERT_TRUE(popup && popup->type == PopupType::SetLeaderboardName);
    // The name from the service is only proposed. The first button leaves it, so the generated
    // name is still the one that others see.
    EXPECT_EQ(popup->As<SetLeaderboardNamePopup>()->GetName(), "Anna Bell");
    popup->ButtonAction(0);
    Frames(60);
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
    EXPECT_EQ(PlayFabConnection::GetPlayerName(), before) << "others don't see his own, unless he wants it";

    popup = PopupManager::Instance()->NewPopup(PopupType::MenuOptions)->Finish();
    EXPECT_FALSE(popup->Owner().FindChild("Window/Body/Accounts/Account/Link")->Get<UIButton>()->CanClick());
    // The window is opened a second time to see how it presents an account that is already linked.
    popup = PlayfabAccounts::Offer();
    Frames(1);
    const Ref<Object> body = popup->Owner().FindChild("Window/Body");
    const Ref<UIButton> button = body->FindChild("Services/Google")->Get<UIButton>();
    EXPECT_FALSE(button->CanClick());
    EXPECT_EQ(button->labelDisplay->GetText(), "Google: Linked");
    EXPECT_FALSE(body->FindChild("Guest")->IsActive()) << "his progress doesn't stay on this device";
}

TEST_F(AccountsTest, ALoginThatFailsElsewhereIsExplainedWithoutItsRawAnswer) {
    using Result = online::Facebook::Result;
    // Each kind of failure has its own number in the message: no result at all, a result with an
    // error, and a result without one but also without a login. The raw answer must not appear in
    // the text.
    const struct {
        std::optional<Result> result;
        const char* message;
    } cases[] = {{{}, "(Error 0)"},
                 {Result{.error = "down", .rawResult = "secret"}, "(Error 2)"},
                 {Result{.rawResult = ""}, "(Error 3)"}};
    for (const auto& [result, message] : cases) {
        global<online::Facebook>().result = result;
        PlayfabAccounts::LoginWithFB();
        Frames(5);
        const Ref<Popup> popup = PopupManager::Instance()->GetTopPopup();
        ASSERT_TRUE(popup);
        const std::string text = popup->GetBodyLabel("Text")->GetText();
        EXPECT_NE(text.find(message), std::string::npos) << text;
        EXPECT_EQ(text.find("secret"), std::string::npos);
        popup->Close();
    }
    // Cancelling is the player's own decision and no fault, so no window explains it.
    global<online::Facebook>().result = Result{.isCancelled = true, .rawResult = "secret"};
    PlayfabAccounts::LoginWithFB();
    Frames(5);
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups()) << "he knows";
    // Here the login itself succeeds. What is missing is the token for the account, and that has a
    // number of its own.
    global<online::Facebook>().login.fails = false;  // but it brings no token
    PlayfabAccounts::LoginWithFB();
    Frames(5);
    const std::string text = PopupManager::Instance()->GetTopPopup()->GetBodyLabel("Text")->GetText();
    EXPECT_NE(text.find("(Error 4)"), std::string::npos) << text;
}

TEST_F(AccountsTest, TheOptionsSignInToTheServiceForGamesAndOutAgain) {
    auto& signIn = global<online::GameService>().signIn;
    signIn.fails = false;
    const Ref<Popup> options = PopupManager::Instance()->NewPopup(PopupType::MenuOptions)->Finish();
    const Ref<UIButton> button = options->Owner().FindChild("Window/Body/Accounts/Google/LogInOut")->Get<UIButton>();
    // One button does both. The first press signs in, the second signs out, and its label names
    // what the next press will do.
    for (const bool isIn : {true, false}) {
        button->Press();
        Frames(5);
        EXPECT_EQ(signIn.HasSucceeded(), isIn);
        EXPECT_EQ(button->labelDisplay->GetText(), isIn ? "Log out" : "Log in");
        // The default of -1 tells a stored 0 from a setting that was never written.
        EXPECT_EQ(global<Settings>().GetInt("CanAutoLogGPS", -1), isIn) << "whether the next start signs in";
        EXPECT_EQ(PopupManager::Instance()->GetTopPopup(), options);
    }
    // A sign-in that begins elsewhere has to reach the label, too, though the button wasn't
    // pressed.
    signIn.Begin();  // the program's start has asked, too
    Frames(1);
    EXPECT_EQ(button->labelDisplay->GetText(), "Log out");
}

// Follows a board through a whole day: scores of two players, the end of the day, and a prize that
// must be given exactly once in spite of a full disk, a lost answer and a restart.
TEST_F(AccountsTest, TheBestOfABoardWinPrizesThatAreClaimedOnce) {
    constexpr const char* board = "survival_tier1_1d";
    Frames(20);
    ASSERT_TRUE(PlayfabPrizeLeaderboard::IsLeaderboardValid(board)) << "loaded with the login";
    // A place far below the last step still gets that step's prize, so the pointer has to be the
    // one to the last entry.
    EXPECT_EQ(PlayfabPrizeLeaderboard::GetPrizes(board, 10'000), &PlayfabPrizeLeaderboard::GetPrizes(board)->back());
    EXPECT_EQ(Get(PlayfabPrizeLeaderboard::SubmitScore("none", 5)).error, ErrorType::WrongLeaderboardID);
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 100)).IsGood());
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 20)).IsGood());
    // Places are counted from 0. Of the scores 100 and 20 the better one counts, and the later 30
    // doesn't change that either, as the list further down shows.
    const int place = Get(PlayfabPrizeLeaderboard::LoadPlayers(board)).player.value().position;
    EXPECT_GT(place, 25) << "a fair result is no more than a start";
    EXPECT_LT(place, 55);
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 30)).IsGood());
    EXPECT_TRUE(PlayfabPrizeLeaderboard::GetPlayer(board)) << "reports tell it, also when he doesn't look again";
    Use("couch");
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 700)).IsGood());
    const PlayersOutcome list = Get(PlayfabPrizeLeaderboard::LoadPlayers(board));
    // The couch's 700 is put in above the desk, so the desk's entry moves from its place to the
    // next one.
    EXPECT_EQ(list.players.at(std::size_t(place) + 1).score, 100) << "who did better moves all others down";
    EXPECT_EQ(list.player.value().playfabid, Id());
    EXPECT_EQ(list.player->position, 0);
    // The day isn't over yet, so there is no prize to claim.
    EXPECT_EQ(Get(PlayfabPrizeLeaderboard::ClaimReward(board, "1")).error, ErrorType::NoRewardToCollect);

    // 864 frames of 100 seconds each are one day, after which this board begins anew.
    Frames(int(Date::oneDay / 100), 100);
    // A new score is refused until the prize of the day before has been collected.
    EXPECT_EQ(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 5)).error, ErrorType::RewardToCollect);
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::GetPrizeLeaderboardData()).IsGood());
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::LoadRewards()).IsGood());
    ASSERT_TRUE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board));
    EXPECT_EQ(PlayfabPrizeLeaderboard::GetPlayerReward(board)->score, 700);
    // Each kind of prize must be one that the game can turn into an item. 0 would mean that it is
    // unknown.
    for (const auto& [key, amount] : PlayfabPrizeLeaderboard::GetPlayerReward(board)->prizes)
        EXPECT_NE(PlayfabPrizeLeaderboard::ParseReward(key), 0) << key;
    Prefs().tierProgress[0].tierStoryMissionNo = 2;  // else he begins anew with each start
    FillDisk(true);
    // The claim has to be saved before the server is asked. If that fails, the call ends at once,
    // and the prize must still be waiting there.
    EXPECT_EQ(RankedScores::ClaimPrize(board).Get().error, ErrorType::NotSaved);
    Frames(200);
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::LoadRewards()).IsGood());
    EXPECT_TRUE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board)) << "the server must not have been asked";
    FillDisk(false);
    const int diamonds = PlayerItems::Get(Constants::DIAMOND_ID);
    // The server gives the prize out, but the answer doesn't arrive. The device must not credit
    // anything yet and has to remember that it asked.
    global<online::Backend>().losesAnswers = true;
    EXPECT_FALSE(Get(RankedScores::ClaimPrize(board)).IsGood());
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), diamonds);
    // The saved claim is taken up again at this start and credits the prize. The start after it
    // must add nothing.
    Use("couch");  // it was given out, and the program ended before he heard of it
    Frames(40);
    const int after = PlayerItems::Get(Constants::DIAMOND_ID);
    EXPECT_GT(after, diamonds);
    Use("couch");
    Frames(40);
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), after);
    EXPECT_FALSE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board));
    EXPECT_FALSE(PlayfabPrizeLeaderboard::GetPlayerReward(board));
    // With the prize collected, the board takes scores again.
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 5)).IsGood());
}

TEST_F(AccountsTest, AListThatWasAskedForBeforeAScoreIsAskedForAgain) {
    constexpr const char* board = "survival_tier1_1d";
    double& answerTime = global<online::Backend>().call.answerTime;
    // The list is answered after half a second and the score after a whole one. So the list
    // arrives while the score is still under way, and the player isn't on it.
    answerTime = 0.5;
    const auto early = PlayfabPrizeLeaderboard::LoadPlayers(board);
    answerTime = 1;
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 100)).IsGood());
    EXPECT_FALSE(early.Get().player);
    // The early list would still be fresh by its age. It has to be dropped because a score came
    // after the question, and a new one is fetched.
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::LoadPlayers(board)).player);
}

// Scores are sent three days ahead and then on the right day. Each belongs to a day of its own, so
// two prizes are due once both days are over.
TEST_F(AccountsTest, WhoPlaysWhileTheClockIsAheadAndThenRightWinsBothPrizes) {
    constexpr const char* board = "survival_tier1_1d";
    Frames(20);
    // The second step takes the clock back to where it was.
    for (const int days : {3, -3}) {
        global<Clock>().utc += days * Date::oneDay;
        EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 700)).IsGood());
        Frames(30, 1);
    }
    global<Clock>().utc += 5 * Date::oneDay;
    for (const char* id : {"1", "2"}) {
        EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::ClaimReward(board, id)).IsGood());
        Frames(30, 1);
    }
    // Two days were played, so there is no third prize.
    EXPECT_EQ(Get(PlayfabPrizeLeaderboard::ClaimReward(board, "3")).error, ErrorType::NoRewardToCollect);
}

TEST_F(AccountsTest, WhatOneAccountHasWonIsNotOfferedToAnother) {
    constexpr const char* board = "survival_tier1_1d";
    ASSERT_TRUE(Get(PlayFabConnection::LinkAccounts(mail, password)).IsGood());
    Use("couch");
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 700)).IsGood());
    // Lets the board's day end, so that the couch's own account has a prize waiting when the
    // player changes to another.
    Frames(int(Date::oneDay / 100), 100);
    EXPECT_EQ(Get(PlayfabPrizeLeaderboard::SubmitScore(board, 5)).error, ErrorType::RewardToCollect);
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::GetPrizeLeaderboardData()).IsGood());
    EXPECT_TRUE(Get(PlayfabPrizeLeaderboard::LoadRewards()).IsGood());
    ASSERT_TRUE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board));
    Frames(30, 1);
    // This question goes out for the couch's account and is answered after eight seconds. The
    // login to the other account is answered at once and overtakes it.
    global<online::Backend>().call.answerTime = 8;
    const auto late = PlayfabPrizeLeaderboard::LoadRewards();
    global<online::Backend>().call.answerTime = 0;
    ASSERT_TRUE(Get(PlayFabConnection::LoginWithMailData(mail, password)).IsGood());
    Frames(40);
    // Proves that the answer is still on its way, so that the missing prize just below comes from
    // the change of account itself.
    ASSERT_FALSE(late.IsGiven());
    EXPECT_FALSE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board));
    // Ten more seconds let the late answer arrive. It must be ignored, since it tells of the
    // account that was left.
    Frames(10, 1);
    EXPECT_TRUE(late.IsGiven());
    EXPECT_FALSE(PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board)) << "an answer for the account before";
    EXPECT_FALSE(PlayfabPrizeLeaderboard::HasRewardsOfToday()) << "the map asks for them";
}

// Loading the league needs a login, and a login loads the league by itself. Both wishes have to
// end in a single question to the server.
TEST_F(AccountsTest, TheLeagueIsAskedOnceThoughItsPageFirstLogsIn) {
    online::Attempt away;
    away.fails = true;
    Use("train", away);
    ASSERT_FALSE(PlayFabConnection::IsLogged());
    global<online::Backend>().call.fails = false;
    // The questions are counted by their lines in the log, which is off otherwise. The script's
    // own log stays off, so each call leaves one line.
    global<PlayFabHelper>().logEnable = true;
    EXPECT_TRUE(Get(PvPLeague::Load()).IsGood());
    Frames(20);
    EXPECT_TRUE(PvPLeague::IsReady());
    const auto asksForPlayers = [](const std::string& line) {
        return line.find("GetLeagueLeaderboardPlayers") != std::string::npos;
    };
    EXPECT_EQ(std::ranges::count_if(global<Log>().lines, asksForPlayers), 1);
}

// Plays a season: matches are paid once however often they are sent, places change the trophies,
// and the prize of the season survives a full disk, a failed call and a lost answer.
TEST_F(AccountsTest, AMatchPaysAtOnceAndASeasonPaysOnceWhateverBecomesOfWhoAsked) {
    Frames(20);
    ASSERT_TRUE(PvPLeague::IsReady()) << "loaded with the login";
    EXPECT_EQ(PvPLeague::GetPlayerLeagueNo(), 1);
    EXPECT_FALSE(PvPLeague::GetLocalPlayer()->playedInSeason);
    // Sends the same match three times: twice while the first is under way, and once after it is
    // answered, when the result must be there at once. None of the repetitions may be paid.
    const auto play = [&](int place) {
        const MatchResult match = PvPLeague::Keep({.position = place, .eventPoints = {{"event_kill", 50}}});
        PvPLeague::SubmitPosition(match);
        EXPECT_TRUE(Get(PvPLeague::SubmitPosition(match)).IsGood()) << "pressed twice";
        EXPECT_TRUE(PvPLeague::SubmitPosition(match).Get().IsGood()) << "and once more";
        return global<PvPLeague>().lastMatch;
    };
    const int tagsBefore = PlayerItems::Get(Constants::PVP_CURRENCY);
    const SubmitResult first = play(1);
    EXPECT_EQ(first.rankScore.total, first.rankScore.position + first.rankScore.score);
    // The tags grow by the total of one match, although it was sent three times.
    EXPECT_EQ(PlayerItems::Get(Constants::PVP_CURRENCY), tagsBefore + first.rankScore.total);
    EXPECT_EQ(play(4).leaderboardScore, 0) << "nobody loses trophies in the first league";
    // Wins until the player has left the first league. Only from there on does a fourth place cost
    // trophies. The 20 seconds keep the matches apart.
    for (int match = 0; match < 7; ++match) {
        Frames(20, 1);
        EXPECT_GT(play(1).leaderboardScore, 0);
    }
    EXPECT_LT(play(4).leaderboardScore, 0);
    // So many points can't come from one match, and the server refuses them. The second try is
    // answered within the call, as the match has been dropped.
    const MatchResult impossible = PvPLeague::Keep({.position = 1, .eventPoints = {{"event_kill", 1'000'000}}});
    EXPECT_EQ(Get(PvPLeague::SubmitPosition(impossible)).error, ErrorType::ScoreExceededMaximum);
    EXPECT_FALSE(PvPLeague::SubmitPosition(impossible).Get().IsGood()) << "tried again";
    ASSERT_TRUE(Get(PvPLeague::Load()).IsGood());
    // A copy and not a reference, because the league is loaded again later and this state is
    // needed for comparison.
    const UILeagueLeaderboardPlayer player = *PvPLeague::GetLocalPlayer();
    EXPECT_GT(player.leagueNo, 2);
    // The first win and the seven after it. The two fourth places and the refused match don't
    // count.
    EXPECT_EQ(player.winCount, 8);
    EXPECT_GT(player.rankData.rankPosition, 0) << "tags earned open garments";
    EXPECT_EQ(Prefs().pvpRankData.rankPosition, player.rankData.rankPosition);
    EXPECT_FALSE(PvPLeague::IsRewardToClaim());

    Use("couch");  // another hunter
    Frames(20);
    EXPECT_EQ(PvPLeague::GetPlayerLeagueNo(), 1);
    EXPECT_EQ(Get(PvPLeague::ClaimRewards()).error, ErrorType::NoRewardToCollect);

    Use("desk");
    // 604 frames of 1000 seconds are about seven days, which takes the game past the end of the
    // season.
    Frames(int(7 * Date::oneDay / 1000), 1000);
    ASSERT_TRUE(Get(PvPLeague::Load()).IsGood());
    ASSERT_TRUE(PvPLeague::IsRewardToClaim());
    // Until the prize is claimed the player is shown in the league he ended in, because that
    // decides what he gets.
    EXPECT_EQ(PvPLeague::GetLocalPlayer()->leagueNo, player.leagueNo) << "he is paid for where he ended";
    const int diamonds = PlayerItems::Get(Constants::DIAMOND_ID);
    const RewardedItem won = PvPLeague::GetSeasonLeagueRewards().at(0);
    FillDisk(true);
    // As with the boards, the claim must be on the disk before the server is asked, so a full disk
    // ends it at once.
    EXPECT_EQ(PvPLeague::ClaimRewards().Get().error, ErrorType::NotSaved);
    FillDisk(false);
    global<online::Backend>().call.fails = true;
    EXPECT_FALSE(Get(PvPLeague::ClaimRewards()).IsGood());
    global<online::Backend>().call.fails = false;
    // Now the server does give the prize out, but the device doesn't hear of it.
    global<online::Backend>().losesAnswers = true;
    EXPECT_FALSE(Get(PvPLeague::ClaimRewards()).IsGood());
    global<online::Backend>().losesAnswers = false;
    Frames(30, 1);
    // Loading the league finds the unfinished claim and completes it. The diamonds have grown by
    // one prize, in spite of four attempts.
    ASSERT_TRUE(Get(PvPLeague::Load()).IsGood());
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), diamonds + won.amount);
    EXPECT_FALSE(PvPLeague::IsRewardToClaim());
    EXPECT_EQ(Get(PvPLeague::ClaimRewards()).error, ErrorType::NoRewardToCollect);
    EXPECT_EQ(PvPLeague::GetPlayerLeagueNo(), 1) << "leagues begin anew";
    EXPECT_GT(PvPLeague::GetPlayerRank().rankPosition, 0) << "ranks stay";
}

// Five matches are kept while different things go wrong: a full disk, a lost answer, a service
// that is away, and an end of the program. The next start has to settle all of them, and the one
// after it must change nothing.
TEST_F(AccountsTest, MatchesThatTheLeagueHasNotAnsweredArePaidLaterAndOnce) {
    Frames(20);
    Prefs().tierProgress[0].tierStoryMissionNo = 2;  // else he begins anew with each start
    const int before = PlayerItems::Get(Constants::PVP_CURRENCY);
    // Only keeps the match. Whether the league is told of it is decided below, for each match in
    // turn.
    const auto play = [&] { return PvPLeague::Keep({.position = 1, .eventPoints = {{"event_kill", 50}}}); };
    FillDisk(true);
    const MatchResult first = play();
    EXPECT_EQ(PvPLeague::SubmitPosition(first).Get().error, ErrorType::NotSaved);
    // Makes Load ask the server again instead of using what it has, so the count of wins below is
    // the server's own.
    global<PvPLeague>().isStale = true;
    ASSERT_TRUE(Get(PvPLeague::Load()).IsGood());
    // If the league knew of a match that the disk doesn't hold, the device could forget it before
    // it was paid.
    EXPECT_EQ(PvPLeague::GetLocalPlayer()->winCount, 0) << "it is not told of what the disk doesn't hold";
    FillDisk(false);
    global<online::Backend>().losesAnswers = true;
    // The league counts this match but the device doesn't learn of it, so the match stays kept and
    // will be sent once more.
    EXPECT_FALSE(Get(PvPLeague::SubmitPosition(first)).IsGood());
    global<online::Backend>().call.fails = true;
    EXPECT_FALSE(Get(PvPLeague::SubmitPosition(play())).IsGood());
    for (int i = 0; i < 3; ++i) play();  // the program ends before the league is told
    // No match has been answered so far, so nothing may have been paid yet.
    EXPECT_EQ(PlayerItems::Get(Constants::PVP_CURRENCY), before);
    for (int start = 0; start < 2; ++start) {
        Use("desk");
        Frames(60);
        // 4 × 60 + 64 makes 304 tags for the five matches. The second round finds the same sum, so
        // none was paid again.
        EXPECT_EQ(PlayerItems::Get(Constants::PVP_CURRENCY), before + 4 * 60 + 64) << "of five matches";
        EXPECT_EQ(PvPLeague::GetLocalPlayer()->winCount, 5);
    }
}

}
