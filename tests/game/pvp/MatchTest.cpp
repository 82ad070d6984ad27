// A whole match on the arena's map, against the game's own hunters.
#include "WholeEngine.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Rectangle.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "game/armory/GunPreview.h"
#include "game/content/GameDataHolder.h"
#include "game/content/HitBoxType.h"
#include "game/content/PvpAIData.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/hud/GameGUI.h"
#include "game/hud/HPBar.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/level/SpawnHolder.h"
#include "game/meshcast/DRCHitInfo.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerItems.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/MatchScoreWindow.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/result/PostGameHero.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/PlayerSpawnHelper.h"
#include "game/weapons/Weapon.h"

#include <set>

using namespace tests;
using namespace game;

namespace {

class MatchTest : public WholeEngine {
protected:
    // The content has to be there before the rifle's values can be worked out, and the rifle has
    // to be lent before the search begins. If no match comes within 40 seconds the constructor
    // goes on regardless, so a test sees that only by what it checks itself.
    MatchTest() {
        GameDataHolder::Init();
        global<Global>().dataLoaded = true;
        const OwnedGunData owned(WeaponType::SniperRifle, 2);
        EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(owned));
        PvPMultiplayerClient::Instance()->SearchForGame();
        Wait(40, [] { return Phase::Now() == LevelPhase::Match; });
        for (const auto& [id, state] : global<Roster>().players)
            if (!state->playerInterface->IsLocalPlayer()) others.push_back(state->playerInterface);
    }
    // Runs frames of a twentieth of a second until the condition holds or the time is over.
    // Running out of time is no failure, so callers check the result afterwards. A condition that
    // holds already costs no frame, and one that is always false makes a plain delay, about 6
    // frames for 0.3 seconds.
    template<class Condition> void Wait(float seconds, Condition condition) {
        for (float time = 0; time < seconds && !condition(); time += 0.05f) Frames(1, 0.05);
    }
    void Press(const char* button) {
        // Down and up are told in separate frames, so that the game has a frame in which the key
        // is held.
        for (const auto kind : {Input::Report::KeyDown, Input::Report::KeyUp}) {
            global<Input>().Tell({.kind = kind, .name = button});
            Frames(1, 0.05);
        }
    }
    // From two metres before him, at his chest or head.
    static bool ShootAt(PvPPlayer& other, float height) {
        const Vec3 mark = other.Owner().Position() + Vec3{0, height, 0};
        // The eye is placed in the direction he looks, not the one his body faces, so it follows
        // the turn of his aim.
        const Vec3 eye = mark + other.Owner().GetBelow<HeroAim>()->Owner().Forward() * 2.f;
        BulletHelper::DetectCollision(eye, Normalized(mark - eye));
        // Says only that the ray has met something. It is also true for one who lies already, so
        // it doesn't tell whether the shot did any harm.
        const bool hits = global<Shot>().bestHit.has_value();
        BulletHelper::DoQuickShot();
        return hits;
    }
    void SendTo(PvPPlayer& fighter, int place) {
        // A fighter is moved by taking him down and bringing him back at the wanted place. The
        // deed is credited to others[2], so tests that look at that one's score should keep it in
        // mind.
        fighter.ApplyDamage(DamageType::HeadShot, 100000, *others[2]);
        Wait(0.3f, [] { return false; });  // until the master has sent him elsewhere
        fighter.SpawnAt(place, 0);
        Wait(2, [&] { return !fighter.IsDead(); });
    }
    static void LookAt(PvPPlayer& bot, const PvPPlayer& other) {
        const float angle = GlobalHelper::AngleDir(bot.Owner(), other.Owner().Position());
        // Only the turn about the upright axis is set. The AI is started again afterwards so that
        // it goes on from this view and not from an aim it had before.
        bot.Owner().GetBelow<HeroAim>()->Owner().turn = Quat::FromEuler({0, angle, 0});
        bot.ReInitAI();
    }
    static PlayerState& Own() { return *global<Roster>().GetLocalPlayer(); }

    // Numbers of places on the arena's map, as SpawnAt takes them. The tests about bots rely on
    // tents being in view from greenhouse.
    static constexpr int tents = 0, pump = 2, greenhouse = 3;
    std::vector<Ref<PvPPlayer>> others;
};

}

