/*
 * Tests sound by what comes out of the engine: it writes its own wave files and mixer, steps
 * frames of fixed length and measures the samples those frames rendered. The usual path runs from
 * a `SoundSource` through `Frames` and `TakeHeardSamples` into `Heard`, which reduces the samples
 * to an onset and two loudnesses. Samples pile up until they are taken, so they are thrown away
 * before each stretch that is measured. Files must exist before `Restart` or the first `Resource`
 * that needs them. Two tests leave this path, one to play on a card opened beside the frames, one
 * to use `SoundCard` directly.
 */
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Voices.h"

#include "WholeEngine.h"
#include "engine/core/Background.h"
#include "engine/core/Object.h"

#include <cmath>

namespace tests {

namespace {

// Where and how loud a stretch of sound is.
struct Heard {
    // Samples come in pairs, left then right, so `first` counts pairs: index 9600 is pair 4800, or
    // 0.1 s at 48000 a second. Left and right end as root mean squares. At least one pair is
    // needed, since the sums are divided by the number of pairs.
    explicit Heard(const std::vector<float>& samples) {
        for (std::size_t i = 0; i < samples.size(); i += 2) {
            if (first < 0 && std::abs(samples[i]) + std::abs(samples[i + 1]) > 0.001f) first = int(i / 2);
            left += samples[i] * samples[i];
            right += samples[i + 1] * samples[i + 1];
        }
        left = std::sqrt(left / float(samples.size() / 2));
        right = std::sqrt(right / float(samples.size() / 2));
    }
    float Both() const { return left + right; }
    int first = -1;  // sample that can be heard
    float left = 0, right = 0;
};

class AudioTest : public WholeEngine {
protected:
    AudioTest() {
        setenv("ALSOFT_DRIVERS", "null", 1);  // read once
        WriteFile("mixer", "[{name: Sounds, value: Volume, groups: [{name: Guns}, {name: Deep, treble: 0.02}]}]");
        WriteTone("Tone", 480, 1);
        WriteTone("High", 12000, 1);
        Restart();
        TakeHeardSamples();
        source = NewObject("Source")->Add<SoundSource>();
        source->sound = Resource<Sound>("Tone");
    }

    // A cosine starts at its peak, so the very first sample passes the threshold in `Heard` and
    // the onset can be measured exactly; a sine would start at zero. At 480 Hz a wave takes 100
    // samples, at 12000 Hz just four.
    void WriteTone(const std::string& name, double frequency, double seconds) const {
        std::string samples;
        for (int i = 0; i < int(seconds * 48000); ++i) {
            const auto value = short(std::lround(16000 * std::cos(2 * std::numbers::pi * frequency * i / 48000)));
            samples.append(reinterpret_cast<const char*>(&value), 2);
        }
        // Takes the lowest bytes of the value as they lie in memory. On a little-endian machine
        // that is the order a wave file wants: `number(16, 4)` gives 10 00 00 00.
        const auto number = [](unsigned value, unsigned size) {
            return std::string(reinterpret_cast<const char*>(&value), size);
        };
        // Plain PCM, one channel, 48000 samples a second, hence 96000 bytes a second, two bytes a
        // sample, 16 bits: 16 bytes in all, the length that `body` states before it.
        const std::string format =
            number(1, 2) + number(1, 2) + number(48000, 4) + number(96000, 4) + number(2, 2) + number(16, 2);
        const std::string body = "WAVEfmt " + number(16, 4) + format + "data" + number(unsigned(samples.size()), 4);
        std::filesystem::create_directories(folder / "sounds");
        // The length after RIFF counts all that follows it: 36 bytes of `body` plus the samples,
        // so 96036 for one second. The stream is a temporary, so the file is closed when the
        // statement ends.
        std::ofstream(folder / "sounds" / (name + ".wav"), std::ios::binary)
            << "RIFF" + number(unsigned(body.size() + samples.size()), 4) + body + samples;
    }
    // Five frames of 0.02 s are 0.1 s, or 4800 pairs. `first` is counted from the start of this
    // stretch, not from when the sound was started.
    Heard Listen(int frames = 5) {
        TakeHeardSamples();
        Frames(frames, 0.02);
        return Heard(TakeHeardSamples());
    }

    Ref<SoundSource> source;
};

TEST_F(AudioTest, SoundsAtItsTimeAndEndsAtIt) {
    EXPECT_EQ(Listen().first, -1);
    source->Play(0.1f);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(Listen(10).first, 4800, 5);
    // 54 frames have passed since `Play`. The time reached is that of 53 of them, 1.06 s, less the
    // delay of 0.1 s: 0.96.
    Frames(44, 0.02);
    EXPECT_NEAR(source->Time(), 0.96f, 0.03f);
    EXPECT_TRUE(source->IsPlaying());
    Frames(5, 0.02);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Listen().first, -1);

