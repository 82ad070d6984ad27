/*
 * Checks what is heard during a hunt: the calm and uneasy beds, the mixer under scope and shot,
 * the sounds of a place, and the voices and steps of animals. Most tests copy the "level/Sounds"
 * template or release an animal, then drive it through global events and phases and read the
 * sources and mixer gains after some frames. Sounds tied to a map need a scene with that map's
 * name loaded beside the level and made the active one. The clock is simulated by Frames, so
 * lengths of time are counted in frames.
 */
#include "../enemies/HuntTest.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "game/Reach.h"
#include "game/audiovisual/WalkSoundPlayer.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyEventReceiver.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/SoundEnemyManager.h"
#include "game/enemies/SoundMultiPlayer.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

using namespace tests;

namespace {

class LevelSoundsTest : public HuntTest {
protected:
    // The map is loaded beside the running level and gets two frames before it is made active. The
    // manager's list of animals is then refreshed, so that the new one is taken into account when
    // it asks to be heard.
    Ref<NavPointEnemyController> ReleaseInHarbour() {  // whose sounds are at hand
        WriteFile("scenes/Map1Harbor", "name: Map1Harbor\n");
        global<Scenes>().Load("Map1Harbor", Scenes::Others::Keep);
        Frames(2);
        global<Scenes>().Activate("Map1Harbor");
        const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 20});
        SoundEnemyManager::Instance()->UpdateCacheEnemy();
        return animal;
    }
};

TEST_F(LevelSoundsTest, TheUneasyBedFollowsTheFirstShotAndGoesOnAfterAKillCam) {
    const Ref<Object> sounds = Copy(global<Scenes>().FindTemplate("level/Sounds"));
    const auto calm = sounds->FindChild("Calm")->Get<SoundSource>();
    const auto uneasy = sounds->FindChild("Uneasy")->Get<SoundSource>();
    // Different on purpose: the uneasy bed must end at 0.5, the volume of the calm one, and not at
    // its own 0.3.
    calm->volume = 0.5f;
    uneasy->volume = 0.3f;  // it becomes as loud as the calm one was
    Phase::Enter(LevelPhase::LookOut);
    Frames(2);
    EXPECT_FALSE(calm->IsPlaying());
    Phase::Enter(LevelPhase::Hunt);
    // Combat being allowed must not bring the uneasy bed by itself; in the 30 frames that follow
    // the calm one stays at full volume until a shot is raised.
    global<GameStatusHolder>().ingameCombatEnabled = true;  // where animals attack from the beginning
    Frames(30);
    EXPECT_EQ(calm->volume, 0.5f);
    EXPECT_FALSE(uneasy->IsPlaying());

    global<Weapon::Events>().ShootAlertEvent.Raise();
    // The change has been asked for, but time stands still. Were it driven by frames instead of
    // game time, the calm bed would be fading in these 30 frames.
    TimeManager::FreezeTime();
    Frames(30);
    EXPECT_EQ(calm->volume, 0.5f) << "a pause holds the change";
    TimeManager::UnFreezeTime();
    Frames(30);
    EXPECT_FALSE(calm->IsPlaying());
    EXPECT_EQ(uneasy->volume, 0.5f);

    const float before = uneasy->Time();
    // An end without a start must change nothing. A bed started again here would fall back to its
    // beginning, which the comparison of its time would show.
    global<KillCamManager::Events>().EndKillCamEvent.Raise();  // also raised by each animal that falls
    Frames(5);
    EXPECT_GT(uneasy->Time(), before) << "it goes on";
    // A real kill cam silences the bed, and its end brings back the uneasy one at 0.5, not the
    // calm one.
    global<KillCamManager::Events>().StartKillCamEvent.Raise();
    Frames(5);
    EXPECT_FALSE(uneasy->IsPlaying());
    global<KillCamManager::Events>().EndKillCamEvent.Raise();
    Frames(1);
    EXPECT_TRUE(uneasy->IsPlaying());
    EXPECT_EQ(uneasy->volume, 0.5f);
}

