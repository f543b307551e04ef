// The lane on the battle screen: the floors, and everyone who walks and fights there. It draws the run's stage as it is
// and remembers only how things look: who has just struck, who is on the way down to the next floor.
#pragma once

#include <cmath>
#include <optional>

#include "dungeon/run/dungeon_run.h"
#include "dungeon/screens/boss_show.h"
#include "dungeon/screens/dungeon_sparks.h"
#include "engine/widgets.h"

namespace mirewell {

class DungeonView : public Component {
 public:
  // The run must last until another one is shown. None leaves the lane empty.
  void show(const DungeonRun* run);
  void tell(const RunEvent& event);  // of the run's last step

  void onEnable() override;
  void update() override;
  void draw(Painter& painter) override;

 private:
  static constexpr float longAgo = -100;
  static constexpr float figureHeight = 130;
  static constexpr float secondsToArrive = 0.4f;  // of a boss, who comes down from above
  struct Walker {
    float x = 0, floor = 1;  // follow the figure, softly where it leaps
    float struck = longAgo, healed = longAgo, hurt = longAgo, fell = longAgo;
  };
  struct Foe {  // at the same place as in the stage's list
    const EnemyRow* row = nullptr;
    std::string picture;
    float height = 0, breath = 1, breathSeconds = 1;
    float heightAt(float share) const { return std::round(height * (1 - share * (1 - breath))); }
    Spot at;
    float struck = longAgo, hurt = longAgo, fell = longAgo;
  };
  struct Banner {  // who or what is met
    std::string text;
    bool boss = false;
    float since = longAgo;
  };
  struct Glow {
    const MoveShow* move = nullptr;
    float since = longAgo;
  };

  void on(const EnemyHit& hit);
  void on(const ShieldHit& hit);
  void on(const FigureHit& hit);
  void on(const FigureHealed& healed);
  void on(const FigureFell& fell);
  void on(const FigureRose& rose);
  void on(const EnemyFell& fell);
  void on(const BossMoved& moved);
  void on(const SpecialFound& found);
  void on(const FloorReached& reached);
  template <class Other>
  void on(const Other&) {}

  static Foe foeOf(const MonsterRow& monster);
  static Foe foeOf(const BossRow& boss);
  void meetFoes();
  void strikeBack(const EnemyRow& enemy, size_t index);
  void followParty();
  void unpackSkippedLoot();
  bool visited(const Spot& at) const;
  float since(float moment) const { return time_ - moment; }
  float merge() const;
  int tallyOf(int frame) const;
  float hoverHeight() const;
  float figureSize() const;
  const Stage& stage() const { return run_->stage(); }
  size_t indexOf(int frame) const;
  Spot headOf(size_t index) const;
  DungeonSight sight() const;

  bool picturesComeIn() const;
  void askForPictures(Painter& painter) const;
  void askForFloors(Painter& painter, const DungeonSight& sight) const;
  void drawFloor(Painter& painter, const DungeonSight& sight, int floor) const;
  void drawFoe(Painter& painter, const DungeonSight& sight, size_t place) const;
  void drawServants(Painter& painter, const DungeonSight& sight) const;
  void drawFigure(Painter& painter, const DungeonSight& sight, size_t index) const;
  void drawGlow(Painter& painter) const;
  void drawBossPlate(Painter& painter) const;
  void drawBanner(Painter& painter) const;
  void writeMiddle(Painter& painter, const std::string& text, Vec at, const Writing& writing, float opacity) const;
  std::string pictureOf(const PartyFigure& figure, const Walker& walker) const;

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
  int servants_ = 0;
  bool rage_ = false;
  Banner banner_;
  Glow glow_;
  std::optional<DungeonSparks> sparks_;
};
COMPONENT(DungeonView);

}  // namespace mirewell
