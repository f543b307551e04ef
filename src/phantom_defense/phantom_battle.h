// One battle of the phantom defense: waves without end against a crystal and those who guard it. It knows no screen, no
// clock and no record, and its seed decides all chance.
//
//   PhantomBattle battle(setup);
//   while (!battle.ended()) {
//     for (const PhantomHit& hit : battle.tick()) ...
//   }
#pragma once

#include <vector>

#include "engine/random.h"
#include "phantom_defense/upgrades.h"
#include "phantom_defense/waves.h"

namespace mirewell {

constexpr float phantomTickSeconds = 0.05f;
constexpr int ticksToShrinkAway = 5;  // only then does a beaten enemy leave its medals

// An ally, an enemy or the crystal.
struct PhantomUnit {
  std::string name = {};
  Vec at = {};
  int maxHp = 1, hp = maxHp, attack = 0, defence = 0;
  float range = 0, interval = 0, wait = 0;  // the wait is what is left until the next attack
  int hitAt = -1000;                        // the tick

  bool alive() const { return hp > 0; }
};

struct PhantomAlly : PhantomUnit {
  float criticalRatio = 0;  // a share
  bool frontline = true;
  float pushedTo = 0;  // -1 or 1: the side to which the last hit pushed it. Its place stays
};

struct PhantomEnemy : PhantomUnit {
  const EnemyData_PD* data = nullptr;
  EnemyMoveType moveType = EnemyMoveType::Straight;
  int walkedTicks = 0;
};

struct PhantomSetup {
  const PhantomField* field = nullptr;
  std::vector<PhantomAlly> allies;  // as the characters come, without the tree; those beyond the open slots stay away
  DefenseTree tree = {};
  int crystalHp = 1000;
  int32_t seed = 0;
};

struct PhantomHit {
  enum class On { Enemy, Ally, Crystal } on;
  Vec at;
  int damage = 0;
  bool critical = false;
};

class PhantomBattle {
 public:
  explicit PhantomBattle(PhantomSetup setup);

  // A twentieth of a second. Gives the hits that fell in it; after the crystal's fall nothing happens any more.
  const std::vector<PhantomHit>& tick();
  bool ended() const { return !crystal_.alive(); }

  int now() const { return now_; }
  int wave() const { return wave_; }
  int highestClearedWave() const { return cleared_; }
  int64_t medals() const { return medals_; }
  int barrier() const { return barrier_; }
  const PhantomUnit& crystal() const { return crystal_; }
  const std::vector<PhantomAlly>& allies() const { return setup_.allies; }
  const std::vector<PhantomEnemy>& enemies() const { return enemies_; }  // the beaten too, while they shrink away

 private:
  void startWave(int wave);
  void spawnDue();
  void act(PhantomEnemy& enemy);
  void walk(PhantomEnemy& enemy, float towardX) const;
  void act(PhantomAlly& ally);
  void strike(const PhantomAlly& ally, PhantomEnemy& enemy);
  void hurt(PhantomUnit& unit, PhantomHit hit, int absorbed = 0);
  void collectBeaten();

  PhantomSetup setup_;
  Random random_;
  PhantomUnit crystal_;
  std::vector<PhantomEnemy> enemies_;
  std::vector<EnemySpawnEntry_PD> coming_;
  std::vector<PhantomHit> hits_;
  int now_ = 0, waveBegan_ = 0, wave_ = 0, cleared_ = 0, barrier_ = 0;
  int64_t medals_ = 0;
};

// The same party and first wave always meet the same battle, on every device.
int32_t ComputeSeed(int waveNumber, const std::vector<std::string>& characterNames);

}  // namespace mirewell
