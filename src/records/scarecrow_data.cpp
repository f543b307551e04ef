/*
 * Binds the scarecrow ranks, the experience rate and the last purchase to their stored keys; one
 * list of calls serves both reading and writing.
 */
#include "records/scarecrow_data.h"

#include "records/mending.h"

namespace mirewell {

void fields(Fields& f, ScarecrowNewData& m) {
  // A local, so a stored value is read and dropped; the starting rate of 2 gives 172'800, and the
  // highest, 10'000, gives 864'000'000, which still fits an int.
  int expMaxValue = 86'400 * m.recoveryValuePerSeconds;  // a day's; computed, but always part of the save
  f("expMaxValue", expMaxValue, "eM");
  f("recoveryValuePerSeconds", within(m.recoveryValuePerSeconds, 0, 10'000), "rVPS");
  f("scarecrow_Rank", within(m.scarecrow_Rank, 2, 9), "tsR");
  f("upgrade_Scarecrow_Name", m.upgrade_Scarecrow_Name, "upS");
  f("consume_Gold_Amount", counted(m.consume_Gold_Amount), "cGA");
  f("scarecrow_Left_Rank", within(m.scarecrow_Left_Rank, 1, 3), "sRL");
  f("scarecrow_Center_Rank", within(m.scarecrow_Center_Rank, 0, 3), "sC");
  f("scarecrow_Right_Rank", within(m.scarecrow_Right_Rank, 1, 3), "sR");
}

}  // namespace mirewell
