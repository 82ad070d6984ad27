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

const Course bark{1,
                  {{0, 0}, {0.05, 1}, {0.35, 0.8}, {1, 0}},
                  {{0, 0.8}, {0.2, 1.35}, {1, 0.7}},
                  {{0, 0.9}, {0.18, 1.25}, {1, 0.6}}};

struct Throat {
    double pitch, length;  // of the cords, and of the tube above them in metres
    double rough = 0.8, breath = 0.5;
    double pulse = 0.45;  // how much weaker every second stroke of the cords is
};

// Pulses of the cords, torn by roughness and breath, through the resonances of a tube that opens and closes.
Wave Voice(double seconds, const Throat& throat, const Course& course, uint32_t seed) {
    Noise noise(seed);
    Drift jitter(seed + 1, 70), wander(seed + 2, 5), tear(seed + 3, 55), split(seed + 4, 4), tongue(seed + 5, 6);
    Oscillator cords, half, flutter;
    std::array<Filter, 6> tube;
    constexpr std::array<double, 6> loud{0.6, 1, 1, 0.8, 0.6, 0.4};
    Filter moist, mouth;
    const double rough = throat.rough;
    return Make(seconds, [&](double t) {
        const double x = t / seconds, force = Curve(x, course.force), open = Curve(x, course.open);
        const double hz = throat.pitch * Curve(x, course.bend) * (1 + 0.07 * wander() + 0.22 * rough * jitter());
        // Now and then every second stroke of the cords fails, and the voice breaks an octave down.
        const double fails = throat.pulse * (1 + 0.9 * split());
        const double pulse = cords.Saw(hz) * (1 + fails * half.Sine(hz / 2));
        const double torn =
            1 - rough * (0.3 + 0.4 * flutter.Sine(Curve(x, {{0, 24}, {0.3, 38}, {1, 15}})) + 0.3 * tear());
        const double source = std::tanh(2 * torn * (pulse + throat.breath * moist(noise(), 1800, 0.5).band)) * force;
        double sum = 0;
        for (size_t n = 0; n < tube.size(); ++n)
            sum += loud[n] * tube[n](source,
                                     (2 * double(n) + 1) * 343 / (4 * throat.length) * open *
                                         (1 + (n % 2 ? 0.12 : -0.07) * tongue()),
                                     7)
                                 .band;
        return mouth(std::tanh(1.6 * sum), 1800 + 2600 * force * open, 0.6).low;
    });
}

// Calls are put together in several ways: one long cry, a bark before it, chatter that sinks into a growl, a growl that
// breaks into a scream. Times are shares of the long cry.
struct Cry {
    double at, length, pitch, force;
};
const std::array<std::vector<Cry>, 4> phrases{{
    {{0, 1, 1, 1}},
    {{0, 0.24, 0.85, 0.75}, {0.27, 0.95, 1.1, 1}},
    {{0, 0.2, 1.15, 0.7}, {0.2, 0.18, 1.3, 0.85}, {0.38, 0.22, 1.1, 0.9}, {0.62, 0.7, 0.75, 0.8}},
    {{0, 0.75, 0.72, 0.7}, {0.55, 0.6, 1.4, 1}},
}};

template<class Make>
Sound Phrase(Mood mood, uint32_t seed, double seconds, Make make) {
    const Course course = CourseOf(mood);
    seconds *= course.length;
    if (mood == Mood::Pain) return make(seconds, 1, course, seed);
    Sound sound(1);
    if (mood != Mood::Call) sound = make(seconds, 1, course, seed);
    else
        for (const Cry& cry : phrases[seed % phrases.size()]) {
            const Sound part = make(seconds * cry.length, cry.pitch, cry.length < 0.3 ? bark : course, seed);
            sound.Add(part.channels[0], seconds * cry.at, cry.force);
            seed += 31;
        }
    return AddRoom(sound, 0.22, OpenAnswer);
}

}

Sound HunterCry(double size, Mood mood, uint32_t seed) {
    const auto cry = [&](double seconds, double high, const Course& course, uint32_t own) {
        return Sound(1)
            .Add(Voice(seconds, {150 * high / size, 0.22 * size, 0.8, 0.5}, course, own))
            .Add(Voice(seconds * 0.8, {620 * high / std::sqrt(size), 0.1 * size, 0.9, 0.35}, course, own + 10),
                 0.1 * seconds, 0.5)
            .Add(Voice(seconds * 0.9, {75 * high / size, 0.3 * size, 1, 0.8}, course, own + 20), 0.04 * seconds, 0.7);
    };
    return Phrase(mood, seed, 1.1 + 0.5 * size, cry);
}

Sound HornCry(double pitch, Mood mood, uint32_t seed) {  // the long hollow crest carries a clear tone
    const auto cry = [&](double seconds, double high, const Course& course, uint32_t own) {
        const double hz = pitch * high;
        return Sound(1)
            .Add(Voice(seconds, {hz, 0.6, 0.22, 0.35, 0.25}, course, own))
            .Add(Voice(seconds, {hz * 1.502, 0.4, 0.3, 0.4, 0.2}, course, own + 10), 0.03, 0.55)
            .Add(Voice(seconds * 0.8, {hz * 4.02, 0.17, 0.35, 0.9, 0.2}, course, own + 30), 0.06 * seconds, 0.3)
            .Add(Voice(seconds * 0.9, {hz / 2, 1.4, 0.6, 0.3}, course, own + 20), 0.02, 0.35);
    };
    return Phrase(mood, seed, 1.9, cry);
}

