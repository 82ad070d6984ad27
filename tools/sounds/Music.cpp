/*
 * Builds the music from text scores. Perform walks through a score and hands each sign with its
 * time to an instrument, which makes a tone and adds it to the sound at an absolute time, so parts
 * can be written in whatever order. Each piece then passes through AddRoom, and the looping ones
 * end in Wrap, whose length has to match the bars written. Seeds come from start times, not from a
 * shared source, so adding a part leaves the others as they were.
 */
#include <stdexcept>
#include <string>
#include <string_view>

#include "Sounds.h"

namespace synth {

// Scores are text: one sign for each step, '.' is silence, '|' ends a bar; a bar of another length is an error.
// Notes: "d3", "bb2", "f#4"; a capital letter is played strongly. Drums: 'x' soft, 'X' strong.
template<class Play>
static void Perform(std::string_view score, double step, Play play) {
    // Signs stand apart by exactly one space: a second one would make an empty sign, and that
    // would be played. bar stays 0 until the first '|', so a score without one is not checked.
    int index = 0, bar = 0;
    for (size_t i = 0; i <= score.size();) {
        const size_t end = std::min(score.find(' ', i), score.size());
        const std::string_view sign = score.substr(i, end - i);
        i = end + 1;
        if (sign == "|" && bar == 0) bar = index;
        // The last sign has not been counted yet, hence the one added. With bars of 8, a last sign
        // at index 23 gives 24 and passes; one step fewer gives 23 and throws.
        if ((sign == "|" || i > score.size()) && bar > 0 && (index + (sign != "|")) % bar != 0)
            throw std::invalid_argument("uneven bar: " + std::string(score));
        if (sign == "|") continue;
        if (sign != ".") play(index * step, sign);
        ++index;
    }
}

// Counts semitones from c0, with a4 as key 57 at 440 Hz. d3 gives 2 + 36 = 38, nineteen below,
// about 146.8 Hz. The octave has to be a single digit at the end.
double Pitch(std::string_view note) {
    constexpr std::array<int, 7> semitone{9, 11, 0, 2, 4, 5, 7};  // a b c d e f g
    int key = semitone[size_t((note[0] | 32) - 'a')] + 12 * (note.back() - '0');
    // A third character other than '#' lowers the note: bb2 is 11 + 24 - 1 = 34.
    if (note.size() == 3) key += note[1] == '#' ? 1 : -1;
    return 440 * std::pow(2, (key - 57) / 12.0);
}
static bool Strong(std::string_view sign) { return sign[0] < 'a'; }

// Two strings a hair apart for each note, never twice the same, never quite on the beat.
static void Strings(Sound& sound, double start, double step, std::string_view score, double gain, double bright,
                    double side, double ring = 2.6) {
    Noise hand(uint32_t(start * 10 + double(score.size())));
    Perform(score, step, [&](double at, std::string_view note) {
        const double force = Strong(note) ? 1 : 0.62, late = start + at + hand.Between(0.002, 0.012);
        // The time in milliseconds, so that a pitch played again later gets a different seed.
        const uint32_t seed = uint32_t(late * 1000);
        sound.Add(Pluck(Pitch(note), ring, bright * force, seed), late, gain * force, side - 0.3);
        // Sharper by 0.25 percent, about 0.4 Hz at d3, so the pair beats slowly instead of
        // sounding like one louder string.
        sound.Add(Pluck(Pitch(note) * 1.0025, ring, bright * force, seed + 1), late + 0.006, gain * force * 0.7,
                  side + 0.3);
    });
}

static void Drums(Sound& sound, double start, double step, std::string_view score, double hz, double gain,
                  double side = 0) {
    // hz goes into the seed because drums of different pitch start together, and would otherwise
    // waver alike.
    Noise hand(uint32_t(start * 10 + hz));
    Perform(score, step, [&](double at, std::string_view stroke) {
        const double force = (Strong(stroke) ? 1 : 0.5) * hand.Between(0.88, 1),
                     tuned = hz * hand.Between(0.985, 1.015);
        // Each draw from hand stands in its own initializer. Two in the arguments of one call
        // would have no fixed order, and the result could differ between compilers.
        const uint32_t seed = uint32_t(hand.Between(1, 1e6));
        sound.Add(Drum(tuned, force, seed), start + at + hand.Between(0, 0.006), gain, side);
    });
}

// Seeds in a gourd.
static void Rattle(Sound& sound, double start, double step, std::string_view score, double gain, double side) {
    Noise hand(uint32_t(start) + 5);
    Perform(score, step, [&](double at, std::string_view stroke) {
        Filter seeds;
        const double length = Strong(stroke) ? 0.11 : 0.06;
        // The root inside the sine puts the loudest moment at a quarter of the length, 0.0275 s of
        // 0.11: a quick start and a longer fall. hand runs on from stroke to stroke.
        sound.Add(Make(length,
                       [&](double t) {
                           return seeds(hand(), 5200, 1.2).band * std::sin(turn / 2 * std::sqrt(t / length)) *
                                  (Strong(stroke) ? 1 : 0.5);
                       }),
                  start + at, gain, side);
    });
}

// A bowed chord that breathes in and out: on each side two players who never quite agree, wood that rings along, and
// hair on the string.
static void Bow(Sound& sound, double start, double seconds, std::string_view chord, double gain, double bright) {
    uint32_t seed = uint32_t(start * 7) + 1;
    // With a step of 0 all signs land at time 0, so the score is read as one chord.
    Perform(chord, 0, [&](double, std::string_view note) {
        for (double side : {-0.7, 0.7}) {
            Oscillator one, two, shakes;
            Drift hand(++seed, 0.9), slow(seed + 90, 1.3), other(seed + 50, 1.7);
            Noise hair(seed);
            Filter wood, belly, ribs, rosin;
            const double hz = Pitch(note) * (1 + 0.0015 * side), over = 0.8, beat = 5.1 + 0.4 * side;
            const Wave tone = Make(seconds + over, [&](double t) {
                // Rises over 0.9 s and falls over the last 1.2 s, ending 0.8 s past seconds. In a
                // bar of 3.33 s the fall starts at 2.93 and stands at two thirds when the next
                // chord enters.
                const double force = std::min({1.0, t / 0.9, (seconds + over - t) / 1.2});
                const double shake = 0.0035 * std::clamp(t - 0.5, 0.0, 1.0) * shakes.Sine(beat);
                const double open = bright * (0.7 + 0.3 * hand()) * (0.5 + 0.5 * force);
                // shake raises one player while it lowers the other, and each has its own drift,
                // so they keep sliding against each other.
                const double raw = one.Saw(hz * (1 + shake + 0.002 * slow())) +
                                   two.Saw(hz * (1.003 - shake + 0.0025 * other())) +
                                   0.35 * rosin(hair(), 2400, 0.8).band;
                // The cutoff is counted from the note's own pitch, so high notes are not muffled
                // more than low ones; open grows with force, which makes louder moments brighter.
                const double soft = wood(raw, hz + open, 0.6).low;
                return (soft + 0.7 * belly(soft, 420, 3).band + 0.9 * ribs(raw, 1100, 2.5).band * bright / 900) *
                       force * 0.27;
            });
            sound.Add(tone, start, gain, side);
        }
    });
}

// A flute of bone: each note begins with a puff, slides into place and trembles only when it is held. A note lasts
// until the next one; '_' takes breath.
static void Flute(Sound& sound, double start, double step, std::string_view score, double gain, double side = 0.15) {
    std::vector<std::pair<double, std::string_view>> notes;
    // The notes are gathered first because each one's length depends on where the next begins.
    Perform(score, step, [&](double at, std::string_view note) { notes.emplace_back(at, note); });
    for (size_t i = 0; i < notes.size(); ++i) {
        const auto [at, note] = notes[i];
        // Skipped here but kept in the list, so a '_' still ends the note before it.
        if (note == "_") continue;
        // The last note gets six steps. The extra 0.07 s equals the next note's rise, so one fades
        // as the other comes in: four steps of 0.5 s give 2.07 s.
        const double seconds = (i + 1 < notes.size() ? notes[i + 1].first - at : 6 * step) + 0.07, hz = Pitch(note);
        Noise air(uint32_t((start + at) * 100) + 3);
        Drift lips(uint32_t((start + at) * 100) + 4, 2.2);
        Oscillator tone, second, third, shakes;
        Filter tube, over, hiss;
        const Wave blown = Make(seconds, [&](double t) {
            const double force = std::min({1.0, t / 0.07, (seconds - t) / 0.11}) * (0.85 + 0.15 * lips());
            // Nothing for the first 0.25 s, full from 0.75 s on, so short notes stay straight.
            const double shake = 0.009 * std::clamp((t - 0.25) * 2, 0.0, 1.0) * shakes.Sine(5.3);
            const double now = hz * (1 + shake - 0.03 * Fall(t, 0.09)), x = air();
            const double breath = tube(x, hz, 9).band * 0.9 + over(x, 2 * hz, 7).band * 0.5 +
                                  hiss(x, 4200, 0.7).band * (0.04 + 0.25 * Fall(t, 0.08));
            // Overtones carry force twice: at half force the ground tone is 0.5 but the second
            // 0.075 instead of 0.15, so soft notes are purer.
            return force * (tone.Sine(now) + 0.3 * force * second.Sine(2 * now) + 0.12 * force * third.Sine(3 * now) +
                            0.35 * breath);
        });
        sound.Add(blown, start + at, gain * 0.3, side);
    }
}

// 72 beats a minute, 30 bars: a call (2), the tune (4), the tune over drums (4), a lift (4), a flute by itself (4), the
// tune with the flute around it (4), the lift with both (4), the tune dies away (4).
Sound MenuMusic() {
    // A step is 0.417 s, a bar eight steps or 3.33 s, the loop 100 s. Perform compares bars only
    // within one score, so eight signs to a bar have to be kept by hand.
    constexpr double beat = 60.0 / 72, step = beat / 2, bar = beat * 4;
    Sound m(2);
    constexpr std::string_view tune =
        "D3 . A3 . c4 . a3 . | D4 . . c4 . . a3 . | C4 . a3 . f3 . g3 . | G3 . . e3 . . . .";
    constexpr std::string_view answer = ". . . . . . f4 e4 | . . . . F4 . . . | . . . . . . a4 g4 | . . . . E4 . d4 c4";
    constexpr std::string_view pulse = "X . . . . . x . | X . . . . x . . | X . . . . . x . | X . . x . . x x";
    constexpr std::string_view skin = ". . . . x . . . | . . . . x . . x | . . . . x . . . | . . . . x . x .";
    Strings(m, 0, step, "D3 . A3 . D4 . . . | . . c4 . a3 . . .", 0.65, 0.55, -0.2, 3.4);
    Drums(m, 0, step, "X . . . . . x . | X . . . . . x x", 58, 0.8);

    Strings(m, 2 * bar, step, tune, 0.7, 0.5, -0.2);
    Drums(m, 2 * bar, step, "X . . . . . . . | X . . . . . . . | X . . . . . . . | X . . . . . x x", 58, 0.7);

    Strings(m, 6 * bar, step, tune, 0.7, 0.6, -0.2);
    // The answer keeps to the second half of each bar, as the higher drum does, and leaves the
    // first beat to the tune and the low drum.
    Strings(m, 6 * bar, step, answer, 0.4, 0.5, 0.45);
    Drums(m, 6 * bar, step, pulse, 58, 0.85);
    Drums(m, 6 * bar, step, skin, 118, 0.35, 0.3);

    for (const double lift : {10 * bar, 22 * bar}) {
        Strings(m, lift, step, "G4 . . f4 . . d4 . | F4 . . d4 . . a3 . | D4 . . c4 . . bb3 . | A3 . . e4 . . A4 .",
                0.75, 0.7, -0.1);
        Strings(m, lift, step,
                "G2 . d3 . g3 . d3 . | D2 . a2 . d3 . a2 . | Bb2 . f3 . bb3 . f3 . | A2 . e3 . a3 . e3 .", 0.45, 0.4,
                0.4);
        Drums(m, lift, step, "X . . x . . x . | X . . x . . x . | X . . x . . x . | X . x x X x x x", 58, 0.95);
        Drums(m, lift, step, ". . x . x . . x | . . x . x . . x | . . x . x . . x | . . x . x x x x", 118, 0.45, 0.3);
        Rattle(m, lift, step, "x . X . x . X . | x . X . x . X . | x . X . x . X . | x . X . x . X .", 0.12, -0.5);
    }

    // The closing '_' cuts the last e4 to two steps; at six it would run into the tune at bar 18.
    Flute(m, 14 * bar, step, "d5 . . . c5 . a4 . | c5 . . . a4 . g4 a4 | bb4 . . a4 g4 . f4 . | e4 . . f4 e4 . _ .",
          0.6);
    Strings(m, 14 * bar, step, "d3 . . a3 . . . . | f3 . . c4 . . . . | g3 . . d4 . . . . | a3 . . e4 . . c4 .", 0.4,
            0.4, -0.35, 3.4);
    Drums(m, 14 * bar, step, "X . . . . . . . | . . . . . . . . | X . . . . . . . | . . . . X . x x", 58, 0.55);

    Strings(m, 18 * bar, step, tune, 0.7, 0.6, -0.2);
    Flute(m, 18 * bar, step, "_ . . . . . a4 c5 | d5 . . . . . _ . | . . . . . . c5 d5 | e5 . . d5 c5 . a4 _", 0.45,
          0.4);
    Drums(m, 18 * bar, step, pulse, 58, 0.85);
    Drums(m, 18 * bar, step, skin, 118, 0.35, 0.3);

    // Doubles the strings of the lift an octave higher, step for step.
    Flute(m, 22 * bar, step, "g5 . . f5 . . d5 . | f5 . . d5 . . a4 . | d5 . . c5 . . bb4 . | a4 . . e5 . . a5 .", 0.4,
          0.25);

    Strings(m, 26 * bar, step, "D3 . a3 . c4 . a3 . | D4 . . c4 . . a3 . | F3 . . g3 . . e3 . | D3 . . . a3 . d4 .",
            0.65, 0.4, -0.2, 3.4);
    Drums(m, 26 * bar, step, "X . . . . . x . | X . . . . . . . | X . . . . . . . | X . . . . . . .", 58, 0.7);

    int at = 0;  // a bowed chord for each bar, fuller in the lift
    for (std::string_view chord :
         {"d2 a2",     "d2 a2 d3", "d2 a2",     "bb1 f2",    "f2 c3",     "c2 g2",    "d2 a2 f3",  "bb1 f2 d3",
          "f2 c3 a3",  "c2 g2 e3", "g2 d3 bb3", "d2 a2 f3",  "bb1 f2 d3", "a1 e2 a3", "d2 a2 f3",  "f2 c3 a3",
          "g2 d3 bb3", "a2 e3 a3", "d2 a2 f3",  "bb1 f2 d3", "f2 c3 a3",  "c2 g2 e3", "g2 d3 bb3", "d2 a2 f3",
          "bb1 f2 d3", "a1 e2 a3", "d2 a2 f3",  "bb1 f2",    "c2 g2",     "d2 a2"}) {
        // at counts from 0 and is raised in the call below, so this has to be worked out first.
        // The list needs thirty chords, one for each bar of the loop.
        const bool lift = (at >= 10 && at < 14) || (at >= 22 && at < 26);
        Bow(m, at++ * bar, bar, chord, lift ? 0.15 : 0.11, lift ? 800 : 520);
    }
    // The room comes before Wrap, so its echo is part of what gets wrapped. A whole number of bars
    // keeps the beat even across the seam.
    return Wrap(AddRoom(m, 0.3, HallAnswer), 30 * bar);
}

// Waiting. 60 beats a minute, half the alarm's pace and in its key, so that the two cross-fade.
Sound IdleMusic() {
    // A bar lasts 4 s and the loop ten bars, laid out as two halves of five.
    constexpr double step = 0.5, bar = 8 * step;
    Sound m(2);
    Drums(m, 0, step, "X . . . . . . . | . . . . . . x . | X . . . . . . . | . . . . . . . . | X . . . . . x x", 52,
          0.7);
    Drums(m, 5 * bar, step, "X . . . . . . . | . . . . . . x . | X . . . . x . . | . . . . . . . . | X . . . . . . .",
          52, 0.7);
    Strings(m, 0, step, ". . . . . . . . | D3 . a3 . . . . . | . . . . . . . . | c4 . . a3 . . . . | . . . . . . . .",
            0.7, 0.4, -0.2, 3.5);
    Strings(m, 5 * bar, step,
            ". . . . D3 . . . | . . eb3 . d3 . . . | . . . . . . . . | a3 . . g3 . . d3 . | . . . . . . . .", 0.7, 0.4,
            0.2, 3.5);
    Flute(m, 2 * bar, step, ". . . . a4 . . . | . g4 . . . _ . .", 0.2, 0.5);  // far off
    Flute(m, 7 * bar, step, "d5 . . . . c5 . . | a4 . . . . . _ .", 0.16, 0.5);
    Bow(m, bar, 3 * bar, "d2 a2", 0.05, 300);
    Bow(m, 6 * bar, 3 * bar, "d2 g2", 0.05, 300);
    return Wrap(AddRoom(m, 0.4, HallAnswer), 10 * bar);
}

// 120 beats a minute, 16 bars in four parts: the pulse thickens from part to part, then falls back to its bare start.
Sound AlertMusic() {
    // Sixteen steps make a bar of 2 s, a part is 8 s, the loop 32 s. The scores hold two bars,
    // hence two halves for each part.
    constexpr double step = 0.125, part = 4 * 16 * step;
    Sound m(2);
    constexpr std::string_view heart = "X . . x . . . . X . . x . . . . | X . . x . . . . X . . x . . x .";
    constexpr std::string_view skin = ". . . . X . . x . . . . X . x . | . . . . X . . x . . x . X x x x";
    constexpr std::string_view low =
        "D2 . d2 d2 . d2 . d2 D2 . d2 d2 . d2 F2 . | D2 . d2 d2 . d2 . d2 D2 . d2 d2 Eb2 . C2 .";
    constexpr std::string_view high = ". d4 . d4 . . d4 . . d4 . d4 . f4 . . | . d4 . d4 . . d4 . . d4 . eb4 . . c4 .";
    for (int p = 0; p < 4; ++p)
        for (int half = 0; half < 2; ++half) {
            const double at = p * part + half * part / 2;
            Drums(m, at, step, heart, 52, 0.9);
            // p drives the build-up: gain goes from 0.5 to 0.74 and bright from 0.25 to 0.61. The
            // short ring keeps notes 0.125 s apart from blurring.
            Strings(m, at, step, low, 0.5 + 0.08 * p, 0.25 + 0.12 * p, -0.15, 0.5);
            Strings(m, at, step, high, 0.3 + 0.06 * p, 0.45 + 0.12 * p, 0.3, 0.35);
            if (p > 0)
                Rattle(m, at, step, "x . x X x . x X x . x X x . x X | x . x X x . x X x . x X x X x X", 0.1 + 0.03 * p,
                       0.5);
            // Enters at 12 s, halfway through the second part; the layers below follow at 16 s and
            // 24 s.
            if (p > 1 || (p == 1 && half)) Drums(m, at, step, skin, 112, 0.5, 0.35);
            if (p > 1)
                Strings(m, at, step, "A3 . . . . . G3 . . . . . a3 . . . | C4 . . . . . A3 . . . . . eb4 . d4 .", 0.4,
                        0.7, 0.4, 1.2);
            if (p == 3)
                Drums(m, at, step, "x . x x . x x . x . x x . x X X | x . x x . x x . x x x x X X X X", 168, 0.3,
                      -0.45);
        }
    for (int p = 0; p < 4; ++p) {
        // Bow adds a tail of 0.8 s. So this chord lasts 8.3 s and overlaps the next part, while
        // the higher one below ends on the part's boundary.
        Bow(m, p * part, part - 0.5, p % 2 ? "d2 eb3" : "d2 a2", 0.07 + 0.02 * p, 350 + 130 * p);
        Bow(m, p * part + part / 2, part / 2 - 0.8, p % 2 ? "a3 eb4" : "a3 d4", 0.05 + 0.015 * p, 900);
    }
    return Wrap(AddRoom(m, 0.18, HallAnswer), 4 * part);
}

// The tune's first notes, answered upwards and closed on a bright chord.
Sound WinPhrase() {
    Sound m(2);
    Drums(m, 0, 0.15, "x x X . . . X . . . . . X", 58, 0.9);
    Strings(m, 0.3, 0.15, "D3 . A3 . C4 . D4 . F#4 . A4", 0.8, 0.75, 0, 3);
    // Steps of 0.03 s make a strum, placed on the A4 that ends the line above: 0.3 + 10 * 0.15 =
    // 1.8.
    Strings(m, 1.8, 0.03, "D3 A3 D4 F#4 A4 D5", 0.6, 0.8, 0, 3.2);
    Rattle(m, 0.3, 0.15, "x . X . x . X . x x X", 0.15, 0.4);
    Flute(m, 2.7, 0.3, "a5 . f#5 . g5 . e5 . f#5 . . d5 . . . _", 0.4);
    Strings(m, 4.2, 0.3, "G2 . d3 . B3 . D3 . A3 . F#4 .", 0.5, 0.5, -0.2, 3);
    Bow(m, 0.9, 3, "d2 a2 f#3 d4", 0.16, 900);
    Bow(m, 4.1, 1.1, "g2 d3 b3", 0.13, 800);
    Bow(m, 5.4, 3, "d2 a2 f#3", 0.13, 700);
    return AddRoom(m, 0.35, HallAnswer);
}

// The tune's first notes again, downwards, and no bright third to end on.
Sound LosePhrase() {
    Sound m(2);
    Drums(m, 0, 0.3, "X . . . x . . . X . . .", 50, 0.8);
    Strings(m, 0.15, 0.3, "D4 . C4 . A3 . F3 . Eb3 . D3 .", 0.7, 0.4, 0, 3);
    Flute(m, 3.9, 0.4, "a4 . g4 f4 . e4 . d4 . . . _", 0.35);
    // With its tail this chord sounds until 4.5 s, and the next begins at 3.9, so no gap opens
    // between them.
    Bow(m, 0.3, 3.4, "d2 a2 f3", 0.13, 480);
    Bow(m, 3.9, 1.8, "bb1 f2 d3", 0.12, 480);
    Bow(m, 6, 2.2, "d2 a2", 0.12, 380);
    return AddRoom(m, 0.4, HallAnswer);
}

// Beds without a beat, to lie under or beside the music: bowed notes that come and go in a time of their own.
Sound CalmBed() {
    constexpr double length = 24;
    Sound m(2);
    // Each chord sounds for 9.3 s but the next comes after 8, so they overlap. The last passes 24
    // s, which leaves its end to Wrap.
    for (auto [at, chord] : {std::pair{0.0, "d3 a3"}, {8.0, "d3 e4"}, {16.0, "c3 a3"}})
        Bow(m, at, 8.5, chord, 0.1, 600);
    return Wrap(AddRoom(m, 0.4, HallAnswer), length);
}

Sound AlarmBed() {
    constexpr double length = 24;
    Sound m(2);
    for (auto [at, chord] :
         {std::pair{0.0, "d2 eb3 a3"}, {6.0, "d2 eb3 bb3"}, {12.0, "d2 e3 a3"}, {18.0, "c#2 eb3 a3"}})
        Bow(m, at, 6.5, chord, 0.12, 800);
    Noise noise(3);
    for (double side : {-0.6, 0.6}) {  // a shiver on the thinnest string
        Oscillator string;
        Drift shake(uint32_t(9 + side * 5), 14);
        m.Add(Make(length,
                   [&](double t) {
                       // The squared sine is zero at 0, 6, 12, 18 and 24 s: the shiver fades out
                       // at each chord change and leaves no step at the loop's seam.
                       return string.Sine(Pitch("a5") * (1 + 0.004 * shake())) * std::pow(std::sin(turn * t / 12), 2) *
                              (0.7 + 0.3 * shake());
                   }),
              0, 0.012, side);
    }
    return Wrap(AddRoom(m, 0.35, HallAnswer), length);
}

}
