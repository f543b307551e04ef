// Reads dialogues as a player does.
#pragma once

#include "game_test.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {

class TutorialTest : public GameTest {
 protected:
  static OthersData& others() { return saved<OthersData>(); }
  static int64_t gold() { return saved<CurrencyExpData>().freeGold; }
  static const TutorialScript& script(const std::string& start) {
    // `start` must match one of the scripts exactly, because the result of the search is used
    // without a check.
    return *std::ranges::find(tutorialScripts(), start, &TutorialScript::start);
  }

  void press(const std::string& target) {
    // The pause afterwards keeps two presses apart, so the second does not count as half of a
    // double tap.
    tap(target);
    advance(0.3);
  }
  void readLines(size_t count) {
    for (size_t i = 0; i < count; ++i) press("NextLine");
  }
  bool says(const std::string& words) { return shown("dialogue") && text("dialogueText").starts_with(words); }
};

}  // namespace mirewell
