// How the dungeon is drawn: the floors first, then who stands on them, then what flies about.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "dungeon/screens/dungeon_view.h"
#include "engine/animation.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float fullSize = 228, sizeInACrowd = 196;
constexpr float hopHeight = 56, arrivalHeight = 500;
constexpr float secondsToVanish = 1;

// The whole picture of a floor, of which its strip shows the lower part.
constexpr float overhang = 20;
// A strip 1040 wide gets a sheet of 1080 by 700 that begins 178.5 above the strip's top.
Box sheetOf(const Box& strip) {
  constexpr float sheetWidth = 1080, sheetHeight = 700, fromTop = 0.255f;
  const float width = strip.w + 2 * overhang, height = width * sheetHeight / sheetWidth;
  return {strip.x - overhang, strip.y - height * fromTop, width, height};
}

// From 0 to 1 and back, each way in so many seconds. It takes few steps, since each one has to be drawn anew.
float wave(float time, float seconds, float steps) {
  // Rounding leaves steps + 1 different values: with 2 steps they are 0, 0.5 and 1.
  return std::round((0.5f - 0.5f * std::cos(time / seconds * std::numbers::pi_v<float>)) * steps) / steps;
}
// These must be the values that wave() gives for breaths.size() - 1 steps, since askForPictures()
// asks for just these heights and drawFoe() later draws them.
constexpr std::array<float, 3> breaths{0, 0.5f, 1};  // each is a picture of its own

}  // namespace

float DungeonView::figureSize() const { return stage().party.size() > frontFrames ? sizeInACrowd : fullSize; }

DungeonSight DungeonView::sight() const {
  // A shake of 16 moves the view by up to 16 sideways and 8 up or down. The two unequal speeds
  // keep it from swinging along one line.
  return {object().box.centre() + Vec{std::sin(time_ * 70), std::cos(time_ * 53) / 2} * shake_, camera_};
}

void DungeonView::draw(Painter& painter) {
  if (!run_) return;
  const DungeonSight sight = this->sight();
  // drawFloor() clips once more inside this, so each clip needs its own unclip.
  painter.clip(object().box);
  const int middle = static_cast<int>(std::lround(camera_));
  // The nearest floor comes last and so lies over its neighbours: with the camera at 4.4 the order
  // is 3, 5, 4.
  for (const int floor : {middle - 1, middle + 1, middle}) drawFloor(painter, sight, floor);
  if (picturesComeIn()) {
    askForPictures(painter);
    askForFloors(painter, sight);
  }
  for (size_t i = 0; i < foes_.size(); ++i) drawFoe(painter, sight, i);
  for (const size_t i : order_) drawWalker(painter, sight, i);
  loot_.draw(painter, sight);
  sparks_.draw(painter, sight.origin());
  numbers_.draw(painter, sight.origin(), topOfFloor());
  drawGlow(painter);
  banner_.draw(painter, topOfFloor(), time_);
  drawBossPlate(painter);
  painter.unclip();
}

// A picture comes in a moment after it is first drawn. Drawn unseen, all that the fight will need is there in time.
bool DungeonView::picturesComeIn() const { return since(newFaces_) < 1; }

void DungeonView::askForPictures(Painter& painter) const {
  // Asked for at figureSize(), the size at which drawWalker() draws them.
  for (const PartyFigure& figure : stage().party) askForPoses(painter, figure.row(), figureSize());
  // A copy, so that monsters can be added for the asking without joining the fight.
  std::vector<Foe> foes = foes_;
  const EnemyTable& table = stage().setup.rules->enemies;
  for (const MonsterRow& monster : table.monsters) {
    // The band is that of the floor above, so the monsters of a new band are asked for one floor
    // early. Rare ones are left out.
    if (!monster.rare && monster.band == table.band(stage().floor + 1).floor) foes.push_back(foeOf(monster));
  }
  for (const Foe& foe : foes) {
    for (const float share : breaths) {
      // The last 0 is the opacity; where the picture would stand does not matter.
      painter.picture(foe.picture, standing({}, foe.heightAt(share)), {}, 0);
    }
  }
}

