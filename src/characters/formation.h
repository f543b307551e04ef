// Forming a party. The front party's presets and the rear party follow the same rules; they differ in their frames
// only.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "records/party_member.h"

namespace mirewell {

struct CharacterData;

class Formation {
 public:
  Formation(PartyMember& party, CharacterData& characters) : party_(party), characters_(characters) {}

  enum class Side { Front, Rear };
  Side side() const { return side_; }
  std::span<const PartyFrame> frames() const { return slots(); }
  size_t openFrames() const;  // the rear party's last ones have to be bought

  // A character who already stands in the party changes places with whoever is in the frame.
  void place(size_t frame, const std::string& character);
  void clear(size_t frame);

  // --- the player's taps ---
  // What a tap on a frame does depends on what the player did before: a picked character goes in, the remove mode takes
  // out, and otherwise the frame is only looked at.
  void pick(const std::string& character);  // the same one again lays it back
  void toggleRemoving();
  void emptyHand() { next_.reset(); }
  bool tap(size_t frame);  // true when the party has changed
  // These begin anew with an empty hand and the first frame.
  void usePreset(size_t preset);
  void turnTo(Side side);

  bool picking() const { return next_ && *next_; }
  bool picked(const std::string& character) const { return picking() && **next_ == character; }
  bool removing() const { return next_ && !*next_; }
  // The frame that the player looks at; none after a pick.
  std::optional<size_t> focus() const { return focus_; }

 private:
  std::span<PartyFrame> slots() const;
  void notePositions();

  PartyMember& party_;
  CharacterData& characters_;
  Side side_ = Side::Front;
  std::optional<PartyFrame> next_;  // what the next tapped frame will hold: somebody, or nobody in the remove mode
  std::optional<size_t> focus_ = 0;
};

}  // namespace mirewell
