/*
 * Fills the small frames of the rear party and shows the chosen one's details. layOut() builds the
 * rows and ends in choose(), which a tap also calls; update() keeps the level fresh through
 * showLevel().
 */
#include "dungeon/screens/rear_panels.h"

#include <algorithm>

#include "characters/growth.h"
#include "dungeon/screens/battle_growth.h"

namespace mirewell {

const PartyFigure* RearSelectCharaController::figureIn(size_t frame) const {
  // Looks up by frame number, not by place in the party, so a gap between members gives null.
  const auto figure = std::ranges::find(stage().party, static_cast<int>(frame), &PartyFigure::frame);
  return figure == stage().party.end() ? nullptr : &*figure;
}

void RearSelectCharaController::layOut() {
  frames->fill(rearFrames, [&](Object& row, size_t frame) {
    const PartyFigure* figure = figureIn(frame);
    row.standFor(std::to_string(frame));
    // A frame with a member counts as open even beyond openFrames.
    const bool open = figure || static_cast<int>(frame) < stage().setup.openFrames;
    present(row, {{"member", figure != nullptr}, {"noCharacterInFrame", open && !figure}, {"frameLock", !open}});
    row.get<Button>()->setPressable(open);
    if (!figure) return;
    present(row, {{"face", picture("face", figure->row())}});
    watch(row);
  });
  // The choice outlives the layout, so the new rows have to be marked again.
  choose(activeFrame_);
}

void RearSelectCharaController::choose(size_t frame) {
  activeFrame_ = frame;
  for (size_t i = 0; i < rearFrames; ++i)
    present(frames->row(i), {{"grayout", i != frame}, {"chosenFrame", i == frame}});
  const PartyFigure* chosen = figureIn(frame);
  // The one log text goes to the chosen figure and all others get null. Comparing addresses works
  // because figureIn() points into stage().party; with an empty frame nobody matches.
  for (size_t i = 0; i < stage().party.size(); ++i) showLog(i, &stage().party[i] == chosen ? &*log : nullptr);
  details->show(chosen != nullptr);
  present(object(), {{"noCharacterFrame", chosen == nullptr}});
  if (!chosen) return;

  const CharacterRow& character = chosen->row();
  present(*details, {{"charaName_TMP", character.name},
                     {"charaAttribute_Icon", pictureOf(character.attribute)},
                     {"charaRole_Image", pictureOf(character.role)}});
  details->findComponent<BattleMember>()->show(character);
  features->Get_CharaName(character.name);
  showLevel();
}

// Levels can be bought in the middle of the run.
void RearSelectCharaController::showLevel() {
  const PartyFigure* chosen = figureIn(activeFrame_);
  if (!chosen) return;
  const CharacterModel& character = *saved<CharacterData>().GetCharacterData(chosen->values().number);
  total_Level_TMP->set("総合Lv." + std::to_string(totalLevel(character)));
}

}  // namespace mirewell
