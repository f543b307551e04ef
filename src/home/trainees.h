// Who trains at the three scarecrows. It is only a look: the experience does not depend on it.
#pragma once

#include <array>
#include <string>

#include "records/party_member.h"

namespace mirewell {

using Trainees = std::array<std::string, 3>;  // names, from left to right

// An empty place goes to the character in the same frame of the party.
void fillTrainees(Trainees& trainees, const FrontParty& party);
// One who trains at another place already changes places with whoever is here.
void pickTrainee(Trainees& trainees, size_t place, const std::string& name);
// A scarecrow that was just bought gets its figure anew.
void replaceTrainee(Trainees& trainees, size_t place, const FrontParty& party);

}  // namespace mirewell
