// Lane battles on a field that a test has set.
#pragma once

#include "characters/growth.h"
#include "core/catalogue.h"
#include "game_test.h"
#include "players/auto_player.h"
#include "records/character_data.h"

namespace mirewell {

// A battle in which everyone can be put anywhere.
class StagedLaneBattle : public LaneBattle {
 public:
  using LaneBattle::field_;
  // The battle is begun first and emptied afterwards, since begin() may fill the field. With the
  // next wave put off to never, nobody enters but those whom a test places.
  explicit StagedLaneBattle(const LaneSetup& setup) : LaneBattle(setup) {
    begin();
    field_.monsters.clear();
    field_.wave.next = never;
    // The references handed out by figure() and monster() stay good for up to 64 entries in each
    // list. Beyond that a list may move its entries and leave earlier references dangling.
    field_.figures.reserve(room);
    field_.monsters.reserve(room);
  }
  LaneFigure& figure(const FigureValues& values, float x = 5, Lane lane = Lane::Centre) {
    // Enters by the battle's own function, so the figure is set up as in play, and only then is
    // moved to the wanted place.
    LaneFigure& figure = enter(field_, values, lane);
    figure.body.x = x;
    return figure;
  }
  LaneMonster& monster(const std::string& name, float x) {
    LaneMonster& monster = spawn(field_, laneMonsters().monster(name));
    monster.body.x = x;
    return monster;
  }
  // Stands there, never strikes and lets everything happen to it.
  LaneMonster& dummy(float x = 5.5f, int defence = 1) {
    LaneMonster& dummy = monster("ハッパノコ", x);
    dummy.setStrength(Strength::MaxHp, 1'000'000'000);
    dummy.setStrength(Strength::Defence, defence);
    dummy.setStrength(Strength::MagicDefence, defence);
    // Comes after the new maximum is set, so that recovery works from the billion and not from the
    // monster's usual hit points.
    dummy.recover();
    dummy.body.speed = 0;
    dummy.body.hitsToPush = 0;
    dummy.nextAct = never;
    return dummy;
  }
  // Runs the ticks one by one without a world or a screen, so neither pause nor speed has a part
  // in it.
  void pass(float seconds) {
    for (Ticks i = ticks(seconds); i > 0; --i) tick();
  }
  // Of the events of this kind since the last call.
  std::vector<int64_t> amounts(LaneEvent::Kind kind) {
    std::vector<int64_t> found;
    for (const LaneEvent& event : takeEvents()) {
      if (event.kind == kind) found.push_back(event.amount);
    }
    return found;
  }

 private:
  static constexpr size_t room = 64;  // so that references stay good
};

// The result of the search is used unchecked, so the key must be in the character table.
inline const CharacterRow& laneCharacter(const std::string& key) {
  return *lookUp(characterTable(), &CharacterRow::key, key);
}

inline FigureValues laneValuesAt(const CharacterRow& row, int level) {
  CharacterModel character = newCharacter(row);
  for (size_t i = 0; i < statCount; ++i) character.stat(static_cast<StatKind>(i)).level = level;
  // Raising the levels alone is not enough: regrow has to follow before the lane values are read.
  // These are worked out for the last difficulty, whatever land the battle is in.
  regrow(character);
  return laneValues(character, difficulties().back());
}

// Ten characters at the difficulty's level cap.
inline LaneSetup usualLaneSetup(const Difficulty& difficulty, LaneKind kind = LaneKind::Enemy, uint64_t seed = 1) {
  // The setup keeps a pointer to the difficulty, which must therefore outlive it. The car starts
  // whole, with its hit points equal to their maximum.
  LaneSetup setup{&difficulty, kind, 1, seed, difficulty.carHp, difficulty.carHp};
  for (const char* key :
       {"Vavad", "Sitri", "Elena", "Merle", "Momo", "Yorra", "Golem", "Mocoja", "Bilibo", "Clafouti"}) {
    setup.party.push_back(laneValuesAt(laneCharacter(key), difficulty.levelCap));
  }
  return setup;
}

class LaneTest : public GameTest {
 protected:
  LaneTest() { start(); }  // the master tables belong to a running game

  static FigureValues values(const std::string& key, int strength = 1000, const std::array<int, 4>& skills = {}) {
    // Both halves of the pair are equal, so a test can reckon with one plain number for hit
    // points, attack and defence.
    const FigureValues::Grown same{strength, strength};
    return {.number = laneCharacter(key).number,
            .maxHp = same,
            .attack = same,
            .defence = same,
            .interval = 2,
            .skills = skills};
  }
  static HeldTreasures holding(const std::vector<std::string>& names) {
    HeldTreasures held;
    // The rows are filled directly and not through a journey's grant, so nothing that a treasure
    // does on being received happens here.
    for (const std::string& name : names) held.rows.push_back(treasureNamed(name));
    return held;
  }
  // The car has 1000 of 1500 points, which leaves room for repairs to show. The party is empty,
  // and fields not named keep their defaults.
  static LaneSetup easy(const std::vector<std::string>& treasures = {}, LaneKind kind = LaneKind::Enemy) {
    return {.difficulty = &difficulties().front(),
            .kind = kind,
            .carHp = 1000,
            .carMaxHp = 1500,
            .treasures = holding(treasures)};
  }
};

}  // namespace mirewell
