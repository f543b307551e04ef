/*
 * Prices the rear party's closed frames and sells them in order, with the saved number of bought
 * frames as index into the price table. After 2 purchases the next frame costs 5000.
 */
#include "party/rear_frames.h"

#include <array>

#include "core/log_sink.h"
#include "economy/purse.h"
#include "records/party_member.h"

namespace mirewell {
namespace {

constexpr std::array<int64_t, rearFrames - freeRearFrames> prices{100, 1500, 5000, 10000, 20000, 30000};

}  // namespace

std::optional<int64_t> priceOfNextRearFrame() {
  // A negative count becomes a huge index here, so it yields no price, just like a count past the
  // end.
  const auto bought = static_cast<size_t>(saved<PartyMember>().rearDungeonPartyFrameUnlockedCount);
  return bought < prices.size() ? std::optional(prices[bought]) : std::nullopt;
}

Task<> buyNextRearFrame() {
  int& bought = saved<PartyMember>().rearDungeonPartyFrameUnlockedCount;
  const auto price = priceOfNextRearFrame();
  if (!price) {
    BacktraceLogger::LogWithRCValue("枠の解放数が不正です。確認してください。" + std::to_string(bought));
    co_return;
  }
  // The count rises only after the payment has succeeded.
  if (co_await purse().spend(Currency::BlueSpriteStone, *price, "RearPartyFrameUnlock") != Paid) co_return;
  ++bought;
  co_await save();
}

}  // namespace mirewell
