/*
 * Drives a run step by step and keeps its outcome. The constructor prepares the stage; advance
 * moves time on, lets party and enemies act in a fixed order, then has judge look at the result.
 * Once the run has ended, further steps change nothing on the stage but clear the events.
 */
#include "dungeon/run/dungeon_run.h"

#include <algorithm>

#include "dungeon/run/acts.h"
#include "dungeon/run/floor_skip.h"

namespace mirewell {

DungeonRun::DungeonRun(const RunSetup& setup, Random random) : stage_{.setup = setup, .random = random} {
  stage_.floor = startFloor(setup.skipFrom);
  skipFloors(stage_);
  sendWave(stage_);
  placeParty(stage_);
}

const std::vector<RunEvent>& DungeonRun::advance() {
  if (stage_.step > 0) stage_.events.clear();  // the first step also tells what the start has brought
  if (ended()) return stage_.events;
  ++stage_.step;
  stage_.before = stage_.now;
  stage_.now += timeScale(stage_.setup.speed);
  actParty(stage_);
  march(stage_);
  actEnemies(stage_);
  settle(stage_);
  crossEdges(stage_);
  judge();
  return stage_.events;
}

void DungeonRun::judge() {
  if (std::ranges::all_of(stage_.party, &PartyFigure::fallen)) {
    outcome_ = Outcome::WipedOut;  // also when the last one falls on the way out
  } else if (stage_.floor > stage_.setup.goal) {
    outcome_ = Outcome::Cleared;
  }
  // A cleared run stands past its goal, so min reports the goal itself.
  if (ended()) stage_.events.emplace_back(RunEnded{std::min(stage_.floor, stage_.setup.goal), cleared()});
}

void DungeonRun::setSpeed(int speed) {
  stage_.setup.speed = speed;
  // A slowed figure stays slowed at the new speed: slowed 0.25 gives a stride of 0.75.
  for (PartyFigure& figure : stage_.party) figure.stride = 1 - figure.slowed;
}

void DungeonRun::update(int frame, const FigureValues& values) {
  const auto figure = std::ranges::find(stage_.party, frame, &PartyFigure::frame);
  if (figure != stage_.party.end()) figure->update(values);
}

}  // namespace mirewell
