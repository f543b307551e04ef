#include "expedition/run/tales.h"

#include "core/weighted_pick.h"
#include "expedition/named_field.h"

namespace mirewell {
namespace {

constexpr const char* file = "expedition/tales.json";

constexpr std::string_view resultNames[] = {"Nothing",          "GoodTreasure",      "LostTreasure",
                                            "GetCurseTreasure", "LostCurseTreasure", "LostAllCurseTreasure",
                                            "GetSilverCoin",    "LostSilverCoin",    "GetLotterySilverCoin",
                                            "HealMagicCar",     "EnhanceMagicCar",   "DamageMagicCar",
                                            "DownHPMagicCar",   "RecoveryAP",        "TeamMember",
                                            "TDStart"};
static_assert(std::size(resultNames) == static_cast<size_t>(TaleResult::TDStart) + 1);

int weightOn(const Tale& tale, const Difficulty& difficulty) {
  return tale.from <= difficulty.number && difficulty.number <= tale.to ? tale.weight : 0;
}

// Whoever arrives with the last action point spent must still find a way out. The third choice has no stake to wager.
bool playable(const std::vector<TaleChoice>& choices) {
  return choices.size() == 3 && std::ranges::count(choices, 0, &TaleChoice::cost) > 0 &&
         choices.back().result != TaleResult::GetLotterySilverCoin;
}

void listField(Fields& f, const char* name, std::vector<Tale>& list, bool withChoices) {
  f(name, list);
  for (const Tale& tale : list) {
    needKnown(!withChoices || playable(tale.choices), file, tale.scenery.title, "choices");
  }
  for (const Difficulty& difficulty : difficulties()) {
    const auto told = [&](const Tale& tale) { return weightOn(tale, difficulty) > 0; };
    needKnown(std::ranges::any_of(list, told), file, difficulty.name, name);
  }
}

}  // namespace

void fields(Fields& f, TaleChoice& choice) {
  f("picture", choice.picture);
  f("action", choice.action);
  f("cost", choice.cost);
  namedField(f, "result", choice.result, resultNames, file, choice.action);
  f("min", choice.min);
  f("max", choice.max);
  f("story", choice.story);
}

void fields(Fields& f, Tale& tale) {
  f("title", tale.scenery.title);
  f("place", tale.scenery.place);
  f("picture", tale.scenery.picture);
  f("story", tale.scenery.story);
  f("from", tale.from);
  f("to", tale.to);
  f("weight", tale.weight);
  f("choices", tale.choices);
  f("picks", tale.picks);
}

void fields(Fields& f, Tales& all) {
  listField(f, "events", all.events, true);
  listField(f, "rests", all.rests, true);
  listField(f, "finds", all.finds, false);
}

const Tales& tales() {
  static const auto all = readMaster<Tales>(file);
  return all;
}

const Tale& drawTale(const std::vector<Tale>& list, const Difficulty& difficulty, Random& random) {
  return list[pickWeighted(list, random, [&](const Tale& tale) { return weightOn(tale, difficulty); })];
}

}  // namespace mirewell
