// The base of a manager that the whole game reaches through its class: `InboxDirector::Instance()`. It is made when it
// is first asked for, stands beside the scenes, and outlives them all; there is never a second one.
#pragma once

#include "engine/world.h"

namespace mirewell {

template <class T>
class SceneSingleton : public Component {
 public:
  static T& Instance() {
    Object& root = World::current().root();
    T* made = root.get<T>();
    return made ? *made : root.add<T>();
  }
};

}  // namespace mirewell
