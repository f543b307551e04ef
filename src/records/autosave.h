// Saves the records that change by themselves about every two minutes, as long as the game runs in front.
#pragma once

#include "engine/object.h"

namespace mirewell {

class ForegroundAutoSaveManager : public Component {
 public:
  void start() override { counting_ = SessionTimeCounter(); }

 private:
  Task<> SessionTimeCounter();

  int timeCounter = 0;
  Task<> counting_;  // goes on while the component is hidden
};
COMPONENT(ForegroundAutoSaveManager);

}  // namespace mirewell
