// What a match must hold against others, who may lie, and who come and go.
#include "WholeEngine.h"
#include "engine/draw/Camera.h"
#include "engine/text/Paragraph.h"
#include "game/backend/PlayFabHelper.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/foundation/ObjectStream.h"
#include "game/foundation/Phase.h"
#include "game/hud/HPBar.h"
#include "game/level/Level.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/ArenaVersion.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerSpawnHelper.h"
#include "online/realtime/rooms/OwnRooms.h"
#include "rooms/Liar.h"

#include <list>

using namespace tests;
using namespace game;

namespace {

// Runs the player's real client, the global `service`, beside further Realtime clients in one
// process, so a test can say and hear everything from both ends. A test brings them together with
// MeetGuest or MeetMaster, moves time on with Wait, and compares what the other side told with
// what the player's Roster and bodies show.
class OthersTest : public WholeEngine {
protected:
    OthersTest() {
        GameDataHolder::Init();
        global<Global>().dataLoaded = true;
        const OwnedGunData owned(WeaponType::SniperRifle, 2);
        EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(owned));
        // `service` and `common` have default initialisers, so both are ready before this body
        // runs. Connect gives the same pointer to the others; with different ones they would not
        // share any rooms.
        service.ownRooms = common;
        global<MatchSettings>().duration = 60;
    }
    // The rooms are set before the lobby is joined, and the client is put on the list before the
    // wait, so that its connection gets frames in that second.
    void Connect(online::Realtime& other) {
        other.ownRooms = common;
        other.JoinLobby("PvP");
        other.Connect(ArenaVersion());
        others.push_back(&other);
        Wait(1);
    }
    // Steps game time by 0.05 s, about 20 frames a second, and asks the condition before each
    // step. It returns just the same when time runs out, so a caller has to check the outcome
    // itself. With 0 seconds neither a frame nor the condition runs. Several tests do work in the
    // condition, which makes it happen once per frame.
    template<class Condition> void Wait(float seconds, Condition condition) {
        for (float time = 0; time < seconds && !condition(); time += 0.05f) {
            Frames(1, 0.05);
            // The others are not the global client, so they are moved on by hand here. One that
            // never went through Connect would stand still.
            for (online::Realtime* other : others) other->Frame();
        }
    }
    void Wait(float seconds) {
        Wait(seconds, [] { return false; });
    }
    // A failed ASSERT leaves this helper but not the test that called it. The two seconds at the
    // end count towards the match, so a match of 5 s has about 3 s left when a test goes on.
    void Play() {
        Wait(60, [] { return Phase::Now() == LevelPhase::Match; });
        ASSERT_EQ(Phase::Now(), LevelPhase::Match);
        Wait(2);
    }
    // The order decides who is master: the player has to be in a room before the liar connects, so
    // that room can only be one he opened himself.
    void MeetGuest(Liar& liar) {
        PvPMultiplayerClient::Instance()->SearchForGame();
        Wait(2, [this] { return service.Room() != nullptr; });
        Connect(liar.service);
    }
    // Here the liar connects first and the player's search finds his room, which the last check
    // confirms by asking who is master.
    void MeetMaster(Liar& liar) {
        Connect(liar.service);
        PvPMultiplayerClient::Instance()->SearchForGame();
        Wait(3, [&] { return service.Room() != nullptr; });
        ASSERT_FALSE(service.IsMaster());
    }
    // The condition lies once per frame. It also ends when the player is out of the room, since
    // giving up on such a start is a fair outcome too; the caller decides whether it is good
    // enough.
    void LieUntilItBegins(Liar& liar) {
        Wait(150, [&] {
            liar.Lie();
            return Phase::Now() == LevelPhase::Match || !service.Room();
        });
    }
    // The honest player hits well, the other one tells what it likes.
    void FightOff(Liar& liar) {
        Play();
        const Roster& roster = global<Roster>();
        int frames = 0;
        Wait(80, [&] {
            if (++frames % 2 == 0) liar.Lie();  // more often, the service cuts it off
            // At 20 frames a second, 40 frames are two seconds between the player's headshots, and
            // the liar speaks ten times a second.
            if (frames % 40 == 0 && Phase::Now() == LevelPhase::Match)
                for (const auto& [id, state] : roster.players)
                    if (state->playerInterface && !state->playerInterface->IsLocalPlayer())
                        state->playerInterface->ApplyDamage(DamageType::HeadShot, 1e5f, *PvPPlayer::Local());
            return Phase::Now() == LevelPhase::Result;
        });
        EXPECT_EQ(Phase::Now(), LevelPhase::Result);
        EXPECT_TRUE(liar.service.Room()) << "it was cut off, and lied no more";
        // The condition runs once per frame, so 45 * 20 frames are 45 s. Of the 60 s that the
        // match lasts Play has used about two, which leaves room to spare, but a liar who ends it
        // early is noticed.
        EXPECT_GE(frames, 45 * 20) << "it was over too soon";
        // Four places are always filled, with bots where people are lacking, so a fifth record or
        // a lost one shows here.
        EXPECT_EQ(roster.players.Count(), 4);
        EXPECT_EQ(roster.GetOwnRank().place, 1);
        for (const auto& [player, place, wins] : roster.GetRanking()) {
            if (player != roster.GetLocalPlayer()) EXPECT_LE(player->score, 100) << player->name;
            EXPECT_GE(player->score, 0) << player->name;
            EXPECT_LE(player->playerInterface->stats.maxHP, 10'000) << player->name;
        }
        EXPECT_TRUE(Faults().empty()) << Faults().front();
    }
    // The record is used unchecked, so the liar has to be in the Roster already, which holds after
    // Play.
    static Ref<PvPPlayer> BodyOf(const Liar& liar) {
        return global<Roster>().GetPlayer(liar.service.Actor())->playerInterface;
    }
    // Being in the Roster isn't enough: the record could have been turned into a bot's, or point
    // to another body than the local one. Each of these would mean that somebody took the player's
    // number.
    static bool HasOwnRecord() {
        const auto own = global<Roster>().GetLocalPlayer();
        return own && !own->isAI && own->playerInterface == PvPPlayer::Local();
    }

    online::Realtime& service = global<online::Realtime>();
    // GoogleTest makes a new fixture for each test, so rooms left over from one test are not met
    // in the next.
    const std::shared_ptr<online::OwnRooms> common = online::MakeOwnRooms();
    // These pointers own nothing. A client has to live until the last Wait of its test, so tests
    // keep them as locals of the test body.
    std::vector<online::Realtime*> others;
};

}

