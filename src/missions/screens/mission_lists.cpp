/*
 * Draws a list of missions as rows and pays the reward of the row that is tapped. Opening a list
 * runs the subclass's open(), notes a place for each mission by its state at that moment and then
 * draws. Later updates ask lines() afresh but sort by the noted places, so a row can change its
 * look without moving. A tap is resolved through shown_, the lines last drawn, so a row's index
 * and its index in shown_ must agree. The subclasses supply lines and payment from the counts, the
 * book and the season's record.
 */
#include "missions/screens/mission_lists.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/world.h"
#include "missions/count_missions.h"
#include "missions/mission_book.h"
#include "missions/season_missions.h"
#include "records/party_member.h"

namespace mirewell {
namespace {

using enum MissionState;

// A smaller number stands higher: a waiting reward gives 0, a mission in progress 1, and a
// finished one 2.
int placeOf(MissionState state) { return state == RewardWaiting ? 0 : state == InProgress ? 1 : 2; }

void showLine(Object& row, const MissionLine& line) {
  row.standFor(std::to_string(line.mission));
  present(row, {{"missionSentence", line.sentence},
                {"missionHint", line.hint},
                {"missionHint", !line.hint.empty()},
                {"rewardPicture", pictureOf(line.reward.kind)},
                {"missionReward", rewardText(line.reward.kind, line.rewardAmount)},
                {"missionBar", line.bar.has_value()},
                {"button_Receive", line.state == RewardWaiting},
                {"button_Challenge", line.state == InProgress && line.leadsSomewhere},
                {"mission_In_Progress", line.state == InProgress && !line.leadsSomewhere},
                {"clearImage", line.state == Done}});
  row.get<Plate>()->setLook(line.state == RewardWaiting ? "missionWaiting" : "card");
  // A mission without a bar ends here, because the lines below read line.bar; missionBar was
  // already given false above.
  if (!line.bar) return;
  present(row, {{"missionCount", line.bar->text}});
  part<Gauge>(row, "progressBar_Current").set(line.bar->share);
}

ChristmasMissionDataModel& season() { return saved<ChristmasMissionData>().thisSeason(); }

}  // namespace

void MissionList::onEnable() {
  open();
  // This has to follow open(), which may change states by completing the book or checking the
  // season, and precede update(), which sorts by these places.
  for (const MissionLine& line : lines()) places_[line.mission] = placeOf(line.state);
  part<Scroll>(object(), "missionRows").toTop();
  update();
}

void MissionList::update() {
  std::vector<MissionLine> now = lines();
  // Stable, so missions with the same place keep the order of lines(): places 1, 0, 2, 0 put the
  // lines in the order 1, 3, 0, 2. A mission that was missing at the opening gets place 0 from the
  // map's operator[] and joins the top group.
  std::ranges::stable_sort(now, {}, [&](const MissionLine& line) { return places_[line.mission]; });
  if (now == shown_) return;
  shown_ = std::move(now);
  rows_->fill(shown_.size(), [&](Object& row, size_t i) { showLine(row, shown_[i]); });
}

void MissionList::Receive_Mission_Reward() {
  const size_t tapped = rows_->tapped();
  if (!receive(shown_[tapped].mission)) return;
  world().sounds->play(paidSound());
  receipt_->show(shown_[tapped].reward);
  part<Animator>(rows_->row(tapped), "rewardPicture").restart("missionPaid");
  // Comes last because it may replace shown_, from which the receipt above still takes the reward
  // of the tapped row.
  update();
}

// --- the endless ones ------------------------------------------------------------------------------------------------

std::vector<MissionLine> MainMissionList::lines() const { return countMissionLines(); }

bool MainMissionList::receive(size_t mission) { return receiveCountReward(static_cast<CountMission>(mission)); }

// --- the book --------------------------------------------------------------------------------------------------------

void TutorialMissionScreenManager::open() { completeBook(saved<OthersData>()); }

std::vector<MissionLine> TutorialMissionScreenManager::lines() const { return bookLines(saved<OthersData>()); }

bool TutorialMissionScreenManager::receive(size_t mission) {
  return receiveBookReward(saved<OthersData>(), static_cast<BookMission>(mission));
}

void TutorialMissionScreenManager::lead(size_t mission) {
  object().hide();
  // All tasks are of the front party, its dungeon and the front of the well.
  saved<PartyMember>().is_RearPartyOpened = saved<OthersData>().is_RearMirewellOpened = false;
  // The steps run in the order in which wayTo() gives them, after the list is hidden and both rear
  // switches are off.
  for (const std::string& operation : wayTo(static_cast<BookMission>(mission))) object().act(operation);
}

// --- the season ------------------------------------------------------------------------------------------------------

void ChristmasMissionScreenDirector::open() {
  present(object(), {{"seasonDates", seasonDatesText()}});
  if (MissionProgressCheck(season())) saveSoon();
}

std::vector<MissionLine> ChristmasMissionScreenDirector::lines() const { return seasonLines(season()); }

bool ChristmasMissionScreenDirector::receive(size_t mission) {
  return receiveSeasonReward(season(), static_cast<ChristmasMission>(mission));
}

}  // namespace mirewell