TEST_F(MatchTest, FourFightersHaveTheirOwnBodiesAndTheDisplayFollowsThePlayer) {
    ASSERT_EQ(others.size(), 3u);
    const auto player = Level::Current()->player;
    EXPECT_EQ(player->Owner().Get<PvPPlayer>(), PvPPlayer::Local());
    // The bots have bodies of the same kind, so the camera must be found below the player's own
    // fighter.
    EXPECT_EQ(Level::Current()->cameras->GetFPSCam()->Owner().GetAbove<Fighter>(), player);
    for (const auto& other : others) {
        EXPECT_TRUE(other->Owner().GetBelow<HeroAim>()->fakeGunPreview) << "a rifle in his hands";
        EXPECT_NE(other->GetSpawnPointNo(), PvPPlayer::Local()->GetSpawnPointNo());
    }
    const float before = Level::Current()->aim->GetRotationY();
    const Quat turn = others[0]->Owner().GetBelow<HeroAim>()->Owner().turn;
    // Ends once the bot has turned by about 8 degrees, whose cosine is 0.99. By then a mix-up of
    // the bots' aim with the player's would show in the angle below.
    Wait(5,
         [&] { return Dot(turn * Vec3{0, 0, 1}, others[0]->Owner().GetBelow<HeroAim>()->Owner().Forward()) < 0.99f; });
    EXPECT_EQ(Level::Current()->aim->GetRotationY(), before) << "they look round, he doesn't";
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(MatchTest, AHeadCountsMoreThanABodyAndWhoIsTakenDownComesBack) {
    PvPPlayer& other = *others[0];
    // Enough health for both shots, so that the losses can be measured and compared. Health that
    // ran out would cut the second one short.
    other.stats.maxHP = other.stats.hp = 1000;
    ASSERT_TRUE(ShootAt(other, 1.15f));
    const float body = 1000 - other.stats.hp;
    ASSERT_TRUE(ShootAt(other, 1.68f));
    // What is lost after the body shot is the head shot's share alone, and it must be one and a
    // half times the first.
    EXPECT_NEAR(1000 - body - other.stats.hp, body * 1.5f, 0.1f);

    other.stats.hp = 1;
    ShootAt(other, 1.15f);
    EXPECT_TRUE(other.IsDead());
    EXPECT_EQ(Own().kills, 1);
    EXPECT_GE(Own().score, 15) << "for the head and for him";
    const int points = Own().score;
    // Shoots at him while he lies. The points were noted just before and must be the same when he
    // is back.
    ShootAt(other, 1.15f);
    Wait(15, [&] { return !other.IsDead(); });
    EXPECT_EQ(other.stats.hp, other.stats.maxHP);
    EXPECT_TRUE(other.Owner().IsActiveInScene());
    EXPECT_EQ(Own().score, points) << "nothing for one who lies";
}

TEST_F(MatchTest, TheSignOfTheLastHitStaysUntilThePlayerIsBack) {
    PvPPlayer& player = *PvPPlayer::Local();
    const Ref<Object> sign = FindObject("Arena")->FindChild("HitFrom");
    EXPECT_FALSE(sign->IsActive());
    player.ApplyDamage(DamageType::BodyShot, 100000, *others[0]);
    Wait(0.2f, [] { return false; });
    ASSERT_TRUE(player.IsDead());
    EXPECT_TRUE(sign->IsActive());
    player.SpawnAt(tents, 0);
    Wait(2, [&] { return !player.IsDead(); });
    EXPECT_FALSE(sign->IsActive());
}

TEST_F(MatchTest, APerkThatActsOnThePlayerShowsItsSecondsAsLongAsItDoes) {
    const Ref<Object> panel = FindObject("Perks");
    RPCPerkStats frost;
    frost.type = PerkTypes::FreezingShot;
    frost.duration = 3;
    // The same perk goes to a bot first, to show that the panel follows the player alone and not
    // everyone who has a perk.
    others[0]->stats.AddPerk(others[0]->GetMultiPlayerID(), frost);
    EXPECT_TRUE(panel->Children().empty()) << "somebody else's";

    PvPPlayer& player = *PvPPlayer::Local();
    player.stats.AddPerk(player.GetMultiPlayerID(), frost);
    std::string shown;
    // Gathers each new text once, in the order in which it appears. An empty panel counts as "-",
    // which also ends the waiting, so the result shows that the seconds fall one by one and that
    // the card then goes.
    Wait(5, [&] {
        const std::string text =
            panel->Children().empty() ? "-" : panel->Children().front()->FindChild("Name")->Get<Label>()->text;
        if (!shown.ends_with(text)) shown += " " + text;
        return text == "-";
    });
    EXPECT_EQ(shown, " 3 s 2 s 1 s -");
}

TEST_F(MatchTest, AlsoTenPerksAtOnceCanBeReadAndLeaveHisPlaceFree) {
    PvPPlayer& player = *PvPPlayer::Local();
    RPCPerkStats wound;
    wound.type = PerkTypes::Hemorrage;
    wound.duration = 6;
    // The same perk ten times must give ten cards and not one that is renewed.
    for (int i = 0; i < 10; ++i) player.stats.AddPerk(player.GetMultiPlayerID(), wound);
    Wait(0.2f, [] { return false; });
    const Area place = FindObject("Standing")->Get<Rectangle>()->OnScreen();
    const auto& cards = FindObject("Perks")->Children();
    ASSERT_EQ(cards.size(), 10u);
    for (const Ref<Object>& card : cards) {
        const Area area = card->Get<Rectangle>()->OnScreen();
        // The cards may shrink to fit but must keep nine tenths of the height of the player's
        // standing. The next check has each begin beyond the upper edge of that area, so that the
        // two don't overlap.
        EXPECT_GT(area.Size().y, place.Size().y * 0.9f);
        EXPECT_GT(area.low.y, place.high.y);
    }
}

TEST_F(MatchTest, ASecondShotOfItsOwnAtWhoIsDownAlreadyIsNoMiss) {
    PerkContentData perk;
    perk.type = PerkTypes::MultiShot;
    // With a chance of 100 each shot brings its second one, which makes the counts below certain.
    perk.procChance = 100;
    PvPPlayer::Local()->stats.characterStats.AddPerk(perk);
    others[0]->stats.maxHP = others[0]->stats.hp = 1000;
    ASSERT_TRUE(ShootAt(*others[0], 1.15f));
    // The second shot comes a little later, so the counters are read only after a short delay.
    Wait(0.3f, [] { return false; });
    EXPECT_EQ(Own().totalShots, 2);
    // With 1 health left the first shot takes him down and the second finds him lying. It must not
    // count at all: the total goes from 2 to 3 and not to 4, and all 3 are hits.
    others[0]->stats.hp = 1;
    ShootAt(*others[0], 1.15f);
    Wait(0.3f, [] { return false; });
    EXPECT_EQ(Own().totalShots, 3);
    EXPECT_EQ(Own().shotInTarget, 3);

    others[1]->stats.hp = 1;
    ShootAt(*others[1], 1.15f);
    ASSERT_TRUE(others[1]->IsDead());
    // Counted before the shot at the one who lies, since that shot would bring the perk's card if
    // it were treated as a hit.
    const std::size_t cards = FindObject("Perks")->Children().size();
    ASSERT_TRUE(ShootAt(*others[1], 1.15f));
    EXPECT_EQ(FindObject("Perks")->Children().size(), cards) << "no perk for one who lies";
}

TEST_F(MatchTest, AShotThatComesTwiceIsNeverCriticalByAnotherPerk) {
    PvPPlayer& other = *others[0];
    other.stats.maxHP = other.stats.hp = 10000;
    // Measures all that one pull of the trigger costs him, including a second shot that comes by a
    // perk, hence the delay before the difference is taken.
    const auto lostByShot = [&] {
        const float before = other.stats.hp;
        EXPECT_TRUE(ShootAt(other, 1.15f));
        Wait(0.3f, [] { return false; });
        return before - other.stats.hp;
    };
    const float plain = lostByShot();
    PerkContentData perk;
    perk.procChance = 100;
    perk.type = PerkTypes::BullsEye;
    PvPPlayer::Local()->stats.characterStats.AddPerk(perk);
    EXPECT_NEAR(lostByShot(), 1.5f * plain, 0.1f);
    perk.type = PerkTypes::MultiShot;
    PvPPlayer::Local()->stats.characterStats.AddPerk(perk);
    // Both perks would act at 100 percent, yet the loss is twice the plain one. If the critical
    // hit were added to either shot, it would be at least 2.5 times.
    EXPECT_NEAR(lostByShot(), 2 * plain, 0.1f);
}

TEST_F(MatchTest, NobodyPaysBackWhoWasTakenDownSinceAlsoByAStranger) {
    PvPPlayer& player = *PvPPlayer::Local();
    const int enemy = others[0]->GetMultiPlayerID(), nobody = -1;
    player.stats.revengeEnemyId = enemy;
    others[0]->stats.revengeEnemyId = player.GetMultiPlayerID();
    // Someone unknown takes down the player's enemy. That settles the player's account, and the
    // one who fell gets no new enemy, because -1 stands for nobody.
    global<GameEvents>().onKill.Raise(nobody, enemy, 1, DamageType::BodyShot);
    EXPECT_EQ(player.stats.revengeEnemyId, nobody);
    EXPECT_EQ(others[0]->stats.revengeEnemyId, nobody) << "nor does he know whom to pay back";
}

TEST_F(MatchTest, ThePlayerIsTakenDownAndBackAndTheMatchEndsOnTime) {
    PvPPlayer& player = *PvPPlayer::Local();
    const Ref<HPBar> bar = others[0]->Owner().GetBelow<HPBar>(true);
    others[0]->stats.maxHP = others[0]->stats.hp = 1000;
    ASSERT_TRUE(ShootAt(*others[0], 1.15f));
    EXPECT_TRUE(bar->IsShown());
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    EXPECT_TRUE(player.IsDead());
    EXPECT_FALSE(bar->IsShown());
    EXPECT_FALSE(Level::HasControl());
    EXPECT_EQ(player.stats.revengeEnemyId, others[0]->GetMultiPlayerID());
    Wait(15, [&] { return !player.IsDead(); });
    EXPECT_TRUE(Level::HasControl());
    // The view is set to the one that belongs to the place, so where he looked as he fell doesn't
    // matter.
    EXPECT_EQ(Level::Current()->aim->GetRotationY(), PlayerSpawnHelper::FindPlace(player.GetSpawnPointNo())->startYRot);

    const auto level = PvPGameController::Current();
    const float left = level->GetTimeLeft();
    // A new duration that arrives during the match must not move the end of one that is already
    // running.
    global<MatchSettings>().duration = 500;
    EXPECT_EQ(level->GetTimeLeft(), left) << "the league has answered late";
    // Leaves one second to play: with 100 seconds left, for example, the duration is shortened by
    // 99.
    level->matchDuration -= left - 1;
    // He falls in the last second, so that the end of the match finds him down. Several checks
    // below depend on that.
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    // Takes the views of the bots that still stand. The list is noted as the match ends and
    // compared at the result, so a bot that went on looking round, fell or came back in between
    // would make a difference.
    const auto getViews = [&] {
        std::vector<Vec3> views;
        for (const Ref<PvPPlayer>& other : others)
            if (!other->IsDead()) views.push_back(other->Owner().GetBelow<HeroAim>()->Owner().Forward());
        return views;
    };
    Wait(5, [] { return Phase::Now() == LevelPhase::Ending; });
    const std::vector<Vec3> lastViews = getViews();
    bar->SetHP(1);
    Wait(0.5f, [] { return false; });
    EXPECT_TRUE(bar->IsShown()) << "until the result";
    EXPECT_TRUE(FindObject("Arena")->FindChild("Death")->IsActive()) << "he is still down";
    Wait(5, [] { return Phase::Now() == LevelPhase::Result; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    EXPECT_TRUE(getViews() == lastViews) << "it is over for the others too";
    EXPECT_EQ(global<GameStatusHolder>().levelCompleted, global<Roster>().GetOwnRank().wins);
    EXPECT_TRUE(PostGameHero::Instance()->Owner().GetBelow<SkinnedRenderer>()) << "his hunter is behind the result";
    Wait(12, [] { return false; });
    EXPECT_TRUE(player.IsDead()) << "nobody comes back after the end";
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(MatchTest, WhoReadsTheBoardAsHeFallsGetsItAnewWithTheWayBackAndItsPrice) {
    const Ref<Object> board = PvPGameController::Current()->board->Owner().FindChild("Window");
    PvPPlayer& player = *PvPPlayer::Local();
    PlayerItems::Add(Constants::DIAMOND_ID, 1000);
    // The key goes down without coming up again, so it counts as held through the fall and the
    // return until the report near the end of the test.
    global<Input>().Tell({.kind = Input::Report::KeyDown, .name = "tab"});
    Frames(2, 0.05);
    EXPECT_TRUE(board->IsActive());
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    Frames(2, 0.05);
    // The board that he had opened closes first. The one that comes back by itself a little later
    // is the one with the button for the return.
    EXPECT_FALSE(board->IsActive());
    Wait(3, [&] { return board->IsActive(); });
    const Ref<Object> wayBack = board->FindChild("Body/Return");
    EXPECT_TRUE(wayBack->IsActiveInScene());
    EXPECT_NE(wayBack->FindChild("Content/Text")->Get<Label>()->text, "");
    Wait(15, [&] { return !player.IsDead(); });
    Frames(2, 0.05);
    EXPECT_TRUE(board->IsActive()) << "the key is still held";
    global<Input>().Tell({.kind = Input::Report::KeyUp, .name = "tab"});
    Frames(2, 0.05);
    EXPECT_FALSE(board->IsActive());
}

TEST_F(MatchTest, WithAPadHeAnswersWhetherToLeaveAlsoWhenTheBoardComesBehindTheQuestion) {
    PlayerItems::Add(Constants::DIAMOND_ID, 1000);
    // Makes the pad the device in use before he falls, so that the first press of "pad a" can
    // already answer the question.
    Press("pad x");
    PvPPlayer::Local()->ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    // The question is opened before the board appears. The board comes up behind it and must not
    // take the button away from it.
    PvPGameController::Current()->EscapeButtonAction();
    Wait(3, [] { return PvPGameController::Current()->board->Owner().FindChild("Window")->IsActive(); });
    // The same button leaves the match question and pays for the return. This press must reach the
    // question alone, and only the next one may cost diamonds.
    Press("pad a");
    Wait(1, [] { return !PopupManager::HasActivePopups(); });
    EXPECT_FALSE(PopupManager::HasActivePopups());
    EXPECT_TRUE(PvPPlayer::Local()->IsDead()) << "he hasn't paid";
    Press("pad a");
    Frames(10, 0.05);
    EXPECT_FALSE(PvPPlayer::Local()->IsDead());
}

TEST_F(MatchTest, WhoTakesThePadOnlyWhileHeIsDownCanPayForTheWayBackWithIt) {
    PlayerItems::Add(Constants::DIAMOND_ID, 1000);
    PvPPlayer::Local()->ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    Wait(3, [] { return PvPGameController::Current()->board->Owner().FindChild("Window")->IsActive(); });
    Press("pad a");
    // The first press only changes over to the pad. If it also paid, he would spend diamonds
    // before the screen had shown him the button.
    EXPECT_TRUE(PvPPlayer::Local()->IsDead()) << "he hasn't read yet what this button does";
    Press("pad a");
    Frames(10, 0.05);
    EXPECT_FALSE(PvPPlayer::Local()->IsDead());
}

TEST_F(MatchTest, ASceneMayWriteAmongTheKillsAndEndTheMatch) {
    const Ref<Object> kills = FindObject("Kills");
    // The method is found by its name and the number of its arguments, as a scene would do it, and
    // not through a C++ type.
    for (const auto& part : kills->GetAll<Component>())
        if (part->CountArguments("CreateFeed") == 2) part->Call("CreateFeed", {"Ann", "Ben"});
    const Ref<Object> line = kills->FindChild("KillLine");
    ASSERT_TRUE(line);
    EXPECT_EQ(line->FindChild("Victim")->Get<Label>()->text, "Ben");
    // The reference becomes empty once the line has been destroyed, so this waits for the line to
    // go by itself.
    Wait(20, [&] { return !line; });
    EXPECT_FALSE(line);
    PvPGameController::Current()->Call("ForceEnd");
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(MatchTest, NobodyComesBackWhereAnotherStandsLiesOrIsAboutToCome) {
    for (int round = 0; round < 5; ++round) {
        // Holds the places where the four stand, and later lie. insert() reports false for a place
        // that is taken already, so each of the three new ones must differ from these four and
        // from each other, which makes seven in the end.
        std::set<int> places{PvPPlayer::Local()->GetSpawnPointNo()};
        for (const auto& other : others) places.insert(other->GetSpawnPointNo());
        EXPECT_EQ(places.size(), 4u);
        for (const auto& other : others) other->ApplyDamage(DamageType::HeadShot, 100000, *PvPPlayer::Local());
        // The last one's new place shows that the choice has been made, though nobody needs to be
        // back by then.
        Wait(2, [&] { return !places.contains(others[2]->GetSpawnPointNo()); });
        for (const auto& other : others) EXPECT_TRUE(places.insert(other->GetSpawnPointNo()).second);
        // All must stand again before the next round, or it would shoot at some who are still
        // down.
        Wait(15, [&] { return std::ranges::none_of(others, [](const auto& other) { return other->IsDead(); }); });
    }
}

TEST_F(MatchTest, WhoeverComesBackSeesSomebody) {
    const auto level = PvPGameController::Current();
    std::set<int> places;
    // Asks for a place again and again without sending anyone there. Many tries are needed because
    // the choice varies, and the check after the loop shows that it really does.
    for (int i = 0; i < 60; ++i) {
        const int place = level->GetSpawnPoint(others[2]->GetMultiPlayerID());
        places.insert(place);
        EXPECT_TRUE(std::ranges::any_of(std::array{PvPPlayer::Local(), others[0], others[1]}, [&](const auto& other) {
            return PlayerSpawnHelper::FindPlace(place)->Sees(other->GetSpawnPointNo());
        })) << place;
    }
    EXPECT_GT(places.size(), 2u);
}

TEST_F(MatchTest, ABotStaysWithWhomItHasSeenWhoeverHitsIt) {
    PvPPlayer &player = *PvPPlayer::Local(), &bot = *others[0], &attacker = *others[1];
    SendTo(player, tents);
    SendTo(bot, greenhouse);
    SendTo(attacker, pump);
    // So much health that nobody falls during the long wait, which would move him and change the
    // bot's aim.
    for (PvPPlayer* const fighter : {&player, &bot, &attacker}) fighter->stats.maxHP = fighter->stats.hp = 1000000;
    LookAt(bot, player);
    // Gives the bot a moment to notice the player before another one hits it.
    Frames(2, 0.05);
    bot.ApplyDamage(DamageType::HeadShot, 100, attacker);
    Wait(11, [] { return false; });  // a beginner's bot aims for long
    const Vec3 way = player.Owner().Position() - bot.Owner().Position();
    const Vec3 looks = bot.Owner().GetBelow<HeroAim>()->Owner().Forward();
    // The height is left out of the way, as only the direction over the ground matters. More than
    // 0.99 means less than about 8 degrees off the player, although the attacker stands elsewhere.
    EXPECT_GT(Dot(Normalized({way.x, 0, way.z}), looks), 0.99f);
    EXPECT_LT(player.stats.hp, player.stats.maxHP);
}

TEST_F(MatchTest, ABotTakesAimAnewAtWhoFellAndCameBack) {
    PvPPlayer &player = *PvPPlayer::Local(), &bot = *others[0];
    const auto shots = [&] { return global<Roster>().GetPlayer(bot.GetMultiPlayerID())->totalShots; };
    SendTo(player, tents);
    SendTo(bot, greenhouse);
    bot.stats.maxHP = bot.stats.hp = 1000000;
    LookAt(bot, player);
    Wait(1, [] { return false; });
    SendTo(player, pump);
    // Counted only once he is back at the new place, so a shot fired at the old one doesn't
    // disturb the result. In the next 8 seconds there must be none, because the long aiming starts
    // from the beginning.
    const int before = shots();
    Wait(8, [] { return false; });
    EXPECT_EQ(shots(), before);
}

TEST_F(MatchTest, ItsHourStaysWhenThePlayerComesBack) {
    const auto map = SpawnHolder::Instance();
    map->ShowHour(1);
    SendTo(*PvPPlayer::Local(), tents);
    EXPECT_TRUE(map->hours.at(1)->IsActive());
}

TEST_F(MatchTest, WhoStepsAsideStaysAsHighAboveTheGround) {
    SendTo(*PvPPlayer::Local(), tents);
    const Ref<PlayerMoveController> steps = Level::Current()->player->steps;
    const Vec3 before = steps->Owner().Position();
    // Compares his height with the ground right below him, as the ground needn't be level along
    // the way.
    EXPECT_NEAR(before.y - PutOnGround(before).y, 0.1f, 0.001f);
    for (int i = 0; i < 20; ++i) {
        steps->MoveRight();
        Frames(1, 0.02);
    }
    const Vec3 after = steps->Owner().Position();
    // Without a real change of place the same height would prove nothing.
    EXPECT_GT(Distance(before, after), 1);
    EXPECT_NEAR(after.y - PutOnGround(after).y, 0.1f, 0.001f);
}

TEST_F(MatchTest, ThePlayerSeesEachPlaceFromWhichHeCanBeHit) {
    const auto helper = Level::Current()->places;
    for (const Ref<PlayerMove>& from : FindAll<PlayerMove>())
        for (const Ref<PlayerMove>& to : FindAll<PlayerMove>()) {
            if (to == from || !from->Sees(to->Index)) continue;
            // Puts the player on each place in turn and uses the real camera's position, so that
            // the table of who sees whom is tested against what the display shows.
            helper->SpawnPlayerOn(*Level::Current()->player, from->Index);
            PlayerSpawnHelper::Face(to->Owner().Position());
            const Vec3 eye = Level::Current()->cameras->GetFPSCam()->Owner().Position();
            const Vec3 way = to->Owner().Position() + Vec3{0, 1.66f, 0} - eye;
            // The ray ends 0.4 before the head, so that what stands right at the mark isn't taken
            // for something in the way.
            EXPECT_FALSE(CastRay({eye, Normalized(way)}, Length(way) - 0.4f, sceneLayers))
                << from->Owner().name << " doesn't see " << to->Owner().name;
        }
}

// What comes from any other place is taken for a lie.
TEST_F(MatchTest, WhoeverCanBeHitFromAPlaceIsGlimpsedFromIt) {
    const auto helper = Level::Current()->places;
    // Gives the way to the side within a place: 0 is its left limit and 1 its right one, turned as
    // the place is.
    const auto step = [](const PlayerMove& place, float part) {
        return place.Owner().Rotation() * Vec3{Blend(-place.distanceLeft, place.distanceRight, part), 0, 0};
    };
    int hidden = 0;
    for (const Ref<PlayerMove>& from : FindAll<PlayerMove>()) {
        helper->SpawnPlayerOn(*Level::Current()->player, from->Index);
        const Vec3 eye = Level::Current()->cameras->GetFPSCam()->Owner().Position();
        for (const Ref<PlayerMove>& to : FindAll<PlayerMove>()) {
            // Only pairs that the game holds to be hidden from each other are tested, since a shot
            // between them would be refused.
            if (from->Glimpses(*to)) continue;
            ++hidden;
            bool isHit = false;
            // Tries steps of a tenth on both sides and five heights from 0.1 to 1.7. One free ray
            // is enough to show that a hit is possible and that the pair wrongly counts as hidden.
            for (float here = 0; here <= 1; here += 0.1f)
                for (float there = 0; there <= 1; there += 0.1f)
                    for (float height = 0.1f; height < 1.8f; height += 0.4f) {
                        const Vec3 at = eye + step(*from, here);
                        const Vec3 way = helper->StandsAt(*to) + step(*to, there) + Vec3{0, height, 0} - at;
                        isHit |= !CastRay({at, Normalized(way)}, Length(way) - 0.4f, sceneLayers);
                    }
            EXPECT_FALSE(isHit) << from->Owner().name << " hits " << to->Owner().name;
        }
    }
    // If hardly any pair were hidden, the loops above would have tested next to nothing.
    EXPECT_GT(hidden, 30) << "of 90";
}

TEST_F(MatchTest, WhoGetsAsManyPointsLaterStaysBelow) {
    const Roster& roster = global<Roster>();
    const auto other = roster.GetPlayer(others[2]->GetMultiPlayerID());
    other->AddScore(PvPLeague::PvPEventPoints::event_kill, 10);
    // A frame between the two gains settles who had the points first.
    Frames(1, 0.05);
    Own().AddScore(PvPLeague::PvPEventPoints::event_kill, 10);
    Frames(1, 0.05);
    EXPECT_EQ(roster.GetRanking()[0].player, other);
    EXPECT_EQ(FindObject("Standing")->FindChild("Place")->Get<Label>()->text, "2nd");
    // During the match the one who came first to the points is shown above, but the final rank is
    // shared by equals, so both hold place 1.
    EXPECT_EQ(roster.GetOwnRank().place, 1) << "in the end they share it";
}

TEST_F(MatchTest, AReturnIsPaidOnceAndOnlyWhileItBringsSomething) {
    PvPPlayer& player = *PvPPlayer::Local();
    const auto level = PvPGameController::Current();
    PlayerItems::Set(Constants::DIAMOND_ID, 100);
    const int cost = int(global<MatchSettings>().respawnCost);
    level->InstantRespawnPlayer();
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 100) << "he stands";

    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    Wait(1, [] { return false; });
    // Asked for twice in a row, before he is back. The second call must not cost anything.
    level->InstantRespawnPlayer();
    level->InstantRespawnPlayer();
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 100 - cost);
    Wait(1, [&] { return !player.IsDead(); });
    EXPECT_FALSE(player.IsDead());
    const Vec3 place = player.Owner().Position();
    // The usual return was still due when he paid. If it weren't called off, it would move him a
    // second time within this while.
    Wait(8, [] { return false; });
    EXPECT_EQ(player.Owner().Position(), place) << "the way back that he would have had is off";

    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    // Waits until his return is less than a second away, where paying would gain him almost
    // nothing and must be refused.
    Wait(10, [&] { return player.TimeToRespawn() < 0.9f; });
    ASSERT_TRUE(player.IsDead());
    level->InstantRespawnPlayer();
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 100 - cost) << "for the last second";
    Wait(2, [&] { return !player.IsDead(); });

    // Leaves four seconds of the match, so that the usual way back would come too late and paying
    // is worth it again.
    level->matchDuration -= level->GetTimeLeft() - 4;
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    Wait(1, [] { return false; });
    level->InstantRespawnPlayer();
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 100 - 2 * cost) << "else the match would end without him";
    Wait(1, [&] { return !player.IsDead(); });
    EXPECT_FALSE(player.IsDead());

    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    // Here the match itself has less than a second left, so a return is of no use and the sum
    // stays at two payments.
    Wait(4, [&] { return level->GetTimeLeft() < 0.9f; });
    ASSERT_TRUE(player.IsDead());
    level->InstantRespawnPlayer();
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 100 - 2 * cost) << "for the match's last second";
}

