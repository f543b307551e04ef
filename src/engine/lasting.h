// A component that every scene shares and that lives as long as the game: made when it is first asked for.
#pragma once

#include "engine/world.h"

namespace mirewell {

template <class T>
T& lasting() {
  Object& root = World::current().root();
  T* made = root.get<T>();
  return made ? *made : root.add<T>();
}

}  // namespace mirewell
