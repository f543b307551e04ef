// What levels give and cost, and the repairs that compute them anew.
#include "characters/growth.h"

#include "characters/repairs.h"
#include "game_test.h"

namespace mirewell {
namespace {

// Each case works on CharacterModel values built from the master tables and follows one round:
// price a press, preview its value, buy it, then read the model. StatKind gets short names here,
// since nearly all calls take one.
class Growth : public GameTest {
 protected:
  // The master tables belong to a running game.
  void SetUp() override { start(); }
  static CharacterModel fresh(const char* name) { return newCharacter(*characterRow(std::string(name))); }
  static constexpr StatKind hp = StatKind::MaxHp, attack = StatKind::Attack, critical = StatKind::CriticalRatio;
};

TEST_F(Growth, OfOneLevel) {
  CharacterModel roro = fresh("ロロ");
  // 86.8 x 0.975 is 84.63, so the 84 shows that the fraction is dropped. The preview leaves the
  // model as it was, and the calls below rely on that.
  EXPECT_EQ(valueAfterPress(roro, hp, 1), 84);  // (21.8 + 65) x 0.975
  EXPECT_FLOAT_EQ(valueAfterPress(roro, critical, 1), 2.5146f);
  roro.reincarnationCount = 2;
  EXPECT_EQ(valueAfterPress(roro, hp, 1), 87);  // (21.8 x 1.15 + 65) x 0.975
  int64_t exp = 50;
  EXPECT_TRUE(pressLevelUp(roro, hp, 1, exp));
  EXPECT_EQ(exp, 0);
  // 1.0219 x 50 + 50 is 101.095, again cut to a whole number. The 50 is the price just paid, so
  // each price is built on the one before it.
  EXPECT_EQ(roro.expNextLevel, 101);  // (1.0195 + 0.0024) x 50 + 50
  EXPECT_EQ(priceOfPress(roro, attack, 1), 101) << "all stats share one price";
}

TEST_F(Growth, OfABurstEndsAtTheCap) {
  CharacterModel oriel = fresh("オリエル");
  ASSERT_EQ(levelCap(oriel), 100);
  // The level is set by hand and no exp is paid, so the price stays at its starting 100. Three
  // levels are left below the cap, so a press of 10 is priced as three: 100 + 251 + 405 = 756.
  oriel.stat(attack).level = 97;
  const int64_t price = 100 + 251 + 405;
  EXPECT_EQ(priceOfPress(oriel, attack, 10), price);
  const float value = valueAfterPress(oriel, attack, 10);

  int64_t exp = price - 1;
  EXPECT_FALSE(pressLevelUp(oriel, attack, 10, exp)) << "no part of a burst is bought";
  EXPECT_EQ(oriel.stat(attack).level, 97);
  exp = price + 1;
  EXPECT_TRUE(pressLevelUp(oriel, attack, 10, exp));
  EXPECT_EQ(exp, 1);
  EXPECT_EQ(oriel.stat(attack).level, 100);
  EXPECT_EQ(oriel.stat(attack).value, value);

  // At the cap a press is refused however much exp there is, and the price shown is still that of
  // one more level, not zero.
  exp = 1'000'000;
  EXPECT_FALSE(pressLevelUp(oriel, attack, 10, exp));
  EXPECT_EQ(priceOfPress(oriel, attack, 10), oriel.expNextLevel);
  oriel.levelCapReleaseCount = 2;
  EXPECT_EQ(levelCap(oriel), 120);
}

TEST_F(Growth, OfABurstIsThatOfSinglePresses) {
  for (const CharacterRow& row : characterTable()) {
    CharacterModel single = newCharacter(row);
    // Spreads the reincarnation counts 0 to 3 over the table, as growth depends on them: number
    // 598 gets 2.
    single.reincarnationCount = row.number % 4;
    CharacterModel burst = single;
    int64_t ofSingles = 1'000'000'000'000, ofBursts = ofSingles;
    // Both copies must buy the stats in the same order, because one shared price rises with each
    // level of any stat.
    for (const StatKind kind : {attack, critical, hp}) {
      while (pressLevelUp(single, kind, 1, ofSingles)) {
      }
      while (pressLevelUp(burst, kind, 10, ofBursts)) {
      }
    }
    EXPECT_EQ(toJson(burst), toJson(single));
    EXPECT_EQ(ofBursts, ofSingles);
    // Shows that the loops ended at the cap and not because the exp ran out.
    EXPECT_EQ(burst.stat(hp).level, levelCap(burst));
  }
  CharacterModel oriel = fresh("オリエル");
  int64_t exp = 1000;
  EXPECT_TRUE(pressLevelUp(oriel, hp, 0, exp)) << "a burst of nothing counts as one";
  EXPECT_EQ(oriel.stat(hp).level, 2);
}

// The rest of the game is balanced against these numbers.
TEST_F(Growth, ToTheFirstCapTakesAsMuchAsTheGameGives) {
  const auto growUp = [](CharacterModel& character) {
    int64_t exp = 0xffffffffffff;
    for (const StatKind kind : {hp, attack, StatKind::Defence, critical}) {
      while (pressLevelUp(character, kind, 10, exp)) {
      }
    }
    return character.totalConsumeExp;
  };
  CharacterModel oriel = fresh("オリエル"), boxman = fresh("箱の人");
  // The division drops the rest, so this accepts totals from 831,000,000 up to just under
  // 832,000,000.
  EXPECT_EQ(growUp(oriel) / 1'000'000, 831);
  EXPECT_EQ(growUp(boxman) / 100'000, 22);
  EXPECT_EQ(oriel.stat(attack).value, 1435);
  EXPECT_EQ(oriel.stat(hp).value, 502);
}

TEST_F(Growth, IsGivenBackByAReset) {
  const CharacterModel before = fresh("マカ");
  CharacterModel maca = before;
  int64_t exp = 100'000;
  for (const StatKind kind : {hp, attack, critical}) EXPECT_TRUE(pressLevelUp(maca, kind, 10, exp));
  // The reset returns the exp that was spent. Added to what is left it must give the starting
  // amount, so nothing is lost or gained.
  EXPECT_EQ(exp + resetLevels(maca), 100'000);
  EXPECT_EQ(toJson(maca), toJson(before));
}

// A repair must come out where the levels themselves would have led.
TEST_F(Growth, IsFoundAgainByTheStatusRepair) {
  CharacterModel sound = fresh("プラウ");
  sound.reincarnationCount = 1;
  int64_t exp = 1'000'000'000;
  for (const StatKind kind : {hp, hp, attack, critical}) EXPECT_TRUE(pressLevelUp(sound, kind, 10, exp));
  // The levels and the reincarnation count stay whole. The damage is in what can be worked out
  // from them and the character's row.
  CharacterModel broken = sound;
  broken.stat(hp).value = broken.stat(hp).base = 1;
  broken.stat(attack).rate0 = 0;
  broken.expNextLevel = broken.cost = 0;
  broken.charaRole = Role::Flying;
  repairStatus(broken);
  EXPECT_EQ(toJson(broken), toJson(sound));
}

TEST_F(Growth, EndsWithTheFifteenthLimitBreak) {
  // Looks the character up at each call, because a reference taken before close() would not belong
  // to the records of the next start.
  const auto buff = []() -> float& {
    return saved<CharacterData>().GetCharacterDataWithName("ロロ")->limit_Break_Buff;
  };
  buff() = 2.6f;  // earlier versions sold a sixteenth
  saveSoon();
  close();
  start();
  EXPECT_EQ(buff(), 2.5f);
}

TEST_F(Growth, BeginsWithTheHeroineAlsoInAGameStoredWithoutHer) {
  const auto owned = []() -> bool& {
    return saved<CharacterData>().GetCharacterDataWithName("ユイナ")->is_Character_Get;
  };
  EXPECT_TRUE(owned());
  owned() = false;
  saveSoon();
  close();
  start();
  EXPECT_TRUE(owned());
}

}  // namespace
}  // namespace mirewell
