#include "expedition/run/journey_map.h"

#include <stdexcept>

#include "expedition/run/draws.h"

namespace mirewell {
namespace {

constexpr size_t firstSpaces = 3;  // those that the head of a difficulty's list is kept from

bool among(const std::vector<int>& spaces, int space) { return std::ranges::count(spaces, space) > 0; }

}  // namespace

const std::vector<int>& JourneyMap::after(int space) {
  static const std::vector<int> fromStart{0, 1, 3};
  static const std::vector<std::vector<int>> next{
      {2, 3, 5},    {3, 6, 4},    {8, 5},       {5, 9, 6},    {6, 10, 7},   {8, 11, 9},   {9, 12, 10},
      {10, 13},     {14, 11},     {11, 15, 12}, {12, 16, 13}, {14, 17, 15}, {15, 18, 16}, {16, 19},
      {20, 17},     {17, 21, 18}, {18, 22, 19}, {20, 23, 21}, {21, 24, 22}, {22, 25},     {26, 23},
      {23, 27, 24}, {24, 28, 25}, {26, 29, 27}, {27, 30, 28}, {28, 31},     {29},         {29, 32, 30},
      {30, 33, 31}, {32},         {32, 34, 33}, {33},         {34},         {34},         {}};
  return space == start ? fromStart : next.at(static_cast<size_t>(space));
}

// The spaces are numbered row by row, three to a row but for the ends, where the roads run together.
int JourneyMap::rowOf(int space) { return space == start ? 0 : space == last ? rows - 1 : (space + 1) / 3 + 1; }

int JourneyMap::columnOf(int space) {
  if (space == start) return 2;
  if (space == last) return 3;
  if (space < 2) return 1 + 2 * space;
  if (space > 31) return 2 * (space - 31);
  return (space + 1) % 3 * 2 + rowOf(space) % 2;
}

JourneyMap::JourneyMap(const Difficulty& difficulty, int number, Random& random) : number_(number) {
  std::vector<SpaceType> pool;
  for (const SpaceShare& share : difficulty.spaces)
    pool.insert(pool.end(), static_cast<size_t>(share.count), share.type);
  for (size_t i = 0; i < last; ++i) types_[i] = drawOut(pool, random, i < firstSpaces ? difficulty.barredHead : 0);
  types_.back() = number < difficulty.maps ? SpaceType::NextStage : SpaceType::Boss;
}

// One sees two steps ahead, and does not forget what one has seen.
SpaceLook JourneyMap::look(int space) const {
  if (among(way_, space)) return SpaceLook::Current;
  if (among(next(), space)) return SpaceLook::Next;
  for (const int passed : way_) {
    for (const int step : after(passed)) {
      if (step == space || among(after(step), space)) return SpaceLook::Inactive;
    }
  }
  return SpaceLook::Hidden;
}

void JourneyMap::moveTo(int space) {
  if (!among(next(), space)) throw std::invalid_argument("no road leads to this space");
  way_.push_back(space);
}

}  // namespace mirewell
