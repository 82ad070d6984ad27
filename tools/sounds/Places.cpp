#include "Sounds.h"

namespace synth {

// A breakwater, stacked steel, wrecks, the far quay and the hills: hard single echoes that darken with distance, then a
// wash over the water.
Wave HarbourAnswer(uint32_t seed) {
    return Room({{0.2, 0.75, 4800},
                 {0.36, 1, 4000},
                 {0.61, 0.75, 3000},
                 {0.97, 0.8, 2200},
                 {1.5, 0.7, 1500},
                 {2.2, 0.45, 900}},
                2, 3.6, 3200, seed);
}

// Ground and a few bushes, as wherever animals are.
Wave OpenAnswer(uint32_t seed) {
    return Room({{0.055, 0.6, 3500}, {0.13, 0.5, 2400}, {0.31, 0.35, 1500}}, 0.7, 1.5, 2000, seed + 70);
}

// Open land: a thin wash, then far cliffs, dark and slow.
Wave DesertAnswer(uint32_t seed) {
    return Room({{0.62, 0.3, 1800}, {1.15, 0.45, 1200}, {1.9, 0.25, 800}}, 0.25, 4.5, 1300, seed + 20);
}

// Stone courts and stairs: dense, bright, near.
Wave TempleAnswer(uint32_t seed) {
    return Room({{0.028, 0.7, 7000},
                 {0.049, 0.6, 6000},
                 {0.083, 0.7, 5500},
                 {0.13, 0.5, 4500},
                 {0.21, 0.45, 3800},
                 {0.37, 0.3, 2800}},
                1.2, 2.6, 4800, seed + 30);
}

// Warm boards around the player: for music and for what the hands do.
Wave HallAnswer(uint32_t seed) {
    return Room({{0.017, 0.3, 3500}, {0.031, 0.25, 2800}, {0.047, 0.2, 2200}}, 1, 1.6, 3500, seed + 50);
}

// A bubble closes under water: a short tone that rises. Hundreds of them are a lapping wave.
static Wave Bubble(double hz, double seconds) {
    Oscillator tone;
    return Make(seconds, [&](double t) {
        return tone.Sine(hz * (1 + 0.6 * t / seconds)) * Fall(t, seconds) * std::min(1.0, t * 1500);
    });
}

// The same quay at another time of the day: wind in gusts, a low swell, a little hiss of spray. What has a place in the
// harbour sounds from there.
Sound Harbour(uint32_t day) {
    constexpr double length = 30, fade = 3;
    Sound sound(2);
    for (uint32_t side = 0; side < 2; ++side) {
        Noise noise(11 + side + 10 * day);
        Drift gust(5 + day, 0.35), own(20 + side, 0.8), swell(31 + side, 0.3);
        Filter wind, whistle, water;
        const Wave air = Make(length + fade, [&](double) {
            const double force = 0.55 + 0.35 * gust() + 0.1 * own(), x = noise();
            const double gusts = wind(x, 130 + 420 * force, 0.8).low * force * 0.2;
            const double tone = whistle(x, 500 + 700 * force, 6).band * force * force * 0.03;
            return gusts + tone + water(x, 700, 0.6).band * 0.03 * (1 + 0.6 * swell());
        });
        sound.channels[side] = Blend(air, fade);
    }
    return Wrap(AddRoom(sound, 0.35, HarbourAnswer), length);
}

// Waves lap at the quay and run back between its tyres.
Sound QuayWater() {
    constexpr double length = 17;
    Noise chance(7);
    Sound sound(1);
    for (double at = 0.2; at < length; at += chance.Between(0.7, 1.9)) {
        const double strength = chance.Between(0.3, 1);
        for (int i = 0; i < 60 * strength; ++i) {
            const double late = (chance.Between(0, 0.9) + chance.Between(0, 0.9)) / 2, hz = chance.Between(350, 1900);
            const double seconds = chance.Between(0.02, 0.09), loud = 0.09 * strength * chance.Between(0.2, 1);
            sound.Add(Bubble(hz, seconds), at + late, loud);
        }
    }
    return Wrap(sound, length);
}

// Wind in the torn hull: it hums low and whistles in the rigging, and now and then the plates groan.
Sound WreckWind() {
    constexpr double length = 23, fade = 3;
    Noise noise(41);
    Drift gust(42, 0.4), bend(43, 1.1);
    Filter hull, hold, rigging;
    Sound sound(1);
    sound.channels[0] = Blend(Make(length + fade,
                                   [&](double) {
                                       const double force = 0.55 + 0.45 * gust(), x = noise();
                                       return hull(x, 150 + 30 * force, 14).band * 0.5 * force +
                                              hold(x, 430 + 90 * force + 20 * bend(), 18).band * 0.5 * force * force +
                                              rigging(x, 980 + 330 * force, 22).band * 0.25 * force * force * force;
                                   }),
                              fade);
    for (const double at : {4.6, 15.2, 19.4}) {  // plates slip in little jerks
        Oscillator slip;
        Drift pull(uint32_t(at), 3);
        Filter low, high;
        const Wave groan = Make(1.6, [&](double t) {
            const double jerk = slip.Saw(34 + 14 * pull() + 20 * t) > 0.92 ? 1 : 0;
            return (low(jerk, 310, 9).band + high(jerk, 730, 12).band * 0.6) * std::sin(turn / 2 * t / 1.6);
        });
        sound.Add(groan, at, 0.35);
    }
    return Wrap(AddRoom(sound, 0.3, HarbourAnswer), length);
}

// The hook of a crane swings: its chain runs a few links, a shackle knocks.
Sound CraneChain() {
    constexpr double length = 19;
    Noise chance(57);
    Sound sound(1);
    for (const double start : {1.1, 7.9, 9.2, 15.6}) {
        double at = start;
        for (int link = 0; link < 9; ++link) {
            at += chance.Between(0.05, 0.16);
            const double hz = chance.Between(1500, 2600), loud = chance.Between(0.2, 1);
            sound.Add(Struck(hz, {{1, 1, 0.16}, {1.83, 0.7, 0.11}, {2.94, 0.5, 0.07}}), at, loud * 0.5);
        }
        sound.Add(Struck(620, {{1, 1, 1.3}, {2.76, 0.6, 0.8}, {5.4, 0.3, 0.4}}), at + 0.2, 0.8);
    }
    return Wrap(AddRoom(sound, 0.4, HarbourAnswer), length);
}

// Gulls call to each other as they circle.
Sound GullCalls() {
    constexpr double length = 21;
    Noise flock(19);
    Sound sound(1);
    for (const double start : {0.8, 8.7, 14.9}) {
        double at = start;
        const double hz = flock.Between(820, 1050), calls = flock.Between(3, 6);
        for (int call = 0; call < calls; ++call) {
            const double seconds = 0.46 - 0.05 * call;
            Oscillator voice, low;
            Drift shake(uint32_t(at * 10), 28);
            const Wave cry = Make(seconds, [&](double t) {
                const double x = t / seconds, rough = shake();
                const double now = hz * (0.9 + 0.75 * std::sin(turn / 2 * std::pow(x, 0.6)) + 0.03 * rough);
                return (voice.Saw(now) * 0.5 + low.Sine(now) * 0.5) * (0.75 + 0.25 * rough) * std::sin(turn / 2 * x);
            });
            sound.Add(cry, at, 0.8 - 0.1 * call);
            at += seconds + flock.Between(0.05, 0.2);
        }
    }
    return Wrap(AddRoom(sound, 0.3, HarbourAnswer), length);
}

// A valley in the morning: leaves in a light wind, and now and then a bird far away that is answered.
Sound Valley(uint32_t day) {
    constexpr double length = 30, fade = 3;
    Sound sound(2);
    for (uint32_t side = 0; side < 2; ++side) {
        Noise noise(211 + side + 10 * day);
        Drift gust(205 + day, 0.3), own(220 + side, 0.9);
        Filter wind, leaves;
        const Wave air = Make(length + fade, [&](double) {
            const double force = 0.5 + 0.3 * gust() + 0.2 * own(), x = noise();
            return wind(x, 160 + 240 * force, 0.8).low * force * 0.11 +
                   leaves(x, 2300 + 1500 * force, 0.7).band * force * force * 0.035;
        });
        sound.channels[side] = Blend(air, fade);
    }
    Noise bird(240 + day);
    for (const double start : {2.3, 6.1, 12.8, 19.2, 21.7, 26.4}) {
        const double hz = bird.Between(1500, 2600), loud = bird.Between(0.02, 0.05), calls = bird.Between(2, 5);
        double at = start;
        for (int call = 0; call < calls; ++call) {
            const double seconds = bird.Between(0.07, 0.16), rise = bird.Between(-0.2, 0.35);
            Oscillator voice;
            const Wave note = Make(seconds, [&](double t) {
                const double x = t / seconds;
                return voice.Sine(hz * (1 + rise * x)) * std::sin(turn / 2 * x);
            });
            sound.Add(note, at, loud);
            at += seconds + bird.Between(0.04, 0.12);
        }
    }
    return Wrap(AddRoom(sound, 0.35, DesertAnswer), length);
}

// A river over pebbles: it never stops, and never sounds twice the same.
Sound River() {
    constexpr double length = 16, fade = 2;
    Noise noise(251), chance(252);
    Drift swell(253, 0.8);
    Filter body, splash;
    Sound sound(1);
    sound.channels[0] = Blend(Make(length + fade,
                                   [&](double) {
                                       const double x = noise(), force = 0.75 + 0.25 * swell();
                                       return body(x, 620, 0.9).band * 0.10 * force +
                                              splash(x, 2400, 0.7).band * 0.035 * force * force;
                                   }),
                              fade);
    for (double at = 0; at < length; at += chance.Between(0.004, 0.03))
        sound.Add(Bubble(chance.Between(420, 2100), chance.Between(0.02, 0.08)), at, 0.05 * chance.Between(0.2, 1));
    return Wrap(sound, length);
}

// Tons of water fall on a step of rock and into a pool: a deep drum under a broad hiss.
Sound Waterfall() {
    constexpr double length = 18, fade = 3;
    Noise noise(261);
    Drift pulse(262, 2.2), slow(263, 0.4);
    Filter deep, broad, spray;
    Sound sound(1);
    sound.channels[0] = Blend(Make(length + fade,
                                   [&](double) {
                                       const double x = noise(), force = 0.8 + 0.12 * pulse() + 0.08 * slow();
                                       return deep(x, 110, 0.8).low * 0.35 * force + broad(x, 780, 0.5).band * 0.22 * force +
                                              spray(x, 3400, 0.6).band * 0.10 * force * force;
                                   }),
                              fade);
    return Wrap(sound, length);
}

// A volcano's island at another hour: the mountain heaves and grumbles, far stones roll, a slow wind brings ash.
Sound Island(uint32_t hour) {
    constexpr double length = 31, fade = 3;
    Sound sound(2);
    for (uint32_t side = 0; side < 2; ++side) {
        Noise noise(211 + side + 10 * hour);
        Drift gust(205 + hour, 0.3), heave(307 + hour, 0.22), tremble(231 + side, 7), roll(241 + side, 23);
        Filter wind, whistle, deep, stones;
        const Wave air = Make(length + fade, [&](double) {
            const double force = 0.5 + 0.35 * gust(), push = std::max(0.0, 0.3 + 0.7 * heave()), x = noise();
            const double gusts = wind(x, 160 + 420 * force, 0.8).low * force * 0.2;
            const double tone = whistle(x, 420 + 520 * force, 7).band * force * force * 0.035;
            const double ground = deep(x, 74, 1.6).band * push * (1 + 0.4 * tremble()) * 0.32;
            return gusts + tone + ground + stones(x, 640, 1.1).band * push * push * (1 + roll()) * 0.045;
        });
        sound.channels[side] = Blend(air, fade);
    }
    return Wrap(AddRoom(sound, 0.3, DesertAnswer), length);
}

// Steam that the ground lets out: a hiss that comes and goes, and mud that bubbles below.
Sound SteamVent() {
    constexpr double length = 16, fade = 2;
    Noise noise(261), chance(262);
    Drift push(263, 0.7), flutter(264, 17);
    Filter jet, breath;
    Sound sound(1);
    sound.channels[0] = Blend(Make(length + fade,
                                   [&](double) {
                                       const double x = noise(), force = 0.55 + 0.45 * push();
                                       const double hiss = jet(x, 1500 + 1900 * force, 0.9).band;
                                       return hiss * 0.2 * force * (1 + 0.25 * flutter()) +
                                              breath(x, 260 + 120 * force, 1.2).band * 0.16 * force;
                                   }),
                              fade);
    for (double at = 0.2; at < length; at += chance.Between(0.05, 0.5)) {
        const double hz = chance.Between(140, 420), seconds = chance.Between(0.05, 0.13);
        sound.Add(Bubble(hz, seconds), at, chance.Between(0.03, 0.2));
    }
    return Wrap(sound, length);
}

// Burning logs: a low breath, and knots that burst.
Sound Campfire() {
    constexpr double length = 14, fade = 2;
    Noise noise(71), chance(72);
    Drift flame(73, 2.5);
    Filter breath, hiss;
    Sound sound(1);
    sound.channels[0] = Blend(Make(length + fade,
                                   [&](double) {
                                       const double x = noise(), force = 0.7 + 0.3 * flame();
                                       return breath(x, 240 + 160 * force, 0.8).low * 0.25 * force +
                                              hiss(x, 3200, 0.8).band * 0.03 * force;
                                   }),
                              fade);
    for (double at = 0.1; at < length; at += chance.Between(0.02, 0.34)) {
        const double force = std::pow(chance.Between(0, 1), 3), hz = chance.Between(900, 4200);
        sound.Add(Struck(hz, {{1, 1, 0.012}, {1.7, 0.8, 0.008}}), at, 0.1 + 0.3 * force);
    }
    return Wrap(sound, length);
}

}
