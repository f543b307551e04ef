// How a lane is drawn: the landscape first, then who stands in it, then what flies about, and its overview below.
#include <cmath>

#include "engine/world.h"
#include "expedition/battle/battlefield_view.h"

namespace mirewell {
namespace {

// Paints the battle from the state in field_, one horizontal strip per lane, each clipped so that
// nothing spills into its neighbour. Within a strip the order is back to front: landscape, bases
// or signpost, monsters, figures, sparks and numbers, then the overview line and the mark of the
// chosen lane. Lane coordinates become screen positions through place, which subtracts the
// camera's left edge, so all that stands in a lane scrolls together. Movement such as bobbing and
// swaying is worked out from time_ while drawing and leaves the bodies untouched.
constexpr float soil = 0.85f;  // of a lane's height, from its top
constexpr float figureSize = 196, hopHeight = 0.4f;

// The feet are the middle of the box's lower edge, with y growing downwards: feet at {100, 200}
// and a size of 40 by 60 give {80, 140, 40, 60}.
Box above(Vec feet, float width, float height) { return {feet.x - width / 2, feet.y - height, width, height}; }
}  // namespace

PictureStyle BattlefieldView::wrecked() { return {.tint = {150, 130, 160, 255}, .turn = -9}; }

// The lane's enum value is its position from the top, so the values must run from 0 without gaps.
Box BattlefieldView::strip(Lane lane) const {
  constexpr float third = 1.0f / allLanes.size();
  return object().box.part({0, third * static_cast<float>(lane), 1, third});
}

// A strip that starts at y 100 and is 400 high has its ground line at 440.
Vec BattlefieldView::place(Lane lane, float x, float height) const {
  const Box box = strip(lane);
  return Vec{box.x, box.y + box.h * soil} + point(x - camera(lane).left, height);
}

// Many stand on one spot: each is drawn a little aside, so that a crowd looks like one.
Vec BattlefieldView::feetOf(const LaneBody& body) const {
  // The offset depends on id and facing alone, so a body keeps its spot in the crowd from frame to
  // frame. With id 7 and facing 1, back is -1 and deep is 3, which moves it 15 to the left and 11
  // down.
  const auto back = static_cast<float>(body.id * 3 % 5 * -body.facing), deep = static_cast<float>(body.id % 4);
  return place(body.lane, body.x) + Vec{back * 15, deep * 9 - 16};
}

// Grows from 0 at the fall to 1 after ticksToVanish ticks. It is not capped here, so a body kept
// longer gives more than 1.
float BattlefieldView::vanished(const LaneBody& body) const {
  return body.standing() ? 0 : static_cast<float>(field_->now - body.fell) / ticksToVanish;
}

void BattlefieldView::draw(Painter& painter) {
  // The lane drawing below uses field_ without asking again, so this check has to stay ahead of
  // it.
  if (!field_) return;
  if (time_ < 1) {
    for (const FigureValues& member : field_->setup.party)
      askForPoses(painter, *characterRow(member.number), figureSize);
  }
  for (const Lane lane : allLanes) {
    painter.clip(strip(lane));
    drawLane(painter, lane);
    drawOverview(painter, lane);
    drawChoice(painter, lane);
    painter.unclip();
  }
  // Comes after the last unclip because it lies outside the centre strip, ending 8 above its top
  // edge, and must cover the lane drawn there.
  banner_.draw(painter, strip(Lane::Centre).y - Banner::height - 8, time_);
}

void BattlefieldView::drawLane(Painter& painter, Lane lane) const {
  // Bodies are tested by their feet, so the view is widened on both sides; otherwise a wide
  // picture would pop in and out at the edge. As left already includes one margin, the right limit
  // adds two.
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
  sceneryOf(lane).sparks.draw(painter, place(lane, 0));
  sceneryOf(lane).numbers.draw(painter, place(lane, 0));
}

void BattlefieldView::drawLandscape(Painter& painter, Lane lane) const {
  constexpr float overlap = 3;
  const Box box = strip(lane);
  // Two copies side by side cover the strip at any scroll. With a width of 1000 and a scroll of
  // 1300, shift is 300 and the copies start at -300 and 700. This needs a camera that is never
  // left of firstX, as a negative shift would leave a gap at the left. The overlap hides the seam.
  const float shift = std::fmod((camera(lane).left - firstX) * unit, box.w);
  for (const float x : {box.x - shift, box.x - shift + box.w}) {
    painter.picture(sceneryOf(lane).landscape, {x - overlap, box.y, box.w + 2 * overlap, box.h},
                    {.fit = PictureStyle::Fit::Stretch}, 1);
  }
}

void BattlefieldView::drawBases(Painter& painter) const {
  const auto feet = [&](const LaneBase& base) {
    const bool hurt = poseOf(base.body).flinches(time_);
    return place(Lane::Centre, base.body.x) + Vec{hurt ? 5 * std::sin(time_ * 70) : 0, 0};
  };
  const bool drives = field_->car.hp > 0;
  // A running car trembles by 1.5 either way; a wrecked one sits still, 10 lower.
  const Vec car = feet(field_->car) + Vec{0, drives ? 1.5f * std::sin(time_ * 14) : 10};
  painter.picture("lane_car", above(car, 310, 256), drives ? PictureStyle{} : wrecked(), 1);

  const Vec circle = feet(field_->circle);
  const bool whole = field_->circle.hp > 0;
  painter.picture(whole ? "lane_circle" : "lane_circle_broken", above(circle, 270, 342), {}, 1);
  // 171 is half the circle's height of 342, which centres the seal on it. At 30 degrees per unit
  // of time_ a full turn takes 12.
  if (whole)
    painter.picture("lane_seal", around(circle - Vec{0, 171}, 184), {.turn = std::fmod(time_ * 30, 360.0f)}, 1);
}

void BattlefieldView::draw(Painter& painter, const LaneMonster& monster) const {
  const LaneBody& body = monster.body;
  // Adding the id shifts each monster's phase, so a group doesn't move in step.
  const float beat = time_ + static_cast<float>(body.id);
  // Those of the side lanes bounce on the spot, flyers float, and walkers waddle.
  const float bounce = monster.inWave() ? 0 : 0.07f * std::abs(std::sin(beat * 4.5f));
  // A low above 0 marks a flyer, which hovers around that height and gets no waddle below.
  const float floats = body.low > 0 ? body.low + 0.05f * std::sin(beat * 3) : 0;
  const DrawnCreature drawn{.picture = monster.row->picture,
                            .height = monster.row->height * unit,
                            .ground = feetOf(body),
                            .lift = (bounce + floats + body.hop.height(field_->now) * hopHeight) * unit,
                            .sway = body.pace != 0 && body.low == 0 ? 3 * std::sin(beat * 8) : 0,
                            .gone = vanished(body)};
  drawCreature(painter, drawn, poseOf(body), time_);
  drawHp(painter, drawn.ground - Vec{0, drawn.lift + drawn.height + 4}, monster.hpShare(), inks::danger);
}

void BattlefieldView::draw(Painter& painter, const LaneFigure& figure) const {
  const LaneBody& body = figure.body;
  // A falling flyer sinks as it vanishes: with low at 2 and half of the time gone, it hangs at
  // about 1.
  const float floats = figure.flies() ? body.low * (1 - vanished(body)) + 0.05f * std::sin(time_ * 3) : 0;
  // The gait counts as walking only once the hop has ended, even if pace is already set.
  const DrawnFigure drawn{.who = figure.row(),
                          .size = figureSize,
                          .ground = feetOf(body),
                          .lift = (floats + body.hop.height(field_->now) * hopHeight) * unit,
                          .gait = gaitOf(!body.standing(), body.pace != 0 && field_->now >= body.hop.end),
                          .beat = body.id,
                          .gone = vanished(body)};
  drawFigure(painter, drawn, poseOf(body), time_);
  if (figure.barrier()) painter.picture("boss_700_shield", drawn.box(), {}, 0.6f);
  // The bar hangs 14 below the lifted feet and goes at the moment of the fall, while the figure
  // itself is still fading.
  if (body.standing()) drawHp(painter, drawn.ground + Vec{0, 14 - drawn.lift}, figure.hpShare(), inks::life);
}

// The whole lane in a line: a dot for everyone, and a light stretch for what the view shows.
void BattlefieldView::drawOverview(Painter& painter, Lane lane) const {
  constexpr float height = 26;
  const Box box = strip(lane), line{box.x, box.y + box.h - height, box.w, height};
  // Maps firstX to the line's left end and lastX to its right end, so a body halfway between them
  // lands in the middle, wherever the camera is.
  const auto along = [&](float x) { return line.x + (x - firstX) / (lastX - firstX) * line.w; };
  const auto dot = [&](const LaneBody& body, float size, Colour colour) {
    // Each body is offered to every lane's line and dropped here unless it belongs there, which is
    // why the car and circle need no check of their own.
    if (body.lane == lane && body.standing())
      drawRound(painter, around({along(body.x), line.centre().y}, size), colour);
  };
  painter.rectangle(line, inks::night);
  const float left = along(camera(lane).left);
  painter.rectangle({left, line.y + 3, along(camera(lane).left + widthSeen) - left, height - 6},
                    faint(inks::white, 0.18f));
  dot(field_->car.body, 22, inks::white);
  dot(field_->circle.body, 22, inks::magic);
  for (const LaneMonster& monster : field_->monsters) {
    dot(monster.body, monster.kind == LaneMonster::Kind::Boss ? 24 : 14,
        monster.kind == LaneMonster::Kind::Treasure ? inks::gold : inks::danger);
  }
  for (const LaneFigure& figure : field_->figures) dot(figure.body, 14, inks::life);
}

void BattlefieldView::drawChoice(Painter& painter, Lane lane) const {
  if (lane != chosen_) return;
  const Box box = strip(lane), sign{box.x + 16, box.y + 16, 200, 52};
  // The frame goes around the part above the overview: its lower edge starts 32 from the bottom
  // and is 7 thick, just reaching the line's top at 26.
  for (const Box& edge : {Box{box.x, box.y, box.w, 7}, Box{box.x, box.y + box.h - 32, box.w, 7},
                          Box{box.x, box.y, 7, box.h - 26}, Box{box.x + box.w - 7, box.y, 7, box.h - 26}}) {
    painter.rectangle(edge, inks::gold);
  }
  painter.plate(sign, *world().theme.look("ribbon"), 1);
  writeCentred(painter, "ここに召喚", sign.centre(), 28, inks::gold);
}

}  // namespace mirewell
