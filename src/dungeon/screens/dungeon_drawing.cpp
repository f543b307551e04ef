// How the lane is drawn: the floors first, then who stands on them, then what flies about.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "dungeon/screens/dungeon_view.h"
#include "engine/animation.h"
#include "engine/text_layout.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float fullSize = 228, sizeInACrowd = 196;
constexpr float figureFeet = 0.94f;  // where they are in the picture, from its top
constexpr float hopHeight = 56, behindHeight = 7;
constexpr float apartTouching = 20, apartShooting = 42;
constexpr float servantHeight = 170, servantsBehind = 1.4f, servantWay = 0.7f;

constexpr float strikeSeconds = 0.28f, healSeconds = 0.45f, hurtSeconds = 0.1f, secondsToVanish = 1;
constexpr float leapSeconds = 0.2f, leapWay = 22;
constexpr float leapLean = 14, fallLean = 75;  // degrees: into a leap, away from a blow, and over backwards at the end
constexpr float secondsPerStride = 0.17f;
constexpr float arrivalHeight = 500;
constexpr float bannerSeconds = 1.4f;

constexpr Colour hurtTint{255, 176, 176, 255}, white{255, 255, 255, 255};
constexpr Colour night{44, 33, 69, 255}, gold{247, 203, 98, 255}, life{122, 220, 150, 255}, danger{240, 110, 110, 255};

void drawBar(Painter& painter, const Box& box, float share, Colour ink) {
  painter.rectangle(box, night);
  Box full = box.inset(2);
  full.w *= std::clamp(share, 0.0f, 1.0f);
  painter.rectangle(full, ink);
}

void drawShadow(Painter& painter, Vec feet, float width) {
  Look soft;
  soft.top = soft.bottom = {30, 15, 50, 70};
  soft.radius = 10;
  painter.plate({feet.x - width / 2, feet.y - 10, width, 20}, soft, 1);
}

// The whole picture of a floor, of which its strip shows the lower part.
constexpr float overhang = 20;
Box sheetOf(const Box& strip) {
  constexpr float sheetWidth = 1080, sheetHeight = 700, fromTop = 0.255f;
  const float width = strip.w + 2 * overhang, height = width * sheetHeight / sheetWidth;
  return {strip.x - overhang, strip.y - height * fromTop, width, height};
}

Box standing(Vec feet, float height) {  // wide enough for every picture to be as high as this
  return {feet.x - height, feet.y - height, 2 * height, height};
}

// There and back in two legs of so many seconds, over a few heights only: each is a picture of its own.
constexpr std::array<float, 3> breaths{0, 0.5f, 1};
float breath(float time, float seconds) {
  const float share = 0.5f - 0.5f * std::cos(time / seconds * std::numbers::pi_v<float>);
  return breaths[static_cast<size_t>(std::lround(share * (breaths.size() - 1)))];
}

}  // namespace

float DungeonView::figureSize() const { return stage().party.size() > frontFrames ? sizeInACrowd : fullSize; }

DungeonSight DungeonView::sight() const {
  const float swing = std::sin(time_ * 70) * shake_;
  return {object().box, camera_, {swing, std::cos(time_ * 53) * shake_ / 2}};
}

void DungeonView::draw(Painter& painter) {
  if (!run_) return;
  const DungeonSight sight = this->sight();
  painter.clip(object().box);
  const int middle = static_cast<int>(std::lround(camera_));
  for (const int floor : {middle - 1, middle + 1, middle}) drawFloor(painter, sight, floor);
  if (picturesComeIn()) {
    askForPictures(painter);
    askForFloors(painter, sight);
  }
  for (size_t i = 0; i < foes_.size(); ++i) drawFoe(painter, sight, i);
  for (const size_t i : order_) drawFigure(painter, sight, i);
  sparks_->draw(painter, sight);
  drawGlow(painter);
  drawBossPlate(painter);
  drawBanner(painter);
  painter.unclip();
}

// A picture comes in a moment after it is first drawn. Drawn unseen, all that the fight will need is there in time.
bool DungeonView::picturesComeIn() const { return since(newFaces_) < 1; }

void DungeonView::askForPictures(Painter& painter) const {
  const Box& lane = object().box;
  for (const PartyFigure& figure : stage().party) {
    for (const char* pose : {"", "_walk", "_step", "_strike", "_heal", "_fall"}) {
      painter.picture(picture("figure", figure.row()) + pose, {lane.x, lane.y, figureSize(), figureSize()}, {}, 0);
    }
  }
  std::vector<Foe> foes = foes_;
  const EnemyTable& table = stage().setup.rules->enemies;
  for (const MonsterRow& monster : table.monsters) {
    if (!monster.rare && monster.band == table.band(stage().floor + 1).floor) foes.push_back(foeOf(monster));
  }
  for (const Foe& foe : foes) {
    for (const float share : breaths) {
      painter.picture(foe.picture, standing({lane.x, lane.y}, foe.heightAt(share)), {}, 0);
    }
  }
}

