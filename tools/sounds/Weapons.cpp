#include "Sounds.h"

namespace synth {

// Crack: one sharp push of air that tears, far louder than all after it. Blast: noise that darkens at once. Punch: a
// short falling tone, never long enough to hum. Steel: the action rings. The far echo belongs to the map.
Sound Shot(double calibre, uint32_t seed) {
    Noise noise(seed);
    Filter snap, hiss, blast, chest, roll;
    Oscillator punch;
    Drift torn(seed, 160);
    Sound sound(1);
    sound.Add(Make(1.5, [&](double t) {
        const double x = noise();
        const double crack = (t < 0.003 ? (1 - t / 0.0007) * std::exp(-t / 0.0006) * 5 : 0) +
                             snap(x, 2900, 0.7).band * Fall(t, 0.06) * 5 + hiss(x, 6500, 0.6).band * Fall(t, 0.1) * 2.5;
        const double air = blast(x, (450 + 7500 * Fall(t, 0.22)) / calibre, 0.7).low * (1 + 0.4 * torn()) *
                           (Fall(t, 0.34 * calibre) * 4 + Fall(t, 1.3) * 0.14);
        const double low = punch.Sine((58 + 190 * Fall(t, 0.07)) / calibre) * Fall(t, 0.24) * 1.5;
        const double body = chest(x, 340 / calibre, 1.1).band * Fall(t, 0.36) * 2.6 +
                            roll(x, 170, 0.7).low * Fall(t, 1.3) * std::min(1.0, t * 20) * 0.5;
        return std::tanh(1.3 * (crack + air + low + body)) * std::min(1.0, t * 20000);
    }));
    const Wave dry = sound.channels[0];
    Filter earth;
    sound.Add(Make(0.5, [&](double t) { return earth(dry[size_t(t * rate)], 1800).low; }), 0.013, 0.25);
    sound.Add(Struck(1730, {{1, 1, 0.12}, {1.83, 0.8, 0.09}, {2.71, 0.6, 0.07}, {4.13, 0.3, 0.05}}), 0.07, 0.05);
    return sound;
}

// The shot in its place: the rifle in the middle, the walls' answer around it. A silencer lets through what lies below
// its tone.
Sound ShotIn(Wave (*answer)(uint32_t), double calibre, uint32_t seed, double silencer) {
    Wave dry = Shot(calibre, seed).channels[0];
    Filter baffles;
    if (silencer > 0)
        for (float& x : dry) x = float(baffles(x, silencer).low);
    Sound sound(2);
    for (uint32_t side = 0; side < 2; ++side) {
        Wave& back = sound.channels[side] = Convolve(dry, answer(side + 1));
        Filter thin;  // far walls give back little bass
        for (float& x : back) x = float(0.33 * thin(x, 220).high);
    }
    return sound.Add(dry, 0, 1 / std::sqrt(2));
}

// Two steel parts meet: a tick, uneven ringing modes, and the weight behind them.
static Wave Clack(double hz, double weight, uint32_t seed) {
    Noise noise(seed);
    Filter tick;
    Sound part(1);
    const auto ratio = [&](double r) { return r * noise.Between(0.94, 1.06); };
    part.Add(Struck(hz, {{1, 0.5, 0.05},
                         {ratio(1.42), 0.6, 0.06},
                         {ratio(1.93), 0.7, 0.045},
                         {ratio(2.6), 0.6, 0.04},
                         {ratio(3.9), 0.5, 0.03},
                         {ratio(5.3), 0.4, 0.025}}),
             0.0006);
    part.Add(Make(0.03, [&](double t) { return tick(noise(), 4200, 0.7).band * Fall(t, 0.012) * 1.6; }));
    part.Add(Struck(210, {{1, 1, 0.07}, {1.7, 0.5, 0.05}}), 0, weight);
    return part.channels[0];
}

// Steel slides on steel: rubbing noise with a fine chatter.
static Wave Slide(double seconds, double hz, uint32_t seed) {
    Noise noise(seed);
    Filter rub;
    Drift chatter(seed + 1, 90);
    return Make(seconds, [&](double t) {
        const double x = t / seconds;
        return rub(noise(), hz * (0.8 + 0.5 * x), 1.6).band * std::sin(turn / 2 * x) * (0.6 + 0.4 * chatter());
    });
}

Sound Bolt(uint32_t seed) {
    Sound sound(1);
    sound.Add(Clack(1450, 0.5, seed), 0, 0.55)
        .Add(Slide(0.13, 2600, seed + 1), 0.07, 0.35)
        .Add(Clack(980, 1.0, seed + 2), 0.19, 0.9);
    sound.Add(Struck(3900, {{1, 0.5, 0.25}, {1.51, 0.4, 0.2}, {2.2, 0.2, 0.12}}), 0.27, 0.12);  // the case flies off
    sound.Add(Slide(0.12, 2100, seed + 3), 0.38, 0.4)
        .Add(Clack(1120, 1.2, seed + 4), 0.5, 1)
        .Add(Clack(1900, 0.4, seed + 5), 0.6, 0.6);
    return AddRoom(sound, 0.05, HallAnswer);
}

Sound EmptyRifle() {  // the pin falls on nothing
    return Sound(1).Add(Clack(2600, 0.25, 81), 0, 0.6).Add(Clack(1350, 0.5, 82), 0.035, 1);
}

Sound Struggle(uint32_t seed) {  // the rifle, held crosswise, keeps the jaws away
    Noise noise(seed);
    Filter push, cloth;
    Sound sound(1);
    sound.Add(Clack(520 + 45.0 * seed, 0.9, seed), 0, 0.6);
    return sound.Add(Make(0.22, [&](double t) {
        const double x = noise();
        return (push(x, 420 + 700 * Fall(t, 0.08), 1).band * Fall(t, 0.16) * 2 +
                cloth(x, 2100, 0.9).band * std::sin(turn / 2 * t / 0.22) * 0.3) *
               std::min(1.0, t * 900);
    }));
}

// Reloads keep the times of the hands (tools/models/rifle_moves.py): out at 0.2 s, in at 1.12 s, the action from 1.45 s.
static Wave SearchPouch(uint32_t seed) {
    Noise noise(seed);
    Filter cloth;
    Drift folds(seed, 14);
    return Make(0.6, [&](double t) {
        return cloth(noise(), 1400, 0.8).band * std::max(0.0, folds()) * std::sin(turn / 2 * t / 0.6);
    });
}

static Sound ChangeMagazine(uint32_t seed, double weight) {
    Sound sound(1);
    sound.Add(Clack(1700, 0.3, seed), 0, 0.5)
        .Add(Slide(0.16, 1500, seed + 1), 0.05, 0.4)
        .Add(Clack(700, 0.9 * weight, seed + 2), 0.2, 0.5);
    sound.Add(SearchPouch(seed), 0.35, 0.22);
    sound.Add(Slide(0.14, 1300, seed + 3), 0.98, 0.4)
        .Add(Clack(620, 1.6 * weight, seed + 4), 1.12, 1)
        .Add(Clack(1500, 0.5, seed + 5), 1.17, 0.5);
    return sound;
}

Sound Reload(uint32_t seed) { return ChangeMagazine(seed, 1).Add(Bolt(seed + 6).channels[0], 1.45, 0.9); }

// Straight back and forward: without a turn it is shorter and harder.
static Wave Pull(uint32_t seed, double weight) {
    Sound sound(1);
    sound.Add(Slide(0.13, 3000, seed), 0.07, 0.45).Add(Clack(1180, 0.8 * weight, seed + 1), 0.195, 0.9);
    sound.Add(Slide(0.12, 2500, seed + 2), 0.38, 0.45).Add(Clack(1320, 1.2 * weight, seed + 3), 0.51, 1);
    return AddRoom(sound, 0.05, HallAnswer).channels[0];
}

Sound ReloadByPull(uint32_t seed) { return ChangeMagazine(seed, 0.8).Add(Pull(seed + 6, 1), 1.45, 0.9); }

// Its end, from 2.5 s, is all that is heard after a shot: the spring rings out, the hand settles.
Sound ReloadSelfLoader(uint32_t seed) {
    Sound sound = ChangeMagazine(seed, 1.5).Add(Pull(seed + 6, 1.4), 1.45, 0.9);
    sound.Add(Struck(2700, {{1, 0.5, 0.16}, {1.34, 0.4, 0.12}, {2.1, 0.2, 0.08}}), 2.52, 0.10);
    return sound.Add(SearchPouch(seed + 8), 2.5, 0.10);
}

// Two rounds pushed past a spring, then the long lever, down and up.
Sound ReloadByLever(uint32_t seed) {
    Sound sound(1);
    for (const double at : {0.2, 1.12})
        sound.Add(Slide(0.1, 2300, seed), at - 0.1, 0.35)
            .Add(Clack(2250, 0.25, seed + 1), at, 0.8)
            .Add(Struck(640, {{1, 0.6, 0.12}, {1.9, 0.4, 0.08}}), at + 0.02, 0.25);
    sound.Add(SearchPouch(seed + 2), 0.35, 0.3);
    Sound lever(1);
    lever.Add(Clack(1650, 0.3, seed + 3), 0.02, 0.4)
        .Add(Slide(0.15, 1700, seed + 4), 0.05, 0.45)
        .Add(Clack(820, 1.1, seed + 5), 0.2, 0.9);
    lever.Add(Struck(3900, {{1, 0.5, 0.25}, {1.51, 0.4, 0.2}, {2.2, 0.2, 0.12}}), 0.27, 0.12);
    lever.Add(Slide(0.15, 1500, seed + 6), 0.4, 0.45)
        .Add(Clack(740, 1.4, seed + 7), 0.55, 1)
        .Add(Clack(2100, 0.2, seed + 8), 0.58, 0.4);
    return sound.Add(AddRoom(lever, 0.05, HallAnswer).channels[0], 1.45, 0.9);
}

// Leather that holds single rounds comes off and on; then the bolt, and between its strokes a round goes in.
Sound ReloadSingle(uint32_t seed) {
    Sound sound(1);
    sound.Add(SearchPouch(seed), 0, 0.35).Add(Clack(460, 0.5, seed + 1), 0.2, 0.4);
    sound.Add(SearchPouch(seed + 2), 0.5, 0.25).Add(Clack(540, 0.8, seed + 3), 1.12, 0.7);
    sound.Add(Bolt(seed + 6).channels[0], 1.45, 1);
    return sound.Add(Slide(0.1, 1900, seed + 4), 1.73, 0.4).Add(Clack(1550, 0.4, seed + 5), 1.82, 0.5);
}

// The stock comes up to the cheek: cloth, a touch of wood, the lens cap.
Sound RaiseScope(uint32_t seed) {
    Noise noise(seed);
    Filter cloth;
    Drift folds(seed, 18);
    const Wave sleeve = Make(0.32, [&](double t) {
        return cloth(noise(), 900 + 2600 * t, 0.8).band * (0.6 + 0.4 * folds()) *
               std::sin(turn / 2 * std::sqrt(t / 0.32));
    });
    Sound sound(1);
    return sound.Add(sleeve, 0, 0.35)
        .Add(Struck(340, {{1, 1, 0.06}, {1.6, 0.6, 0.05}, {2.9, 0.3, 0.03}}), 0.2, 0.5)
        .Add(Clack(2300, 0.2, seed + 1), 0.3, 0.35);
}

// A bullet made of something harder than lead: the shot's own ring.
Sound CrystalShot() {
    Sound sound(1);
    double at = 0;
    for (double hz : {2093.0, 3136.0, 2637.0, 4186.0}) {
        sound.Add(Struck(hz, {{1, 1, 1.3}, {2.003, 0.4, 0.8}, {3.01, 0.25, 0.5}}), at, 0.5);
        at += 0.035;
    }
    return AddRoom(sound, 0.3, HallAnswer);
}

Sound Flashbang() {  // the bang, then the ear's own tone
    Noise noise(77);
    Filter air;
    Oscillator ear, beat;
    Sound sound = Shot(0.8, 12);
    return sound.Add(Make(2.6, [&](double t) {
        return (ear.Sine(2900) + 0.5 * beat.Sine(2917)) * 0.3 * Fall(std::max(0.0, t - 0.4), 2.4) *
                   std::min(1.0, t * 6) +
               air(noise(), 500, 0.7).low * 0.5 * Fall(t, 1.2);
    }));
}

}
