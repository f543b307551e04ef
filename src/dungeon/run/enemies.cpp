/*
 * Reads the table of enemies from its file, checks it, and works out a monster's strengths and
 * loot for a floor. The fields functions bind the names in the file to the members they fill.
 * readEnemies tests rules that the lookups rely on, such as rising floors, so that such mistakes
 * show at loading. monsterValues then takes a band's first values and grows them step by step.
 */
#include "dungeon/run/enemies.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/catalogue.h"

namespace mirewell {
namespace {

constexpr int rareGoldFactor = 1000;
constexpr int floorsPerDropStep = 5;

// Each step puts its result back into an int64_t before the next, so growing by one single power
// could give other numbers. Real sets the precision of the steps.
template <class Real>
int64_t grown(int64_t value, const Growth& growth, int steps) {
  for (int i = 0; i < steps; ++i) value = growth.after<Real>(value);
  return value;
}

}  // namespace

void fields(Fields& f, Growth& growth) {
  f("add", growth.add);
  f("times", growth.times);
}

void fields(Fields& f, AttackLoop& loop) {
  f("firstWait", loop.firstWait);
  f("interval", loop.interval);
  f("fastInterval", loop.fastInterval);
  f("deadlyEvery", loop.deadlyEvery);
  f("draw", loop.draw);
}

void fields(Fields& f, Draw& draw) {
  f("key", draw.key);
  f("frames", draw.frames);
  f("highest", draw.highest);
  f("upTo", draw.upTo);
}

void fields(Fields& f, Band& band) {
  f("floor", band.floor);
  f("hp", band.hp);
  f("bigHp", band.bigHp);
  f("attack", band.attack);
  f("defence", band.defence);
  f("exp", band.exp);
  f("gold", band.gold);
  f("hpGrowth", band.hpGrowth);
  f("attackGrowth", band.attackGrowth);
  f("defenceGrowth", band.defenceGrowth);
  f("expGrowth", band.expGrowth);
  f("goldGrowth", band.goldGrowth);
  f("skipExp", band.skipExp);
  f("skipGold", band.skipGold);
}

void fields(Fields& f, EnemyRow& row) {
  f("key", row.key);
  f("name", row.name);
  f("picture", row.picture);
}

void fields(Fields& f, MonsterRow& row) {
  // The cast picks the overload for EnemyRow; without it this call would choose its own function
  // again and never end.
  fields(f, static_cast<EnemyRow&>(row));
  f("band", row.band);
  f("big", row.big);
  f("rare", row.rare);
}

void fields(Fields& f, EnemyStrengths& strengths) {
  f("maxHp", strengths.maxHp);
  f("attack", strengths.attack);
  f("defence", strengths.defence);
  f("magicDefence", strengths.magicDefence);
}

void fields(Fields& f, Loot& loot) {
  f("exp", loot.exp);
  f("gold", loot.gold);
  f("stone", loot.stone);
  f("special", loot.special);
}

void fields(Fields& f, BossMove& move) {
  f("strike", move.strike);
  f("second", move.second);
  f("every", move.every);
  f("last", move.last);
  f("once", move.once);
  f("later", move.later);
  f("attack", move.attack);
  f("heal", move.heal);
  f("resistance", move.resistance);
  f("slow", move.slow);
  f("strikesAll", move.strikesAll);
  f("servants", move.servants);
  f("servantShare", move.servantShare);
  f("servantInterval", move.servantInterval);
  f("effect", move.effect);
  f("text", move.text);
}

void fields(Fields& f, BossRow& row) {
  fields(f, static_cast<EnemyRow&>(row));
  f("floor", row.floor);
  f("strengths", row.strengths);
  f("loot", row.loot);
  f("loop", row.loop);
  f("shareForAll", row.shareForAll);
  f("healPerSecond", row.healPerSecond);
  f("healsBeyondMax", row.healsBeyondMax);
  f("period", row.period);
  f("shield", row.shield);
  f("moves", row.moves);
}

void fields(Fields& f, EnemyTable& table) {
  f("dropsInSinglePrecision", table.dropsInSinglePrecision);
  f("bands", table.bands);
  f("monsters", table.monsters);
  f("monsterLoop", table.monsterLoop);
  f("draws", table.draws);
  f("bosses", table.bosses);
}

size_t Draw::place(size_t inReach, Random& random) const {
  // inReach must be at least 1: for 0 the index wraps round and at() throws. With more in reach
  // than the list has entries, the last entry counts.
  const int number = random.between(1, highest.at(std::min(inReach, highest.size()) - 1));
  // Finds the first limit not below the number, so upTo must rise. With limits 50, 80 and 100, the
  // numbers 50, 51 and 81 give places 0, 1 and 2.
  return static_cast<size_t>(std::ranges::lower_bound(upTo, number) - upTo.begin());
}

bool BossMove::due(int count) const {
  // The larger of the two fields is the first time. With first 10, every 5 and last 20, the move
  // is due at 10, 15 and 20; last 0 sets no end, and every 0 means no repeat.
  const int first = std::max(strike, second);
  if (count == first) return true;
  return every > 0 && count > first && (last == 0 || count <= last) && (count - first) % every == 0;
}

const Band& EnemyTable::band(int floor) const {
  // Finds the first band that begins above the floor, then steps back one. With bands from 1 and
  // 101, floor 100 belongs to the first and 101 to the second.
  const auto after = std::ranges::upper_bound(bands, floor, {}, &Band::floor);
  if (after == bands.begin()) throw std::runtime_error("no monsters live on floor " + std::to_string(floor));
  return *std::prev(after);
}

const Draw& EnemyTable::draw(const AttackLoop& loop, int openFrames) const {
  // The first fit wins and frames 0 fits any number, so a row for one number must stand before the
  // general row of its key.
  const auto draw = std::ranges::find_if(
      draws, [&](const Draw& row) { return row.key == loop.draw && (row.frames == 0 || row.frames == openFrames); });
  if (draw == draws.end()) throw std::runtime_error("no draw is called " + loop.draw);
  return *draw;
}

const BossRow* EnemyTable::boss(int floor) const { return lookUp(bosses, &BossRow::floor, floor); }

EnemyTable readEnemies(const std::string& file) {
  auto table = readMaster<EnemyTable>(file);
  needThat(!table.bands.empty() && table.bands.front().floor == 1, file, "bands", "the first must begin on floor 1");
  needRising(table.bands, &Band::floor, file, "floor");
  needUnique(table.bosses, &BossRow::floor, file);
  for (const Band& band : table.bands) {
    for (const bool big : {false, true}) {
      const auto lives = [&](const MonsterRow& row) { return row.band == band.floor && row.big == big && !row.rare; };
      needThat(std::ranges::any_of(table.monsters, lives), file, "band " + std::to_string(band.floor),
               "it needs a small and a big monster");
    }
  }
  for (const MonsterRow& row : table.monsters) {
    needKnown(lookUp(table.bands, &Band::floor, row.band), file, row.key, std::to_string(row.band),
              "the bands' floors");
  }
  for (const Draw& draw : table.draws) needCount(draw.upTo.size(), draw.highest.size(), file, draw.key, "upTo");
  const auto needDraw = [&](const AttackLoop& loop, const std::string& row) {
    needKnown(lookUp(table.draws, &Draw::key, loop.draw), file, row, loop.draw, "the draws");
  };
  needDraw(table.monsterLoop, "monsterLoop");
  for (const BossRow& boss : table.bosses) needDraw(boss.loop, boss.key);
  return table;
}

MonsterValues monsterValues(const EnemyTable& table, const MonsterRow& monster, int floor) {
  const Band& band = table.band(monster.band);
  // A rare monster comes from the first floors and has grown all the way.
  const int height = monster.rare ? floor : floor % 100;
  // A common monster on floor 137 has height 37, so 36 steps and 7 drop steps; a rare one has 136
  // and 27. On floor 200 a common one has height 0, and max keeps its steps from falling below 0.
  const int steps = std::max(height - 1, 0), dropSteps = height / floorsPerDropStep;
  // Loot grows by the band of this floor, strengths by the monster's own band; for a rare monster
  // the two can differ.
  const Band& here = table.band(floor);
  // Each step waits for the last, so the three grow side by side.
  int64_t hp = monster.big ? band.bigHp : band.hp, attack = band.attack, defence = band.defence;
  for (int i = 0; i < steps; ++i) {
    hp = band.hpGrowth.after<float>(hp);
    attack = band.attackGrowth.after<float>(attack);
    defence = band.defenceGrowth.after<float>(defence);
  }
  // Only loot depends on this switch; the strengths above grow in float either way.
  const auto drop = table.dropsInSinglePrecision ? grown<float> : grown<double>;
  return {.strengths = {.maxHp = hp, .attack = attack, .defence = defence, .magicDefence = defence},
          .loot = {.exp = drop(band.exp, here.expGrowth, dropSteps),
                   .gold = drop(band.gold * (monster.rare ? rareGoldFactor : 1), here.goldGrowth, dropSteps)}};
}

}  // namespace mirewell