void DungeonView::askForFloors(Painter& painter, const DungeonSight& sight) const {
  const auto ask = [&](int floor) {
    painter.picture(floorPicture(*stage().setup.rules, floor), sheetOf(sight.strip(camera_)), {}, 0);
  };
  for (int ahead = 2; ahead <= picturesOfAHundred; ++ahead) ask(stage().floor + ahead);
  const int nextBoss = stage().floor / 100 * 100 + 100;
  if (nextBoss <= stage().setup.goal) ask(nextBoss);
}

void DungeonView::drawFloor(Painter& painter, const DungeonSight& sight, int floor) const {
  constexpr float slab = 14;
  constexpr float deepest = 150;  // shade of the floors that the party is not on
  const Box strip = sight.strip(static_cast<float>(floor)), sheet = sheetOf(strip);
  const float width = sheet.w;
  const bool rare = floor % 100 != 0 && (floor == rareFloor_ || (floor == stage().floor + 1 && stage().rareStage));
  painter.clip({sheet.x, strip.y, width, strip.h});
  painter.picture(rare ? "floor_rare" : floorPicture(*stage().setup.rules, floor), sheet, {}, 1);
  painter.unclip();
  const float away = std::min(1.0f, std::abs(static_cast<float>(floor) - camera_));
  painter.rectangle(strip, {night.r, night.g, night.b, static_cast<uint8_t>(away * deepest)});
  painter.rectangle({strip.x - overhang, strip.y + strip.h - slab, width, slab}, night);
  painter.rectangle({strip.x - overhang, strip.y + strip.h - slab, width, 3}, gold);
}

void DungeonView::drawFoe(Painter& painter, const DungeonSight& sight, size_t place) const {
  const Foe& foe = foes_[place];
  const Enemy& enemy = stage().enemies[place];
  const float gone = since(foe.fell) / secondsToVanish;
  if (enemy.dying && gone >= 1) return;
  if (enemy.boss) drawServants(painter, sight);

  Vec feet = sight.ground(foe.at.x, foe.at.floor);
  drawShadow(painter, feet, foe.height * 0.8f);
  if (enemy.boss) {
    const float arrived = std::min(1.0f, since(banner_.since) / secondsToArrive);
    feet.y -= arrivalHeight * (1 - eased(Ease::In, arrived));
  }
  const bool hurt = since(foe.hurt) < hurtSeconds;
  const float leap = std::clamp(1 - since(foe.struck) / leapSeconds, 0.0f, 1.0f) - (hurt ? 0.4f : 0);
  const auto ahead = static_cast<float>(enemy.body.facing);
  feet.x += ahead * leap * leapWay;
  PictureStyle style;
  style.turn = ahead * (enemy.dying ? -eased(Ease::Out, gone) * fallLean : leap * leapLean);
  style.mirrored = enemy.body.facing > 0;
  if (hurt) style.tint = hurtTint;
  const float opacity = enemy.dying ? 1 - gone : 1;
  const float breathing =
      picturesComeIn() ? 0 : breath(static_cast<float>(world().clock.gameSeconds()), foe.breathSeconds);
  painter.picture(foe.picture, standing(feet + Vec{0, 6}, foe.heightAt(breathing)), style, opacity);
  if (enemy.boss && enemy.state.shielded) {
    const float size = foe.height * 1.25f;
    painter.picture("boss_700_shield", {feet.x - size / 2, feet.y - size * 0.9f, size, size}, {}, hurt ? 1 : 0.7f);
  }
  if (!enemy.boss && !enemy.dying && enemy.hpShare() < 1) {
    drawBar(painter, {feet.x - 45, feet.y - foe.height - 16, 90, 12}, enemy.hpShare(), danger);
  }
}

void DungeonView::drawServants(Painter& painter, const DungeonSight& sight) const {
  PictureStyle style;
  style.mirrored = true;
  for (int i = 0; i < servants_; ++i) {
    const Spot& boss = foes_.front().at;
    const float x = boss.x - servantsBehind - servantWay * static_cast<float>(i);
    painter.picture(rage_ ? "boss_600_servant_2" : "boss_600_servant",
                    standing(sight.ground(x, boss.floor), servantHeight), style, 1);
  }
}

