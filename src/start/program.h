// What every program of the project does around its work: `--help`, wrong words, and a failure in one line.
#pragma once

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <filesystem>
#include <iostream>
#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

namespace mirewell {

using Words = std::vector<std::string>;

// A command line that cannot be carried out.
struct Misuse : std::runtime_error {
  using std::runtime_error::runtime_error;
};

inline int64_t numberIn(const std::string& word, int64_t lowest, int64_t highest = std::numeric_limits<int>::max()) {
  int64_t value = 0;
  const auto [end, failure] = std::from_chars(word.data(), word.data() + word.size(), value);
  if (failure != std::errc() || end != word.data() + word.size() || value < lowest || value > highest) {
    throw Misuse(word + " is no number from " + std::to_string(lowest) + " to " + std::to_string(highest));
  }
  return value;
}

// The word after an option; `option` moves on to it.
inline const std::string& valueOf(Words::const_iterator& option, const Words& words) {
  if (option + 1 == words.end()) throw Misuse(*option + " needs a value");
  return *++option;
}

// The whole of a `main`. Ends with what `run` gives, with 1 when that fails, and with 2 after a misuse.
inline int runProgram(int count, char** line, const char* usage, int (*run)(const Words&)) {
  const std::string name = std::filesystem::path(line[0]).filename();
  const Words words(line + 1, line + count);
  if (std::ranges::count(words, "--help") > 0) {
    std::cout << usage;
    return 0;
  }
  try {
    return run(words);
  } catch (const Misuse& misuse) {
    std::cerr << name << ": " << misuse.what() << "\n`" << name << " --help` says how it is used.\n";
    return 2;
  } catch (const std::exception& failure) {
    std::cerr << name << ": " << failure.what() << '\n';
    return 1;
  }
}

}  // namespace mirewell
