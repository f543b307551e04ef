// The game's one source of chance. Rules get it passed in; tests seed it.
#pragma once

#include <cstdint>

namespace mirewell {

class Random {
 public:
  explicit Random(uint64_t seed) : state_(seed) {}

  // A whole number from `lowest` to `highest`, both included.
  int between(int lowest, int highest) {
    const auto span = static_cast<uint64_t>(static_cast<int64_t>(highest) - lowest + 1);
    return static_cast<int>(lowest + static_cast<int64_t>((next() >> 32) * span >> 32));
  }
  // The place of one entry of a list that is not empty.
  auto among(auto& list) { return list.begin() + between(0, static_cast<int>(list.size()) - 1); }
  // From 0 up to, but not including, 1.
  float share() { return static_cast<float>(next() >> 40) * 0x1p-24f; }

 private:
  uint64_t next() {
    uint64_t z = state_ += 0x9e3779b97f4a7c15;
    z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
    z = (z ^ z >> 27) * 0x94d049bb133111eb;
    return z ^ z >> 31;
  }
  uint64_t state_;
};

}  // namespace mirewell
