// Loudness as people hear it, and a limiter that keeps a recording below its ceiling.
#pragma once

#include "sound/stereo.h"

namespace mirewell::sound {

// In LUFS, the unit of broadcasting: quiet passages do not count, deep tones count less.
float loudness(const Stereo& sound);

// Raises or lowers the band around `middle` Hz, about two octaves wide.
void shapeBand(Stereo& sound, double middle, double decibels);

// Brings a recording to this loudness and holds its peaks below `ceiling` (0 to 1).
void master(Stereo& sound, float wanted, float ceiling);

struct Measure {
  float seconds = 0;
  float peak = 0;                        // dB below full scale
  float loudness = 0;                    // LUFS
  float silentStart = 0, silentEnd = 0;  // seconds below -60 dB
  float seam = 0;                        // the step from the last sample to the first, against the largest step inside
};
Measure measure(const Stereo& sound);

}  // namespace mirewell::sound
