// What somebody is told who starts the game after editing data/. Tables are read once in a process, so each case starts
// the real program, in a game folder of its own.
#include "core/tables.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "engine/files.h"
#include "scratch_folder.h"
#include "start/folders.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

// Builds a game folder beside the test program, damages one table at a time and runs the real game
// on it. startWith() leaves its verdict in `started_` and returns the output.
class EditedTables : public testing::Test {
 protected:
  EditedTables() {
    fs::remove_all(game_);
    fs::create_directory(game_);
    // With a hard link the running program finds itself in this folder; a symbolic link would lead
    // /proc/self/exe back to the build folder. It needs both folders on one file system, which
    // holds because one lies inside the other.
    fs::create_hard_link(build_ / "mirewell", game_ / "mirewell");
    // These are not edited, so links will do. The tables are copied, because writing through a
    // link would change the real ones.
    for (const char* same : {"art", "scenes"}) fs::create_symlink(fs::path(gameFolder()) / same, game_ / same);
    fs::copy(gameFolder() + "/data", game_ / "data", fs::copy_options::recursive);
  }
  ~EditedTables() override { fs::remove_all(game_); }

  // Starts the game with the first match of `pattern` replaced, and gives all that it says. Blanks between a table's
  // values are gone by then.
  std::string startWith(const std::string& file, const char* pattern, const char* edit) {
    const std::string sound = readFile(gameFolder() + "/data/" + file);
    // The stream is a temporary and closes at the end of this statement, so the edited table is
    // fully written before the game reads it.
    std::ofstream(game_ / "data" / file) << std::regex_replace(jsonAt(sound, ""), std::regex(pattern), edit,
                                                               std::regex_constants::format_first_only);
    const ScratchFolder saves;
    const std::string line = "cd '" + game_.string() + "' && ./mirewell --drive --save " + saves.path();
    // The shell has changed folders by then, so "said" lands in the game folder. It takes both the
    // normal output and the error output.
    started_ = std::system((line + " </dev/null >said 2>&1").c_str()) == 0;
    // Puts the sound table back, so that the next case meets its own edit alone.
    std::ofstream(game_ / "data" / file) << sound;
    return readFile(game_ / "said");
  }

  // Must stand before `game_`, which is built from it: members are initialised in the order of
  // their declaration.
  const fs::path build_ = fs::read_symlink("/proc/self/exe").parent_path();
  // The process number keeps test programs that run at the same time out of each other's folders.
  const fs::path game_ = build_ / ("edited-" + std::to_string(getpid()));
  bool started_ = false;
};

