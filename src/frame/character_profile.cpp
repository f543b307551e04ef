/*
 * Writes a character's picture, name, stars and skills into a screen. introduce() does it once for
 * a table row, while CharacterProfile follows the selection and refreshes when enabled; both share
 * showSkills().
 */
#include "frame/character_profile.h"

#include "characters/growth.h"
#include "characters/skills.h"

namespace mirewell {
namespace {

void showSkills(Object& screen, const CharacterRow& c, int mainLevel, int subLevel) {
  present(screen, {{"mainSkillLevel_TMP", skillTitle(c.mainSkill, mainLevel)},
                   {"mainSkillDetails_TMP", skillText(c.mainSkill, mainLevel)},
                   {"subSkillLevel_TMP", skillTitle(c.subSkill, subLevel)},
                   {"subSkillDetails_TMP", skillText(c.subSkill, subLevel)}});
}

}  // namespace

const char* statName(const CharacterRow& c, StatKind kind) {
  constexpr const char* names[statCount] = {"最大HP", "攻撃力", "防御力", "クリ率"};
  // The kind's value is the index, so the names must keep the order of StatKind. A healer's Attack
  // gives "回復力" instead of "攻撃力"; the other three names are the same for everyone.
  return kind == StatKind::Attack && c.attribute == Attribute::Heal ? "回復力" : names[static_cast<size_t>(kind)];
}

std::string starsText(int rarity) {
  std::string stars;
  // A rarity of 3 gives "★★★"; zero or less gives an empty text.
  for (int i = 0; i < rarity; ++i) stars += "★";
  return stars;
}

// The levels come from the caller because a table row has none, so this also works without a
// CharacterModel.
void introduce(Object& screen, const CharacterRow& c, int mainSkillLevel, int subSkillLevel) {
  present(screen, {{"introPortrait", picture("stand", c)},
                   {"introName", c.name},
                   {"introStars", starsText(c.rarity)},
                   {"introAttribute", pictureOf(c.attribute)},
                   {"introRole", pictureOf(c.role)}});
  showSkills(screen, c, mainSkillLevel, subSkillLevel);
}

void CharacterProfile::awake() {
  selected->follow(*this, [this] { refresh(); });
}

void CharacterProfile::refresh() {
  const CharacterModel* c = selected->character();
  // Exactly one of the two frames is shown. With nobody selected the work ends after this, since
  // everything below reads the character.
  characterInFrame->show(c);
  noCharacterFrame->show(!c);
  if (!c) return;

  const CharacterRow& row = c->row();
  standingCharacter->set(picture("stand", row));
  charaAttribute_Icon->set(pictureOf(c->charaAttribute));
  charaRole_Image->set(pictureOf(c->charaRole));
  charaName->set(c->characterName);
  total_Level_TMP->set("総合Lv." + std::to_string(totalLevel(*c)));
  attackName->set(statName(row, StatKind::Attack));
  showSkills(object(), row, c->main_Skill_Level, c->sub_Skill_Level);
}

}  // namespace mirewell