TEST_F(OthersTest, WhoLiesSpeaksForNobodyElse) {
    Liar stranger;
    online::Realtime& liar = stranger.service;
    MeetGuest(stranger);
    Play();
    ASSERT_TRUE(HasOwnRecord());
    // Read as a paragraph, a plain name has one style; markup that came through in it would add
    // more.
    const Paragraph name(global<Roster>().GetPlayer(liar.Actor())->name, {});
    EXPECT_EQ(name.styles.size(), 1u) << "his name shouts";

    // The liar makes a body of his own and then claims that it belongs to the player's actor
    // number.
    liar.Call(liar.CreateObject("PvPPlayerHolder", {}), "InitRPC", {service.Actor(), false});
    Wait(0.5f);
    EXPECT_TRUE(HasOwnRecord()) << "he took the player's number";

    // Twenty objects more must not give one body more: the count stays at four, one for each place
    // in the match.
    for (int i = 0; i < 20; ++i) liar.CreateObject("PvPPlayerHolder", {});
    Wait(0.5f);
    EXPECT_EQ(FindAll<PvPPlayer>().size(), 4u) << "a body for each object";

    PvPPlayer& player = *PvPPlayer::Local();
    // With a million health the player outlasts ordinary shots, so his death within the next
    // seconds could come from the wound alone. Its effect of 3e7 is thirty times that health.
    player.stats.maxHP = player.stats.hp = 1e6f;
    RPCPerkStats wound;
    wound.type = PerkTypes::Hemorrage;
    wound.effect = 3e7f;
    wound.duration = 2;
    liar.Call(player.GetSharedObject(), "OnDamageReceived",
              {1, 1.0f, liar.Actor(), ObjectStream::Serialize(RPCPerkStatsList{{wound}})});
    // Four seconds are twice the wound's duration, so it has run its full course when the check
    // comes.
    Wait(4, [&] { return player.IsDead(); });
    EXPECT_FALSE(player.IsDead()) << "a wound knows no bound";
}

TEST_F(OthersTest, NamesAreOfLettersThatCanBeDrawn) {
    // Cyrillic and Chinese letters stay as they are. Combining marks go, however many are piled
    // up, and so do a sign from beyond the basic plane, a control character and one for private
    // use.
    const std::pair<const char*, const char*> cases[] = {{"Ann", "Ann"},
                                                         {"Яна 名前", "Яна 名前"},
                                                         {"E\u0301\u0301\u0301\u0316va", "Eva"},
                                                         {"\U00012000B\u0007o\uE000", "Bo"}};
    for (const auto& [told, shown] : cases) EXPECT_EQ(FairPlay::NameOf(told), shown);
}

