/*
 * Turns the events of a run into lines of text and shows them, or a placeholder while there are
 * none.
 */
#include "dungeon/screens/adventure_record.h"

namespace mirewell {

void AdventureRecordDirector::Open_AdventureRecordScreen() {
  adventureRecord_Parent->show();
  read_ = true;
}

void AdventureRecordDirector::Close_AdventureRecordScreen() {
  adventureRecord_Parent->hide();
  read_ = false;
}

void AdventureRecordDirector::tell(const RunEvent& event, const Stage& stage) {
  const std::string line = adventureLine(event, stage);
  // An empty line means that the event is not worth recording, so text and screen stay as they
  // are.
  if (line.empty()) return;
  record_.add(line);
  showRecord();
}

void AdventureRecordDirector::Run_ClearAllRecordText() {
  record_.clear();
  showRecord();
}

void AdventureRecordDirector::showRecord() {
  adventureRecord_TMP->set(record_.text());
  nothingYet->show(record_.text().empty());
}

}  // namespace mirewell
