// The trial game code at work.
#include "EngineTest.h"

#include "engine/core/Saved.h"
#include "engine/core/trial/Animal.h"
#include "engine/core/trial/Popup.h"
#include "engine/core/trial/Profile.h"

namespace tests {

using namespace game;

class TrialTest : public EngineTest {
protected:
    TrialTest() { global<Assets>().folders = {"tests/engine/core/trial/assets"}; }
};

TEST_F(TrialTest, AnAnimalWalksDiesInItsOwnSequenceAndReturnsToItsPool) {
    global<Scenes>().Load("Forest");
    Frames(1);
    const Ref<AnimalPool> pool = Find<AnimalPool>();
    ASSERT_EQ(pool->Waiting(), 2);
    const Ref<Animal> deer = pool->Take();
    deer->Spawn({{0, 0, 0}, {0, 0, 2}});
    TimeScale(Timeline::Enemy) = 0;
    Frames(5);
    EXPECT_LT(deer->Owner().Position().z, 0.5f) << "stands still with its timeline";
    TimeScale(Timeline::Enemy) = 1;
    Frames(10);
    EXPECT_EQ(deer->GetState(), Animal::State::Dead);
    Frames(30);
    EXPECT_EQ(pool->Waiting(), 2);
    EXPECT_FALSE(deer->Owner().IsActive());
    const Ref<Animal> second = pool->Take(), third = pool->Take();
    EXPECT_EQ(third, deer) << "first in, first out";
    third->Spawn({{0, 0, 0}, {9, 0, 0}});
    EXPECT_EQ(deer->GetState(), Animal::State::Calm);
    EXPECT_TRUE(Faults().empty());
}

TEST_F(TrialTest, PopupsStackAndTheirButtonsAreBoundByName) {
    int answers = 0;
    const Ref<Popup> below = PopupStack::Instance()->Open("QuestionPopup");
    const Ref<Popup> above = PopupStack::Instance()->Open("QuestionPopup");
    above->SetTitle("Sure?").SetAction(0, {nullptr, [&] { ++answers; }});
    above->Owner().FindChild("Yes")->Components().back()->Call("Click");
    above->Press(0);
    EXPECT_EQ(answers, 1) << "a closing popup takes no further press";
    EXPECT_EQ(PopupStack::Instance()->Top(), below);
    PopupStack::Instance()->PressBack();
    Frames(1);
    EXPECT_TRUE(PopupStack::Instance()->popups.empty());
    EXPECT_TRUE(Faults().empty());
}

TEST_F(TrialTest, TheProfileIsSavedOncePerFrameAndReadLeniently) {
    const Ref<ProfileKeeper> keeper = ProfileKeeper::Instance();
    keeper->profile.trophies.push_back({.animal = "Deer", .weight = 120});
    keeper->profile.shots["Oak"] = 3;
    keeper->AddCoins(5);
    EXPECT_EQ(keeper->written, "");
    Frames(1);
    EXPECT_EQ(
        keeper->written,
        R"({"coins":105,"language":0,"volume":0.800000011920929,"trophies":[{"animal":"Deer","weight":120.0}],"shots":{"Oak":3},"LastDeliveryUtc":null})");

    Profile read;
    read.isDailyRewardSeen = true;
    Restore(
        read,
        R"({"coins": "many", "language": 2, "new": [1, {"x": 2}], "LastDeliveryUtc": 1.5, "isDailyRewardSeen": false, "trophies": [{"weight": 7}]})");
    EXPECT_EQ(read.coins, 100);
    EXPECT_EQ(read.language, Language::Turkish);
    EXPECT_EQ(read.volume, 0.8f);
    EXPECT_EQ(read.trophies.at(0).weight, 7);
    EXPECT_EQ(read.lastDelivery, 1.5);
    EXPECT_TRUE(read.isDailyRewardSeen);
}

}
