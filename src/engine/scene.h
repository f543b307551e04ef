// Scene files: XML that says what a screen looks like and names the components that make it work.
//
// Elements: canvas and panel (free places), row, column, grid, scroll, list, rows and tabs (arranged places), text,
// picture, button, slider, toggle, input, gauge, space; `include file="..."` puts another file's content in its place.
// Every element takes
//   id tag shown at weight size pad gap opacity blocks components
// and what its components read from it. data/ and scenes/ are found below the world's data folder.
//
// A file may be a block: <block title="" gap="26">, its parameters with their defaults, around one element. Inside it
// `$title` stands for the value, `if="$title"` drops an element when that is empty, and <content/> takes the children
// of whoever uses the block. Other attributes go to the block's element. Blocks in scenes/blocks are elements of their
// own (window, pager, chooser, price, offer, empty, ...); any other is used by <include file="..." title="...">.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace pugi {
class xml_node;
}

namespace mirewell {

class Object;
class World;

// The attributes of one element. Whatever nobody asked for by the end is a fault of the scene file.
class Attributes {
 public:
  Attributes(const pugi::xml_node& node, World& world, std::vector<std::string>& faults, std::string place);
  ~Attributes();

  bool has(const char* name) const;
  std::string text(const char* name, const std::string& otherwise = {});
  float number(const char* name, float otherwise);
  bool flag(const char* name, bool otherwise);
  Box box(const char* name, Box otherwise);
  // Colours and looks are names of the theme.
  Colour colour(const char* name, Colour otherwise);
  struct Look look(const char* name, const std::string& otherwise);
  // The text that stands inside the element.
  std::string content() const;

  void fault(const std::string& what);

 private:
  const char* take(const char* name);

  const pugi::xml_node& node_;
  World& world_;
  std::vector<std::string>& faults_;
  std::string place_;
  std::vector<std::string_view> taken_;
};

// A scene file with everything it includes.
struct SceneFile;
std::shared_ptr<SceneFile> readScene(const std::string& dataFolder, const std::string& name);

// Builds the file's objects below `parent`, connects their wires and wakes their components. What nothing answers to
// goes into `faults`.
void buildScene(const std::shared_ptr<SceneFile>& file, Object& parent, std::vector<std::string>& faults);

// An element kept to be built again and again, as a list's row.
class Template {
 public:
  Template();
  Template(std::shared_ptr<SceneFile> file, const pugi::xml_node& node);
  Template(Template&&) noexcept;
  Template& operator=(Template&&) noexcept;
  ~Template();
  explicit operator bool() const { return node_ != nullptr; }
  Object& build(Object& parent) const;

 private:
  std::shared_ptr<SceneFile> file_;
  std::unique_ptr<pugi::xml_node> node_;
};

}  // namespace mirewell
