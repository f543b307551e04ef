// The crowd before the dragon, with its shots and the numbers of its hits. It draws the battle as it is and remembers
// only how things look.
#pragma once

#include <string>
#include <vector>

#include "engine/widgets.h"
#include "frame/flying_numbers.h"
#include "frame/sparks.h"
#include "total_war/war_battle.h"

namespace mirewell {

class WarField : public Component {
 public:
  // The battle must last until another one is shown. None leaves the field empty.
  void show(const WarBattle* battle);
  void showHits();  // of the battle's last step

  void update() override;
  void draw(Painter& painter) override;

 private:
  struct Soldier {  // at the same place as in the battle's list
    Vec feet;
    bool flies = false;
    Pose pose = {};
  };

  Vec pointOnDragon();
  Vec placeFor(const Tally& kind, int64_t amount);
  Vec feetOf(size_t who) const;
  void showAct(size_t who, Vec target);
  void drawSoldier(Painter& painter, size_t who) const;

  Wired<Object> dragon_{this, "warEnemy"};
  const WarBattle* battle_ = nullptr;
  std::vector<Soldier> soldiers_;
  std::vector<size_t> order_;  // in which they are drawn
  Sparks shots_;
  FlyingNumbers numbers_;
  float time_ = 0;    // of the poses: it follows the game's speed only as far as the eye can
  Random chance_{5};  // its own, so that what flies about changes no outcome
};
COMPONENT(WarField);

// On the crystal that holds a character until she is freed: <panel components="SealedCharacter" character="ニーナ">.
class SealedCharacter : public Component {
 public:
  void configure(Attributes& attributes) override { name_ = attributes.text("character"); }
  void onEnable() override { update(); }
  void update() override;

 private:
  std::string name_;
};
COMPONENT(SealedCharacter);

}  // namespace mirewell
