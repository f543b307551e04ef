// How the party crosses the floors. Who shoots or heals walks until an enemy is in reach; who touches runs into enemies
// and is thrown back.
#include <algorithm>
#include <limits>

#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr float rightEdge = 4.8f, leftEdge = -4.7f;
// Where a floor is entered, by who comes from the right, the left, and the air.
constexpr float rightEntry = 3.5f, leftEntry = -3.3f, flyersEntry = 3.3f;

constexpr float hopSeconds = 0.4f, shortestHop = 1.3f, longestHop = 1.5f;

float walkingSpeed(const Stage& stage, const PartyFigure& figure) {
  const float speed = stage.setup.isQuick() ? 2 : 1;
  return speed * (1 + stage.setup.artifacts.Sleipnir) * (figure.kit().way == Way::Touches ? figure.stride : 1);
}

void throwBack(Stage& stage, PartyFigure& figure) {
  const float way = shortestHop + (longestHop - shortestHop) * stage.random.share();
  const float from = figure.body.x;
  figure.hop = {from, from - way * static_cast<float>(figure.body.facing), stage.now, stage.now + ticks(hopSeconds)};
}

// Up to the enemy ahead: into it for those who touch, into reach for all others.
void walk(Stage& stage, PartyFigure& figure) {
  const float seconds = static_cast<float>(stage.now - stage.before) / ticksPerSecond;
  const float way = walkingSpeed(stage, figure) * seconds;
  Enemy* enemy = nearestAhead(stage, figure);
  const bool touches = figure.kit().way == Way::Touches;
  const float gap = enemy ? figure.body.wayTo(enemy->body) : std::numeric_limits<float>::max();
  const float free = std::max(gap - (touches ? figure.body.halfWidth : figure.reach), 0.0f);

  figure.fighting = gap <= (touches ? figure.kit().swing : figure.reach);
  figure.body.x += std::min(way, free) * static_cast<float>(figure.body.facing);
  if (!touches || way < free || figure.fallsAt != never) return;
  strike(stage, figure, *enemy);
  if (figure.fallsAt == never) throwBack(stage, figure);
}

bool beyondEdge(const Body& body) { return body.facing > 0 ? body.x >= rightEdge : body.x <= leftEdge; }

void enterFloor(const Stage& stage, PartyFigure& figure) {
  const bool odd = stage.floor % 2 == 1, flies = figure.row().reach == Reach::Flying;
  figure.floor = stage.floor;
  figure.body.facing = odd ? 1 : -1;
  figure.body.x = odd ? leftEntry : flies ? flyersEntry : rightEntry;
  figure.hop.end = 0;
}

void nextFloor(Stage& stage) {
  ++stage.floor;
  if (stage.floor > stage.setup.goal) return;  // the way ends here
  stage.events.emplace_back(FloorReached{stage.floor});
  sendWave(stage);
  const int odds = stage.setup.rules->rareStageOdds;
  stage.rareStage = stage.random.between(0, odds - 1) <= rareStageNumbers(stage.setup.artifacts);
  // Nobody is left behind on a floor that is gone.
  for (PartyFigure& figure : stage.party) {
    if (!figure.fallen && figure.floor < stage.floor - 1) enterFloor(stage, figure);
  }
}

}  // namespace

void march(Stage& stage) {
  for (PartyFigure& figure : stage.party) {
    if (!figure.stands()) continue;
    if (figure.hop.end > stage.before) {
      figure.body.x = figure.hop.x(stage.now);
    } else {
      walk(stage, figure);
    }
  }
}

void crossEdges(Stage& stage) {
  for (PartyFigure& figure : stage.party) {
    if (figure.fallen || !beyondEdge(figure.body)) continue;
    if (figure.floor == stage.floor) nextFloor(stage);
    if (stage.floor > stage.setup.goal) return;
    enterFloor(stage, figure);
  }
}

}  // namespace mirewell
