#include "Sounds.h"

namespace synth {

namespace {

// How a cry goes on: over its length, how hard the animal presses, how wide its mouth opens, how the pitch bends.
struct Course {
    double length;  // against a full call
    std::vector<Point> force, open, bend;
};

Course CourseOf(Mood mood) {
    switch (mood) {
    case Mood::Call:
        return {1,
                {{0, 0}, {0.06, 0.55}, {0.28, 1}, {0.55, 0.8}, {0.8, 0.35}, {1, 0}},
                {{0, 0.7}, {0.28, 1.35}, {0.6, 1.15}, {1, 0.6}},
                {{0, 0.7}, {0.22, 1.3}, {0.55, 1.05}, {1, 0.5}}};
    case Mood::Attack:  // sudden, rising, cut off by the bite
        return {0.5,
                {{0, 0}, {0.05, 0.9}, {0.5, 1}, {0.85, 0.7}, {1, 0}},
                {{0, 0.9}, {0.4, 1.5}, {0.85, 1.3}, {1, 0.5}},
                {{0, 0.9}, {0.5, 1.45}, {1, 1.2}}};
    case Mood::Pain:  // pressed out by the blow
        return {0.3,
                {{0, 0}, {0.04, 1}, {0.3, 0.7}, {1, 0}},
                {{0, 1.3}, {0.3, 1.2}, {1, 0.7}},
                {{0, 1.6}, {0.15, 1.75}, {1, 0.8}}};
    case Mood::Death:  // a last call whose breath runs out
        return {1.05,
                {{0, 0}, {0.04, 0.95}, {0.2, 0.75}, {0.5, 0.45}, {0.7, 0.3}, {0.78, 0.36}, {1, 0}},
                {{0, 1.3}, {0.3, 1.1}, {1, 0.55}},
                {{0, 1.35}, {0.15, 1.2}, {0.5, 0.8}, {1, 0.32}}};
    }
    return {};
}

struct Throat {
    double pitch, length;  // of the cords, and of the tube above them in metres
    double rough = 0.8, breath = 0.5;
    double pulse = 0.45;  // how much weaker every second stroke of the cords is
};

// Pulses of the cords, torn by roughness and breath, through the resonances of a tube that opens and closes.
Wave Voice(double seconds, const Throat& throat, const Course& course, uint32_t seed) {
    Noise noise(seed);
    Drift jitter(seed + 1, 70), wander(seed + 2, 5), tear(seed + 3, 55);
    Oscillator cords, half, flutter;
    std::array<Filter, 6> tube;
    constexpr std::array<double, 6> loud{0.6, 1, 1, 0.8, 0.6, 0.4};
    Filter moist, mouth;
    const double rough = throat.rough;
    return Make(seconds, [&](double t) {
        const double x = t / seconds, force = Curve(x, course.force), open = Curve(x, course.open);
        const double hz = throat.pitch * Curve(x, course.bend) * (1 + 0.07 * wander() + 0.22 * rough * jitter());
        const double pulse = cords.Saw(hz) * (1 + throat.pulse * half.Sine(hz / 2));
        const double torn =
            1 - rough * (0.3 + 0.4 * flutter.Sine(Curve(x, {{0, 24}, {0.3, 38}, {1, 15}})) + 0.3 * tear());
        const double source = std::tanh(2 * torn * (pulse + throat.breath * moist(noise(), 1800, 0.5).band)) * force;
        double sum = 0;
        for (size_t n = 0; n < tube.size(); ++n)
            sum += loud[n] * tube[n](source, (2 * double(n) + 1) * 343 / (4 * throat.length) * open, 7).band;
        return mouth(std::tanh(1.6 * sum), 1800 + 2600 * force * open, 0.6).low;
    });
}

}

Sound HunterCry(double size, Mood mood, uint32_t seed) {
    const Course course = CourseOf(mood);
    const double seconds = (1.1 + 0.5 * size) * course.length;
    return Sound(1)
        .Add(Voice(seconds, {150 / size, 0.22 * size, 0.8, 0.5}, course, seed))
        .Add(Voice(seconds * 0.8, {620 / std::sqrt(size), 0.1 * size, 0.9, 0.35}, course, seed + 10),
             0.12 * course.length, 0.5)
        .Add(Voice(seconds * 0.9, {75 / size, 0.3 * size, 1, 0.8}, course, seed + 20), 0.05 * course.length, 0.7);
}

Sound HornCry(double pitch, Mood mood, uint32_t seed) {  // the long hollow crest carries a clear tone
    const Course course = CourseOf(mood);
    const double seconds = 1.9 * course.length;
    return Sound(1)
        .Add(Voice(seconds, {pitch, 0.8, 0.12, 0.15, 0.1}, course, seed))
        .Add(Voice(seconds, {pitch * 1.502, 0.55, 0.2, 0.2, 0.1}, course, seed + 10), 0.03, 0.45)
        .Add(Voice(seconds * 0.9, {pitch / 2, 1.4, 0.5, 0.3}, course, seed + 20), 0.02, 0.5);
}

Sound BellowCry(double pitch, Mood mood, uint32_t seed) {  // a broad chest that snorts before it speaks
    const Course course = CourseOf(mood);
    const double seconds = 1.6 * course.length;
    Noise noise(seed + 40);
    Filter nose;
    const Wave snort = Make(0.35, [&](double t) {
        return nose(noise(), 750 + 900 * t, 1.1).band * std::sin(turn / 2 * std::sqrt(t / 0.35)) * Fall(t, 0.5);
    });
    Sound sound(1);
    if (mood != Mood::Pain) sound.Add(snort, 0, 0.8);
    const double at = mood == Mood::Pain ? 0 : 0.22;
    return sound.Add(Voice(seconds, {pitch, 0.5, 0.45, 0.4}, course, seed), at)
        .Add(Voice(seconds * 0.9, {pitch * 2.02, 0.3, 0.6, 0.3}, course, seed + 10), at + 0.04, 0.4)
        .Add(Voice(seconds, {pitch / 2, 0.7, 0.9, 0.6}, course, seed + 20), at, 0.6);
}

Sound HuskCry(Mood mood, uint32_t seed) {  // was a man once: a man's throat, too slack and too dry
    const Course course = CourseOf(mood);
    const double seconds = 1.7 * course.length, pitch = 82 + 5.0 * (seed % 4);
    return Sound(1)
        .Add(Voice(seconds, {pitch, 0.175, 0.95, 1.1, 0.7}, course, seed))
        .Add(Voice(seconds * 0.9, {pitch * 0.53, 0.21, 1, 1.4, 0.8}, course, seed + 10), 0.05, 0.8);
}

// A bullet in a big body: a slap, wet flesh, and a knock that the shooter is sure to hear.
Wave BodyHit(uint32_t seed) {
    Noise noise(seed);
    Filter slap, flesh;
    Oscillator thud;
    Drift wet(seed, 130);
    return Make(0.4, [&](double t) {
        const double snap = slap(noise(), 1900, 0.9).band * Fall(t, 0.05) * 2.6;
        const double meat = flesh(noise(), 420 + 900 * Fall(t, 0.2), 1.2).band * (0.6 + 0.4 * wet()) * Fall(t, 0.3) * 3;
        return std::tanh(1.6 * (snap + meat + 0.6 * thud.Sine(85 + 180 * Fall(t, 0.06)) * Fall(t, 0.13))) *
               std::min(1.0, t * 8000);
    });
}

Sound Hit(Sound cry, uint32_t seed) {  // the slap first, then the animal's answer
    Sound sound(1);
    return sound.Add(BodyHit(seed), 0, 1).Add(cry.channels[0], 0.09, 0.8);
}

// Weight: a short sagging tone and a dull push that small speakers can still play. Ground: many grains, thinning out.
Sound Step(double weight, Ground ground, uint32_t seed) {
    Noise noise(seed);
    Filter dull, sole;
    Oscillator thump;
    const double low = 95 / std::sqrt(weight) * noise.Between(0.93, 1.07);
    Sound sound(1);
    sound.Add(Make(0.7, [&](double t) {
        const double x = noise();
        const double push = dull(x, 180 + 600 * Fall(t, 0.12), 0.9).low * Fall(t, 0.22) * 3 +
                            sole(x, 420, 1).band * Fall(t, 0.12) * 2.4;
        return std::tanh(1.5 * (0.7 * thump.Sine(low * (0.8 + 1.6 * Fall(t, 0.08))) * Fall(t, 0.3) + push)) *
               std::min(1.0, t * 700);
    }));
    struct Grit {
        int grains;
        double hz, length, gain;
    };
    const Grit grit = ground == Ground::Sand   ? Grit{260, 1500, 0.012, 0.2}
                      : ground == Ground::Wood ? Grit{30, 420, 0.05, 0.3}
                                               : Grit{90, 2400, 0.006, 0.26};
    for (int i = 0; i < grit.grains; ++i) {
        const double late = -std::log(noise.Between(0.02, 1)) * 0.07, hz = grit.hz * noise.Between(0.5, 1.8);
        const double loud = grit.gain * noise.Between(0.3, 1) * std::exp(-late * 5);
        Filter grain;
        const auto crumb = [&](double t) { return grain(noise(), hz, 2.5).band * Fall(t, grit.length * 2); };
        sound.Add(Make(grit.length * 2, crumb), 0.004 + late, loud);
    }
    return sound;
}

// A heavy body comes down: hips, flank, then the head, and dust that trickles off.
Sound BodyFall(double weight, uint32_t seed) {
    Sound sound(1);
    double at = 0;
    for (double part : {1.0, 0.75, 0.4}) {
        sound.Add(Step(weight * part * 1.6, Ground::Stone, ++seed).channels[0], at, part);
        at += 0.13 + 0.06 * part;
    }
    Noise noise(seed);
    Filter hide, dust;
    return sound.Add(Make(1.1, [&](double t) {
        const double x = noise();
        return hide(x, 260, 0.8).low * Fall(t, 0.7) * std::min(1.0, t * 25) * 1.6 +
               dust(x, 2600, 0.7).band * Fall(t, 1.2) * std::min(1.0, t * 6) * 0.12;
    }));
}

}
