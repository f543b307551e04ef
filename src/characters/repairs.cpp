#include "characters/repairs.h"

#include <algorithm>

#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/options.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr size_t firstCharacters = 28;  // they lead the master table
const bool firstCharactersLead = checkWithTheTables([] {
  constexpr const char* file = "characters/characters.json";
  const CharacterRow& last = needRow(characterTable(), &CharacterRow::key, "Prau", file);
  needThat(&last - characterTable().data() + 1 == firstCharacters, file, last.key,
           "this must stay the 28th row; a new character goes to the end");
});

constexpr float quennaOldFactor = 0.975f, tsubakiOldAttack = 78;

void keepToTheRules(CharacterModel& c) {
  c.characteristicLevel = std::min(c.characteristicLevel, highestCharacteristic);
  c.levelCapReleaseCount = std::min(c.levelCapReleaseCount, maxLevelCapReleaseCount);
  c.reincarnationCount = std::min(c.reincarnationCount, maxReincarnationCount);
  for (OptionSlot& option : c.options) option.rank = std::min(option.rank, enhanceMaxRank);
}

[[maybe_unused]] const bool atStart = repairAtStart([] {
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    keepToTheRules(character);
    repairAttack(character);
  }
});

}  // namespace

void repairStatus(CharacterModel& c) {
  const auto& table = characterTable();
  const auto row = std::ranges::find(table, c.characterName, &CharacterRow::name);
  if (row - table.begin() >= static_cast<std::ptrdiff_t>(firstCharacters)) return;

  const CharacterModel sound = newCharacter(*row);
  c.number = sound.number;
  c.rarity = sound.rarity;
  c.charaAttribute = sound.charaAttribute;
  c.charaRole = sound.charaRole;
  c.short_Long_or_Flying = sound.short_Long_or_Flying;
  c.base_hp = c.hp = sound.hp;
  c.initialExp = sound.initialExp;
  c.expNextLevelRate0 = sound.expNextLevelRate0;
  c.expNextLevelRate1 = sound.expNextLevelRate1;
  c.expedition_movingSpeed = sound.expedition_movingSpeed;
  c.baseLongRangeAttackSpeed = c.longRangeAttackSpeed = sound.longRangeAttackSpeed;
  c.baseCastingSpeed = c.castingSpeed = sound.castingSpeed;
  c.cost = sound.cost;
  c.summonDelayTime = sound.summonDelayTime;
  c.main_Skill_Name = sound.main_Skill_Name;
  c.sub_Skill_Name = sound.sub_Skill_Name;
  for (size_t i = 0; i < c.stats.size(); ++i) {
    Stat& stat = c.stats[i];
    stat.base = sound.stats[i].base;
    stat.rate0 = sound.stats[i].rate0;
    stat.rate1 = sound.stats[i].rate1;
    stat.level = std::max(stat.level, 1);
  }
  regrow(c);
}

void repairAttack(CharacterModel& c) {
  Stat& attack = c.stat(StatKind::Attack);
  const CharacterRow& row = c.row();
  if (row.key == "Quenna" && attack.rate1 == quennaOldFactor) {
    attack.rate1 = row.attackFactor;
  } else if (row.key == "Tsubaki" && attack.base == tsubakiOldAttack) {
    attack.base = static_cast<float>(row.attack);
  } else {
    return;
  }
  regrow(c, StatKind::Attack);
}

}  // namespace mirewell
