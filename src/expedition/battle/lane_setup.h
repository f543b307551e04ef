// What goes into a lane battle and what comes out of it. The battle sees neither the journey nor a save:
//
//   LaneSetup setup{.difficulty = &difficulty, .kind = LaneKind::Boss, .day = 12, .seed = seed, .carHp = 800,
//                   .carMaxHp = 1000, .treasures = held, .artifacts = laneArtifacts()};
//   for (const CharacterModel& member : team) setup.party.push_back(laneValues(member, difficulty));
//   const LaneOutcome outcome = co_await laneScreen->fight(setup);  // lane_battle_screen.h
//   const LaneOutcome outcome = playOut(setup);                     // tools/players/auto_player.h, without a screen
#pragma once

#include <functional>
#include <vector>

#include "battle/figure.h"
#include "expedition/difficulty.h"
#include "expedition/treasures.h"

namespace mirewell {

struct CharacterModel;

enum class LaneKind : uint8_t { Enemy, StrongEnemy, Boss };

// The buffs of the artifacts that count here.
struct LaneArtifacts {
  float Sleipnir = 0;         // the share by which figures are faster
  int Gram = 0, Gungnir = 0;  // percent off the blows of monsters, and of bosses
};

struct LaneSetup {
  const Difficulty* difficulty = nullptr;
  LaneKind kind = LaneKind::Enemy;
  int day = 1;
  uint64_t seed = 1;
  int carHp = 1, carMaxHp = 1;
  std::vector<FigureValues> party = {};  // a card each
  HeldTreasures treasures = {};
  LaneArtifacts artifacts = {};
  std::function<void(bool boss)> onKill = [](bool) {};  // hears of each at once: the game may be closed before the end
};

enum class LaneEnd : uint8_t { Won, BossFallen, CarFallen, Left };

struct LaneOutcome {
  LaneEnd end = LaneEnd::Left;
  int carHp = 0;  // after the runes' repair and the monsters' blows
  // What the treasure monsters gave: to be paid with a victory, on top of the victory's own coins and picks.
  int bonusCoins = 0, bonusActionPoints = 0, bonusPicks = 0;
  int monstersKilled = 0, bossesKilled = 0;  // however the battle ended
  float seconds = 0;                         // of game time

  bool operator==(const LaneOutcome&) const = default;
};

// From the player's records: a character under the difficulty's level cap, and the artifacts.
FigureValues laneValues(const CharacterModel& character, const Difficulty& difficulty);
LaneArtifacts laneArtifacts();

}  // namespace mirewell