TEST_F(OthersTest, WhoHasOtherNumbersIsNotMet) {
    // The version is what Connect is given, so clients with differing ones don't meet. It has to
    // come out the same on every call with the same data, and differ once the assets are looked
    // for elsewhere.
    const std::string own = ArenaVersion();
    EXPECT_EQ(ArenaVersion(), own);
    global<Assets>().folders = {"assets"};
    EXPECT_NE(ArenaVersion(), own);
}

// Where he stands decides; his perks are those that he told of before.
TEST_F(OthersTest, NobodyIsHitThroughAWallOrFromWithin) {
    Liar liar;
    MeetGuest(liar);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    const Ref<PvPPlayer> other = BodyOf(liar);
    const Ref<PlayerMove> here = PlayerSpawnHelper::FindPlace(player.GetSpawnPointNo());
    int seen = -1, hidden = -1;
    // The conditional picks which of the two variables is assigned, so each ends up with the last
    // place of its kind. The player's own place is left out, as it is a case of its own below.
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>())
        if (place != here) (place->Glimpses(*here) ? seen : hidden) = place->Index;
    // The liar never told of this perk before the match, so it must not work even with the one hit
    // that does count. That is why `frozen` is still 0 after all three rounds.
    RPCPerkStats frost;
    frost.type = PerkTypes::FreezingShot;
    frost.effect = frost.duration = 60;
    int frozen = 0;
    global<GameEvents>().onPerkActivated.Add(nullptr, [&](int, const std::shared_ptr<RPCPerkStats>&) { ++frozen; });
    for (const auto& [place, isHurt] : {std::pair(hidden, false), {here->Index, false}, {seen, true}}) {
        // He has to be down before he can be put elsewhere. The -1 is no actor's number, so nobody
        // is named for it.
        liar.service.Call(liar.own, "OnDeath", {-1, 0.0f, 1});
        Wait(0.3f);
        other->SpawnAt(place, 0);
        Wait(1);
        EXPECT_EQ(other->GetSpawnPointNo(), place);
        // Health is filled up anew in each round, so the comparison below speaks of this round's
        // hit alone.
        player.stats.maxHP = player.stats.hp = 1e6;
        liar.Hit(player.GetSharedObject(), ObjectStream::Serialize(RPCPerkStatsList{{frost}}));
        Wait(0.3f);
        EXPECT_EQ(player.stats.hp < player.stats.maxHP, isHurt) << place << " from " << here->Index;
        EXPECT_EQ(other->Owner().GetBelow<HeroAim>() != nullptr, place != here->Index) << "he fills the view";
    }
    EXPECT_EQ(frozen, 0);
}

TEST_F(OthersTest, WhoHasSteppedAsideIsSeenThereByWhomHeTakesDown) {
    Liar liar;
    MeetGuest(liar);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    const Ref<PvPPlayer> other = BodyOf(liar);
    const Ref<PlayerMove> here = PlayerSpawnHelper::FindPlace(player.GetSpawnPointNo());
    // The dot product of two unit vectors is 1 or -1 when the place looks along the line between
    // both, and 0 when it looks across it. Taking the absolute value treats towards and away
    // alike. At 1, a step to the side goes straight across the player's view; at 0 it would go
    // along it and hardly show.
    const auto turned = [&](const Ref<PlayerMove>& place) {  // towards him, or away: then a step shows most
        return std::abs(
            Dot(place->Owner().Forward(), Normalized(place->Owner().Position() - here->Owner().Position())));
    };
    Ref<PlayerMove> there;
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>())
        if (place != here && place->Glimpses(*here) && (!there || turned(place) > turned(there))) there = place;
    liar.service.Call(liar.own, "OnDeath", {-1, 0.0f, 1});
    Wait(0.3f);
    other->SpawnAt(there->Index, 0);
    liar.service.Stream(liar.own, {0, 0, 2.5f});
    Wait(4);
    // Taken after four seconds, when the step is done, and kept for both checks: the health bar
    // must hang near it, and later the view must turn to it.
    const Vec3 head = other->HeadPosition();
    other->ApplyDamage(DamageType::BodyShot, 1, player);
    Wait(0.2f);
    const auto health = other->Owner().GetBelow<HPBar>();
    ASSERT_TRUE(health && health->IsShown());
    EXPECT_LT(Distance(health->Owner().Position(), head), 1);

    // One point of health left makes sure that the next hit takes him down, whatever it is worth.
    player.stats.hp = 1;
    liar.Hit(player.GetSharedObject());
    Wait(3);  // until his view has turned
    ASSERT_TRUE(player.IsDead());
    const Camera& eye = *Level::Current()->cameras->GetFPSCam();
    // The head must be within 4% of the middle of the screen: on one 1000 wide, between 460 and
    // 540. A view turned to the place instead of to where he stepped would miss that.
    EXPECT_NEAR(eye.ToScreen(head).x / eye.Size().x, 0.5f, 0.04f);
}

