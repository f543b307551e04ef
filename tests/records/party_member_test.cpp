// The party record: empty frames, the active preset, and the first rear party.
#include "records/party_member.h"

#include "game_test.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

// Reads a record from bare members, without the outer braces. Members that are not given keep the
// values of a new record.
PartyMember read(const std::string& fields) {
  PartyMember data;
  fromJson("{" + fields + "}", data);
  return data;
}

TEST(PartyRecord, KnowsEveryTextOfAnEmptyFrame) {
  // Four stored forms mean the same empty frame. The second frame of the first formation is
  // presets[0][1], as both count from zero.
  for (const char* text : {R"("")", "null", R"("編成キャラなし")", R"("編成から一旦外れたため、キャラ名を削除")"}) {
    const PartyMember party = read(R"("charaName_2ndFrame_No1_Formation":)" + std::string(text));
    EXPECT_EQ(party.presets[0][1], std::nullopt) << text;
  }
  // Of the four forms, this is the one that is written.
  EXPECT_NE(toJson(PartyMember{}).find(R"("rearCharaName_12thFrame":"編成キャラなし")"), std::string::npos);
}

TEST(PartyRecord, HasOneActivePreset) {
  struct Case {
    const char* flags;
    int active;
  };
  // With the second and third flags both set, the lower one wins and gives index 1. With none set,
  // the first preset is active, index 0.
  constexpr Case cases[] = {{R"("is_No1_Party_Formation":false,"is_No2_Party_Formation":true)", 1},
                            {R"("is_No1_Party_Formation":false,"is_No2_Party_Formation":true,)"
                             R"("is_No3_Party_Formation":true)",
                             1},
                            {R"("is_No1_Party_Formation":false)", 0}};
  for (const auto& [flags, active] : cases) EXPECT_EQ(read(flags).activePreset, active) << flags;
}

struct RearParty : GameTest {
  PartyMember& party() { return saved<PartyMember>(); }
  void restart() {
    saveSoon();
    advance(0.1);
    close();
    start();
  }
};

TEST_F(RearParty, StartsAsTheFrontParty) {
  start();
  ASSERT_EQ(party().rearParty[0], firstCompanions()[0]);

  // The second preset is active and has a gap, so the copy shows which preset it came from and
  // that the gap is kept instead of closed up.
  party().activePreset = 1;
  party().presets[1] = {"オリエル", std::nullopt, "ツバキ"};
  party().rearParty = {};
  restart();
  EXPECT_EQ(party().rearParty[0], "オリエル");
  EXPECT_EQ(party().rearParty[1], std::nullopt);
  EXPECT_EQ(party().rearParty[2], "ツバキ");
  // The position kept with the character follows from the copied party: index 2 is "3rd".
  EXPECT_EQ(saved<CharacterData>().GetCharacterDataWithName("ツバキ")->rearPartyFramePos, "3rd");
}

TEST_F(RearParty, StaysAsThePlayerFormedIt) {
  start();
  party().rearParty = {};
  // One filled frame is enough to make the party the player's own. The empty ones before it must
  // not be filled from the front party.
  party().rearParty[7] = "ツバキ";
  restart();
  EXPECT_EQ(party().rearParty[0], std::nullopt);
  EXPECT_EQ(party().rearParty[7], "ツバキ");
}

}  // namespace
}  // namespace mirewell
