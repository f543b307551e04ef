// Starts the game in a window, or without one to be driven from standard input.
#include <csignal>
#include <cstdio>
#include <cstring>
#include <iostream>

#include "engine/log.h"
#include "start/drive.h"
#include "start/game.h"

namespace mirewell {
namespace {

constexpr const char* usage =
    "play [--save DIR] [--seed N] [--clock \"2026-01-31 23:59\"] [--drive] [--debug]\n"
    "  --drive  plays without a window: one command a line from standard input\n"
    "  --debug  offers the testers' panels on the title";

struct CommandLine {
  Options options;
  bool drive = false, good = true;
};

CommandLine read(int count, char** words) {
  CommandLine line;
  line.options.saveFolder = userSaveFolder();
  for (int i = 1; i < count && line.good; ++i) {
    const std::string word = words[i];
    if (word == "--drive" || word == "--debug") {
      (word == "--drive" ? line.drive : line.options.debug) = true;
      continue;
    }
    const char* value = ++i < count ? words[i] : nullptr;
    Moment clock = 0;
    if (value && word == "--save") {
      line.options.saveFolder = value;
    } else if (value && word == "--seed") {
      char* end = nullptr;
      line.options.seed = std::strtoull(value, &end, 10);
      line.good = end != value && !*end;
    } else if (value && word == "--clock" && parseLocal(value, clock)) {
      line.options.clock = clock;
    } else {
      line.good = false;
    }
  }
  return line;
}

// A signal ends the game as closing its window does. It also breaks a driven game's wait for the next line.
void endAtSignals() {
  struct sigaction end {};
  end.sa_handler = [](int) { World::toldToEnd = true; };
  for (const int number : {SIGHUP, SIGINT, SIGTERM}) sigaction(number, &end, nullptr);
}

int run(const CommandLine& line) {
  endAtSignals();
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
  game.world().close();
  return status;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) {
  const auto line = mirewell::read(count, words);
  if (!line.good) {
    std::cerr << mirewell::usage << '\n';
    return 2;
  }
  try {
    return mirewell::run(line);
  } catch (const std::exception& error) {
    std::cerr << "Mirewell cannot start: " << error.what() << '\n';
    return 1;
  }
}
