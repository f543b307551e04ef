/*
 * Turns the JSON table of difficulties into rows sorted by number, and refuses a table that the
 * journey or the save could not work with. The fields() overloads tie JSON keys to members, from a
 * whole row down to its spaces and missions. Each row then has to pass check() before the table is
 * handed out. Spaces and conditions stand in the JSON by name, and the two lists of names link
 * them to their enums.
 */
#include "expedition/difficulty.h"

#include "core/catalogue.h"
#include "records/expedition_data.h"

namespace mirewell {
namespace {

constexpr const char* file = "expedition/difficulties.json";
// A list may hold more entries than this, but not fewer.
constexpr int spacesPerMap = 34;

// Must keep the order of SpaceType, whose value is the index. JourneyBoard builds the names of its
// signs from these too, so a new spelling needs new picture names as well as new data.
constexpr std::string_view spaceNames[] = {"Enemy", "StrongEnemy", "Boss",  "Trader",
                                           "Rest",  "Treasure",    "Event", "NextStage"};
// Must keep the order of JourneyCondition: place in the list is all that links a name to its
// value.
constexpr std::string_view conditionNames[] = {"Clear",
                                               "TreasureOrMore",
                                               "TreasureOrLess",
                                               "CurseTreasureOrMore",
                                               "CurseTreasureOrLess",
                                               "TeamMemberOrMore",
                                               "TeamMemberOrLess",
                                               "EventSpaceTap",
                                               "TraderSpaceTap",
                                               "NoTapTraderSpace",
                                               "StrongEnemyTap",
                                               "RestSpaceTap",
                                               "TDVictory",
                                               "RemainingAP",
                                               "RemainingSilverCoin"};

void check(const Difficulty& row) {
  // A fresh record is asked which difficulties it knows. Number and name must both agree with it,
  // or progress could be booked under another difficulty.
  ExpeditionModelData record;
  newGame(record);
  const ExpeditionModel* stored = record.GetExpeditionData(row.number);
  needThat(stored && stored->diffName == row.name, file, row.name,
           "the save knows no difficulty of this name and \"number\"");
  // The counts are added up, not the entries: 20 + 10 + 3 = 33 is refused, one more passes.
  int total = 0;
  for (const SpaceShare& share : row.spaces) total += share.count;
  needThat(total >= spacesPerMap, file, row.name,
           "\"spaces\" must add up to " + std::to_string(spacesPerMap) + " or more");
  needThat(!lookUp(row.spaces, &SpaceShare::type, SpaceType::NextStage), file, row.name,
           "\"spaces\" may not hold NextStage");
  needThat(row.circleDivisor > 0 && row.carDivisor > 0, file, row.name, "its divisors must be above 0");
}

}  // namespace

std::string spaceName(SpaceType type) { return std::string(spaceNames[static_cast<size_t>(type)]); }

void fields(Fields& f, SpaceShare& share) {
  namedField(f, "type", share.type, spaceNames);
  f("count", share.count);
}

void fields(Fields& f, JourneyMission& mission) {
  namedField(f, "condition", mission.condition, conditionNames);
  f("value", mission.value);
  f("reward", mission.reward);
}

// The keys are plain strings that the compiler can't compare with the data, so renaming one means
// renaming it in the JSON as well.
void fields(Fields& f, Difficulty& row) {
  f("number", row.number);
  f("name", row.name);
  f("title", row.title);
  f("land", row.land);
  f("story", row.story);
  f("place", row.place);
  f("board", row.board);
  f("maps", row.maps);
  f("spaces", row.spaces);
  f("barredHead", row.barredHead);
  f("carHp", row.carHp);
  f("actionPoints", row.actionPoints);
  f("coins", row.coins);
  f("freePicks", row.freePicks);
  f("cursedPicks", row.cursedPicks);
  f("minSilverCoin", row.minSilverCoin);
  f("maxSilverCoin", row.maxSilverCoin);
  f("priceRise", row.priceRise);
  f("clearExp", row.clearExp);
  f("missions", row.missions);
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
  return masterTable([] {
    auto rows = readTable<Difficulty>(file, "difficulties");
    // Numbers must differ: the save is asked by number, and the sorting below has a clear order
    // only without doubles.
    needUnique(rows, &Difficulty::number, file);
    std::ranges::for_each(rows, check);
    std::ranges::sort(rows, {}, &Difficulty::number);
    return rows;
  });
}

// Compares the name used in the record, not the title shown to the player. The pointer leads into
// the shared table.
const Difficulty* difficultyNamed(const std::string& name) { return lookUp(difficulties(), &Difficulty::name, name); }

}  // namespace mirewell
