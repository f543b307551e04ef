// How a lane is drawn: the landscape first, then who stands in it, then what flies about, and its overview below.
#include <cmath>

#include "engine/animation.h"
#include "engine/world.h"
#include "expedition/battle/battlefield_view.h"

namespace mirewell {
namespace {

constexpr float soil = 0.85f;  // of a lane's height, from its top
constexpr float figureSize = 196, figureFeet = 0.94f;
constexpr float hopHeight = 0.4f, leapWay = 20, leapLean = 12, fallLean = 70;
constexpr float strikeSeconds = 0.26f, healSeconds = 0.45f, hurtSeconds = 0.1f, secondsPerStride = 0.17f;
constexpr float bannerSeconds = 1.8f;

constexpr Colour night{44, 33, 69, 255}, white{255, 255, 255, 255}, gold{247, 203, 98, 255};
constexpr Colour ours{122, 220, 150, 255}, theirs{240, 110, 130, 255}, hurtTint{255, 176, 176, 255};

Colour faint(Colour colour, float opacity) {
  colour.a = static_cast<uint8_t>(255 * opacity);
  return colour;
}

void drawRound(Painter& painter, const Box& box, Colour colour) {
  painter.plate(box, {.top = colour, .bottom = colour, .radius = box.h / 2}, 1);
}

void drawShadow(Painter& painter, Vec feet) {
  drawRound(painter, {feet.x - 42, feet.y - 9, 84, 18}, faint(night, 0.25f));
}

void drawHp(Painter& painter, Vec middle, float share, Colour colour) {
  if (share >= 1 || share <= 0) return;
  painter.rectangle({middle.x - 38, middle.y - 6, 76, 12}, night);
  painter.rectangle({middle.x - 36, middle.y - 4, 72 * share, 8}, colour);
}

Box above(Vec feet, float width, float height) { return {feet.x - width / 2, feet.y - height, width, height}; }
}  // namespace

PictureStyle BattlefieldView::wrecked() { return {.tint = {150, 130, 160, 255}, .turn = -9}; }

Box BattlefieldView::strip(Lane lane) const {
  constexpr float third = 1.0f / allLanes.size();
  return object().box.part({0, third * static_cast<float>(lane), 1, third});
}

Vec BattlefieldView::place(Lane lane, float x, float height) const {
  const Box box = strip(lane);
  return {box.x + (x - camera(lane).left) * unit, box.y + box.h * soil - height * unit};
}

// Many stand on one spot: each is drawn a little aside, so that a crowd looks like one.
Vec BattlefieldView::feetOf(const LaneBody& body) const {
  const auto back = static_cast<float>(body.id * 3 % 5 * -body.facing), deep = static_cast<float>(body.id % 4);
  return place(body.lane, body.x) + Vec{back * 15, deep * 9 - 16};
}

float BattlefieldView::vanished(const LaneBody& body) const {
  return body.standing() ? 0 : static_cast<float>(field_->now - body.fell) / ticksToVanish;
}

void BattlefieldView::draw(Painter& painter) {
  if (!field_) return;
  if (since(watchedSince_) < 1) askForPoses(painter);
  for (const Lane lane : allLanes) {
    painter.clip(strip(lane));
    drawLane(painter, lane);
    drawOverview(painter, lane);
    drawChoice(painter, lane);
    painter.unclip();
  }
  drawBanner(painter);
}

// A picture comes in a moment after it is first drawn. Drawn unseen, every pose is there in time.
void BattlefieldView::askForPoses(Painter& painter) const {
  for (const FigureValues& member : field_->setup.party) {
    for (const char* pose : {"", "_walk", "_step", "_strike", "_heal", "_fall"}) {
      painter.picture(picture("figure", *characterRow(member.number)) + pose, {0, 0, figureSize, figureSize}, {}, 0);
    }
  }
}

void BattlefieldView::drawLane(Painter& painter, Lane lane) const {
  constexpr float margin = 2;
  const float left = camera(lane).left - margin;
  const auto seen = [&](const LaneBody& body) {
    return body.lane == lane && body.x > left && body.x < left + widthSeen + 2 * margin;
  };
  drawLandscape(painter, lane);
  if (lane == Lane::Centre) {
    drawBases(painter);
  } else {
    painter.picture("lane_signpost", above(place(lane, lane_x::end, 0.2f), 100, 142), {}, 1);
  }
  for (const LaneMonster& monster : field_->monsters) {
    if (seen(monster.body)) draw(painter, monster);
  }
  for (const LaneFigure& figure : field_->figures) {
    if (seen(figure.body)) draw(painter, figure);
  }
  for (const Spark& spark : sparks_) {
    if (spark.to.lane == lane) draw(painter, spark);
  }
}

void BattlefieldView::drawLandscape(Painter& painter, Lane lane) const {
  constexpr float overlap = 3;
  const Box box = strip(lane);
  const float shift = std::fmod((camera(lane).left - firstX) * unit, box.w);
  for (const float x : {box.x - shift, box.x - shift + box.w}) {
    painter.picture(landscapes_[static_cast<size_t>(lane)], {x - overlap, box.y, box.w + 2 * overlap, box.h},
                    {.fit = PictureStyle::Fit::Stretch}, 1);
  }
}

void BattlefieldView::drawBases(Painter& painter) const {
  const auto time = static_cast<float>(now());
  const auto feet = [&](const LaneBase& base) {
    const bool hurt = since(poseOf(base.body).hurt) < 2 * hurtSeconds;
    return place(Lane::Centre, base.body.x) + Vec{hurt ? 5 * std::sin(time * 70) : 0, 0};
  };
  const bool drives = field_->car.hp > 0;
  const Vec car = feet(field_->car) + Vec{0, drives ? 1.5f * std::sin(time * 14) : 10};
  painter.picture("lane_car", above(car, 310, 256), drives ? PictureStyle{} : wrecked(), 1);

  const Vec circle = feet(field_->circle);
  const bool whole = field_->circle.hp > 0;
  painter.picture(whole ? "lane_circle" : "lane_circle_broken", above(circle, 270, 342), {}, 1);
  if (whole) painter.picture("lane_seal", around(circle - Vec{0, 171}, 184), {.turn = std::fmod(time * 30, 360.0f)}, 1);
}

void BattlefieldView::draw(Painter& painter, const LaneMonster& monster) const {
  const LaneBody& body = monster.body;
  const Pose pose = poseOf(body);
  const float gone = vanished(body), beat = static_cast<float>(now()) + static_cast<float>(body.id);
  const float leap = std::max(0.0f, 1 - since(pose.struck) / strikeSeconds);
  Vec feet = feetOf(body);
  drawShadow(painter, feet);

  // Those of the side lanes bounce on the spot, flyers float, and walkers waddle.
  const float bounce = monster.inWave() ? 0 : 0.07f * std::abs(std::sin(beat * 4.5f));
  const float floats = body.low > 0 ? body.low + 0.05f * std::sin(beat * 3) : 0;
  feet = feet - Vec{leap * leapWay, (bounce + floats + body.hop.height(field_->now) * hopHeight) * unit};
  const float waddle = body.pace != 0 && body.low == 0 ? 3 * std::sin(beat * 8) : 0;
  const float height = monster.row->height * unit;
  const PictureStyle style{.tint = since(pose.hurt) < hurtSeconds ? hurtTint : white,
                           .turn = gone * fallLean - leap * leapLean + waddle};
  painter.picture(monster.row->picture, above(feet + Vec{0, 6}, 2 * height, height), style, 1 - gone);
  if (monster.hp > 0) drawHp(painter, feet - Vec{0, height + 4}, monster.hpShare(), theirs);
}

std::string BattlefieldView::pictureOf(const LaneFigure& figure) const {
  const std::string name = picture("figure", figure.row());
  const Pose pose = poseOf(figure.body);
  if (!figure.body.standing()) return name + "_fall";
  if (since(pose.struck) < strikeSeconds) return name + "_strike";
  if (since(pose.healed) < healSeconds) return name + "_heal";
  if (figure.body.pace == 0 || field_->now < figure.body.hop.end) return name;
  constexpr std::array strides{"_walk", "", "_step", ""};
  return name + strides[static_cast<size_t>(now() / secondsPerStride + figure.body.id) % strides.size()];
}

void BattlefieldView::draw(Painter& painter, const LaneFigure& figure) const {
  const LaneBody& body = figure.body;
  const float gone = vanished(body);
  Vec feet = feetOf(body);
  drawShadow(painter, feet);
  const float floats = figure.flies() ? body.low * (1 - gone) + 0.05f * std::sin(static_cast<float>(now()) * 3) : 0;
  feet.y -= (floats + body.hop.height(field_->now) * hopHeight) * unit;

  const Box box = above(feet + Vec{0, figureSize * (1 - figureFeet)}, figureSize, figureSize);
  painter.picture(pictureOf(figure), box, {.tint = since(poseOf(body).hurt) < hurtSeconds ? hurtTint : white},
                  1 - gone);
  if (figure.barrier()) painter.picture("boss_700_shield", box, {}, 0.6f);
  if (body.standing()) drawHp(painter, feet + Vec{0, 14}, figure.hpShare(), ours);
}

void BattlefieldView::draw(Painter& painter, const Spark& spark) const {
  const float age = since(spark.born) / spark.life;
  const Vec from = place(spark.to.lane, spark.from.x, spark.from.height);
  const Vec to = place(spark.to.lane, spark.to.x, spark.to.height);
  if (spark.picture) {
    const float opacity = from == to ? 1 - age : 1;
    return painter.picture(spark.picture, around(from + (to - from) * age, spark.size), {.tint = spark.colour},
                           opacity);
  }
  const float aside = static_cast<float>(static_cast<int>(spark.kind) % 3 - 1) * 56;
  const Vec at = to + Vec{aside, -40 - 70 * eased(Ease::Out, age)};
  write(painter, spark.text, at, spark.size, spark.colour, std::min(1.0f, 3 * (1 - age)));
}

// The whole lane in a line: a dot for everyone, and a light stretch for what the view shows.
void BattlefieldView::drawOverview(Painter& painter, Lane lane) const {
  constexpr float height = 26;
  const Box box = strip(lane), line{box.x, box.y + box.h - height, box.w, height};
  const auto along = [&](float x) { return line.x + (x - firstX) / (lastX - firstX) * line.w; };
  const auto dot = [&](const LaneBody& body, float size, Colour colour) {
    if (body.lane == lane && body.standing())
      drawRound(painter, around({along(body.x), line.centre().y}, size), colour);
  };
  painter.rectangle(line, night);
  const float left = along(camera(lane).left);
  painter.rectangle({left, line.y + 3, along(camera(lane).left + widthSeen) - left, height - 6}, faint(white, 0.18f));
  dot(field_->car.body, 22, white);
  dot(field_->circle.body, 22, {200, 140, 255, 255});
  for (const LaneMonster& monster : field_->monsters) {
    dot(monster.body, monster.kind == LaneMonster::Kind::Boss ? 24 : 14,
        monster.kind == LaneMonster::Kind::Treasure ? gold : theirs);
  }
  for (const LaneFigure& figure : field_->figures) dot(figure.body, 14, ours);
}

void BattlefieldView::drawChoice(Painter& painter, Lane lane) const {
  if (lane != chosen_) return;
  const Box box = strip(lane), sign{box.x + 16, box.y + 16, 200, 52};
  for (const Box& edge : {Box{box.x, box.y, box.w, 7}, Box{box.x, box.y + box.h - 32, box.w, 7},
                          Box{box.x, box.y, 7, box.h - 26}, Box{box.x + box.w - 7, box.y, 7, box.h - 26}}) {
    painter.rectangle(edge, gold);
  }
  painter.plate(sign, *world().theme.look("ribbon"), 1);
  write(painter, "ここに召喚", sign.centre(), 28, gold);
}

void BattlefieldView::drawBanner(Painter& painter) const {
  const float age = since(bannerSince_) / bannerSeconds;
  if (age >= 1) return;
  const float opacity = std::min({1.0f, age * 8, (1 - age) * 4});
  const Box centre = strip(Lane::Centre), band{centre.x, centre.y - 130, centre.w, 120};
  painter.rectangle(band, faint(night, 0.8f * opacity));
  const float slide = (1 - eased(Ease::Out, std::min(1.0f, age * 5))) * 200;
  write(painter, banner_, band.centre() + Vec{slide, 0}, 68, gold, opacity);
}

void BattlefieldView::write(Painter& painter, const std::string& text, Vec middle, float size, Colour ink,
                            float opacity) const {
  const Writing writing{size, true, ink, night, 4};
  const float width = breakText(text, writing, 0, *world().fonts, world().theme).width;
  painter.write(text, middle.x - width / 2, middle.y, writing, opacity);
}

}  // namespace mirewell