TEST_F(LevelSoundsTest, TheScopeDucksUnderThePlayersOwnVolumes) {
    const Ref<Object> sounds = Copy(global<Scenes>().FindTemplate("level/Sounds"));
    Mixer& mixer = global<Mixer>();
    mixer.Set("VolumeMusic", -6);
    // The gain with the scope closed, at -6 dB about half of full. The scope must bring it below
    // 0.6 of this.
    const float open = mixer.EffectOf("Music").gain;
    global<Weapon::Events>().onScopeEnabledStart.Raise();
    Frames(10);
    EXPECT_LT(mixer.EffectOf("Music").gain, open * 0.6f);
    // Changed while the scope is open. On closing, the gain must go to the new setting and not to
    // one remembered from before: 6 dB less is about half, hence open / 2. The setting itself must
    // read -12 still, so the ducking may not be written into it.
    mixer.Set("VolumeMusic", -12);
    global<Weapon::Events>().onScopeDisabled.Raise();
    Frames(10);
    EXPECT_NEAR(mixer.EffectOf("Music").gain, open / 2, 0.01f);
    EXPECT_EQ(mixer.Get("VolumeMusic"), -12);
}

TEST_F(LevelSoundsTest, OnceTheHuntIsOverTheScopeChangesNothing) {
    Copy(global<Scenes>().FindTemplate("level/Sounds"));
    const auto gains = [] {
        return std::pair(global<Mixer>().EffectOf("Music").gain, global<Mixer>().EffectOf("Background").gain);
    };
    Reach(LevelPhase::Result);
    // Lets the change to the result settle first, since the gains are then compared for exact
    // equality.
    Frames(30);
    const auto before = gains();
    global<Weapon::Events>().onScopeEnabledStart.Raise();
    Frames(10);
    EXPECT_EQ(gains(), before);
    global<Weapon::Events>().onScopeDisabled.Raise();
    Frames(10);
    EXPECT_EQ(gains(), before);
}

TEST_F(LevelSoundsTest, APlaceSoundsOtherwiseInTime) {
    // With the least and the greatest pause both 20 s there is no chance left in the time between
    // two sounds.
    WriteFile("templates/Own", "from: level/Sounds\nSoundInGameManager: {minTimeRandom: 20, maxTimeRandom: 20}\n");
    WriteFile("scenes/Map1Harbor", "name: Map1Harbor\n");
    global<Scenes>().Load("Map1Harbor", Scenes::Others::Keep);
    Frames(2);
    global<Scenes>().Activate("Map1Harbor");
    const auto place = Copy(global<Scenes>().FindTemplate("Own"))->FindChild("Place")->Get<SoundSource>();
    // Waits out a sound that is still playing, then waits for the next, so the time returned is
    // that of a start.
    const auto begin = [&] {  // of the next one
        while (place->IsPlaying()) Frames(1);
        while (!place->IsPlaying()) Frames(1);
        return global<Clock>().time;
    };
    // The time is read before begin() runs, as the two are initialised from left to right. The
    // pause counts from start to start: the second sound comes 20 s after the first began, however
    // long that one was.
    const double loaded = global<Clock>().time, first = begin();
    EXPECT_NEAR(first - loaded, 20, 0.5);
    EXPECT_NEAR(begin() - first, 20, 0.5) << "the old one has faded out by then";
}

TEST_F(LevelSoundsTest, ASoundOfThePlaceThatHasEndedDoesNotBeginAgain) {
    WriteFile("scenes/Map1Harbor", "name: Map1Harbor\n");
    global<Scenes>().Load("Map1Harbor", Scenes::Others::Keep);
    Frames(2);
    global<Scenes>().Activate("Map1Harbor");
    const auto place = Copy(global<Scenes>().FindTemplate("level/Sounds"))->FindChild("Place")->Get<SoundSource>();
    while (!place->IsPlaying()) Frames(1);
    Frames(30);
    // Lets 60 s go by without frames, so the sound runs out unseen. The next ten frames must take
    // it for ended and not start it once more.
    global<Clock>().Rest(60);  // the window was minimised
    for (int i = 0; i < 10; ++i) {
        Frames(1);
        EXPECT_FALSE(place->IsPlaying());
    }
}

