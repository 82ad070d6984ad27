/*
 * Plays with the rifle on the shooting range, frame by frame, and checks shots, scope, steps
 * aside, aim and pauses. The fixture notes each change of the weapon's state, so a string such as
 * "Shot Bolt Idle" is the whole course of states since the last TakeNotes. Some tests press
 * through GunController or the buttons on the screen, some send input reports, and some call
 * Weapon itself, as a fight or the end of a hunt would. Since the waits are counted in frames, the
 * results hang on the lengths of the rifle's moves: whoever changes those must look at the times
 * here.
 */
#include "WholeEngine.h"
#include "engine/input/Input.h"
#include "engine/physics/Colliders.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyFields.h"
#include "game/foundation/Phase.h"
#include "game/foundation/ResetHandler.h"
#include "game/hud/AbstractButton.h"
#include "game/hud/GameGUI.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerMoveController.h"

using namespace tests;
using namespace game;

namespace {

// The first rifle on the range: three rounds.
class WeaponTest : public WholeEngine {
protected:
    // Lets the scene run for 90 frames, a second and a half, before it takes hold of hands and
    // rifle and starts to listen, so what happens at the start leaves no notes.
    WeaponTest() {
        global<Scenes>().Load("ShootingRange");
        Frames(90, frame);
        gun = Level::Current()->hands;
        weapon = Level::Current()->rifle;
        // The state's number is the index into its names, so the names have to stand in the order
        // of the values, beginning at 0.
        weapon->onWeaponStateChanged.Add(
            nullptr, [](Weapon::WeaponState state) { Note(std::string(EnumNames(state)[std::size_t(state)].name)); });
    }
    // Rounds to whole frames: 0.1 seconds are 6 frames and 0.02 are one. Less than half a frame
    // runs none at all.
    void Wait(float seconds) { Frames(int(seconds / frame + 0.5f), frame); }
    float ViewAngle() const { return Level::Current()->cameras->GetFPSCam()->fieldOfView; }

    static constexpr double frame = 1.0 / 60;
    Ref<GunController> gun;
    Ref<Weapon> weapon;
};

}

// Two shots leave 2 and 1 rounds and are followed by the bolt. The third empties the magazine, so
// Reload comes in place of Bolt.
TEST_F(WeaponTest, EachShotIsFollowedByTheBoltTheLastOneByAFullMagazine) {
    for (const int left : {2, 1}) {
        gun->Shoot();
        EXPECT_EQ(weapon->GetAmmoLeft(), left);
        Wait(3);
        EXPECT_EQ(TakeNotes(), "Shot Bolt Idle");
    }
    gun->Shoot();
    Wait(5);
    EXPECT_EQ(TakeNotes(), "Shot Reload Idle");
    EXPECT_EQ(weapon->GetAmmoLeft(), 3);
}

TEST_F(WeaponTest, APressWhileTheScopeStillMovesCountsOnceItStands) {
    gun->Zoom();
    Wait(0.1f);
    gun->Zoom();  // a double click is one press
    Wait(1.5f);
    EXPECT_EQ(TakeNotes(), "ZoomIn Zoomed");
    gun->Zoom();
    // Now the press comes while the scope closes. It is kept, and the scope opens again after the
    // rifle has been Idle.
    Wait(0.5f);
    gun->Zoom();
    Wait(2);
    EXPECT_EQ(TakeNotes(), "ZoomOut Idle ZoomIn Zoomed");
}

TEST_F(WeaponTest, APressForTheScopeAlsoCountsWhenThePictureHaltsAsItCloses) {
    constexpr double smooth = 1.0 / 120;
    for (const auto moment : {Weapon::WeaponState::ZoomOut, Weapon::WeaponState::Idle}) {
        gun->Zoom();
        Wait(1.5f);
        gun->Zoom();
        while (weapon->IsZoomed()) Frames(1, smooth);
        // One frame of a tenth of a second, twelve times the usual one here, just as the scope has
        // begun to close. A wait that counts on short frames could jump over the moment in which
        // the press is taken.
        Frames(1, 0.1);
        while (!weapon->IsInState(moment)) Frames(1, smooth);
        // Pressed during ZoomOut in the first round and in the very frame of Idle in the second;
        // the course of states must be the same.
        weapon->Zoom();
        Frames(240, smooth);
        EXPECT_EQ(TakeNotes(), "ZoomIn Zoomed ZoomOut Idle ZoomIn Zoomed");
        weapon->Reset();
        Wait(1);
        TakeNotes();
    }
}

TEST_F(WeaponTest, AfterAFightOrAFilmThatCutTheRifleShortItsScopeOpensAgain) {
    for (const bool isFight : {true, false}) {
        gun->Zoom();
        Wait(1.5f);
        gun->Shoot();
        Wait(1);
        // The shot through the scope has left a wish to open it again. The fight or film then
        // breaks in, and that wish must neither get lost nor cancel out the press that follows.
        EXPECT_TRUE(weapon->HasQueuedZoom());
        if (isFight) {
            weapon->ResetWeaponState();
            weapon->ForceIdle();
            Wait(2);
            weapon->QTEAfterShot();
            weapon->QTEEnded();
        } else {
            weapon->ShowFPSEnd();
            Wait(1);
        }
        TakeNotes();
        gun->Zoom();  // at once
        Wait(4);
        // After the fight the rifle first goes through shot and bolt, after the film it is ready
        // at once. ZoomIn comes a single time in both.
        EXPECT_EQ(TakeNotes(), isFight ? "Shot Bolt Idle ZoomIn Zoomed" : "ZoomIn Zoomed");
        weapon->Reset();
        Wait(1);
    }
}

