// The overtones of an instrument: what makes an oboe no flute.
#pragma once

#include <numbers>
#include <vector>

#include "sound/chance.h"
#include "sound/instrument.h"

namespace mirewell::sound {

constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float highestOvertone = 15000;  // Hz; above it hardly anybody hears, and samples would fold it back

// How strong the `number`th overtone is, which sounds at `hertz`. `tilt` is that of the layer, or a darker one.
float overtone(const Layer& layer, int number, float hertz, float tilt);

// `length` samples of a note's wave, which repeats after `period` samples and is as loud as every other. Its overtones
// begin together, or each at its own moment when there is `chance`.
std::vector<float> waveOf(const Layer& layer, float hertz, float tilt, float period, size_t length,
                          Chance* chance = nullptr);

}  // namespace mirewell::sound
