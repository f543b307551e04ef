// What the choices of a tale do to a journey, and the words for it.
#pragma once

#include "expedition/run/traveller.h"

namespace mirewell {

// `side` is the choice's place among the three. Its cost is not taken here, and an ambush is only announced.
Happening bringAbout(const TaleChoice& choice, size_t side, ExpeditionRun& run);

Happening joining(std::string story, const CharacterRow& recruit);
// `kept` is said of a treasure that has neither called somebody nor lifted a curse.
Happening gaining(std::string story, const TreasureRow& treasure, const TreasureGain& gain,
                  const char* kept = "を獲得した");

// Where there is no time to read one, no scroll is found.
Treasures withoutScrolls(Treasures treasures);

}  // namespace mirewell
