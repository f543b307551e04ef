// Journeys of a player who owns everybody, and a traveller whom a test can steer.
#pragma once

#include <set>

#include "expedition/run/journey.h"
#include "expedition/run/journey_rewards.h"
#include "game_test.h"
#include "records/character_data.h"

namespace mirewell {

// Leaves ユイナ owned and then adds others in the order of the save until `count` are owned. She
// counts too: with 3, she is joined by the first two others. A count of 0 still leaves her.
inline void ownCharacters(size_t count = characterTable().size()) {
  for (CharacterModel& one : saved<CharacterData>().CharacterDatas)
    one.is_Character_Get = one.characterName == "ユイナ";
  // The owned count is asked again at each step, so reaching ユイナ, who is owned already, uses up no
  // place.
  for (CharacterModel& one : saved<CharacterData>().CharacterDatas) {
    if (static_cast<size_t>(ownedCharacterCount()) < count) one.is_Character_Get = true;
  }
}

// The difficulty with nothing but one kind of space on its maps.
inline Difficulty landOf(SpaceType type, const std::string& like = "Easy") {
  // Works on a copy, so the difficulty found by name keeps its own spaces. `like` must name an
  // existing one, as the result is dereferenced unchecked.
  Difficulty land = *difficultyNamed(like);
  land.spaces = {{type, JourneyMap::last}};
  land.freePicks = 0;
  return land;
}

// Chooses at random, and its battles end as `outcome` says without being fought. Each scratches the car.
class BlindTraveller : public Traveller {
 public:
  // The same seed gives the same choices, so a journey that fails can be repeated.
  explicit BlindTraveller(uint64_t seed = 1) : random(seed) {}

  Task<size_t> chooseSpace(const std::vector<int>& next) override { return anyOf(next.size()); }
  Task<size_t> chooseTreasure(const Treasures& offers) override {
    // A set drops duplicates, so equal sizes mean that no treasure is offered twice.
    EXPECT_EQ(std::set(offers.begin(), offers.end()).size(), offers.size());
    ++picks;
    return anyOf(offers.size());
  }
  Task<size_t> chooseRecruit(const Companions& candidates) override { return anyOf(candidates.size()); }
  Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) override { return anyOf(choices.size()); }
  Task<std::optional<size_t>> chooseWare(const std::vector<Ware>& wares) override {
    // One number more than there are wares stands for buying nothing: with 3 wares, 0 to 2 buy and
    // 3 declines. An empty shop therefore still gets an answer.
    const size_t wanted = co_await anyOf(wares.size() + 1);
    co_return wanted < wares.size() ? std::optional(wanted) : std::nullopt;
  }
  Task<> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) override {
    LaneOutcome ending = outcome;
    if (setup.kind == LaneKind::Boss && ending.end == LaneEnd::Won) ending.end = LaneEnd::BossFallen;
    // A won battle costs 1 HP but never the last one: 1 stays 1. Only a fallen car reports 0.
    ending.carHp = ending.end == LaneEnd::CarFallen ? 0 : std::max(setup.carHp - 1, 1);
    // Bosses are reported first: 1 boss and 2 monsters give true, false, false. All kills come
    // before `decided`.
    for (int i = 0; i < ending.monstersKilled + ending.bossesKilled; ++i) setup.onKill(i < ending.bossesKilled);
    decided(ending);
    co_return;
  }

  Random random;
  LaneOutcome outcome{.end = LaneEnd::Won};
  int picks = 0;

 private:
  Task<size_t> anyOf(size_t count) {
    // Stops a journey that offers nothing to choose from, or that asks more than 10,000 questions
    // in all.
    if (count == 0 || ++questions_ > 10'000) throw std::logic_error("the journey has locked up");
    co_return static_cast<size_t>(random.between(0, static_cast<int>(count) - 1));
  }
  int questions_ = 0;
};

class JourneyTest : public GameTest {
 protected:
  JourneyTest() {
    start();
    advance(0.1);
    ownCharacters();
  }
  ExpeditionRun begin(const Difficulty& difficulty, const std::vector<std::string>& treasures = {}) {
    ExpeditionRun run = beginJourney(difficulty, world().random);
    for (const std::string& name : treasures) run.grant(*treasureNamed(name));
    return run;
  }
  ExpeditionRun begin(const std::string& difficulty, const std::vector<std::string>& treasures = {}) {
    return begin(*difficultyNamed(difficulty), treasures);
  }
};

}  // namespace mirewell
