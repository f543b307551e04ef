/*
 * Loads the theme from its main file and from files of the same name in the folders beside it,
 * then works the rows out into finished looks. Colours are taken in before the looks, so a look
 * may use one from whichever file. Looks are worked out in the order read and copy their base, so
 * the base has to come earlier. Later lookups hand out pointers into the theme's own maps.
 */
#include "engine/theme.h"

#include <filesystem>
#include <stdexcept>
#include <vector>

#include "engine/files.h"
#include "engine/json.h"

namespace mirewell {
namespace {

struct ColourRow {
  std::string name, colour;
};
void fields(Fields& f, ColourRow& row) {
  f("name", row.name);
  f("colour", row.colour);
}

// A look as it stands in the file: colours by name, and a look it starts from. Of each hue, "fullRose" is for plates
// and "deepRose" for letters on paper. White letters get the outline "rim", which is translucent and so suits any
// plate.
struct LookRow {
  std::string name, like, top, bottom, border, shadow, ink, outline;
  // Below zero means not given. Zero is a real value, so a look can take away the border of the
  // one it is like.
  float radius = -1, borderWidth = -1, size = -1, outlineWidth = -1;
  int32_t bold = -1;
};
void fields(Fields& f, LookRow& row) {
  f("name", row.name);
  f("like", row.like);
  f("top", row.top);
  f("bottom", row.bottom);
  f("border", row.border);
  f("shadow", row.shadow);
  f("ink", row.ink);
  f("outline", row.outline);
  f("radius", row.radius);
  f("borderWidth", row.borderWidth);
  f("size", row.size);
  f("outlineWidth", row.outlineWidth);
  f("bold", row.bold);
}

struct ThemeFile {
  std::vector<ColourRow> colours;
  std::vector<LookRow> looks;
};
void fields(Fields& f, ThemeFile& file) {
  f("colours", file.colours);
  f("looks", file.looks);
}

// What only one place needs stands in the theme.json of its folder.
ThemeFile withOwnLooks(const std::filesystem::path& file) {
  ThemeFile all;
  const auto add = [&](const std::string& path) {
    ThemeFile more;
    readStrictly(path, readFile(path), [&](Fields& f) { f.visit(more); });
    all.colours.insert(all.colours.end(), more.colours.begin(), more.colours.end());
    all.looks.insert(all.looks.end(), more.looks.begin(), more.looks.end());
  };
  // Goes first, so looks in the folders can build on its looks. The folders themselves follow in
  // no fixed order, so a look cannot count on one from another folder.
  add(file);
  for (const auto& folder : std::filesystem::directory_iterator(file.parent_path())) {
    if (folder.is_directory() && exists(folder.path() / file.filename())) add(folder.path() / file.filename());
  }
  return all;
}

}  // namespace

Theme Theme::load(const std::string& file) {
  const ThemeFile read = withOwnLooks(file);
  Theme theme;
  for (const auto& row : read.colours) {
    if (!parseColour(row.colour, theme.colours_[row.name])) {
      throw std::runtime_error(file + ": \"" + row.colour + "\" is no colour");
    }
  }
  const auto colour = [&](const std::string& name, Colour& target) {
    // An empty name leaves the target as inherited.
    if (name.empty()) return;
    const Colour* found = theme.colour(name);
    if (!found) throw std::runtime_error(file + ": no colour is called \"" + name + "\"");
    target = *found;
  };
  const auto number = [](float value, float& target) {
    if (value >= 0) target = value;
  };
  for (const auto& row : read.looks) {
    Look look;
    if (!row.like.empty()) {
      const Look* base = theme.look(row.like);
      if (!base) throw std::runtime_error(file + ": \"" + row.name + "\" is like an unknown look");
      look = *base;
    }
    colour(row.top, look.top);
    // The top colour fills the bottom too, unless the next line replaces it. So a look with a top
    // alone is plain, even when the one it is like has two colours.
    colour(row.top, look.bottom);
    colour(row.bottom, look.bottom);
    colour(row.border, look.border);
    colour(row.shadow, look.shadow);
    colour(row.ink, look.ink);
    colour(row.outline, look.outline);
    number(row.radius, look.radius);
    number(row.borderWidth, look.borderWidth);
    number(row.size, look.size);
    number(row.outlineWidth, look.outlineWidth);
    if (row.bold >= 0) look.bold = row.bold > 0;
    theme.looks_[row.name] = look;
  }
  return theme;
}

const Look* Theme::look(const std::string& name) const {
  const auto found = looks_.find(name);
  return found == looks_.end() ? nullptr : &found->second;
}

const Colour* Theme::colour(const std::string& name) const {
  const auto found = colours_.find(name);
  if (found != colours_.end()) return &found->second;
  Colour written;
  if (!parseColour(name, written)) return nullptr;
  // Keeps the parsed colour under its spelling, although the method is const. Entries of an
  // unordered_map stay where they are as it grows, so pointers handed out before remain good.
  return &(colours_[name] = written);
}

}  // namespace mirewell
