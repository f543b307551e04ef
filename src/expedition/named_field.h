// For the expedition's tables, which write an enum by its name.
#pragma once

#include <algorithm>
#include <string_view>

#include "core/master_data.h"

namespace mirewell {

// `names` stand in the order of the enum. An unknown one stops the game with the file, the row and the field.
template <class Enum, size_t count>
void namedField(Fields& f, const char* field, Enum& value, const std::string_view (&names)[count], const char* file,
                const std::string& row) {
  std::string name(names[static_cast<size_t>(value)]);
  f(field, name);
  const auto* found = std::ranges::find(names, name);
  needKnown(found != std::end(names), file, row, field);
  value = static_cast<Enum>(found - names);
}

}  // namespace mirewell
