// The scene files: what they name must exist, and each must be part of the game.
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "game_test.h"
#include "written_names.h"

namespace mirewell {
namespace {

using Scenes = GameTest;

TEST_F(Scenes, LoadWithoutFaults) {
  start();
  for (const char* name : {"TitleScene", "MainScene"}) {
    world().openScene(name);
    advance(0.1);
  }
}

// Looks at the object itself first, then goes down through its children and stops at the first one
// that offers the operation.
bool offeredIn(const Object& object, const std::string& operation) {
  return object.offers(operation) ||
         std::ranges::any_of(object.children(), [&](const auto& child) { return offeredIn(*child, operation); });
}

// Also on the ways that no test takes.
TEST_F(Scenes, OfferEveryOperationThatTheCodeNames) {
  startAndEnter();
  // The names come from the text of the sources, so just those written as a literal in act("...")
  // are checked; one put together at run time goes unnoticed.
  for (const std::string& operation : namesWritten("src", R"re(\bact\("(\w+)"\))re")) {
    EXPECT_TRUE(offeredIn(world().root(), operation)) << operation;
  }
}

TEST_F(Scenes, EveryFileBelongsToOne) {
  const std::filesystem::path folder = gameFolder() + "/scenes";
  std::set<std::string> unused;
  std::string all;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    // Files lying directly in a "blocks" folder are skipped before their text is collected, so
    // includes written inside them do not count as a use either.
    if (!entry.is_regular_file() || entry.path().parent_path().filename() == "blocks") continue;
    // Paths are kept relative to the scenes folder because erase() below compares them with the
    // include text letter by letter.
    unused.insert(entry.path().lexically_relative(folder));
    all += (std::ostringstream() << std::ifstream(entry.path()).rdbuf()).str();
  }
  const std::regex include("include file=\"([^\"]+)\"");
  for (std::sregex_iterator found(all.begin(), all.end(), include), end; found != end; ++found) {
    unused.erase((*found)[1]);
  }
  EXPECT_EQ(unused, (std::set<std::string>{"MainScene.xml", "TitleScene.xml"}));
}

}  // namespace
}  // namespace mirewell