Sound BellowCry(double pitch, Mood mood, uint32_t seed) {  // a broad chest that snorts before it speaks
    Noise noise(seed + 40);
    Filter nose;
    const Wave snort = Make(0.35, [&](double t) {
        return nose(noise(), 750 + 900 * t, 1.1).band * std::sin(turn / 2 * std::sqrt(t / 0.35)) * Fall(t, 0.5);
    });
    Sound sound(1);
    if (mood != Mood::Pain) sound.Add(snort, 0, 0.8);
    const double at = mood == Mood::Pain ? 0 : 0.22;
    const auto bellow = [&](double length, double high, const Course& course, uint32_t own) {
        const double hz = pitch * high;
        return Sound(1)
            .Add(Voice(length, {hz, 0.5, 0.45, 0.5}, course, own))
            .Add(Voice(length * 0.9, {hz * 2.02, 0.26, 0.6, 0.5}, course, own + 10), 0.04, 0.55)
            .Add(Voice(length, {hz / 2, 0.7, 0.9, 0.6}, course, own + 20), 0, 0.5);
    };
    return sound.Add(Phrase(mood, seed, 1.6, bellow).channels[0], at);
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

// Weight: a dull push, and under it a short sagging tone that small speakers leave out. Foot: claws that scratch or a
// hoof that knocks. Ground: many grains, thinning out.
Sound Step(double weight, Foot foot, Ground ground, uint32_t seed) {
    Noise noise(seed);
    Filter dull, sole, knee;
    Oscillator thump;
    const double low = 95 / std::sqrt(weight) * noise.Between(0.93, 1.07), firm = noise.Between(340, 520);
    Sound sound(1);
    sound.Add(Make(0.5, [&](double t) {
        const double x = noise();
        const double push = dull(x, 260 + 900 * Fall(t, 0.09), 0.9).low * Fall(t, 0.17) * 2.6 +
                            sole(x, firm, 1.4).band * Fall(t, 0.14) * 4 + knee(x, 1150, 0.9).band * Fall(t, 0.06) * 2.2;
        return std::tanh(1.4 * (0.4 * thump.Sine(low * (0.8 + 1.6 * Fall(t, 0.07))) * Fall(t, 0.18) + push)) *
               std::min(1.0, t * 900);
    }));
    if (foot == Foot::Hoof) {
        const double hz = noise.Between(620, 860) / std::sqrt(std::sqrt(weight));
        for (const double toe : {0.0, 0.022})
            sound.Add(Struck(hz * (1 + 8 * toe), {{1, 1, 0.05}, {1.58, 0.8, 0.04}, {2.46, 0.5, 0.025}}), toe, 0.45);
    }
    if (foot == Foot::Claws)
        for (int claw = 0; claw < 3; ++claw) {
            const double hz = noise.Between(1800, 3600), late = 0.006 * claw + noise.Between(0, 0.005);
            sound.Add(Struck(hz, {{1, 1, 0.014}, {1.7, 0.7, 0.01}}), late, 0.3);
        }
    struct Grit {
        int grains;
        double hz, length, gain;
    };
    const Grit grit = ground == Ground::Sand   ? Grit{260, 1500, 0.012, 0.2}
                      : ground == Ground::Wood ? Grit{30, 520, 0.05, 0.4}
                                               : Grit{120, 2400, 0.007, 0.34};
    for (int i = 0; i < grit.grains; ++i) {
        const double late = -std::log(noise.Between(0.02, 1)) * 0.07, hz = grit.hz * noise.Between(0.5, 1.8);
        const double loud = grit.gain * noise.Between(0.3, 1) * std::exp(-late * 5);
        Filter grain;
        const auto crumb = [&](double t) { return grain(noise(), hz, 2.5).band * Fall(t, grit.length * 2); };
        sound.Add(Make(grit.length * 2, crumb), 0.004 + late, loud);
    }
    return sound;
}

// The hunter steps aside on old boards. His pace is this sound's length: clothes rustle until the next step.
Sound Walk(uint32_t seed) {
    constexpr double pace = 0.48;
    Noise noise(seed);
    Filter cloth;
    Sound sound = Step(0.5, Foot::Pad, Ground::Wood, seed);
    return sound.Add(Make(pace, [&](double t) {
        return cloth(noise(), 1500 + 900 * t, 0.9).band * 0.05 * (0.4 + std::pow(std::sin(turn / 2 * t / pace), 2));
    }));
}

// What the kill cam hears when time stands still: the blow goes deep, and the flesh answers slowly.
Sound BulletHit() {
    Noise noise(95);
    Filter torn, air;
    Drift wet(96, 45);
    Sound sound(1);
    sound.Add(BodyHit(97), 0, 1.1).Add(Drum(46, 1, 98), 0.004, 0.9);
    sound.Add(Make(1.1, [&](double t) {
        const double x = noise();
        return torn(x, 260 + 1500 * Fall(t, 0.5), 1.3).band * (0.5 + 0.5 * wet()) * Fall(t, 0.8) * 1.8 +
               air(x, 3800, 0.8).band * Fall(t, 0.3) * 0.4;
    }));
    return AddRoom(sound, 0.2, HallAnswer);
}

// A heavy body comes down: hips, flank, then the head, and dust that trickles off.
Sound BodyFall(double weight, uint32_t seed) {
    Sound sound(1);
    double at = 0;
    for (double part : {1.0, 0.75, 0.4}) {
        sound.Add(Step(weight * part * 1.6, Foot::Pad, Ground::Stone, ++seed).channels[0], at, part);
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
