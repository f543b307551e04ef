// Which way includes may point: only down, and never from one feature to another.
#include <gtest/gtest.h>

#include <map>

#include "written_names.h"

namespace mirewell {
namespace {

// A folder without an entry counts as a feature on floor 8, above frame and below start. A new
// feature therefore needs no entry, while a new shared folder does.
int floorOf(const std::string& folder) {
  static const std::map<std::string, int> floors{{"engine", 0},     {"sound", 0},   {"display", 1}, {"core", 1},
                                                 {"records", 2},    {"backend", 3}, {"economy", 4}, {"battle", 5},
                                                 {"characters", 6}, {"frame", 7},   {"start", 9}};
  constexpr int features = 8;
  return floors.contains(folder) ? floors.at(folder) : features;
}

TEST(House, IncludesPointDown) {
  for (const auto& room : std::filesystem::directory_iterator(gameFolder() + "/src")) {
    const std::string folder = room.path().filename();
    for (const std::string& used : namesWritten("src/" + folder, R"(#include "(\w+)/)")) {
      // The comparison is strict, so two features (8 and 8) may not include each other, nor may
      // engine and sound, which share floor 0.
      EXPECT_TRUE(used == folder || floorOf(used) < floorOf(folder)) << folder << " includes " << used;
    }
  }
}

}  // namespace
}  // namespace mirewell
