// The one player of dialogues: reunions, stories and tutorials. Their scripts are tables in data/:
//
//   co_await tell({.lines = readTable<DialogueLine>("mirewell/seal.json", "reunion")});
//
// A tap shows the next line. Dialogues wait for each other, and one that nobody waits for any more leaves the screen.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/animation.h"
#include "engine/fields.h"

namespace mirewell {

struct DialogueLine {
  std::string speaker, text;  // without a speaker it is told, not said
  std::string picture;        // the face beside the words
  std::string background;     // without one, the screen behind is seen
  std::string cue;            // for whoever stages the dialogue
};
void fields(Fields& f, DialogueLine& line);

struct Dialogue {
  std::vector<DialogueLine> lines;
  bool skippable = false;
  std::function<void(const std::string& cue)> onCue = {};  // when a line with a cue appears
};

// Ends with the tap after the last line, or with the skip; at once in a scene without the player.
Task<> tell(Dialogue dialogue);

class DialoguePlayer : public Component {
 public:
  Task<> play(Dialogue dialogue);
  void NextLine() { tapped_ = true; }
  void SkipDialogue() { object().hide(); }
  ACTIONS(NextLine, SkipDialogue)

 private:
  void showLine(const DialogueLine& line, bool last);
  Task<> untilTapped();

  Wired<Animator> words_{this, "dialogueWords"};
  AsyncLock dialogues_;
  bool tapped_ = false;
};
COMPONENT(DialoguePlayer);

}  // namespace mirewell
