// The expedition record: for each difficulty, which rewards were received and what is carried over into its next runs.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "records/save_record.h"

namespace mirewell {

struct ExpeditionModel {
  std::string diffName;
  int difficultyNumber = 0;
  bool is_ReceivedMainMissionReward = false;  // the difficulty counts as cleared
  std::array<bool, 3> is_ReceivedSubMissionReward{};
  int carryoverSilverCoin = 0;
  int additionalTreasureAmount = 0;
  int additionalAP = 0;
};

// The first eleven difficulties can be played.
struct ExpeditionModelData {
  std::vector<ExpeditionModel> expeditionModelDatas;  // the place in the list is the difficulty's number

  ExpeditionModel* GetExpeditionData(int difficultyNumber);  // none for a number that no difficulty has
};
void fields(Fields& f, ExpeditionModelData& data);
void newGame(ExpeditionModelData& data);
void afterLoad(ExpeditionModelData& data);  // brings older lists to the twenty difficulties
SAVE_RECORD(ExpeditionModelData, 13, "ExpeditionKey", "ExpeditionSavePath");

}  // namespace mirewell
