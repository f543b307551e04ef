// The base of a manager that the whole game reaches through its class: `PlayerDataManager::Instance()`. The first copy
// lives on from scene to scene; a copy that a later scene brings along removes itself.
#pragma once

#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {

template <class T>
class SceneSingleton : public Component {
 public:
  // The live copy, or none, which is logged.
  static T* Instance() {
    if (!instance) instance = World::current().findComponent<T>();
    if (!instance) logError(std::string(T::typeName) + "is Nothing.");
    return instance;
  }

  void awake() override {
    if (!instance) instance = world().template findComponent<T>();
    if (!instance) instance = static_cast<T*>(this);
    if (instance == this) {
      world().keep(object());
      firstAwake();
    } else {
      world().discard(*this);
    }
  }
  void onDestroy() override {
    if (instance == this) instance = nullptr;
  }

 protected:
  // The creation step of the copy that stays.
  virtual void firstAwake() {}

 private:
  static inline T* instance = nullptr;
};

}  // namespace mirewell
