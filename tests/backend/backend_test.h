// Plays the game while the test plays the people behind its back end.
#pragma once

#include "backend/backend_store.h"
#include "backend/settings.h"
#include "backend/sign_in.h"
#include "game_test.h"
#include "records/shop_data.h"

namespace mirewell {

class BackendTest : public GameTest {
 protected:
  BackendStore store() { return BackendStore(backendFolder(saveFolder())); }
  const ShopData& shop() { return saved<ShopData>(); }

  // Lets the game run until the work is done.
  template <class T>
  T finish(Task<T> work) {
    while (!work.done()) advance(1.0 / stepsPerSecond);
    return work.take();
  }
};

}  // namespace mirewell
