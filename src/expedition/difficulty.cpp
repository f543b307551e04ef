#include "expedition/difficulty.h"

#include "core/catalogue.h"

namespace mirewell {

void fields(Fields& f, Difficulty& row) {
  f("number", row.number);
  f("name", row.name);
  f("maps", row.maps);
  f("barredHead", row.barredHead);
  f("carHp", row.carHp);
  f("actionPoints", row.actionPoints);
  f("coins", row.coins);
  f("freePicks", row.freePicks);
  f("cursedPicks", row.cursedPicks);
  f("carryCoinsPerDay", row.carryCoinsPerDay);
  f("carryDaysPerPick", row.carryDaysPerPick);
  f("carryDaysPerActionPoint", row.carryDaysPerActionPoint);
  f("autoExp", row.autoExp);
  f("autoGold", row.autoGold);
  f("autoRokkahoju", row.autoRokkahoju);
  f("levelCap", row.levelCap);
  f("statusFactor", row.statusFactor);
  f("growthPerDay", row.growthPerDay);
  f("circleHp", row.circleHp);
  f("circleDivisor", row.circleDivisor);
  f("carDivisor", row.carDivisor);
}

const std::vector<Difficulty>& difficulties() {
  static const auto table = [] {
    constexpr const char* file = "expedition/difficulties.json";
    auto rows = readTable<Difficulty>(file, "difficulties");
    needUnique(rows, &Difficulty::number, file);
    needUnique(rows, &Difficulty::name, file);
    std::ranges::sort(rows, {}, &Difficulty::number);
    return rows;
  }();
  return table;
}

const Difficulty* difficultyNamed(const std::string& name) { return lookUp(difficulties(), &Difficulty::name, name); }

}  // namespace mirewell