TEST_F(WeaponTest, WhoIsAttackedWhileHeReloadsHasAFullMagazine) {
    gun->Shoot();
    Wait(3);
    gun->Reload();
    Wait(0.5f);
    // Half a second into the reload the new rounds aren't counted yet; breaking it off must fill
    // the magazine without a further frame.
    ASSERT_EQ(weapon->GetAmmoLeft(), 2);
    weapon->ResetWeaponState();
    weapon->ForceIdle();
    EXPECT_EQ(weapon->GetAmmoLeft(), 3);
}

TEST_F(WeaponTest, ASceneMayZoomByTwoQuickTapsAndBySteps) {
    // The pauses lie between the taps: 0.5 and 1 second are too long to make a pair, and the tap
    // after 0.2 seconds, the one below the loop, opens the scope.
    for (const float pause : {0.5f, 1.f, 0.2f}) {
        EXPECT_FALSE(weapon->IsZoomed()) << pause;
        gun->Call("ZoomGesture");
        Wait(pause);
    }
    gun->Call("ZoomGesture");
    Wait(1.5f);
    ASSERT_TRUE(weapon->IsZoomed());
    const float wide = ViewAngle();
    gun->Call("ZoomAdjust", {5});
    Wait(1);
    EXPECT_LT(ViewAngle(), wide - 0.5f);
}

TEST_F(WeaponTest, APressThatCameTooEarlyWhenAHuntEndedDoesNotHoldUpTheNextTry) {
    Object& player = Level::Current()->steps->Owner();
    gun->Zoom();
    Wait(0.4f);
    gun->Zoom();
    // The player is switched off while his scope still opens and a second press has come. After
    // the Reset nothing of that may be left, else the single press below wouldn't open the scope.
    player.SetActive(false);
    Wait(2);
    player.SetActive(true);
    weapon->Reset();
    Wait(1);
    gun->Zoom();
    Wait(1.5f);
    EXPECT_TRUE(weapon->IsZoomed());
}

TEST_F(WeaponTest, TheRifleSwaysBackWhenAHeavyBodyFalls) {
    const auto cameras = Level::Current()->cameras;
    global<KillCamManager::Events>().BulletHitEvent.Raise();
    Wait(0.1f);
    const Vec3 view = cameras->GetFPSCamTransform()->at, rifle = cameras->gunViewCamera->Owner().at;
    EXPECT_GT(Length(view), 0.005f);
    // The rifle's camera moves a quarter as far as the view: 0.008 there is 0.002 here. At the end
    // it is back at exactly zero, so that no rest adds up over many falls.
    EXPECT_NEAR(Distance(rifle, view * 0.25f), 0, 0.0001f);
    Wait(1);
    EXPECT_EQ(cameras->gunViewCamera->Owner().at, Vec3());
}

TEST_F(WeaponTest, TheRifleKeepsItsSizeWhenTheWindowGetsAnotherShape) {
    const auto view = Level::Current()->cameras->gunViewCamera;
    Device& device = global<Device>();
    // A narrower window gets a wider angle. Going back to 1600 shows that the angle is worked out
    // afresh each time and doesn't pile up.
    for (const auto& [width, degrees] : {std::pair(1600, 40.0f), {1200, 44.0f}, {1600, 40.0f}}) {
        device.width = width;
        device.height = 900;
        Wait(0.1f);
        EXPECT_NEAR(view->fieldOfView, degrees, 0.05f) << width;
    }
}

TEST_F(WeaponTest, AfterAScopedShotTheScopeStaysForAMomentAndComesBackByItself) {
    gun->Zoom();
    Wait(1);
    ASSERT_TRUE(weapon->IsZoomed());
    EXPECT_LT(ViewAngle(), 26);
    TakeNotes();
    gun->Shoot();
    // Counted from the shot, the scope still stands at 0.35 seconds, is gone at 0.75, the view is
    // wide again at 1.55 and the scope is back by 3.95.
    Wait(0.35f);
    EXPECT_TRUE(weapon->IsZoomed());
    Wait(0.4f);
    EXPECT_FALSE(weapon->IsZoomed());
    Wait(0.8f);
    EXPECT_NEAR(ViewAngle(), 48, 0.1f);
    Wait(2.4f);
    ASSERT_TRUE(weapon->IsZoomed()) << "before the herd has gone";
    EXPECT_EQ(TakeNotes(), "Shot Bolt Idle ZoomIn Zoomed");
    gun->Zoom();
    Wait(0.6f);
    EXPECT_FALSE(weapon->IsZoomed());
}

