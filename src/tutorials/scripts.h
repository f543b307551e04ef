// The tutorials, manuals and stories as data/tutorials/ has them, and which of them the player has read.
#pragma once

#include <string>
#include <vector>

#include "economy/reward.h"
#include "frame/dialogue.h"

namespace mirewell {

// Operations are written "Open_Camp", or "td_Parent/BeginLaneBattle" where one object offers them.
struct TutorialScript {
  std::string flag;    // the stored mark that it was read
  std::string start;   // the operation that asks for its first showing
  std::string screen;  // and what it is told over: its opening asks too, and if it closes first, the next one
  int fromFloor = 0;

  std::vector<DialogueLine> lines;
  std::string overture;
  bool manual = false;  // its speakers are the headings of numbered pages
  bool guardsEveryLine = true;

  Reward gift;             // paid at the first showing, once
  std::string giftFlag;    // the stored mark that it was paid, since the player may leave between the two
  std::string closingCue;  // when the first showing was read to its end
  std::string releases;    // what waits for it: runs after a skip too, and at once when it was read before

  std::string replay;                    // the operation that shows it again
  std::vector<std::string> replayOpens;  // the way to its screen; a replay that has one ends in the menu
  bool frontSide = false;                // it tells of the front party, the main dungeon or the front of the well
};
void fields(Fields& f, TutorialScript& script);

const std::vector<TutorialScript>& tutorialScripts();
const TutorialScript& floor1000Story();

bool& wasRead(const TutorialScript& script);
bool isDue(const TutorialScript& script);
// Both save.
bool payGift(const TutorialScript& script);  // false when it was paid before
void markRead(const TutorialScript& script);

// For a game that is driven or tested: the comic and all tutorials count as read, and nothing is paid.
void passAllTutorials();

}  // namespace mirewell
