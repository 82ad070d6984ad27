// Sounds to look at: picture <out.png> <sound>... draws each one's wave and, below, its spectrum from 30 Hz to
// 18 kHz (lines at 100 Hz, 1 and 10 kHz; ticks at each 0.1, 1 or 10 seconds; 75 dB from black to white).
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <cstdio>

#include "Master.h"

using namespace synth;

constexpr int wide = 480, tall = 90, deep = 380;

int main(int count, char** words) {
    if (count < 3) return std::puts("picture <out.png> <sound>..."), 2;
    // Adding 3 rounds the rows up: five sounds give four across, two rows and an image of 1920 by
    // 940, where unused fields stay black.
    const int sounds = count - 2, across = std::min(sounds, 4), rows = (sounds + 3) / 4, width = across * wide,
              height = rows * (tall + deep);
    std::vector<unsigned char> image(size_t(width * height * 3));
    // Clamps the colour but not the place, so x and y have to lie inside the image.
    const auto dot = [&](int x, int y, double r, double g, double b) {
        auto* at = &image[size_t((y * width + x) * 3)];
        for (double c : {r, g, b}) *at++ = (unsigned char)(255 * std::clamp(c, 0.0, 1.0));
    };
    for (int s = 0; s < sounds; ++s) {
        const Sound sound = Read(words[s + 2]);
        Wave wave = sound.channels[0];
        // For a mono sound both terms are the same wave, so the mean changes nothing.
        for (size_t i = 0; i < wave.size(); ++i) wave[i] = (wave[i] + sound.channels.back()[i]) / 2;
        const int left = s % 4 * wide, top = s / 4 * (tall + deep);
        const double seconds = double(wave.size()) / rate,
                     tick = seconds > 12    ? 10
                            : seconds > 1.5 ? 1
                                            : 0.1,
                     hop = double(wave.size()) / (wide - 4);
        std::vector<double> level(size_t(wide * deep), -200);
        double most = -200;
        for (int x = 0; x < wide - 4; ++x) {
            float low = 0, high = 0;
            for (size_t i = size_t(x * hop); i < std::min(wave.size(), size_t((x + 1) * hop) + 1); ++i)
                low = std::min(low, wave[i]), high = std::max(high, wave[i]);
            for (int y = 0; y < tall; ++y) {
                const double at = 1 - 2.0 * y / tall;
                // The margins make a band of at least 0.024, wider than one row's 0.022, so each
                // column within range gets a dot.
                if (at <= high + 0.012 && at >= low - 0.012) dot(left + x, top + y, 0.95, 0.75, 0.35);
            }
            for (size_t size :
                 {8192u, 2048u, 512u}) {  // long windows tell low tones apart, short ones show when a click came
                std::vector<std::complex<double>> part(size);
                // Dividing by size gives a steady tone the same strength in all three windows, so
                // their bands can share one scale. Places outside the sound stay zero.
                for (size_t i = 0; i < size; ++i) {
                    const long at = long((x + 0.5) * hop) + long(i) - long(size / 2);
                    if (at >= 0 && at < long(wave.size()))
                        part[i] = wave[size_t(at)] * (1 - std::cos(turn * double(i) / double(size))) / double(size);
                }
                Fourier(part, false);
                for (int y = 0; y < deep; ++y) {
                    const double hz = 30 * std::pow(600, 1 - double(y) / deep);
                    // Each row is filled by exactly one window: under 300 Hz the longest, under
                    // 2500 Hz the middle one, above that the shortest.
                    if (size != (hz < 300 ? 8192u : hz < 2500 ? 2048u : 512u)) continue;
                    // At 48 kHz, 1000 Hz lies at bin 42.67 of 2048, so a third comes from bin 42
                    // and two thirds from 43.
                    const double bin = hz * double(size) / rate, next = bin - int(bin);
                    const double power =
                        std::norm(part[size_t(bin)]) * (1 - next) + std::norm(part[size_t(bin) + 1]) * next;
                    most = std::max(most, level[size_t(y * wide + x)] = 10 * std::log10(power + 1e-20));
                }
            }
        }
        for (int y = 0; y < deep; ++y)
            for (int x = 0; x < wide - 4; ++x) {
                // Needs the final most, so it waits until all columns are measured. The scale
                // hangs on each sound's own loudest point: 37.5 dB below it gives 0.5, and
                // brightness cannot be compared between sounds.
                const double v = std::clamp(1 + (level[size_t(y * wide + x)] - most) / 75, 0.0, 1.0);
                dot(left + x, top + tall + y, v * 1.6, v * v * 1.15, 0.45 * std::sin(v * 3) + v * v * v * v * 0.9);
            }
        // The inverse of the row formula above: 100 Hz falls on row 308 of 380. Drawn last, so the
        // lines lie over the spectrum.
        for (double hz : {100.0, 1000.0, 10000.0})
            for (int x = 0; x < wide - 4; x += 6)
                dot(left + x, top + tall + int(deep * (1 - std::log(hz / 30) / std::log(600))), 0.5, 0.7, 0.71);
        for (double t = tick; t < seconds; t += tick)
            for (int y = 0; y < 8; ++y)
                dot(left + int(t / seconds * (wide - 4)), top + tall + deep - 1 - y, 0.9, 0.91, 0.92);
    }
    return stbi_write_png(words[1], width, height, 3, image.data(), width * 3) ? 0 : 1;
}
