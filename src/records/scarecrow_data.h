// The scarecrow record: the ranks of the three scarecrows, which set how fast the training brings experience.
#pragma once

#include <cstdint>
#include <string>

#include "records/save_record.h"

namespace mirewell {

struct ScarecrowNewData {
  int recoveryValuePerSeconds = 2;
  int scarecrow_Rank = 2;              // the sum of the three ranks
  std::string upgrade_Scarecrow_Name;  // Left, Center or Right: the last one whose rank was bought
  int64_t consume_Gold_Amount = 0;     // its price
  int scarecrow_Left_Rank = 1;
  int scarecrow_Center_Rank = 0;  // 0: not bought yet
  int scarecrow_Right_Rank = 1;
};
void fields(Fields& f, ScarecrowNewData& data);
SAVE_RECORD(ScarecrowNewData, 7, "ScarecrowKey", "ScarecrowSavePath", "scarecrow", "scarecrowData");

}  // namespace mirewell
