// Reads a screen as it would be drawn, without a pixel, and says what a player would take for a fault.
#pragma once

#include <string>
#include <vector>

#include "start/game.h"

namespace mirewell {

class Proofreader : Painter {
 public:
  static std::vector<std::string> remarksOn(Game& game) {
    Proofreader reader(game);
    game.world().draw(reader);
    return reader.remarks_;
  }

 private:
  static constexpr float smallestLetters = 18;  // nine pixels in a window of the usual size

  explicit Proofreader(Game& game) : game_(game) {}

  void picture(const std::string& name, const Box&, const PictureStyle&, float) override {
    if (!game_.artwork().pictures.has(name)) remarks_.push_back("no picture is called " + name);
  }
  void write(std::string_view line, float, float, const Writing& writing, float opacity) override {
    if (opacity == 1 && writing.size < smallestLetters) remarks_.push_back("too small to read: " + std::string(line));
    if (line.find_first_of("{}$") != std::string::npos) remarks_.push_back("a blank is left in " + std::string(line));
  }
  void plate(const Box&, const Look&, float) override {}
  void rectangle(const Box&, Colour) override {}
  void clip(const Box&) override {}
  void unclip() override {}

  Game& game_;
  std::vector<std::string> remarks_;
};

}  // namespace mirewell
