/*
 * Drives the potential window of the selected character: which canvas the tabs show, how option
 * slots are drawn and locked, and which count a rebirth displays. The screen director and the slot
 * list both follow the selection and redraw from it. Methods that change a record therefore ask
 * for a save and then refresh the selection, rather than drawing the change themselves. The
 * rebirth show does not follow the selection; it reads the character when it is enabled and when
 * its count is updated.
 */
#include "party/potential_screen.h"

#include "economy/notice.h"
#include "engine/world.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

std::string optionLine(const OptionSlot& slot) {
  return slot.rank == enhanceMaxRank ? "<color=deepGold>" + optionText(slot) + "</color>" : optionText(slot);
}

}  // namespace

// --- the tabs --------------------------------------------------------------------------------------------------------

void PotentialUnlockingScreenDirector::awake() {
  selected->follow(*this, [this] { LevelCapReleaseCountCheck(); });
}

// What lay over the window when it was closed does not come back with it.
void PotentialUnlockingScreenDirector::onEnable() {
  present(object(), {{"reincarnationEffectObject", false}, {"helpPotentialUnlockingCanvas", false}});
  LevelCapReleaseCountCheck();
}

// Shows exactly one canvas and one balance of each pair. Without a character the count is not used
// up, so the release canvas is shown. Reaching the maximum is enough to hand the tab over to
// reincarnation. The balances depend on the level reset canvas alone.
void PotentialUnlockingScreenDirector::LevelCapReleaseCountCheck() {
  const CharacterModel* c = selected->character();
  const bool usedUp = c && c->levelCapReleaseCount >= maxLevelCapReleaseCount;
  const bool resets = part(object(), "levelResetCanvas").switchedOn();
  present(object(), {{"levelCapReleaseCanvas", !usedUp},
                     {"reincarnationCanvas", usedUp},
                     {"potentialBalance", !resets},
                     {"mushroomBalance", resets}});
}

// The last release has made room for the rebirth by now, so it is celebrated there.
void PotentialUnlockingScreenDirector::CelebrateLevelCapRelease() {
  // Relies on LevelCapReleaseCountCheck having switched the canvases first. While releases remain,
  // the reincarnation step is hidden and nothing is celebrated here.
  if (reincarnation_->shown()) reincarnation_->celebrate(GrowthWay::LevelCapRelease, true);
}

void PotentialUnlockingScreenDirector::ChangeConsumeItem() {
  saved<OthersData>().is_ConsumeOM = !saved<OthersData>().is_ConsumeOM;
  saveSoon();
  selected->refresh();
}

void PotentialUnlockingScreenDirector::ShowReincarnation() { part(object(), "reincarnationEffectObject").show(); }

void PotentialUnlockingScreenDirector::CloseAfterLevelReset() {
  object().hide();
  showNotice("レベルをリセットしました。\n使った経験値はすべて戻りました。");
}

// --- option slots ----------------------------------------------------------------------------------------------------

void OptionSlotList::awake() {
  selected->follow(*this, [this] { refresh(); });
}

OptionMode OptionSlotList::mode() const {
  return step->way() == GrowthWay::OptionEnhance ? OptionMode::Enhance : OptionMode::Change;
}

void OptionSlotList::refresh() {
  const CharacterModel* c = selected->character();
  // The larger count wins, so slots already opened beyond the current maximum still get a row: a
  // maximum of 4 with 5 opened gives 5 rows. Without a character no rows are asked for, which
  // keeps the callback from dereferencing null.
  slots_->fill(c ? static_cast<size_t>(std::max(maxArousalCount(*c), c->arousalCount)) : 0,
               [&](Object& row, size_t i) { showSlot(row, *c, i); });
}

void OptionSlotList::showSlot(Object& row, const CharacterModel& c, size_t place) {
  const OptionSlot& slot = c.options[place];
  row.standFor(c.characterName + std::to_string(place));
  // Open slots come first: with 3 open, places 0 to 2 are open and the rest are asleep. Arousal
  // steps offer no locks and no comparison.
  const bool open = place < openOptions(c).size(), lockable = open && step->way() != GrowthWay::Arousal;
  const bool compares = lockable && step->before(), locked = lockable && isLocked(slot, mode());
  // The names listed twice take two settings each: one switches the part on or off, the other
  // gives its text or icon.
  present(row, {{"optionOpen", open},
                {"optionAsleep", !open},
                {"optionText", optionLine(slot)},
                {"optionRank", "ランク" + std::to_string(slot.rank)},
                {"optionBefore", compares ? optionLine(step->before()->options[place]) + " ▶" : ""},
                {"optionBefore", compares},
                {"optionLock", lockable},
                {"optionLock", locked ? "icon_lock" : "icon_lockOpen"}});
  row.get<Plate>()->setLook(!open ? "optionAsleep" : locked ? "optionLocked" : "optionOpen");
}

void OptionSlotList::Button_LockOption() {
  CharacterModel& c = *selected->character();
  if (step->way() == GrowthWay::Arousal || slots_->tapped() >= openOptions(c).size()) return;
  OptionSlot& slot = c.options[slots_->tapped()];
  // The sound has to be chosen before switchLock, because it depends on the state that is about to
  // end.
  world().sounds->play(isLocked(slot, mode()) ? "SE_UnlockOption" : "SE_LockOption");
  switchLock(slot, mode());
  saveSoon();
  selected->refresh();
}

// --- rebirth ---------------------------------------------------------------------------------------------------------

void ReincarnationEffectDirector::onEnable() {
  if (!selected->character()) return;
  present(object(), {{"rebornPicture", picture("stand", selected->character()->row())}});
  showCount(1);
}

// The record is expected to hold the new count already. With a count of 3, onEnable shows 2 first
// and UpdateReincarnationCount then shows 3.
void ReincarnationEffectDirector::showCount(int livesAgo) {
  const CharacterModel* c = selected->character();
  if (c) present(object(), {{"rebornCount", "転生 " + std::to_string(c->reincarnationCount - livesAgo) + "回"}});
}

}  // namespace mirewell
