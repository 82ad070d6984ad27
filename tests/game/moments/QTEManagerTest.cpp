// A close fight from the attack to its end, with the player's rig and real animals.
#include "game/moments/QTEManager.h"
#include "../enemies/HuntTest.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/canvas/Graphics.h"
#include "engine/canvas/Rectangle.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/QTECamera.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

using namespace tests;

namespace {

// Keeps three things of the rig at hand, the fight's camera, the ring and the tap button, whose
// coming into sight marks the steps of a fight. Events and sights are written down as notes in the
// order in which they happen, and most tests compare that text or look at the state that a fight
// leaves. A fight starts with LaunchQTE and goes on by stepping frames of a sixtieth of a second.
class QTEManagerTest : public HuntTest {
protected:
    QTEManagerTest() {
        FindObject("Player")->Destroy();
        FindObject("Cameras")->Destroy();
        camera->Destroy();
        Frames(1, frame);
        const Ref<Object> rig = Copy(global<Scenes>().FindTemplate("level/Rig"));
        Level::Current()->cameras->Init();
        Level::Current()->fight->Init();
        Mission().killType = HitBoxType::HeartShot;
        Mission().qtePart1SuccessAngleMod = Mission().qtePart2DropSpeedMod = 1;
        const auto gun = Level::Current()->hands;
        gun->Start(gun->LoadGun({.gunID = 2,
                                 .scopeID = 1,
                                 .boltSpeed = 1,
                                 .shootSpeed = 1,
                                 .gunStats = {.damage = 1000, .magazineSize = 5}}));
        Frames(5, frame);
        Level::Current()->cameras->RestoreGameCamera();
        view = rig->FindChild("FightView")->Get<QTECamera>();
        ring = rig->FindChild("CloseFight/All/Aim");
        button = rig->FindChild("CloseFight/All/Tap");
        global<QTEManager::Events>().onQTEStarted.Add(nullptr, [] { Note("it attacks"); });
        global<QTEManager::Events>().onQTEEnded.Add(nullptr, [] { Note("play goes on"); });
    }

    Ref<NavPointEnemyController> Attacker(Vec3 at) {
        const auto enemy = Release(3, at);
        WhenItDies(enemy, [] { Note("it dies"); });
        return enemy;
    }
    // The hit event is shared by all animals and also comes for hits that do not kill, so both the
    // animal and its death are asked. Handlers are run in addition to the one from Attacker, which
    // is how a test can tell two deaths apart.
    static void WhenItDies(const Ref<NavPointEnemyController>& enemy, const std::function<void()>& then) {
        global<NavPointEnemyController::Events>().hit.Add(enemy, [=](const NavPointEnemyController::Hit& hit) {
            if (&hit.animal == &*enemy && enemy->IsDead()) then();
        });
    }

    // What is seen after its attack, each as it begins.
    std::string Fight(const Ref<NavPointEnemyController>& enemy, double seconds, bool taps) {
        // The order of this table counts: sights that begin in the same frame are noted from top
        // to bottom. Notes from events are written while the frame runs and so stand before them.
        std::pair<const char*, std::function<bool()>> sights[] = {
            {"beside the rifle", [this] { return view->lens->IsEnabled(); }},
            {"ring", [this] { return ring->IsActiveInScene(); }},
            {"button", [this] { return button->IsActiveInScene(); }},
            {"time runs", [] { return TimeManager::GetTimeScale(Timelines::QTEDeath) == 1; }},
            {"his own eyes", [] { return Level::Current()->cameras->GetFPSCam()->IsEnabled(); }}};
        std::vector<bool> before;
        // Taken before the launch, so that what is already in sight is not noted as new. His own
        // eyes, for one, are noted when they come back after the fight.
        for (const auto& [name, isSeen] : sights) before.push_back(isSeen());
        // Tests also call Fight while another fight is running. With the animal that is already
        // fighting this just lets time pass, and with a new one it adds an attacker that waits its
        // turn.
        Level::Current()->play->LaunchQTE(enemy);
        for (int i = 0; i < int(seconds / frame); ++i) {
            // Down in the first of six frames and up in the fourth makes ten separate taps a
            // second. Without the release between them the key would simply stay held.
            if (taps && i % 6 == 0) global<Input>().Tell({.kind = Input::Report::KeyDown, .name = "space"});
            if (taps && i % 6 == 3) global<Input>().Tell({.kind = Input::Report::KeyUp, .name = "space"});
            Frames(1, frame);
            for (std::size_t sight = 0; sight < before.size(); ++sight) {
                const bool isSeen = sights[sight].second();
                if (isSeen && !before[sight]) Note(sights[sight].first);
                before[sight] = isSeen;
            }
        }
        return TakeNotes();
    }