TEST_F(WeaponTest, AfterAShotAPressCountsAsSoonAsTheScopeComesBack) {
    const auto press = [this] {
        for (const auto kind : {Input::Report::KeyDown, Input::Report::KeyUp}) {
            global<Input>().Tell({.kind = kind, .name = "left shift"});
            Wait(0.05f);
        }
    };
    // While it stands, closes and is away; while it opens and is back.
    for (const float moment : {0.1f, 0.3f, 0.6f, 1.2f, 2.f, 2.8f, 3.f, 3.6f}) {
        press();
        Wait(1.5f);
        ASSERT_TRUE(weapon->IsZoomed()) << moment;
        gun->Shoot();
        Wait(moment);
        // Decides what the press has to mean. If the scope is opening or back, the press shuts it;
        // before that it asks for what comes anyway, and the scope ends up open. The bound of 2
        // seconds is needed because right after the shot the scope is still open as well.
        const bool isComing = weapon->Scope() == ScopeState::Opening || (moment > 2 && weapon->IsZoomed());
        press();
        Wait(4);
        EXPECT_EQ(weapon->IsZoomed(), !isComing) << moment;
        // Shuts the scope again and fills the magazine, so that each round begins alike and no
        // empty magazine changes the times.
        if (weapon->IsZoomed()) press();
        Wait(1.5f);
        weapon->SetAmmo();
    }
}

TEST_F(WeaponTest, HeatIsSwitchedInTheScopeAloneAndComesBackWithIt) {
    const auto vision = Level::Current()->heatVision;
    const auto press = [this] {
        global<Input>().Tell({.kind = Input::Report::KeyDown, .name = "q"});
        Wait(0.05f);
        global<Input>().Tell({.kind = Input::Report::KeyUp, .name = "q"});
        Wait(0.05f);
    };
    gun->Zoom();
    Wait(0.1f);
    // The scope is still opening, so this press has no effect, not even later. The next one,
    // through the open scope, switches heat on.
    press();
    Wait(1);
    EXPECT_FALSE(vision->IsActive());
    press();
    EXPECT_TRUE(vision->IsActive());
    gun->Zoom();
    Wait(1);
    EXPECT_FALSE(vision->IsActive());
    gun->Zoom();
    while (!weapon->IsZoomed()) Wait(0.05f);
    // The choice outlives the scope: closing it hid the heat view, and opening brings it back
    // without another press.
    EXPECT_TRUE(vision->IsActive());
    press();
    EXPECT_FALSE(vision->IsActive());
}

TEST_F(WeaponTest, WhoFallsWhileHisScopeOpensDoesNotLookThroughItAfterwards) {
    // The rifle is reset once early in the opening and once a second after the press; in both
    // cases the wide angle of 48 must return.
    for (const float opening : {0.2f, 1.f}) {
        gun->Zoom();
        Wait(opening);
        weapon->ResetWeaponState();
        Wait(1.5f);
        EXPECT_FALSE(weapon->IsZoomed()) << opening;
        EXPECT_NEAR(ViewAngle(), 48, 0.1f) << opening;
    }
}

TEST_F(WeaponTest, WhoIsAttackedOrFallsWhileHisScopeClosesNeitherWorksTheBoltNorReloadsThen) {
    // One round is gone from the start, because with a full magazine Reload would do nothing and
    // the second case would prove nothing.
    gun->Shoot();
    Wait(3);
    for (const auto act : {&GunController::Shoot, &GunController::Reload}) {
        gun->Zoom();
        Wait(1.5f);
        ((*gun).*act)();
        Wait(0.5f);
        TakeNotes();
        weapon->ResetWeaponState();
        Wait(2);
        // Both acts begin by closing the scope and would go on with Bolt or Reload. The reset must
        // strike out that next step, so Idle is all that follows.
        EXPECT_EQ(TakeNotes(), "Idle");
    }
}

TEST_F(WeaponTest, AScopeThatOpensInTheMomentOfTheHuntsEndIsShut) {
    const auto open = [this](int most) {
        int frames = 0;
        gun->Zoom();
        for (; frames < most && !weapon->IsZoomed(); ++frames) Frames(1);
        weapon->Reset();
        Wait(1);
        return frames;
    };
    // The inner call counts the frames until the scope is open, the outer one stops one short of
    // that. If it takes 30, the reset falls after 29, in the last frame before the scope would
    // stand.
    open(open(200) - 1);
    EXPECT_FALSE(weapon->IsZoomed());
}

TEST_F(WeaponTest, AScopeThatStillOpensAtTheHuntsEndGoesBackTheWayItCame) {
    const float wide = ViewAngle();
    for (int moment = 0;; ++moment) {
        gun->Zoom();
        Frames(moment, frame);
        // Breaks off one frame later each round, so each frame of the opening gets its turn, and
        // ends once the scope has come to stand.
        if (weapon->IsInState(Weapon::WeaponState::Zoomed)) break;
        const float before = ViewAngle();
        TakeNotes();
        weapon->BreakOffZoom();
        Frames(1, frame);
        // One frame after the break the angle may differ by less than 5 degrees from the one
        // before; a jump to the wide or the narrow end would show here.
        EXPECT_NEAR(ViewAngle(), before, 5) << moment;
        Wait(1);
        EXPECT_EQ(TakeNotes(), "ZoomOut Idle") << moment;
        EXPECT_FLOAT_EQ(ViewAngle(), wide) << moment;
    }
}

