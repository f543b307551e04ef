// The bars of a written line, "| c4 - [d e] f |": what stands in a bar shares its time evenly, and so does what stands
// in brackets.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

namespace mirewell::sound {

using Words = std::vector<std::string_view>;

// Words stand between spaces; bar lines and brackets are words of their own. "#" at a word's start begins a remark.
Words wordsOf(std::string_view line);

class Bars {
 public:
  using Take = std::function<void(std::string_view sign, double at, double beats)>;

  // `before` bars have been written already. `take` gets every sign in its order; marks ("@60") last no time.
  Bars(int beatsInBar, int before, Take take) : beats_(beatsInBar), count_(before), take_(std::move(take)) {}

  // `words` begins with a "|". Gives the number of bars written by now. Throws std::invalid_argument.
  int read(std::span<const std::string_view> words);

 private:
  void readBar(std::span<const std::string_view> bar);
  void share(std::span<const std::string_view> words, double at, double beats);

  int beats_, count_;
  Take take_;
};

}  // namespace mirewell::sound