    static constexpr double frame = 1.0 / 60;
    Ref<QTECamera> view;
    Ref<Object> ring, button;
};

TEST_F(QTEManagerTest, EachWayInLeadsToRingAndButtonAndTheShotBackToPlay) {
    Level::Current()->rifle->onWeaponStateChanged.Add(nullptr, [](Weapon::WeaponState state) {
        if (state == Weapon::WeaponState::Bolt) Note("bolt");
    });
    for (const bool fromScope : {false, true}) {
        const float height = fromScope ? 0.3f : 0;
        if (fromScope) {  // the ground around a look-out, drawn once more
            const Ref<Object> ground = NewObject("HillTop");
            ground->layer = 15;
            // Centred at y = 0 and 0.6 high, so its top is at 0.3, the height at which the beaten
            // animal has to lie below.
            ground->Add<BoxCollider>()->size = {40, 2 * height, 40};
        }
        const auto enemy = Attacker({0, 0, 12});
        if (fromScope) {
            Level::Current()->rifle->Zoom();
            Frames(60, frame);
            ASSERT_TRUE(Level::Current()->rifle->IsZoomed());
        }
        // The same text is asked for both ways in, so a zoomed scope must add no step and leave
        // none out. The bolt comes last, when he already sees with his own eyes again.
        EXPECT_EQ(Fight(enemy, 8, true),
                  "it attacks beside the rifle ring button it dies time runs play goes on his own eyes bolt")
            << fromScope;
        EXPECT_TRUE(Level::HasControl());
        EXPECT_EQ(global<GameStatusHolder>().thisMissionQTEResult, 1);
        Frames(300, frame);
        EXPECT_TRUE(enemy->IsLying() && enemy->Owner().IsActive());
        EXPECT_NEAR(enemy->Owner().Position().y, height, 0.01f) << "the ground that is seen";
    }
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(QTEManagerTest, TheFirstPictureOfTheFightIsTakenFromWhereTheNextOnesAre) {
    Level::Current()->play->LaunchQTE(Attacker({9, 0, 9}));
    // Ends with the very frame in which the fight's camera goes on. Its place is kept there and
    // compared with the next frame, where it may have moved by 0.2 and turned by about 8 degrees
    // at most. An attacker from the side makes a camera that starts in the wrong place easy to
    // notice.
    for (int i = 0; i < 200 && !view->lens->IsEnabled(); ++i) Frames(1, frame);
    const Object& lens = view->lens->Owner();
    const Vec3 at = lens.Position(), ahead = lens.Forward();
    Frames(1, frame);
    EXPECT_LT(Distance(lens.Position(), at), 0.2f);
    EXPECT_GT(Dot(lens.Forward(), ahead), 0.99f);
}

TEST_F(QTEManagerTest, WhoIsStillOnItsWayWhenTheFightBeginsTakesNoStepBack) {
    Level::Current()->rifle->Zoom();
    Frames(60, frame);
    const auto enemy = Attacker({0, 0, 11});
    enemy->walk.place = enemy->Owner().Position();
    enemy->walk.Approach();  // so near that it attacks before it has swung round
    for (int i = 0; i < 60 && !view->lens->IsEnabled(); ++i) Frames(1, frame);
    ASSERT_TRUE(view->lens->IsEnabled());
    float nearest = Length(enemy->Owner().Position());
    for (int i = 0; i < 60; ++i) {
        Frames(1, frame);
        const float distance = Length(enemy->Owner().Position());
        // Compared with the nearest it has come so far, not with the frame before, so many small
        // steps back would be found as well as one large one.
        EXPECT_LT(distance, nearest + 0.1f) << i;
        nearest = std::min(nearest, distance);
    }
}

TEST_F(QTEManagerTest, TheAttackersLifeIsShownFromItsAttackUntilItFalls) {
    const auto enemy = Attacker({0, 0, 12});
    const Ref<Object> plate = FindObject("CloseFight")->FindChild("Enemy");
    const auto life = [&] { return plate->FindChild("Health/Value")->Get<Image>()->fillAmount; };
    EXPECT_FALSE(plate->IsActive());
    Fight(enemy, 0.1, true);
    EXPECT_TRUE(plate->IsActive());
    EXPECT_EQ(life(), 1);
    // Taps fill the ring and cost the animal nothing, so its life stays full in each tenth of a
    // second until the shot. The count of 100 ends the loop if the fight is not won.
    for (int i = 0; i < 100 && !enemy->IsDead(); ++i) {
        EXPECT_EQ(life(), 1);
        Fight(enemy, 0.1, true);
    }
    // In the moment of death the plate is still there and shows 0. It goes within the 1.7 seconds
    // that follow.
    EXPECT_TRUE(plate->IsActive());
    EXPECT_EQ(life(), 0);
    Fight(enemy, 0.7, false);
    Fight(enemy, 1, false);
    EXPECT_FALSE(plate->IsActive());
}

TEST_F(QTEManagerTest, AfterTheFightHeLooksWhereItFellAsFarAsHisPlaceLetsHim) {
    const auto aim = Level::Current()->aim;
    // He may turn from -120 to 45 degrees. The first attacker comes from about -80, which he can
    // follow, and the second from about 80, where he has to stop at 45.
    aim->SetAimAreaHorizontal(-120, 45);
    const auto left = Attacker({-12, 0, 2});
    Fight(left, 8, true);
    ASSERT_TRUE(left->IsDead());
    const Object& eyes = Level::Current()->cameras->GetFPSCam()->Owner();
    EXPECT_GT(Dot(eyes.Forward(), Normalized(left->dinoCenter->Position() - eyes.Position())), 0.8f);
    Fight(Attacker({12, 0, 2}), 8, true);
    EXPECT_NEAR(aim->GetRotationY(), 45, 1);
}

TEST_F(QTEManagerTest, NobodyFallsAcrossTheRailBeforeTheLookOut) {
    constexpr float rail = 2.4f;
    // Several directions are tried, since the way a body comes to lie depends on where the
    // attacker came from.
    for (const Vec3 from : {Vec3{-11, 0, 5}, {11, 0, 7}, {5, 0, 11}, {0, 0, 12}}) {
        const auto enemy = Attacker(from);
        Fight(enemy, 8, true);
        ASSERT_TRUE(enemy->IsDead());
        const Object& body = enemy->Owner();
        const Vec3 half = body.Forward() * (enemy->length / 2);
        // The two factors are the distances of the body's ends from the rail, and their product is
        // positive when both are on the same side. Ends at z = 3 and 5 give 0.6 * 2.6, above 0,
        // while ends at 1 and 5 give -1.4 * 2.6 and lie across it.
        EXPECT_GT((body.Position().z - half.z - rail) * (body.Position().z + half.z - rail), 0) << from.x;
    }
}

TEST_F(QTEManagerTest, AScopeThatWasJustOpeningIsPutDown) {
    const Object& eyes = *Level::Current()->rifle->Owner().FindChild("Upright/GunCameraHolder");
    Frames(90, frame);  // the rifle is drawn
    const Vec3 before = eyes.at;
    Level::Current()->rifle->Zoom();
    Frames(9, frame);
    // Makes sure that the scope was really on its way up after nine frames. Otherwise the
    // comparison at the end would hold without anything having been put down.
    ASSERT_NE(eyes.at, before);
    const auto enemy = Attacker({0, 0, 12});
    Fight(enemy, 0.2, false);
    EXPECT_EQ(eyes.at, before);
}

TEST_F(QTEManagerTest, WhoComesMeanwhileIsFoughtNext) {
    const auto first = Attacker({0, 0, 12}), second = Attacker({3, 0, 12});
    WhenItDies(first, [] { Note("the first"); });
    EXPECT_EQ(Fight(first, 0.5, false), "it attacks");
    // Between the two fights the view stays beside the rifle and play does not go on, so those
    // notes come once for both. The death of the first is noted twice, by the handler from
    // Attacker and by the one added here after it.
    EXPECT_EQ(Fight(second, 13, true), "beside the rifle ring button it dies the first "
                                       "ring button it dies time runs play goes on his own eyes");
    EXPECT_TRUE(first->IsDead() && second->IsDead());
}

TEST_F(QTEManagerTest, HisBreathIsHeardInEachFightOfARow) {
    const auto breath = view->Owner().Parent()->FindChild("Sounds/Breath")->Get<SoundSource>();
    const auto first = Attacker({0, 0, 12}), second = Attacker({3, 0, 12});
    Fight(first, 0.5, false);
    EXPECT_FALSE(breath->IsPlaying()) << "it still runs up, and is heard alone";
    Fight(second, 1.5, false);
    EXPECT_TRUE(breath->IsPlaying());
    // Stops in the step in which the first one dies, so that the silence between the two fights
    // can be heard before the second has its ring.
    for (int i = 0; i < 100 && !first->IsDead(); ++i) Fight(second, 0.1, true);
    EXPECT_FALSE(breath->IsPlaying());
    Fight(second, 1, false);
    EXPECT_TRUE(breath->IsPlaying());
}

TEST_F(QTEManagerTest, WhoIsNearestComesNext) {
    const auto first = Attacker({0, 0, 12}), later = Attacker({40, 0, 0}), soon = Attacker({-40, 0, 0});
    const auto arrivesIn = [](NavPointEnemyController& hunter, float seconds) {
        hunter.enemyAnimator->SetSpeed(10);
        const Vec3 way = Normalized(hunter.Owner().Position());
        // Places it on the line it comes along, as far out as it runs in the given time beyond the
        // distance of attack. The speed is set before, because this way is worked out from it.
        hunter.Owner().SetPosition(way * (hunter.qteDistance + seconds * hunter.GetSpeed()));
    };
    WhenItDies(first, [&] {
        // The one that needs longer is released first and moved first, so neither order can be the
        // reason why the other is fought next.
        arrivesIn(*later, 0.4f);
        arrivesIn(*soon, 0.2f);
    });
    for (int i = 0; i < 200 && !soon->IsDead() && !later->IsDead(); ++i) Fight(first, 0.1, true);
    EXPECT_TRUE(soon->IsDead());
    EXPECT_FALSE(later->IsDead());
}

TEST_F(QTEManagerTest, TheLastBadgeEndsTheRunThoughAnotherWaits) {
    Mission().type = MissionModes::Extermination;
    Mission().extermination.maxBadgeReward = 100;
    const auto progress = NewObject("Progress")->Add<MissionProgressController>();
    // So many targets that their number cannot end the hunt. The bonus of 100 below reaches the
    // highest badge reward at once and has to end it alone.
    progress->targetsToKill = 1000;
    const auto first = Attacker({0, 0, 12}), second = Attacker({3, 0, 12});
    WhenItDies(first, [&] { progress->AddShotBonus(HitBoxType::HeartShot, 100, true); });
    Fight(first, 0.5, false);
    Fight(second, 9, true);
    EXPECT_TRUE(first->IsDead());
    // It waited for nine seconds while the taps went on. Still alive, it shows that no second
    // fight was begun after the hunt was won.
    EXPECT_FALSE(second->IsDead());
    EXPECT_TRUE(global<GameStatusHolder>().levelCompleted);
}

TEST_F(QTEManagerTest, NobodyFallsOntoAnother) {
    std::vector<Ref<NavPointEnemyController>> beaten;
    for (int i = 0; i < 4; ++i) {
        // All four come from the same place, so without a check of where others lie they would
        // fall onto one spot.
        beaten.push_back(Attacker({0, 0, 12}));
        Fight(beaten.back(), 9, true);
        ASSERT_TRUE(beaten.back()->IsDead()) << i;
        for (int before = 0; before < i; ++before) {
            const auto& other = beaten[std::size_t(before)];
            if (other == beaten.back()) continue;  // nobody saw its body, and it has come anew
            EXPECT_GT(Distance(other->Owner().Position(), beaten.back()->Owner().Position()), 1)
                << before << " and " << i;
        }
    }
}

TEST_F(QTEManagerTest, WhereMoreAndMoreComeNoWallOfBodiesGrows) {
    Mission().type = MissionModes::Extermination;
    const auto enemy = Attacker({0, 0, 12});
    Fight(enemy, 8, true);
    ASSERT_TRUE(enemy->IsDead() && enemy->Owner().IsActive());
    // Twelve seconds after the fight its body has to be gone.
    Frames(720, frame);
    EXPECT_FALSE(enemy->Owner().IsActive());
    // The model's own place within the animal must be zero again, or in its next life it would
    // stand apart from the object that moves it.
    EXPECT_EQ(Release(3, {0, 0, 50})->enemyAnimator->Owner().at, Vec3()) << "its next life";
}

TEST_F(QTEManagerTest, TheOneShownBehindTheResultStaysThere) {
    Mission().type = MissionModes::Extermination;
    const auto enemy = Attacker({0, 0, 12});
    Fight(enemy, 8, true);
    // Bodies are cleared away in this kind of mission, but from the moment the result is shown the
    // one in the picture has to stay.
    ASSERT_TRUE(Level::TryGoToPostGame(true, 0));
    Frames(480, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    EXPECT_TRUE(enemy->Owner().IsActive());
}

TEST_F(QTEManagerTest, ABeatenOnesHeadLiesOnRisingGround) {
    const auto enemy = Attacker({0, 0, 12});
    Fight(enemy, 12, true);
    ASSERT_TRUE(enemy->IsLying());
    Ref<Object> head = enemy->Owner().FindChild("Movement/Tilt/Model/root/hips/spine1/spine2/spine3/neck1");
    while (head->name != "head") head = head->Children().front();
    const float top = head->Position().y + 0.3f;
    const Ref<Object> hill = NewObject("Hill");
    hill->layer = 17;
    // The box is one unit high, so its upper face is exactly at top, 0.3 above where the head lies
    // now.
    hill->SetPosition({head->Position().x, top - 0.5f, head->Position().z});
    hill->Add<BoxCollider>()->size = {1, 1, 1};
    // The hill was put there after the fall, so the body is told that it is seen again and has the
    // chance to find the new ground.
    enemy->body->BecameVisible();
    Frames(3, frame);
    EXPECT_GE(head->Position().y, top);
}

TEST_F(QTEManagerTest, BeatenSwimmersDoNotStayBeforeHisEyes) {
    Mission().spawns.targetsID = {14};
    Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 14}}}};
    const Ref<Object> rock = NewObject("Rock");  // on which he stands
    rock->layer = 17;
    rock->SetPosition({0, 3, 0});
    rock->Add<BoxCollider>()->size = {8, 6, 14};  // their heads come to lie on it
    // The rock is 6 high and centred at y = 3, so this puts him on its top. It ends at z = 7,
    // short of the place from which the swimmers come.
    Level::Current()->steps->Owner().SetPosition({0, 6, 0});
    for (int i = 0; i < 2; ++i) {
        const auto longjaw = Release(14, {0, 8, 16});
        longjaw->health.hp = 10;
        Fight(longjaw, 9, true);
        ASSERT_TRUE(longjaw->IsDead());
    }
    Frames(600, frame);
    for (const auto& longjaw : Level::Current()->animals->GetEnemiesOnMap())
        EXPECT_LT(longjaw->dinoCenter->Position().y, 1) << "it lies on the sea floor";
}

