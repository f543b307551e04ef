// What all that the player does for a character comes to.
#include "characters/battle_status.h"

#include <cmath>

#include "battle/care.h"
#include "characters/artifact_buffs.h"
#include "characters/figure_values.h"
#include "characters/growth.h"
#include "game_test.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

// Prepares characters, artifacts and equipment in the saved records and checks what battleStatus
// makes of them. Most inputs are shares that are summed and then multiplied with the stat, while
// the critical ratio adds plain points. The last tests follow the result into a fight and under
// the limits of single game modes.
class BattleStatus : public GameTest {
 protected:
  void SetUp() override { start(); }

  static CharacterModel& character(const char* name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
  // With stats of 1,000 and no critical ratio, so that a result shows the sum of the shares.
  static CharacterModel& plain(const char* name) {
    CharacterModel& c = character(name);
    for (Stat& stat : c.stats) stat.value = 1000;
    c.stat(StatKind::CriticalRatio).value = 0;
    c.subSkill_Current1stValue = 0;
    return c;
  }
  // Works on a copy of the artifact's entry, so the table's own entry stays not won. The flag and
  // the level have to be set before the copy joins the acquired list.
  static void win(const char* artifact, int level) {
    ArtifactData& data = saved<ArtifactData>();
    const int number = lookUp(artifactTable(), &ArtifactRow::key, artifact)->number;
    ArtifactModel won = *data.GetArtifactData(number);
    won.is_artifact_Get = true;
    setLevel(won, level);
    data.ArtifactDatas_Acquired.push_back(won);
  }
  // The number of the piece decides which stat it raises. Only the wearer and the value are
  // overwritten here.
  static void wear(int piece, const char* name, float value) {
    EquipmentDataModel& worn = *saved<EquipmentData>().GetEquipmentData(piece);
    worn.equippedCharaName = name;
    worn.currentEffectValue = value;
  }
};

TEST_F(BattleStatus, OfAFullyEquippedCharacterIsTheSumOfEverything) {
  CharacterModel& vavad = character("ユイナ");
  vavad.stat(StatKind::MaxHp).value = 1000;
  vavad.stat(StatKind::Attack).value = 800;
  vavad.stat(StatKind::Defence).value = 1000;
  vavad.stat(StatKind::CriticalRatio).value = 5;
  vavad.limit_Break_Buff = 1.3f;
  vavad.subSkill_Current1stValue = 20;  // attack and defence
  vavad.typeOfCharacteristic = "防御力";
  vavad.characteristicEffectValue = 0.05f;
  vavad.arousalCount = 3;
  vavad.options[0] = {.type = "防御力", .value = 1.2f};
  vavad.options[1] = {.type = "クリ率", .value = 1.2f};
  vavad.options[2] = {.type = "攻撃力", .value = 1.2f};
  // Three arousals open the slots 0 to 2. If this fourth one counted, its 50 % would add 0.5 x 800
  // x 1.03, which is 412 attack.
  vavad.options[3] = {.type = "攻撃力", .value = 50};  // not opened yet
  vavad.attackGemSerialNumber = 104;                   // 10 %
  vavad.defenceGemSerialNumber = 200;                  // 150 %
  vavad.hpGemSerialNumber = 104;                       // no gem for this slot
  vavad.foodLevel = 3;
  // This is the factor 1.03 in the sums below. It multiplies the whole result and is no share
  // among the others.
  saved<ShopData>().is_VavadChristmasSkin2022_Purchased = true;

  for (const auto& [artifact, level] : {std::pair{"Gandalf", 5}, {"Futsunushi", 3}, {"Caduceus", 7}, {"Thor", 2}}) {
    win(artifact, level);  // 2 % a level
  }
  win("Odin", 2);             // 1 point
  win("Jarngreipr", 1);       // 0.5 points
  win("Niflheim", 20);        // for those in the rear
  wear(107, "ユイナ", 12);    // defence
  wear(311, "ユイナ", 10);    // attack
  wear(319, "ユイナ", 5);     // attack
  wear(109, "ユイナ", 0.7f);  // critical ratio
  // Worn by somebody else, so its 90 must not show up in any result.
  wear(106, "プラウ", 90);

  const StatValues status = battleStatus(vavad, belongings(), {.defence = 0.1f});
  // Defence: artifacts 0.10 + 0.06, limit break 1.3, skill 0.2 and another's boost 0.1 are 1.76. Characteristic 0.05,
  // option 0.012, equipment 0.12, gem 1.5 and food 0.03 are 1.712. 3.472 x 1000 x 1.03 is 3576.16.
  EXPECT_EQ(status.defence, 3576);
  // Attack: 0.14 + 0.04 + 1.3 + 0.2 and 0.012 + 0.15 + 0.1 + 0.03 are 1.972; x 800 x 1.03 is 1624.9.
  EXPECT_EQ(status.attack, 1624);
  // The fraction is cut off, not rounded, and the gem in the wrong slot adds nothing.
  EXPECT_EQ(status.maxHp, 1369);  // (1.3 + 0.03) x 1000 x 1.03 is 1369.9
  // The 1.5 are the points of Odin and Jarngreipr together. Nothing multiplies the critical ratio,
  // not even the 1.03.
  EXPECT_FLOAT_EQ(status.criticalRatio, 5 + 1.5f + 1.2f + 0.7f);
}

// The shares 0.02, 0.16, 1.7, 0.2 and 0.05 make 2.13 on paper. Added as floats in the right order
// they end just below it, and cutting off the fraction leaves 2129. Regrouping the additions in
// battleStatus would change results.
TEST_F(BattleStatus, AddsInTheOrderThatDecidesTheLastDigit) {
  CharacterModel& roro = plain("ロロ");
  win("Aegis", 1);
  win("Futsunushi", 8);
  roro.limit_Break_Buff = 1.7f;
  roro.subSkill_Current1stValue = 20;
  roro.foodLevel = 5;
  EXPECT_EQ(battleStatus(roro).defence, 2129);  // any other order gives 2130
}

TEST_F(BattleStatus, HasItsExceptions) {
  // At level 5 each is worth 10 %. Which of them count depends on the character's role and kind.
  for (const char* artifact : {"Asclepius", "Yggdrasil", "Uranos", "Artemis"}) win(artifact, 5);
  CharacterModel& elena = plain("エレナ");
  EXPECT_EQ(battleStatus(elena).maxHp, 1200);
  elena.charaRole = Role::Flying;
  EXPECT_EQ(battleStatus(elena).maxHp, 1000) << "no artifact is made for flying healers";
  CharacterModel& praline = plain("プラリネ");
  EXPECT_EQ(battleStatus(praline).attack, 1100) << "who flies counts among the rear";

  CharacterModel& mare = plain("メア");
  mare.subSkill_Current1stValue = 10;
  // Her maximum HP is 1,100 with its artifact, and 10 % of that is added to the 1,100 attack:
  // 1,210.
  EXPECT_EQ(battleStatus(mare).attack, 1100 + 110) << "a tenth of her maximum HP becomes attack";

  CharacterModel& roro = plain("ロロ");
  roro.typeOfCharacteristic = "クリ率";
  roro.characteristicEffectValue = 0.5f;
  EXPECT_EQ(battleStatus(roro).criticalRatio, 0) << "no characteristic raises the critical ratio";
}

TEST_F(BattleStatus, OfMareInAFightGainsAttackWithHerMaximumHp) {
  CharacterModel& sethra = plain("セスラ");
  sethra.mainSkill_Current1stValue = 5;   // seconds
  sethra.mainSkill_Current2ndValue = 50;  // percent
  sethra.subSkill_Current2ndValue = 0;
  // The boost raises maximum HP by half. Mare turns 25 % of 1,500 HP into 375 attack, where it was
  // 250 before. The other character's 25 % goes straight to attack and stays at 250.
  for (const auto& [name, attack] : {std::pair("メア", 1000 + 375), {"ヒナ", 1250}}) {
    CharacterModel& c = plain(name);
    c.subSkill_Current1stValue = 25;
    Figure figure(figureValues(c, belongings(), {}));
    boost(Figure(figureValues(sethra, belongings(), {})), figure, 0);
    EXPECT_EQ(figure[Strength::Attack], attack) << name;
    // When the five seconds are over the extra HP are gone, and the attack won from them has to go
    // too.
    figure.pass(0, 5 * ticksPerSecond);
    EXPECT_EQ(figure[Strength::Attack], 1250) << name;
  }
}

TEST_F(BattleStatus, IsLoweredByTheLimitationOfTheMainDungeonAlone) {
  CharacterModel& roro = plain("ロロ");
  LimitationData& model = saved<LimitationData>();
  model.character_Attack_Down.value = 0.45f;
  model.character_Defense_Down.value = 0.3f;
  // The shares are already set, but without the switch in DungeonAttackData they do nothing.
  EXPECT_EQ(battleStatus(roro, belongings(), {}, {limitation()}).maxHp, 1000) << "switched off";

  saved<DungeonAttackData>().is_Limitation_Enable = true;
  const StatValues limited = battleStatus(roro, belongings(), {}, {limitation()});
  // HP falls by the share for defence, 0.3, and not by the 0.45 for attack.
  EXPECT_EQ(limited.maxHp, 700) << "there is no share of its own for HP";
  EXPECT_EQ(limited.attack, 550);
  EXPECT_EQ(limited.defence, 700);
  // The switch is still on here. A status that is not given the limitation remains whole, so other
  // modes are not weakened.
  EXPECT_EQ(battleStatus(roro).maxHp, 1000);
}

TEST_F(BattleStatus, InALaneBattleEndsAtTheDifficultysLevel) {
  CharacterModel& mare = character("メア");
  mare.foodLevel = 10;
  mare.subSkill_Current1stValue = 20;
  int64_t exp = 1'000'000'000;
  // Forty levels of maximum HP and ten of critical ratio go beyond the limit of 10. The five of
  // attack stay below it.
  for (int i = 0; i < 4; ++i) pressLevelUp(mare, StatKind::MaxHp, 10, exp);
  pressLevelUp(mare, StatKind::Attack, 5, exp);
  pressLevelUp(mare, StatKind::CriticalRatio, 10, exp);

  // A copy of the grown character, with only the two limited stats set back to level 10. It shows
  // what the limit has to give for them.
  CharacterModel younger = character("メア");
  for (const StatKind kind : {StatKind::MaxHp, StatKind::CriticalRatio}) {
    younger.stat(kind).level = 10;
    regrow(younger, kind);
  }
  const StatValues full = battleStatus(mare), limited = battleStatus(mare, belongings(), {}, {.levelLimit = 10});
  EXPECT_EQ(limited.maxHp, battleStatus(younger).maxHp);
  EXPECT_EQ(limited.criticalRatio, battleStatus(younger).criticalRatio);
  EXPECT_EQ(limited.defence, full.defence);
  // Both steps cut off the fraction: with 1,009 HP, 201.8 becomes 201, and its half 100.5 becomes
  // 100. The part within full.attack still comes from her unlimited HP.
  EXPECT_EQ(limited.attack, full.attack + std::floor(std::floor(limited.maxHp * 0.2f) / 2)) << "half of her part again";
}

}  // namespace
}  // namespace mirewell
