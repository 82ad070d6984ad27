#include "Sounds.h"

namespace synth {

// Walls of stacked steel and a breakwater: hard single echoes that darken with distance, then a wash over the water.
Wave HarbourAnswer(uint32_t seed) {
    return Room({{0.11, 0.5, 5000},
                 {0.19, 0.8, 4200},
                 {0.34, 0.55, 3000},
                 {0.52, 0.6, 2200},
                 {0.83, 0.4, 1500},
                 {1.25, 0.25, 900}},
                0.8, 3.2, 2600, seed);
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

// The same quay at another time of the day: what happens comes in another order.
Sound Harbour(uint32_t day) {
    constexpr double length = 30, fade = 3;
    const auto later = [&](double at) { return std::fmod(at + 11.3 * day, 28); };
    Sound sound(2);
    for (uint32_t side = 0; side < 2; ++side) {  // wind in gusts, a low swell, a little hiss of spray
        Noise noise(11 + side + 10 * day);
        Drift gust(5 + day, 0.35), own(20 + side, 0.8), swell(31 + side, 0.3);
        Filter wind, whistle, water;
        const Wave air = Make(length + fade, [&](double) {
            const double force = 0.55 + 0.35 * gust() + 0.1 * own(), x = noise();
            const double gusts = wind(x, 130 + 420 * force, 0.8).low * force * 0.2;
            const double tone = whistle(x, 500 + 700 * force, 6).band * force * force * 0.03;
            return gusts + tone + water(x, 700, 0.6).band * 0.02 * (1 + 0.6 * swell());
        });
        sound.channels[side] = Blend(air, fade);
    }
    Noise chance(7 + day);
    for (double at = 0.4; at < length; at += chance.Between(0.9, 2.4)) {  // waves lap at the quay
        const double side = chance.Between(-0.8, 0.8), strength = chance.Between(0.3, 1);
        for (int i = 0; i < 45 * strength; ++i) {
            const double late = (chance.Between(0, 0.9) + chance.Between(0, 0.9)) / 2, hz = chance.Between(350, 1900);
            const double seconds = chance.Between(0.02, 0.09), loud = 0.09 * strength * chance.Between(0.2, 1);
            sound.Add(Bubble(hz, seconds), at + late, loud, side + chance.Between(-0.2, 0.2));
        }
    }
    for (double at : {4.6, 15.2, 24.9}) {  // a moored hull creaks: the ropes slip in little jerks
        Oscillator slip;
        Drift pull(uint32_t(at), 3);
        Filter hull1, hull2;
        const Wave creak = Make(1.6, [&](double t) {
            const double jerk = slip.Saw(34 + 14 * pull() + 20 * t) > 0.92 ? 1 : 0;
            return (hull1(jerk, 310, 9).band + hull2(jerk, 730, 12).band * 0.6) * std::sin(turn / 2 * t / 1.6);
        });
        sound.Add(creak, later(at), 0.3, at > 10 ? 0.6 : -0.5);
    }
    for (double at : {8.3, 9.05, 21.4})  // a shackle knocks on a mast
        sound.Add(Struck(1240, {{1, 1, 0.9}, {2.76, 0.6, 0.6}, {5.4, 0.3, 0.3}}), later(at), 0.03, 0.75);
    Noise flock(19);
    for (double at : {11.7, 12.35, 12.9, 27.1, 27.8}) {  // leather-winged fishers far out
        Oscillator call, low;
        Drift shake(uint32_t(at * 10), 25);
        const double hz = flock.Between(850, 1050);
        const Wave cry = Make(0.42, [&](double t) {
            const double x = t / 0.42, swell = std::sin(turn / 2 * x), trill = shake();
            const double now = hz * (1 + 0.5 * std::sin(turn / 2 * std::sqrt(x)) + 0.03 * trill);
            return (call.Saw(now) * 0.4 + low.Sine(now) * 0.6) * (0.7 + 0.3 * trill) * swell;
        });
        sound.Add(cry, later(at), 0.035, at < 20 ? -0.6 : 0.3);
    }
    return Wrap(AddRoom(sound, 0.35, HarbourAnswer), length);
}

}
