#pragma once
// Building blocks for made sounds: noise, filters, oscillators, strings, drums, metal, rooms.
#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <cstdint>
#include <initializer_list>
#include <numbers>
#include <span>
#include <vector>

namespace synth {

constexpr int rate = 48000;
constexpr double turn = 2 * std::numbers::pi;
using Wave = std::vector<float>;

// A wave from a function of the time in seconds.
template<class F>
Wave Make(double seconds, F sample) {
    Wave wave(size_t(seconds * rate));
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = float(sample(double(i) / rate));
    return wave;
}

// White noise from -1 to 1. The same seed always gives the same sound, if no call draws two numbers in its
// arguments: their order is the compiler's choice.
struct Noise {
    uint32_t state;
    explicit Noise(uint32_t seed) : state(seed * 2654435761u + 97u) {}
    double operator()() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        return state / 2147483648.0 - 1;
    }
    double Between(double low, double high) { return low + (high - low) * ((*this)() + 1) / 2; }
};

// A smooth random walk from -1 to 1 that turns about `hz` times a second: gusts, trembling, jitter.
struct Drift {
    Noise noise;
    double hz, at = 1, from = 0, to = 0;
    Drift(uint32_t seed, double turns) : noise(seed), hz(turns) {}
    double operator()() {
        if ((at += hz / rate) >= 1) at -= int(at), from = to, to = noise();
        return from + (to - from) * at * at * (3 - 2 * at);
    }
};

// A smooth way through (time, value) points.
using Point = std::array<double, 2>;
inline double Curve(double t, std::span<const Point> points) {
    auto before = points.begin();
    for (auto p = before; p != points.end(); before = p++) {
        if (t >= (*p)[0]) continue;
        if (p == before) return (*p)[1];
        const double x = (t - (*before)[0]) / ((*p)[0] - (*before)[0]);
        return (*before)[1] + ((*p)[1] - (*before)[1]) * x * x * (3 - 2 * x);
    }
    return (*before)[1];
}
inline double Curve(double t, std::initializer_list<Point> points) {
    return Curve(t, std::span(points.begin(), points.size()));
}

// Falls to 1/1000 after `seconds`.
inline double Fall(double t, double seconds) { return std::exp(-6.9 * t / seconds); }

// Low, band and high pass at once; the frequency may change at every sample.
struct Filter {
    double s1 = 0, s2 = 0, low = 0, band = 0, high = 0, tuned = 0, g = 0;
    Filter& operator()(double x, double hz, double q = 0.7) {
        if (hz != tuned) tuned = hz, g = std::tan(turn / 2 * std::clamp(hz, 10.0, 0.45 * rate) / rate);
        const double k = 1 / q;
        const double v1 = (s1 + g * (x - s2)) / (1 + g * (g + k)), v2 = s2 + g * v1;
        s1 = 2 * v1 - s1, s2 = 2 * v2 - s2;
        low = v2, band = k * v1, high = x - k * v1 - v2;
        return *this;
    }
};

struct Oscillator {
    double phase = 0;
    double Step(double hz) { return phase += hz / rate, phase -= int(phase), phase; }
    double Sine(double hz) { return std::sin(turn * Step(hz)); }
    double Saw(double hz) {  // edges smoothed, so that high notes don't alias
        const double d = hz / rate, p = Step(hz);
        double edge = 0;
        if (p < d) edge = 2 * p / d - p * p / d / d - 1;
        if (p > 1 - d) edge = (p - 1) * (p - 1) / d / d + 2 * (p - 1) / d + 1;
        return 2 * p - 1 - edge;
    }
};

// One or two channels; parts are laid in at a time, with a gain and a place from -1 (left) to 1 (right).
struct Sound {
    std::vector<Wave> channels;
    explicit Sound(int count, double seconds = 0) : channels(count, Wave(size_t(seconds * rate))) {}
    Sound& Add(const Wave& part, double at = 0, double gain = 1, double place = 0) {
        const size_t start = size_t(std::max(0.0, at) * rate + 0.5);
        for (size_t c = 0; c < channels.size(); ++c) {
            const double angle = (place + 1) * turn / 8;
            const double g =
                channels.size() == 1 ? gain : gain * std::sqrt(2) * (c ? std::sin(angle) : std::cos(angle));
            if (channels[c].size() < start + part.size()) channels[c].resize(start + part.size());
            for (size_t i = 0; i < part.size(); ++i) channels[c][start + i] += float(g * part[i]);
        }
        return *this;
    }
};

// Struck metal, wood or skin: sines that die away, each {ratio to the base, gain, seconds to 1/1000}.
Wave Struck(double hz, std::initializer_list<std::array<double, 3>> modes);

// A gut string: a noise burst runs round a loop that dulls it. `bright` 0 to 1.
Wave Pluck(double hz, double seconds, double bright, uint32_t seed);

// A big skin drum: the pitch sags after the stroke, higher modes die first, a hand's slap on top.
Wave Drum(double hz, double force, uint32_t seed);

// In-place Fourier transform; the length is a power of two.
void Fourier(std::vector<std::complex<double>>& a, bool back);

// The wave as it sounds in a place whose answer to one clap is `answer`.
Wave Convolve(const Wave& wave, const Wave& answer);

// Answer of a place: {seconds, gain, highest frequency} for each single echo, in turn from the left and the right (odd
// and even seeds), then a wash that swells in, darkens and dies away in `seconds`.
Wave Room(std::initializer_list<std::array<double, 3>> echoes, double wash, double seconds, double bright,
          uint32_t seed);

// Adds the place's sound to each channel, a different wash for left and right.
template<class Place>
Sound& AddRoom(Sound& sound, double amount, Place answer) {
    for (uint32_t c = 0; c < sound.channels.size(); ++c) {
        auto& dry = sound.channels[c];
        Wave tail = Convolve(dry, answer(c + 1));
        for (size_t i = 0; i < tail.size(); ++i) tail[i] = float(amount * tail[i] + (i < dry.size() ? dry[i] : 0));
        dry = std::move(tail);
    }
    return sound;
}

// Loops. Music and single events: what rings on after the end is laid over the start.
Sound& Wrap(Sound& sound, double seconds);

// Steady noise: make it `fade` seconds longer than the loop; the surplus is blended into the start.
Wave Blend(Wave wave, double fade);

}
