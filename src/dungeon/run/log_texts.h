// The words of a run: each party frame's battle log, and the adventure record. Both keep the newest line on top.
#pragma once

#include <string>

#include "dungeon/run/stage.h"

namespace mirewell {

// A text to which lines are added on top, and which loses its oldest ones.
class RecordText {
 public:
  explicit RecordText(size_t mostCharacters) : most_(mostCharacters) {}
  void add(const std::string& line);  // may have several lines; ends with a line break
  void clear() { text_.clear(); }
  const std::string& text() const { return text_; }

 private:
  size_t most_;
  std::string text_;
};

constexpr size_t longestBattleLog = 500, longestAdventureRecord = 20'000;

// What an event says in the log of a frame; empty where it says nothing. Numbers are coloured.
std::string battleLine(const RunEvent& event, int frame, const Stage& stage);
// What it says in the adventure record, with its floor in front.
std::string adventureLine(const RunEvent& event, const Stage& stage);

}  // namespace mirewell