TEST_F(LevelSoundsTest, AShortSoundOfThePlaceIsHeardToo) {
    // The list of sounds is chosen by the name of the active scene, so a scene called Short gets
    // this single clip.
    WriteFile("templates/Own",
              "from: level/Sounds\n"
              "SoundInGameManager: {minTimeRandom: 2, maxTimeRandom: 2, maps: {Short: [CallSmall1]}}\n");
    WriteFile("scenes/Short", "name: Short\n");
    global<Scenes>().Load("Short", Scenes::Others::Keep);
    Frames(2);
    global<Scenes>().Activate("Short");
    const auto place = Copy(global<Scenes>().FindTemplate("Own"))->FindChild("Place")->Get<SoundSource>();
    float loudest = 0;
    for (int i = 0; i < 30; ++i) {
        Frames(1);
        // Keeps the greatest volume met while it plays. A fade meant for long sounds could leave a
        // short clip close to silence from end to end; it has to get above 0.1.
        if (place->IsPlaying()) loudest = std::max(loudest, place->volume);
    }
    EXPECT_GT(loudest, 0.1f);
}

TEST_F(LevelSoundsTest, OnlyTheNearestAnimalsCallAndAGoneOneTakesNobodysPlace) {
    WriteFile("scenes/Map1Harbor", "name: Map1Harbor\n");
    global<Scenes>().Load("Map1Harbor", Scenes::Others::Keep);
    Frames(2);
    global<Scenes>().Activate("Map1Harbor");
    const auto budget = SoundEnemyManager::Instance();
    const int most = budget->MaxGeneral();
    ASSERT_GT(most, 0);
    std::vector<Ref<NavPointEnemyController>> herd;
    // One animal more than may call, each 10 further off than the one before. With room for three
    // they would stand at 20, 30, 40 and 50, and the one at 50 would be refused.
    for (int i = 0; i <= most; ++i) herd.push_back(Release(3, {0, 0, 20 + 10.0f * float(i)}));
    budget->UpdateCacheEnemy();
    EXPECT_TRUE(budget->playGeneral(herd[0]->Owner()));
    EXPECT_FALSE(budget->playGeneral(herd.back()->Owner()));
    herd[0]->Owner().Destroy();
    // The list is not refreshed after the nearest is destroyed, so the manager itself has to leave
    // out animals that are gone when it counts.
    EXPECT_TRUE(budget->playGeneral(herd.back()->Owner()));
}

TEST_F(LevelSoundsTest, EachMapAnswersAShotInItsOwnWayAndStepsBack) {
    const Ref<Object> sounds = Copy(global<Scenes>().FindTemplate("level/Sounds"));
    const auto echo = sounds->FindChild("Echo")->Get<SoundSource>();
    Reach(LevelPhase::Hunt);
    // Raised in a scene without an echo of its own, the shot must be passed over quietly and not
    // fail.
    global<WeaponEffects::Events>().onShot.Raise(1);
    EXPECT_FALSE(echo->IsPlaying()) << "a scene that is no map";

    WriteFile("scenes/Map1Harbor", "name: Map1Harbor\n");
    global<Scenes>().Load("Map1Harbor", Scenes::Others::Keep);
    Frames(2);
    global<Scenes>().Activate("Map1Harbor");
    Frames(20);
    // Taken after 20 frames of rest. The shot pushes the background down within one frame, and 20
    // frames later it must be back at exactly this gain.
    const float before = global<Mixer>().EffectOf("Background").gain;
    global<WeaponEffects::Events>().onShot.Raise(1);
    Frames(1);
    EXPECT_TRUE(echo->IsPlaying());
    EXPECT_LT(global<Mixer>().EffectOf("Background").gain, before);
    Frames(20);
    EXPECT_EQ(global<Mixer>().EffectOf("Background").gain, before);
}

TEST_F(LevelSoundsTest, UnderWaterAllThatIsHeardSoundsDull) {
    // Set before the templates are copied, so that they come up in a level under water.
    Mission().levelID = GameMissionData::underwaterLevelID;
    WriteFile("templates/Steps", "name: Steps\nWalkSoundPlayer: {clip1: Walk1, clip2: Walk2}\nSoundSource: {}\n");
    for (const char* part : {"level/Sounds", "maps/MapUnderwater"}) Copy(global<Scenes>().FindTemplate(part));
    Copy(global<Scenes>().FindTemplate("Steps"))->Get<WalkSoundPlayer>()->Play();
    Frames(3);
    int heard = 0;
    for (const Ref<SoundSource>& source : FindAll<SoundSource>()) {
        if (!source->IsPlaying()) continue;
        // Goes by the group of each source that plays, so one put into a group without the dulling
        // effect is found and named by its path.
        EXPECT_LT(global<Mixer>().EffectOf(source->group).treble, 0.5f) << source->Owner().Path();
        ++heard;
    }
    // Keeps the loop from passing because too little was playing.
    EXPECT_GE(heard, 6);
}

