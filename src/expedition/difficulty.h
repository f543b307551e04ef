// The expedition's eleven difficulties: one table for the journey and for its battles.
#pragma once

#include <string>
#include <vector>

namespace mirewell {

struct Difficulty {
  int number = 0;
  std::string name;  // "Easy" … "Hell3", as in the record

  // The journey, and what it starts with.
  int maps = 1;
  int barredHead = 0;  // so many entries at the head of a map's list never land on its first spaces
  int carHp = 0, actionPoints = 0, coins = 0;
  int freePicks = 0, cursedPicks = 0;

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