void DungeonView::askForFloors(Painter& painter, const DungeonSight& sight) const {
  const auto ask = [&](int floor) {
    painter.picture(floorPicture(*stage().setup.rules, floor), sheetOf(sight.strip(camera_)), {}, 0);
  };
  // Starts at 2 because draw() itself draws the floor above the camera's.
  for (int ahead = 2; ahead <= picturesOfAHundred; ++ahead) ask(stage().floor + ahead);
  // Floor 250 asks for 300, and floor 300 already for 400, unless that lies past the goal.
  const int nextBoss = stage().floor / 100 * 100 + 100;
  if (nextBoss <= stage().setup.goal) ask(nextBoss);
}

void DungeonView::drawFloor(Painter& painter, const DungeonSight& sight, int floor) const {
  constexpr float slab = 14;
  constexpr float deepest = 0.6f;  // shade of the floors that the party is not on
  const Box strip = sight.strip(static_cast<float>(floor)), sheet = sheetOf(strip);
  const float width = sheet.w;
  // A hundredth floor keeps its own picture even when the stage is rare.
  const bool rare = floor % 100 != 0 && (floor == rareFloor_ || (floor == stage().floor + 1 && stage().rareStage));
  // The sheet is higher than the strip, so without this clip it would cover the floor above.
  painter.clip({sheet.x, strip.y, width, strip.h});
  painter.picture(rare ? "floor_rare" : floorPicture(*stage().setup.rules, floor), sheet, {}, 1);
  painter.unclip();
  // No shade on the camera's floor, 0.3 half a floor away, and 0.6 from one floor on.
  const float away = std::min(1.0f, std::abs(static_cast<float>(floor) - camera_));
  painter.rectangle(strip, faint(inks::night, away * deepest));
  painter.rectangle({strip.x - overhang, strip.y + strip.h - slab, width, slab}, inks::night);
  painter.rectangle({strip.x - overhang, strip.y + strip.h - slab, width, 3}, inks::gold);
}

void DungeonView::drawFoe(Painter& painter, const DungeonSight& sight, size_t place) const {
  const Foe& foe = foes_[place];
  // foes_ and the stage's enemies share their index and have to stay in step.
  const Enemy& enemy = stage().enemies[place];
  const float gone = enemy.dying ? since(foe.fell) / secondsToVanish : 0;
  if (gone >= 1) return;
  const Vec ground = sight.of(foe.at);
  // Goes from 0 to 1 while a boss arrives. It fades the auras in and brings the boss down from
  // arrivalHeight; others are there at once.
  const float arrived = enemy.boss ? std::min(1.0f, since(banner_.since) / secondsToArrive) : 1;
  // Monsters breathe with the game's pace; a boss is too large to tremble.
  const float breathTime = enemy.boss ? time_ : static_cast<float>(world().clock.gameSeconds());
  // Breath is held while pictures come in, so that only the height for 0 is needed until the
  // others are there.
  const float breathing = picturesComeIn() ? 0 : wave(breathTime, foe.breathSeconds, breaths.size() - 1);
  // The order makes the layers: auras and servants behind the creature, then its ground and its
  // shield over it.
  drawAuras(painter, sight, foe, arrived * (1 - gone));
  if (enemy.boss) drawServants(painter, sight, gone);
  drawCreature(painter,
               {.picture = foe.picture,
                .height = foe.heightAt(breathing),
                .ground = ground,
                .lift = arrivalHeight * (1 - eased(Ease::In, arrived)),
                .facing = enemy.body.facing,
                .gone = gone,
                .rooted = foe.ground != nullptr},
               foe.pose, time_);
  // Appears only once the boss has landed. It uses the plain height and not the breathing one,
  // which keeps it level.
  if (foe.ground && arrived == 1) {
    painter.picture(foe.ground, standing(ground + Vec{0, 6}, foe.height), {.mirrored = enemy.body.facing > 0},
                    1 - gone);
  }
  if (enemy.state.shielded) {
    // The centre lies 0.4 * 1.25 = 0.5 of the foe's height above the ground, which is its middle.
    // The shield is brighter while the foe flinches.
    const float size = foe.height * 1.25f;
    painter.picture("boss_700_shield", around(ground - Vec{0, 0.4f * size}, size), {},
                    foe.pose.flinches(time_) ? 1 : 0.7f);
  }
  // A boss has its bar in drawBossPlate() instead.
  if (!enemy.boss) drawHp(painter, ground - Vec{0, foe.height + 10}, enemy.hpShare(), inks::danger);
}

