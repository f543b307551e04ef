// What the tools share that play without a window and write tables for docs/.
#pragma once

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/log.h"
#include "scratch_folder.h"
#include "start/game.h"

namespace mirewell {

// A new player's game at its title, in a folder that is gone afterwards.
class NewGame {
 public:
  explicit NewGame(uint64_t seed = 1, Moment clock = 0) {
    setLogEcho(false);
    game_.emplace(Options{.saveFolder = folder_.path(), .seed = seed, .clock = clock}, Game::Mode::Driven);
    game_->open();
    world().advance(0.1);
  }

  World& world() { return game_->world(); }

  // Ends the game and leaves its saves there.
  void keepIn(const std::filesystem::path& folder) {
    world().close();
    game_.reset();
    std::filesystem::create_directories(folder);
    std::filesystem::copy(folder_.path(), folder, std::filesystem::copy_options::recursive);
  }

 private:
  ScratchFolder folder_;
  std::optional<Game> game_;
};

// The result of a rule. Nobody here buys anything with money, so none waits for the back end.
template <class T>
T atOnce(Task<T> rule) {
  if (!rule.done()) throw std::logic_error("a rule waits for the back end");
  return rule.take();
}

inline std::string decimals(double value, int places = 0) {
  char text[32];
  std::snprintf(text, sizeof text, "%.*f", places, value);
  return text;
}

// A table in Markdown. A column that holds words stands left, one of numbers right.
class Table {
 public:
  using Row = std::vector<std::string>;
  explicit Table(Row head) : rows_{std::move(head)} {}
  void add(Row row) { rows_.push_back(std::move(row)); }

  std::string text() const {
    std::string all = line(rows_.front()) + "|";
    for (size_t column = 0; column < rows_.front().size(); ++column) {
      const auto hasWords = [column](const Row& row) {
        const std::string& cell = row.at(column);
        return !cell.empty() && !cell.starts_with("–") && !std::isdigit(static_cast<unsigned char>(cell.front()));
      };
      all += std::any_of(rows_.begin() + 1, rows_.end(), hasWords) ? "---|" : "--:|";
    }
    all += "\n";
    for (size_t row = 1; row < rows_.size(); ++row) all += line(rows_[row]);
    return all;
  }

 private:
  static std::string line(const Row& row) {
    std::string text = "|";
    for (const std::string& cell : row) text += " " + cell + " |";
    return text + "\n";
  }

  std::vector<Row> rows_;
};

}  // namespace mirewell
