/*
 * Plays a dialogue as a coroutine: it waits for its turn, shows an overture if there is one, then
 * shows line after line and waits for a tap after each. NextLine() and SkipDialogue() only set
 * flags, which play() looks at between steps. goesOn() joins the skip with being shown, so hiding
 * the player ends a dialogue as a skip does. For each line the spotlight is aimed first, and the
 * words and the skip button are then placed around what it marks.
 */
#include "frame/dialogue.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/tables.h"
#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr double deafSeconds = 0.15;  // a double tap must not swallow a line
constexpr double overtureSeconds = 1.5;
constexpr Colour inTheShade{199, 199, 199, 255};

// In shares of the screen's height: where the words may begin, and what the props add above them.
constexpr float wordsAtBottom = 0.735f, wordsInMiddle = 0.585f, belowHeader = 0.095f, propsHeight = 0.25f;
constexpr float skipAtTop = 0.012f, skipAtBottom = 0.953f;

}  // namespace

void fields(Fields& f, DialogueProp& prop) {
  f("picture", prop.picture);
  f("text", prop.text);
}

void fields(Fields& f, DialogueLine& line) {
  f("speaker", line.speaker);
  f("text", line.text);
  f("picture", line.picture);
  f("background", line.background);
  f("cue", line.cue);
  f("left", line.left);
  f("right", line.right);
  f("listener", line.listener);
  f("marks", line.marks);
  f("props", line.props);
  f("scenery", line.scenery);
  f("centred", line.centred);
  // Any other value would match neither side in showCast(), and nobody would stand in the shade.
  needOneOf({"", "left", "right"}, line.listener, "listener");
}

const std::vector<DialogueLine>& reunionLines() {
  return masterTable([] { return readTable<DialogueLine>("mirewell/seal.json", "reunion"); });
}

Task<> tell(Dialogue dialogue) {
  if (auto* player = World::current().root().findComponent<DialoguePlayer>()) {
    co_await player->play(std::move(dialogue));
  }
}

Task<> DialoguePlayer::play(Dialogue dialogue) {
  // Held until play() ends, which is what makes the next dialogue wait.
  const auto turn = co_await dialogues_.take();
  const auto cue = [&](const std::string& name) {
    if (dialogue.onCue && !name.empty()) dialogue.onCue(name);
  };
  // Cleared only once the turn is ours. Earlier, it would undo a skip of the dialogue still
  // running; never, and the last skip would end this one too.
  skipped_ = false;
  present(object(), {{"skipDialogue", dialogue.skippable}, {"dialogueSpotlight", dialogue.darkens}});
  // Has to come before the first goesOn(), which is false while the player is hidden.
  const ShownForNow showing(object());
  if (!dialogue.overture.empty()) co_await showOverture(dialogue.overture);
  for (const DialogueLine& line : dialogue.lines) {
    if (!goesOn()) break;
    cue(line.cue);
    // The last line is known by its address, so two lines with equal content are not confused.
    // This needs the loop to go by reference.
    showLine(line, &line == &dialogue.lines.back());
    if (dialogue.guardsEveryLine || &line == &dialogue.lines.front()) co_await ignoreTaps(deafSeconds);
    // tapped_ is cleared after the deaf time, so a tap made during it is dropped.
    for (tapped_ = false; !tapped_ && goesOn();) co_await nextStep();
  }
  if (goesOn()) cue(dialogue.closingCue);
}

Task<> DialoguePlayer::showOverture(std::string picture) {
  // An empty line clears what the previous dialogue left; then the box is hidden, until showLine()
  // shows it again for the first line.
  showLine({}, false);
  present(object(), {{"dialogueOverture", picture}, {"dialogueBox", false}});
  const ShownForNow showing(part(object(), "dialogueOverture"));
  co_await ignoreTaps(overtureSeconds);
}

Task<> DialoguePlayer::ignoreTaps(double realTime) {
  // Counts steps, not clock time: at 60 steps a second, 0.15 seconds would be 9 steps. Taps still
  // set their flag meanwhile, and a skip ends the wait early.
  for (auto steps = std::lround(realTime * stepsPerSecond); steps > 0 && goesOn(); --steps) co_await nextStep();
}

void DialoguePlayer::showLine(const DialogueLine& line, bool last) {
  // An id may stand here twice: once with what it holds, once with whether it is seen.
  present(object(), {{"dialogueBox", true},
                     {"dialogueBackground", line.background},
                     {"dialogueBackground", !line.background.empty()},
                     {"dialogueFace", line.picture},
                     {"dialogueFaceFrame", !line.picture.empty()},
                     {"dialogueSpeaker", "【" + line.speaker + "】"},
                     {"dialogueSpeaker", !line.speaker.empty()},
                     {"dialogueText", line.text},
                     {"tapToNext", !last},
                     {"tapToClose", last}});
  showCast(line);
  showProps(line);
  // Before placeWords() and placeSkip(), since both read the spotlight's area.
  spotlight_->pointAt(line.marks);
  placeWords(line);
  placeSkip();
  words_->restart("dialogueLine");
}

void DialoguePlayer::showCast(const DialogueLine& line) {
  present(object(), {{"dialogueLeft", line.left}, {"dialogueRight", line.right}});
  // The default colour takes back the shade that an earlier line may have left.
  part<Picture>(object(), "dialogueLeft").style.tint = line.listener == "left" ? inTheShade : Colour{};
  part<Picture>(object(), "dialogueRight").style.tint = line.listener == "right" ? inTheShade : Colour{};
}

void DialoguePlayer::showProps(const DialogueLine& line) {
  present(object(), {{"dialogueSheet", !line.props.empty()}, {"dialogueScenery", line.scenery}});
  part<Rows>(object(), "dialogueProps").fill(line.props.size(), [&](Object& row, size_t i) {
    const DialogueProp& prop = line.props[i];
    present(row, {{"propPicture", prop.picture}, {"propText", prop.text}, {"propLabel", !prop.text.empty()}});
  });
}

// The words take the first place at which they hide the least of what they point at.
void DialoguePlayer::placeWords(const DialogueLine& line) {
  // The props stand above the words, so the highest place moves down by their height: 0.095 + 0.25
  // = 0.345, and the props then begin at 0.095.
  const float above = line.props.empty() ? 0 : propsHeight;
  const Box marked = spotlight_->area().value_or(Box{});
  const auto hidden = [&](float top) {
    const Box taken = object().box.part({0, top - above, 1, above + box_->place.at.h});
    return std::max(0.f, overlap(taken, marked).h);
  };
  const std::array places{line.centred ? wordsInMiddle : wordsAtBottom, wordsInMiddle, belowHeader + above};
  // min() returns the first of equals, so the order of places is the preference. If the bottom
  // hides 40 of the mark's height and the middle none, the middle wins; if all hide the same, the
  // first does.
  box_->place.at.y = std::ranges::min(places, {}, hidden);
}

// Who taps what the arrow points at must not skip the lesson by it.
void DialoguePlayer::placeSkip() {
  // A copy moved to the top, so that the test does not depend on where the previous line left the
  // button.
  Box atTop = skip_->place.at;
  atTop.y = skipAtTop;
  const Box shared = overlap(object().box.part(atTop), spotlight_->area().value_or(Box{}));
  skip_->place.at.y = shared.w > 0 && shared.h > 0 ? skipAtBottom : skipAtTop;
}

}  // namespace mirewell
