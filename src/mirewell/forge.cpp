/*
 * Sells gems for blue spirit stones and lets the forge rise in level with the number made.
 * forgeGems pays first, draws each gem by the current level's chances and counts it as owned, then
 * adds to the counters and calls raiseForgeLevel. The level and both counters live in OthersData,
 * while chances and needed forges come from a table that is checked when it is read.
 */
#include "mirewell/forge.h"

#include <algorithm>
#include <numeric>

#include "core/weighted_pick.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/others_data.h"
#include "records/shop_data.h"

namespace mirewell {

void fields(Fields& f, ForgeLevel& level) {
  f("perMille", level.perMille);
  f("forgesToNext", level.forgesToNext);
}

namespace {

constexpr int64_t stonesPerForge = 100;

int lastLevel() { return static_cast<int>(forgeLevels().size()); }

void logNewLevel() {
  const auto owned = [](Currency currency) { return std::to_string(purse().balance(currency)); };
  logError(fill(
      "ユーザー名：{0}さんの錬成レベルが{1}になりました。累計の錬成回数は{2}回で、"
      "所持している碧霊石：{3}、邪龍の鱗：{4}、邪龍の牙：{5}、邪龍の霊石：{6}です。",
      {saved<ShopData>().gs2AccountUserID, std::to_string(forgeLevel()),
       std::to_string(saved<OthersData>().totalForgeCount), owned(Currency::BlueSpriteStone),
       owned(Currency::EvilDragonScale), owned(Currency::EvilDragonFang), owned(Currency::EvilDragonSpiritStone)}));
}

}  // namespace

std::vector<GemRank> ForgeLevel::ranks() const {
  std::vector<GemRank> given(gemRanksBestFirst.begin(), gemRanksBestFirst.end());
  std::erase_if(given, [this](GemRank rank) { return chanceOf(rank) == 0; });
  return given;
}

const std::vector<ForgeLevel>& forgeLevels() {
  return masterTable([] {
    constexpr const char* file = "mirewell/forge.json";
    auto rows = readTable<ForgeLevel>(file, "levels");
    for (size_t i = 0; i < rows.size(); ++i) {
      const std::string level = "level " + std::to_string(i + 1);
      // With a sum of 1000 each entry reads as tenths of a percent: 25 is a chance of 2.5%.
      needThat(std::reduce(rows[i].perMille.begin(), rows[i].perMille.end()) == 1000, file, level,
               "\"perMille\" must add up to 1000");
      // A 0 before the last level would count as reached at once, and raiseForgeLevel would step
      // up without a forge.
      needThat(rows[i].forgesToNext > 0 || i + 1 == rows.size(), file, level, "\"forgesToNext\" must be above 0");
    }
    return rows;
  });
}

// A stored level outside the table is pulled into it, 0 to 1 for example, which keeps the index in
// currentForge valid.
int forgeLevel() { return std::clamp(saved<OthersData>().gemForgeLevel, 1, lastLevel()); }

const ForgeLevel& currentForge() { return forgeLevels()[static_cast<size_t>(forgeLevel() - 1)]; }

std::optional<int> forgesToNextLevel() {
  if (forgeLevel() == lastLevel()) return std::nullopt;
  // Can be negative: 103 forges where 100 were needed give -3, which raiseForgeLevel treats as
  // reached.
  return currentForge().forgesToNext - saved<OthersData>().gemForgeCountInCurrentLevel;
}

void raiseForgeLevel() {
  // At the last level there is no number, and the 1 put in its place reads as a forge still to go,
  // so nothing is raised.
  if (forgesToNextLevel().value_or(1) > 0) return;
  saved<OthersData>().gemForgeLevel = forgeLevel() + 1;
  saved<OthersData>().gemForgeCountInCurrentLevel = 0;
  logNewLevel();
  saveSoon();
}

Amount forgePrice(int count) { return {Currency::BlueSpriteStone, stonesPerForge * count}; }

Task<std::vector<Gem>> forgeGems(size_t kind, int count, Random& random) {
  std::vector<Gem> gems;
  const Bill bill{{forgePrice(count)}, "GemForge"};
  // This only leaves a line in the log; what spend returns decides whether anything is forged.
  if (!purse().covers(bill)) logError("碧霊石が足りないのに確認画面が開いているようです。確認してください。");
  if (co_await purse().spend(bill) != Paid) co_return gems;
  for (int i = 0; i < count; ++i) {
    // The drawn index is a place in perMille and in gemRanksBestFirst alike, so both must keep the
    // same order.
    gems.push_back({kind, gemRanksBestFirst[pickWeighted(currentForge().perMille, random)]});
    ++gems.back().owned();
  }
  saved<OthersData>().gemForgeCountInCurrentLevel += count;
  saved<OthersData>().totalForgeCount += count;
  raiseForgeLevel();
  saveSoon();
  co_return gems;
}

}  // namespace mirewell
