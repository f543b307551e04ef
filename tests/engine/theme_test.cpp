// Whatever the theme writes can be read: its contrast is measured as the web's accessibility guidelines do.
#include "engine/theme.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "written_names.h"

namespace mirewell {
namespace {

constexpr Colour white{255, 255, 255}, black{0, 0, 0};
constexpr double enough = 4.5;  // what small letters need; scenes and tight boxes make any look's letters small

Colour over(Colour top, Colour ground) {
  const auto mixed = [&](int upper, int lower) { return static_cast<uint8_t>(lower + (upper - lower) * top.a / 255); };
  return {mixed(top.r, ground.r), mixed(top.g, ground.g), mixed(top.b, ground.b)};
}

double luminance(Colour colour) {
  const auto linear = [](double v) { return v <= 10 ? v / 255 / 12.92 : std::pow((v / 255 + 0.055) / 1.055, 2.4); };
  return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
}

class ThemeTest : public testing::Test {
 protected:
  // Letters with an outline are read against that. `film` lies over both.
  static double contrast(const Look& letters, Colour ground, Colour film = {0, 0, 0, 0}) {
    if (letters.outlineWidth >= 3) ground = over(letters.outline, ground);
    const double a = luminance(over(film, over(letters.ink, ground))) + 0.05, b = luminance(over(film, ground)) + 0.05;
    return std::max(a / b, b / a);
  }

  // The least of it at both ends of a plate, whatever shines through.
  static double contrast(const Look& letters, const Look& plate, Colour film = {0, 0, 0, 0}) {
    double least = 21;
    for (const Colour end : {plate.top, plate.bottom}) {
      for (const Colour behind : {white, black}) least = std::min(least, contrast(letters, over(end, behind), film));
    }
    return least;
  }

  const Look& look(const std::string& name) const { return *theme_.look(name); }

  const Theme theme_ = Theme::load(gameFolder() + "/data/theme.json");
};

TEST_F(ThemeTest, EveryLookCanBeRead) {
  const auto onButtons = namesWritten("scenes", R"x(<button [^>]*look="(\w+)")x");
  for (const std::string& name : namesWritten("data", R"x(\{"name": "(\w+)")x")) {
    if (!theme_.look(name) || look(name).ink == Look{}.ink) continue;  // no look, or a plate that nothing is written in
    SCOPED_TRACE(name);
    const Look& own = look(name);
    // Bare letters stand on paper; light ones need an outline, since they stand on buttons and pictures too.
    const Look& plate = own.hasPlate() ? own : look("paper");
    EXPECT_GE(contrast(own, plate), enough);
    if (!onButtons.contains(name) && name != "button" && name != "tabOn") continue;
    EXPECT_GE(contrast(own, plate, look("pressed").top), enough) << "pressed";
    const Look& greyed = own.ink == look("disabled").ink ? look("disabled") : plate;
    EXPECT_GE(contrast(own, greyed, look("disabledHaze").top), enough) << "disabled";
  }
}

// A label keeps its own look when the button below it changes its plate.
TEST_F(ThemeTest, LabelsAndWarningsCanBeReadOnEveryButton) {
  Look warned;
  warned.ink = *theme_.colour("warning");
  warned.outline = white;
  warned.outlineWidth = 4;
  for (const Look& label : {look("button"), look("tab"), look("light"), look("smallLight"), warned}) {
    for (const char* plate : {"button", "quiet", "go", "fresh", "disabled"}) {
      EXPECT_GE(contrast(label, look(plate), look("disabledHaze").top), enough) << plate;
    }
  }
}

TEST_F(ThemeTest, ColouredInksCanBeReadOnEveryPaleGround) {
  for (const char* ink : {"ink", "softInk", "deepRose", "deepMint", "deepGold", "deepLilac", "warning"}) {
    Look letters;
    letters.ink = *theme_.colour(ink);
    for (const char* ground : {"white", "paper", "wheat", "dew", "mist", "blush"}) {
      EXPECT_GE(contrast(letters, *theme_.colour(ground)), enough) << ink << " on " << ground;
    }
  }
}

}  // namespace
}  // namespace mirewell