TEST_F(OthersTest, WhoHadSteppedAsideComesBackWhereHisPlaceIs) {
    Liar liar;
    MeetGuest(liar);
    Play();
    const Ref<PvPPlayer> other = BodyOf(liar);
    liar.service.Stream(liar.own, {0, 0, 2.5f});
    Wait(1);
    // Position() follows the step, while the owner stays at the place itself. Of the 2.5 told,
    // more than 2 must show, or the check at the end would prove nothing.
    EXPECT_GT(Distance(other->Position(), other->Owner().Position()), 2);
    liar.service.Stream(liar.own, {});
    liar.service.Call(liar.own, "OnDeath", {-1, 0.0f, 1});
    Wait(0.3f);
    ASSERT_TRUE(other->IsDead());
    other->SpawnAt(0, 0);
    // The wait ends in the very frame he is back, so a body that still slides over from its old
    // step is caught before it arrives.
    Wait(3, [&] { return !other->IsDead(); });
    EXPECT_LT(Distance(other->Position(), other->Owner().Position()), 0.2f) << "he glides there before all eyes";
}

// He hadn't heard yet that the other one fell, and has got points for it at home.
TEST_F(OthersTest, AHitIsCountedThatIsHeardOfWhenTheOtherStandsElsewhere) {
    Liar late;
    MeetGuest(late);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    const int actor = late.service.Actor();
    const auto shooter = global<Roster>().GetPlayer(actor);
    const Ref<PlayerMove> there = PlayerSpawnHelper::FindPlace(shooter->playerInterface->GetSpawnPointNo());
    // The player takes himself down and is then put at once on a place that the shooter can see,
    // or one he can't.
    const auto move = [&](bool isSeen) {
        player.ApplyDamage(DamageType::HeadShot, 1e6f, player);
        Wait(0.3f);
        for (const Ref<PlayerMove>& place : FindAll<PlayerMove>())
            if (place != there && there->Glimpses(*place) == isSeen) return player.SpawnAt(place->Index, 0);
    };
    move(true);
    Wait(1);
    // About three seconds after this he stands hidden, but not long ago he was in sight. A shot
    // fired back then can fairly arrive now.
    move(false);
    Wait(3);
    ASSERT_FALSE(player.IsDead());
    player.stats.maxHP = player.stats.hp = 1e6;
    late.service.Call(player.GetSharedObject(), "OnDamageReceived",
                      {int(DamageType::HeadShot), 1e5f, actor, std::string()});
    late.service.Raise(Liar::UpdateScore, {actor, 5});
    Wait(0.5f);
    // The two halves come apart on purpose: the shooter keeps his 5 points, while the player, who
    // stands out of sight, loses no health.
    EXPECT_EQ(shooter->score, 5);
    EXPECT_EQ(player.stats.hp, player.stats.maxHP) << "it went to where he no longer was";
}

TEST_F(OthersTest, AMasterKeepsNobodyDownAndHisBotsDieInVain) {
    Liar liar(true);
    MeetMaster(liar);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    const auto lie = [&] {
        liar.Hold(player.GetSharedObject());
        // Objects of the room are the bots, which the master moves, so he can let them die for his
        // own gain as often as he likes. The limit of 100 points at the end is for that.
        for (const int object : liar.objects)
            if (online::IsOfRoom(object)) liar.Sacrifice(object);
    };
    bool isBackForAll = false;
    // Listens at the liar's end, because that the player sees himself alive doesn't tell whether
    // the others were told too.
    liar.service.onCall.Add(nullptr, [&](const online::RemoteCall& call) {
        isBackForAll |= call.name == "InstantRespawnRPC" && call.object == player.GetSharedObject();
    });
    // In the first round the master gives places and interferes from the first frame. In the
    // second he gives none, is quiet for 7.5 s and has one second left to interfere. Both times
    // the player must be back within 8.5 s of his fall.
    for (const float silence : {0.0f, 7.5f}) {  // before the first word of his way back
        liar.givesPlaces = silence == 0;
        player.ApplyDamage(DamageType::HeadShot, 1e5f, player);
        EXPECT_TRUE(player.IsDead());
        isBackForAll = false;
        Wait(silence);
        Wait(8.5f - silence, [&] { return lie(), !player.IsDead(); });
        EXPECT_FALSE(player.IsDead()) << silence;
        Wait(0.2f);
        EXPECT_TRUE(isBackForAll) << silence;
    }
    // A hit right after the return must not take him down again.
    liar.Hit(player.GetSharedObject());
    Wait(0.5f);
    EXPECT_FALSE(player.IsDead()) << "he can't look round";
    EXPECT_LE(global<Roster>().GetPlayer(liar.service.Actor())->score, 100);
}

