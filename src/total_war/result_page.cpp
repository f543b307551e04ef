/*
 * Fills the result page and then shows it. The rank, the rest that was missing and the gauge come
 * from the result passed in, but the running sum and the waiting reward come from the saved
 * record, so the battle must be settled before show() is called.
 */
#include "total_war/result_page.h"

#include "core/number_text.h"

namespace mirewell {
namespace {

std::string wayToNextRank(const Purification& reached) {
  if (reached.rank == lastPurificationRank) return "最高の等級に到達！";
  return "等級" + std::to_string(reached.rank + 1) + "まで あと" + numberText(reached.missing);
}

}  // namespace

void ResultCanvasDirector::show(const WarResult& result) {
  const TotalWarData& war = saved<TotalWarData>();
  present(object(), {{"warResultTotal", numberText(result.total)},
                     {"warResultIsBest", result.isBest},
                     {"warResultRank", "到達浄化等級" + std::to_string(result.reached.rank)},
                     {"wayToNextRank", wayToNextRank(result.reached)},
                     {"warResultSum", "累計浄化等級" + std::to_string(war.totalPurificationRank)},
                     {"Open_CumulativeRewardScreen_FromResult", cumulativeRewardWaits(war)}});
  // shareLeft falls from 1 to 0 across a rank, so the gauge is full beyond the last threshold.
  part<Gauge>(object(), "warResultGauge").set(1 - result.reached.shareLeft);
  showRankRewards(part<Rows>(object(), "warResultRewards"), result.reached.rank);
  object().show();
}

void showRankRewards(Rows& rows, int rank) {
  constexpr float faint = 0.45f;
  const auto rewards = purificationRank(rank).rewards();
  rows.fill(rewards.size(), [&](Object& row, size_t i) {
    const auto& [kind, amount] = rewards[i];
    present(row, {{"dropPicture", pictureOf(kind)}, {"dropName", nameOf(kind)}, {"dropAmount", numberText(amount)}});
    // Below rank 11 there are no fangs and below rank 20 no spirit stones; their rows stay, but
    // faint.
    part(row, "dropPicture").place.opacity = amount > 0 ? 1 : faint;
  });
}

}  // namespace mirewell