TEST_F(WeaponTest, AReloadWaitsForNobodyAndComesOnlyWhereTheRifleIsReady) {
    const auto reload = FindObject("Rounds")->Get<GameGUIButton>();
    gun->Zoom();
    Wait(1);
    TakeNotes();
    gun->Shoot();
    // Eight clicks in 1.2 seconds, and none of them may break in or be kept for later: the course
    // stays that of a plain shot.
    for (int i = 0; i < 8; ++i) {  // while the scope still stands, closes and is away
        Wait(0.15f);
        reload->OnClick({});
    }
    Wait(4);
    EXPECT_EQ(TakeNotes(), "Shot Bolt Idle ZoomIn Zoomed");
    GameGUI::TutorialDisableButtons({GameGUI::PowerRecharger});
    reload->OnClick({});
    Wait(1);
    EXPECT_EQ(TakeNotes(), "") << "while a lesson greys its button";
    GameGUI::EnableGameGUIButtons();
    reload->OnClick({});
    Wait(7);
    EXPECT_EQ(TakeNotes(), "Reload Reload Idle ZoomIn Zoomed");
    EXPECT_EQ(weapon->GetAmmoLeft(), 3);
    reload->OnClick({});
    Wait(1);
    EXPECT_EQ(TakeNotes(), "") << "with a full magazine";

    // The scope is open from the reload before, so this press shuts it and the next shot is fired
    // without it.
    gun->Zoom();
    Wait(1);
    gun->Shoot();
    TakeNotes();
    // Clicks in each frame and stops in the one where Idle is noted; the limit of 300 frames, five
    // seconds, keeps a rifle that never gets there from hanging the test. The click after the loop
    // must then work at once, before another frame.
    for (int i = 0; i < 300 && !TakeNotes().ends_with("Idle"); ++i) {
        reload->OnClick({});
        Wait(0.02f);
    }
    reload->OnClick({});
    EXPECT_TRUE(weapon->IsInState(Weapon::WeaponState::Reload)) << "as soon as the bolt is closed";
}

TEST_F(WeaponTest, WhoWantsTheScopeWhileTheRifleIsBusyHasItOnceAllIsDone) {
    gun->Shoot();
    Wait(1);
    // The wish is kept until the bolt is closed. The second press must not take it back, although
    // two presses on a ready rifle would open and shut the scope.
    gun->Zoom();
    Wait(0.4f);
    gun->Zoom();  // once more changes nothing
    Wait(4);
    EXPECT_EQ(TakeNotes(), "Shot Bolt Idle ZoomIn Zoomed");
}

TEST_F(WeaponTest, ATapDoesNotStepAsideWhileTheScopeComesBack) {
    const auto button = FindObject("StepLeft")->Get<GameMoveButton>();
    const auto steps = [&](float seconds) {
        button->OnClick({});
        Wait(seconds);
        // Asked before the release, which would end the step.
        const bool isStepping = Level::Current()->steps->IsMoving();
        button->OnRelease({});
        return isStepping;
    };
    EXPECT_TRUE(steps(0.1f));
    gun->Zoom();
    Wait(1);
    gun->Shoot();
    while (!weapon->IsInState(Weapon::WeaponState::Bolt)) Wait(0.02f);
    // While the scope is on its way back a press of 0.1 seconds is taken for a slip, one of half a
    // second for a step.
    EXPECT_FALSE(steps(0.1f));
    EXPECT_TRUE(steps(0.5f)) << "who holds it means it";
}

TEST_F(WeaponTest, AGreyedStepRefusesAPressAlsoOnceItIsLit) {
    const auto button = FindObject("StepLeft")->Get<GameMoveButton>();
    const auto steps = Level::Current()->steps;
    gun->Zoom();
    Wait(1);
    gun->Zoom();
    ASSERT_FALSE(button->btnEnabled);
    button->OnClick({});
    // Held from before the button lit up. He would start to walk unasked if it counted now, so he
    // has to let go and press again.
    Wait(2);
    ASSERT_TRUE(button->btnEnabled);
    EXPECT_FALSE(steps->IsMoving());
    button->OnRelease({});
    button->OnClick({});
    Wait(0.1f);
    EXPECT_TRUE(steps->IsMoving());
}

TEST_F(WeaponTest, TheScopeComesBackOnceHeHasSteppedAside) {
    const auto button = FindObject("StepLeft")->Get<GameMoveButton>();
    gun->Zoom();
    Wait(1);
    gun->Shoot();
    Wait(1.5f);
    // Stepping holds back the scope that would return by itself, for as long as the button is
    // pressed. The three parts end that in different ways: by letting go, by a press for the scope
    // and by DisableMove.
    button->OnClick({});
    Wait(4);
    EXPECT_FALSE(weapon->IsZoomed());
    button->OnRelease({});
    Wait(1);
    EXPECT_TRUE(weapon->IsZoomed());

    gun->Shoot();
    Wait(1.5f);
    button->OnClick({});
    Wait(4);
    gun->Zoom();
    Wait(1);
    EXPECT_TRUE(weapon->IsZoomed()) << "or as soon as he presses for it";
    button->OnRelease({});
    // Two of the three rounds are gone. Without this the next shot would be the last one and bring
    // a change of magazine in place of the bolt.
    weapon->SetAmmo();

    gun->Shoot();
    Wait(1.5f);
    button->OnClick({});
    Wait(4);
    Level::Current()->steps->DisableMove();
    Wait(1);
    EXPECT_TRUE(weapon->IsZoomed()) << "who attacks him holds him: he stands, though he still presses the button";
}

