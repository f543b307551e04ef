/*
 * Builds the setup of a phantom battle from the player's records. The selected preset gives the
 * names; these become the allies, decide who strengthens the crystal from behind, and enter the
 * seed. ValidatePreset is a separate check that answers with a message instead of changing the
 * formation.
 */
#include "phantom_defense/defenders.h"

#include <algorithm>
#include <limits>

#include "characters/battle_status.h"

namespace mirewell {
namespace {

constexpr float frontlineRange = 3, usualInterval = 2;

PhantomAlly allyOf(const CharacterModel& character) {
  const StatValues status = battleStatus(character);
  const CharacterRow& row = character.row();
  // A healer never counts as frontline, whatever its role. The flag later selects the attack bonus
  // and allows area attacks.
  const bool frontline = row.role == Role::AvantGarde && row.attribute != Attribute::Heal;
  // Only characters outside the AvantGarde role use their own ray, and only a positive one; the
  // others get a range of 3. An attack speed of zero or less falls back to an interval of 2.
  const PhantomUnit unit{
      .name = row.name,
      .maxHp = static_cast<int>(status.maxHp),
      .attack = static_cast<int>(status.attack),
      .defence = static_cast<int>(status.defence),
      .range = row.role != Role::AvantGarde && row.ray > 0 ? row.ray : frontlineRange,
      .interval = character.baseLongRangeAttackSpeed > 0 ? character.baseLongRangeAttackSpeed : usualInterval};
  // The ratio comes in percent and the battle compares it with a random share, so 25 becomes 0.25.
  return {unit, status.criticalRatio / 100, frontline};
}

int crystalHp(const DefenseTree& tree, const std::vector<std::string>& formed) {
  int64_t behind = 0;
  for (const CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    if (!character.is_Character_Get || std::ranges::count(formed, character.characterName) > 0) continue;
    const StatValues status = battleStatus(character);
    behind += static_cast<int64_t>(status.maxHp) + static_cast<int64_t>(status.defence);
  }
  // With 10000 HP and defence behind and a tree value of 0.5, the bonus is 5000. The sum is kept
  // in 64 bits and capped at the end, because the crystal's HP is an int.
  const auto bonus = static_cast<int64_t>(tree[DefenseTreeNodeType::UnformedCharaBonusUp] * static_cast<float>(behind));
  return static_cast<int>(
      std::min<int64_t>(bonus + tree.whole(DefenseTreeNodeType::CrystalMaxHpUp), std::numeric_limits<int>::max()));
}

}  // namespace

std::string ValidatePreset(const std::vector<std::string>& characterNames) {
  if (characterNames.empty()) return "編成にキャラクターが1体も設定されていません";
  for (const std::string& name : characterNames) {
    // A name without a row passes; only the first healer found is reported.
    const CharacterRow* row = characterRow(name);
    if (row && row->attribute == Attribute::Heal) return "回復キャラ '" + name + "' は幻影戦に出撃できません";
  }
  return "";
}

std::vector<std::string> GetCurrentPresetCharacterNames(const PhantomDefenseData& data) {
  std::vector<std::string> names;
  // A negative index turns into a huge one and gives an empty list, as does an index past the end.
  const auto chosen = static_cast<size_t>(data.lastSelectedPresetIndex);
  if (chosen >= data.presetFormations.size()) return names;
  for (const int number : data.presetFormations[chosen]) {
    if (const CharacterRow* row = characterRow(number)) names.push_back(row->name);
  }
  return names;
}

PhantomSetup preparePhantomBattle(const PhantomDefenseData& data) {
  const std::vector<std::string> names = GetCurrentPresetCharacterNames(data);
  const DefenseTree tree(data);
  // The seed takes the same wave value that PhantomBattle starts from. The allies below keep the
  // order of the preset, which decides their places on the field.
  PhantomSetup setup{.field = &phantomField(),
                     .tree = tree,
                     .crystalHp = crystalHp(tree, names),
                     .seed = ComputeSeed(tree.whole(DefenseTreeNodeType::WaveSkipUnlock), names)};
  for (const std::string& name : names)
    setup.allies.push_back(allyOf(*saved<CharacterData>().GetCharacterDataWithName(name)));
  return setup;
}

}  // namespace mirewell
