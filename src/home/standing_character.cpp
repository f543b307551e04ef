#include "home/standing_character.h"

#include <algorithm>

#include "records/character_data.h"
#include "records/others_data.h"

namespace mirewell {

void Standing_Chara_Change::Sprite_Controll() {
  const CharacterRow* chosen = characterRow(saved<OthersData>().standingCharaName);
  if (!chosen) {
    const auto& characters = saved<CharacterData>().CharacterDatas;
    const auto owned = std::ranges::find_if(characters, &CharacterModel::is_Character_Get);
    if (owned != characters.end()) chosen = &owned->row();
  }
  const std::string name = chosen ? picture("stand", *chosen) : "";
  standing_Character->set(name);
  blink->set(chosen ? name + "_blink" : "");
}

}  // namespace mirewell
