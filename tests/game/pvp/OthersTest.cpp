// What a match must hold against others, who may lie, and who come and go.
#include "WholeEngine.h"
#include "engine/text/Paragraph.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/level/GameController.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/pvp/ObjectStream.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/weapons/WeaponStats.h"
#include "online/realtime/rooms/OwnRooms.h"

using namespace tests;
using namespace game;

namespace {

class OthersTest : public WholeEngine {
protected:
    OthersTest() {
        GameDataHolder::Init();
        global<Global>().dataLoaded = true;
        const OwnedGunData owned(WeaponType::SniperRifle, 2);
        global<PlayerData>().equippedGun = std::make_shared<WeaponStats>(WeaponStats::GetOwnedWeaponStats(owned));
        service.ownRooms = common;
    }
    void Connect(online::Realtime& other) {
        other.ownRooms = common;
        other.JoinLobby("PvP");
        other.Connect("0.0.2");
        others.push_back(&other);
        Wait(1);
    }
    template<class Condition> void Wait(float seconds, Condition condition) {
        for (float time = 0; time < seconds && !condition(); time += 0.05f) {
            Frames(1, 0.05);
            for (online::Realtime* other : others) other->Frame();
        }
    }
    void Wait(float seconds) {
        Wait(seconds, [] { return false; });
    }
    void Play() {
        Wait(60, [] { return GameController::Phase() == LevelPhase::Match; });
        ASSERT_EQ(GameController::Phase(), LevelPhase::Match);
        Wait(2);
    }
    static bool HasOwnRecord() {
        const auto own = PvPMultiplayerClient::Instance()->GetLocalPlayer();
        return own && !own->isAI && own->playerInterface == PvPPlayer::Local();
    }

    online::Realtime& service = global<online::Realtime>();
    const std::shared_ptr<online::OwnRooms> common = online::MakeOwnRooms();
    std::vector<online::Realtime*> others;
};

}

TEST_F(OthersTest, WhoLiesSpeaksForNobodyElse) {
    enum { StartLoading, LevelLoaded, SpawnPlayers, SpawnedGun, PrepareGame, ReadySignal };
    enum { SyncPlayerData = 7, SendPlayerData };
    online::Realtime liar;
    liar.onEvent.Add(nullptr, [&](const online::RoomEvent& event) {  // he plays the start as everybody does
        const int own = liar.Actor();
        if (event.code == SyncPlayerData)
            liar.Raise(SendPlayerData, {own, 0, std::string("<size=400>Liar"), std::string("de"), 0, false,
                                        ObjectStream::Serialize(CharacterStats{})});
        if (event.code == StartLoading) liar.Raise(LevelLoaded, {own});
        if (event.code == SpawnPlayers) {
            const int object = liar.CreateObject("PvPPlayerHolder", {});
            liar.Call(object, "InitRPC", {own, false});
            liar.Raise(SpawnedGun, {own, object});
        }
        if (event.code == PrepareGame) liar.Raise(ReadySignal, {own});
    });
    Connect(liar);
    PvPMultiplayerClient::Instance()->SearchForGame();
    Wait(2, [this] { return service.Room() != nullptr; });
    liar.JoinRoom(service.Room()->name);
    Play();
    ASSERT_TRUE(HasOwnRecord());
    const Paragraph name(PvPMultiplayerClient::Instance()->GetPlayer(liar.Actor())->name, {});
    EXPECT_EQ(name.styles.size(), 1u) << "his name shouts";

    liar.Call(liar.CreateObject("PvPPlayerHolder", {}), "InitRPC", {service.Actor(), false});
    Wait(0.5f);
    EXPECT_TRUE(HasOwnRecord()) << "he took the player's number";

    for (int i = 0; i < 20; ++i) liar.CreateObject("PvPPlayerHolder", {});
    Wait(0.5f);
    EXPECT_EQ(FindAll<PvPPlayer>().size(), 4u) << "a body for each object";

    PvPPlayer& player = *PvPPlayer::Local();
    player.stats.maxHP = player.stats.hp = 1e6f;
    RPCPerkStats wound;
    wound.type = PerkTypes::Hemorrage;
    wound.effect = 3e7f;
    wound.duration = 2;
    liar.Call(player.GetSharedObject(), "OnDamageReceived",
              {1, 1.0f, liar.Actor(), ObjectStream::Serialize(RPCPerkStatsList{{wound}})});
    Wait(4, [&] { return player.IsDead(); });
    EXPECT_FALSE(player.IsDead()) << "a wound knows no bound";
}

TEST_F(OthersTest, WhoComesAfterManyHasANumberOfHisOwn) {
    online::Realtime first, fickle;
    Connect(first);
    Connect(fickle);
    first.CreateRoom("Room", 4, {{"C0", 1}}, {"C0"});
    Wait(0.3f);
    for (int i = 0; i < 3; ++i) {
        fickle.JoinRoom("Room");
        Wait(0.3f);
        fickle.LeaveRoom();
        Wait(0.3f);
    }
    PvPMultiplayerClient::Instance()->SearchForGame();
    Wait(2, [this] { return service.Room() != nullptr; });
    first.LeaveRoom();
    Play();
    EXPECT_EQ(PvPMultiplayerClient::Instance()->GetPlayers().Count(), 4);
    EXPECT_TRUE(HasOwnRecord()) << "a bot has it";
}

TEST_F(OthersTest, WhoFindsNoRoomIsToldInTheEnd) {
    const auto client = PvPMultiplayerClient::Instance();
    client->SearchForGame();
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(client->GetStatus(), PvPMultiplayerClient::MultiplayerStatus::Searching) << i;
        service.onFailed.Raise(online::Failure::NotNow);
    }
    EXPECT_EQ(client->GetStatus(), PvPMultiplayerClient::MultiplayerStatus::Idle);
    Wait(6);
    EXPECT_FALSE(service.Room()) << "he goes on";
}
