// The character record: every character of the game, owned or not, with all that the player has made of them.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/master_data.h"
#include "records/save_record.h"

namespace mirewell {

// The four values that grow by levels. The first three are whole numbers.
enum class StatKind { MaxHp, Attack, Defence, CriticalRatio };
constexpr int statCount = 4;

struct Stat {
  float base = 0;              // at level 1
  float value = 0;             // at its level
  float buffed = 0;            // with everything that always applies; filled in for whoever reads the save
  float rate0 = 0, rate1 = 0;  // growth: an amount and a factor
  int level = 1;
};

constexpr size_t equipmentFrameCount = 5;

struct OptionSlot {
  std::string type;
  int rank = 0;
  float value = 0;
  bool lockedEnhance = false, lockedChange = false;
};

struct CharacterModel {
  int number = 0;
  std::string characterName;
  int rarity = 1;
  bool is_Character_Get = false;
  Attribute charaAttribute{};
  Role charaRole{};
  Reach short_Long_or_Flying{};

  std::array<Stat, statCount> stats;
  int base_hp = 0, hp = 0;
  int initialExp = 0;
  int64_t expNextLevel = 0;
  float expNextLevelRate0 = 0, expNextLevelRate1 = 0;
  int64_t totalConsumeExp = 0;

  std::string partyFramePos, rearPartyFramePos;  // "1st" to "6th", "1st" to "12th"
  float expedition_movingSpeed = 0.5f;
  float baseLongRangeAttackSpeed = 1, baseCastingSpeed = 1, longRangeAttackSpeed = 1, castingSpeed = 1;
  float longRangeChara_Ray = 0, flyingRangeOfRay = 0;
  int cost = 0, summonDelayTime = 0;
  bool is_Feature_Revival = false, is_Feature_AttackTargetMultiple = false;

  int limit_Break_Count = 0, limit_Break_Need_Heart_Amount = 0;
  float limit_Break_Buff = 1;

  std::string main_Skill_Name, sub_Skill_Name;
  int main_Skill_Level = 1, sub_Skill_Level = 1;
  int mainSkill_Current1stValue = 0, mainSkill_Current2ndValue = 0;
  int subSkill_Current1stValue = 0, subSkill_Current2ndValue = 0;

  int characteristicLevel = 0;
  float characteristicEffectValue = 0, minimumEffectValue = 0;
  std::string typeOfCharacteristic;

  int arousalCount = 0;  // option slots opened
  std::array<OptionSlot, 8> options;
  int levelCapReleaseCount = 0, reincarnationCount = 0;

  std::array<bool, equipmentFrameCount> equipmentFrameUnlocked{};  // earrings, necklace, ring, bracelet, brooch
  int attackGemSerialNumber = 0, defenceGemSerialNumber = 0, hpGemSerialNumber = 0;

  int foodLevel = 0, satietyLevel = 0;
  float nutritionValue = 0;

  Stat& stat(StatKind kind) { return stats[static_cast<size_t>(kind)]; }
  const Stat& stat(StatKind kind) const { return stats[static_cast<size_t>(kind)]; }
  const CharacterRow& row() const { return *characterRow(number); }
};
void fields(Fields& f, CharacterModel& character);

// A character as it starts, at level 1 and not owned.
CharacterModel newCharacter(const CharacterRow& row);
// Takes whatever the master table says of a character of this name. What has grown from it is for characters/repairs.h.
void followTable(CharacterModel& character);
// The part of it that depends on the skills' levels.
void refreshSkillValues(CharacterModel& character);

// The one character that every player owns. She gathers the others, leads every expedition, and stands in where the
// player has chosen nobody.
constexpr const char* heroine = "ユイナ";

// Who stands with a new player, in the order of the party's frames.
const std::vector<std::string>& firstCompanions();

struct CharacterData {
  std::vector<CharacterModel> CharacterDatas;

  // None, and a line in the log, for a number or name that no character has.
  CharacterModel* GetCharacterData(int number);
  CharacterModel* GetCharacterDataWithName(const std::string& name);
};
void fields(Fields& f, CharacterData& data);
void newGame(CharacterData& data);
void afterLoad(CharacterData& data);  // completes the list to all characters, who follow the master table
SAVE_RECORD(CharacterData, 1, "CharacterKey", "CharacterSavePath");

}  // namespace mirewell
