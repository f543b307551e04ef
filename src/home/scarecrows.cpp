/*
 * Sells scarecrow ranks for gold and pays out experience as time passes. upgradeScarecrow takes
 * the payment and then lets raise change the record, from which the TrainingGround handler reads
 * the rate per second. The table is looked up by the sum of the ranks, held in scarecrow_Rank.
 */
#include "home/scarecrows.h"

#include <algorithm>

#include "economy/passing_time.h"
#include "home/trainees.h"
#include "records/others_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr int firstSum = 2;
// The first entry is for a sum of 2, the last for 9. The day's text is the rate times 86,400
// seconds: 2 gives 172,800, written 17.2万.
constexpr TrainingRank ranks[] = {{2, "17.2万", 150'000},       {6, "51.8万", 950'000},    {12, "103万", 3'700'000},
                                  {24, "207万", 13'000'000},    {48, "414万", 50'000'000}, {90, "777万", 170'000'000},
                                  {180, "1555万", 580'000'000}, {360, "3110万", 0}};

void raise(ScarecrowNewData& data, Scarecrow scarecrow) {
  data.upgrade_Scarecrow_Name = keyOf(scarecrow);
  // The price must be read before the sum goes up in the next statement. From sum 2, 150,000 gold
  // is noted and the rate becomes that of sum 3, which is 6.
  data.consume_Gold_Amount = trainingRank(data.scarecrow_Rank).priceOfNext;
  data.recoveryValuePerSeconds = trainingRank(++data.scarecrow_Rank).expPerSecond;
  OthersData& others = saved<OthersData>();
  others.mission(BookMission::ScarecrowUpgrade).cleared = true;
  // Past this point only a scarecrow's first rank goes on, from 0 to 1, to get its trainee.
  if (++rankOf(data, scarecrow) > 1) return;
  replaceTrainee(others.trainingCharaNames, static_cast<size_t>(scarecrow), saved<PartyMember>().frontParty());
}

const bool ranksFollowTheTable = repairAtStart([] {
  ScarecrowNewData& data = saved<ScarecrowNewData>();
  // The stored rate is derived from the sum, so a save written under other table values gets the
  // present ones.
  data.recoveryValuePerSeconds = trainingRank(data.scarecrow_Rank).expPerSecond;
});

const bool scarecrowsTrain = whenTimePasses(TimeTurn::TrainingGround, [](PassedTime time) {
  const int64_t exp = time.seconds * saved<ScarecrowNewData>().recoveryValuePerSeconds;
  purse().earn(Currency::Exp, exp);
  return Produce{.exp = exp};
});

}  // namespace

const char* keyOf(Scarecrow scarecrow) { return std::array{"Left", "Center", "Right"}[static_cast<size_t>(scarecrow)]; }

int& rankOf(ScarecrowNewData& data, Scarecrow scarecrow) {
  const std::array all{&data.scarecrow_Left_Rank, &data.scarecrow_Center_Rank, &data.scarecrow_Right_Rank};
  return *all[static_cast<size_t>(scarecrow)];
}

const TrainingRank& trainingRank(int sumOfRanks) {
  // Sums outside the table take its nearest end: 1 reads the first entry, 10 the last.
  return ranks[std::clamp(sumOfRanks - firstSum, 0, static_cast<int>(std::size(ranks)) - 1)];
}

int expPerScarecrow(const ScarecrowNewData& data) {
  // Left and Right are counted in any case, Center once it is bought: a rate of 6 is 2 each among
  // three, 3 each between two.
  return data.recoveryValuePerSeconds / (data.scarecrow_Center_Rank > 0 ? 3 : 2);
}

Task<Payment> upgradeScarecrow(Scarecrow scarecrow, int sumOfRanks) {
  ScarecrowNewData& data = saved<ScarecrowNewData>();
  // Asked here before paying and handed to spend as stillOffered, so that a price from an outdated
  // sum is not charged.
  const auto offered = [&] {
    return data.scarecrow_Rank == sumOfRanks && rankOf(data, scarecrow) < highestScarecrowRank;
  };
  if (!offered()) co_return Lapsed;
  const Payment payment = co_await purse().spend({.price = {{Currency::Gold, trainingRank(sumOfRanks).priceOfNext}},
                                                  .label = "ScarecrowUpgrade",
                                                  .stillOffered = offered});
  if (payment == Paid) raise(data, scarecrow);
  co_return payment;
}

}  // namespace mirewell
