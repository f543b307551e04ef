// What one meets on the way, from data/expedition/tales.json: events, rests and finds of treasure.
#pragma once

#include <string>
#include <vector>

#include "engine/random.h"
#include "expedition/difficulty.h"

namespace mirewell {

enum class TaleResult {
  Nothing,
  GoodTreasure,
  LostTreasure,
  GetCurseTreasure,
  LostCurseTreasure,
  LostAllCurseTreasure,
  GetSilverCoin,
  LostSilverCoin,
  GetLotterySilverCoin,  // a wager: `min` is the chance in percent, `max` what the stake is multiplied by
  HealMagicCar,
  EnhanceMagicCar,
  DamageMagicCar,
  DownHPMagicCar,
  RecoveryAP,
  TeamMember,
  TDStart,
};

struct TaleChoice {
  std::string picture, action;
  int cost = 0;  // action points
  TaleResult result = TaleResult::Nothing;
  int min = 0, max = 0;  // of its amount; `max` itself is never drawn
  std::string story;     // what comes of it
};

// What is seen and told at a place.
struct Scenery {
  std::string title = {}, picture = {}, story = {};
  std::string place = {};  // behind the picture; without one, the land itself
};

struct Tale {
  Scenery scenery;
  int from = 0, to = 0;  // the difficulties on which it is told
  int weight = 1;
  std::vector<TaleChoice> choices;  // three for events and rests, and one of them is free
  int picks = 0;                    // for finds
};

struct Tales {
  std::vector<Tale> events, rests, finds;
};
const Tales& tales();
void fields(Fields& f, Tales& all);  // throws for a tale that could not be played

const Tale& drawTale(const std::vector<Tale>& list, const Difficulty& difficulty, Random& random);

}  // namespace mirewell
