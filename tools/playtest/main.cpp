// Plays the whole game without a window, day after day and by its real rules, and says whether it goes as
// docs/progression.md plans it. To let the players take part in another mode, write a habit and name it in life.cpp.
#include <fstream>
#include <iostream>

#include "life.h"
#include "start/program.h"
#include "tables.h"

namespace mirewell {
namespace {

constexpr const char* usage = R"(playtest [--seed N] [--days N] [--players N] [DOCUMENT.md ...]
  Prints what the players have done. In documents it renews each table that follows a line <!-- playtest: NAME -->.
playtest [--seed N] --keep DAY FOLDER
  Leaves one player's saves of that day's evening in a new folder.
)";

constexpr Manner typical, hurried{.minutesADay = 15}, refilling{.refills = true};
constexpr int hurriedDays = 70;  // they are only asked when they reach floor 500
constexpr int rearDays = 360;    // fewer would cut the rear dungeon's tables short

struct CommandLine {
  // The keys are both the list of known options and their defaults. A zero for --keep means that
  // it was not given, which is how run tells the two uses apart.
  std::map<std::string, int> numbers{{"--seed", 0}, {"--days", 180}, {"--players", 6}, {"--keep", 0}};
  std::vector<std::string> paths;
};

CommandLine read(const Words& words) {
  CommandLine line;
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (const auto number = line.numbers.find(*word); number != line.numbers.end()) {
      // The loop does not step over an option's value itself; it leaves that to valueOf, which
      // gets the iterator. Otherwise the value would be read as a path.
      number->second = static_cast<int>(numberIn(valueOf(word, words), number->first == "--seed" ? 0 : 1));
    } else if (word->starts_with("-")) {
      throw Misuse("unknown option " + *word);
    } else {
      line.paths.push_back(*word);
    }
  }
  // Checked only after the last word, since options and paths may come in any order.
  if (line.numbers["--keep"] > 0 && line.paths.size() != 1) throw Misuse("--keep needs one folder");
  return line;
}

// Every other player has a twin in a hurry, and one who refills.
Players play(uint64_t seed, int count, int days) {
  // The lambdas copy what they need, and each life depends on nothing but its seed, manner and
  // days. Twins share the seed of their typical player, so that they differ in manner alone. For
  // six players this makes twelve lives: seeds 1 to 6, then 1, 3, 5 in a hurry and 1, 3, 5 with
  // refills, each on top of the given seed.
  std::vector<std::function<Diary()>> lives;
  for (int i = 1; i <= count; ++i) lives.push_back([=] { return live(seed + i, typical, days); });
  for (int i = 1; i <= count; i += 2) {
    lives.push_back([=] { return live(seed + i, hurried, std::min(days, hurriedDays)); });
  }
  for (int i = 1; i <= count; i += 2) lives.push_back([=] { return live(seed + i, refilling, days); });
  const Diaries all = writeSideBySide(lives);
  // Cuts the diaries by position, so they must come back in the order of the lives. An odd count
  // rounds up: five players have twins for 1, 3 and 5, which puts the hurried at positions 5 to 7
  // and the refilling from 8 on.
  const auto firstTwin = all.begin() + count, firstRefilling = firstTwin + (count + 1) / 2;
  return {{all.begin(), firstTwin}, {firstTwin, firstRefilling}, {firstRefilling, all.end()}};
}

void renewTables(const std::string& path, const Tables& tables) {
  std::ifstream document(path);
  if (!document) throw std::runtime_error("cannot read " + path);
  std::string text;
  // The whole document is gathered in memory first, because opening the same path for writing
  // empties it.
  for (std::string line; std::getline(document, line);) {
    text += line + "\n";
    for (const auto& [name, table] : tables) {
      // The line must match exactly, without indentation or trailing blanks. Markers of tables
      // that were not made in this run keep their old rows.
      if (line != "<!-- playtest: " + name + " -->") continue;
      text += table.text();
      // The old table is whatever lines begin with a bar right below the marker. A blank line in
      // between would keep the old one below the new. At the end of the document peek gives no
      // bar, which ends the loop.
      for (std::string old; document.peek() == '|';) std::getline(document, old);
    }
  }
  // Flushed within the condition, so that a full disk is noticed here and not lost when the stream
  // closes.
  if (!(std::ofstream(path) << text << std::flush)) throw std::runtime_error("cannot write " + path);
}

int run(const Words& words) {
  CommandLine line = read(words);
  const auto seed = static_cast<uint64_t>(line.numbers["--seed"]);
  if (const int day = line.numbers["--keep"]) {
    const std::string& folder = line.paths.front();
    if (std::filesystem::exists(folder) && !std::filesystem::is_empty(folder))
      throw std::runtime_error(folder + " is not empty");
    // The same seed as the first typical player of play, so the folder shows a life that the
    // tables count as well.
    const Moment morning = liveAndKeep(seed + 1, day, folder);
    std::cout << "./play --save " << folder << " --clock \"" << localText(morning) << "\"\n";
    return 0;
  }
  const Players players = play(seed, line.numbers["--players"], line.numbers["--days"]);
  Tables tables = tablesOf(players);
  // In a shorter run the rear tables are not made at all, and documents keep the ones they have.
  if (players.days() >= rearDays) std::ranges::move(rearTablesOf(players), std::back_inserter(tables));
  if (line.paths.empty()) {
    for (const auto& [name, table] : tables) std::cout << name << "\n" << table.text() << "\n";
  }
  for (const std::string& path : line.paths) renewTables(path, tables);
  return 0;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
