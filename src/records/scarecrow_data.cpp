#include "records/scarecrow_data.h"

namespace mirewell {

void fields(Fields& f, ScarecrowNewData& m) {
  f("expMaxValue", m.expMaxValue, "eM");
  f("recoveryValuePerSeconds", m.recoveryValuePerSeconds, "rVPS");
  f("scarecrow_Rank", m.scarecrow_Rank, "tsR");
  f("upgrade_Scarecrow_Name", m.upgrade_Scarecrow_Name, "upS");
  f("consume_Gold_Amount", m.consume_Gold_Amount, "cGA");
  f("scarecrow_Left_Rank", within(m.scarecrow_Left_Rank, 1, 3), "sRL");
  f("scarecrow_Center_Rank", within(m.scarecrow_Center_Rank, 0, 3), "sC");
  f("scarecrow_Right_Rank", within(m.scarecrow_Right_Rank, 1, 3), "sR");
}

}  // namespace mirewell
