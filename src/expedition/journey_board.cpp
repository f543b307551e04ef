/*
 * Shows a journey's map as buttons for the spaces, dotted roads between them and a car that drives
 * along. show() must come first: it keeps a copy of the map, from which the buttons, the roads and
 * the drive are worked out. Because it is a copy, a move in the run is seen only after the next
 * show(). Buttons, car and roads all take their places from middleOf(), so they stay in line.
 */
#include "expedition/journey_board.h"

#include <cmath>

#include "engine/animation.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// As shares of the board.
constexpr Vec spaceSize{0.135f, 0.094f}, lastSize{0.19f, 0.132f}, carSize{0.17f, 0.095f}, carLift{0, -0.012f};
constexpr double driveSeconds = 0.4;
// Unlike the sizes above, these are lengths on the screen and not shares of the board.
constexpr float dotSize = 16, dotGap = 27;

// Row 0 gets the largest y. With 7 rows it would lie at 1 - 0.6 / 7.5 = 0.92, and row 6 at 0.12.
Vec middleOf(int space) {
  const auto column = static_cast<float>(JourneyMap::columnOf(space)),
             row = static_cast<float>(JourneyMap::rowOf(space));
  return {(column + 0.5f) / JourneyMap::columns, 1 - (row + 0.6f) / (JourneyMap::rows + 0.5f)};
}

}  // namespace

void JourneyBoard::show(const JourneyMap& map) {
  // Kept before the rows are filled, since showSpace() reads it.
  map_ = map;
  spaces_->object().arrangement.kind = Arrangement::Kind::Free;
  spaces_->fill(JourneyMap::last + 1, [&](Object& button, size_t i) { showSpace(button, static_cast<int>(i)); });
  start_->place.at = around(middleOf(JourneyMap::start), spaceSize);
  car_->place.at = around(middleOf(map.position()) + carLift, carSize);
}

void JourneyBoard::showSpace(Object& space, int number) const {
  const SpaceLook look = map_->look(number);
  const std::string sign = "space_" + spaceName(map_->type(number));
  // The goal shows its sign even while its look is still Hidden.
  const bool goal = number == JourneyMap::last, seen = look != SpaceLook::Hidden || goal;
  space.standFor(std::to_string(number));
  space.place.at = around(middleOf(number), goal ? lastSize : spaceSize);
  present(space, {{"spaceCloud", !seen},
                  {"spaceResting", seen && look != SpaceLook::Next},
                  {"spaceSign", sign},
                  {"spacePassed", look == SpaceLook::Current},
                  {"SelectSpace", look == SpaceLook::Next},
                  {"spaceNextSign", sign}});
}

Task<> JourneyBoard::driveTo(int space) {
  const Vec from = middleOf(map_->position()), way = middleOf(space) - from;
  // A drive straight up or down leaves the car facing as it did.
  if (way.x != 0) car_->findComponent<Picture>()->style.mirrored = way.x < 0;
  co_await tween(driveSeconds, Ease::InOut,
                 [&](float share) { car_->place.at = around(from + way * share + carLift, carSize); });
}

void JourneyBoard::draw(Painter& painter) {
  if (!map_) return;
  // Far roads are painted first and the passed ones last, so that where they meet, the way already
  // taken lies on top.
  for (const int next : map_->next()) {
    for (const int then : JourneyMap::after(next)) drawRoad(painter, next, then, "journeyRoadFar");
  }
  for (const int next : map_->next()) drawRoad(painter, map_->position(), next, "journeyRoadNext");
  const std::vector<int>& way = map_->way();
  for (size_t i = 1; i < way.size(); ++i) drawRoad(painter, way[i - 1], way[i], "journeyRoadPassed");
}

void JourneyBoard::drawRoad(Painter& painter, int from, int to, const char* look) const {
  const auto onScreen = [&](int space) { return object().box.part(around(middleOf(space), {})).centre(); };
  const Vec begin = onScreen(from), way = onScreen(to) - begin;
  const float length = std::hypot(way.x, way.y);
  // A road of length 100 gets dots at 0, 27, 54 and 81. One of length 0 gets none, so the division
  // below never meets a zero.
  for (float gone = 0; gone < length; gone += dotGap) {
    painter.plate(around(begin + way * (gone / length), {dotSize, dotSize}), *world().theme.look(look),
                  object().opacity);
  }
}

}  // namespace mirewell