TEST_F(QTEManagerTest, ASwimmerFromBelowFightsAboveTheRockThatHeStandsOn) {
    Mission().spawns.targetsID = {14};
    Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 14}}}};
    Level::Current()->steps->Owner().SetPosition({0, 6, 0});
    const auto longjaw = Release(14, {0, 1, 16});
    Fight(longjaw, 2, false);
    // It came from y = 1, and he stands at 6. For the fight it has to be lifted to his height,
    // less a tenth for rounding.
    EXPECT_GT(longjaw->Owner().Position().y, 5.9f) << "shot, it would fall through the rock";
}

TEST_F(QTEManagerTest, AnAttackerStandsUnderARoofNotOnIt) {
    const Ref<Object> roof = NewObject("Roof");
    roof->layer = 15;
    roof->at.y = 3;
    roof->Add<BoxCollider>()->size = {40, 0.2f, 40};
    const auto enemy = Attacker({0, 0, 12});
    enemy->walk.PutBeforePlayer({0, 0, 8});
    // The roof's upper face is at 3.1 and its lower one at 2.9. A search for the ground that began
    // high above would stop at the roof and give 3.1 instead of 0.
    EXPECT_NEAR(enemy->Owner().Position().y, 0, 0.01f);
}

TEST_F(QTEManagerTest, OnlyTheFirstFightsWaitForTheFirstTap) {
    for (const bool isNew : {true, false}) {
        // With two fights won he still counts as new, and from three on the ring no longer waits
        // for him.
        PlayerData::Prefs().totalQteWon = isNew ? 2 : 3;
        const auto enemy = Attacker({0, 0, 12});
        Level::Current()->play->LaunchQTE(enemy);
        while (!ring->IsActiveInScene()) Frames(1, frame);
        const auto filled = [this] {
            return ring->FindChild("Progress")->Get<RawImage>()->material->values.Get<float>("_Angle");
        };
        Frames(10, frame);
        const float before = filled();
        Frames(60, frame);
        // A second without taps leaves the ring as it was for a new player and changes it for the
        // others.
        EXPECT_EQ(filled() == before, isNew);
        // Throws away the notes of the way in, so that the text below begins with the death.
        TakeNotes();
        EXPECT_EQ(Fight(enemy, 8, true), "it dies time runs play goes on his own eyes") << isNew;
    }
}