TEST_F(LevelSoundsTest, AKindWithItsOwnVoiceDoesNotSoundLikeAllOfItsSize) {
    using enum SoundEnemyManager::typeSource;
    using enum SoundEnemyManager::soundGroup;
    // Takes the first general sound for a large animal. An unknown voice must fall back to the
    // list of the size, as an empty one does; at(0) would throw on an empty list.
    const auto first = [](const std::string& voice) {
        return SoundEnemyManager::GetSounds(General, large, voice).at(0);
    };
    EXPECT_NE(first("Tusker"), first(""));
    EXPECT_EQ(first("a kind without a voice"), first(""));
}

TEST_F(LevelSoundsTest, WhereNoSoundsAreListedTheSourcesOwnOneIsHeard) {
    WriteFile("templates/Beast", "name: Beast\n"
                                 "children: [{name: Voice, from: enemies/Sounds, EnemySounds: {Sound: zombies}, "
                                 "change: {HitSound: {SoundSource: {sound: CallSmall1}}}}]\n");
    const Ref<Object> voice = Copy(global<Scenes>().FindTemplate("Beast"))->FindChild("Voice");
    // Neither part has a listed sound under this name. HitSound has a clip in its own source and
    // plays that; DeathSound has none and must stay silent when asked to play.
    for (const auto& [name, isHeard] : {std::pair{"HitSound", true}, {"DeathSound", false}}) {
        const auto player = voice->FindChild(name)->Get<SoundMultiPlayer>();
        player->Play();
        EXPECT_EQ(player->IsPlaying(), isHeard) << name;
    }
}

TEST_F(LevelSoundsTest, AnAnimalMayCryAsItComes) {
    WriteFile("templates/Beast", "name: Beast\n"
                                 "children: [{name: Voice, from: enemies/Sounds, "
                                 "change: {HitSound: {SoundMultiPlayer: {playOnAwake: yes}}}}]\n");
    const Ref<Object> voice = Copy(global<Scenes>().FindTemplate("Beast"))->FindChild("Voice");
    // Read right after the copy, with no frame between: the cry starts as the object comes to
    // life, and in this part alone.
    EXPECT_TRUE(voice->FindChild("HitSound")->Get<SoundSource>()->IsPlaying());
    EXPECT_FALSE(voice->FindChild("DeathSound")->Get<SoundSource>()->IsPlaying());
}

TEST_F(LevelSoundsTest, AHitIsHeardAtOnceHoweverFar) {
    const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 400});
    animal->voice->PlayHitSound();
    // Two frames are enough for the cry to be under way, so the distance of 400 adds no wait.
    Frames(2);
    EXPECT_GT(animal->Owner().FindChild("Sounds/HitSound")->Get<SoundSource>()->Time(), 0);
}

TEST_F(LevelSoundsTest, AnAnimalCriesAsLoudAndAsHighAsItsTemplateHasIt) {
    const Ref<Object> kind = global<Scenes>().FindTemplate("Enemy3");
    // Changed in the template before the release, so that the animal is copied with these values.
    kind->FindChild("Sounds/HitSound")->Get<SoundSource>()->volume = 0.4f;
    kind->FindChild("Sounds/HitSound")->Get<SoundSource>()->pitch = 2;
    const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 20});
    const auto cry = animal->Owner().FindChild("Sounds/HitSound")->Get<SoundSource>();
    // Three cries in a row would show a volume or pitch that is multiplied at each one and drifts.
    // The volume must stay exactly 0.4; the pitch may vary, but around 2.
    for (int i = 0; i < 3; ++i) animal->voice->PlayHitSound();
    EXPECT_EQ(cry->volume, 0.4f);
    EXPECT_NEAR(cry->pitch, 2, 0.4f);
}