void DungeonView::drawAuras(Painter& painter, const DungeonSight& sight, const Foe& foe, float opacity) const {
  constexpr int motes = 6;
  constexpr float secondsToRise = 1.6f;
  for (const Aura* aura : foe.auras) {
    const Box box{sight.of(foe.at).x + aura->box.x, sight.of(foe.at).y + aura->box.y, aura->box.w, aura->box.h};
    // At its dimmest the aura keeps 0.7 of its opacity.
    painter.picture(aura->picture, box, {}, opacity * (1 - 0.3f * wave(time_, aura->pulseSeconds, 8)));
    for (int i = 0; aura->mote && i < motes; ++i) {
      // The square spreads the motes unevenly: the first four start at 0, 0.37, 0.48 and 0.33 of
      // the way, so they do not rise in a row.
      const float risen = std::fmod(time_ / secondsToRise + static_cast<float>(i * i) * 0.37f, 1.0f);
      const Vec at = box.part({(static_cast<float>(i) + 0.5f) / motes, 0.9f * (1 - risen), 0, 0}).centre();
      // Fades in over the first sixth of the way and out over the last third.
      painter.picture(aura->mote, around(at, 70), {}, opacity * std::min({1.0f, 6 * risen, 3 * (1 - risen)}));
    }
  }
}

void DungeonView::drawServants(Painter& painter, const DungeonSight& sight, float gone) const {
  const std::string picture = rage_ ? "boss_600_servant_2" : "boss_600_servant";
  for (size_t i = 0; i < servants_.size(); ++i) {
    // The servants take the boss's share of vanishing and so disappear together with it.
    drawCreature(
        painter,
        {.picture = picture, .height = servantHeight, .ground = sight.of(servantAt(i)), .facing = 1, .gone = gone},
        servants_[i], time_);
  }
}

void DungeonView::drawWalker(Painter& painter, const DungeonSight& sight, size_t index) const {
  const PartyFigure& figure = stage().party[index];
  const Walker& walker = walkers_[index];
  const float gone = figure.fallen ? since(walker.fell) / secondsToVanish : 0;
  // Who waits is not drawn, nor who fell a second or more ago.
  if (figure.waiting || gone >= 1) return;

  float lift = figure.hop.height(stage().now) * hopHeight;
  if (!figure.fallen && hoverOf(figure) > 0) lift += hoverOf(figure) + 8 * std::sin(time_ * 3);
  // The frame shifts the phase, so that fighters side by side do not bounce in step.
  if (!figure.fallen && figure.fighting) lift += 5 * std::abs(std::sin(time_ * 5 + static_cast<float>(figure.frame)));
  // A figure in the middle of a hop does not walk either.
  const bool stands = figure.fighting || stage().now < figure.hop.end;
  drawFigure(painter,
             {.who = figure.row(),
              .size = figureSize(),
              .ground = sight.of(walker.feet),
              .lift = lift,
              .facing = figure.body.facing,
              .gait = gaitOf(figure.fallen, !stands),
              .beat = figure.frame,
              .gone = gone},
             walker.pose, time_);
  // Leaves the lift out, so the bar stays put while the figure hops or hovers.
  const Spot belowAllFeet{walker.feet.x, walker.feet.floor, -17};
  drawHp(painter, sight.of(belowAllFeet), figure.hpShare(), inks::life);
}

// Brightest when the move works, then it fades.
void DungeonView::drawGlow(Painter& painter) const {
  if (!glow_.move) return;
  const float age = since(glow_.since) / glow_.move->seconds;
  // Age counts in the move's own seconds. With 0.5 seconds the glow has a quarter of its strength
  // after 0.25, all of it after 0.5, and is gone after 1. A repeated glow gets a quarter of that.
  const float strength = age < 1 ? age * age : 2 - age;
  constexpr float faintly = 0.25f;
  if (strength > 0) painter.rectangle(object().box, faint(glow_.move->glow, strength * (glow_.again ? faintly : 1)));
}

void DungeonView::drawBossPlate(Painter& painter) const {
  if (!bossStands()) return;
  // Where a boss stands, it is the first of the enemies.
  const Enemy& boss = stage().enemies.front();
  const Vec top{object().box.centre().x, topOfFloor()};
  writeCentred(painter, boss.row->name, top + Vec{0, 36}, 44, inks::white);
  // Without the casts the division of whole numbers would drop the fraction.
  drawBar(painter, around(top + Vec{0, 84}, {640, 24}),
          static_cast<float>(boss.hp) / static_cast<float>(boss.state.firstHp), inks::danger);
}

}  // namespace mirewell
