/*
 * Checks when a hunt ends, whether it is won, and which reason is kept for a loss. Begin puts a
 * fresh hunt into the wanted mode. The tests then report kills, badges and escapes by hand to the
 * progress controller, or let the clock run, and GetEnd reads the outcome from the phase and the
 * status. The last two tests load levels that lack a mission or a rifle and look for the fault in
 * the log.
 */
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Phase.h"
#include "game/hunt/MissionInitializer.h"
#include "game/level/Level.h"

#include "engine/input/Input.h"
#include "game/SmallLevel.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/foundation/Constants.h"
#include "game/hud/MissionTimer.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerItems.h"
#include "game/player/WeaponStats.h"

namespace tests {

using namespace game;

// Only the first of them is entered in the mission's targetsID.
constexpr int target = 3, other = 2;

class MissionProgressTest : public SmallLevel {
protected:
    MissionProgressTest() {
        GameDataHolder::Init();
        WriteFile("scenes/Level", R"(
name: Level
from: SmallLevel
GameController: {missionTimer: Clock}
children: [{name: Eye, Camera: {}, CameraHolder: {fpsCloseDistanceCamera: .}}, {name: Clock, MissionTimer: {timerBG: Face}, children: [{name: Face}]}]
)");
        global<Scenes>().Load("Level");
        Frames(2);
        progress = Find<MissionProgressController>();
        level = Level::Current();
        level->thisMission = std::make_shared<GameMissionData>();
        level->thisMission->spawns.targetsID = {target};
    }
    // May be called several times in one test. The mode is set before the reset and the phase
    // change, and the objectives come last, so that neither of those steps can undo them.
    void Begin(MissionModes mode, HitBoxType organ, int wanted, int available) {
        level->thisMission->type = mode;
        ResetHandler::ResetAll();
        auto& status = global<GameStatusHolder>();
        // An earlier hunt of the same test may have left its reason here.
        status.loseReason = LoseReason::NotDefined;
        Phase::Enter(LevelPhase::Hunt);
        progress->SetObjectives(wanted, organ, available);
    }
    enum End { Open, Won, Lost };
    End GetEnd() const {
        // levelCompleted says something about this hunt only once its end is pending, so an open
        // hunt is told apart first.
        if (!Phase::IsEndPending()) return Open;
        return global<GameStatusHolder>().levelCompleted ? Won : Lost;
    }

