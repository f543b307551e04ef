// The expedition's eleven difficulties: one table for the journey and for its battles.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "economy/currency.h"

namespace mirewell {

enum class SpaceType { Enemy, StrongEnemy, Boss, Trader, Rest, Treasure, Event, NextStage };
std::string spaceName(SpaceType type);  // "StrongEnemy"

struct SpaceShare {
  SpaceType type = SpaceType::Enemy;
  int count = 0;
};

// What must hold when the boss falls.
enum class JourneyCondition {
  Clear,
  TreasureOrMore,
  TreasureOrLess,
  CurseTreasureOrMore,
  CurseTreasureOrLess,
  TeamMemberOrMore,
  TeamMemberOrLess,
  EventSpaceTap,
  TraderSpaceTap,
  NoTapTraderSpace,
  StrongEnemyTap,
  RestSpaceTap,
  TDVictory,
  RemainingAP,
  RemainingSilverCoin
};

struct JourneyMission {
  JourneyCondition condition = JourneyCondition::Clear;
  int value = 0;
  Amount reward;
};
constexpr size_t missionsPerDifficulty = 4;  // the main mission, then three sub missions

struct Difficulty {
  int number = 0;
  std::string name;                // "Easy" … "Hell3", as in the record
  std::string title, land, story;  // as the player reads them
  std::string place, board;        // pictures: a view of the land, and its map

  // The journey, and what it starts with.
  int maps = 1;
  std::vector<SpaceShare> spaces;  // the list from which a map is drawn
  int barredHead = 0;              // so many entries at the head of a map's list never land on its first spaces
  int carHp = 0, actionPoints = 0, coins = 0;
  int freePicks = 0, cursedPicks = 0;        // without cursed picks there are no curses at all
  int minSilverCoin = 0, maxSilverCoin = 0;  // for a victory; the second is never reached
  int priceRise = 0;                         // percent, at every trader's

  // What a clear pays: every time, and once.
  int64_t clearExp = 0;
  std::array<JourneyMission, missionsPerDifficulty> missions;

  // What the days of a journey earn for the next ones.
  int carryCoinsPerDay = 0;
  float carryDaysPerPick = 1, carryDaysPerActionPoint = 1;

  // The daily reward of the automatic expedition.
  int autoExp = 0, autoGold = 0, autoRokkahoju = 0;

  // The battles.
  int levelCap = 1;
  float statusFactor = 1, growthPerDay = 0;  // of the monsters
  int circleHp = 1, circleDivisor = 1, carDivisor = 1;
};

// In the order of their numbers.
const std::vector<Difficulty>& difficulties();
const Difficulty* difficultyNamed(const std::string& name);  // none for an unknown name

}  // namespace mirewell
