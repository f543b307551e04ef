// Who meets the party on a floor.
#include <stdexcept>

#include "dungeon/bosses/boss_acts.h"
#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr int drainedAttack = 21;  // of a monster whose attack a debuff brings below 0

// Where the monsters of a wave stand on odd floors: the first small one nearest to the party, the big one behind. Even
// floors are their mirror image.
constexpr float firstSmallX = 0.4171752f, secondSmallX = 1.146175f, bigX = 2.161458f, bossX = -1.510417f;
constexpr float smallWidth = 0.3f, bigWidth = 0.5f, bossWidth = 0.8f;  // halves

int64_t raised(int64_t amount, float by) {
  // Adds a flat amount, not a share. Without a handicap the amount skips the way through float,
  // which would round large numbers: 16,777,217 would become 16,777,216.
  return by == 0 ? amount : static_cast<int64_t>(by + static_cast<float>(amount));
}

const MonsterRow& drawMonster(Stage& stage, bool big) {
  const EnemyTable& table = stage.setup.rules->enemies;
  // On a rare stage any rare row of the right size fits; otherwise the row must belong to the band
  // of this floor.
  const auto fits = [&](const MonsterRow& row) {
    return row.big == big && row.rare == stage.rareStage && (row.rare || row.band == table.band(stage.floor).floor);
  };
  int choices = 0;
  const MonsterRow* drawn = nullptr;
  for (const MonsterRow& row : table.monsters) {
    // Draws evenly in one pass without counting the rows first. Of three that fit, the first is
    // taken for certain, the second replaces it with a chance of 1 in 2 and the third with 1 in 3,
    // so each ends up with 1 in 3. The counter moves only for rows that fit.
    if (fits(row) && stage.random.between(1, ++choices) == 1) drawn = &row;
  }
  // Ends the wave with an error when the table has no row of this size for the floor, since there
  // would be nothing to point to.
  if (!drawn) throw std::runtime_error("nobody lives on floor " + std::to_string(stage.floor));
  return *drawn;
}

// The strengths and the loot as artifacts and the limitation change them.
void equip(Enemy& enemy, const EnemyStrengths& strengths, float defenceUp) {
  enemy.setStrength(Strength::MaxHp, raised(strengths.maxHp, defenceUp));
  enemy.setStrength(Strength::Attack, strengths.attack);
  enemy.setStrength(Strength::Defence, raised(strengths.defence, defenceUp), strengths.defence);
  enemy.setStrength(Strength::MagicDefence, raised(strengths.magicDefence, defenceUp), strengths.magicDefence);
  // Comes last, so that the enemy recovers with its raised strengths already set.
  enemy.recover();
}

// The returned reference holds only until the next enemy is added, as the list may move. Finish
// one enemy before placing another.
Enemy& place(Stage& stage, const EnemyRow& row, const AttackLoop& loop, Body body) {
  Enemy& enemy = stage.enemies.emplace_back();
  enemy.row = &row;
  enemy.loop = &loop;
  enemy.draw = &stage.setup.rules->enemies.draw(loop, stage.setup.openFrames);
  enemy.body = body;
  enemy.nextStrike = stage.now + ticks(loop.firstWait);
  return enemy;
}

void placeMonster(Stage& stage, bool big, float x) {
  const DungeonRules& rules = *stage.setup.rules;
  const RunArtifacts& artifacts = stage.setup.artifacts;
  const MonsterRow& row = drawMonster(stage, big);
  // On floor 7 the side is 1 and the big monster stands at about 2.16; on floor 8 it stands at
  // -2.16 and faces the other way.
  const int side = stage.floor % 2 == 1 ? 1 : -1;
  Enemy& enemy =
      place(stage, row, rules.enemies.monsterLoop, {x * static_cast<float>(side), big ? bigWidth : smallWidth, -side});
  enemy.rare = row.rare;
  enemy.drained = drainedAttack;

  const MonsterValues values = monsterValues(rules.enemies, row, stage.floor);
  equip(enemy, values.strengths, stage.setup.handicaps.monsterDefence);
  enemy.loot = values.loot;
  // The dungeon's own rounding applies to Gorgon's share first. A rare monster's second share then
  // grows from that result: 100 gold with 0.5 and 0.5 becomes 150, then 225.
  enemy.loot.gold = rules.monsterGold(enemy.loot.gold, artifacts.Gorgon);
  if (row.rare) enemy.loot.gold = more(enemy.loot.gold, artifacts.Andvaranaut);
  enemy.loot.exp = withShare(enemy.loot.exp, artifacts.Osiris);
}

void placeBoss(Stage& stage, const BossRow& row) {
  const RunArtifacts& artifacts = stage.setup.artifacts;
  Enemy& boss = place(stage, row, row.loop, {bossX, bossWidth, 1});
  boss.boss = &row;
  equip(boss, row.strengths, stage.setup.handicaps.bossDefence);
  boss.loot = {.exp = withShare(row.loot.exp, artifacts.Osiris),
               .gold = more(row.loot.gold, artifacts.GoldenPowder),
               .stone = more(row.loot.stone, artifacts.Solomon)};
  // Called once row, strengths and loot are in place, so that it finds a complete boss.
  startBoss(stage, boss);
}

}  // namespace

void sendWave(Stage& stage) {
  stage.enemies.clear();
  const BossRow* boss = stage.setup.rules->enemies.boss(stage.floor);
  // A rare stage takes precedence: on a boss's floor three rare monsters come in its stead.
  if (boss && !stage.rareStage) return placeBoss(stage, *boss);
  // The order decides the places that events give: 0 for the big one, 1 and 2 for the small ones.
  placeMonster(stage, true, bigX);
  placeMonster(stage, false, firstSmallX);
  placeMonster(stage, false, secondSmallX);
}

}  // namespace mirewell
