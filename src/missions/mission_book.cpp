/*
 * Joins the marks in OthersData with the texts, rewards and ways read from a table file. The
 * mission's enum value is the index into both, so their order must agree. The ninth mission
 * depends on the other marks: completeBook has to set its cleared mark before receiveBookReward
 * can pay it.
 */
#include "missions/mission_book.h"

#include <algorithm>

#include "core/tables.h"

namespace mirewell {
namespace {

struct Page {
  std::string key, text, hint;
  Reward reward;
  std::vector<std::string> way;
};
void fields(Fields& f, Page& page) {
  f("key", page.key);
  f("text", page.text);
  f("hint", page.hint);
  f("reward", page.reward);
  f("way", page.way);
}

const Page& pageOf(size_t mission) {
  return masterTable([] {
    constexpr const char* file = "missions/book.json";
    std::vector<std::string> keys;
    // The file's rows are matched by key and put into enum order, so their order in the file does
    // not matter.
    for (size_t i = 0; i < bookMissionCount; ++i) keys.push_back(storedName(static_cast<BookMission>(i)));
    return inOrderOf(keys, readTable<Page>(file, "missions"), &Page::key, file);
  })[mission];
}

bool eightAreCleared(const OthersData& others) {
  // Stops before the last entry, which must therefore be the ninth mission; its own mark cannot
  // count towards itself.
  return std::all_of(others.bookMissions.begin(), others.bookMissions.end() - 1, std::mem_fn(&MissionMarks::cleared));
}

}  // namespace

std::vector<MissionLine> bookLines(const OthersData& others) {
  std::vector<MissionLine> lines;
  for (size_t i = 0; i < bookMissionCount; ++i) {
    const auto [cleared, received] = others.bookMissions[i];
    const Page& page = pageOf(i);
    lines.push_back({.mission = i,
                     .state = missionState(cleared, received),
                     .sentence = page.text,
                     .hint = page.hint,
                     .reward = page.reward,
                     .leadsSomewhere = !page.way.empty()});
  }
  return lines;
}

bool bookRewardWaits(const OthersData& others) {
  // The second test covers the time when the eight are cleared but completeBook has not yet marked
  // the ninth.
  return std::ranges::any_of(others.bookMissions, &MissionMarks::waiting) ||
         (eightAreCleared(others) && !others.mission(BookMission::AllTutorialMissionClear).received);
}

bool bookIsFinished(const OthersData& others) {
  return std::ranges::all_of(others.bookMissions, &MissionMarks::received);
}

void completeBook(OthersData& others) {
  MissionMarks& all = others.mission(BookMission::AllTutorialMissionClear);
  // Returns early once marked, so repeated calls cause no further save.
  if (all.cleared || !eightAreCleared(others)) return;
  all.cleared = true;
  saveSoon();
}

bool receiveBookReward(OthersData& others, BookMission mission) {
  MissionMarks& marks = others.mission(mission);
  // claim is reached only for a cleared mission, and it works on the saved received mark itself.
  return marks.cleared && claim(marks.received, pageOf(static_cast<size_t>(mission)).reward);
}

const std::vector<std::string>& wayTo(BookMission mission) { return pageOf(static_cast<size_t>(mission)).way; }

}  // namespace mirewell
