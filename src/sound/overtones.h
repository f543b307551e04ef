// The strengths of an instrument's overtones, which give it its timbre.
#pragma once

#include <numbers>
#include <vector>

#include "sound/chance.h"
#include "sound/instrument.h"

namespace mirewell::sound {

constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float highestOvertone = 15000;  // Hz; higher ones are hardly heard, and would alias

// How strong the `number`th overtone is, which sounds at `hertz`. `tilt` is that of the layer, or a darker one.
float overtone(const Layer& layer, int number, float hertz, float tilt);

// `length` samples of a note's wave, which repeats after `period` samples. All such waves are equally loud. The
// overtones begin in phase, or with random phases when `chance` is given.
std::vector<float> waveOf(const Layer& layer, float hertz, float tilt, float period, size_t length,
                          Chance* chance = nullptr);

}  // namespace mirewell::sound
