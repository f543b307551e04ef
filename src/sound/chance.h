// Random numbers that are the same on every machine, so that a piece sounds alike wherever it is built.
#pragma once

#include <cstdint>

namespace mirewell::sound {

class Chance {
 public:
  explicit Chance(uint32_t seed) : state_(seed * 2654435769u + 1) {}

  // From -1 to 1.
  float swing() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    return static_cast<float>(static_cast<int32_t>(state_)) * 0x1p-31f;
  }
  // From 0 to 1.
  float share() { return (swing() + 1) / 2; }

 private:
  uint32_t state_;
};

}  // namespace mirewell::sound
