// Starts the game in a window, or without one to be driven from standard input.
#include <csignal>
#include <iostream>

#include "engine/log.h"
#include "start/drive.h"
#include "start/game.h"
#include "start/program.h"

namespace mirewell {
namespace {

constexpr const char* usage = R"(play [--save DIR] [--seed N] [--clock "2026-01-31 23:59"] [--drive] [--debug]
  --save   where the saves lie, if not in ~/.local/share/mirewell
  --seed   makes chance the same each time
  --clock  the time at which the game believes to start
  --drive  plays without a window: one command a line from standard input
  --debug  offers the testers' panels on the title
)";

struct CommandLine {
  Options options{.saveFolder = userSaveFolder()};
  bool drive = false;
};

// valueOf moves `word` on to the value, so the loop's own step then reaches the next option. When
// an option is repeated, its last value counts.
CommandLine read(const Words& words) {
  CommandLine line;
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (*word == "--drive") {
      line.drive = true;
    } else if (*word == "--debug") {
      line.options.debug = true;
    } else if (*word == "--save") {
      line.options.saveFolder = valueOf(word, words);
    } else if (*word == "--seed") {
      line.options.seed = numberIn(valueOf(word, words), 0, INT64_MAX);
    } else if (*word == "--clock") {
      // emplace makes the moment that parseLocal fills in place. By the time of the throw `word`
      // stands on the value, so the message names the value and not the option.
      if (!parseLocal(valueOf(word, words), line.options.clock.emplace())) throw Misuse(*word + " is no time");
    } else {
      throw Misuse("unknown option " + *word);
    }
  }
  return line;
}

// A signal ends the game as closing its window does. It also breaks a driven game's wait for the next line.
void endAtSignals() {
  // The empty braces leave sa_flags at zero. Without SA_RESTART a blocked read comes back
  // interrupted instead of being taken up again, and this is what breaks the wait.
  struct sigaction end {};
  end.sa_handler = [](int) { World::toldToEnd = true; };
  for (const int number : {SIGHUP, SIGINT, SIGTERM}) sigaction(number, &end, nullptr);
}

int run(const Words& words) {
  const CommandLine line = read(words);
  endAtSignals();
  // Asked before the Game is built, so that a start without a display neither creates nor claims
  // the save folder.
  if (!line.drive && !displayFound()) {
    std::cerr << "No display was found. `./play --drive` plays without one; its command `shot FILE.png` draws what "
                 "a window would show.\n";
    return 1;
  }
  Game game(line.options, line.drive ? Game::Mode::Driven : Game::Mode::Window);
  game.open();
  int status = 0;
  if (line.drive) {
    status = drive(game, std::cin, std::cout);
  } else {
    Window(game.artwork()).run(game.world());
  }
  // Both ways of playing come through here while the game still exists, since `game` is destroyed
  // only when this function returns.
  game.world().close();
  return status;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