// His frames count a tenth of a second at most, the others' time goes on.
TEST_F(MatchTest, WhoseMachineIsSlowIsBackWhenTheOthersSeeHim) {
    PvPPlayer& player = *PvPPlayer::Local();
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    // Sixteen frames of half a second are 8 seconds for the others, but only 1.6 seconds if each
    // counts a tenth at most. His return must therefore follow the true time and not the sum of
    // his frames.
    Frames(16, 0.5);
    EXPECT_FALSE(player.IsDead());
}

TEST_F(MatchTest, AFlagThatIsntDrawnLeavesItsPlaceEmpty) {
    const Ref<Image> flag = NewObject("Flag")->Add<Image>();
    // The same image is used throughout and the cases alternate, so a flag that is drawn must also
    // bring back an image that the case before has hidden.
    for (const auto& [region, shown] : {std::pair("GB", true), {"XX", false}, {"WS", true}, {"", false}}) {
        ShowFlag(*flag, region);
        EXPECT_EQ(flag->Owner().IsActive(), shown) << region;
    }
}

TEST_F(MatchTest, TheNextMatchBringsOtherHunters) {
    const auto client = PvPMultiplayerClient::Instance();
    const Roster& roster = global<Roster>();
    std::set<std::string> met;
    const auto meet = [&] {
        for (const auto& [id, state] : roster.players)
            if (state->isAI) met.insert(state->name);
    };
    meet();
    EXPECT_EQ(met.size(), 3u);
    global<GameDataHolder>().botNames.assign(met.begin(), met.end());  // a new list would bring them again
    client->SearchForGame();
    // The old match has to be left first. Otherwise the next wait would find its phase at once and
    // the same hunters would be counted again.
    Wait(20, [] { return Phase::Now() != LevelPhase::Match; });
    Wait(60, [] { return Phase::Now() == LevelPhase::Match; });
    meet();
    EXPECT_EQ(met.size(), 6u);
}

