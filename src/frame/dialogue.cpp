#include "frame/dialogue.h"

#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr double deafSeconds = 0.15;  // a double tap must not swallow a line

class ShownForNow {
 public:
  explicit ShownForNow(Object& object) : object_(object) { object_.show(); }
  ShownForNow(const ShownForNow&) = delete;
  ~ShownForNow() { object_.hide(); }

 private:
  Object& object_;
};

}  // namespace

void fields(Fields& f, DialogueLine& line) {
  f("speaker", line.speaker);
  f("text", line.text);
  f("picture", line.picture);
  f("background", line.background);
  f("cue", line.cue);
}

Task<> tell(Dialogue dialogue) {
  if (auto* player = World::current().root().findComponent<DialoguePlayer>()) {
    co_await player->play(std::move(dialogue));
  }
}

Task<> DialoguePlayer::play(Dialogue dialogue) {
  const auto turn = co_await dialogues_.take();
  present(object(), {{"skipDialogue", dialogue.skippable}});
  const ShownForNow showing(object());
  for (const DialogueLine& line : dialogue.lines) {
    if (!shown()) break;
    showLine(line, &line == &dialogue.lines.back());
    if (dialogue.onCue && !line.cue.empty()) dialogue.onCue(line.cue);
    co_await untilTapped();
  }
}

void DialoguePlayer::showLine(const DialogueLine& line, bool last) {
  present(object(), {{"dialogueBackground", line.background},
                     {"dialogueFace", line.picture},
                     {"dialogueFaceFrame", !line.picture.empty()},
                     {"dialogueSpeaker", "【" + line.speaker + "】"},
                     {"dialogueSpeaker", !line.speaker.empty()},
                     {"dialogueText", line.text},
                     {"tapToNext", !last},
                     {"tapToClose", last}});
  words_->restart("dialogueLine");
}

Task<> DialoguePlayer::untilTapped() {
  co_await realSeconds(deafSeconds);
  for (tapped_ = false; !tapped_ && shown();) co_await nextStep();
}

}  // namespace mirewell