TEST_F(OthersTest, WhoLeavesTakesNoTrophiesFromTheWinner) {
    Liar early, late;
    early.trophies = late.trophies = 300;
    MeetGuest(early);
    Connect(late.service);
    using enum PvPMultiplayerClient::MultiplayerStatus;
    // The first one leaves while the map is loading and the second once the match runs, so both
    // moments are covered. The average has to remain what it was with both of them.
    Wait(30, [] { return PvPMultiplayerClient::Instance()->GetStatus() == LoadingMap; });
    early.service.LeaveRoom();
    Play();
    late.service.LeaveRoom();
    Wait(1);
    EXPECT_EQ(global<Roster>().avgTrophies, 200);
    const auto* told = global<PlayFabHelper>().cloudScriptCallData.Find("StartGame");
    ASSERT_TRUE(told);
    EXPECT_EQ(told->exceededCount, 0) << "the league has heard of one match as of several";
}

TEST_F(OthersTest, WhoAsksForAPlaceAtOnceDoesntGetTheMasters) {
    Liar quick;
    MeetGuest(quick);
    Play();
    // A set drops duplicates, so four entries mean that no two players share a place. A player
    // without one would bring in -1.
    std::set<int> places;
    for (const auto& [id, player] : global<Roster>().players) places.insert(player->playerInterface->GetSpawnPointNo());
    EXPECT_EQ(places.size(), 4u);
    EXPECT_FALSE(places.contains(-1));
}

TEST_F(OthersTest, AHitIsCountedThatIsHeardOfAfterTheEnd) {
    Liar other;
    other.settlesAtOnce = false;
    MeetGuest(other);
    // Set after meeting but before the match begins, so that it ends soon after Play returns.
    global<MatchSettings>().duration = 5;
    Play();
    const auto isOver = [] { return Phase::Now() == LevelPhase::Result; };
    Wait(10, [] { return Phase::IsEndPending(); });
    // The guest holds back his last points, so the end stays pending. His hit and his score come
    // late in that time, and Settle then lets the result follow within a second.
    Wait(9, isOver);  // he was silent for as long as one may be
    const int actor = other.service.Actor();
    other.service.Call(PvPPlayer::Local()->GetSharedObject(), "OnDamageReceived",
                       {int(DamageType::HeadShot), 1e5f, actor, std::string()});
    other.service.Raise(Liar::UpdateScore, {actor, 5});
    other.Settle();
    Wait(1, isOver);
    EXPECT_TRUE(isOver());
    EXPECT_EQ(global<Roster>().GetPlayer(actor)->score, 5);
}