TEST_F(MatchTest, WhoFallsAtHisScopeCanStepAsideOnceHeIsBack) {
    PvPPlayer& player = *PvPPlayer::Local();
    Level::Current()->rifle->Zoom();
    // Makes sure he is really at the scope, where stepping aside is switched off. Otherwise the
    // check after his return would hold from the start.
    Wait(5, [] { return Level::Current()->rifle->IsInState(Weapon::WeaponState::Zoomed); });
    EXPECT_FALSE(GameGUI::GetElementState(GameGUI::MoveLeft));
    player.ApplyDamage(DamageType::HeadShot, 100000, *others[0]);
    Wait(10, [&] { return !player.IsDead(); });
    Wait(3, [] { return GameGUI::GetElementState(GameGUI::MoveLeft); });
    EXPECT_TRUE(GameGUI::GetElementState(GameGUI::MoveLeft));
}

TEST_F(MatchTest, ABotWithoutPausesLetsTheGameGoOn) {
    // With no pause at all a bot could go through its steps endlessly within one frame. That the
    // frames go on, and that it shoots once, shows it still gives way to the rest of the game.
    for (auto& [difficulty, profile] : global<GameDataHolder>().aiData)
        profile.scanningRotationTime = profile.scanDelay = profile.shotDelay = 0;
    PvPPlayer &player = *PvPPlayer::Local(), &bot = *others[0];
    const auto shots = [&] { return global<Roster>().GetPlayer(bot.GetMultiPlayerID())->totalShots; };
    SendTo(player, tents);
    SendTo(bot, greenhouse);
    for (PvPPlayer* const fighter : {&player, &bot}) fighter->stats.maxHP = fighter->stats.hp = 1000000;
    const int before = shots();
    LookAt(bot, player);
    Wait(20, [&] { return shots() > before; });
    EXPECT_GT(shots(), before);
    EXPECT_LE(shots(), before + 2);  // the second by a perk
}

