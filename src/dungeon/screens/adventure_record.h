// The adventure record: the notable events of the current run, the newest on top.
#pragma once

#include "dungeon/run/log_texts.h"
#include "engine/widgets.h"

namespace mirewell {

class AdventureRecordDirector : public Component {
 public:
  void Open_AdventureRecordScreen();
  void Close_AdventureRecordScreen();
  ACTIONS(Open_AdventureRecordScreen, Close_AdventureRecordScreen)

  void tell(const RunEvent& event, const Stage& stage);
  void openAfterWipeOut() { adventureRecord_Parent->show(); }
  void Run_ClearAllRecordText();
  // The player has opened it. One that has come up by itself may go unseen, and nothing waits for it.
  bool read() const { return read_; }

 private:
  void showRecord();

  Wired<Object> adventureRecord_Parent{this, "adventureRecord_Parent"};
  Wired<Text> adventureRecord_TMP{this, "adventureRecord_TMP"};
  Wired<Object> nothingYet{this, "adventureRecord_Empty"};
  RecordText record_{longestAdventureRecord};
  bool read_ = false;
};
COMPONENT(AdventureRecordDirector);

}  // namespace mirewell
