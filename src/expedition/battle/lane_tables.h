// The lane battle's tables in data/expedition/: who comes out of the circle, and how far and fast the figures are.
// Lengths are in the lane's units, of which it has about fifteen; times in seconds.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/master_data.h"
#include "expedition/difficulty.h"

namespace mirewell {

// The base values of all monsters, or what a type multiplies them by.
struct LaneMonsterType {
  std::string name;
  float hp = 1, attack = 1, defence = 1, magicDefence = 1;
};

struct LaneMonsterRow {
  std::string name, picture;
  std::string type;
  Role role{};
  float speed = 0;  // below 0: toward the car
  float interval = 1, reach = 1;
  float width = 1, height = 1, lift = 0;  // `lift` above the ground
};

struct LaneWaveRow {
  std::string difficulty;
  float slowness = 1, pace = 1;     // factors of its monsters' intervals and speeds: what a difficulty is tuned by
  std::array<int, 2> hitsToPush{};  // each monster draws its own
  std::vector<std::string> monsters, strongMonsters, bosses;
};

// Those who stand in the side lanes. They stand on the ground and strike alike, whatever they do in a wave.
struct LaneGuards {
  std::vector<std::string> small, big;
  float reach = 1, interval = 1;
};

struct LaneMonsterTable {
  LaneMonsterType base;
  std::vector<LaneMonsterType> types;
  std::vector<LaneMonsterRow> monsters;
  std::vector<LaneWaveRow> waves;
  LaneGuards guards;
  std::array<LaneMonsterRow, 2> treasureMonsters;  // of the upper and the lower lane
  std::array<float, 2> push{};                     // from how far to how far a monster is thrown

  const LaneMonsterType& type(const std::string& name) const;
  const LaneMonsterRow& monster(const std::string& name) const;
  const LaneWaveRow& wave(const Difficulty& difficulty) const;
};
const LaneMonsterTable& laneMonsters();

struct LaneFigureRow {
  std::string key;
  float reach = 1;
  float speed = 0;  // 0: as everywhere else
};
struct LaneFigureTable {
  std::vector<LaneFigureRow> figures;
  std::array<float, 2> push{};

  const LaneFigureRow& of(const CharacterRow& character) const;
};
const LaneFigureTable& laneFigures();

}  // namespace mirewell