TEST_F(WeaponTest, WhoShootsAsHeStepsAsideAndStandsBeforeTheBoltIsClosedCanShootAgain) {
    const auto button = FindObject("StepLeft")->Get<GameMoveButton>();
    button->OnClick({});
    Wait(0.1f);
    gun->Shoot();
    // Less time than the bolt needs: he stands again while the rifle is still busy, and the button
    // must be lit when both are over.
    Wait(0.3f);
    button->OnRelease({});
    Wait(3);
    EXPECT_TRUE(FindObject("Shoot")->Get<GameGUIButton>()->btnEnabled);
}

TEST_F(WeaponTest, AStepThatLeadsNoFurtherStaysGreyedWhileHeShoots) {
    const auto button = FindObject("StepRight")->Get<GameMoveButton>();
    const auto player = Level::Current()->steps;
    player->SetMoveDistance(NewObject("Place")->Add<PlayerMove>());
    // Walks to the end of his place. MoveRight is still called there in each frame, but he no
    // longer counts as moving.
    for (int i = 0; i < 100; ++i) {
        player->MoveRight();
        Frames(1, frame);
    }
    EXPECT_FALSE(player->IsMoving()) << "nothing keeps him from the scope";
    player->MoveStop();
    EXPECT_FALSE(button->btnEnabled);
    for (int shot = 0; shot < 3; ++shot) {  // after the last one the magazine is changed
        gun->Shoot();
        Wait(5);
        // A shot and its end switch the buttons off and on; that must not light up a step that
        // leads nowhere, and a change of magazine mustn't either.
        EXPECT_FALSE(button->btnEnabled) << shot;
    }
}

// As a scene may have him, with its two factors.
TEST_F(WeaponTest, WhoStandsTurnedRoundStepsWithinHisPlace) {
    const auto player = Level::Current()->steps;
    player->Owner().turn = Quat::FromEuler({0, 180, 0});
    for (const char* factor : {"maxPosInverter", "moveDir"})
        SetFieldAt(std::string("Player.PlayerMoveController.") + factor, "-1");
    const auto place = NewObject("Place")->Add<PlayerMove>();
    place->distanceLeft = 1;
    player->SetMoveDistance(place);
    const auto stepUntilStopped = [&](float direction) {
        for (int i = 0; i < 100; ++i) {
            player->MovePlayer(direction);
            Frames(1, frame);
        }
        return player->Owner().at.x;
    };
    const float start = player->Owner().at.x;
    // Both ends are measured from where he began and not from where he stands: from x = 10 he gets
    // to 13 and then, going the other way, to 9, which is the distanceLeft of 1.
    EXPECT_NEAR(stepUntilStopped(1), start + 3, 0.01f);
    EXPECT_NEAR(stepUntilStopped(-1), start - 1, 0.01f);
}

TEST_F(WeaponTest, AResetLeavesAFullRifleThatStillKnowsItsRounds) {
    gun->Zoom();
    Wait(1);
    gun->Shoot();
    Wait(0.1f);
    const Ref<Object> player = FindObject("Player");
    player->SetActive(false);  // behind the result
    // Emptied here, so that what is found after the reset was written by it. The player is
    // switched off at that time, and resetting him must work all the same.
    global<Log>().lines.clear();
    ResetHandler::ResetAll();
    EXPECT_TRUE(global<Log>().lines.empty()) << global<Log>().lines.front();
    player->SetActive(true);
    Phase::Enter(LevelPhase::Hunt);
    Wait(0.5f);
    EXPECT_FALSE(weapon->IsZoomed());
    EXPECT_FLOAT_EQ(ViewAngle(), 48);
    EXPECT_EQ(weapon->GetAmmoLeft(), 3);
    TakeNotes();
    gun->Shoot();  // with rounds left the bolt follows
    Wait(3);
    EXPECT_EQ(TakeNotes(), "Shot Bolt Idle");
}

TEST_F(WeaponTest, WhoComesBackRaisesARifleThatIsNotSeenBefore) {
    const Ref<Object> model = weapon->Owner().FindChild("Upright/Model");
    weapon->ForceWeaponDown();
    const float down = model->at.y;
    EXPECT_LT(down, -0.4f);
    weapon->Reset();
    weapon->PlayPutUpAnim();
    // Raising has to begin from below. If the Reset left the rifle up until the next frame, it
    // would flash into view before it rises.
    EXPECT_FLOAT_EQ(model->at.y, down) << "before the next frame";
    Wait(1);
    EXPECT_FLOAT_EQ(model->at.y, 0);
}

TEST_F(WeaponTest, SlowMotionSlowsTheBoltAndAPauseHoldsIt) {
    gun->Shoot();
    TimeManager::SetTimeScale(Timelines::Global, 0);
    // Five seconds would be plenty for the bolt, but at a time scale of 0 it doesn't move on. Once
    // the scale is 1 it goes on and the rifle can shoot.
    Wait(5);
    EXPECT_FALSE(weapon->CanShoot());
    TimeManager::SetTimeScale(Timelines::Global, 1);
    Wait(3);
    EXPECT_TRUE(weapon->CanShoot());
}

