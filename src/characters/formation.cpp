/*
 * Puts characters into the frames of the front or rear party and turns the player's taps into such
 * changes. A pick or the remove mode fills next_, and the following tap() uses it up. Placing
 * someone or turning to a side also writes the frame positions into the character records. At
 * start, a repair clears invalid frames and fills an empty rear party.
 */
#include "characters/formation.h"

#include <algorithm>
#include <utility>

#include "core/catalogue.h"
#include "records/character_data.h"
#include "records/player_data.h"

namespace mirewell {

std::span<PartyFrame> Formation::slots() const {
  if (side_ == Side::Rear) return party_.rearParty;
  return party_.frontParty();
}

size_t Formation::openFrames() const {
  return side_ == Side::Rear ? static_cast<size_t>(party_.openRearFrames()) : frontFrames;
}

void Formation::place(size_t frame, const std::string& character) {
  const auto all = slots();
  const auto before = std::ranges::find(all, PartyFrame(character));
  // Whoever is in the target frame moves to the character's old one. If the target is empty, the
  // old frame becomes empty, so nobody stands twice.
  if (before != all.end()) std::swap(*before, all[frame]);
  all[frame] = character;
  notePositions();
}

void Formation::clear(size_t frame) { slots()[frame] = std::nullopt; }

// Fights ask the character for its frame. One who leaves the party keeps the last.
void Formation::notePositions() {
  const auto position = side_ == Side::Rear ? &CharacterModel::rearPartyFramePos : &CharacterModel::partyFramePos;
  const auto all = slots();
  for (size_t i = 0; i < all.size(); ++i) {
    if (!all[i]) continue;
    CharacterModel* character = lookUp(characters_.CharacterDatas, &CharacterModel::characterName, *all[i]);
    if (character) character->*position = framePositions[i];
  }
}

void Formation::pick(const std::string& character) {
  if (picked(character)) {
    next_.reset();
    return;
  }
  next_ = character;
  focus_.reset();
}

void Formation::toggleRemoving() {
  if (removing()) {
    next_.reset();
  } else {
    next_ = PartyFrame();
  }
}

bool Formation::tap(size_t frame) {
  focus_ = frame;
  if (picking()) place(frame, **next_);
  if (removing()) clear(frame);
  // Emptied only now, since place() and clear() above depend on it. The result is true for a
  // placement or a removal and false for a mere look.
  return std::exchange(next_, std::nullopt).has_value();
}

void Formation::usePreset(size_t preset) {
  party_.activePreset = static_cast<int>(preset);
  // Going through turnTo() also notes the positions anew, even if the front side was already
  // shown.
  turnTo(Side::Front);
}

void Formation::turnTo(Side side) {
  side_ = side;
  next_.reset();
  focus_ = 0;
  notePositions();
}

namespace {

// Everyone stands once, and only those who exist.
void clearStrangers(std::span<PartyFrame> party) {
  for (auto frame = party.begin(); frame != party.end(); ++frame) {
    // The search covers the frames before this one and ends at `frame` when none matches. A, B, A
    // thus becomes A, B and an empty frame.
    if (*frame && (!characterRow(**frame) || std::find(party.begin(), frame, *frame) != frame)) frame->reset();
  }
}

// A player without a rear party starts it with the front one.
void RearDungeonInitialValue() {
  PartyMember& party = saved<PartyMember>();
  for (FrontParty& preset : party.presets) clearStrangers(preset);
  clearStrangers(party.rearParty);
  // Tested after the clearing, so that a rear party made up of unknown names counts as empty too.
  if (!anyoneIn(party.rearParty)) {
    std::ranges::copy(party.frontParty(), party.rearParty.begin());
  }
  // The object is temporary; what remains of it are the rear positions written to the characters.
  Formation(party, saved<CharacterData>()).turnTo(Formation::Side::Rear);
}
const bool repairsRearParty = repairAtStart(RearDungeonInitialValue);

}  // namespace
}  // namespace mirewell
