/*
 * Reads the tales from their JSON file, checks them while they load and draws one by weight. The
 * fields functions map the JSON onto the structs, and the one for Tales passes each list to
 * listField, which reads it and then tests it. Both that test and drawTale ask weightOn, so a list
 * that has loaded holds something to draw for every difficulty.
 */
#include "expedition/run/tales.h"

#include "core/tables.h"
#include "core/weighted_pick.h"

namespace mirewell {
namespace {

constexpr const char* file = "expedition/tales.json";

// In the order of TaleResult. The assertion below compares only the number of names, so a new
// result must be put at the same place in both.
constexpr std::string_view resultNames[] = {"Nothing",          "GoodTreasure",      "LostTreasure",
                                            "GetCurseTreasure", "LostCurseTreasure", "LostAllCurseTreasure",
                                            "GetSilverCoin",    "LostSilverCoin",    "GetLotterySilverCoin",
                                            "HealMagicCar",     "EnhanceMagicCar",   "DamageMagicCar",
                                            "DownHPMagicCar",   "RecoveryAP",        "TeamMember",
                                            "TDStart"};
static_assert(std::size(resultNames) == static_cast<size_t>(TaleResult::TDStart) + 1);

// Both ends of the range count: a tale from 2 to 4 with weight 5 weighs 5 on difficulty 4 and 0 on
// difficulty 5, where it is thus not drawn.
int weightOn(const Tale& tale, const Difficulty& difficulty) {
  return tale.from <= difficulty.number && difficulty.number <= tale.to ? tale.weight : 0;
}

void checkChoices(const Tale& tale) {
  const std::string& title = tale.scenery.title;
  // The count is checked first, as back() below needs a list that is not empty.
  needCount(tale.choices.size(), 3, file, title, "choices");
  needThat(lookUp(tale.choices, &TaleChoice::cost, 0), file, title,
           "one choice must cost nothing, for whoever has no action point left");
  needThat(tale.choices.back().result != TaleResult::GetLotterySilverCoin, file, title,
           "the third choice has no stake to wager");
}

// Finds have no choices to check, so they pass false; the test for each difficulty applies to all
// three lists. The list must be read before either check can look at it.
void listField(Fields& f, const char* name, std::vector<Tale>& list, bool withChoices) {
  f(name, list);
  if (withChoices) std::ranges::for_each(list, checkChoices);
  for (const Difficulty& difficulty : difficulties()) {
    const auto told = [&](const Tale& tale) { return weightOn(tale, difficulty) > 0; };
    needThat(std::ranges::any_of(list, told), file, name, "none of them is told on " + difficulty.name);
  }
}

}  // namespace

void fields(Fields& f, TaleChoice& choice) {
  f("picture", choice.picture);
  f("action", choice.action);
  f("cost", choice.cost);
  namedField(f, "result", choice.result, resultNames);
  f("min", choice.min);
  f("max", choice.max);
  f("story", choice.story);
}

// The scenery is a struct of its own only in memory: in the JSON its four fields stand directly
// beside the tale's others.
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
  return masterTable([] { return readMaster<Tales>(file); });
}

const Tale& drawTale(const std::vector<Tale>& list, const Difficulty& difficulty, Random& random) {
  // pickWeighted gives a place in the list. The result refers into the caller's list and is valid
  // only as long as that is.
  return list[pickWeighted(list, random, [&](const Tale& tale) { return weightOn(tale, difficulty); })];
}

}  // namespace mirewell