TEST_F(WeaponTest, AHuntThatBeginsWhileThePlayerIsAtAnotherWindowWaitsForHim) {
    const auto begin = [this](bool comesBackBefore) {
        Phase::Enter(LevelPhase::LookOut);
        Phase::Enter(LevelPhase::BossEntrance);
        // The window loses the focus during the entrance, which runs on regardless. The loss must
        // be remembered, so that time stands still when the hunt begins, unless the focus has come
        // back before.
        running->TellFocus(false);
        if (comesBackBefore) running->TellFocus(true);
        Wait(0.5f);
        EXPECT_TRUE(TimeManager::IsGlobalTimeActive()) << "the boss makes his entrance";
        Phase::Enter(LevelPhase::Hunt);
        Wait(0.5f);
        return TimeManager::IsGlobalTimeActive();
    };
    EXPECT_TRUE(begin(true));
    EXPECT_FALSE(begin(false));
}

TEST_F(WeaponTest, WithoutControlNothingIsFiredOrAimed) {
    Level::Current()->play->DisableControl();
    const auto aim = Level::Current()->aim;
    gun->Shoot();
    aim->AimMouse({300, 0});
    global<Input>().Tell({.kind = Input::Report::MousePush, .at = {100, 50}});
    Wait(0.2f);
    // Control returns before the checks, to show that the shot and the strokes were dropped and
    // not put aside for later.
    Level::Current()->play->EnableControl();
    Wait(0.2f);
    EXPECT_EQ(weapon->GetAmmoLeft(), 3);
    EXPECT_EQ(aim->GetRotationY(), 0);
}

TEST_F(WeaponTest, AStrokeTurnsTheViewEquallyFarAtEveryFrameRate) {
    const auto aim = Level::Current()->aim;
    const auto turned = [&](int frames) {
        aim->ResetToDefault();
        for (int i = 0; i < frames; ++i) {
            // The same stroke of 0.05 and -0.02 within half a second, cut into 60 or 15 parts. The
            // wait afterwards lets the view come to rest, so that the whole turn is compared.
            aim->Aim({0.05f / float(frames), -0.02f / float(frames)});
            Frames(1, 0.5 / frames);
        }
        Wait(0.5f);
        return Vec2{aim->GetRotationY(), aim->GetRotationX()};
    };
    const Vec2 fast = turned(60), slow = turned(15);
    EXPECT_GT(fast.x, 5);
    EXPECT_GT(fast.y, 1);
    EXPECT_NEAR(fast.x, slow.x, 0.1f);
    EXPECT_NEAR(fast.y, slow.y, 0.1f);
}

// A short pull leaves the scope open.
TEST_F(WeaponTest, ThePadsTriggerHoldsTheScopeOpen) {
    Input& input = global<Input>();
    input.Tell({.kind = Input::Report::PadAdded});
    const auto pull = [&](float value) {
        input.Tell({.kind = Input::Report::AxisMove, .name = "pad left trigger", .value = value});
    };
    pull(1);
    Wait(2);
    EXPECT_TRUE(weapon->IsZoomed());
    gun->Shoot();
    Wait(4);
    EXPECT_TRUE(weapon->IsZoomed()) << "again after a shot";
    pull(0);
    Wait(2);
    EXPECT_FALSE(weapon->IsZoomed());

    pull(1);
    Wait(0.2f);
    pull(0);
    Wait(2);
    EXPECT_TRUE(weapon->IsZoomed());
    // This pull finds the scope open, and letting go after half a second shuts it; the pull of 0.2
    // seconds before had left it open.
    pull(1);
    Wait(0.5f);
    pull(0);
    Wait(1);
    EXPECT_FALSE(weapon->IsZoomed());

    pull(1);
    Wait(0.6f);
    pull(0);  // before the scope may open again
    Wait(2);
    EXPECT_FALSE(weapon->IsZoomed());
}

TEST_F(WeaponTest, MouseAndPadAimAndTheWheelSetsTheZoom) {
    const auto aim = Level::Current()->aim;
    Input& input = global<Input>();
    EXPECT_TRUE(input.IsMouseCaptured());
    input.Tell({.kind = Input::Report::MousePush, .at = {100, 50}});
    Frames(1, 1 / 60.0);
    const float atOnce = aim->GetRotationY();
    EXPECT_GT(Length(aim->GetLastRot()), 0.5f) << "the glass trails";
    Wait(0.3f);
    const float byMouse = aim->GetRotationY();
    EXPECT_GT(byMouse, 3);
    // The angle after one frame is already the final one, while GetLastRot, which the glass
    // follows, still has to die down.
    EXPECT_NEAR(atOnce, byMouse, 0.05f) << "the rifle doesn't trail";
    EXPECT_GT(aim->GetRotationX(), 1) << "up";

    input.Tell({.kind = Input::Report::PadAdded});
    input.Tell({.kind = Input::Report::AxisMove, .name = "pad right x", .value = -1});
    Wait(0.3f);
    EXPECT_LT(aim->GetRotationY(), byMouse - 5);
    input.Tell({.kind = Input::Report::AxisMove, .name = "pad right x", .value = 0});

    gun->Zoom();
    Wait(1);
    input.Tell({.kind = Input::Report::Wheel, .at = {0, 2}});
    Wait(0.1f);
    EXPECT_NEAR(weapon->GetCurrentZoom(), 3.4f, 0.1f);
    weapon->onZoomChanged.Add(nullptr, [](float) { Note("another zoom"); });
    TakeNotes();
    // The first turn of the wheel already reaches the lower end. The other two change nothing, so
    // the listener must not be called for them.
    for (int i = 0; i < 3; ++i) {
        input.Tell({.kind = Input::Report::Wheel, .at = {0, -5}});
        Wait(0.1f);
    }
    EXPECT_EQ(TakeNotes(), "another zoom") << "only once: there it ends";
    const float before = aim->GetRotationY();
    input.Tell({.kind = Input::Report::MousePush, .at = {100, 0}});
    Wait(0.3f);
    // The same push to the side as without the scope, but it may turn him less than half as far.
    EXPECT_LT(aim->GetRotationY() - before, byMouse / 2) << "slower through the scope";

    input.Tell({.kind = Input::Report::MousePush, .at = {100, 0}});
    Frames(1, frame);
    ASSERT_GT(Length(aim->GetLastRot()), 0);
    Level::Current()->play->DisableControl();
    Wait(0.05f);
    EXPECT_FALSE(input.IsMouseCaptured());
    const float trembling = Length(aim->GetLastRot());
    EXPECT_GT(trembling, 0) << "his hands, as long as the scope is open";
    EXPECT_LT(trembling, 0.01f) << "else the crosshair grows on in a match that is asked whether to leave";
}

