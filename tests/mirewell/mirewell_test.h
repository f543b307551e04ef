// A player on the home screen, who is given whatever a test wants to spend.
#pragma once

#include "backend/backend_test.h"
#include "economy/purse.h"
#include "mirewell/well.h"
#include "records/character_data.h"

namespace mirewell {

class MirewellTest : public BackendTest {
 protected:
  void SetUp() override { startAndEnter(); }

  static void own(Currency currency, int64_t amount) {
    purse().earn(currency, amount - purse().balance(currency, Funds::Earned));
  }
  static int64_t stones() { return purse().balance(Currency::Stone); }
  static CharacterModel& character(size_t index) { return saved<CharacterData>().CharacterDatas[index]; }

  // Draws until the player has so many, with stones that appear for it.
  void drawUpTo(const Well& well, int count) {
    while (well.ownedCount() < count) {
      purse().earn(Currency::Stone, *well.drawPrice());
      finish(well.draw(world().random));
    }
  }
  int chance(size_t count) { return world().random.between(0, static_cast<int>(count) - 1); }
};

}  // namespace mirewell