    source->PlayOnce(Resource<Sound>("Tone"), 1, 0, 2);  // at twice its pitch it takes half the time
    Frames(20, 0.02);
    EXPECT_TRUE(source->IsPlaying());
    Frames(10, 0.02);
    EXPECT_FALSE(source->IsPlaying());

    source->isLooping = true;
    source->pitch = 2;
    source->Play(0, 0.5f);
    // Each frame moves the sound by 0.04 s at twice the pitch. Sixty of them give 2.4, and from
    // the start at 0.5 that is 2.9, which wraps to 0.9 in a tone of one second.
    Frames(61, 0.02);
    EXPECT_NEAR(source->Time(), 0.9f, 0.03f);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    Frames(5, 0.02);
    EXPECT_LT(Listen().Both(), 0.001f);
    source->Resume();
    // The pause must not count: 0.9 and five frames of 0.04 make 1.1, which wraps to 0.1.
    Frames(5, 0.02);
    EXPECT_NEAR(source->Time(), 0.1f, 0.03f);
    EXPECT_GT(Listen().Both(), 0.1f);
    source->Owner().SetActive(false);
    Frames(5, 0.02);
    EXPECT_EQ(Listen().first, -1);
}

TEST_F(AudioTest, TwoRunsSoundTheSame) {
    const auto play = [this] {
        Restart();
        TakeHeardSamples();
        source = NewObject("Source")->Add<SoundSource>();
        source->inSpace = 1;
        source->Owner().at = {3, 0, 1};
        source->group = "Deep";
        source->PlayOnce(Resource<Sound>("Tone"), 0.5f);
        source->PlayOnce(Resource<Sound>("High"));
        Frames(20, 0.013);
        return TakeHeardSamples();
    };
    const auto first = play();
    // Two silent runs would be equal as well, so the first must be heard before the comparison
    // means anything.
    EXPECT_GT(Heard(first).Both(), 0.01f);
    EXPECT_EQ(first, play());
}

TEST_F(AudioTest, WhatIsDestroyedWhileItSoundsFallsSilentAndLeavesTheOthersAlone) {
    const Ref<Listener> ear = NewObject("Ear")->Add<Listener>();
    const Ref<SoundSource> other = Copy(source);
    for (const Ref<SoundSource>& one : {source, other}) {
        one->inSpace = 1;
        one->isLooping = true;
        one->Play();
    }
    // Both sources play the same tone from the same place, so losing one should leave about half.
    // The wide bounds allow for the moment in which the destroyed one falls silent.
    const float both = Listen().Both();
    source->Owner().Destroy();
    ear->Owner().Destroy();
    const float one = Listen(20).Both();
    EXPECT_GT(one, 0.2f * both);
    EXPECT_LT(one, 0.8f * both);
    // The message is only built on failure, so `front()` isn't called on an empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(AudioTest, SoundsFromItsPlace) {
    const Ref<Object> ear = NewObject("Ear");
    ear->Add<Listener>();
    ear->at = {10, 0, 0};
    source->inSpace = 1;
    source->isLooping = true;
    source->Play();
    const auto at = [&](Vec3 place) {
        source->Owner().at = place;
        // Lets the move take effect before the measured stretch begins.
        Frames(5, 0.02);
        return Listen();
    };
    // The ear is at x = 10, so these are two to the right, two to the left and four to the right.
    // Twice the distance must halve the loudness.
    const Heard right = at({12, 0, 0}), left = at({8, 0, 0}), far = at({14, 0, 0});
    EXPECT_GT(right.right, right.left * 2);
    EXPECT_GT(left.left, left.right * 2);
    EXPECT_NEAR(far.Both(), right.Both() / 2, 0.02f * right.Both());
    ear->turn = Quat::FromEuler({0, 180, 0});
    EXPECT_GT(at({12, 0, 0}).left, right.left * 2);

    source->farDistance = 4;
    // The curve runs over shares of `farDistance`. At distance 2 of 4 the share is 0.5 and the
    // volume still 1, twice what it was without the curve; distance 5 lies beyond its end and is
    // silent.
    source->volumeByDistance.keys = {{0, 1}, {0.5f, 1}, {1, 0}};
    EXPECT_NEAR(at({12, 0, 0}).Both(), right.Both() * 2, 0.04f * right.Both());
    EXPECT_EQ(at({15, 0, 0}).first, -1);
    source->inSpace = 0;
    const Heard everywhere = at({15, 0, 0});
    EXPECT_FLOAT_EQ(everywhere.left, everywhere.right);
    EXPECT_GT(everywhere.left, 0.1f);
}

TEST_F(AudioTest, GroupsChangeWhatIsHeard) {
    source->isLooping = true;
    source->Play();
    Frames(5, 0.02);
    const float plain = Listen().Both();
    source->group = "Guns";
    Mixer& mixer = global<Mixer>();
    EXPECT_EQ(mixer.Get("Volume"), 0);
    EXPECT_EQ(mixer.Get("Other"), std::nullopt);
    // The value is in decibels: -20 is a factor of 10^(-20/20), a tenth. It belongs to `Sounds`
    // but must reach `Guns` within it.
    mixer.Set("Volume", -20);
    Frames(5, 0.02);
    EXPECT_NEAR(Listen().Both(), plain / 10, 0.01f * plain);
    mixer.Reset("Volume");
    Frames(5, 0.02);
    EXPECT_NEAR(Listen().Both(), plain, 0.01f * plain);

    // The low treble must spare the 480 Hz tone and nearly remove the one of 12000 Hz.
    source->group = "Deep";
    Frames(5, 0.02);
    EXPECT_GT(Listen().Both(), plain * 0.9f);
    source->sound = Resource<Sound>("High");
    source->Play();
    Frames(5, 0.02);
    EXPECT_LT(Listen().Both(), plain * 0.1f);
    source->group = "Nobody";
    Frames(1);
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_NE(Faults()[0].find("'Nobody'"), std::string::npos);
}

TEST_F(AudioTest, TheLoudestOfManyAreHeard) {
    std::vector<Ref<SoundSource>> others;
    // All in step, 300 sources at 0.001 would add up to 0.3 of one full tone.
    for (int i = 0; i < 300; ++i) {
        others.push_back(NewObject("Other")->Add<SoundSource>());
        others.back()->sound = Resource<Sound>("Tone");
        others.back()->volume = 0.001f;
        others.back()->isLooping = true;
        others.back()->Play();
    }
    Frames(5, 0.02);
    EXPECT_LT(Listen().Both(), 0.1f);
    source->Play();
    Frames(5, 0.02);
    EXPECT_GT(Listen().Both(), 0.3f);
    source->Stop();
    // A source counts as playing whether or not it is among those heard.
    EXPECT_TRUE(others[299]->IsPlaying());
}

// Cards open and files are decoded beside the frames; "null" is a card that nobody hears.
TEST_F(AudioTest, ACardOfThePlayersOwn) {
    setup.isSimulated = false;
    Restart();
    Voices& voices = global<Voices>();
    // The fixture's source was made before this `Restart`, so a new one is needed.
    source = NewObject("Source")->Add<SoundSource>();
    source->sound = Resource<Sound>("Tone");
    source->isLooping = true;
    source->Play();
    for (int i = 0; i < 3; ++i) {
        Frames(1);
        global<OutsideWorks>().Deliver(true);  // first the card, then the sound
    }
    ASSERT_EQ(voices.playing.size(), 1u);
    EXPECT_NE(voices.playing[0].onCard, 0u);
    voices.Silence(true);
    voices.Silence(false);
    source->Stop();
    Frames(2);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(AudioTest, ACardThatGoesLeavesTheNextOneAlone) {
    const std::vector<short> samples(48000, 16000);
    std::shared_ptr<SoundCard> before = SoundCard::OpenEar();
    std::shared_ptr<SoundBuffer> sound = before->Keep(samples, 1, 48000);
    before->Stop(before->Start(*sound, 0, {}));
    const std::shared_ptr<SoundCard> after = SoundCard::OpenEar();
    const std::shared_ptr<SoundBuffer> same = after->Keep(samples, 1, 48000);
    // The older card makes and frees a buffer while the newer one is open. OpenAL numbers buffers
    // per device, so both cards may use the same number, and `same` must survive.
    sound = before->Keep(samples, 1, 48000);  // its decoding had begun before
    sound.reset();
    before.reset();
    ASSERT_NE(after->Start(*same, 0, {}), 0u);
    EXPECT_GT(Heard(after->Render(4800)).Both(), 0.3f);
}

TEST_F(AudioTest, FaultyFilesAreNamed) {
    // Starts like an Ogg file, then breaks off.
    std::ofstream(folder / "sounds/Torn.ogg") << "OggS and no more";
    source->sound = Resource<Sound>("Torn");
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_NE(Faults()[0].find("Torn.ogg"), std::string::npos) << Faults()[0];
}

}

}
