// The shop record: the back end's account, the last login, and what was claimed or exchanged since.
#pragma once

#include "records/save_record.h"

namespace mirewell {

struct ShopData {
  std::string gs2AccountUserID;  // empty until there is an account
  std::string gs2AccountPass;    // the player's secret: never in a log, a name or the cloud copy
  bool is_Received_Daily_Bonus = false;
  int lastLoginDate = 0;  // 20260131 in Japan time, 0 before the first login
  bool is_VavadChristmasSkin2022_Purchased = false;
  int christmasVavadSkinLv2023 = 0;  // the skin record has taken this over
  bool is_ExchangedRCToBSSMonthly = false;

  // What the back end has given up and this save has received; saved together with the goods.
  std::string installation;                // withdrawals are numbered for each save by itself, never in the cloud copy
  int64_t deliveredWithdrawal = 0;         // the last one
  std::vector<std::string> creditedMails;  // until the back end has deleted them
};
void fields(Fields& f, ShopData& data);
void afterLoad(ShopData& shop);
SAVE_RECORD(ShopData, 10, "ShopKey", "ShopSavePath", "shopDataModel", "shopData");

}  // namespace mirewell