TEST_F(QTEManagerTest, WhoDoesNotTapIsBitten) {
    // With fewer wins the ring would wait for a first tap that does not come here, and the fight
    // would not be lost.
    PlayerData::Prefs().totalQteWon = 3;
    const auto enemy = Attacker({0, 0, 12});
    global<Level::Events>().onDecided.Add(nullptr, [] { Note("the hunt is decided"); });
    EXPECT_EQ(Fight(enemy, 10, false), "it attacks beside the rifle ring button the hunt is decided");
    EXPECT_FALSE(enemy->IsDead());
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    EXPECT_EQ(global<GameStatusHolder>().loseReason, LoseReason::KilledByPredator);
    EXPECT_EQ(global<GameStatusHolder>().thisMissionQTEResult, -1);
    // His trigger must not have been pulled at any time in the fight that he lost, so no shot is
    // counted.
    EXPECT_EQ(PlayerData::Prefs().totalShots, 0) << "his rifle went off as he fell";
}

TEST_F(QTEManagerTest, WhoIsBittenHearsHisOwnHeartWhenAllElseIsSilent) {
    PlayerData::Prefs().totalQteWon = 3;
    Copy(global<Scenes>().FindTemplate("level/Sounds"));
    const auto heart = FindObject("Lost")->Get<SoundSource>();
    const auto gain = [](const std::string& group) { return global<Mixer>().EffectOf(group).gain; };
    Level::Current()->play->LaunchQTE(Attacker({0, 0, 12}));
    int silent = 0;
    for (int i = 0; i < 600; ++i) {
        Frames(1, frame);
        // Looks just at the frames in which the other effects are silent. In those the heart must
        // both be playing and belong to a group that can still be heard.
        if (gain("Effects") > 0.01f) continue;
        ++silent;
        EXPECT_TRUE(heart->IsPlaying());
        EXPECT_GT(gain(heart->group), 0.1f);
        if (HasFailure()) break;
    }
    // Without half a second of silence the checks above would have had next to nothing to look at,
    // and the test would pass for no reason.
    EXPECT_GT(silent, 30);
}