TEST_F(EditedTables, AreRefusedWithFileRowAndReason) {
  // `told` is the piece of the message that must appear, chosen to name the row and the reason.
  struct Case {
    const char *file, *pattern, *edit, *told;
  };
  // Patterns are matched against text without blanks between values. In an edit, $& stands for the
  // whole match and $1 for its first group, so "$&[]," puts an empty level in front of the Bank's
  // 30 and makes 31. An empty edit removes the match. The last case takes out a comma and adds a
  // line break, to show that faults in the JSON itself are told with their line.
  const Case cases[] = {
      {"characters/characters.json", R"("role":"Flying")", R"("role":"Flier")",
       R"("characters" row 1 (Oriel): "role" is "Flier"; it may be "AvantGarde", "Rearguard", "Flying")"},
      {"characters/characters.json", R"("reach":"Short",)", "", R"("characters" row 2 (Tsubaki): "reach" is missing)"},
      {"characters/characters.json", R"("cost")", R"("cots")", R"("characters" row 1 (Oriel) "cots" is not known)"},
      {"characters/characters.json", R"("number":598)", R"("number":599)", "599: two rows have this"},
      {"expedition/lane_figures.json", R"(\{"key":"Oriel"[^}]*\},)", "", "Oriel: this row is missing"},
      {"camp/buildings.json", R"(\{"key":"Bank")", R"({"key":"Nowhere"},$&)",
       "Nowhere: the save has no place for this row"},
      {"camp/buildings.json", R"("needs":\[)", "$&[],",
       R"(Bank: "needs" has 31 levels, but src/records/camp_data.cpp stores 30)"},
      {"camp/camp_materials.json", R"("area":"Plains")", R"("area":"Plain")",
       R"(YugrestaGrass: "Plain" is none of the areas)"},
      {"skins/skins.json", R"("key":"NewYear")", R"("key":"Quenna")", R"("Quenna": two rows have this)"},
      {"skins/calendar.json", R"(\["[^"]*",)", "[", R"(the year: "months" must have exactly 12 entries, not 11)"},
      {"food/facilities.json", R"("recipes":\[)", R"($&{"dish":"カルボナーラ"},)",
       R"(樽: "recipes" must have exactly 6 entries, not 7)"},
      {"food/facilities.json", R"("upgrades":\[\d+,)", R"("upgrades":[)",
       R"("facilities" row 1 (作業台) "upgrades" must have exactly 5 entries, not 4)"},
      {"food/facilities.json", R"(("dish":"カルボナーラ"[^{]*\{"name":")[^"]*)", "$1こしょう",
       R"(カルボナーラ: "こしょう" is none of the foods in foods.json)"},
      {"food/facilities.json", R"("ニニンジ","トマット")", R"("トマット","ニニンジ")",
       R"(トマット: the farm's "products" must stand in the order of their seeds)"},
      {"food/foods.json", R"((カルボナーラ"[^}]*),"satiety":\d+)", "$1", R"(カルボナーラ: it needs either "satiety")"},
      {"food/food_production.json", R"("number":2,)", R"("number":99,)", R"(Farm: "number" must stay 2)"},
      {"food/offers.json", R"("points":120000)", R"("points":300)", "自動収穫(畑): costs less than what it automates"},
      {"mirewell/gems.json", R"("number":100)", R"("number":105)", "100: this number must be the 攻撃宝玉 of rank S"},
      {"mirewell/artifacts.json", R"("of":"Magic")", R"("of":"Mage")", R"("of" is "Mage")"},
      {"missions/season.json", R"("kind":"Stamina")", R"("kind":"Stamnia")",
       R"("missions" row 2 (ConsumeRC100) "reward": no "kind" is called "Stamnia")"},
      {"missions/welcome.json", R"("gifts")", R"("gift")", "gifts: this list is missing or empty"},
      {"total_war/cumulative_rewards.json", R"("need":\d+)", R"("need":99999)", R"("need" must rise from row to row)"},
      {"dungeon/rear_dungeon.json", R"("draw":"monster")", R"("draw":"all")",
       R"(monsterLoop: "all" is none of the draws)"},
      {"dungeon/main_dungeon.json", R"("effect":"servant1")", R"("effect":"servant")",
       R"(DesertKing: "servant" is none of the moves that are shown)"},
      {"dungeon/rear_dungeon.json", R"("picture":"rearBoss_600")", R"("picture":"rearBoss_700")",
       R"(Ouroboros: "rearBoss_700" is none of the looks of bosses)"},
      {"summon/offers.json", R"("neverDrawn":\[)", R"($&"アイーラ",)",
       R"(neverDrawn: "アイーラ" is none of the characters)"},
      {"summon/offers.json", R"("neverDrawn":\[)", R"($&"プラウ","カヌレ","モモ","ノエル","マシロ","ベル","メルル",)",
       "PickUpSummon: メルル is never drawn"},
      {"summon/offers.json", R"x("featured":\["ツバキ","メルル"\](.*)"neverDrawn":\[)x",
       R"("featured":[]$1"neverDrawn":["プラウ","カヌレ","モモ","ノエル","マシロ","ベル","メルル",)",
       "PickUpSummon: nobody can be drawn of rarity 4"},
      {"menu/links/credits.json", R"(\},\{)", "}\n{", "in line 2"},
  };
  for (const auto& [file, pattern, edit, told] : cases) {
    // If a pattern no longer matches, the table stays sound and the case fails for want of its
    // message. After changing a table, look at the patterns here too.
    const std::string said = startWith(file, pattern, edit);
    EXPECT_FALSE(started_) << told;
    // The message must open with the program and the path of the file, so that the reader knows at
    // once which table to mend.
    EXPECT_TRUE(said.starts_with("mirewell: data/" + std::string(file) + ": ")) << said;
    EXPECT_NE(said.find(told), std::string::npos) << said << "lacks: " << told;
  }
}

TEST(KeyedRows, ComeInTheOrderOfTheirKeys) {
  using Row = std::pair<std::string, int>;
  const std::vector<Row> file{{"Inn", 5}, {"Bank", 30}};
  // The keys ask for Bank before Inn while the file has them the other way round, so the second
  // row must come first.
  EXPECT_EQ(inOrderOf(std::array{"Bank", "Inn"}, file, &Row::first, ""), (std::vector{file[1], file[0]}));
}

}  // namespace
}  // namespace mirewell
