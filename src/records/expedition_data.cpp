/*
 * Keeps the expedition record at one row for each of the twenty difficulties, in the order of
 * their numbers. A new game and a loaded one take the same path through `bringUpToDate`, which
 * drops, completes and sorts rows. A load also compares the record's text before and after, and
 * logs when something was changed.
 */
#include "records/expedition_data.h"

#include <array>
#include <ranges>

#include "core/log_sink.h"
#include "engine/log.h"
#include "records/mending.h"

namespace mirewell {
namespace {

// The place is the difficulty's number: 0 is Easy, 10 is Hell3, 19 is Ragnarok3. Saved rows refer
// to these numbers, so a new name may only go at the end.
constexpr std::array difficultyNames{"Easy",       "Normal",     "Hard1",      "Hard2",      "Hard3",
                                     "Trial1",     "Trial2",     "Trial3",     "Hell1",      "Hell2",
                                     "Hell3",      "Legendary1", "Legendary2", "Legendary3", "MythoLogy1",
                                     "MythoLogy2", "MythoLogy3", "Ragnarok1",  "Ragnarok2",  "Ragnarok3"};
constexpr int difficultyCount = difficultyNames.size();

// `at` throws for a number without a name. The only caller hands in 0 to 19.
ExpeditionModel newDifficulty(int number) {
  ExpeditionModel row;
  row.diffName = difficultyNames.at(static_cast<size_t>(number));
  row.difficultyNumber = number;
  return row;
}

// The names have changed over the years, and what one difficulty is called today was another's name before. The numbers
// never changed, so they tell which difficulty a row is about.
void bringUpToDate(std::vector<ExpeditionModel>& rows) {
  // Rows numbered -1 or 20, for example, have no name to be given, so they go before the rest is
  // completed.
  std::erase_if(rows, [](const ExpeditionModel& row) {
    return row.difficultyNumber < 0 || row.difficultyNumber >= difficultyCount;
  });
  // There is no table file here: the numbers themselves serve as rows, and `newDifficulty` makes
  // an entry out of each.
  completeFrom(std::views::iota(0, difficultyCount), rows, newDifficulty, &ExpeditionModel::difficultyNumber,
               &ExpeditionModel::is_ReceivedMainMissionReward, &ExpeditionModel::diffName);
  // With each number there once, sorting makes place and number agree, which the list promises to
  // its users.
  std::ranges::sort(rows, {}, &ExpeditionModel::difficultyNumber);
}

}  // namespace

void fields(Fields& f, ExpeditionModel& m) {
  constexpr int mostDays = 10'000;  // what is carried over grows with the days of one run
  f("diffName", m.diffName, "dName");
  f("difficultyNumber", m.difficultyNumber, "difNum");
  f("is_ReceivedMainMissionReward", m.is_ReceivedMainMissionReward, "is_RMMR");
  f("is_ReceivedSubMission1stReward", m.is_ReceivedSubMissionReward[0], "is_RSM1R");
  f("is_ReceivedSubMission2ndReward", m.is_ReceivedSubMissionReward[1], "is_RSM2R");
  f("is_ReceivedSubMission3rdReward", m.is_ReceivedSubMissionReward[2], "is_RSM3R");
  // Allows 100 coins for each day, so at most 1,000,000.
  f("carryoverSilverCoin", within(m.carryoverSilverCoin, 0, 100 * mostDays), "carrySC");
  f("additionalTreasureAmount", within(m.additionalTreasureAmount, 0, mostDays), "addTA");
  f("additionalAP", within(m.additionalAP, 0, mostDays), "addAP");
}

void fields(Fields& f, ExpeditionModelData& data) {
  f("expeditionModelDatas", data.expeditionModelDatas, "expeditionSerialData_List");
}

ExpeditionModel* ExpeditionModelData::GetExpeditionData(int difficultyNumber) {
  return lookUp(expeditionModelDatas, &ExpeditionModel::difficultyNumber, difficultyNumber);
}

void newGame(ExpeditionModelData& data) { bringUpToDate(data.expeditionModelDatas); }

void afterLoad(ExpeditionModelData& data) {
  // Taken before the repair, as the list is changed in place. Even a mere change of order or name
  // makes the texts differ.
  const std::string read = toJson(data);
  bringUpToDate(data.expeditionModelDatas);
  if (toJson(data) != read) logError("ユーザーIDは" + logIdentity().userId + "の遠征データを最新版に修正しました。");
}

}  // namespace mirewell
