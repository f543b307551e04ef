/*
 * Decides who trains at which scarecrow. Empty places are filled from the front party, at the
 * start and when a scarecrow is bought, while pickTrainee puts in the player's own choice.
 */
#include "home/trainees.h"

#include <algorithm>

#include "records/others_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

// Nobody can stand twice, so the turn passes to the party's next one.
std::string nextIdle(const Trainees& trainees, size_t place, const FrontParty& party) {
  for (size_t i = 0; i < party.size(); ++i) {
    // Begins with the frame of the same number and wraps round: place 1 of four tries 1, 2, 3, 0.
    const PartyFrame& frame = party[(place + i) % party.size()];
    if (frame && std::ranges::find(trainees, *frame) == trainees.end()) return *frame;
  }
  // The place then stays empty until a later fill finds somebody.
  return "";
}

const bool fillsAtStart =
    repairAtStart([] { fillTrainees(saved<OthersData>().trainingCharaNames, saved<PartyMember>().frontParty()); });

}  // namespace

void fillTrainees(Trainees& trainees, const FrontParty& party) {
  for (size_t place = 0; place < trainees.size(); ++place) {
    if (trainees[place].empty()) trainees[place] = nextIdle(trainees, place, party);
  }
}

void pickTrainee(Trainees& trainees, size_t place, const std::string& name) {
  // Whoever trains elsewhere swaps places: with A, B, C, picking C for place 0 gives C, B, A. A
  // newcomer simply takes over the place.
  std::ranges::replace(trainees, name, std::string(trainees[place]));
  trainees[place] = name;
}

void replaceTrainee(Trainees& trainees, size_t place, const FrontParty& party) {
  // Cleared first, so the one who stood here counts as idle and may be chosen again. The fill then
  // covers any other empty place too.
  trainees[place].clear();
  fillTrainees(trainees, party);
}

}  // namespace mirewell