std::string DungeonView::pictureOf(const PartyFigure& figure, const Walker& walker) const {
  const std::string name = picture("figure", figure.row());
  if (figure.fallen) return name + "_fall";
  if (since(walker.healed) < healSeconds) return name + "_heal";
  if (since(walker.struck) < strikeSeconds) return name + "_strike";
  if (figure.fighting || stage().now < figure.hop.end) return name;
  constexpr std::array strides{"_walk", "", "_step", ""};
  const float stride = (time_ + static_cast<float>(figure.frame) * 0.05f) / secondsPerStride;
  return name + strides[static_cast<size_t>(stride) % strides.size()];
}

void DungeonView::drawFigure(Painter& painter, const DungeonSight& sight, size_t index) const {
  const PartyFigure& figure = stage().party[index];
  const Walker& walker = walkers_[index];
  const float gone = since(walker.fell) / secondsToVanish;
  if (figure.waiting || (figure.fallen && gone >= 1)) return;
  const bool flies = figure.row().reach == "Flying" && !figure.fallen;

  // The party often stands on one spot: those behind are drawn a little higher and further back.
  const auto rank = static_cast<float>(std::ranges::find(order_, index) - order_.begin());
  const float room = static_cast<float>(frontFrames) / static_cast<float>(stage().setup.openFrames);
  const float behind = (static_cast<float>(order_.size()) - rank) * behindHeight * room;
  Vec feet = sight.ground(walker.x, walker.floor, behind);
  const float apart = figure.kit().way == Way::Touches ? apartTouching : apartShooting;
  feet.x -= static_cast<float>(figure.frame * figure.body.facing) * apart * room;
  drawShadow(painter, feet, 80);
  float lift = figure.hop.height(stage().now) * hopHeight;
  if (flies) lift += hoverHeight() + 8 * std::sin(time_ * 3);
  if (figure.fighting && !figure.fallen) lift += 5 * std::abs(std::sin(time_ * 5 + static_cast<float>(figure.frame)));

  PictureStyle style;
  style.mirrored = figure.body.facing < 0;
  if (since(walker.hurt) < hurtSeconds) style.tint = hurtTint;
  const float size = figureSize();
  painter.picture(pictureOf(figure, walker), {feet.x - size / 2, feet.y - lift - size * figureFeet, size, size}, style,
                  figure.fallen ? 1 - gone : 1);
  if (!figure.fallen && figure.hpShare() < 1) {
    drawBar(painter, {feet.x - 32, feet.y + behind + 12, 64, 10}, figure.hpShare(), life);  // below everyone's feet
  }
}

// Brightest when the move works, then it fades.
void DungeonView::drawGlow(Painter& painter) const {
  if (!glow_.move) return;
  const float age = since(glow_.since) / glow_.move->seconds;
  const float strength = age < 1 ? age * age : 2 - age;
  if (strength <= 0) return;
  Colour colour = glow_.move->glow;
  colour.a = static_cast<uint8_t>(static_cast<float>(colour.a) * strength);
  painter.rectangle(object().box, colour);
}

void DungeonView::drawBossPlate(Painter& painter) const {
  if (foes_.empty() || !stage().enemies.front().boss || since(banner_.since) < bannerSeconds) return;
  const Enemy& boss = stage().enemies.front();
  const Box& lane = object().box;
  const float top = lane.centre().y - DungeonSight::stripHeight / 2;
  writeMiddle(painter, boss.row->name, {lane.centre().x, top + 34}, {34, true, white, night, 4}, 1);
  drawBar(painter, {lane.centre().x - 320, top + 60, 640, 24},
          static_cast<float>(boss.hp) / static_cast<float>(boss.state.firstHp), danger);
}

void DungeonView::drawBanner(Painter& painter) const {
  const float age = since(banner_.since) / bannerSeconds;
  if (banner_.text.empty() || age >= 1) return;
  const float opacity = std::min({1.0f, age * 8, (1 - age) * 4});
  const Box& lane = object().box;
  const Box band{lane.x, lane.centre().y - DungeonSight::stripHeight / 2, lane.w, 130};
  painter.rectangle(band, {night.r, night.g, night.b, static_cast<uint8_t>(190 * opacity)});
  const float slide = (1 - eased(Ease::Out, std::min(1.0f, age * 5))) * 200;
  writeMiddle(painter, banner_.text, band.centre() + Vec{slide, 0}, {76, true, banner_.boss ? danger : gold, night, 6},
              opacity);
}

void DungeonView::writeMiddle(Painter& painter, const std::string& text, Vec at, const Writing& writing,
                              float opacity) const {
  const float width = breakText(text, writing, 0, *world().fonts, world().theme).width;
  painter.write(text, at.x - width / 2, at.y, writing, opacity);
}

}  // namespace mirewell
