// The sorting and the filters of a list of characters.
#include "characters/character_order.h"

#include "game_test.h"

namespace mirewell {
namespace {

using Sort = CharacterOrder::Sort;
using Filter = CharacterOrder::Filter;

// Checks the list through the names it gives out, in order. The four characters differ in rarity,
// level, attribute and place, so each button moves or hides somebody. The order works on the
// test's own CharacterData, which is filled first and then followed by a reset.
class CharacterOrderTest : public GameTest {
 protected:
  void SetUp() override {
    start();             // for the table of characters
    own("マシロ", 5);    // 497, heals from behind
    own("プラウ", 20);   // 494, strikes in front
    own("オリエル", 5);  // 599, magic, flies
    own("ヨーラ", 9);    // 593, shoots from behind
    order.reset();
  }
  void own(const std::string& name, int level) {
    data.CharacterDatas.push_back(newCharacter(*characterRow(name)));
    data.CharacterDatas.back().is_Character_Get = true;
    data.CharacterDatas.back().stats[1].level = level;
  }
  std::string names() const {
    std::string all;
    for (const CharacterModel* character : order.characters()) all += character->characterName + " ";
    return all;
  }

  // Has to stand before the order, which is bound to it when the members are built in this
  // sequence.
  CharacterData data;
  CharacterOrder order{data};
};

TEST_F(CharacterOrderTest, SortsBothWays) {
  EXPECT_EQ(names(), "オリエル ヨーラ マシロ プラウ ");
  EXPECT_FALSE(order.on(Sort::Rarity));

  order.press(Sort::TotalLevel);
  EXPECT_EQ(names(), "プラウ ヨーラ オリエル マシロ ") << "the rarer of two equal levels comes first";
  order.press(Sort::Rarity);
  EXPECT_EQ(names(), "オリエル ヨーラ マシロ プラウ ");
  order.press(Sort::TotalLevel);
  // The exact reverse of the first list by level, so the two characters of level 5 change places
  // as well.
  EXPECT_EQ(names(), "マシロ オリエル ヨーラ プラウ ") << "each button remembers its own next way";
  EXPECT_TRUE(order.on(Sort::TotalLevel) && order.ascending() && !order.on(Sort::Rarity));
}

TEST_F(CharacterOrderTest, WhoGrowsMovesWithTheNextPress) {
  order.press(Sort::TotalLevel);
  // Growth alone does not move anybody, and neither do filters. Only the next press of a sort
  // button compares the levels again.
  data.CharacterDatas[0].stats[0].level = 100;
  EXPECT_EQ(names(), "プラウ ヨーラ オリエル マシロ ");
  order.press(Filter::Heal);
  order.press(Filter::Heal);
  EXPECT_EQ(names(), "プラウ ヨーラ オリエル マシロ ");
  order.press(Sort::TotalLevel);
  EXPECT_EQ(names(), "オリエル ヨーラ プラウ マシロ ");
}

TEST_F(CharacterOrderTest, FiltersCombineAnAttributeWithAPlace) {
  struct Press {
    Filter filter;
    const char* left;
  };
  // The presses build on each other. A second attribute replaces the first, a second place does
  // likewise, and pressing a filter again takes it off. Who flies counts as rear, so magic in
  // front leaves nobody.
  const Press presses[] = {
      {Filter::Rearguard, "オリエル ヨーラ マシロ "},
      {Filter::Heal, "マシロ "},
      {Filter::Magic, "オリエル "},
      {Filter::AvantGarde, ""},
      {Filter::Magic, "プラウ "},
      {Filter::AvantGarde, "オリエル ヨーラ マシロ プラウ "},
  };
  for (const auto& [filter, left] : presses) {
    order.press(filter);
    EXPECT_EQ(names(), left) << static_cast<int>(filter);
  }
}

TEST_F(CharacterOrderTest, ShowsOnlyWhomThePlayerHas) {
  // Whether the player has a character is looked up each time the list is read. No press is
  // needed.
  data.CharacterDatas[2].is_Character_Get = false;
  EXPECT_EQ(names(), "ヨーラ マシロ プラウ ");
}

}  // namespace
}  // namespace mirewell
