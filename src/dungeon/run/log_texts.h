// The words of a run: each party frame's battle log, and the adventure record.
#pragma once

#include <string>

#include "dungeon/run/stage.h"

namespace mirewell {

// The log of one party frame: the newest line first, old lines dropped. Numbers carry their colour as a tag.
class BattleLog {
 public:
  explicit BattleLog(int frame) : frame_(frame) {}
  void tell(const RunEvent& event, const Stage& stage);
  void Run_DamageLogClear() { text_.clear(); }
  const std::string& text() const { return text_; }

 private:
  int frame_;
  std::string text_;
};

// The line of an event in the adventure record, with its floor in front; empty for all others.
std::string adventureLine(const RunEvent& event, const Stage& stage);

}  // namespace mirewell
