#include "start/status_repair.h"

#include "characters/repairs.h"
#include "records/player_data.h"

namespace mirewell {

void CharaStatusAbnormalValueFixDirector::OpenCharaStatusFixScreen() {
  selectScreen->hide();
  // Damaged saves were not loaded, so there are no characters to repair.
  if (PlayerDataManager::Instance().IsSaveCorruptionDetected()) return TitleSomeError->show();
  charaStatusFixScreen->show();
}

void CharaStatusAbnormalValueFixDirector::CharacterDataSorting() {
  charaStatusFixScreen->hide();
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) repairStatus(character);
  saveSoon();
  completeCharaStatusFixScreen->show();
}

}  // namespace mirewell
