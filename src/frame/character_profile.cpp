#include "frame/character_profile.h"

#include "characters/growth.h"
#include "engine/log.h"

namespace mirewell {
namespace {

std::string skillText(const SkillRow& skill, int first, int second) {
  return fill(skill.text, {"", std::to_string(first), std::to_string(second)});
}

std::string title(const std::string& skill, int level) { return skill + " Lv." + std::to_string(level); }

}  // namespace

void CharacterProfile::awake() {
  selected->follow(*this, [this] { refresh(); });
}

void CharacterProfile::refresh() {
  const CharacterModel* c = selected->character();
  characterInFrame->show(c);
  noCharacterFrame->show(!c);
  if (!c) return;

  const CharacterRow& row = c->row();
  standingCharacter->set(picture("stand", row));
  charaAttribute_Icon->set("icon_" + c->charaAttribute);
  charaRole_Image->set("icon_" + c->charaRole);
  charaName->set(c->characterName);
  total_Level_TMP->set("総合Lv." + std::to_string(totalLevel(*c)));
  attackName->set(c->charaAttribute == "Heal" ? "回復力" : "攻撃力");
  mainSkillLevel_TMP->set(title(c->main_Skill_Name, c->main_Skill_Level));
  mainSkillDetails_TMP->set(skillText(row.mainSkill, c->mainSkill_Current1stValue, c->mainSkill_Current2ndValue));
  subSkillLevel_TMP->set(title(c->sub_Skill_Name, c->sub_Skill_Level));
  subSkillDetails_TMP->set(skillText(row.subSkill, c->subSkill_Current1stValue, c->subSkill_Current2ndValue));
}

}  // namespace mirewell
