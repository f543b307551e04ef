// Artifacts, equipment and gems: complete in a new game, and mended when a save file is damaged.
#include "game_test.h"
#include "record_test.h"
#include "records/artifact_data.h"
#include "records/equipment_data.h"

namespace mirewell {
namespace {

TEST(ArtifactRecord, KeepsEveryField) { expectEveryFieldSurvives<ArtifactData>(); }
TEST(EquipmentRecord, KeepsEveryField) { expectEveryFieldSurvives<EquipmentData>(); }

// The member pointer picks the field to collect, so the order of a list can be compared as plain
// numbers.
template <class Entry>
std::vector<int> numbers(const std::vector<Entry>& entries, int Entry::*number) {
  std::vector<int> all;
  for (const Entry& entry : entries) all.push_back(entry.*number);
  return all;
}

class Artifacts : public GameTest {
 protected:
  void SetUp() override { start(); }
  ArtifactData& artifacts() { return saved<ArtifactData>(); }
  // Adds up every list, won or not, so an artifact that stands in two of them is counted twice and
  // shows up as a wrong total.
  size_t count() {
    size_t all = 0;
    for (const auto* list : artifacts().lists()) all += list->size();
    return all;
  }
};

// The four ranks make 7 + 7 + 10 + 10 = 34 artifacts, the total that repairs must return to. Their
// numbers have gaps, so 2 finds nothing.
TEST_F(Artifacts, AreAllStillToBeDrawnInANewGame) {
  EXPECT_TRUE(artifacts().ArtifactDatas_Acquired.empty());
  EXPECT_EQ(artifacts().ArtifactDatas_S.size(), 7u);
  EXPECT_EQ(artifacts().ArtifactDatas_A.size(), 7u);
  EXPECT_EQ(artifacts().ArtifactDatas_B.size(), 10u);
  EXPECT_EQ(artifacts().ArtifactDatas_C.size(), 10u);
  EXPECT_EQ(artifacts().GetArtifactData(19)->artifact_Name, "トールハンマー");
  EXPECT_EQ(artifacts().GetArtifactData(2), nullptr);
}

TEST_F(Artifacts, StandOnceInTheListWhereTheyBelong) {
  ArtifactData& data = artifacts();
  ArtifactModel won = *data.GetArtifactData(19);
  won.is_artifact_Get = true;
  won.artifact_Level = 7;
  won.current_Buff_Float = 0.14f;
  data.ArtifactDatas_B.push_back(won);  // won, but among those to be drawn, where it stands twice now

  ArtifactModel notWon = *data.GetArtifactData(1);
  notWon.current_Buff_Float = 0.4f;
  data.ArtifactDatas_Acquired.push_back(notWon);  // among those won, but it is not
  data.ArtifactDatas_S.clear();                   // and seven are lost
  afterLoad(data);

  // One won and 33 still to be drawn: the second copy of 19 is gone, the seven lost ones are back,
  // and number 1 has left the won list without its stray 0.4.
  EXPECT_EQ(count(), 34u);
  EXPECT_EQ(data.ArtifactDatas_S.size(), 7u);
  EXPECT_EQ(data.GetArtifactData(1)->current_Buff_Float, 0);
  ASSERT_EQ(data.ArtifactDatas_Acquired.size(), 1u);
  EXPECT_EQ(data.ArtifactDatas_Acquired[0].serial_Number, 19);
  EXPECT_EQ(data.ArtifactDatas_Acquired[0].current_Buff_Float, 0.14f);
}

// The cloud text is read over a complete new game. Loading then has to take number 40 out of the
// ten C artifacts, which leaves nine, and keep its level 3 in the won list.
TEST_F(Artifacts, ComeBackFromTheCloudCopyThatHoldsOnlyThoseWon) {
  ArtifactData data = artifacts();
  fromJson(R"({"artifactSerialData_List":[{"name":"ドラウプニル","rank":"C","level":3,"is_Get":true,"num":40}]})", data,
           Names::Cloud);
  afterLoad(data);
  EXPECT_EQ(data.ArtifactDatas_Acquired.size(), 1u);
  EXPECT_EQ(data.ArtifactDatas_C.size(), 9u);
  EXPECT_EQ(data.GetArtifactData(40)->artifact_Level, 3);
}

class Equipment : public GameTest {
 protected:
  void SetUp() override { start(); }
  EquipmentData& equipment() { return saved<EquipmentData>(); }
};

TEST_F(Equipment, IsCompleteAndNotOwnedInANewGame) {
  EXPECT_EQ(equipment().equipmentDatas.size(), 60u);
  EXPECT_EQ(equipment().gemDatas.size(), 25u);
  const EquipmentDataModel& piece = *equipment().GetEquipmentData(209);
  EXPECT_FALSE(piece.is_Get);
  EXPECT_EQ(piece.equipmentLevel, 1);
  EXPECT_EQ(piece.currentEffectValue, 1.4f);
  EXPECT_EQ(equipment().GetEquipmentData(110), nullptr);
  EXPECT_EQ(equipment().GetGemData(105), nullptr);
}

// Cutting the list to 54 removes the last six pieces. They must come back behind the existing
// ones, not sorted in among their hundreds, so the numbers from index 54 on are compared.
TEST_F(Equipment, OfAnOlderSaveGainsTheLaterPieces) {
  EquipmentData data = equipment();
  data.equipmentDatas.resize(54);
  data.gemDatas.clear();
  afterLoad(data);
  const auto all = numbers(data.equipmentDatas, &EquipmentDataModel::serialNumber);
  EXPECT_EQ(std::vector(all.begin() + 54, all.end()), (std::vector{109, 209, 318, 319, 418, 419}));
  EXPECT_EQ(data.gemDatas.size(), 25u);
}

// The better copy of the equipment stands last and that of the gem first, so position cannot
// decide which one survives. The owned piece at level 5 must also take the earlier place of its
// twin, index 1.
TEST_F(Equipment, ThatStandsTwiceLosesTheLesserCopy) {
  EquipmentData data = equipment();
  EquipmentDataModel owned = *data.GetEquipmentData(101);
  owned.is_Get = true;
  owned.equipmentLevel = 5;
  data.equipmentDatas.push_back(owned);
  GemDataModel gem = *data.GetGemData(100);
  gem.totalPossessionCount = 3;
  data.gemDatas.insert(data.gemDatas.begin(), gem);
  afterLoad(data);

  EXPECT_EQ(data.equipmentDatas.size(), 60u);
  EXPECT_EQ(data.equipmentDatas[1].serialNumber, 101) << "the order stays";
  EXPECT_EQ(data.equipmentDatas[1].equipmentLevel, 5);
  EXPECT_EQ(data.gemDatas.size(), 25u);
  EXPECT_EQ(data.GetGemData(100)->totalPossessionCount, 3);
}

}  // namespace
}  // namespace mirewell