TEST_F(QTEManagerTest, WhoTriesAgainSeesTheNextAttackerAsTheFirstOne) {
    PlayerData::Prefs().totalQteWon = 3;
    const Ref<Object> throat = view->Owner().FindChild("Throat");
    std::vector<std::pair<Vec3, Vec3>> seen;  // which way is up, and what is attacked
    // The second try shows what a lost fight leaves behind, and the third adds the way in from the
    // scope. All are measured against the first.
    for (const bool fromScope : {false, false, true}) {
        // This is what trying again does: everything goes back to its start, and the hunt begins
        // anew in the same scene.
        ResetHandler::ResetAll();
        Phase::Enter(LevelPhase::Hunt);
        const auto enemy = Attacker({0, 0, 12});
        if (fromScope) {
            Level::Current()->rifle->Zoom();
            Frames(60, frame);
        }
        Level::Current()->play->LaunchQTE(enemy);
        for (int i = 0; i < 200 && !ring->IsActiveInScene(); ++i) Frames(1, frame);
        // The camera's own upward direction tells whether it is still tilted from the fall. Above
        // 0.9 it leans by less than about 26 degrees.
        seen.emplace_back(view->lens->Owner().Rotation() * Vec3{0, 1, 0}, throat->Position());
        Frames(600, frame);
        ASSERT_EQ(Phase::Now(), LevelPhase::Result);
        enemy->Owner().Destroy();
    }
    for (const auto& [up, attacked] : seen) {
        EXPECT_GT(up.y, 0.9f);
        EXPECT_LT(Distance(attacked, seen.front().second), 0.1f);
    }
}

