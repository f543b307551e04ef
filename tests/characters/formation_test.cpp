// Forming a party: picking, placing, removing, and the three presets beside the rear party.
#include "characters/formation.h"

#include <functional>
#include <set>

#include "engine/random.h"
#include "game_test.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

using Side = Formation::Side;

// Plays the party screen on a party and a character table of its own. Each action goes through
// Formation, and the tests read back the frames, the focus and the position kept with each
// character. Frames count from 0, while the positions are named from 1st on. Tests start on the
// front side with the first preset.
class FormationTest : public GameTest {
 protected:
  void SetUp() override {
    start();  // for the table of characters
    newGame(characters);
    party.presets[0] = {"オリエル", std::nullopt, "ツバキ"};
    party.presets[1] = {"ツバキ"};
  }
  // An empty frame reads as a dash.
  std::string in(size_t frame) const { return formation.frames()[frame].value_or("-"); }
  std::string positionOf(const std::string& name) { return characters.GetCharacterDataWithName(name)->partyFramePos; }
  void putInto(size_t frame, const std::string& name) {
    formation.pick(name);
    formation.tap(frame);
  }

  PartyMember data;
  PartyMember& party = data;
  CharacterData characters;
  Formation formation{party, characters};
};

TEST_F(FormationTest, APickedCharacterGoesWhereThePlayerTaps) {
  formation.pick("フィー");
  EXPECT_TRUE(formation.picked("フィー"));
  // Picking alone puts the focus on no frame. It comes with the tap that places the character.
  EXPECT_EQ(formation.focus(), std::nullopt);
  EXPECT_TRUE(formation.tap(1));
  EXPECT_EQ(in(1), "フィー");
  EXPECT_EQ(formation.focus(), 1);
  EXPECT_EQ(positionOf("フィー"), "2nd");

  EXPECT_FALSE(formation.tap(4)) << "the pick was used up";
  EXPECT_EQ(in(4), "-");
}

TEST_F(FormationTest, WhoStandsInThePartyAlreadyChangesPlaces) {
  // She stood in frame 2 before, so whoever held frame 0 moves there. Both characters' stored
  // positions have to follow.
  putInto(0, "ツバキ");
  EXPECT_EQ(in(0), "ツバキ");
  EXPECT_EQ(in(2), "オリエル");
  EXPECT_EQ(positionOf("ツバキ"), "1st");
  EXPECT_EQ(positionOf("オリエル"), "3rd");

  putInto(5, "ツバキ");
  EXPECT_EQ(in(5), "ツバキ");
  EXPECT_EQ(in(0), "-") << "changed places with an empty frame";

  // Changing places with oneself is the edge case where a careless exchange would empty the frame.
  putInto(5, "ツバキ");
  EXPECT_EQ(in(5), "ツバキ") << "onto itself";
}

TEST_F(FormationTest, TheRemoveButtonTakesOutOneCharacter) {
  for (const Side side : {Side::Front, Side::Rear}) {
    formation.turnTo(side);
    // Places directly, without a pick, so that both sides start from the same two characters.
    formation.place(0, "オリエル");
    formation.place(2, "ツバキ");
    formation.pick("フィー");
    formation.toggleRemoving();
    EXPECT_FALSE(formation.picked("フィー")) << "the remove button lays the pick back";
    EXPECT_TRUE(formation.tap(0));
    EXPECT_EQ(in(0), "-");
    // Removing ends with the first character taken out. The second tap finds neither a pick nor
    // the remove mode, and changes nothing.
    EXPECT_FALSE(formation.tap(2));
    EXPECT_EQ(in(2), "ツバキ");
  }
}

TEST_F(FormationTest, ThePlayerCanThinkAgain) {
  // Each pair of actions starts something and takes it back, by repeating it or by turning to
  // another party. All run on one formation, so anything left over from one would also disturb the
  // next.
  const std::function<void()> changesOfMind[] = {
      [&] { formation.pick("フィー"), formation.pick("フィー"); },
      [&] { formation.toggleRemoving(), formation.toggleRemoving(); },
      [&] { formation.toggleRemoving(), formation.usePreset(0); },
      [&] { formation.pick("フィー"), formation.turnTo(Side::Front); },
  };
  for (const auto& change : changesOfMind) {
    change();
    EXPECT_FALSE(formation.tap(0));
    EXPECT_EQ(in(0), "オリエル");
  }
}

// Whatever the player does, nobody stands twice in a party, only the party on the screen changes, and the save file
// gives back what was there.
TEST_F(FormationTest, HoldsThroughAnySequenceOfTaps) {
  // The fixed seed makes a failing step number lead to the same step in the next run.
  Random random(11);
  // Both ends of between are included, hence the 1 less.
  const auto any = [&](size_t count) { return static_cast<size_t>(random.between(0, static_cast<int>(count) - 1)); };
  party.rearDungeonPartyFrameUnlockedCount = 6;
  for (int step = 0; step < 20'000; ++step) {
    // The state before the step. Only what the action may change is then copied over from the real
    // party, so the comparison finds any other change.
    PartyMember expected = data;
    PartyMember& before = expected;
    switch (any(8)) {
      case 0:
        formation.usePreset(any(3));
        // Has to be taken over, since frontParty goes by the active preset in later comparisons
        // too.
        before.activePreset = party.activePreset;
        break;
      case 1:
        formation.turnTo(any(2) ? Side::Rear : Side::Front);
        break;
      case 2:
        formation.toggleRemoving();
        break;
      case 3:
      case 4:
      case 5:
        formation.pick(characterTable()[any(14)].name);
        // A small circle of fourteen makes it frequent that somebody is picked who already stands
        // in the party.
        break;
      default:
        formation.tap(any(formation.openFrames()));
        if (formation.side() == Side::Rear) {
          before.rearParty = party.rearParty;
        } else {
          before.frontParty() = party.frontParty();
        }
    }
    ASSERT_EQ(toJson(data), toJson(expected)) << "another party changed in step " << step;

    // A multiset keeps a name that occurs twice, which a set would hide. Empty frames are left
    // out, as there may be several.
    std::multiset<std::string> members;
    for (const PartyFrame& frame : formation.frames()) {
      if (frame) members.insert(*frame);
    }
    for (const std::string& member : members) ASSERT_EQ(members.count(member), 1) << member << " in step " << step;
  }
  PartyMember read;
  fromJson(toJson(data), read);
  EXPECT_EQ(read.presets, party.presets);
  EXPECT_EQ(read.rearParty, party.rearParty);
  EXPECT_EQ(read.activePreset, party.activePreset);
}

}  // namespace
}  // namespace mirewell