    Ref<MissionProgressController> progress;
    Ref<Level> level;
};

TEST_F(MissionProgressTest, EachModeEndsByItsKills) {
    using enum MissionModes;
    using enum HitBoxType;
    struct Kill {
        int enemy;
        HitBoxType organ;
    };
    // The reason may be left out where no loss is expected. With one wanted and one available, a
    // wrong shot takes the last chance and loses; with two available the hunt stays open and the
    // next lung shot wins it.
    const struct {
        const char* what;
        MissionModes mode;
        HitBoxType organ;
        int wanted, available;
        std::vector<Kill> kills;
        End end;
        LoseReason reason = LoseReason::NotDefined;
    } cases[] = {
        {"any organ will do", Mission, Any, 2, 3, {{target, BodyShot}, {target, HeartShot}}, Won},
        {"not yet", Mission, Any, 2, 3, {{target, BodyShot}}, Open},
        {"a brain lies in a head", Mission, HeadShot, 1, 1, {{target, BrainShot}}, Won},
        {"others don't count", Mission, Any, 1, 1, {{other, HeartShot}}, Open},
        {"the last one by the wrong shot",
         Wanted,
         LungShot,
         1,
         1,
         {{target, HeartShot}},
         Lost,
         LoseReason::WrongShoots},
        {"one more stands there", Wanted, LungShot, 1, 2, {{target, HeartShot}, {target, LungShot}}, Won},
        {"a boss falls by any shot", Boss, HeartShot, 1, 1, {{target, BodyShot}}, Won},
        {"a daily hunt without targets",
         DailyHunting,
         HeadShot,
         1,
         1,
         {{target, BodyShot}},
         Lost,
         LoseReason::WrongShoots},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        Begin(test.mode, test.organ, test.wanted, test.available);
        for (const Kill& kill : test.kills) {
            // The forecast has to be asked before the kill is reported, because the report changes
            // the counts it is made from. It must agree for kills that end nothing as well.
            const bool wasForecast = progress->CompareKillAndMissionTarget(kill.enemy, kill.organ);
            EXPECT_EQ(progress->UpdateMissionProgress(kill.enemy, kill.organ), wasForecast)
                << "the kill cam may only show what ends the level";
        }
        EXPECT_EQ(GetEnd(), test.end);
        EXPECT_EQ(global<GameStatusHolder>().loseReason, test.reason);
    }
}

TEST_F(MissionProgressTest, OnlyTheFirstEndCounts) {
    Begin(MissionModes::Mission, HitBoxType::Any, 1, 2);
    // One kill is all that is wanted, so the hunt is won here. The clock, a direct call for a loss
    // and EndHunt then come too late to change the result or to leave a reason.
    progress->UpdateMissionProgress(target, HitBoxType::HeartShot);
    progress->TimeEnded();
    EXPECT_FALSE(Level::TryGoToPostGame(false, 0));
    Level::Current()->play->EndHunt();
    EXPECT_EQ(GetEnd(), Won);
    EXPECT_EQ(global<GameStatusHolder>().loseReason, LoseReason::NotDefined);
}

TEST_F(MissionProgressTest, TheClockWaitsForTheEndOfACloseFight) {
    Begin(MissionModes::Mission, HitBoxType::Any, 2, 2);
    const auto clock = Level::Current()->play->missionTimer;
    // The close fight lasts 60 frames of 0.02, or 1.2 seconds, far more than the clock has. Back
    // in the hunt, 20 frames use 0.4 of its 0.5 seconds and leave it open; 10 more make 0.6 and
    // end it.
    clock->Begin(0.5f);
    Phase::Enter(LevelPhase::CloseFight);
    Frames(60, 0.02);
    Phase::Enter(LevelPhase::Hunt);
    Frames(20, 0.02);
    EXPECT_EQ(GetEnd(), Open);
    Frames(10, 0.02);
    EXPECT_EQ(GetEnd(), Lost);
}

TEST_F(MissionProgressTest, TheClockBlinksInItsLastSecondsAndIsHiddenFirst) {
    Begin(MissionModes::Mission, HitBoxType::Any, 2, 2);
    const auto clock = Level::Current()->play->missionTimer;
    const auto isShown = [&] { return clock->Owner().FindChild("Face")->IsActive(); };
    // The two lengths reach the last 11 seconds at different moments of a blink, so a blink that
    // merely followed the running time would fail for one of them.
    for (const float seconds : {11.3f, 11.5f}) {  // whatever the phase in which they arrive there
        clock->Begin(seconds);
        while (clock->TimeLeft() > 11) Frames(1, 0.05);
        EXPECT_TRUE(isShown());
        // The face must vanish within four frames, or 0.2 seconds. The limit of 20 ends the loop
        // if it never does.
        int stillShown = 0;
        for (; isShown() && stillShown < 20; ++stillShown) Frames(1, 0.05);
        EXPECT_LE(stillShown, 4) << "of a hunt of " << seconds;
        // Another 0.2 seconds later it has to be back, so it blinks and doesn't just go out.
        Frames(4, 0.05);
        EXPECT_TRUE(isShown());
    }
}

TEST_F(MissionProgressTest, AShotThatWasMeantForTheHuntIsNoBlowInTheCloseFight) {
    Begin(MissionModes::Mission, HitBoxType::Any, 2, 2);
    auto& input = global<Input>();
    // The key goes down while the hunt still runs, but no frame passes until the phase has
    // changed. The change has to drop the press, or the first frame of the close fight would take
    // it.
    input.Tell({.kind = Input::Report::KeyDown, .name = "space"});
    Phase::Enter(LevelPhase::CloseFight);
    Frames(1);
    EXPECT_FALSE(input.WentDown("space"));
}

TEST_F(MissionProgressTest, ASecondTryCostsMoreWithEachKillAndIsRefusedToWhoCannotPay) {
    level->thisMission->restartCost = 10;
    const int more = ModificatorsManager::GetInt("AdditionalCostPerDino");
    Begin(MissionModes::Mission, HitBoxType::Any, 5, 5);
    // The price is the restart cost plus the extra for each kill after the first. Without a kill
    // it therefore lies one extra below 10, with one kill it is 10, and with three it is 10 plus
    // two extras.
    EXPECT_EQ(GameController::GetRespawnPrice(), 10 - more);
    for (const int price : {10, 10 + more, 10 + 2 * more}) {
        progress->UpdateMissionProgress(target, HitBoxType::BodyShot);
        EXPECT_EQ(GameController::GetRespawnPrice(), price);
    }
    Level::Current()->play->EndHunt();
    // Nine is one less than even the bare cost of 10. The refusal must leave the phase at the
    // result and take no diamonds.
    PlayerItems::Set(Constants::DIAMOND_ID, 9);
    Level::Current()->play->UseRespawnItem();
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 9);
}

