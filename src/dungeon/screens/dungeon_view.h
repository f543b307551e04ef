// The floors on the battle screen, and everyone who walks and fights there. It draws the run's stage as it is and
// remembers only how things look: who has just struck, who is on the way down to the next floor.
#pragma once

#include <cmath>

#include "dungeon/run/dungeon_run.h"
#include "dungeon/screens/boss_show.h"
#include "dungeon/screens/dropped_loot.h"
#include "engine/widgets.h"
#include "frame/flying_numbers.h"
#include "frame/sparks.h"

namespace mirewell {

class DungeonView : public Component {
 public:
  // The run must last until another one is shown. None leaves the view empty.
  void show(const DungeonRun* run);
  void tell(const RunEvent& event);  // of the run's last step

  void onEnable() override;
  void update() override;
  void draw(Painter& painter) override;

 private:
  static constexpr float secondsToArrive = 0.4f;  // of a boss, who comes down from above
  static constexpr float servantHeight = 170;
  struct Walker {
    Spot feet;  // follow the figure, softly where it leaps
    Pose pose = {};
    float fell = longAgo;
  };
  struct Foe {  // at the same place as in the stage's list
    const EnemyRow* row = nullptr;
    std::string picture;
    float height = 0, breath = 1, breathSeconds = 1;
    float heightAt(float share) const { return std::round(height * (1 - share * (1 - breath))); }
    Spot at;
    Pose pose = {};
    float fell = longAgo;
    std::vector<const Aura*> auras = {};
    const char* ground = nullptr;
  };
  struct Glow {
    const MoveShow* move = nullptr;
    float since = longAgo;
    bool again = false;  // the party has seen the move: it is shown faintly, and nothing shakes
  };

  void on(const EnemyHit& hit);
  void on(const ShieldHit& hit);
  void on(const FigureHit& hit);
  void on(const FigureHealed& healed);
  void on(const FigureRegained& regained);
  void on(const FigureFell& fell);
  void on(const FigureRose& rose);
  void on(const EnemyFell& fell);
  void on(const BossMoved& moved);
  void on(const BossHealed& healed);
  void on(const SpecialFound& found);
  void on(const FloorReached& reached);
  template <class Other>
  void on(const Other&) {}

  static Foe foeOf(const MonsterRow& monster);
  static Foe foeOf(const BossRow& boss);
  void meetFoes();
  Foe* strikerOf(const EnemyRow& enemy);
  void showStrike(Pose& pose, const Spot& from, size_t index);
  void showAct(size_t index, float Pose::*act);
  void showHurt(Foe& foe);
  void shoot(const Spot& from, const Spot& to, Colour tint);
  void count(const Tally& kind, int target, int64_t amount, const Spot& at);
  void drop(const char* picture, Spot at, const Object& goal);
  float drawnX(const PartyFigure& figure) const;
  void followParty();
  void unpackSkippedLoot();
  bool visited(const Spot& at) const;
  float since(float moment) const { return time_ - moment; }
  int tallyOf(int frame) const;
  float hoverOf(const PartyFigure& figure) const;
  float figureSize() const;
  bool bossStands() const { return !foes_.empty() && stage().enemies.front().boss; }
  const Stage& stage() const { return run_->stage(); }
  size_t indexOf(int frame) const;
  Spot servantAt(size_t place) const;
  Spot headOf(size_t index) const;

  DungeonSight sight() const;
  float topOfFloor() const { return object().box.centre().y - Spot::heightOfFloor / 2; }
  bool picturesComeIn() const;
  void askForPictures(Painter& painter) const;
  void askForFloors(Painter& painter, const DungeonSight& sight) const;
  void drawFloor(Painter& painter, const DungeonSight& sight, int floor) const;
  void drawFoe(Painter& painter, const DungeonSight& sight, size_t place) const;
  void drawAuras(Painter& painter, const DungeonSight& sight, const Foe& foe, float opacity) const;
  void drawServants(Painter& painter, const DungeonSight& sight, float gone) const;
  void drawWalker(Painter& painter, const DungeonSight& sight, size_t index) const;
  void drawGlow(Painter& painter) const;
  void drawBossPlate(Painter& painter) const;

  Wired<Object> goldGoal{this, "icon_DropGold"}, stoneGoal{this, "icon_DropStone"};
  Wired<Object> specialGoal{this, "icon_DropSpecial"};

  const DungeonRun* run_ = nullptr;
  float time_ = 0;  // stands still while the game does
  float camera_ = 1, shake_ = 0;
  std::vector<Walker> walkers_;  // by the place in the stage's party
  std::vector<size_t> order_;    // in which they are drawn
  std::vector<Foe> foes_;        // of the current floor
  float newFaces_ = longAgo;     // when someone came who was not there before
  int rareFloor_ = -1;           // the last one met
  std::vector<Pose> servants_;   // of the boss
  bool rage_ = false;
  Banner banner_;  // what is met
  Glow glow_;
  std::vector<const MoveShow*> seenMoves_;  // of this boss
  Sparks sparks_;
  FlyingNumbers numbers_;
  DroppedLoot loot_;
};
COMPONENT(DungeonView);

}  // namespace mirewell
