/*
 * Shows the three scarecrows with those who train at them, sells their ranks and books a reminder
 * for when the player is away. Opening the area draws each place from the saved ranks and names.
 * An upgrade is asked, paid, redrawn and saved, in that order. A scarecrow's own rank picks its
 * picture and wording, while the sum of ranks picks the price and experience.
 */
#include "home/training_area.h"

#include "core/master_data.h"
#include "economy/stamina.h"
#include "engine/world.h"
#include "frame/question.h"
#include "home/trainees.h"
#include "records/character_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

// The place matters to the picture only at the highest rank, where its key is appended. Below it
// the three share one picture per rank, such as "scarecrow_0" before the purchase.
std::string pictureAt(Scarecrow scarecrow, int rank) {
  return "scarecrow_" + std::to_string(rank) + (rank == highestScarecrowRank ? keyOf(scarecrow) : "");
}

// Null when the saved name has no row, except at the left, where the heroine takes the place.
const CharacterRow* traineeAt(Scarecrow scarecrow) {
  const CharacterRow* trainee = characterRow(saved<OthersData>().trainingCharaNames[static_cast<size_t>(scarecrow)]);
  return !trainee && scarecrow == Scarecrow::Left ? characterRow(heroine) : trainee;
}

Question upgradeQuestion(Scarecrow scarecrow, int rank, int sumOfRanks) {
  const TrainingRank &now = trainingRank(sumOfRanks), &next = trainingRank(sumOfRanks + 1);
  if (rank == highestScarecrowRank) {
    return {.title = "かかし ランクMAX",
            .picture = pictureAt(scarecrow, rank),
            .text = std::string("これ以上は鍛えようがありません。\n24時間の経験値　") + now.dayText,
            .yes = "閉じる",
            .no = ""};
  }
  // With a sum of 3, rows 3 and 4 are compared, whichever scarecrow is raised. The picture is that
  // of the rank to be gained.
  return {.title = rank == 0 ? "かかしの購入" : "かかしの強化",
          .picture = pictureAt(scarecrow, rank + 1),
          .text = "留守のあいだも24時間まで、\n仲間が訓練して経験値をためます。",
          .changes = {{"ランク", rank == 0 ? "-" : std::to_string(rank), std::to_string(rank + 1)},
                      {"毎秒の経験値", std::to_string(now.expPerSecond), std::to_string(next.expPerSecond)},
                      {"24時間の経験値", now.dayText, next.dayText}},
          .price = {{Currency::Gold, now.priceOfNext}},
          .yes = rank == 0 ? "購入する" : "強化する"};
}

}  // namespace

void TrainingExpDirector::awake() {
  remindOfFullDay(false);
  world().listen(*this, {.background = [this](bool background) { remindOfFullDay(background); },
                         .quit = [this] { remindOfFullDay(true); }});
}

// Only for who is away.
void TrainingExpDirector::remindOfFullDay(bool away) {
  constexpr int id = static_cast<int>(Reminder::TrainingDone);
  constexpr Moment day = 86'400 * msPerSecond;
  // Coming back cancels what leaving booked, and so does leaving with the switch off. The fixed id
  // ties the two calls together.
  if (!away || !saved<MenuData>().is_Scarecrow_PushNotice_Active) return world().phone->cancelNotification(id);
  world().phone->notify(id, "ミレウェル", "皆の訓練が終わったよ！！", world().clock.now() + day);
}

void TrainingExpDirector::showPlaces() {
  ScarecrowNewData& data = saved<ScarecrowNewData>();
  fillTrainees(saved<OthersData>().trainingCharaNames, saved<PartyMember>().frontParty());
  for (const Scarecrow scarecrow : allScarecrows) {
    const int rank = rankOf(data, scarecrow);
    const CharacterRow* trainee = rank > 0 ? traineeAt(scarecrow) : nullptr;
    const std::string figure = trainee ? picture("figure", *trainee) : "";
    present(part(object(), std::string("scarecrow") + keyOf(scarecrow)),
            {{"scarecrowPicture", pictureAt(scarecrow, rank)},
             {"scarecrowExp", rank > 0 ? "EXP+" + std::to_string(expPerScarecrow(data)) : ""},
             {"traineeReady", figure},
             {"traineeStrike", trainee ? figure + "_strike" : ""}});
  }
}

Task<> TrainingExpDirector::offerUpgrade(Scarecrow scarecrow) {
  ScarecrowNewData& data = saved<ScarecrowNewData>();
  // Read once before the waits, so that the question and the purchase go by the same sum.
  const int sumOfRanks = data.scarecrow_Rank;
  if (!co_await ask(upgradeQuestion(scarecrow, rankOf(data, scarecrow), sumOfRanks))) co_return;
  if (co_await upgradeScarecrow(scarecrow, sumOfRanks) != Paid) co_return;
  world().sounds->play("SE_LevelUp");
  showPlaces();
  co_await save();
}

}  // namespace mirewell