TEST_F(LevelSoundsTest, WhatACloseFightCutsOffIsHeardAgainAfterItUnlessTheAnimalHasFallen) {
    for (const bool hasFallen : {false, true}) {
        const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 20});
        const auto voice = animal->Owner().FindChild("Sounds/HitSound")->Get<SoundSource>();
        voice->Owner().Get<SoundMultiPlayer>()->Play();
        EXPECT_TRUE(voice->IsPlaying());
        Phase::Enter(LevelPhase::CloseFight);
        EXPECT_FALSE(voice->IsPlaying());
        if (hasFallen) animal->ApplyDamage(1e6f, HitBoxType::BodyShot, 0);
        // Silences whatever may still be sounding, so that a voice heard after the next line was
        // started by the return to the hunt. For the fallen animal nothing may start.
        voice->Stop();
        Phase::Enter(LevelPhase::Hunt);
        EXPECT_EQ(voice->IsPlaying(), !hasFallen);
    }
}

TEST_F(LevelSoundsTest, AFallenAnimalCriesOnce) {
    const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 20});
    const auto cry = animal->Owner().FindChild("Sounds/DeathSound")->Get<SoundSource>();
    EXPECT_FALSE(cry->IsPlaying());
    animal->ApplyDamage(1e6f, HitBoxType::BodyShot, 0);
    // No frame passes after the blow, so the cry belongs to the fall itself and waits for no
    // animation.
    EXPECT_TRUE(cry->IsPlaying());
}

TEST_F(LevelSoundsTest, OnlyTheStepsOfAnAnimalsGaitAreHeard) {
    const Ref<NavPointEnemyController> animal = ReleaseInHarbour();
    animal->enemyAnimator->walkSpeed = 15;  // as its template may tell; it still walks through turns at the usual 22
    const auto feet = animal->Owner().GetBelow<EnemyEventReceiver>();
    const auto steps = animal->Owner().FindChild("Sounds/StepSound")->Get<SoundSource>();
    // The border between walk and run is 22 even though walkSpeed is 15 here: at 22 the walk's
    // steps count, at 23 the run's.
    for (const auto& [speed, isWalk] : {std::pair{15.f, true}, {22.f, true}, {23.f, false}}) {
        animal->enemyAnimator->SetSpeed(speed);
        // Stopped before each call, so that IsPlaying speaks of that call alone. Blended clips can
        // report steps of both gaits; letting both through would double the footfalls.
        steps->Stop();
        feet->Step();
        EXPECT_EQ(steps->IsPlaying(), isWalk) << speed;
        steps->Stop();
        feet->StepRun();
        EXPECT_EQ(steps->IsPlaying(), !isWalk) << speed;
    }
}

TEST_F(LevelSoundsTest, AnAnimalsStepsAreHeardAtEachPace) {
    const auto animal = ReleaseInHarbour()->As<GroundNavPointEnemyController>();
    const auto steps = animal->Owner().FindChild("Sounds/StepSound")->Get<SoundSource>();
    animal->enemyAnimator->SetTrigger("Move");
    // Starts at 1, so that even the slowest pace must be heard; from then on a faster pace may not
    // be heard less often than the one before.
    int before = 1;
    for (const float speed : {8.f, 22.f, 30.f, 60.f, 100.f}) {  // between them its clips are blended
        animal->pace.Set(speed);
        int heard = 0;
        for (int step = 0; step < 300; ++step) {
            // Stopping the source before each frame makes a playing one mean a step begun in that
            // frame. 300 frames of 0.02 s are 6 s at each pace.
            steps->Stop();
            Frames(1, 0.02);
            heard += steps->IsPlaying();
        }
        EXPECT_GE(heard, before) << speed;
        before = heard;
    }
    // A ceiling for the fastest pace: if walk and run both sounded for the same foot, the count
    // would climb past it.
    EXPECT_LT(before, 40) << "each foot once";
}

TEST_F(LevelSoundsTest, AnAnimalNearbyCallsNowAndThen) {
    const Ref<NavPointEnemyController> animal = ReleaseInHarbour();
    animal->ReInitialize();
    const auto calls = animal->Owner().FindChild("Sounds/RoarSound")->Get<SoundSource>();
    bool hasCalled = false;
    // Waits up to 21 s in steps of 0.1 s and stops at the first call, since the moment of the call
    // is not fixed.
    for (int i = 0; i < 210 && !hasCalled; ++i) {
        Frames(1, 0.1);
        hasCalled = calls->IsPlaying();
    }
    EXPECT_TRUE(hasCalled);
}

}
