/*
 * Checks when advertisements come, what they answer and what keeps them away, from videos with a
 * reward to the interstitial at the start. The fixture starts AdManager and runs some frames, so a
 * video is ready at once. Tests that need other settings restart the engine, set them and only
 * then call Init() again, as Init() goes by what it finds. Advertisements and questions appear as
 * popups, which the tests look for or press, and Play() leaves the outcome as a note.
 */
#include "game/ads/AdManager.h"

#include "LocalServer.h"
#include "WholeEngine.h"
#include "engine/core/Clock.h"
#include "engine/core/Settings.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/ads/AdConfig.h"
#include "game/ads/AdManagerBase.h"
#include "game/ads/AdSetter.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/level/TemporaryData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"
#include "online/ads/AdNetwork.h"

namespace tests {

using namespace game;

class AdManagerTest : public WholeEngine {
protected:
    AdManagerTest() {
        AdManager::Init();
        Frames(10);
    }
    static void Play() {
        AdManager::TryPlayVideoAd({nullptr, [](bool isWatched) { Note(isWatched ? "watched" : "left"); }}, "+5");
    }
    // There must be a popup open, as the pointer is followed unchecked.
    static Popup& Top() { return *PopupManager::Instance()->GetTopPopup(); }
};

TEST_F(AdManagerTest, AVideoAnswersOnceWhenItsTimeIsOver) {
    Play();
    // The video ends somewhere between 90 and 150 frames. Exactly one note shows that its answer
    // came once.
    Frames(90);
    EXPECT_EQ(TakeNotes(), "");
    Frames(60);
    EXPECT_EQ(TakeNotes(), "watched");
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
}

TEST_F(AdManagerTest, WhoClosesAVideoEarlyIsAskedAndItWaitsForTheAnswer) {
    Play();
    Frames(50);
    EscapeButtonHandler::EscapePressed();
    // Enough frames to end the video if it went on behind the question. Staying adds 30 to the 50
    // already seen, which is still short of its end.
    Frames(100);
    Top().ButtonAction(1);  // stays
    Frames(30);
    EXPECT_EQ(TakeNotes(), "");
    EscapeButtonHandler::EscapePressed();
    Top().ButtonAction(0);
    Frames(100);
    EXPECT_EQ(TakeNotes(), "left");
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
}

TEST_F(AdManagerTest, ANewerConfigurationEndsThemForThisVersionAtOnce) {
    const std::string none = R"({"appVersionNoAds": [)" + std::to_string(Constants::versionCode) + "]}";
    // Puts a value of the wrong type in front of the same list; substr(1) drops the opening brace,
    // which is already written.
    const std::string faulty = R"({"snrTimeout": "soon", )" + none.substr(1);
    struct Answer {
        std::string text, status;
        bool endsThem;
    };
    // Only the last answer may take effect: the others are an error page, JSON that is no
    // configuration, and one with a faulty value, which is refused as a whole.
    for (const auto& [text, status, endsThem] : {Answer{none, "404 Not Found", false},
                                                 {R"({"login": "needed"})", "200 OK", false},
                                                 {faulty, "200 OK", false},
                                                 {none, "200 OK", true}}) {
        const LocalServer server(
            [&](const std::string&, const LocalServer::Send& send) { send(LocalServer::Good(text, status)); });
        // The fixture has already called Init() with other settings, so the engine starts anew.
        Restart();
        global<Settings>().SetText("AdConfig",
                                   R"({"countryGroups": [{}], "remoteConfigUrl": ")" + server.address + "\"}");
        AdManager::Init();
        Frames(30);
        EXPECT_EQ(AdManager::IsRewardedVideoReady(), !endsThem) << text;
        // The answer that is accepted names no address itself, so the old one has to be kept.
        EXPECT_EQ(AdConfig::Load().remoteConfigUrl, server.address) << "where the next one is found";
    }
}

