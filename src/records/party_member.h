// The party record: three front parties to choose from, and the rear party.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>

#include "records/save_record.h"

namespace mirewell {

constexpr size_t frontFrames = 6, rearFrames = 12;
constexpr int freeRearFrames = 6;  // the others are bought open
// What the character record calls the frames.
constexpr std::array<const char*, rearFrames> framePositions{"1st", "2nd", "3rd", "4th",  "5th",  "6th",
                                                             "7th", "8th", "9th", "10th", "11th", "12th"};

// The name of the character who stands there, or nobody.
using PartyFrame = std::optional<std::string>;
// False for a party in which nobody stands, or only names that no character has.
bool anyoneIn(std::span<const PartyFrame> party);
using FrontParty = std::array<PartyFrame, frontFrames>;

struct PartyMember {
  std::array<FrontParty, 3> presets;
  int activePreset = 0;
  bool is_RearPartyOpened = false;  // the party screen and the dungeon button are about the rear party
  std::array<PartyFrame, rearFrames> rearParty;
  int rearDungeonPartyFrameUnlockedCount = 0;

  FrontParty& frontParty() { return presets[static_cast<size_t>(activePreset)]; }
  const FrontParty& frontParty() const { return presets[static_cast<size_t>(activePreset)]; }
  int openRearFrames() const { return freeRearFrames + rearDungeonPartyFrameUnlockedCount; }
};
void fields(Fields& f, PartyMember& data);
void newGame(PartyMember& data);
SAVE_RECORD(PartyMember, 4, "PartyMemberKey", "PartyMemberSavePath", "partyMember", "partyMemberData");

}  // namespace mirewell
