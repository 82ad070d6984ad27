#include "game/ads/AdManager.h"

#include "WholeEngine.h"
#include "engine/program/Device.h"
#include "game/ui/PopupManager.h"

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
    static Popup& Top() { return *PopupManager::Instance()->GetTopPopup(); }
};

TEST_F(AdManagerTest, AVideoAnswersOnceWhenItsTimeIsOver) {
    Play();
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

TEST_F(AdManagerTest, OfflineAVideoStartsOnceTheNetworkIsBack) {
    global<Device>().network = Device::Network::None;
    Play();
    Top().ButtonAction(1);  // too early
    EXPECT_EQ(PopupManager::Instance()->Count(), 1);
    global<Device>().network = Device::Network::Local;
    Top().ButtonAction(1);
    Frames(150);
    EXPECT_EQ(TakeNotes(), "watched");
}

}
