// Dialogues that come together, and one that is skipped. The reunion at the Mirewell is read to its end elsewhere.
#include "frame/dialogue.h"

#include "game_test.h"

namespace mirewell {
namespace {

using Dialogues = GameTest;

Dialogue narration(std::initializer_list<const char*> texts, bool skippable) {
  Dialogue dialogue{.lines = {}, .skippable = skippable};
  for (const char* text : texts) dialogue.lines.emplace_back().text = text;
  return dialogue;
}

TEST_F(Dialogues, WaitForEachOtherAndCanBeSkippedWhereAllowed) {
  startAndEnter();
  const Task<> first = tell(narration({"一", "二"}, true)), second = tell(narration({"三"}, false));
  EXPECT_EQ(text("dialogueText"), "一");
  EXPECT_FALSE(shown("dialogueSpeaker"));
  tap("skipDialogue");
  advance(0.5);
  EXPECT_TRUE(first.done());
  EXPECT_EQ(text("dialogueText"), "三");
  EXPECT_FALSE(shown("skipDialogue"));

  tap("NextLine");
  advance(0.1);
  EXPECT_TRUE(second.done());
  EXPECT_FALSE(shown("dialogue"));
}

}  // namespace
}  // namespace mirewell