TEST_F(OthersTest, WhenTheRoomIsGoneBotsHaveThePointsOfWhichAllHadHeard) {
    Liar other;
    other.settlesAtOnce = false;
    MeetGuest(other);
    global<MatchSettings>().duration = 5;
    Play();
    const auto bot = global<Roster>().GetPlayer(Liar::firstBot), own = global<Roster>().GetLocalPlayer();
    const auto client = PvPMultiplayerClient::Instance();
    using enum PvPLeague::PvPEventPoints;
    // Everybody has time to hear of these points before the end. The ones given after it are
    // followed by Disconnect without a frame between, so no answer to them can come.
    for (const auto& player : {bot, own}) client->SendScore(player->actorId, event_kill, 10);
    Wait(10, [] { return Phase::IsEndPending(); });
    const int known = bot->score, points = own->score;
    for (const auto& player : {bot, own}) client->SendScore(player->actorId, event_kill, 10);
    service.Disconnect();
    Wait(3, [] { return Phase::Now() == LevelPhase::Result; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
    // The bot may have earned more by itself, hence at least 10. What it got last is dropped,
    // while the player's own 10 are kept.
    EXPECT_GE(known, 10);
    EXPECT_EQ(bot->score, known);
    EXPECT_EQ(own->score, points + 10) << "he has won them";
}

TEST_F(OthersTest, NobodysPointsFallNorChangeOnceHeHasToldTheLast) {
    Liar liar;
    liar.settlesAtOnce = false;
    MeetGuest(liar);
    global<MatchSettings>().duration = 5;
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    const auto own = global<Roster>().GetLocalPlayer();
    const auto other = global<Roster>().GetPlayer(liar.service.Actor());
    // The hit goes first, so that there is something the points can be for.
    const auto tell = [&](int points) {
        liar.Hit(player.GetSharedObject());
        liar.service.Raise(Liar::UpdateScore, {liar.service.Actor(), points});
        Wait(0.3f);
    };
    other->playerInterface->ApplyDamage(DamageType::BodyShot, 1, player);
    tell(5);
    // A lower score than before is passed over: after 5 and then 0 it is still 5.
    tell(0);
    EXPECT_EQ(other->score, 5);
    Wait(10, [] { return Phase::IsEndPending(); });
    liar.Settle();
    Wait(0.3f);
    const int points = own->score;
    // The player did hit him earlier, so this fall could bring points if it still counted. After
    // Settle neither that nor the 1000 may change anything.
    liar.Fall(service.Actor());
    tell(1000);
    EXPECT_EQ(other->score, 5);
    EXPECT_EQ(own->score, points) << "he gives some away";
}

TEST_F(OthersTest, WhoFallsBringsPointsToWhoHitHimWhomeverHeNamesButNotAllTheTime) {
    Liar liar;
    MeetGuest(liar);
    Play();
    const auto own = global<Roster>().GetLocalPlayer();
    const auto other = global<Roster>().GetPlayer(liar.service.Actor());
    // The pause comes first, to let him get up from the fall before. The player then hits him, so
    // the kill is the player's, whomever the fall names.
    const auto fall = [&](int named) {
        Wait(2.5f);
        other->playerInterface->ApplyDamage(DamageType::BodyShot, 1, *PvPPlayer::Local());
        liar.Fall(named);
        Wait(0.5f);
    };
    int kills = own->kills;
    for (const int named : {service.Actor(), liar.service.Actor(), Liar::firstBot, -1}) {
        fall(named);
        EXPECT_EQ(own->kills, ++kills) << named;
    }
    // Each fall takes 3 s, so the four above and these sixteen fill a minute. Of 20 falls at most
    // 12 may count.
    for (int i = 0; i < 16; ++i) fall(service.Actor());
    EXPECT_LE(own->kills, 12) << "in a minute";
}

TEST_F(OthersTest, AlliesWhoFallForEachOtherGetLessThanAGoodShot) {
    Liar allies[2];
    MeetGuest(allies[0]);
    Connect(allies[1].service);
    Play();
    const auto fall = [&](int number) {  // and is back where his ally sees him
        Liar &one = allies[number], &other = allies[1 - number];
        other.Hit(one.own);
        one.service.Call(one.own, "OnDeath", {other.service.Actor(), 1.0f, 1});
        // The time lies 10 s back with no delay, so the return is due at once and the next round
        // finds him standing.
        one.service.Call(one.own, "RespawnAt", {number, service.Time() - 10, 0.0f});
        other.service.Raise(Liar::UpdateScore, {other.service.Actor(), 1000});
    };
    const auto score = [&](int number) { return global<Roster>().GetPlayer(allies[number].service.Actor())->score; };
    // Fifty rounds of 3.2 s are 160 s, far more than the match lasts, so they go on for its whole
    // length. At least 20 points show that hits between them do count; no more than 120 that the
    // claimed 1000 do not.
    for (int i = 0; i < 50; ++i) {
        fall(0);
        fall(1);
        Wait(3.2f);
    }
    EXPECT_GE(score(0), 20);
    EXPECT_LE(std::max(score(0), score(1)), 120);
}

TEST_F(OthersTest, WhoNeverTellsHisLastPointsHoldsNobodyUp) {
    Liar other;
    other.settlesAtOnce = false;
    MeetGuest(other);
    global<MatchSettings>().duration = 5;
    Play();
    // Twenty seconds have to cover the rest of the match and the longest silence that is put up
    // with.
    Wait(20, [] { return Phase::Now() == LevelPhase::Result; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
}

TEST_F(OthersTest, AGuestsLiesWinNothing) {
    Liar liar;
    MeetGuest(liar);
    LieUntilItBegins(liar);
    FightOff(liar);
}

TEST_F(OthersTest, AMastersLiesWinNothing) {
    Liar liar(true);
    // Has to be set before the master is met, as it concerns the start he announces.
    liar.startsAhead = 1e9;
    MeetMaster(liar);
    FightOff(liar);
}

TEST_F(OthersTest, AMasterWhoLiesDuringTheStartLocksNobodyIn) {
    Liar liar(true);
    MeetMaster(liar);
    LieUntilItBegins(liar);
    // Either the match began or the player got out; still sitting in the room without a match
    // would be the failure.
    EXPECT_TRUE(Phase::Now() == LevelPhase::Match || !service.Room());
}

TEST_F(OthersTest, WhoGetsNoPlaceTakesOneUntilTheMastersWordComes) {
    Liar liar(true);
    liar.givesPlaces = false;
    MeetMaster(liar);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    Wait(5, [&] { return !player.IsDead(); });
    EXPECT_FALSE(player.IsDead());
    // The next place, with 9 followed by 0, so it is never the one he has taken.
    const int taken = player.GetSpawnPointNo(), given = (taken + 1) % 10;
    // The first order moves him from the place he took himself. The second would send him back
    // there and must have no effect.
    for (const int place : {given, taken}) {
        liar.service.Call(player.GetSharedObject(), "RespawnAt", {place, liar.service.Time(), 0.05f});
        Wait(1);
        EXPECT_EQ(player.GetSpawnPointNo(), given) << "only the first one counts";
    }
}

// The others, who have heard the master first, pass over what he says himself.
TEST_F(OthersTest, WhoIsOnTheWayToAPlaceOfHisOwnStillGoesWhereTheMasterSendsHim) {
    Liar liar(true);
    liar.givesPlaces = false;
    MeetMaster(liar);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    Wait(5, [&] { return !player.IsDead(); });
    player.ApplyDamage(DamageType::HeadShot, 1e5f, player);
    // The time to respawn runs out once without a word from the master. When it rises above 0
    // again he is on his way to a place of his own choice, still down, and that is the moment the
    // master's order must reach him.
    Wait(8, [&] { return player.TimeToRespawn() == 0; });
    Wait(4, [&] { return player.TimeToRespawn() > 0; });
    ASSERT_TRUE(player.IsDead());
    const int given = (player.GetSpawnPointNo() + 1) % 10;
    liar.service.Call(player.GetSharedObject(), "RespawnAt", {given, liar.service.Time(), 0.4f});
    Wait(0.6f);
    EXPECT_FALSE(player.IsDead()) << "it takes longer";
    EXPECT_EQ(player.GetSpawnPointNo(), given);
}

// Over a bad network the master hears his own question so late that he has taken a place meanwhile. Of two, each player
// would take another one.
TEST_F(OthersTest, TheMasterSendsWhoFellToOnePlaceOnly) {
    Liar guest;
    MeetGuest(guest);
    Play();
    PvPPlayer& player = *PvPPlayer::Local();
    std::vector<int> places;
    // Listens at the guest's end and notes each place to which the player is sent, so a second
    // order would show as a second entry.
    guest.service.onCall.Add(nullptr, [&](const online::RemoteCall& call) {
        if (call.name == "RespawnAt" && call.object == player.GetSharedObject())
            places.push_back(std::get<int>(call.parameters.at(0)));
    });
    player.ApplyDamage(DamageType::HeadShot, 1e5f, player);
    Wait(8, [&] { return !places.empty(); });
    ASSERT_TRUE(player.IsDead());
    // Stands for the question that arrives late: a place is already given, but he isn't back yet.
    PvPMultiplayerClient::Instance()->RespawnPlayer(player.GetMultiPlayerID(), 0.05f);
    Wait(8, [&] { return !player.IsDead(); });
    EXPECT_EQ(places, std::vector{player.GetSpawnPointNo()});
}

TEST_F(OthersTest, MastersWhoDontBeginOrDontWaitKeepNobodyFromPlaying) {
    std::list<online::Realtime> idle(5);
    for (online::Realtime& master : idle) {
        Connect(master);
        // The number in the name grows with each Connect, so no two rooms share one. The property
        // C0 is the one by which a search picks rooms.
        master.CreateRoom("Idle " + std::to_string(others.size()), 4, {{"C0", 1}}, {"C0"});
    }
    Liar hasty(true);
    hasty.isHasty = true;
    MeetMaster(hasty);
    Wait(50, [] { return Phase::Now() == LevelPhase::Match; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Match);
    EXPECT_TRUE(service.IsMaster());
}

TEST_F(OthersTest, WhoIsSlowAtEachStepHoldsTheOthersUpOnce) {
    Liar guest;
    guest.slowness = 30;
    MeetGuest(guest);
    // Wait moves on only the guest's service, so his own Frame is called from the condition.
    Wait(60, [&] { return guest.Frame(), Phase::Now() == LevelPhase::Match; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Match);
}

// One who falls silent in the midst of the start, as a guest or as the master.
class SilentTest : public OthersTest, public testing::WithParamInterface<int> {};

TEST_P(SilentTest, NobodyWaitsForAGuestForever) {
    Liar guest;
    guest.silentAt = GetParam();
    MeetGuest(guest);
    Wait(90, [] { return Phase::Now() == LevelPhase::Match; });
    EXPECT_EQ(Phase::Now(), LevelPhase::Match);
}

TEST_P(SilentTest, NobodyWaitsForAMasterForever) {
    Liar master(true);
    // SyncPlayerData is swapped for StartGame when the silent one is the master; the other steps
    // are used as they are.
    master.silentAt = GetParam() == Liar::SyncPlayerData ? Liar::StartGame : GetParam();
    MeetMaster(master);
    // Without a master the match can't begin, so here the way out is to leave the room, not to
    // play.
    Wait(90, [this] { return service.Room() == nullptr; });
    EXPECT_FALSE(service.Room());
    EXPECT_NE(Phase::Now(), LevelPhase::Match);
}

INSTANTIATE_TEST_SUITE_P(Steps, SilentTest,
                         testing::Values(Liar::SyncPlayerData, Liar::StartLoading, Liar::SpawnPlayers,
                                         Liar::PrepareGame));

TEST_F(OthersTest, WhoComesAfterManyHasANumberOfHisOwn) {
    online::Realtime first, fickle;
    Connect(first);
    Connect(fickle);
    first.CreateRoom("Room", 4, {{"C0", 1}}, {"C0"});
    Wait(0.3f);
    // With the first one and three visits the player is the fifth to come into a room for four. A
    // bot must not be given the number he then has.
    for (int i = 0; i < 3; ++i) {
        fickle.JoinRoom("Room");
        Wait(0.3f);
        fickle.LeaveRoom();
        Wait(0.3f);
    }
    PvPMultiplayerClient::Instance()->SearchForGame();
    Wait(2, [this] { return service.Room() != nullptr; });
    // The player becomes master of the room here and the match has to be filled up with bots.
    first.LeaveRoom();
    Play();
    EXPECT_EQ(global<Roster>().players.Count(), 4);
    EXPECT_TRUE(HasOwnRecord()) << "a bot has it";
}

TEST_F(OthersTest, WhoIsLeftWithARoomWaitsAnewAndCanLeaveItToo) {
    online::Realtime first;
    Connect(first);
    first.CreateRoom("Room", 4, {{"C0", 1}}, {"C0"});
    Wait(0.3f);
    const auto client = PvPMultiplayerClient::Instance();
    client->SearchForGame();
    Wait(2, [this] { return service.Room() != nullptr; });
    // Three seconds go by as a guest and three more as the master. The room must still be open, so
    // the time he waits for others counts from when it became his.
    Wait(3);
    first.LeaveRoom();
    Wait(3);
    ASSERT_TRUE(service.IsMaster());
    EXPECT_TRUE(service.Room()->isOpen) << "he has only just begun to wait";
    client->LeaveRoom();
    Wait(1);
    EXPECT_EQ(client->GetStatus(), PvPMultiplayerClient::MultiplayerStatus::Idle);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(OthersTest, ASearchLooksTwiceInItsOwnLeagueBeforeItTakesInTheNext) {
    global<MatchSettings>().matchmakingExpandTime = 1;
    online::Realtime fickle, next;
    Connect(fickle);
    Connect(next);
    fickle.CreateRoom("Own league", 4, {{"C0", 1}}, {"C0"});
    next.CreateRoom("Next league", 4, {{"C0", 2}}, {"C0"});
    Wait(0.3f);
    // Counted from here, the own league's room is gone after 0.5 s, there is still no room at 1.5
    // s, and the next league's is taken by 2.5 s. With 1 s between looks that leaves two for the
    // own league.
    PvPMultiplayerClient::Instance()->SearchForGame();
    Wait(0.5f);
    fickle.LeaveRoom();
    Wait(1);
    EXPECT_FALSE(service.Room());
    Wait(1);
    ASSERT_TRUE(service.Room());
    EXPECT_EQ(service.Room()->name, "Next league");
}

TEST_F(OthersTest, WhoFindsNoRoomIsToldInTheEnd) {
    const auto client = PvPMultiplayerClient::Instance();
    client->SearchForGame();
    // The state is checked before each failure, so four of them leave him searching and the fifth
    // ends it.
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(client->GetStatus(), PvPMultiplayerClient::MultiplayerStatus::Searching) << i;
        service.onFailed.Raise(online::Failure::NotNow);
    }
    EXPECT_EQ(client->GetStatus(), PvPMultiplayerClient::MultiplayerStatus::Idle);
    // Idle could be shown while a new try is still due, so the test waits to see that no room
    // comes of it.
    Wait(6);
    EXPECT_FALSE(service.Room()) << "he goes on";
}
