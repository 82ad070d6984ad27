/*
 * Checks what the SoundManager plays as the game moves from phase to phase, both by asking its
 * sources and by measuring the samples that come out. Reach sets the phase, events raise kill cams
 * and the scope, and the frames that follow let fades run. The manager is a single instance that
 * outlives scenes, and nearly all tests reach it through SoundManager::Instance(). Volumes in the
 * options go to the Mixer.
 */
#include "game/audiovisual/SoundManager.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"

#include "../player/PlayerTest.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/program/Areas.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/MapLoader.h"
#include "game/level/GameStatusHolder.h"
#include "game/moments/KillCamManager.h"
#include "game/weapons/Weapon.h"

#include <cmath>
#include <optional>

namespace tests {

class SoundManagerTest : public PlayerTest {
protected:
    SoundManagerTest() {
        StartAreas(*running);
        global<Mixer>().Read();
        SoundManager::Instance();
    }
    // A source at volume 0.5 named MenuMusic gives "MenuMusic5 ". Sources that don't play are left
    // out, so an empty string means silence.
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
    Reach(LevelPhase::Menu);
    Frames(1);
    EXPECT_EQ(Heard(), "MenuMusic10 ");
    Reach(LevelPhase::LookOut);
    Frames(10);
    // Half the volume is left after 10 frames and nothing after 30, so the checks catch the fade
    // in its middle and past its end.
    EXPECT_EQ(Heard(), "MenuMusic5 ");
    Frames(20);
    EXPECT_EQ(Heard(), "");
    Reach(LevelPhase::Hunt);
    Frames(8);
    EXPECT_EQ(Heard(), "IdleMusic5 ") << "out of the silence, too, it rises slowly";
    Frames(12);
    EXPECT_EQ(Heard(), "IdleMusic10 ");
    Game().ingameCombatEnabled = true;
    Frames(40);
    EXPECT_EQ(Heard(), "AlertMusic10 ");
    Reach(LevelPhase::Result);
    Frames(10);
    // The two tracks cross: one falls while the other rises.
    EXPECT_EQ(Heard(), "AlertMusic5 LoseMusic5 ");
    Frames(20);
    MapLoader::Load(true);
    Frames(10);
    EXPECT_EQ(Heard(), "LoseMusic5 MenuMusic10 ") << "while the menu is still loading";
    Reach(LevelPhase::Menu);
    Frames(10);
    EXPECT_EQ(Heard(), "MenuMusic10 ");
}

TEST_F(SoundManagerTest, OneThatASceneBringsOutlivesItUnlessThereIsOneAlready) {
    const auto bring = [this] {
        const Ref<Object> brought = Copy(global<Scenes>().FindTemplate("SoundManager"));
        Frames(2);
        return brought;
    };
    // The copy finds a manager in place and is destroyed within two frames, which leaves the
    // returned reference empty.
    EXPECT_FALSE(bring());
    SoundManager::Instance()->Owner().Destroy();
    Frames(1);
    const Ref<Object> brought = bring();
    global<Scenes>().Load("Blank");
    Frames(3);
    ASSERT_TRUE(brought);
    EXPECT_EQ(SoundManager::Instance(), brought->Get<SoundManager>());
}

TEST_F(SoundManagerTest, CountingIsHeardUntilTheLastCounterStands) {
    // Each one counts as a counter for as long as it lives; optional lets the test end them one by
    // one.
    std::optional<CountingSound> gold(std::in_place), diamonds(std::in_place);
    gold.reset();
    EXPECT_EQ(Heard(), "Counting10 ");
    diamonds.reset();
    EXPECT_EQ(Heard(), "");
    Reach(LevelPhase::Hunt);
    gold.emplace();
    // During a hunt a new counter stays silent.
    EXPECT_EQ(Heard(), "");
}

TEST_F(SoundManagerTest, TheBreathInTheScopeIsHeldWhileTimeStands) {
    Reach(LevelPhase::Hunt);
    global<Weapon::Events>().onScopeEnabled.Raise();
    const Ref<SoundSource> breath = SoundManager::Instance()->Owner().FindChild("Scope")->Get<SoundSource>();
    Frames(1);
    EXPECT_TRUE(breath->IsPlaying());
    TimeManager::FreezeTime();
    Frames(1);
    EXPECT_FALSE(breath->IsPlaying());
    TimeManager::UnFreezeTime();
    Frames(1);
    EXPECT_TRUE(breath->IsPlaying());
    global<Scenes>().Load("Blank");  // another hunt, say, begun by the debug menu
    Frames(1);
    EXPECT_FALSE(breath->IsPlaying());
}

TEST_F(SoundManagerTest, AfterAKillCamTheMusicBeginsAnew) {
    Reach(LevelPhase::Hunt);
    Frames(30);
    const auto source = [] { return SoundManager::Instance()->Owner().FindChild("IdleMusic")->Get<SoundSource>(); };
    // A sound effect is started as well, so the silence below covers more than the music.
    SoundManager::Play("Flashbang");
    global<KillCamManager::Events>().StartKillCamEvent.Raise();
    Frames(20);
    EXPECT_EQ(Heard(), "");
    // Combat would call for the alert music, but nothing may start until the kill cam ends.
    Game().ingameCombatEnabled = true;  // the alarm comes after the shot
    Frames(5);
    EXPECT_EQ(Heard(), "");
    Game().ingameCombatEnabled = false;
    for (int i = 0; i < 2; ++i) {  // the second one ends nothing
        global<KillCamManager::Events>().EndKillCamEvent.Raise();
        Frames(1);
    }
    EXPECT_EQ(Heard(), "IdleMusic10 ");
    // Idle music had run for 30 frames before; a time below half a second shows that it was
    // started again and not resumed.
    EXPECT_LT(source()->Time(), 0.5f);

    global<KillCamManager::Events>().StartKillCamEvent.Raise();
    Frames(5);
    Reach(LevelPhase::Result);
    // This comes after the phase has changed and still leads to the winner's music, as no frame
    // has run in between. The kill cam was not ended by its event either.
    Game().levelCompleted = true;
    Frames(1);
    EXPECT_EQ(Heard(), "WinMusic10 ") << "nothing of the hunt's own";
}

TEST_F(SoundManagerTest, WhatIsHeardFromTheMenuThroughAHuntAndBack) {
    const auto heard = [this](int wait) {  // how loud it is, that many tenths of a second later
        TakeHeardSamples();
        Frames(wait);
        TakeHeardSamples();
        Frames(30);
        double sum = 0;
        const std::vector<float> samples = TakeHeardSamples();
        for (const float sample : samples) sum += double(sample) * double(sample);
        // This is the root of the mean square, so the length of the recording doesn't matter. With
        // no samples the divisor is 1 and the result 0.
        return std::sqrt(sum / double(std::max(samples.size(), std::size_t(1))));
    };
    constexpr double silence = 0.00002;
    Reach(LevelPhase::Menu);
    const double menu = heard(20);
    EXPECT_GT(menu, 0.02) << "clearly, at the volumes of a new player";
    Reach(LevelPhase::LookOut);
    EXPECT_LT(heard(30), silence);
    Reach(LevelPhase::Hunt);
    EXPECT_GT(heard(20), 10 * silence);
    global<KillCamManager::Events>().StartKillCamEvent.Raise();
    EXPECT_LT(heard(5), silence);
    global<KillCamManager::Events>().EndKillCamEvent.Raise();
    EXPECT_GT(heard(5), 10 * silence);
    Reach(LevelPhase::Menu);
    EXPECT_NEAR(heard(40) / menu, 1, 0.5) << "as loud as before";
}

TEST_F(SoundManagerTest, BoxesThatOpenTogetherSoundLikeOne) {
    Reach(LevelPhase::LookOut);
    // The menu's music has to fade first, or it would count towards the peak.
    Frames(30);
    const auto loudest = [this](int boxes) {
        TakeHeardSamples();
        for (int i = 0; i < boxes; ++i) SoundManager::Play("PopupMove");
        Frames(10);
        return std::ranges::max(TakeHeardSamples());
    };
    const float one = loudest(1);
    EXPECT_GT(one, 0.01f);
    // Three equal sounds added up would give about three times the peak; a tenth more is the most
    // allowed.
    EXPECT_NEAR(loudest(3), one, 0.1f * one);
}

TEST_F(SoundManagerTest, TheMixerFollowsTheOptions) {
    const auto music = [] { return *global<Mixer>().Get("VolumeMusic"); };
    const struct {
        // The figures are 20 times the natural logarithm of volume / 100: for 50 that is 20 * ln
        // 0.5 = -13.8629. Zero has no logarithm, so 0 and switched off both give the value for
        // 0.001, which is -138.1551.
        bool isOn;
        float volume, decibels;
    } cases[] = {{true, 100, 0}, {true, 50, -13.8629f}, {true, 0, -138.1551f}, {false, 50, -138.1551f}};
    for (const auto& [isOn, volume, decibels] : cases) {
        Prefs().musicEnabled = isOn;
        Prefs().musicVolume = volume;
        Frames(1);
        EXPECT_NEAR(music(), decibels, 0.001f);
    }
}

}
