// Who comes out of the circle and when, who stands in the side lanes, and how strong they all are.
#include <cmath>

#include "expedition/battle/field.h"

namespace mirewell {
namespace {

using Kind = LaneMonster::Kind;

constexpr int baseMonsterAmount = 30;  // and one for each day
constexpr Ticks beforeFirst = ticks(20), beforeBoss = ticks(10);
// Indexed by the number of the setup's LaneKind, so the entries must stay in the order of that
// enum.
constexpr float factorOfKind[] = {1, 1.1f, 1.2f};

// The wave thickens: seconds to the next monster, once so many have come.
struct Gap {
  // The fewest monsters that must have come for this row to hold.
  int spawned;
  float shortest, longest;
};
// Highest count first, because the search takes the first row that fits; the closing 0 fits any
// count, so a row is always found.
constexpr Gap gaps[] = {{30, 5, 7.5f}, {7, 7.5f, 10}, {0, 10, 15}};

constexpr float smallPosts[] = {8.33f, 9.11f, 12.24f, 13.02f}, bigPosts[] = {10.42f, 14.32f};
constexpr float bigHpFactor = 2;

float factor(int morePercent) { return static_cast<float>(100 + morePercent) / 100; }

// The order of the factors decides the last digit.
void setStrengths(LaneMonster& monster, const LaneSetup& setup, const LaneMonsterType& type, float hpFactor = 1) {
  const LaneMonsterType& base = laneMonsters().base;
  const Difficulty& difficulty = *setup.difficulty;
  // Growth is linear: on day 10 with 0.05 a day the factor is 10 * 0.05 + 1 = 1.5.
  const float growth = static_cast<float>(setup.day) * difficulty.growthPerDay + 1;
  const auto value = [&](float LaneMonsterType::*which) {
    return difficulty.statusFactor * base.*which * type.*which * factorOfKind[static_cast<size_t>(setup.kind)] * growth;
  };
  const bool boss = monster.kind == Kind::Boss;
  // Treasures change the HP alone, and a boss answers to a different effect than all other
  // monsters.
  const float treasures = factor(setup.treasures.sum(boss ? TreasureEffect::BossHp : TreasureEffect::MonsterHp));
  const float hp = std::trunc(value(&LaneMonsterType::hp) * treasures * hpFactor);

  // However small the factors, at least 1 HP is left; the other strengths may be cut down to 0.
  monster.setStrength(Strength::MaxHp, std::max<int64_t>(static_cast<int64_t>(hp), 1));
  monster.setStrength(Strength::Attack, static_cast<int64_t>(value(&LaneMonsterType::attack)));
  monster.setStrength(Strength::Defence, static_cast<int64_t>(value(&LaneMonsterType::defence)));
  monster.setStrength(Strength::MagicDefence, static_cast<int64_t>(value(&LaneMonsterType::magicDefence)));
  monster.recover();
}

// Fills in what all kinds share and returns the element inside field.monsters, so that the caller
// can add reach, interval and strengths. As nextAct is the present tick, a monster that strikes is
// due at once.
LaneMonster& place(LaneField& field, const LaneMonsterRow& row, Kind kind, Lane lane, float x) {
  LaneMonster& monster = field.monsters.emplace_back();
  monster.kind = kind;
  monster.row = &row;
  const float low = monster.inWave() ? row.lift : 0;
  // The body takes half the width, and its height as a band: lift 0.5 and height 1.2 reach from
  // 0.5 to 1.7. Outside the wave the lift is ignored.
  monster.body = {{x, row.width / 2, -1}, ++field.lastId, lane, low, low + row.height};
  monster.entered = monster.nextAct = field.now;
  return monster;
}

// Each of the names stands at one post only.
void placeGuard(LaneField& field, std::vector<std::string>& names, Lane lane, float x, float hpFactor) {
  const LaneMonsterTable& table = laneMonsters();
  const auto name = field.random.among(names);
  LaneMonster& guard = place(field, table.monster(*name), Kind::Guard, lane, x);
  // Erased only after place() has read the name, since erasing makes the iterator useless.
  names.erase(name);
  guard.reach = table.guards.reach;
  guard.interval = table.guards.interval;
  setStrengths(guard, field.setup, {}, hpFactor);
}

void fillSideLanes(LaneField& field) {
  // A copy, because placeGuard() strikes out each name it uses. Both lanes draw from it, so the
  // table must name at least eight small guards and four big ones.
  LaneGuards left = laneMonsters().guards;
  for (const Lane lane : {Lane::Upper, Lane::Lower}) {
    for (const float x : smallPosts) placeGuard(field, left.small, lane, x, 1);
    for (const float x : bigPosts) placeGuard(field, left.big, lane, x, bigHpFactor);
    const LaneMonsterRow& row = laneMonsters().treasureMonsters[lane == Lane::Upper ? 0 : 1];
    place(field, row, Kind::Treasure, lane, lane_x::spawned).body.high = 0;  // below every ray
  }
}

// The type is asked before the role, so a boss that flies or shoots still counts as a boss. Roles
// other than Flying and Rearguard all become Melee.
Kind kindOf(const LaneMonsterRow& row) {
  if (row.type.starts_with("ボス")) return Kind::Boss;
  if (row.role == Role::Flying) return Kind::Flying;
  return row.role == Role::Rearguard ? Kind::Ranged : Kind::Melee;
}

}  // namespace

// Gathers pointers into the monster table. The pool is added to and not emptied first, and a name
// listed twice is drawn twice as often.
void planWave(LaneField& field) {
  const LaneSetup& setup = field.setup;
  const LaneWaveRow& row = laneMonsters().wave(*setup.difficulty);
  const auto add = [&](const std::vector<std::string>& names) {
    for (const std::string& name : names) field.wave.pool.push_back(&laneMonsters().monster(name));
  };
  add(row.monsters);
  if (setup.kind != LaneKind::Enemy) add(row.strongMonsters);
  const float longer = factor(setup.treasures.sum(TreasureEffect::WaveSize));
  // The fraction is cut off: on day 5 with 20 percent more, 35 * 1.2 gives 42 monsters; on day 6,
  // 43.2 gives 43.
  field.wave.planned = static_cast<int>(static_cast<float>(baseMonsterAmount + setup.day) * longer);
}

void beginWave(LaneField& field) {
  const bool boss = field.setup.kind == LaneKind::Boss;
  field.wave.next = field.now + (boss ? beforeBoss : beforeFirst);
  if (!boss) fillSideLanes(field);
}

// Lets out at most one monster a call. The planned number is compared only after one has come, so
// even a plan of 0 brings one.
void spawnWhenDue(LaneField& field) {
  LaneWave& wave = field.wave;
  if (field.now < wave.next) return;
  // The boss comes first and counts towards the planned number; those after it are drawn from the
  // pool.
  if (field.setup.kind == LaneKind::Boss && wave.spawned == 0) {
    const LaneMonsterTable& table = laneMonsters();
    spawn(field, table.monster(*field.random.among(table.wave(*field.setup.difficulty).bosses)));
  } else {
    spawn(field, **field.random.among(wave.pool));
  }
  ++wave.spawned;
  // The count already includes the monster just spawned: after the seventh, the row for 7 holds
  // and the next comes in 7.5 to 10 seconds.
  const Gap& gap = *std::ranges::find_if(gaps, [&](const Gap& one) { return wave.spawned >= one.spawned; });
  wave.next = wave.spawned < wave.planned ? field.now + ticks(field.between(gap.shortest, gap.longest)) : never;
}

// Does not touch wave.spawned; spawnWhenDue() does the counting.
LaneMonster& spawn(LaneField& field, const LaneMonsterRow& row) {
  LaneMonster& monster = place(field, row, kindOf(row), Lane::Centre, lane_x::spawned);
  const LaneWaveRow& wave = laneMonsters().wave(*field.setup.difficulty);
  monster.body.speed = row.speed * wave.pace;
  monster.reach = row.reach;
  // Slowness lengthens the pause between strikes: above 1 the monster strikes less often.
  monster.interval = row.interval * wave.slowness;
  if (monster.kind == Kind::Melee || monster.kind == Kind::Ranged) {
    monster.body.hitsToPush = field.random.between(wave.hitsToPush[0], wave.hitsToPush[1]);
  }
  setStrengths(monster, field.setup, laneMonsters().type(row.type));
  const bool boss = monster.kind == Kind::Boss;
  field.events.push_back({boss ? LaneEvent::Kind::BossCame : LaneEvent::Kind::Spawned, monster.body});
  return monster;
}

}  // namespace mirewell