TEST_F(QTEManagerTest, AnotherButtonOfTheSceneTapsToo) {
    const auto enemy = Attacker({0, 0, 12});
    Level::Current()->play->LaunchQTE(enemy);
    for (int i = 0; i < 480; ++i) {
        // Ten taps a second by the method's name, without the key that the other tests use.
        if (i % 6 == 0) Level::Current()->fight->Call("QTEButtonTap");
        Frames(1, frame);
    }
    EXPECT_TRUE(enemy->IsDead());
}

TEST_F(QTEManagerTest, ASceneMayEndAFightWithTheBite) {
    const auto enemy = Attacker({0, 0, 12});
    Fight(enemy, 4, true);  // the ring is full, its time runs
    // The second call comes half a second later, when the bite has begun, and must neither change
    // the outcome nor cause a fault.
    for (int i = 0; i < 2; ++i) {
        Level::Current()->fight->Call("Lose");
        Frames(30, frame);
    }
    EXPECT_EQ(global<GameStatusHolder>().thisMissionQTEResult, -1);
    Frames(240, frame);
    EXPECT_FALSE(enemy->IsDead());
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(QTEManagerTest, AFightThatCannotBeWonSaysSoAtOnceAndAsksForNoTaps) {
    const auto enemy = Attacker({0, 0, 12});
    // A thousand times the damage that the gun is given, so no hit of one shot can be enough.
    enemy->health.hp = 1e6f;
    Level::Current()->play->LaunchQTE(enemy);
    EXPECT_TRUE(FindObject("Hopeless")->IsActiveInScene());
    // He taps the whole time, yet neither ring nor button comes into sight and the fight goes
    // straight on to its end.
    EXPECT_EQ(Fight(enemy, 10, true), "it attacks beside the rifle");
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
}

TEST_F(QTEManagerTest, HeAimsWhereAShotKillsIfThereIsSuchAPlace) {
    Mission().killType = HitBoxType::Any;
    const auto enemy = Attacker({0, 0, 12});
    const float brain = HitBoxes::CalculateDamage(*enemy, HitBoxType::BrainShot, Level::Current()->player);
    ASSERT_GT(brain, HitBoxes::CalculateDamage(*enemy, HitBoxType::LungShot, Level::Current()->player));
    const auto canBeWon = [&](float life) {
        enemy->health.hp = life;
        Level::Current()->play->LaunchQTE(enemy);
        const bool can = Level::Current()->fight->QtePossibleToWin();
        // Ends the fight that was launched just to ask, so that the next question starts from
        // nothing.
        Level::Current()->fight->ResetToDefault();
        return can;
    };
    // Life equal to the damage is still a kill, and one point more is not. It is asked ten times,
    // because a place that was picked by chance could be the right one once.
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(canBeWon(brain));
    EXPECT_FALSE(canBeWon(brain + 1));
}

TEST_F(QTEManagerTest, AnAttackerHoldsThePlayerUntilItDiesOrLeavesAndInItsNextLifeAgain) {
    const auto canStep = [] {
        const auto player = Level::Current()->steps;
        // Stops an earlier step first, so that IsMoving tells about the step to the left alone.
        player->MoveStop();
        player->MoveLeft();
        return player->IsMoving();
    };
    // Leaving, dying and leaving again: the second and third rounds also show that neither end
    // keeps the animal from holding him in its next life.
    for (const bool dies : {false, true, false}) {  // always the same one from its pool
        const auto enemy = Attacker({0, 0, 12});
        enemy->FreezePlayer();
        EXPECT_FALSE(canStep());
        if (dies) enemy->ApplyDamage(10000, HitBoxType::HeartShot, 0);
        else Level::Current()->animals->DestroyEnemies();
        EXPECT_TRUE(canStep()) << dies;
        Level::Current()->animals->DestroyEnemies();
    }
}

}