TEST_F(WeaponTest, TheEyeLooksWhereTheAimPoints) {
    const auto aim = Level::Current()->aim;
    const Object& eye = Level::Current()->cameras->GetFPSCam()->Owner();
    for (const Vec2 angles : {Vec2{0, 0}, {30, 20}, {-50, -25}}) {
        aim->SetRotationY(angles.x);
        aim->SetRotationX(angles.y);
        Wait(0.05f);
        // The signs differ: a positive RotationX looks up, while a positive turn about x looks
        // down. 30 and 20 thus become the turn (-20, 30, 0), to the right and up.
        const Vec3 wanted = Quat::FromEuler({-angles.y, angles.x, 0}) * Vec3{0, 0, 1};
        EXPECT_LT(Distance(eye.Forward(), wanted), 0.01f) << angles.x << " " << angles.y;
    }
}

TEST_F(WeaponTest, WhoIsTurnedPastTheEdgeOfHisViewStaysAtThatEdge) {
    const auto aim = Level::Current()->aim;
    struct Case {
        float leftmost, rightmost, turnedTo, stays;
    };
    // Angles are taken round the circle before they are held at the edge: 280 is -80 and stops at
    // -75, 300 is -60 and stays. 230 is -130, nearer to -110 than to 55. In an area round the back
    // -170 is 190 and lies within.
    for (const auto& [leftmost, rightmost, turnedTo, stays] : {Case{-75, 75, 80, 75},
                                                               {-75, 75, 280, -75},
                                                               {-75, 75, 300, -60},
                                                               {-110, 55, 100, 55},
                                                               {-110, 55, 230, -110},
                                                               {-55, 133, 300, -55},
                                                               {150, 210, 200, 200},
                                                               {150, 210, -170, 190}}) {
        aim->SetAimAreaHorizontal(leftmost, rightmost);
        aim->SetRotationY(turnedTo);
        EXPECT_NEAR(aim->GetRotationY(), stays, 0.01f) << "put at " << turnedTo;
        // The second way in: someone else turns the body meanwhile, and DisableAimOverride has to
        // read the angle back from that turn and hold it at the same edge.
        aim->EnableAimOverride();
        aim->Owner().turn = Quat::FromEuler({0, turnedTo, 0});
        aim->DisableAimOverride();
        Wait(0.1f);
        EXPECT_NEAR(aim->GetRotationY(), stays, 0.01f) << "left by another at " << turnedTo;
    }
    // An angle read back may come out a hair beyond the edge. It must not be taken for one that
    // has come round from the other side and thrown to -75.
    for (int edge = 30; edge < 120; ++edge) {  // a turn is told back a little inexactly
        aim->SetAimAreaHorizontal(-75, float(edge));
        aim->SetRotationY(float(edge));
        aim->EnableAimOverride();
        aim->DisableAimOverride();
        Wait(float(frame));
        ASSERT_NEAR(aim->GetRotationY(), edge, 0.01f);
    }
}

TEST_F(WeaponTest, ALevelBeginsAnewWithALevelView) {
    const auto aim = Level::Current()->aim;
    aim->SetRotationX(20);
    Wait(0.1f);
    ResetHandler::ResetAll();
    // Checked without a frame between, for both the number and the eye; otherwise the new level
    // would show one picture with the old tilt.
    EXPECT_EQ(aim->GetRotationX(), 0);
    EXPECT_NEAR(Level::Current()->cameras->GetFPSCam()->Owner().Forward().y, 0, 0.01f) << "at once";
}

TEST_F(WeaponTest, WhoTurnsAllTheWayRoundSeesNoJerk) {
    Input& input = global<Input>();
    input.Tell({.kind = Input::Report::PadAdded});
    const Object& body = Level::Current()->aim->Owner();
    for (const float side : {1.f, -1.f}) {
        input.Tell({.kind = Input::Report::AxisMove, .name = "pad right x", .value = side});
        // Half a second for the turn to settle in the new direction, since the checks below allow
        // no step backwards.
        Wait(0.5f);
        for (int i = 0; i < 60 * 12; ++i) {
            const float before = body.turn.ToEuler().y;
            Wait(float(frame));
            // The difference is taken round the circle, so from 359 to 2 is 3 and not -357. The
            // factor makes turns to the left count as positive, too.
            const float turned = side * AngleFromTo(before, body.turn.ToEuler().y);
            ASSERT_GE(turned, 0) << "at " << before;
            ASSERT_LT(turned, 10) << "at " << before;
        }
    }
}

