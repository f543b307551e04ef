/*
 * Fills the cards and pages that several expedition screens share: a treasure, the details of a
 * difficulty and the result of a journey. Details and result both end in the same list of
 * missions, which joins the fixed table with the player's record and, where there is one, the
 * present run. These functions only put values into objects handed to them; opening the windows is
 * left to the caller.
 */
#include "expedition/journey_cards.h"

#include "core/number_text.h"
#include "expedition/run/journey_rewards.h"

namespace mirewell {
namespace {

using std::to_string;

// scenes/expedition/missions.xml
void showMissions(Object& within, const Difficulty& difficulty, const ExpeditionRun* run,
                  const JourneyReport& report = {}) {
  // The carry-over numbers and the received missions come from the record, so the caller must
  // bring it up to date first.
  ExpeditionModel& record = recordOf(difficulty);
  const bool cleared = report.end == JourneyEnd::Cleared;
  part<Rows>(within, "journeyMissions").fill(missionsPerDifficulty, [&](Object& row, size_t i) {
    const JourneyMission& mission = difficulty.missions[i];
    const bool taken = received(record, i);
    // The present count stands only beside sub missions not yet received, and only when there is a
    // run to count in.
    const std::string progress =
        run && i > 0 && !taken ? "　（いま " + to_string(missionCount(mission, *run)) + "）" : "";
    // A mission won on this journey is marked as won and not as received, even if the record
    // already holds it. After a clear the reward is written out in full instead of through
    // numberText().
    present(row, {{"missionStar", taken ? "icon_star" : "icon_starEmpty"},
                  {"missionKind", (i == 0 ? "メインミッション" : "サブミッション") + progress},
                  {"missionText", missionText(mission)},
                  {"missionReward", pictureOf(mission.reward.kind)},
                  {"missionAmount", cleared ? to_string(mission.reward.amount) : numberText(mission.reward.amount)},
                  {"missionReceived", taken && !report.won[i]},
                  {"missionWon", report.won[i]}});
  });
  // After a clear these numbers read as gains: 12 becomes "+12".
  const std::string plus = cleared ? "+" : "";
  present(within, {{"carryoverSilverCoin_TMP", plus + to_string(record.carryoverSilverCoin)},
                   {"additionalTreasure_TMP", plus + to_string(record.additionalTreasureAmount)},
                   {"additionalAP_TMP", plus + to_string(record.additionalAP)}});
}

std::string conditionsOf(const Difficulty& difficulty) {
  std::string text = "地図" + to_string(difficulty.maps) + "枚 ／ 魔動車のHP " + to_string(difficulty.carHp) +
                     " ／ AP " + to_string(difficulty.actionPoints) + " ／ 銀貨 " + to_string(difficulty.coins) +
                     "枚\n出発前のお宝 " + to_string(difficulty.freePicks) + "個";
  // Curses and dearer traders are mentioned only where the difficulty has them; a 0 leaves the
  // words out.
  if (difficulty.cursedPicks > 0) text += " ／ 呪い " + to_string(difficulty.cursedPicks) + "個";
  if (difficulty.priceRise > 0) text += " ／ 商人の値段+" + to_string(difficulty.priceRise) + "%";
  return text;
}

std::string farewell(const ExpeditionRun& run, JourneyEnd end) {
  const std::string day = to_string(run.days) + "日目、";
  if (end == JourneyEnd::Cleared) return day + run.difficulty.land + "を踏破した！";
  // Any end other than a clear or a fallen car gets the line about turning back.
  return day + (end == JourneyEnd::CarFallen ? "魔動車は動かなくなった。" : "一行は力尽きて引き返した。");
}

}  // namespace

void showTreasure(Object& card, const TreasureRow& treasure) {
  card.standFor(treasure.name);
  // A curse has its own frame, whatever else it does. A treasure that summons is framed by its
  // amount, so 3 gives "rarity3"; the rest take "rarity1".
  part<Plate>(card, "treasureFrame")
      .setLook(treasure.cursed ? "journeyCurse" : "rarity" + to_string(treasure.summons() ? treasure.amount : 1));
  part<Text>(card, "treasureEffect").warn(treasure.cursed);
  present(card, {{"treasurePicture", treasure.picture},
                 {"treasureName", treasure.name},
                 {"treasureEffect", treasure.effectText()},
                 {"treasureStory", treasure.story}});
}

// Without a run the missions show what the record holds but no present count.
void showModeDetails(Object& window, const Difficulty& difficulty, const ExpeditionRun* run) {
  present(window, {{"detailsPlace", difficulty.place},
                   {"difficulty_TMP", difficulty.title + "　" + difficulty.land},
                   {"detailsStory", difficulty.story},
                   {"levelCap_TMP", "レベル上限 " + to_string(difficulty.levelCap)},
                   {"detailsExp", "クリアのたびに経験値 " + numberText(difficulty.clearExp)},
                   {"additionalDetails", conditionsOf(difficulty)}});
  showMissions(window, difficulty, run);
}

void showJourneyResult(Object& page, const ExpeditionRun& run, const JourneyReport& report) {
  const bool cleared = report.end == JourneyEnd::Cleared;
  // Each pair of flags is set both ways, because the page may still show the other outcome from an
  // earlier journey.
  present(page, {{"resultPlace", run.difficulty.place},
                 {"clearResult_Expedition", cleared},
                 {"failedResult_Expedition", !cleared},
                 {"result_Difficulty_TMP", run.difficulty.title},
                 {"resultFarewell", farewell(run, report.end)},
                 {"resultExp", cleared},
                 {"resultComfort", !cleared},
                 {"result_ExpAmount_TMP", cleared ? to_string(run.difficulty.clearExp) : ""}});
  // The report goes along so that missions won just now stand out from those received earlier.
  showMissions(page, run.difficulty, &run, report);
}

}  // namespace mirewell
