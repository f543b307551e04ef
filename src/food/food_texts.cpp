/*
 * Puts amounts, times and levels into words, and lists the steps that lead to a food. Large
 * numbers are shortened to 万 (10,000) or 億 (100,000,000), with thresholds that differ by function.
 * wayTo() takes facility and level from sourceOf(), the texts from stepTexts() and the number of
 * finished steps from stepsDone(); the last two must agree on the order of the steps.
 */
#include "food/food_texts.h"

#include <cstdio>

#include "core/number_text.h"
#include "engine/log.h"
#include "food/land.h"
#include "food/production.h"

namespace mirewell {
namespace {

using std::to_string;

std::string decimal(double value, int decimals, const char* unit = "") {
  char text[48];
  std::snprintf(text, sizeof text, "%.*f%s", decimals, value, unit);
  return text;
}
std::string inMan(double value, int decimals) { return decimal(value / 10'000, decimals, "万"); }

struct LevelTexts {
  const char *next, *reached;  // {0} is the product that the level raises, {1} its yield
};
LevelTexts levelTexts(FacilityWork work) {
  switch (work) {
    case FacilityWork::Research:
      return {"研究ポイントの生産数が{1}になります。", "研究ポイントの生産数が{1}になりました。"};
    case FacilityWork::Field:
      return {"作物を{1}個収穫できるようになります。", "作物を{1}個生産できるようになりました！"};
    case FacilityWork::Kitchen:
      return {"{0}を調理できるようになります", "{0}を調理できるようになりました！"};
    default:
      return {"{0}を{1}個収穫できるようになります", "{0}を{1}個生産できるようになりました！"};
  }
}

std::string levelText(const char* text, const FacilityMaster& facility, int level) {
  const auto [first, second] = yieldOf(facility, level);
  // A kitchen's level stands for the dish at place level − 1, and `at` throws if there is none.
  // Elsewhere a second yield above 0 takes both the name and the count from the second product.
  const size_t product = facility.work() == FacilityWork::Kitchen ? static_cast<size_t>(level - 1) : second > 0;
  return fill(text, {facility.productItems.at(product), to_string(second > 0 ? second : first)});
}

// {0} is the facility, {1} the seed, {2} the level and {3} the animal.
std::vector<const char*> stepTexts(FacilityWork work, int level) {
  constexpr const char* upgrade = "{0}をLv{2}までアップグレードします";
  if (work == FacilityWork::Kitchen) {
    return {"研究タブで{0}を研究します", "販売所タブで{0}を購入します", "「建設可能」な場所に{0}を建設します", upgrade,
            "必要な消費素材を集めて調理します"};
  }
  const bool field = work == FacilityWork::Field;
  std::vector<const char*> steps{"研究タブで「{0}」を研究します",
                                 field ? "販売所タブで「{0}」と「{1}」を購入します" : "販売所タブで「{0}」を購入します",
                                 "「建設可能」な場所に「{0}」を建設します"};
  // sourceOf() gives fields level 1, so a list gets planting or upgrading as its fourth step,
  // never both.
  if (field) steps.push_back("「{0}」に「{1}」を植えます");
  if (level > 1) steps.push_back(upgrade);
  steps.push_back(work == FacilityWork::Research ? "研究ポイントが生産されるのを待ちます"
                  : work == FacilityWork::Barn   ? "{3}が成長するのを待ちます"
                                                 : "作物が成長するのを待ちます");
  return steps;
}

size_t stepsDone(const std::string& food, const FoodSource& source) {
  const FacilityNo kind = source.facility.number;
  const bool field = kind == FacilityNo::Farm;
  if (!kindData(kind).isResearched) return 0;
  // The seed is asked for only on a field, since seedOf() throws for anything but a crop.
  if (kindData(kind).boughtMarketCount < 1 || (field && kindData(seedOf(food)).boughtMarketCount < 1)) return 1;
  if (levelOf(kind) == 0) return 2;
  const bool grows = lookUp(foodData().foodProductionSectionDataModels, &FP_SectionDataModel::productionItemName, food);
  // The fourth step is planting on a field and reaching the level elsewhere. For a source of level
  // 1 it is met as soon as the facility stands.
  return (field ? grows : levelOf(kind) >= source.level) ? 4 : 3;
}

}  // namespace

std::string productionTimeText(int seconds, FacilityWork work) {
  if (seconds < 60) return to_string(std::max(0, seconds)) + "秒";
  if (seconds < 3600) return to_string(seconds / 60) + "分" + to_string(seconds % 60) + "秒";
  // From an hour on, seconds are dropped: 3,725 gives 1時間2分. Only a field leaves out 0 minutes, so
  // 7,200 gives 2時間 there and 2時間0分 elsewhere.
  const std::string hours = to_string(seconds / 3600) + "時間";
  return work == FacilityWork::Field && seconds % 3600 == 0 ? hours : hours + to_string(seconds % 3600 / 60) + "分";
}

std::string timeToFullVitalityText() {
  // Vitality above the maximum counts as no time left, and seconds short of a full minute are
  // dropped.
  const int seconds = std::max(0, foodData().maxVitality - foodData().currentVitality) * secondsAVitalityPoint;
  return fill("最大まであと{0}時間{1}分", {to_string(seconds / 3600), to_string(seconds % 3600 / 60)});
}

std::string vitalityText(int64_t vitality) {
  // 9,999 stays as it is, and 12,345 becomes 1.2万.
  return vitality < 10'000 ? to_string(vitality) : inMan(static_cast<double>(vitality), 1);
}

std::string vitalityCostText(int64_t vitality) {
  // From 100,000 on the decimal goes: 123,456 becomes 12万.
  return vitality < 100'000 ? vitalityText(vitality) : inMan(static_cast<double>(vitality), 0);
}

std::string neededText(int64_t count) {
  if (count >= 100'000'000) return decimal(static_cast<double>(count) / 100'000'000, 1, "億");
  // This division cuts off, while the decimal forms round: 1,239,999 gives 123万, and 123,456 below
  // gives 12.3万.
  if (count >= 1'000'000) return to_string(count / 10'000) + "万";
  return count >= 100'000 ? inMan(static_cast<double>(count), 1) : to_string(count);
}

std::string nutritionText(float nutrition) {
  return nutrition < 10'000 ? decimal(nutrition, 1) : inMan(nutrition, nutrition < 1'000'000 ? 1 : 0);
}

std::string nameAndLevel(const FacilityMaster& facility, int level) { return facility.name + levelText(level); }

std::string nextLevelText(const FacilityMaster& facility, int level) {
  return levelText(levelTexts(facility.work()).next, facility, level);
}

std::string reachedLevelText(const FacilityMaster& facility, int level) {
  return levelText(levelTexts(facility.work()).reached, facility, level);
}

std::string resetText(const FP_SectionDataModel& section) {
  return fill(
      "この施設を片づけて、空き地に戻しますか？\nまだ収穫していないものは失われます。\n\n"
      "戻ってくるもの\n<b>体力 {0}　研究ポイント {1}</b>",
      {to_string(section.usedVitalityToConstruct), numberText(section.usedResearchPointToUpgrade)});
}

WayToFood wayTo(const std::string& food) {
  const FoodSource source = sourceOf(food);
  const FacilityMaster& facility = source.facility;
  const FacilityWork work = facility.work();
  const std::string seed = work == FacilityWork::Field ? kindData(seedOf(food)).facilityName : "";
  // Without a の in the name, find() gives npos and substr() keeps the whole name.
  const std::string animal = facility.name.substr(0, facility.name.find("の"));

  WayToFood way{"生産施設：" + (source.level > 1 ? nameAndLevel(facility, source.level) : facility.name), {}};
  const size_t done = stepsDone(food, source);
  for (const char* text : stepTexts(work, source.level)) {
    // size() is read before the step is added, so it is the step's index: with 2 done, the first
    // two are ticked.
    way.steps.push_back({fill(text, {facility.name, seed, to_string(source.level), animal}), way.steps.size() < done});
  }
  // A tree's list has only four steps, so a count of 4 would tick the waiting as well.
  way.steps.back().done = false;  // there is always more to wait for, or to cook
  return way;
}

}  // namespace mirewell
