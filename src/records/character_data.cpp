/*
 * Carries characters between memory, the save file and the cloud copy, and renews from the master
 * table what the player cannot change. One walk over the fields serves both reading and writing.
 * New and loaded characters alike go through followTable, which finds the row by name, copies it
 * and then has the skill values worked out from the skill levels. After loading, the order
 * matters: numbers are first renewed by name, then doubles are refused by number, and only then is
 * the list completed and searched for the heroine.
 */
#include "records/character_data.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "core/log_sink.h"
#include "engine/log.h"
#include "records/mending.h"

namespace mirewell {
namespace {

// The same for every character.
constexpr float firstCriticalRatio = 2, hpFactor = 0.975f, defenceFactor = 0.975f, criticalFactor = 0.99f;
constexpr float expFactor = 1.0195f;

// What a stat's parts are called in the save file and in the cloud copy.
struct StatNames {
  // The buffed value has no cloud name, since the cloud copy does not carry it.
  const char *base, *value, *buffed, *rate0, *rate1, *level;
  const char *cloudBase, *cloudValue, *cloudRate0, *cloudRate1, *cloudLevel;
};
// The rows stand in the order of StatKind. The walk uses one index for the row, the stat and the
// kind, so a swapped row would store one stat under another's names.
constexpr std::array<StatNames, statCount> statNames{{
    {"base_maxHp", "maxHp", "allBuffOn_MaxHp", "levelUpHpRate0", "levelUpHpRate1", "levelHp",  //
     "b_mHp", "mHp", "lvHpR0", "lvHpR1", "lvHp"},
    {"base_attack", "attack", "allBuffOn_Attack", "levelUpAttackRate0", "levelUpAttackRate1", "levelAttack",  //
     "b_atk", "atk", "lvAtkR0", "lvAtkR1", "lvAtk"},
    {"base_defence", "defence", "allBuffOn_Defence", "levelUpDefenceRate0", "levelUpDefenceRate1", "levelDefence",  //
     "b_def", "def", "lvDefR0", "lvDefR1", "lvDef"},
    {"base_criticalRatio", "criticalRatio", "allBuffOn_CriticalRatio", "levelUpCriticalRatioRate0",
     "levelUpCriticalRatioRate1", "levelCriticalRatio",  //
     "b_cri", "cri", "lvCriR0", "lvCriR1", "lvCri"},
}};

struct OptionNames {
  const char *type, *rank, *value, *lockedEnhance, *lockedChange;
  const char *cloudType, *cloudRank, *cloudValue, *cloudLockedEnhance, *cloudLockedChange;
};
// Neighbouring string literals are joined by the compiler, so OPTION("1st", "1") yields
// "optionType_1st" for the save file and "opT_1" for the cloud copy.
#define OPTION(nth, number)                                                                                        \
  {                                                                                                                \
    "optionType_" nth, "optionRank_" nth, "optionValue_" nth, "is_LockedEnhanceOption" nth,                        \
        "is_LockedChangeOption" nth, "opT_" number, "opR_" number, "opV_" number, "is_LEO" number, "is_LCO" number \
  }
// One entry for each slot in CharacterModel::options, found by the same index. More slots there
// need more entries here.
constexpr std::array<OptionNames, 8> optionNames{{OPTION("1st", "1"), OPTION("2nd", "2"), OPTION("3rd", "3"),
                                                  OPTION("4th", "4"), OPTION("5th", "5"), OPTION("6th", "6"),
                                                  OPTION("7th", "7"), OPTION("8th", "8")}};
#undef OPTION

// First the name in the save file, then the one in the cloud copy. The rows follow the order of
// equipmentFrameUnlocked, and moving one would unlock a different frame in existing saves.
constexpr const char* frameNames[equipmentFrameCount][2] = {{"is_EarringsUnlocked", "is_EarringsU"},
                                                            {"is_NecklaceUnlocked", "is_NecklaceU"},
                                                            {"is_RingUnlocked", "is_RingU"},
                                                            {"is_BraceletUnlocked", "is_BraceletU"},
                                                            {"is_BroochUnlocked", "is_BroochU"}};

// Far beyond all growth, and small enough to be multiplied by every bonus.
constexpr int highestStat = 1'000'000, highestStatLevel = 1000, highestGrowth = 1000, highestBonus = 100;

// Stats are computed as floats; all but the critical ratio are stored as whole numbers.
void statField(Fields& f, const char* name, Within<float> stat, const char* cloudName, bool whole) {
  // The critical ratio keeps its fraction and goes through as the float it is.
  if (!whole) return f(name, stat, cloudName);
  using Limits = std::numeric_limits<int32_t>;
  // The limits are applied as doubles because a float cannot hold the highest int32_t exactly, and
  // casting a number beyond the range is undefined. The cast cuts the fraction off: 105.7 is
  // stored as 105.
  auto number = static_cast<int32_t>(std::clamp<double>(stat.value, Limits::min(), Limits::max()));
  f(name, number, cloudName);
  // Only reading writes back. Saving thus leaves 105.7 in memory as it is, while a later load
  // gives 105. A number outside the stat's own range is moved to its nearer end, so a base of 0
  // becomes 1.
  if (f.reading()) stat.value = std::clamp(static_cast<float>(number), stat.lowest, stat.highest);
}

// One range for all five speeds; zero lies outside it.
Within<float> speed(float& value) { return within(value, 0.1f, 10); }

// An unknown word changes nothing: after loading, the table says what a character is.
template <class Enum>
void storedByName(Fields& f, const char* field, Enum& value, std::span<const std::string_view> names,
                  const char* cloudName) {
  // Starts as the word for the present value. That is what gets written, and when reading leaves
  // it untouched, the search below finds the same value again.
  std::string name(names[static_cast<size_t>(value)]);
  f(field, name, cloudName);
  const auto found = std::ranges::find(names, name);
  // The position in the list is the enum's value, so the names must stand in the order in which
  // the enum declares them.
  if (f.reading() && found != names.end()) value = static_cast<Enum>(found - names.begin());
}

}  // namespace

// Much of what is stored here, such as rarity, role, growth and cost, is overwritten by
// followTable after loading. The name decides which row that comes from, and the levels, stat
// values and options are what the save itself contributes. Renaming a field here would cut
// existing saves off from it.
void fields(Fields& f, CharacterModel& c) {
  f("number", c.number, "num");
  f("characterName", c.characterName, "cName");
  f("rarity", within(c.rarity, 1, 5), "rar");
  f("is_Character_Get", c.is_Character_Get, "isCG");
  storedByName(f, "charaAttribute", c.charaAttribute, attributeNames, "cAttribute");
  storedByName(f, "charaRole", c.charaRole, roleNames, "cRole");
  storedByName(f, "short_Long_or_Flying", c.short_Long_or_Flying, reachNames, "s_L_F");
  for (size_t i = 0; i < c.stats.size(); ++i) {
    const StatNames& names = statNames[i];
    Stat& stat = c.stats[i];
    // Must agree with the kinds that are whole numbers, or a critical ratio would lose its
    // fraction with every save and load.
    const bool whole = static_cast<StatKind>(i) != StatKind::CriticalRatio;
    statField(f, names.base, within(stat.base, 1, highestStat), names.cloudBase, whole);
    statField(f, names.value, within(stat.value, 1, highestStat), names.cloudValue, whole);
    // Zero is allowed here, unlike for base and value, because a stat starts with nothing filled
    // in.
    statField(f, names.buffed, within(stat.buffed, 0, mostCounted), nullptr, whole);
    f(names.rate0, within(stat.rate0, 0, highestGrowth), names.cloudRate0);
    f(names.rate1, within(stat.rate1, 0.9f, 1.05f), names.cloudRate1);
    f(names.level, within(stat.level, 1, highestStatLevel), names.cloudLevel);
  }
  f("base_hp", counted(c.base_hp), "b_hp");
  f("hp", counted(c.hp), "hp");
  // The highest hp is cut to a whole number, as it is when stored, so that 100 hp of 100.8 counts
  // as 1 and not as 0.992. The lower bound of 1 prevents a division by zero. When reading, the
  // fetched ratio lands in this local and is dropped.
  float hpSurvivalRate = static_cast<float>(c.hp) / std::max(std::trunc(c.stat(StatKind::MaxHp).value), 1.0f);
  f(nullptr, hpSurvivalRate, "hpSR");  // computed, but always part of the cloud copy
  f("initialExp", counted(c.initialExp), "initExp");
  f("expNextLevel", counted(c.expNextLevel), "expNLv");
  f("expNextLevelRate0", within(c.expNextLevelRate0, 1, 2), "expNLvR0");
  f("expNextLevelRate1", within(c.expNextLevelRate1, 0, highestGrowth), "expNLvR1");
  f("totalConsumeExp", counted(c.totalConsumeExp), "tCE");
  f("partyFramePos", c.partyFramePos);
  f("rearPartyFramePos", c.rearPartyFramePos, "rPFP");
  f("expedition_movingSpeed", speed(c.expedition_movingSpeed), "epd_mS");
  f("baseLongRangeAttackSpeed", speed(c.baseLongRangeAttackSpeed), "bLRAtS");
  f("baseCastingSpeed", speed(c.baseCastingSpeed), "bCS");
  f("longRangeAttackSpeed", speed(c.longRangeAttackSpeed), "lRAS");
  f("castingSpeed", speed(c.castingSpeed), "cS");
  f("longRangeChara_Ray", within(c.longRangeChara_Ray, 0, 100));
  f("flyingRangeOfRay", within(c.flyingRangeOfRay, 0, 100));
  f("cost", counted(c.cost), "cost");
  f("summonDelayTime", counted(c.summonDelayTime), "sDT");
  f("is_Feature_Revival", c.is_Feature_Revival, "isFR");
  f("is_Feature_AttackTargetMultiple", c.is_Feature_AttackTargetMultiple, "isFATM");
  f("limit_Break_Count", within(c.limit_Break_Count, 0, 15), "lBC");
  f("limit_Break_Need_Heart_Amount", counted(c.limit_Break_Need_Heart_Amount), "lBNHA");
  f("limit_Break_Buff", within(c.limit_Break_Buff, 1, highestBonus), "lBB");
  f("main_Skill_Name", c.main_Skill_Name, "mSN");
  f("main_Skill_Level", within(c.main_Skill_Level, 1, highestSkillLevel), "mSLv");
  f("sub_Skill_Name", c.sub_Skill_Name, "sSN");
  f("sub_Skill_Level", within(c.sub_Skill_Level, 1, highestSkillLevel), "sSLv");
  f("mainSkill_Current1stValue", counted(c.mainSkill_Current1stValue), "mSC1V");
  f("mainSkill_Current2ndValue", counted(c.mainSkill_Current2ndValue), "mSC2V");
  f("subSkill_Current1stValue", counted(c.subSkill_Current1stValue), "sSC1V");
  f("subSkill_Current2ndValue", counted(c.subSkill_Current2ndValue), "sSC2V");
  f("characteristicLevel", counted(c.characteristicLevel), "cRisticLv");
  f("characteristicEffectValue", within(c.characteristicEffectValue, 0, highestBonus), "cRisticEV");
  f("minimumEffectValue", within(c.minimumEffectValue, 0, highestBonus), "minimunEV");
  f("typeOfCharacteristic", c.typeOfCharacteristic, "tOcRistic");
  // Bounded by the number of slots, so that it can never count more open slots than the array has.
  f("arousalCount", within(c.arousalCount, 0, static_cast<int>(c.options.size())), "arousalC");
  for (size_t i = 0; i < c.options.size(); ++i) {
    const OptionNames& names = optionNames[i];
    OptionSlot& option = c.options[i];
    f(names.type, option.type, names.cloudType);
    f(names.rank, counted(option.rank), names.cloudRank);
    f(names.value, within(option.value, 0, highestBonus), names.cloudValue);
    f(names.lockedEnhance, option.lockedEnhance, names.cloudLockedEnhance);
    f(names.lockedChange, option.lockedChange, names.cloudLockedChange);
  }
  f("levelCapReleaseCount", counted(c.levelCapReleaseCount), "lCRC");
  for (size_t i = 0; i < equipmentFrameCount; ++i) f(frameNames[i][0], c.equipmentFrameUnlocked[i], frameNames[i][1]);
  f("reincarnationCount", counted(c.reincarnationCount), "reincarnationC");
  f("attackGemSerialNumber", counted(c.attackGemSerialNumber), "aGSNo");
  f("defenceGemSerialNumber", counted(c.defenceGemSerialNumber), "dGSNo");
  f("hpGemSerialNumber", counted(c.hpGemSerialNumber), "hpGSNo");
  f("foodLevel", counted(c.foodLevel), "foodLv");
  f("satietyLevel", counted(c.satietyLevel), "satietyLv");
  f("nutritionValue", within(c.nutritionValue, 0, mostCounted), "nutritionV");
}

CharacterModel newCharacter(const CharacterRow& row) {
  CharacterModel c;
  c.characterName = row.name;
  // Looks the row up again by name, so the row has to be one of the master table's; for any other
  // name this throws.
  followTable(c);
  // followTable sets only the base and the growth, because for a loaded character the value is the
  // player's progress. A new one therefore needs its value filled in here.
  for (Stat& stat : c.stats) stat.value = stat.base;
  // Has to come after followTable, which provides initialExp.
  c.expNextLevel = c.initialExp;
  return c;
}

// Two characters once carried each other's number; names never changed, so they decide.
void followTable(CharacterModel& c) {
  const CharacterRow* found = characterRow(c.characterName);
  // Without a row there is nothing to follow, so an unknown name ends the loading instead of
  // leaving a half-filled character.
  if (!found) throw std::runtime_error("no character is called \"" + c.characterName + "\"");
  const CharacterRow& row = *found;
  // Replaces whatever number was stored. Everything that searches by number, including
  // refreshSkillValues below, relies on this having happened.
  c.number = row.number;
  c.rarity = row.rarity;
  c.charaAttribute = row.attribute;
  c.charaRole = row.role;
  c.short_Long_or_Flying = row.reach;
  // Leaves value, buffed and level alone: these hold what the player has reached, and resetting
  // them would undo all levelling.
  const auto grows = [&c](StatKind kind, float base, float rate0, float rate1) {
    Stat& stat = c.stat(kind);
    stat.base = base;
    stat.rate0 = rate0;
    stat.rate1 = rate1;
  };
  grows(StatKind::MaxHp, static_cast<float>(row.hp), row.hpGrowth, hpFactor);
  grows(StatKind::Attack, static_cast<float>(row.attack), row.attackGrowth, row.attackFactor);
  grows(StatKind::Defence, static_cast<float>(row.defence), row.defenceGrowth, defenceFactor);
  grows(StatKind::CriticalRatio, firstCriticalRatio, row.criticalGrowth, criticalFactor);
  // Both become the hp of level 1, whatever the save held.
  c.base_hp = c.hp = row.hp;
  c.initialExp = row.firstExp;
  c.expNextLevelRate0 = expFactor;
  c.expNextLevelRate1 = static_cast<float>(row.expAdd);
  c.expedition_movingSpeed = row.walkingSpeed;
  c.baseLongRangeAttackSpeed = c.baseCastingSpeed = c.longRangeAttackSpeed = c.castingSpeed = row.speed;
  c.longRangeChara_Ray = row.ray;
  c.cost = row.cost;
  c.summonDelayTime = row.summonDelay;
  c.is_Feature_Revival = row.has("Revival");
  c.is_Feature_AttackTargetMultiple = row.has("TargetMultiple");
  c.main_Skill_Name = row.mainSkill.name;
  c.sub_Skill_Name = row.subSkill.name;
  c.typeOfCharacteristic = row.characteristic;
  c.minimumEffectValue = row.characteristicMinimum;
  // Comes last because it needs the number set above, and it uses the skill levels, which this
  // function does not change.
  refreshSkillValues(c);
}

void refreshSkillValues(CharacterModel& c) {
  // Needs a number that the table knows: row() dereferences what it finds without a check. Call
  // this again whenever a skill's level changes, as the four values are stored and not computed on
  // demand.
  const CharacterRow& row = c.row();
  c.mainSkill_Current1stValue = skillValue(row.mainSkill.first, c.main_Skill_Level);
  c.mainSkill_Current2ndValue = skillValue(row.mainSkill.second, c.main_Skill_Level);
  c.subSkill_Current1stValue = skillValue(row.subSkill.first, c.sub_Skill_Level);
  c.subSkill_Current2ndValue = skillValue(row.subSkill.second, c.sub_Skill_Level);
}

// --- the record ------------------------------------------------------------------------------------------------------

void fields(Fields& f, CharacterData& data) { f("CharacterDatas", data.CharacterDatas, "characterSerialData_List"); }

// Searches from the front and returns the first match; afterLoad relies on that. The pointer leads
// into the vector, so adding or removing characters can invalidate it.
CharacterModel* CharacterData::GetCharacterData(int number) {
  const auto found = std::ranges::find(CharacterDatas, number, &CharacterModel::number);
  if (found != CharacterDatas.end()) return &*found;
  logError(
      fill("{0}番のキャラデータが存在しません、ユーザーIDは{1}です", {std::to_string(number), logIdentity().userId}));
  return nullptr;
}

// The same search by name, with the same short-lived pointer. Callers must expect null here too.
CharacterModel* CharacterData::GetCharacterDataWithName(const std::string& name) {
  const auto found = std::ranges::find(CharacterDatas, name, &CharacterModel::characterName);
  if (found != CharacterDatas.end()) return &*found;
  logError(name + "のキャラデータが存在しません、ユーザーIDは" + logIdentity().userId + "です");
  return nullptr;
}

const std::vector<std::string>& firstCompanions() {
  // Built at the first call and shared from then on, so the returned reference stays valid.
  static const std::vector<std::string> names{"ビスキュイ", "ジェムジェル", "クラフティ", "ジェリークリス", heroine};
  return names;
}

// Appends without clearing, so it expects an empty record; a second call would put every character
// in twice.
void newGame(CharacterData& data) {
  for (const CharacterRow& row : characterTable()) {
    data.CharacterDatas.push_back(newCharacter(row));
    // Set after newCharacter, which leaves every character not owned. The count serves only as a
    // test for membership.
    data.CharacterDatas.back().is_Character_Get = std::ranges::count(firstCompanions(), row.name) > 0;
  }
}

void afterLoad(CharacterData& data) {
  auto& characters = data.CharacterDatas;
  // Goes first, since the numbers in the save may be wrong and the steps below compare by number.
  for (CharacterModel& character : characters) followTable(character);
  for (const CharacterModel& character : characters) {
    // The search returns the first character with the number. If positions 0 and 3 both hold
    // number 7, the search for the one at 3 returns the one at 0, the addresses differ, and
    // loading fails.
    if (data.GetCharacterData(character.number) == &character) continue;
    throw std::runtime_error("the character record holds " + character.characterName + " twice");
  }
  // Compares by number, which is reliable only once numbers follow names and doubles are ruled
  // out.
  completeFrom(characterTable(), characters, newCharacter, &CharacterModel::number, &CharacterModel::is_Character_Get);
  // Waits for the completed list, so that she is found even when the save lacked her. The result
  // is not checked for null.
  data.GetCharacterDataWithName(heroine)->is_Character_Get = true;
}

}  // namespace mirewell
