/*
 * Builds the short sounds of menus, rewards, scope, thermal sight and close fight by laying small
 * waves over one another at set starts and gains. Struck and plucked tones, swept noise and clicks
 * serve the menus, while rising tones, drums and breaths serve the hunt. Seeds are numbers written
 * here, except in Notch, whose caller brings one. Pieces that must repeat place their events
 * evenly over a fixed length and end in Wrap with that length, or, like the thermal hum, use only
 * tones that come out even.
 */
#include "Sounds.h"

namespace synth {

namespace {

// The interface plays the music's own string and wood, short and in its key (D).
Wave Tap(double hz, double bright, uint32_t seed) {
    // Brightness scales the upper two partials and goes on to the string, while the lowest partial
    // keeps 0.8. A dull tap therefore still has a clear pitch.
    return Sound(1)
        .Add(Struck(hz, {{1, 0.8, 0.16}, {2.76, 0.35 * bright, 0.06}, {5.4, 0.2 * bright, 0.03}}))
        .Add(Pluck(hz, 0.3, bright, seed), 0, 0.5)
        .channels[0];
}

struct Beat {
    const char* note;
    // Seconds from the start of the sound. A beat that gives no loudness, such as {"d5", 0}, is
    // played at 1.
    double at, loud = 1;
};

// The seed moves on before each beat, so the first uses 2, the second 3, and a note struck twice
// does not get the same string noise.
Sound Taps(std::initializer_list<Beat> beats, double bright = 0.7) {
    Sound sound(1);
    uint32_t seed = 1;
    for (const Beat& beat : beats) sound.Add(Tap(Pitch(beat.note), bright, ++seed), beat.at, beat.loud);
    return sound;
}

// Each beat is a short tap for the attack and a longer string of the same note for the ring. Both
// start together and take their own seed: 31 and 32 for the first beat, 33 and 34 for the second.
Sound Notes(std::initializer_list<Beat> beats, double ring, double bright = 0.75) {
    Sound sound(1);
    uint32_t seed = 30;
    for (const Beat& beat : beats) {
        sound.Add(Tap(Pitch(beat.note), bright, ++seed), beat.at, beat.loud * 0.7);
        sound.Add(Pluck(Pitch(beat.note), ring, bright, ++seed), beat.at, beat.loud);
    }
    return sound;
}

// Air that a moving panel pushes.
Wave Sweep(double seconds, double from, double to, uint32_t seed) {
    Noise noise(seed);
    Filter air;
    return Make(seconds, [&](double t) {
        const double x = t / seconds;
        // The centre moves by equal ratios, not equal steps: from 900 to 3200 it stands near 1697
        // halfway. Both ends must be above zero, and from may be the higher one. The half turn of
        // the sine starts and ends in silence and stays above zero between, which the power of 1.5
        // needs.
        return air(noise(), from * std::pow(to / from, x), 1.4).band * std::pow(std::sin(turn / 2 * x), 1.5);
    });
}

// The partials stand at uneven ratios, so this rings like metal and not like a note. The seed
// changes only the 0.02 s of noise at the front; the pitch comes from hz alone.
Wave Latch(double hz, uint32_t seed) {
    Noise noise(seed);
    Filter tick;
    return Sound(1)
        .Add(Struck(hz, {{1, 0.7, 0.05}, {1.47, 0.6, 0.05}, {2.31, 0.5, 0.035}, {3.7, 0.3, 0.02}}))
        .Add(Make(0.02, [&](double t) { return tick(noise(), 3800, 0.8).band * Fall(t, 0.01); }))
        .channels[0];
}

}

Sound ButtonClick() { return Taps({{"d5", 0}, {"a5", 0.03, 0.6}}); }
Sound ButtonSwitch() { return Taps({{"a5", 0, 0.8}, {"d6", 0.055}}); }
Sound ChangePage() { return Taps({{"a4", 0.05, 0.9}}).Add(Sweep(0.2, 900, 3200, 1), 0, 0.5); }
Sound ChangeMap() {
    return Notes({{"d4", 0.1}, {"a4", 0.2}, {"d5", 0.3, 0.8}}, 0.9, 0.5).Add(Sweep(0.45, 400, 2200, 2), 0, 0.6);
}
Sound ChangeGameMode() { return Taps({{"d5", 0}, {"f5", 0.07}, {"a5", 0.14}}).Add(Sweep(0.25, 700, 2400, 3), 0, 0.3); }
// The sweep falls and is strongest at 0.11 s; the tap lands just after that, as the panel arrives.
// Closing sweeps upwards instead and taps at once.
Sound PopupMove() { return Taps({{"d4", 0.13, 0.7}}, 0.4).Add(Sweep(0.22, 2400, 700, 4), 0, 0.7); }
Sound PopupClose() { return Taps({{"a3", 0, 0.6}}, 0.3).Add(Sweep(0.18, 900, 2600, 47), 0, 0.6); }
Sound Refused() {  // wood on wood, and no string: nothing moved
    return Sound(1).Add(Tap(Pitch("f4"), 0.15, 48), 0, 1).Add(Tap(Pitch("e4"), 0.1, 49), 0.09, 0.9);
}
Sound Notch(uint32_t seed) {  // a slider's next notch
    // The seed picks the pitch as well as the noise: 1 gives 1560 Hz and 4 gives 1740, over a
    // knock that stays at 740.
    return Sound(1).Add(Latch(1500 + 60.0 * seed, seed + 50), 0, 0.8).Add(Struck(740, {{1, 0.6, 0.03}}), 0, 0.5);
}
Sound ClockTick() {  // a second less
    return Sound(1)
        .Add(Struck(Pitch("d5"), {{1, 1, 0.09}, {2.76, 0.6, 0.05}, {5.4, 0.4, 0.03}}))
        .Add(Latch(2100, 55), 0, 0.7)
        .Add(Struck(Pitch("d6"), {{1, 0.3, 0.5}, {2.01, 0.15, 0.3}}), 0.004, 0.5);
}
Sound SpecialOffer() { return Notes({{"a4", 0}, {"d5", 0.1}, {"e5", 0.2}, {"a5", 0.32, 1.1}}, 1.1); }
Sound AddItem() { return Taps({{"d5", 0.02}, {"g5", 0.09}}).Add(Latch(620, 5), 0, 0.9); }
Sound GunSelect() { return Taps({{"d4", 0.1, 0.5}}, 0.3).Add(Latch(880, 6), 0, 0.8).Add(Latch(1240, 7), 0.09, 1); }
Sound SwitchGun() {
    return Sound(1).Add(Sweep(0.3, 500, 1700, 8), 0, 0.6).Add(Latch(540, 9), 0.2, 1).Add(Latch(1500, 10), 0.3, 0.7);
}
Sound GunUpgrade() {  // turned home, then it holds
    Sound sound(1);
    // Six clicks rise from 900 to 1350 Hz and from 0.5 to 0.85 in gain. The last falls at 0.35 s,
    // which leaves a short gap before the chord at 0.5.
    for (int i = 0; i < 6; ++i) sound.Add(Latch(900 + 90 * i, uint32_t(20 + i)), 0.07 * i, 0.5 + 0.07 * i);
    const Sound done = Notes({{"d4", 0}, {"a4", 0.03}, {"f#5", 0.06}}, 1.0);
    return sound.Add(done.channels[0], 0.5, 0.8);
}
Sound GunStatsUpgrade() {
    Sound sound(1);
    const char* rise[] = {"d5", "e5", "f5", "g5", "a5", "c6", "d6"};
    // The count is written by hand and must match the notes in the list. The last tap falls at
    // 0.33 s.
    for (int i = 0; i < 7; ++i) sound.Add(Tap(Pitch(rise[i]), 0.8, uint32_t(40 + i)), 0.055 * i, 0.5 + 0.06 * i);
    return sound;
}
Sound AchievementClaim() { return Notes({{"d5", 0}, {"f#5", 0.09}, {"a5", 0.18}, {"d6", 0.3, 1.1}}, 1.2); }
Sound LevelUp() {
    Sound sound =
        Notes({{"d4", 0}, {"a4", 0.12}, {"d5", 0.24}, {"f#5", 0.36}, {"a5", 0.5, 1.1}, {"d6", 0.5, 0.8}}, 1.8);
    // The drum falls together with the two top notes, which both start at 0.5 s.
    return sound.Add(Drum(70, 0.9, 3), 0.5, 0.8);
}
Sound LevelRise() {
    Sound sound(1);  // no third: it goes with a won hunt's music and with a lost one's
    const char* rise[] = {"d5", "e5", "g5", "a5", "d6", "e6", "g6", "a6", "d7"};
    // The root makes the run speed up: the second note comes at 0.3 s, the third at 0.42 and the
    // ninth at 0.85. The nine here and under the root belong to the length of the list.
    for (int i = 0; i < 9; ++i)
        sound.Add(Tap(Pitch(rise[i]), 0.8, uint32_t(60 + i)), 0.9 * std::sqrt(i / 9.0), 0.4 + 0.06 * i);
    return sound;
}
Sound LevelStar() { return Notes({{"a5", 0}, {"d6", 0.04}}, 1.0, 0.9).Add(Drum(95, 0.7, 5), 0, 0.7); }

static Wave Coin(uint32_t seed) {
    Noise hand(seed);
    // Pitch and ring are drawn from the seed in this order, so swapping the draws changes all
    // coins. The pitch lies between 3% below and 20% above a6.
    const double hz = Pitch("a6") * hand.Between(0.97, 1.2), ring = hand.Between(0.1, 0.16);
    return Sound(1)
        .Add(Struck(hz, {{1, 0.6, ring}, {1.506, 0.6, ring * 0.8}, {2.41, 0.4, 0.06}, {3.37, 0.2, 0.04}}))
        .Add(Struck(hz * 0.43, {{1, 0.4, 0.04}, {1.9, 0.3, 0.03}}), 0.004)
        .channels[0];
}
Sound CountUp() {  // coins into a tin, for as long as a number counts
    constexpr double length = 1.92;
    constexpr int coins = 29;
    Noise hand(8);
    Sound sound(1);
    for (uint32_t i = 0; i < coins; ++i) {
        // Coins stand about 0.066 s apart, so a delay of up to 0.015 never changes their order.
        // The last starts by 1.87 s, inside the loop, and its ring may run past the end, which is
        // why the whole goes through Wrap.
        const double late = hand.Between(0, 0.015), loud = hand.Between(0.5, 1);
        sound.Add(Coin(i + 100), i * length / coins + late, loud);
    }
    return Wrap(sound, length);
}
Sound RowCounted() {  // the heap settles
    Sound sound = Notes({{"d5", 0.03, 0.8}, {"a5", 0.06}}, 0.8);
    for (uint32_t i = 0; i < 4; ++i) sound.Add(Coin(i + 90), 0.028 * i, 0.35);
    return sound;
}

Sound StoneMotion() {
    Noise noise(9);
    Filter rub, deep;
    Drift catches(10, 22);
    const Wave slab = Make(1.1, [&](double t) {
        // One noise sample feeds both filters, so scrape and rumble move as one slab. The half
        // sine brings the force from nothing and back to nothing over the 1.1 s; the step at 1.02
        // lands before it is quite gone.
        const double x = noise(), force = std::sin(turn / 2 * t / 1.1) * (0.6 + 0.4 * catches());
        return rub(x, 520, 1).band * force * 1.2 + deep(x, 150, 0.9).low * force;
    });
    return Sound(1).Add(slab).Add(Step(2.5, Foot::Pad, Ground::Stone, 11).channels[0], 1.02, 0.8);
}

Sound ZoomDial() {  // fine clicks under the fingers, for as long as the dial turns
    constexpr double length = 0.5;
    Noise hand(12);
    Sound sound(1);
    for (int i = 0; i < 10; ++i) {
        const double hz = hand.Between(2500, 2900), loud = hand.Between(0.6, 1);
        // Clicks come every 0.05 s. The last at 0.45 leaves the same gap before the loop begins
        // again, so the seam keeps the beat.
        sound.Add(Latch(hz, uint32_t(70 + i)), i * length / 10, loud);
    }
    return Wrap(sound, length);
}

Sound ScopeBreath() {  // behind the lens the world is a little farther off than one's own breath
    constexpr double length = 8;
    Noise noise(13);
    Filter throat, nose;
    Sound sound(1, length);
    for (double at : {0.2, 4.2})
        for (bool out : {false, true}) {
            // Breathing in takes 1.3 s, then 0.4 s of rest, then 1.7 s out, which ends 0.6 s
            // before the next breath. The second round ends at 7.6 s, so the same 0.6 s lies
            // across the seam.
            const double seconds = out ? 1.7 : 1.3;
            sound.Add(Make(seconds,
                           [&](double t) {
                               // The power of 0.7 moves the top of the swell forward, to about 37%
                               // of the breath, and leaves both ends silent.
                               const double x = t / seconds, swell = std::pow(std::sin(turn / 2 * std::pow(x, 0.7)), 2);
                               const double hz = out ? 900 - 300 * x : 1200 + 500 * x;
                               return swell * (throat(noise(), hz, 2).band + 0.4 * nose(noise(), 2600, 1.2).band);
                           }),
                      at + (out ? 1.7 : 0), out ? 0.8 : 0.5);
        }
    return Wrap(sound, length);
}

namespace {

Wave Heart(double force, uint32_t seed) {
    // The second stroke is deeper and weaker twice over, in the force of the drum and in its gain.
    return Sound(1).Add(Drum(52, force, seed), 0, 1).Add(Drum(46, force * 0.8, seed + 1), 0.19, 0.8).channels[0];
}

// A tone that climbs; what it climbs to is the shot or the blow.
Wave Climb(double seconds, double from, double to, uint32_t seed) {
    Oscillator one, two, fifth, under, shake;
    Noise noise(seed);
    Drift bow(seed + 1, 11), slide(seed + 2, 3);
    Filter air, soft, wood;
    return Make(seconds, [&](double t) {
        // Squaring x holds the tone low for long and lets it run at the end: from 110 to 880 it is
        // only near 185 halfway. Both ends must be above zero; with from above to it falls
        // instead.
        const double x = t / seconds, hz = from * std::pow(to / from, x * x) * (1 + 0.006 * slide());
        const double strings = one.Saw(hz) + two.Saw(hz * 1.007) + 0.5 * fifth.Saw(hz * 1.5) + under.Saw(hz / 2);
        const double tone = soft(strings, hz * 4, 0.7).low, wind = air(noise(), hz * 4, 2).band * 0.7;
        // Loudness grows to the end and is cut within the last 0.025 s, just long enough to avoid
        // a click. Played backwards, that cut becomes the attack.
        return (tone * 0.4 + 0.5 * wood(tone, 640, 2).band + wind) * std::pow(x, 1.3) *
               (0.75 + 0.12 * bow() + 0.13 * shake.Sine(6 + 10 * x)) * std::min(1.0, (seconds - t) * 40);
    });
}

}

Sound ThermalOn() { return Sound(1).Add(Climb(0.5, 180, 900, 14), 0, 0.9).Add(Latch(1800, 15), 0.46, 0.8); }
Sound ThermalOff() {
    Wave back = Climb(0.4, 160, 700, 16);
    // Turned round, the climb begins loud at 700 Hz, sinks to 160 and dies away right after the
    // latch.
    std::reverse(back.begin(), back.end());
    return Sound(1).Add(Latch(1300, 17), 0, 0.8).Add(back, 0.01, 0.8);
}
Sound ThermalHum() {
    constexpr double length = 4;  // whole turns of every tone, so that the loop closes
    Oscillator low, mid, high, slow;
    Sound sound(1);
    return sound.Add(Make(length, [&](double) {
        const double swell = 0.8 + 0.2 * slow.Sine(0.5);
        // In 4 s these make 588, 1765 and 3528 turns, and the swell makes 2. Nothing is wrapped
        // here, so a changed tone must stay a multiple of 0.25 Hz.
        return (low.Sine(147) + 0.7 * mid.Sine(441.25) + 0.35 * high.Sine(882)) * swell;
    }));
}
Sound ThermalRecharge() {
    return Sound(1).Add(Climb(0.9, 220, 1400, 18), 0, 0.8).Add(Tap(Pitch("a5"), 0.8, 19), 0.88, 1);
}

Sound SlowDown() {  // time stretches: everything sinks
    Wave wave = Climb(1.3, 60, 700, 20);
    std::reverse(wave.begin(), wave.end());
    return AddRoom(Sound(1).Add(wave).Add(Drum(48, 1, 21), 0, 1.2), 0.2, HallAnswer);
}
Sound BulletClimb() {  // the air tears behind the bullet, ever higher until it meets: the longest way takes so long
    constexpr double length = 4.4;
    Sound sound(2);
    for (const double side : {-1.0, 1.0}) {
        // Each side has its own seeds, 23 and 25 for the noise, so left and right differ and the
        // wake sounds wide. The climb added afterwards has no side.
        Noise noise(uint32_t(24 + side));
        Drift flutter(uint32_t(28 + side), 34), turns(uint32_t(32 + side), 5);
        Filter tear, whistle, deep;
        const Wave wake = Make(length, [&](double t) {
            const double x = t / length, hz = 420 * std::pow(7, x), air = noise();
            return (tear(air, hz, 1.1).band * (0.65 + 0.35 * flutter()) +
                    whistle(air, 2.3 * hz * (1 + 0.05 * turns()), 16).band * 1.1 + deep(air, 200 + 250 * x, 0.9).low) *
                   std::min(1.0, t * 9) * std::pow(7, -0.4 * x) * std::min(1.0, (length - t) * 20);
        });
        sound.Add(wake, 0, 0.8, 0.8 * side);
    }
    return sound.Add(Climb(length, 80, 1250, 22), 0, 0.5);
}

Sound CloseFightStart() {
    Sound sound(1);
    // Here the climb runs downwards, from 900 to 160 Hz, while still growing louder.
    sound.Add(Drum(50, 1, 23), 0, 1.2).Add(Drum(75, 1, 24), 0.02, 0.8).Add(Climb(0.6, 900, 160, 25), 0, 1.3);
    return AddRoom(sound, 0.25, HallAnswer);
}
Sound CloseFightBreath() {
    constexpr double length = 3.2;  // five beats of a racing heart, two breaths
    Noise noise(26);
    Filter throat;
    Sound sound(1, length);
    for (int i = 0; i < 5; ++i) sound.Add(Heart(1, uint32_t(27 + i)), i * length / 5, 0.9);
    for (double at : {0.1, 0.8, 1.7, 2.4}) {
        // True for 0.8 and 2.4. The second pair starts 1.6 s after the first, half the loop, so
        // breaths stay even across the seam.
        const bool out = (at > 0.5 && at < 1) || at > 2;
        sound.Add(Make(0.65,
                       [&](double t) {
                           const double x = t / 0.65;
                           return throat(noise(), out ? 850 - 250 * x : 1300 + 500 * x, 2).band *
                                  std::pow(std::sin(turn / 2 * x), 2);
                       }),
                  at, out ? 1.1 : 0.7);
    }
    return Wrap(sound, length);
}
Sound CloseFightClimb() { return Sound(1).Add(Climb(3.7, 110, 880, 32)); }
Sound CloseFightStinger() {
    Sound sound(1);
    for (const char* note : {"d3", "eb3", "a3", "eb4"}) sound.Add(Pluck(Pitch(note), 1.6, 0.9, 34), 0, 0.8);
    return AddRoom(sound.Add(Drum(56, 1, 35), 0, 1.1), 0.25, HallAnswer);
}
Sound CloseFightLost() {
    Sound sound(1);
    double at = 0;
    for (const char* note : {"a3", "f3", "eb3", "d3"}) sound.Add(Pluck(Pitch(note), 2.2, 0.45, 36), at, 1), at += 0.28;
    // The heart tires: its force drops from 1 to 0.4, and the beats at 0.3, 1.12, 2.18 and 3.48 s
    // move ever farther apart.
    for (int i = 0; i < 4; ++i) sound.Add(Heart(1 - 0.2 * i, uint32_t(37 + i)), 0.3 + i * (0.7 + 0.12 * i), 0.9);
    return AddRoom(sound, 0.3, HallAnswer);
}

}
