// What several of the expedition's screens show alike.
#pragma once

#include "engine/widgets.h"
#include "expedition/run/journey.h"

namespace mirewell {

// scenes/expedition/treasure_card.xml
void showTreasure(Object& card, const TreasureRow& treasure);

// scenes/expedition/details.xml. With a run, the missions tell how far it has come.
void showModeDetails(Object& window, const Difficulty& difficulty, const ExpeditionRun* run = nullptr);

// scenes/expedition/result.xml
void showJourneyResult(Object& page, const ExpeditionRun& run, const JourneyReport& report);

}  // namespace mirewell