TEST_F(MissionProgressTest, AnExterminationStopsAtItsBadgesOrTheLastEscape) {
    // Two head shots of 5 badges each reach the limit of 10, while the 1000 kills wanted below are
    // far out of reach.
    level->thisMission->extermination.maxBadgeReward = 10;
    level->thisMission->extermination.badgesHead = 5;
    Begin(MissionModes::Extermination, HitBoxType::Any, 1000, 2);
    progress->AddShotBonus(HitBoxType::BodyShot, 3, false);
    EXPECT_EQ(progress->GetTotalBadges(), 0) << "a wound gives none";
    progress->AddShotBonus(HitBoxType::BodyShot, 4, true);
    // Two kills use up both available animals, which would decide other hunts. Here only the
    // badges count, and the forecast says no as 5 more wouldn't reach 10.
    progress->UpdateMissionProgress(target, HitBoxType::BodyShot);
    progress->UpdateMissionProgress(target, HitBoxType::BodyShot);
    EXPECT_EQ(GetEnd(), Open) << "without an animal left";
    EXPECT_FALSE(progress->CompareKillAndMissionTarget(target, HitBoxType::HeadShot));
    // Badges are added before the kill is reported. With 5 in hand, the forecast for another head
    // shot turns true.
    progress->AddShotBonus(HitBoxType::HeadShot, 5, true);
    EXPECT_TRUE(progress->CompareKillAndMissionTarget(target, HitBoxType::HeadShot));
    progress->AddShotBonus(HitBoxType::HeadShot, 5, true);
    EXPECT_EQ(progress->GetTotalBadges(), 10);
    // The report ends the hunt once the 10 badges are there, even for an animal that is no target.
    EXPECT_TRUE(progress->UpdateMissionProgress(other, HitBoxType::HeadShot));
    EXPECT_EQ(GetEnd(), Won);

    const Ref<Object> last = NewObject("Last");  // its escape ends the hunt
    const auto animal = last->Add<GroundNavPointEnemyController>();
    Begin(MissionModes::Extermination, HitBoxType::Any, 1000, 2);
    // Two animals are available: the first escape leaves one and the hunt open, the second leaves
    // none and loses it. The event is raised by hand, so the same animal can serve for both.
    for (const End end : {Open, Lost}) {
        global<NavPointEnemyController::Events>().escaped.Raise(*animal);
        EXPECT_EQ(GetEnd(), end);
    }

    constexpr int endless = 10000;  // as many as a wave without a limit could hold
    level->thisMission->spawns.waves.resize(1);
    // One escape loses the hunt although 10000 count as available, and it does so even with the 3
    // wanted kills already made.
    for (const int kills : {0, 3}) {
        Begin(MissionModes::Survival, HitBoxType::Any, 3, endless);
        progress->SetCurrentKills(kills);
        global<NavPointEnemyController::Events>().escaped.Raise(*animal);
        EXPECT_EQ(GetEnd(), Lost) << "all waves have come, and nobody is left";
    }
    // The same number in an extermination means that one escape decides nothing.
    Begin(MissionModes::Extermination, HitBoxType::Any, 1000, endless);
    global<NavPointEnemyController::Events>().escaped.Raise(*animal);
    EXPECT_EQ(GetEnd(), Open) << "its clock wins it";
}

TEST_F(MissionProgressTest, ALevelThatLacksSomethingTellsSo) {
    // The initializer is added to a level for which no mission was selected, and its complaint
    // must reach the log.
    level->Owner().Add<MissionInitializer>();
    Frames(5);
    ASSERT_FALSE(Faults().empty());
    EXPECT_NE(Faults().back().find("no mission is selected"), std::string::npos) << Faults().back();
    // This fault was expected, so it is taken out of the log again.
    global<Log>().faults.clear();
}

TEST_F(WholeEngine, ALevelWithoutTheRifleLeadsBack) {
    GameDataHolder::Init();
    // A mission is selected, so its lack can't be what gets reported. That leaves the lent rifle
    // 99, whose number the message must name.
    GameMissionData::Selected() = std::make_shared<GameMissionData>(GameMissionData::Create(MissionModes::Mission, 2));
    EquippedGun::Lend({.gunID = 99});
    global<Scenes>().Load("Map1Harbor");
    Frames(60);
    ASSERT_FALSE(Faults().empty());
    EXPECT_NE(Faults().back().find("nobody can hold the rifle 99"), std::string::npos) << Faults().back();
    global<Log>().faults.clear();
}

}
