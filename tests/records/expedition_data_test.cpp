// The expedition record: twenty difficulties, whatever a save file of an older version calls them.
#include "records/expedition_data.h"

#include "game_test.h"
#include "record_test.h"

namespace mirewell {
namespace {

TEST(ExpeditionRecord, KeepsEveryField) { expectEveryFieldSurvives<ExpeditionModelData>(); }

struct OldRow {
  const char* name;
  int number;
  const char* nameNow;  // none: the difficulty is gone
};

class Difficulties : public GameTest {
 protected:
  // A row of an older version, told apart by what it carries over.
  static ExpeditionModel row(const char* name, int number) {
    ExpeditionModel model;
    model.diffName = name;
    model.difficultyNumber = number;
    model.carryoverSilverCoin = 77;
    return model;
  }
  static void expectComplete(const ExpeditionModelData& data) {
    ASSERT_EQ(data.expeditionModelDatas.size(), 20u);
    for (int i = 0; i < 20; ++i) EXPECT_EQ(data.expeditionModelDatas[static_cast<size_t>(i)].difficultyNumber, i);
    EXPECT_EQ(data.expeditionModelDatas[0].diffName, "Easy");
    EXPECT_EQ(data.expeditionModelDatas[19].diffName, "Ragnarok3");
  }
};

TEST_F(Difficulties, AreCompleteInANewGame) {
  start();
  expectComplete(saved<ExpeditionModelData>());
  EXPECT_EQ(logged("遠征データを最新版に修正しました。"), 0u);
}

TEST_F(Difficulties, AreKnownByTheirOldNames) {
  for (const OldRow& old :
       {OldRow{"VeryHard1", 5, "Trial1"}, OldRow{"Expert1", 8, "Hell1"}, OldRow{"Master3", 16, "MythoLogy3"},
        OldRow{"Hell1", 17, "Ragnarok1"}, OldRow{"Hell1", 8, "Hell1"}, OldRow{"Trial2", 21, nullptr}}) {
    SCOPED_TRACE(old.name + std::to_string(old.number));
    ExpeditionModelData data;
    data.expeditionModelDatas.push_back(row(old.name, old.number));
    afterLoad(data);
    expectComplete(data);
    const auto carries = [](const ExpeditionModel& model) { return model.carryoverSilverCoin == 77; };
    const auto found = std::ranges::find_if(data.expeditionModelDatas, carries);
    ASSERT_EQ(found != data.expeditionModelDatas.end(), old.nameNow != nullptr);
    if (old.nameNow) EXPECT_EQ(found->diffName, old.nameNow);
  }
  EXPECT_EQ(logged("遠征データを最新版に修正しました。"), 6u);
}

// An earlier version appended nine rows without a name or number.
TEST_F(Difficulties, LoseTheirNamelessCopies) {
  ExpeditionModelData data;
  newGame(data);
  data.expeditionModelDatas[0].carryoverSilverCoin = 5;
  data.expeditionModelDatas.resize(29);
  afterLoad(data);
  expectComplete(data);
  EXPECT_EQ(data.expeditionModelDatas[0].carryoverSilverCoin, 5);
}

}  // namespace
}  // namespace mirewell
