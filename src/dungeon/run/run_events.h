// What happens in a run, told to whoever shows it, writes it down or pays for it.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <variant>

#include "battle/damage.h"

namespace mirewell {

struct EnemyRow;

// Frames count from 0. `place` is the enemy's in the stage's list.
struct EnemyHit {
  int frame = 0, place = 0;
  const EnemyRow* enemy = nullptr;
  HitKind kind = HitKind::Physics;
  int64_t loss = 0;
  bool critical = false;
};
struct ShieldHit {  // the boss's shield took the hit
  int frame = 0;
  const EnemyRow* enemy = nullptr;
  int left = 0;  // hits that it still stands
};
struct FigureHit {
  int frame = 0;
  const EnemyRow* enemy = nullptr;
  int64_t loss = 0;
  enum class Way : uint8_t { Plain, Deadly, Servant } way = Way::Plain;
  bool barrier = false;  // took it whole
};
struct FigureSlowed {
  int frame = 0;
  const EnemyRow* enemy = nullptr;
  int percent = 0;
};
struct Frames {
  std::array<uint8_t, 12> frames{};
  uint8_t count = 0;
  void add(int frame) { frames[count++] = static_cast<uint8_t>(frame); }
  auto begin() const { return frames.begin(); }
  auto end() const { return frames.begin() + count; }
};
struct FigureHealed {
  int frame = 0;        // the healer's
  Frames targets = {};  // the neediest first
  int64_t amount = 0;
  bool additional = false;
};
struct FigureRegained {
  int frame = 0;
  int64_t amount = 0;  // of a heal, whose rest was not needed
};
struct FigureFell {
  int frame = 0;
};
struct FigureRose {
  int frame = 0;
};
struct EnemyFell {
  int place = 0;
  const EnemyRow* enemy = nullptr;
  int64_t gold = 0, stone = 0;
};
// The boss does what its table says: a picture may follow, and the text goes to every frame's log.
struct BossMoved {
  const EnemyRow* enemy = nullptr;
  std::string_view effect;
  std::string_view text;
};
struct BossHealed {
  int64_t amount = 0;  // what it has regained
};

// The player's for good, however the run ends.
struct Earned {
  int64_t exp = 0;
  int monsters = 0, bosses = 0;  // felled
};
struct SpecialFound {
  int floor = 0;
  int amount = 0;
  bool Loki = false;  // the artifact added some
};
struct RareStageFound {
  int floor = 0;
  int special = 0;
  int64_t gold = 0;  // told for skipped floors only
};

struct FloorReached {
  int floor = 0;
};
struct RunEnded {
  int floor = 0;
  bool cleared = false;
};

using RunEvent =
    std::variant<EnemyHit, ShieldHit, FigureHit, FigureSlowed, FigureHealed, FigureRegained, FigureFell, FigureRose,
                 EnemyFell, BossMoved, BossHealed, Earned, SpecialFound, RareStageFound, FloorReached, RunEnded>;

}  // namespace mirewell
