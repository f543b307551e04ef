/*
 * Maps the party record to and from its stored fields; the same walk serves reading and writing,
 * and f.reading() marks the steps that only a read needs. Each preset is stored as a flag and six
 * named frames, and the rear party as twelve frames. An empty frame is nullopt in memory but a
 * fixed text in the save, and frameField translates between the two.
 */
#include "records/party_member.h"

#include <algorithm>

#include "records/character_data.h"

namespace mirewell {
namespace {

constexpr const char* nobody = "編成キャラなし";
constexpr const char* nobodyInOldSaves = "編成から一旦外れたため、キャラ名を削除";

// Three texts count as empty when read: no text at all, the current placeholder and the sentence
// of old saves. Writing uses the current placeholder.
void frameField(Fields& f, const std::string& name, PartyFrame& frame, const std::string& cloudName) {
  std::string text = frame.value_or(nobody);
  f(name.c_str(), text, cloudName.c_str());
  if (!f.reading()) return;
  const bool empty = text.empty() || text == nobody || text == nobodyInOldSaves;
  frame = empty ? std::nullopt : std::optional(text);
}

}  // namespace

void fields(Fields& f, PartyMember& party) {
  std::optional<int> active;
  for (int i = 0; i < static_cast<int>(party.presets.size()); ++i) {
    const std::string number = std::to_string(i + 1);
    bool isActive = party.activePreset == i;
    f(("is_No" + number + "_Party_Formation").c_str(), isActive, ("is_N" + number + "F").c_str());
    // The lowest flagged preset wins: flags 0, 1, 1 give activePreset 1. With no flag set,
    // value_or(0) below picks the first.
    if (isActive && !active) active = i;
    FrontParty& preset = party.presets[static_cast<size_t>(i)];
    for (size_t frame = 0; frame < frontFrames; ++frame) {
      const std::string position = framePositions[frame];
      frameField(f, "charaName_" + position + "Frame_No" + number + "_Formation", preset[frame],
                 "n" + number + "_" + position);
    }
  }
  if (f.reading()) party.activePreset = active.value_or(0);
  f("is_RearPartyOpened", party.is_RearPartyOpened, "isRPO");
  for (size_t frame = 0; frame < rearFrames; ++frame) {
    const std::string position = framePositions[frame];
    frameField(f, "rearCharaName_" + position + "Frame", party.rearParty[frame], "rCN" + position);
  }
  // The upper bound is 12 - 6 = 6, so that openRearFrames() gives at most 12, the size of
  // rearParty.
  f("rearDungeonPartyFrameUnlockedCount",
    within(party.rearDungeonPartyFrameUnlockedCount, 0, static_cast<int>(rearFrames) - freeRearFrames), "rDPFUC");
}

bool anyoneIn(std::span<const PartyFrame> party) {
  return std::ranges::any_of(party, [](const PartyFrame& frame) { return frame && characterRow(*frame); });
}

// Fills the active preset from its first frame on. firstCompanions() must hold at most six
// entries, because copy does not check the room left.
void newGame(PartyMember& data) { std::ranges::copy(firstCompanions(), data.frontParty().begin()); }

}  // namespace mirewell