TEST_F(WeaponTest, TheScopeLooksPastARailButNotPastWhatStopsTheBullet) {
    const auto cameras = Level::Current()->cameras;
    const Camera& camera = *cameras->GetFPSCam();
    cameras->SetFPSCamFov(10);
    EXPECT_GT(camera.nearPlane, 1);
    const Ref<Object> wall = NewObject("Wall");
    wall->SetPosition(camera.Owner().Position() + camera.Owner().Forward() * 2);
    wall->Add<BoxCollider>()->size = {1, 1, 1};
    // Set once more with the same angle, because that is when the near plane is chosen; now a
    // collider is in front and the plane must stay close.
    cameras->SetFPSCamFov(10);
    EXPECT_LT(camera.nearPlane, 1);
}

TEST_F(WeaponTest, EachRifleKicksInItsOwnWay) {
    const auto kickOf = [&](int gunID) {
        WeaponStats stats = weapon->EquippedGun();
        stats.gunID = gunID;
        weapon->Init(stats, gun, Level::Current()->aim);
        gun->Shoot();
        float widest = 0;
        for (int i = 0; i < 20; ++i) {
            Wait(float(frame));
            widest = std::max(widest, ViewAngle());
        }
        Wait(4);
        // The kick is how far the view widens in the 20 frames after the shot, measured against
        // the angle at rest: 51 at its widest and 48 at rest give 3.
        return widest - ViewAngle();
    };
    const float quickBolt = kickOf(6), heavy = kickOf(14);
    EXPECT_GT(quickBolt, 1);
    EXPECT_GT(heavy, quickBolt + 0.8f);
    EXPECT_FLOAT_EQ(kickOf(15), kickOf(13));
}

TEST_F(WeaponTest, ALightWandersOverTheScopeAsTheViewTurns) {
    gun->Zoom();
    Wait(1.5f);
    const auto light = [] { return Level::Current()->cameras->GetFPSCam()->passes.back()->values.Get<float>("turn"); };
    const float before = light();
    Level::Current()->aim->SetRotationY(50);
    Wait(0.5f);
    // The light moves a tenth as far as the view: 50 degrees give 5. It is read from the camera's
    // last pass, so a pass added behind it would break this.
    EXPECT_NEAR(light(), before + 5, 0.1f);
}

TEST_F(WeaponTest, AShotIsCountedOnce) {
    // The shot is booked under the kind of mission, so the range needs a mission before the
    // counter can move.
    Level::Current()->thisMission =
        std::make_shared<GameMissionData>(GameMissionData::Create(MissionModes::Mission, 2));
    const int before = PlayerData::Prefs().mission2Shoots;
    gun->Shoot();
    EXPECT_EQ(PlayerData::Prefs().mission2Shoots, before + 1);
}

TEST_F(WeaponTest, WhoReloadsAtOnceWorksNoBoltAndKeepsHisScope) {
    weapon->reloadsAtOnce = [] { return true; };
    // The third shot empties the magazine and it is full again at once, so 3 is read where
    // otherwise 0 would be.
    for (const int left : {2, 1, 3}) {
        gun->Shoot();
        EXPECT_EQ(weapon->GetAmmoLeft(), left);
        Wait(1);
        EXPECT_EQ(TakeNotes(), "Shot Idle");
    }
    gun->Zoom();
    Wait(1);
    TakeNotes();
    gun->Shoot();
    Wait(1);
    EXPECT_TRUE(weapon->IsZoomed() && weapon->CanShoot());
    // Through the scope the state doesn't change at all: no Shot is noted, and the scope stays
    // open for the next round.
    EXPECT_EQ(TakeNotes(), "");
}

TEST_F(WeaponTest, FasterHandsFireSooner) {
    const auto framesToNextShot = [&] {
        weapon->Reset();
        gun->Shoot();
        int frames = 0;
        while (!weapon->CanShoot()) Frames(1, frame), ++frames;
        return frames;
    };
    const int usual = framesToNextShot();
    weapon->SetSpeeds(1.1f, 1);
    EXPECT_LT(framesToNextShot(), 0.95f * float(usual));
}

TEST_F(WeaponTest, ARifleShowsTheMagazineForItsHunt) {
    for (const int levelID : {0, GameMissionData::underwaterLevelID}) {
        GameMissionData mission;
        mission.levelID = levelID;
        // Set before the rifle is made, as the rifle goes by the current mission when it chooses
        // its magazine.
        Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
        const Ref<Object> rifle = Copy(global<Scenes>().FindTemplate("Weapon2Prefab"));
        Frames(1);
        const auto& magazines = rifle->FindChild("Upright/Model/rifle/magazine")->Children();
        ASSERT_EQ(magazines.size(), 1u);
        EXPECT_EQ(magazines.front()->name, Level::IsUnderwater() ? "Water" : "Normal");
        // A magazine of the right name could still be without a shape; its height shows that there
        // is something to see.
        EXPECT_GT(magazines.front()->Get<MeshRenderer>()->WorldBounds().Size().y, 0.02f);
    }
}