TEST_F(MatchTest, WhoIsTakenOverGoesOnFromWhereHeLooks) {
    for (const auto& other : others) {
        // A reference, so body.turn below is the present one, while before keeps a copy from ahead
        // of the restart.
        const Object& body = other->Owner().GetBelow<HeroAim>()->Owner();
        const Quat before = body.turn;
        other->ReInitAI();
        Frames(1, 0.02);
        EXPECT_LT(AngleBetween(before, body.turn), 10);
    }
}

TEST_F(MatchTest, BotsKeepShootingAtWhoIsBehindACoverAndMissHim) {
    PvPPlayer &player = *PvPPlayer::Local(), &bot = *others[0];
    SendTo(player, tents);
    SendTo(bot, greenhouse);
    for (PvPPlayer* const fighter : {&player, &bot}) fighter->stats.maxHP = fighter->stats.hp = 1000000;
    LookAt(bot, player);
    // Counts the misses of all the bots together, as the other hunters may shoot at him too.
    const auto misses = [&] {
        int sum = 0;
        for (const auto& other : others) {
            const PlayerState& state = *global<Roster>().GetPlayer(other->GetMultiPlayerID());
            sum += state.totalShots - state.shotInTarget;
        }
        return sum;
    };
    // Waits for a first hit, which proves that he can be reached from there. Only then does
    // unchanged health behind the cover mean something.
    Wait(20, [&] { return player.stats.hp < player.stats.maxHP; });
    const float hp = player.stats.hp;
    ASSERT_LT(hp, player.stats.maxHP);
    const int before = misses();

    const Ref<Object> cover = NewObject("Cover");
    cover->Add<BoxCollider>()->size = {2, 6, 2};
    // The box is centred on his head and 6 high, so it reaches 3 above and below it and 1 to each
    // side, enough to enclose him.
    cover->SetPosition(player.HeadPosition());
    Wait(30, [] { return false; });
    EXPECT_GT(misses(), before);
    // Compared exactly, since without a hit the value isn't touched at all.
    EXPECT_EQ(player.stats.hp, hp);
}
