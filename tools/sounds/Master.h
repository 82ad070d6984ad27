#pragma once
// From a raw sound to a finished file: loudness, peaks, loop seam, and the figures that stand in for ears.
#include <string>

#include "Synth.h"

namespace synth {

inline double Decibels(double x) { return 20 * std::log10(std::max(x, 1e-9)); }
inline double Gain(double decibel) { return std::pow(10, decibel / 20); }

double Peak(const Sound& sound);

// Loudness in LUFS (ITU-R BS.1770). `whole`: gated mean over the sound, for music; otherwise its loudest 0.4 s.
// `above`: only what lies over that frequency, for what a phone's speaker can play.
double Loudness(const Sound& sound, bool whole, double above = 0);

// Takes out what lies under 25 Hz, cuts a silent end, sets the loudness, and bends down what would pass `ceiling`.
void Master(Sound& sound, double lufs, double ceiling, bool loop);

void Write(const std::string& path, const Sound& sound, double quality);

Sound Read(const std::string& path);

// The step from the last sample to the first, against the biggest step within 5 ms on both sides: about 1 or less is
// unheard.
double Seam(const Sound& sound);

// 0: both sides the same; 1: nothing in common.
double Width(const Sound& sound);

}
