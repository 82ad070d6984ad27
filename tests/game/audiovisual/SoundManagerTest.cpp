#include "game/audiovisual/SoundManager.h"

#include "../player/PlayerTest.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/program/Areas.h"
#include "game/level/GameStatusHolder.h"
#include "game/weapons/KillCamManager.h"
#include "game/weapons/Weapon.h"

namespace tests {

class SoundManagerTest : public PlayerTest {
protected:
    SoundManagerTest() {
        StartAreas(*running);
        global<Mixer>().Read();
        SoundManager::Instance();
    }
    static std::string Heard() {  // all that sounds, with its volume in tenths
        std::string heard;
        for (const Ref<SoundSource>& source : SoundManager::Instance()->Owner().GetAllBelow<SoundSource>())
            if (source->IsPlaying())
                heard += source->Owner().name + std::to_string(RoundToInt(source->volume * 10)) + " ";
        return heard;
    }
    static GameStatusHolder& Game() { return global<GameStatusHolder>(); }
};

TEST_F(SoundManagerTest, MusicFollowsTheHunt) {
    Game().gameStatus = GameStatus::Menu;
    Frames(1);
    EXPECT_EQ(Heard(), "MenuMusic10 ");
    Game().gameStatus = GameStatus::Pregame;
    Frames(10);
    EXPECT_EQ(Heard(), "MenuMusic5 CalmBed5 ");
    Game().gameStatus = GameStatus::Ingame;
    Frames(20);
    EXPECT_EQ(Heard(), "CalmBed10 IdleMusic10 ");
    Game().ingameCombatEnabled = true;
    Frames(40);
    EXPECT_EQ(Heard(), "AlertMusic10 AlarmBed10 ");
    Game().gameStatus = GameStatus::Menu;
    Frames(40);
    EXPECT_EQ(Heard(), "MenuMusic10 ");
}

TEST_F(SoundManagerTest, AKillCamSilencesTheMusicAndGivesItBackWhereItStood) {
    Game().gameStatus = GameStatus::Ingame;
    Frames(30);
    const auto source = [] { return SoundManager::Instance()->Owner().FindChild("IdleMusic")->Get<SoundSource>(); };
    const float before = source()->Time();
    global<KillCamManager::Events>().StartKillCamEvent.Raise();
    Frames(20);
    EXPECT_EQ(Heard(), "");
    for (int i = 0; i < 2; ++i) {  // the second one ends nothing
        global<KillCamManager::Events>().EndKillCamEvent.Raise();
        Frames(1);
    }
    EXPECT_NEAR(source()->Time(), before, 0.5f);
}

TEST_F(SoundManagerTest, TheScopeLowersMusicBesideThePlayersVolume) {
    const auto music = [] { return *global<Mixer>().Get("VolumeMusic"); };
    Game().gameStatus = GameStatus::Ingame;
    Prefs().musicVolume = 100;
    Frames(1);
    EXPECT_FLOAT_EQ(music(), 0);
    global<Weapon::Events>().onScopeEnabledStart.Raise();
    Frames(10);
    EXPECT_FLOAT_EQ(music(), -8);
    Prefs().musicVolume = 50;
    Frames(1);
    EXPECT_NEAR(music(), -8 - 13.8629f, 0.001f);
    global<Weapon::Events>().onScopeDisabled.Raise();
    Frames(10);
    EXPECT_NEAR(music(), -13.8629f, 0.001f);
    Prefs().musicEnabled = false;
    Frames(1);
    EXPECT_NEAR(music(), -138.1551f, 0.001f);
}

}
