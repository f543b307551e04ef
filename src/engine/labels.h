// Fills a screen or a list's row by the ids of its scene file, in one call:
//
//   present(object(), {{"name", character.name}, {"face", picture("face", character)}, {"level", 12}, {"new", isNew}});
//
// A text goes to the object's words, its picture or its button's label; a number is written out; true and false show
// and hide. An id that the scene does not have is reported as a fault of the scene.
#pragma once

#include <concepts>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <variant>

#include "engine/object.h"

namespace mirewell {

struct Label {
  Label(std::string name, std::string text) : id(std::move(name)), value(std::move(text)) {}
  Label(std::string name, const char* text) : id(std::move(name)), value(std::string(text)) {}
  Label(std::string name, bool shown) : id(std::move(name)), value(shown) {}
  Label(std::string name, std::integral auto number) : id(std::move(name)), value(std::to_string(number)) {}

  std::string id;
  std::variant<std::string, bool> value;
};
void present(Object& within, std::initializer_list<Label> labels);

// The object with this id nearest to `within`, or its component: part<Button>(row, "buy").setPressable(affordable).
// Reports and throws when there is none.
Object& part(Object& within, const std::string& id);
[[noreturn]] void missingPart(Object& within, const std::string& id);
template <class T>
T& part(Object& within, const std::string& id) {
  T* found = part(within, id).template get<T>();
  if (!found) missingPart(within, id);
  return *found;
}

}  // namespace mirewell
