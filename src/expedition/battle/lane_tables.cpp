/*
 * Reads the lane battle's two master files and checks them as they are loaded. The fields
 * overloads tie the names in the data to members, with the tables building on the overloads of
 * their rows. laneMonsters and laneFigures run their checks before they return a table, because
 * the lookups by name dereference what they find without a test.
 */
#include "expedition/battle/lane_tables.h"

#include "core/catalogue.h"

namespace mirewell {

void fields(Fields& f, LaneMonsterType& row) {
  f("name", row.name);
  f("hp", row.hp);
  f("attack", row.attack);
  f("defence", row.defence);
  f("magicDefence", row.magicDefence);
}

void fields(Fields& f, LaneMonsterRow& row) {
  f("name", row.name);
  f("picture", row.picture);
  f("type", row.type);
  namedField(f, "role", row.role, std::array{"前衛", "後衛", "飛行"});
  f("speed", row.speed);
  f("interval", row.interval);
  f("reach", row.reach);
  f("width", row.width);
  f("height", row.height);
  f("lift", row.lift);
}

void fields(Fields& f, LaneWaveRow& row) {
  f("difficulty", row.difficulty);
  f("slowness", row.slowness);
  f("pace", row.pace);
  f("hitsToPush", row.hitsToPush);
  f("monsters", row.monsters);
  f("strongMonsters", row.strongMonsters);
  f("bosses", row.bosses);
}

void fields(Fields& f, LaneGuards& row) {
  f("small", row.small);
  f("big", row.big);
  f("reach", row.reach);
  f("interval", row.interval);
}

void fields(Fields& f, LaneMonsterTable& row) {
  f("base", row.base);
  f("types", row.types);
  f("monsters", row.monsters);
  f("waves", row.waves);
  f("guards", row.guards);
  f("treasureMonsters", row.treasureMonsters);
  f("push", row.push);
}

void fields(Fields& f, LaneFigureRow& row) {
  f("key", row.key);
  f("reach", row.reach);
  f("speed", row.speed);
}

void fields(Fields& f, LaneFigureTable& row) {
  f("figures", row.figures);
  f("push", row.push);
}

namespace {

constexpr const char* monsterFile = "expedition/lane_monsters.json";
constexpr const char* figureFile = "expedition/lane_figures.json";
constexpr size_t smallGuards = 8, bigGuards = 4;

// Follows the names from row to row: monsters to their types, difficulties to their waves, and
// waves and guards to the monsters. A new list of names needs its check here too.
void check(const LaneMonsterTable& table) {
  const auto needMonsters = [&](const std::vector<std::string>& names, size_t least, const std::string& row,
                                const char* field) {
    // Counts entries, not different monsters, so one name written eight times is enough for the
    // small guards.
    needThat(names.size() >= least, monsterFile, row,
             '"' + std::string(field) + "\" must name at least " + std::to_string(least));
    for (const std::string& name : names) {
      needKnown(lookUp(table.monsters, &LaneMonsterRow::name, name), monsterFile, row, name, "the monsters");
    }
  };
  // A lookup by name yields a single row, so a second row of the same name could not be told from
  // the first.
  needUnique(table.monsters, &LaneMonsterRow::name, monsterFile);
  for (const LaneMonsterRow& row : table.monsters) {
    needKnown(lookUp(table.types, &LaneMonsterType::name, row.type), monsterFile, row.name, row.type, "the types");
  }
  for (const Difficulty& difficulty : difficulties()) {
    const LaneWaveRow* wave = lookUp(table.waves, &LaneWaveRow::difficulty, difficulty.name);
    // Has to come before the lists are checked, since those lines read through the pointer.
    needThat(wave, monsterFile, difficulty.name, "this difficulty has no row in \"waves\"");
    needMonsters(wave->monsters, 1, difficulty.name, "monsters");
    // This list may be empty, but the names it does hold must still be known.
    needMonsters(wave->strongMonsters, 0, difficulty.name, "strongMonsters");
    needMonsters(wave->bosses, 1, difficulty.name, "bosses");
  }
  needMonsters(table.guards.small, smallGuards, "guards", "small");
  needMonsters(table.guards.big, bigGuards, "guards", "big");
}

}  // namespace

const LaneMonsterType& LaneMonsterTable::type(const std::string& name) const {
  // The name must be in the table, as there is no fallback. The types named in `monsters` have
  // been checked.
  return *lookUp(types, &LaneMonsterType::name, name);
}

const LaneMonsterRow& LaneMonsterTable::monster(const std::string& name) const {
  // Holds for names taken from the waves and the guards, which check has looked up; any other name
  // needs its own test first.
  return *lookUp(monsters, &LaneMonsterRow::name, name);
}

const LaneWaveRow& LaneMonsterTable::wave(const Difficulty& difficulty) const {
  // The check at loading asks for a row for each entry of difficulties(), so one taken from there
  // is found.
  return *lookUp(waves, &LaneWaveRow::difficulty, difficulty.name);
}

const LaneMonsterTable& laneMonsters() {
  return masterTable([] {
    auto read = readMaster<LaneMonsterTable>(monsterFile);
    check(read);
    return read;
  });
}

const LaneFigureRow& LaneFigureTable::of(const CharacterRow& character) const {
  // Relies on laneFigures, which demands a row for each character of the character table.
  return *lookUp(figures, &LaneFigureRow::key, character.key);
}

const LaneFigureTable& laneFigures() {
  return masterTable([] {
    auto read = readMaster<LaneFigureTable>(figureFile);
    needUnique(read.figures, &LaneFigureRow::key, figureFile);
    // Goes by the characters rather than the rows, so a character added without a row here is
    // noticed at loading and not in the middle of a battle.
    for (const CharacterRow& character : characterTable())
      needRow(read.figures, &LaneFigureRow::key, character.key, figureFile);
    return read;
  });
}

}  // namespace mirewell