TEST_F(AdManagerTest, WhoseInterstitialsAreOffDoesNotWaitForTheirConfiguration) {
    for (const bool noAds : {false, true}) {
        Restart();
        global<Settings>().SetText("AdConfig", R"({"countryGroups": [{}], "remoteConfigUrl": "http://127.0.0.1:1"})");
        PlayerData::Prefs().noAds = noAds;
        AdManager::Init();
        // Asked with no frame in between, as the failing connection could also bring the start to
        // its end.
        EXPECT_EQ(AdManagerBase::Instance()->IsInitFinished(), noAds);
    }
}

TEST_F(AdManagerTest, TheStartWaitsForItsInterstitialOnceNoNewerConfigurationIsAwaitedAnyMore) {
    // Takes requests and never answers, so only the time limit ends the wait for a newer
    // configuration.
    const LocalServer silent([](const std::string&, const LocalServer::Send&) {});
    Restart();
    global<Clock>().isSimulated = false;  // or time would stand still until the server answers
    global<Settings>().SetText("AdConfig", R"({"countryGroups": [{"defaultConfig": {"entryEnabled": true}}],
        "remoteTimeout": 4, "snrTimeout": 2, "remoteConfigUrl": ")" +
                                               silent.address + "\"}");
    global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished);
    global<online::AdNetwork>().load.answerTime = 1;
    AdManager::Init();
    // The start in its proper order: the interstitial is asked for only when FinishInit() is
    // through.
    CoroutineManager::LaunchCoroutine([]() -> Sequence {
        co_await AdManager::FinishInit();
        co_await AdManager::ShowEntryInterstitial();
    }());
    // The two checks enclose the moment: after 39 frames the configuration is still awaited, and
    // by 59 the wait is over and the advertisement, which takes 1 to load, is there.
    Frames(39);
    EXPECT_FALSE(PopupManager::Instance()->HasAnyPopups());
    Frames(20);
    EXPECT_TRUE(PopupManager::Instance()->HasAnyPopups());
}

TEST_F(AdManagerTest, TheWayBackFromADailyHuntOrAMatchBringsNoInterstitial) {
    using enum MissionModes;
    for (const auto& [mode, comes] : {std::pair{Mission, true}, {DailyHunting, false}, {PvP, false}}) {
        Restart();
        // There are no counters in this configuration, so the kind of mission makes the difference
        // between the rounds.
        global<Settings>().SetText("AdConfig",
                                   R"({"countryGroups": [{"defaultConfig": {"showTriggers": ["trigger_ingame"]}}]})");
        global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished);
        global<TemporaryData>().lastPlayedMission = mode;
        AdManager::Init();
        // Gives the interstitial time to load, or its absence would prove nothing.
        Frames(150);
        AdManager::TryShowAd();
        Frames(2);
        EXPECT_EQ(PopupManager::Instance()->HasAnyPopups(), comes) << NameOf(mode);
    }
}

TEST_F(AdManagerTest, AKindThatHasNoUnitNeverComes) {
    std::filesystem::create_directories(folder);
    // Written before Restart() and Init(), so that it is there whenever it is read.
    std::ofstream(folder / "project-plugin-params-config-and.txt")
        << R"({"parameters": {"ads_admob_fs_entry": "entry", "ads_admob_fs_ingame": "ingame", "ads_admob_fs_video": ""}})";
    Restart();
    AdManager::Init();
    Frames(30);
    EXPECT_FALSE(AdManager::IsRewardedVideoReady());
}

TEST_F(AdManagerTest, WhatIsAskedForTwiceComesOnce) {
    int received = 0;
    global<AdsListener>().onRewardedVideoReceivedEvent.Add(nullptr, [&] { ++received; });
    // Both makers of advertisements have to keep the rule; exchange() sets the count back to 0 for
    // the second.
    for (const bool isMock : {false, true}) {
        const auto ads = isMock ? MakeMockAdSetter() : MakeAdMobAdSetter("");
        ads->FetchRewardedVideo();
        ads->FetchRewardedVideo();
        Frames(50);
        EXPECT_EQ(std::exchange(received, 0), 1);
    }
}

TEST_F(AdManagerTest, TheMenuAnswersAsSoonAsADevelopersAdvertisementIsOver) {
    // Without a delay, two frames are enough for it to load.
    global<MockAds>().mockAdLoadDelay = 0;
    const auto ads = MakeMockAdSetter();
    ads->FetchInterstitial();
    Frames(2);
    ads->ShowInterstitial();
    Frames(2);
    EXPECT_FALSE(global<Global>().InputEnabled());
    // A touch ends the advertisement. Press and release are told in separate frames, so that they
    // are seen as two steps.
    global<Input>().Tell({.kind = Input::Report::FingerDown, .at = {50, 50}});
    Frames(2);
    global<Input>().Tell({.kind = Input::Report::FingerUp});
    Frames(3);
    EXPECT_TRUE(global<Global>().InputEnabled());
}

TEST_F(AdManagerTest, OfflineAVideoStartsOnceTheNetworkIsBack) {
    // Set before Play(), which then opens a popup with a button to try again instead of the video.
    global<Device>().network = Device::Network::None;
    Play();
    Top().ButtonAction(1);  // too early
    // Trying again while still offline leaves one popup, not a second on top of it.
    EXPECT_EQ(PopupManager::Instance()->Count(), 1);
    global<Device>().network = Device::Network::Local;
    Top().ButtonAction(1);
    Frames(150);
    EXPECT_EQ(TakeNotes(), "watched");
}

}
