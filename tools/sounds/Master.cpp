/*
 * Levels a raw sound, moves it to and from disk, and measures it. Master trims and filters in
 * place, then takes turns between Loudness and a peak limiter; the measuring functions leave the
 * sound unchanged. Lengths are taken from channels[0], so a sound needs at least one channel, and
 * its channels must be equally long. Write and Read convert between one wave per channel and the
 * file's interleaved frames.
 */
#include "Master.h"

#include <sndfile.h>

#include <stdexcept>

namespace synth {

double Peak(const Sound& sound) {
    float most = 0;
    for (auto& wave : sound.channels)
        for (float x : wave) most = std::max(most, std::abs(x));
    return most;
}

double Loudness(const Sound& sound, bool whole, double above) {
    constexpr size_t hop = rate / 10;
    // Slots of 0.1 s. There are at least four, so a sound under 0.4 s still yields one block, its
    // missing slots counting as silence.
    std::vector<double> power(std::max<size_t>(4, sound.channels[0].size() / hop + 1));
    for (auto& wave : sound.channels) {
        double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
        Filter first, second;
        for (size_t i = 0; i < wave.size(); ++i) {
            double x = wave[i];
            if (above > 0) x = second(first(x, above).high, above).high;
            // Two recursive filters in a row, their state in a1, a2 and b1, b2. The coefficients
            // fit one sample rate only, so a change of rate needs new ones.
            const double a = x + 1.69065929318241 * a1 - 0.73248077421585 * a2;
            const double shelf = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
            a2 = a1, a1 = a;
            const double b = shelf + 1.99004745483398 * b1 - 0.99007225036621 * b2, y = b - 2 * b1 + b2;
            b2 = b1, b1 = b;
            power[i / hop] += y * y / hop;
        }
    }
    std::vector<double> blocks;
    for (size_t i = 0; i + 4 <= power.size(); ++i)
        blocks.push_back((power[i] + power[i + 1] + power[i + 2] + power[i + 3]) / 4);
    const auto level = [](double p) { return -0.691 + 10 * std::log10(std::max(p, 1e-12)); };
    if (!whole) return level(*std::max_element(blocks.begin(), blocks.end()));
    double mean = 0;
    // The first round drops blocks at or under -70, the second those 10 or more below the mean of
    // what was left. A mean of -20 puts that floor at -30, so pauses do not pull music down.
    for (double gate : {-70.0, -10.0}) {
        const double floor = gate < -50 ? gate : level(mean) + gate;
        double sum = 0, count = 0;
        for (double p : blocks)
            if (level(p) > floor) sum += p, ++count;
        mean = count > 0 ? sum / count : 0;
    }
    return level(mean);
}

void Master(Sound& sound, double lufs, double ceiling, bool loop) {
    size_t n = sound.channels[0].size();
    if (!loop) {
        // About 63 dB under the peak. heard sees n by reference, so the test moves back with it; a
        // silent sound keeps one sample.
        const double silence = Peak(sound) / 1500;
        const auto heard = [&](const Wave& wave) { return std::abs(wave[n - 1]) > silence; };
        while (n > 1 && std::none_of(sound.channels.begin(), sound.channels.end(), heard)) --n;
        for (auto& wave : sound.channels) wave.resize(n);
    }
    for (auto& wave : sound.channels) {
        Filter rumble;
        if (loop)  // run in on the loop's own end, so that the seam stays whole
            for (size_t i = n - std::min<size_t>(n, rate); i < n; ++i) rumble(wave[i], 25);
        for (float& x : wave) x = float(rumble(x, 25).high);
        if (!loop)
            for (size_t i = 0; i < std::min<size_t>(n, 960); ++i) wave[n - 1 - i] *= float(i) / 960;
    }
    std::vector<double> bend(n);
    for (int round = 0; round < 5; ++round) {  // bending lowers the loudness a little: close in on it
        const double missing = lufs - Loudness(sound, loop), up = Gain(missing);
        // Round 0 runs even when the loudness fits, since the ceiling has not been applied yet.
        // Each full round ends with the limiter, so after five the ceiling holds even if the
        // loudness is not reached.
        if (round > 0 && std::abs(missing) < 0.01) break;
        for (auto& wave : sound.channels)
            for (float& x : wave) x *= float(up);
        for (size_t i = 0; i < n; ++i) {
            double most = 1e-9;
            for (auto& wave : sound.channels) most = std::max<double>(most, std::abs(wave[i]));
            // One factor for all channels keeps the stereo balance. With a ceiling of 0.9, a
            // sample of 1.8 gives 0.5.
            bend[i] = std::min(1.0, ceiling / most);
        }
        // Forwards, g climbs back slowly after a peak; backwards, it dips within milliseconds
        // before one. Taking the smaller value keeps bend from rising above what the ceiling
        // allows.
        double g = 1;
        for (int pass = 0; pass < 2; ++pass)  // a loop's end leads into its start
            for (size_t i = 0; i < n; ++i) g = bend[i] = std::min(bend[i], g + (1 - g) / (0.08 * rate));
        for (int pass = 0; pass < 2; ++pass)
            for (size_t i = n; i-- > 0;) g = bend[i] = std::min(bend[i], g + (1 - g) / (0.0015 * rate));
        for (auto& wave : sound.channels)
            for (size_t i = 0; i < n; ++i) wave[i] *= float(bend[i]);
    }
}

void Write(const std::string& path, const Sound& sound, double quality) {
    const int count = int(sound.channels.size());
    SF_INFO info{};
    info.samplerate = rate, info.channels = count, info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    std::vector<float> frames;
    for (size_t i = 0, n = sound.channels[0].size(); i < n;
         i += 4096) {  // in small parts: one big write can overrun the encoder's stack
        frames.clear();
        for (size_t k = i; k < std::min(i + 4096, n); ++k)
            for (auto& wave : sound.channels) frames.push_back(wave[k]);
        sf_writef_float(file, frames.data(), sf_count_t(frames.size()) / count);
    }
    sf_close(file);
}

Sound Read(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    std::vector<float> frames(size_t(info.frames * info.channels));
    sf_readf_float(file, frames.data(), info.frames);
    sf_close(file);
    Sound sound(info.channels);
    for (size_t i = 0; i < frames.size(); ++i) sound.channels[i % size_t(info.channels)].push_back(frames[i]);
    return sound;
}

double Seam(const Sound& sound) {
    double worst = 0;
    for (auto& wave : sound.channels) {
        double around = 1e-6;
        const size_t n = wave.size();
        // Indices wrap round the seam, and the seam's own step, i == n - 1, is left out. A seam
        // step of 0.02 against 0.04 gives 0.5.
        for (size_t i = n - 240; i < n + 240; ++i)
            if (i != n - 1) around = std::max<double>(around, std::abs(wave[(i + 1) % n] - wave[i % n]));
        worst = std::max(worst, std::abs(wave[0] - wave[n - 1]) / around);
    }
    return worst;
}

double Width(const Sound& sound) {
    if (sound.channels.size() < 2) return 0;
    double both = 0, left = 1e-9, right = 1e-9;
    for (size_t i = 0; i < sound.channels[0].size(); ++i) {
        const double l = sound.channels[0][i], r = sound.channels[1][i];
        both += l * r, left += l * l, right += r * r;
    }
    // One minus the correlation: a mere difference in level stays near 0, and opposite signs come
    // close to 2.
    return 1 - both / std::sqrt(left * right);
}

}
