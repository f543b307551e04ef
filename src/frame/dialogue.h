// The one player of dialogues: reunions, stories and tutorials. Their scripts are tables in data/:
//
//   co_await tell({.lines = reunionLines()});
//
// A tap shows the next line. Dialogues wait for each other, and one that nobody waits for any more leaves the screen.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/animation.h"
#include "engine/fields.h"
#include "frame/spotlight.h"

namespace mirewell {

// A captioned picture on the sheet above the words.
struct DialogueProp {
  std::string picture, text;
};
void fields(Fields& f, DialogueProp& prop);

struct DialogueLine {
  std::string speaker, text;  // without a speaker it is told, not said
  std::string picture;        // the face beside the words
  std::string background;     // without one, the screen behind is seen
  std::string cue;            // for whoever stages the dialogue

  std::string left, right;         // who stands behind the words
  std::string listener;            // "left" or "right": that one stands in the shade
  std::vector<std::string> marks;  // what of the screen is pointed at; see spotlight.h
  std::vector<DialogueProp> props;
  std::string scenery;   // behind the props
  bool centred = false;  // else the words stand at the bottom, as long as they hide no mark there
};
void fields(Fields& f, DialogueLine& line);

// Told when the seal breaks, and again from the menu.
const std::vector<DialogueLine>& reunionLines();

struct Dialogue {
  std::vector<DialogueLine> lines;
  bool skippable = false;
  std::function<void(const std::string& cue)> onCue = {};  // when a line with a cue appears
  std::string closingCue = {};                             // after the last line, and never after a skip
  std::string overture = {};                               // a picture that is shown alone before the first line
  bool darkens = false;                                    // the screen behind, but for what is marked
  bool guardsEveryLine = true;                             // against a double tap; else only the first one
};

// Ends with the tap after the last line, or with the skip; at once in a scene without the player.
Task<> tell(Dialogue dialogue);

class DialoguePlayer : public Component {
 public:
  Task<> play(Dialogue dialogue);
  void NextLine() { tapped_ = true; }
  void SkipDialogue() { skipped_ = true; }
  ACTIONS(NextLine, SkipDialogue)

 private:
  void showLine(const DialogueLine& line, bool last);
  void showCast(const DialogueLine& line);
  void showProps(const DialogueLine& line);
  void placeWords(const DialogueLine& line);
  void placeSkip();
  Task<> showOverture(std::string picture);
  Task<> ignoreTaps(double realTime);
  bool goesOn() const { return shown() && !skipped_; }

  Wired<Animator> words_{this, "dialogueWords"};
  Wired<Spotlight> spotlight_{this};
  Wired<Object> box_{this, "dialogueBox"}, skip_{this, "skipDialogue"};
  AsyncLock dialogues_;
  bool tapped_ = false, skipped_ = false;
};
COMPONENT(DialoguePlayer);

}  // namespace mirewell
