/*
 * Turns formulas and seeded noise into waves, then gives them space or makes them loop. Struck,
 * Pluck and Drum compute notes sample by sample. Room makes a place's answer, and Convolve lays it
 * on a dry wave by way of Fourier. Wrap and Blend cut a sound to the length at which it repeats.
 */
#include "Synth.h"

#include <bit>

namespace synth {

// The longest mode sets the length, so an empty list gives an empty wave.
Wave Struck(double hz, std::initializer_list<std::array<double, 3>> modes) {
    double longest = 0;
    for (auto& m : modes) longest = std::max(longest, m[2]);
    return Make(longest, [&](double t) {
        double sum = 0;
        for (auto& m : modes) sum += m[1] * std::sin(turn * hz * m[0] * t) * Fall(t, m[2]);
        return sum * std::min(1.0, t * 2000);
    });
}

Wave Pluck(double hz, double seconds, double bright, uint32_t seed) {
    Noise noise(seed);
    const double period = rate / hz - 0.5;  // the loop's averaging takes half a sample
    const size_t whole = size_t(period);
    // At 440 Hz the period is 108.59 samples: the loop holds 109, and 0.59 of the oldest sample
    // plus 0.41 of the next gives that delay, which keeps the string in tune. `keep` leaves 1/1000
    // after hz * seconds passes.
    const double part = period - double(whole), keep = std::pow(0.001, 1 / (hz * seconds));
    Wave loop(whole + 1);
    Filter soft;
    for (auto& x : loop) x = float(soft(noise(), 700 + 7000 * bright).low);
    const size_t pick = std::max<size_t>(1, whole / 7);  // plucked near the bridge: a comb in the burst
    const Wave burst = loop;
    // Reads from a copy because the loop changes underway. Differences round a ring sum to zero,
    // so no constant offset remains.
    for (size_t i = 0; i < loop.size(); ++i) loop[i] = burst[i] - burst[(i + pick) % burst.size()];
    size_t at = 0;
    double last = 0;
    Filter body1, body2;
    return Make(seconds, [&](double t) {
        const size_t next = (at + 1) % loop.size();
        const double x = loop[at] * part + loop[next] * (1 - part);
        loop[at] = float(keep * (x + last) / 2);
        last = x, at = next;
        const double wood = body1(x, 190, 3).band * 0.9 + body2(x, 420, 4).band * 0.6;
        return (0.6 * x + wood) * std::min(1.0, (seconds - t) * 20);
    });
}

Wave Drum(double hz, double force, uint32_t seed) {
    Noise noise(seed);
    Filter slap;
    std::array<double, 5> phase{};
    constexpr std::array<double, 5> ratio{1, 1.59, 2.14, 2.65, 3.16}, gain{0.7, 0.7, 0.5, 0.4, 0.3},
        length{0.9, 0.5, 0.4, 0.3, 0.25};
    return Make(1.2, [&](double t) {
        double sum = 0;
        for (int m = 0; m < 5; ++m) {
            // Phase is summed step by step because the pitch moves: at force 1 it starts 35% high
            // and settles within about 0.12 s.
            phase[m] += hz * ratio[m] * (1 + 0.35 * force * Fall(t, 0.12)) / rate;
            sum += gain[m] * (m ? force : 1) * std::sin(turn * phase[m]) * Fall(t, length[m]);
        }
        sum += slap(noise(), 500 + 1800 * force, 0.8).band * 1.1 * force * Fall(t, 0.07);
        return std::tanh(1.3 * sum) * force * std::min(1.0, t * 1500) * std::min(1.0, (1.2 - t) * 20);
    });
}

void Fourier(std::vector<std::complex<double>>& a, bool back) {
    const size_t n = a.size();
    for (size_t i = 1, j = 0; i < n; ++i) {
        size_t bit = n >> 1;
        // `j` counts with its bits reversed, carrying from the top down: for n = 8 it runs 4, 2,
        // 6, 1, 5, 3, 7.
        for (; j & bit; bit >>= 1) j ^= bit;
        if (i < (j ^= bit)) std::swap(a[i], a[j]);
    }
    thread_local std::vector<std::complex<double>> root;
    if (root.size() != n / 2) {
        root.resize(n / 2);
        for (size_t k = 0; k < n / 2; ++k) root[k] = std::polar(1.0, -turn * double(k) / double(n));
    }
    for (size_t half = 1; half < n; half *= 2)
        for (size_t i = 0; i < n; i += 2 * half)
            for (size_t k = 0; k < half; ++k) {
                const auto u = a[i + k], v = a[i + k + half],
                           w = back ? std::conj(root[k * (n / half / 2)]) : root[k * (n / half / 2)];
                const std::complex<double> turned(v.real() * w.real() - v.imag() * w.imag(),
                                                  v.real() * w.imag() + v.imag() * w.real());
                a[i + k] = u + turned, a[i + k + half] = u - turned;
            }
}

Wave Convolve(const Wave& wave, const Wave& answer) {
    // An answer of 48000 samples gives size 131072 and block 83072. A block and its tail fit in
    // one transform, so nothing wraps onto the start.
    const size_t size = std::bit_ceil(answer.size() * 2), block = size - answer.size();
    std::vector<std::complex<double>> room(answer.begin(), answer.end()), part;
    room.resize(size);
    Fourier(room, false);
    Wave out(wave.size() + answer.size());
    const auto at = [&](size_t i) { return i < wave.size() ? wave[i] : 0.0f; };
    for (size_t start = 0; start < wave.size(); start += 2 * block) {  // two blocks at once, as real and imaginary part
        part.assign(size, 0);
        // The answer is real, so filtering by it keeps the two parts apart.
        for (size_t i = 0; i < block; ++i) part[i] = {at(start + i), at(start + block + i)};
        Fourier(part, false);
        for (size_t i = 0; i < size; ++i) part[i] *= room[i];
        Fourier(part, true);
        for (size_t i = 0; i < size; ++i) {
            // Fourier leaves its way back unscaled, hence the division.
            if (start + i < out.size()) out[start + i] += float(part[i].real() / double(size));
            if (start + block + i < out.size()) out[start + block + i] += float(part[i].imag() / double(size));
        }
    }
    return out;
}

Wave Room(std::initializer_list<std::array<double, 3>> echoes, double wash, double seconds, double bright,
          uint32_t seed) {
    Noise noise(seed);
    Filter dark;
    Sound answer(1);
    answer.Add(Make(seconds, [&](double t) {
        return wash * 0.05 * dark(noise(), 200 + bright * Fall(t, seconds * 1.5), 0.6).low * Fall(t, seconds) *
               std::min(1.0, t * 12);
    }));
    // Seed 2 gives the first echo full gain and seed 1 gives it 0.45; the next echo swaps them.
    bool isOurs = seed % 2;  // one wall stands to the left, the next to the right
    for (const auto& echo : echoes) {
        isOurs = !isOurs;
        Filter air;  // an echo comes off a rough wall: a burst, not one click, and the longer the farther it is
        const double late = noise.Between(0, 0.012);
        // An echo at 0.5 s gets a burst of 0.095 s at force 0.128: longer but quieter, so its
        // energy stays about the same.
        const double burst = 0.025 + 0.14 * echo[0], force = 0.25 * std::sqrt(0.025 / burst);
        answer.Add(Make(burst * 1.2, [&](double t) { return air(noise() * Fall(t, burst), echo[2]).low * force; }),
                   echo[0] + late, isOurs ? echo[1] : 0.45 * echo[1]);
    }
    return answer.channels[0];
}

Sound& Wrap(Sound& sound, double seconds) {
    const size_t length = size_t(seconds * rate + 0.5);
    for (auto& wave : sound.channels) {
        // A tail longer than the loop folds over as often as needed. `seconds` must come to at
        // least one sample.
        for (size_t i = length; i < wave.size(); ++i) wave[i % length] += wave[i];
        wave.resize(length);
    }
    return sound;
}

Wave Blend(Wave wave, double fade) {
    // A 12 s wave with a 2 s fade leaves 10 s. The first sample becomes the one that followed the
    // last kept, so the loop joins without a jump.
    const size_t n = size_t(fade * rate), length = wave.size() - n;
    for (size_t i = 0; i < n; ++i) {
        const double x = double(i) / double(n) * turn / 4;
        wave[i] = float(wave[i] * std::sin(x) + wave[length + i] * std::cos(x));
    }
    wave.resize(length);
    return wave;
}

}
